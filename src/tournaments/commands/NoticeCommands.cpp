#include "tournaments/commands/NoticeCommands.h"

#include "connection/user/KavrinUser.h"
#include "core/assets/Library.h"
#include "core/popups/MessagePopupView.h"
#include "core/scenes/RoomModel.h"
#include "core/text/Times.h"
#include "events/ServerEvent.h"
#include "events/TableEvents.h"
#include "events/TournamentEvent.h"
#include "protocol/ServerErrors.h"
#include "runtime/text/Localisation.h"

namespace pino {

namespace {

std::string WriteTimeLeft(World& world, double seconds) {
    const TimeLeft left = ToTimeLeft(seconds);
    return world.System<Localisation>().Translate(left.term, {left.value});
}

std::string JoinQuestion(bool isFirst, bool isNow) {
    const std::string begin = "lang/tournaments/tournament_join_question/";
    return begin + (isFirst ? "first_round_" : "next_round_") + (isNow ? "now" : "soon");
}

} // namespace

void TournamentSoonPopupCommand::Execute() {
    const auto& tournament = Data<TournamentDataPtr>();
    const double left = tournament->TimeToStart(world->GetClock().Now());
    if (left < 0) return;
    const auto& popup = ShowMessagePopup(*world, MessagePopupMode::OKAY, IconType::POSITIVE,
                                         "lang/generic/info", "lang/tournaments/tournament_join_other_question/lobby_entered", {WriteTimeLeft(*world, left)});
    model->SetNotice(tournament->id, &popup.Object());
}

// The message: the tournament, which match it is (0: the first), and the seconds to its start.
void TournamentJoinCommand::Execute() {
    const auto& message = Data<TypedArray>();
    id = message.Get<Int>(0);
    const int match = message.Get<Byte>(1), seconds = message.Get<Int>(2);
    auto& popup = Library::Make<MessagePopupView>(TemplateId::POPUP_MESSAGE, *world);
    popup.priority = 4; // it does not wait for the help that he reads
    model->SetNotice(id, &popup.Object());
    popup.SetMode(MessagePopupMode::YES_NO);
    popup.SetIcon(IconType::POSITIVE);
    popup.SetHeadlineTerm("lang/generic/info");
    const std::string question = JoinQuestion(match == 0, seconds == 0);
    if (match && seconds) popup.SetMessageTerm(question, {std::to_string(match), std::to_string(seconds)});
    else popup.SetMessageTerm(question, {match || seconds ? std::to_string(match ? match : seconds) : ""});
    popup.SetCloseButtonActive(false);
    popup.onConfirm.AddOnce(this, [this] { dispatcher->Dispatch(TournamentEvent::ENTER, id); });
}

void TournamentJoinFailedCommand::Execute() {
    rooms->isJoining = false;
    ServerErrorPopupCommand::Execute();
}

void TournamentAbortedCommand::Execute() {
    const auto& message = Data<TypedArray>();
    const int id = message.Get<Int>(0), chips = message.Get<Int>(1);
    model->RemoveTournament(id);
    user->SetChips(chips);
    // Whoever plays somewhere else goes on.
    if (rooms->currentRoom == RoomType::TOURNAMENT_LOBBY) dispatcher->Dispatch(ServerEvent::ENTER_LOBBY, EnterLobbyEventData{"TournamentAbortedCommand"});
    HandleError(ServerErrorType::TOURNAMENT_TOO_SMALL);
}

void TournamentTimeoutWarningCommand::Execute() {
    if (!IsGameRoom(rooms->currentRoom)) return;
    const double left = Data<TypedArray>().Get<Int>(0);
    const auto tournament = model->GetMyCurrentPreviewTournament();
    const bool isLast = tournament && -tournament->TimeToStart(world->GetClock().Now()) >
                                          (tournament->numMatches - 1) * tournament->MatchDuration();
    auto& popup = ShowMessagePopup(*world, MessagePopupMode::OKAY, IconType::FRIENDS,
                                   "lang/generic/attention", isLast ? "lang/tournaments/tournament_timeout/tournaments_ends" : "lang/tournaments/tournament_timeout/serie_ends", {WriteTimeLeft(*world, left)});
    popup.priority = 100;
    dispatcher->Dispatch(GameEvent::COUNTDOWN, TableCountdown{.seconds = left, .isMatchEnd = true});
}

} // namespace pino
