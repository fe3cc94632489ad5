#include "tournaments/commands/NoticeCommands.h"

#include "connection/user/KavrinUser.h"
#include "core/assets/Library.h"
#include "core/popups/ErrorPopup.h"
#include "core/popups/MessagePopupView.h"
#include "core/popups/NewsService.h"
#include "core/popups/TimeShown.h"
#include "core/scenes/RoomModel.h"
#include "core/text/Times.h"
#include "events/ServerEvent.h"
#include "events/TableEvents.h"
#include "events/TournamentEvent.h"
#include "game/table/GameModel.h"
#include "game/table/ITournamentNews.h"
#include "protocol/ServerErrors.h"
#include "runtime/text/Localisation.h"
#include "tournaments/waitingroom/TournamentLobby.h"
#include "wiring/BaseContext.h"

namespace pino {

namespace {

// The tournament that he plays or waits for: its waiting room may not have told yet.
int IdHere(const TournamentLobby& lobby, const TournamentModel& model) { return lobby.isUpToDate ? lobby.id : model.wanted; }

} // namespace

void TournamentSoonPopupCommand::Execute() {
    const auto& tournament = Data<TournamentDataPtr>();
    if (model->HasNotice(tournament->id)) return; // he reads it already: a new login reminds him again
    const auto tell = [&world = *world, &model = *model, tournament]() -> SceneObject* {
        if (tournament->TimeToStart(world.GetClock().Now()) < 0 || model.HasNotice(tournament->id)) return nullptr; // or he is called there already
        auto& popup = ShowMessagePopup(world, MessagePopupMode::OKAY, IconType::POSITIVE, "lang/generic/info", "");
        model.SetNotice(tournament->id, &popup.Object());
        world.Routines().Start(CountDown(&popup, tournament));
        return &popup.Object();
    };
    news->Tell(tell, fmt::format("tournament {}", tournament->id));
}

// Whoever finds it when he comes back to his phone reads how long he has still.
Routine TournamentSoonPopupCommand::CountDown(Ref<MessagePopupView> popup, TournamentDataPtr tournament) {
    for (; popup; co_await Seconds(1)) {
        const double left = std::max(0.0, tournament->TimeToStart(popup->GetWorld().GetClock().Now()));
        popup->SetMessageTerm("lang/tournaments/tournament_join_other_question/lobby_entered", {ToTimeLeft(left)});
    }
}

// The message: the tournament, which match it is (0: the first), and the seconds to its start.
void TournamentJoinCommand::Execute() {
    const auto& message = Data<TypedArray>();
    id = message.Get<Int>(0);
    const int match = message.Get<Byte>(1), seconds = message.Get<Int>(2);
    if (rooms->currentRoom == RoomType::TOURNAMENT_LOBBY && IdHere(*lobby, *model) == id) return; // he is there
    if (rooms->currentRoom == RoomType::LOBBY) rooms->isJoining = false; // it may answer his own wish to go there
    auto& popup = Library::Make<MessagePopupView>(TemplateId::POPUP_MESSAGE, *world);
    popup.priority = PopupPriority::SEAT; // it does not wait for the help that he reads
    model->SetNotice(id, &popup.Object());
    popup.SetMode(MessagePopupMode::YES_NO);
    popup.destroyOnGameEntered = false; // it calls him from another table, too
    TimeShown::GiveTimeToRead(popup.Object()); // its answers may lie where he is playing a card
    popup.SetIcon(IconType::POSITIVE);
    popup.SetHeadlineTerm("lang/generic/info");
    StartRoutine(CountDown(&popup, match, seconds));
    popup.SetCloseButtonActive(false);
    popup.onConfirm.AddOnce(this, [this] { dispatcher->Dispatch(TournamentEvent::ENTER, id); });
}

Routine TournamentJoinCommand::CountDown(Ref<MessagePopupView> popup, int match, int seconds) {
    const std::string question = std::string("lang/tournaments/tournament_join_question/") + (match == 0 ? "first_round_" : "next_round_");
    const std::string matchText = match == 0 ? "" : std::to_string(match);
    Stopwatch stopwatch(world->GetClock());
    stopwatch.Start();
    const bool isLonger = model->IsOver(id); // than the device thinks: the service knows better
    for (; popup && (isLonger || !model->IsOver(id)); co_await Seconds(1)) {
        const int left = seconds - int(stopwatch.Elapsed());
        const Term time{"lang/time/seconds", left};
        const auto ask = [&](const char* when, const TextValues& values) {
            const std::string term = question + when;
            const bool isMatch = tournaments->IsMatch();
            const bool isWaiting = rooms->currentRoom == RoomType::TOURNAMENT_LOBBY;
            const bool isHere = (isMatch || isWaiting) && IdHere(*lobby, *model) == id;
            const bool isFree = isHere || (!isWaiting && (!IsGameRoom(rooms->currentRoom) || table->gameEnd));
            if (isFree) return popup->SetMessageTerm(term, values);
            const char* const price = isWaiting          ? "lang/tournaments/tournament_join_question/leaves_room"
                                      : isMatch          ? "lang/tournaments/tournament_join_question/leaves_match"
                                      : table->input > 0 ? "lang/tournaments/tournament_join_question/leaves_stake"
                                                         : "lang/tournaments/tournament_join_question/leaves_game";
            popup->SetMessageTerm(price, {world->System<Localisation>().Translate(term, values)});
        };
        if (left > 0) ask("soon", match == 0 ? TextValues{time} : TextValues{matchText, time});
        else ask(left > -tournament_times::JOIN_GRACE ? "now" : "running", {matchText});
    }
    if (popup) popup->Object().Destroy(); // there is nowhere to go any more
}

void TournamentEnteredCommand::Execute() {
    model->SetNotice(model->wanted, nullptr);
    lobby->isUpToDate = false; // it may still tell of the last one
}

void TournamentJoinFailedCommand::Execute() {
    using enum ServerErrorType;
    rooms->isJoining = false;
    const auto error = ServerErrorType(Data<TypedArray>().Get<Short>(0));
    const bool isOut = error == TOURNAMENT_USER_NOT_REGISTERED || error == TOURNAMENT_USER_NOT_QUALIFIED || error == TOURNAMENT_JOINED_TOO_LATE;
    if (isOut) model->SetRegistered(model->wanted, false); // nothing shall lead him there again
    ServerErrorPopupCommand::Execute();
}

void TournamentAbortedCommand::Execute() {
    const auto& message = Data<TypedArray>();
    const int id = message.Get<Int>(0), chips = message.Get<Int>(1);
    model->RemoveTournament(id);
    user->SetChips(chips);
    // Whoever plays somewhere else goes on, and whoever waits for another one.
    const bool isThere = rooms->currentRoom == RoomType::TOURNAMENT_LOBBY || tournaments->IsMatch();
    if (isThere && IdHere(*lobby, *model) != id) return void(ShowError(Context().GetWorld(), "lang/tournaments/other_canceled"));
    if (isThere) dispatcher->Dispatch(ServerEvent::ENTER_LOBBY, EnterLobbyEventData{"TournamentAbortedCommand"});
    HandleError(ServerErrorType::TOURNAMENT_TOO_SMALL);
}

void TournamentTimeoutWarningCommand::Execute() {
    if (!IsGameRoom(rooms->currentRoom)) return;
    const double left = Data<TypedArray>().Get<Int>(0);
    const auto tournament = model->GetMyCurrentPreviewTournament();
    const bool isLast = tournament && -tournament->TimeToStart(world->GetClock().Now()) >
                                          (tournament->numMatches - 1) * tournament->MatchDuration();
    const char* message = isLast ? "lang/tournaments/tournament_timeout/tournaments_ends" : "lang/tournaments/tournament_timeout/serie_ends";
    auto& popup = ShowMessagePopup(*world, MessagePopupMode::OKAY, IconType::FRIENDS, "lang/generic/attention", message);
    popup.priority = PopupPriority::URGENT;
    popup.isGamePopup = true;
    TimeShown::GiveTimeToRead(popup.Object()); // it comes while he is playing
    StartRoutine(CountDown(&popup, message, left));
    dispatcher->Dispatch(GameEvent::COUNTDOWN, TableCountdown{.seconds = left, .isMatchEnd = true});
}

Routine TournamentTimeoutWarningCommand::CountDown(Ref<MessagePopupView> popup, std::string message, double seconds) {
    Stopwatch stopwatch(world->GetClock());
    stopwatch.Start();
    for (; popup; co_await Seconds(1)) popup->SetMessageTerm(message, {ToTimeLeft(std::max(0.0, seconds - stopwatch.Elapsed()))});
}

} // namespace pino
