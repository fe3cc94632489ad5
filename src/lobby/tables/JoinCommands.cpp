#include "lobby/tables/JoinCommands.h"

#include "connection/server/IServer.h"
#include "connection/user/KavrinUser.h"
#include "core/assets/Library.h"
#include "core/popups/MessagePopupView.h"
#include "core/text/Times.h"
#include "game/table/ITournamentNews.h"
#include "lobby/tables/GamelistModel.h"
#include "runtime/text/Localisation.h"

namespace pino {

namespace {

constexpr int newcomerRounds = 20, newcomerStake = 5;

} // namespace

void TellPlayer(World& world, IconType icon, const std::string& headline, const std::string& message,
                const TextValues& values) {
    auto& popup = Library::Make<MessagePopupView>(TemplateId::POPUP_MESSAGE, world);
    popup.SetMode(MessagePopupMode::OKAY);
    popup.SetIcon(icon);
    popup.SetHeadlineTerm(headline);
    popup.SetMessageTerm(message, values);
    popup.destroyOnGameEntered = true;
}

void JoinRequestCommand::Execute() {
    const auto& entry = Data<GamelistEntryPtr>();
    if (!entry || entry->closed) return; // the table went while the finger came down
    if (user->RoundsPlayed() < newcomerRounds && entry->chips > newcomerStake) {
        return TellPlayer(*world, IconType::POSITIVE, "lang/generic/attention", "lang/message/misc/maxbet_exceeded",
                    {newcomerRounds, newcomerStake});
    }
    if (entry->requiredExperience != 0 && user->skill < entry->requiredExperience) {
        return TellPlayer(*world, IconType::POSITIVE, "lang/message/misc/not_enough_experience_headline",
                    "lang/message/misc/not_enough_experience");
    }
    if (user->TrustInPercent() < entry->requiredTrust) {
        return TellPlayer(*world, IconType::POSITIVE, "lang/lobby/premium_tour_popup/not_enough_trust_headline",
                    "lang/lobby/premium_tour_popup/not_enough_trust");
    }
    const auto left = tournaments->TimeToMyTournament();
    if (!left) return Join();
    const TimeLeft time = ToTimeLeft(*left);
    auto& question = Library::Make<MessagePopupView>(TemplateId::POPUP_MESSAGE, *world);
    question.SetMode(MessagePopupMode::YES_NO);
    question.SetIcon(IconType::NEGATIVE);
    question.SetHeadlineTerm("lang/generic/attention");
    question.SetMessageTerm("lang/tournaments/tournament_join_other_question/game_start",
                            {world->System<Localisation>().Translate(time.term, {time.value})});
    question.isClosable = false;
    question.SetCloseButtonActive(false);
    question.onConfirm.AddOnce(this, &JoinRequestCommand::Join);
}

void JoinRequestCommand::Join() {
    const auto& entry = Data<GamelistEntryPtr>();
    if (entry->closed) return;
    if (entry->privacy == GamePrivacy::PRIVATE) entry->SetWaitingForPrivateJoin(true);
    server->Send(ServerCommandTypes::JOIN_GAME, TypedArray{Int(entry->id)});
}

void LeaveWaitingTableCommand::Execute() { server->Send(ServerCommandTypes::JOIN_GAME, TypedArray{Int(-1)}); }

void CancelPrivateJoinCommand::Execute() { model->CancelPrivateJoin(); }

void RefusedCommand::Execute() {
    CancelPrivateJoinCommand::Execute();
    const EnumValue event = TriggeringEvent().Key();
    if (event == ServerCommandTypes::NOT_ENOUGH_CHIPS) {
        TellPlayer(*world, IconType::CHIP, "lang/message/misc/not_enough_chips_headline",
             "lang/errors/codes/ERROR_NOT_ENOUGH_CHIPS");
    } else if (event == ServerCommandTypes::NOT_ENOUGH_EXPERIENCE) {
        TellPlayer(*world, IconType::NEGATIVE, "lang/generic/attention", "lang/message/misc/not_enough_experience");
    } else {
        TellPlayer(*world, IconType::NEGATIVE, "lang/lobby/premium_tour_popup/not_enough_trust_headline",
             "lang/lobby/premium_tour_popup/not_enough_trust");
    }
}

void BannedFromNewGameCommand::Execute() {
    const int minutes = (Data<TypedArray>().Get<Int>(0, 0, 1 << 30) + 59) / 60;
    TellPlayer(*world, IconType::NEGATIVE, "lang/generic/attention", "lang/message/banned/banned_from_new_game",
         {world->System<Localisation>().Translate("lang/time/minutes", {minutes})});
}

} // namespace pino
