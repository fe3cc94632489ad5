/*
 * Carries a wish for a seat from the tap to the server and turns refusals into popups.
 * JoinRequestCommand runs the local checks, asks back if a tournament of the player's is coming,
 * and ends in AskForSeat, which marks the entry as joining, starts a time limit and sends
 * JOIN_GAME. Commands derived from EndJoiningCommand clear that mark before they do anything else,
 * so that the list stops waiting. The joining state in the model is what they share, and the
 * attempt number tells one question from the next.
 */
#include "lobby/tables/JoinCommands.h"

#include "connection/server/IServer.h"
#include "connection/user/KavrinUser.h"
#include "core/assets/Library.h"
#include "core/popups/MessagePopupView.h"
#include "core/scenes/RoomModel.h"
#include "core/text/Times.h"
#include "game/table/GameModel.h"
#include "game/table/ITournamentNews.h"
#include "integrations/ads/IAdService.h"
#include "integrations/analytics/IAnalyticsService.h"
#include "lobby/screens/LobbyPages.h"
#include "lobby/tables/GamelistModel.h"
#include "runtime/text/Localisation.h"
#include "wiring/BaseContext.h"

namespace pino {

void TellPlayer(World& world, IconType icon, const std::string& headline, const std::string& message,
                const TextValues& values) {
    auto& popup = ShowMessagePopup(world, MessagePopupMode::OKAY, icon, headline, message, values);
    popup.destroyOnGameEntered = true;
}

void TellNoAnswer(World& world) {
    auto& popup = ShowMessagePopup(world, MessagePopupMode::OKAY, IconType::NEGATIVE, "lang/generic/attention", "lang/generic/no_answer");
    popup.destroyOnGameEntered = true;
    // The answer may still come after the player was told that there is none; this event then
    // takes the notice away.
    popup.endsAt = {GamelistEvent::MY_ENTRY_CHANGED};
}

// The limit itself is allowed: with a MaxBet of 500, a stake of 500 passes and 501 gives a Lack.
// The two values fill the places in the message.
std::optional<Lack> StakeLack(const KavrinUser& user, int stake) {
    if (stake <= user.MaxBet()) return {};
    return Lack{"lang/generic/attention", "lang/message/misc/maxbet_exceeded", {KavrinUser::newcomerRounds, KavrinUser::newcomerStake}};
}

// A skill of 0 asks for nothing. Skill is looked at before trust, so a player who lacks both hears
// only of skill. Trust is compared in percent, and exactly the required percentage is enough.
std::optional<Lack> SkillOrTrustLack(const KavrinUser& user, int skill, int trust) {
    if (skill != 0 && user.skill < skill)
        return Lack{"lang/message/misc/not_enough_experience_headline", "lang/message/misc/not_enough_experience"};
    if (user.TrustInPercent() < trust)
        return Lack{"lang/lobby/premium_tour_popup/not_enough_trust_headline", "lang/lobby/premium_tour_popup/not_enough_trust"};
    return {};
}

// Only the first lack is reported, the stake before skill and trust.
std::optional<Lack> LackFor(const KavrinUser& user, const GamelistEntry& entry) {
    auto lack = StakeLack(user, entry.chips);
    return lack ? lack : SkillOrTrustLack(user, entry.requiredExperience, entry.requiredTrust);
}

bool Tell(World& world, const std::optional<Lack>& lack) {
    if (lack) TellPlayer(world, IconType::POSITIVE, lack->headline, lack->message, lack->values);
    return lack.has_value();
}

void JoinRequestCommand::Execute() {
    const auto& entry = Data<GamelistEntryPtr>();
    if (!entry || entry->closed) return; // the table went while the finger came down
    if (entry->IsPlayersGame()) return;  // nobody would answer
    // One question at a time: neither this table nor another one may still be waiting for its
    // answer.
    if (entry->isJoining || model->IsJoining()) return;
    if (Tell(*world, LackFor(*user, *entry))) return;
    // Without a tournament ahead there is nothing to ask, and Join runs at once. Otherwise it runs
    // only when the player confirms, and the popup can't be closed in another way than by its
    // answers.
    const auto left = tournaments->TimeToMyTournament();
    if (!left) return Join();
    auto& popup = Library::Make<MessagePopupView>(TemplateId::POPUP_MESSAGE, *world);
    popup.SetMode(MessagePopupMode::YES_NO);
    popup.SetIcon(IconType::NEGATIVE);
    popup.SetHeadlineTerm("lang/generic/attention");
    popup.SetMessageTerm("lang/tournaments/tournament_join_other_question/game_start", {ToTimeLeft(*left)});
    popup.isClosable = false;
    popup.SetCloseButtonActive(false);
    popup.onConfirm.AddListener(this, &JoinRequestCommand::Join);
}

// Runs straight from Execute or later from the popup, so it takes the entry from the payload again
// and can't rely on what Execute found out about it.
void JoinRequestCommand::Join() {
    const auto& entry = Data<GamelistEntryPtr>();
    if (entry->closed) // while the player thought about it
        return TellPlayer(*world, IconType::NEGATIVE, "lang/generic/attention", "lang/errors/server/GAME_FULL");
    AskForSeat(entry, {Int(entry->id)});
    table->requiredTrust = entry->requiredTrust, table->requiredExp = entry->requiredExperience;
}

// The mark is set before the question goes out, so that it is there when the answer comes. Without
// an entry the question is sent all the same, but nothing is marked and no time limit runs. A
// private table has no limit either, since its host may take his time.
void SeatCommand::AskForSeat(const GamelistEntryPtr& entry, TypedArray question) {
    const int attempt = entry ? model->BeginJoining(*entry) : 0;
    if (entry && entry->privacy != GamePrivacy::PRIVATE) StartRoutine(GiveUp(entry->id, attempt));
    server->Send(ServerCommandTypes::JOIN_GAME, std::move(question));
}

// Takes the id and the number instead of the entry, because after the wait the entry has to be
// looked up in whatever list there is then.
Routine SeatCommand::GiveUp(int id, int attempt) {
    co_await Seconds(15);
    if (Context().IsDestroyed()) co_return; // and the model with it: he plays
    const auto entry = model->Find(id);     // the list may be a new one
    // An answer or a newer question makes this limit void. Started with attempt 3, it does nothing
    // if the entry is at 4 by now, or the second question would lose its mark too early.
    if (!entry || !entry->isJoining || entry->attempt != attempt) co_return;
    entry->SetJoining(false);
    TellNoAnswer(*world);
}

void ReceiveUserRelationshipCommand::Execute() {
    // Both outcomes answer the first question. If the player says yes below, AskForSeat begins a
    // new attempt.
    model->EndJoining();
    const auto& data = Data<TypedArray>();
    if (!data.Get<bool>(0)) return TellPlayer(*world, IconType::POSITIVE, "lang/generic/attention", "lang/message/misc/premium_ignores");
    const Int tableId = data.Get<Int>(1);
    auto& popup = ShowMessagePopup(*world, MessagePopupMode::YES_NO, IconType::POSITIVE, "lang/generic/attention", "lang/message/misc/join_ignored");
    // The id is copied, as the popup may outlive the message. The entry is looked up only on
    // confirmation and may be gone by then, which AskForSeat allows. The added true tells the
    // server that the player knows and still wants the seat.
    popup.onConfirm.AddOnce(this, [=, this] { AskForSeat(model->Find(tableId), {tableId, true}); });
}

void LeaveWaitingTableCommand::Execute() {
    EndJoiningCommand::Execute(); // the answer to come is no host's refusal
    ads->HideBanner();
    // The same command as for joining, with -1 in place of a table's id.
    server->Send(ServerCommandTypes::JOIN_GAME, TypedArray{Int(-1)});
    analytics->Track(AnalyticsEventType::LOBBY_TABLE_LEAVE,
                     {{TrackingGenericParameter::METHOD, HasData() ? "QUICKJOIN" : "GAMELIST"}});
}

void EndJoiningCommand::Execute() { model->EndJoining(); }

void NotEnoughChipsPopupCommand::Execute() {
    analytics->Track(AnalyticsEventType::CHIPS_NOT_ENOUGH);
    server->Send(ServerCommandTypes::RELOAD_MY_USER); // he may have spent some, or got more, elsewhere
    auto& popup = Library::Make<MessagePopupView>(TemplateId::POPUP_MESSAGE, *world);
    popup.SetIcon(IconType::CHIP);
    popup.SetHeadlineTerm("lang/message/misc/not_enough_chips_headline");
    popup.priority = PopupPriority::URGENT;
    popup.destroyOnGameEntered = true; // it was about the lobby
    // In a game, or where there is no shop page, the popup can only inform. Elsewhere it becomes a
    // question whose yes button carries the action for chips.
    if (IsGameRoom(rooms->currentRoom) || !HasPage(*world, AppScreen::SHOP)) {
        popup.SetMode(MessagePopupMode::OKAY);
        return popup.SetMessageTerm("lang/errors/codes/ERROR_NOT_ENOUGH_CHIPS");
    }
    popup.SetMode(MessagePopupMode::YES_NO);
    popup.SetMessageTerm("lang/message/misc/not_enough_chips_question");
    popup.SetButtonTerm("lang/message/misc/visit_shop");
    popup.SetNoButtonTerm("lang/generic/cancel");
    popup.SetAction(PopupAction::CHIPS);
}

void RefusedCommand::Execute() {
    EndJoiningCommand::Execute();
    const bool isSkill = TriggeringEvent().Key() == ServerCommandTypes::NOT_ENOUGH_EXPERIENCE;
    TellPlayer(*world, IconType::NEGATIVE, isSkill ? "lang/generic/attention" : "lang/lobby/premium_tour_popup/not_enough_trust_headline",
               isSkill ? "lang/message/misc/not_enough_experience" : "lang/lobby/premium_tour_popup/not_enough_trust");
}

void BannedFromNewGameCommand::Execute() {
    EndJoiningCommand::Execute();
    TellPlayer(*world, IconType::NEGATIVE, "lang/generic/attention", "lang/message/banned/banned_from_new_game",
               {ToTimeLeft(Data<TypedArray>().Get<Int>(0))});
}

} // namespace pino
