/*
 * Enrols the player in tournaments, withdraws him, takes him into the waiting room, and fetches
 * the finished tournaments and their results. Enrolling and withdrawing follow the same path:
 * Execute keeps the tournament and asks, OnConfirm sends the request, and OnComplete updates the
 * model, tells the game server and books or removes the reminder. Results are read, sorted and
 * ranked by ReadResults before the popup gets them. The commands meet in TournamentModel, which
 * holds the registrations, the tournament that is wanted and the flag that lets one result request
 * run at a time.
 */
#include "tournaments/commands/EnrolmentCommands.h"

#include <algorithm>
#include <array>
#include <nlohmann/json.hpp>

#include "connection/server/IServer.h"
#include "connection/user/KavrinUser.h"
#include "core/assets/Library.h"
#include "core/popups/MessagePopupView.h"
#include "core/scenes/RoomModel.h"
#include "integrations/notifications/INotificationService.h"
#include "tournaments/TournamentRequests.h"
#include "tournaments/lists/ResultPopup.h"
#include "wiring/BaseContext.h"

namespace pino {

using enum ServerCommandTypes;

namespace {

MessagePopupView& AskPlayer(World& world, const char* question, int chips) {
    return ShowMessagePopup(world, MessagePopupMode::YES_NO, IconType::POSITIVE, "lang/generic/info", question, {chips});
}

void TellSuccess(World& world, const char* message) {
    auto& popup = ShowMessagePopup(world, MessagePopupMode::OKAY, IconType::POSITIVE, "lang/generic/info", message);
    popup.destroyOnGameEntered = true; // he has come by another way
}

} // namespace

void TournamentEnrollCommand::Execute() {
    tournament = Data<TournamentDetailPtr>();
    // Whoever has exactly the fee passes: 500 chips are enough for a fee of 500. With less, he is
    // neither asked nor enrolled.
    if (user->Chips() < tournament->chips) return dispatcher->Dispatch(NOT_ENOUGH_CHIPS);
    AskPlayer(*world, "lang/tournaments/enroll", tournament->chips)
        .onConfirm.AddOnce(this, &TournamentEnrollCommand::OnConfirm);
}

void TournamentEnrollCommand::OnConfirm() { Change(TournamentEnrollParameters{tournament->id}); }

void TournamentEnrollCommand::OnComplete(const Json&) {
    TellSuccess(*world, "lang/tournaments/enroll_success_early");
    model->SetRegistered(tournament->id, true);
    // The game server hears of it only here, once the backend has accepted the request.
    server->Send(TOURNAMENT_USER_ENROLLED, TypedArray{Int(tournament->id)});
    server->Send(RELOAD_MY_USER); // the fee is gone
    Release();
    const auto& texts = world->System<Localisation>();
    // Due SUGGESTED_JOIN before the start. The id is built from the tournament's own id, so that
    // TournamentCancelCommand::OnComplete can find the same reminder with the same sum.
    notifications->ScheduleNotification(
        tournament->TimeToStart(world->GetClock().Now()) - tournament_times::SUGGESTED_JOIN, firstTournamentNotification + tournament->id,
        notificationChannels::tournament,
        texts.Translate("lang/notifications/your_tournament/title"), texts.Translate("lang/notifications/your_tournament/msg"));
}

void TournamentCancelCommand::Execute() {
    tournament = Data<TournamentDetailPtr>();
    // The cast in the question cuts fractions off: a share of 0.5 of a fee of 25 is 12.5 and is
    // shown as 12. The request carries only the tournament's id, not this amount.
    const float refund = model->cancelRefund * float(tournament->chips);
    AskPlayer(*world, "lang/tournaments/tournament_leave_question/msg", int(refund))
        .onConfirm.AddOnce(this, &TournamentCancelCommand::OnConfirm);
}

void TournamentCancelCommand::OnConfirm() { Change(TournamentCancelParameters{tournament->id}); }

void TournamentCancelCommand::OnComplete(const Json&) {
    model->SetRegistered(tournament->id, false);
    server->Send(TOURNAMENT_USER_CANCELED, TypedArray{Int(tournament->id)});
    server->Send(RELOAD_MY_USER);
    TellSuccess(*world, "lang/tournaments/tournament_leave_question/success");
    Release();
    notifications->RemoveScheduledNotification(firstTournamentNotification + tournament->id);
}

void TournamentEnterCommand::Execute() {
    // Kept before the message goes out, because the commands that handle his arrival or a refusal
    // read the id from here.
    model->wanted = Data<int>();
    server->Send(TOURNAMENT_JOIN, TypedArray{Int(model->wanted)});
    if (!rooms->isJoining) AwaitRoom(false); // else he comes there by way of the lobby
}

// --- The lists

void TournamentRequestUpcommingCommand::Execute() { server->Send(TOURNAMENT_LIST_UPCOMING, TypedArray{Byte(0)}); }

void TournamentFinishedCommand::Execute() { Send(TournamentsFinishedRequestParameters{}); }

void TournamentFinishedCommand::OnComplete(const Json& answer) {
    model->AddFinishedTournaments(Member(answer, "data"));
    Release();
}

// --- Results

std::vector<TournamentPlayerResult> ReadResults(const Json& rows) {
    // A row without a readable player is dropped before the ranking, so it takes up no rank.
    std::vector<TournamentPlayerResult> results;
    for (const Json& row : rows)
        if (auto player = PlayerInfo::Read(row, true))
            results.push_back({.player = std::move(player),
                               .matchesQualified = ReadInt(row, "matches_qualified"),
                               .score = ReadInt(row, "score"),
                               .payout = ReadInt(row, "payout")});
    // Pairs compare their first part first: 3 matches with a score of 10 stand above 2 matches
    // with a score of 900.
    const auto worth = [](const TournamentPlayerResult& each) { return std::pair(each.matchesQualified, each.score); };
    // Stable, so players of equal worth keep the order in which the rows came.
    std::ranges::stable_sort(results, std::ranges::greater(), worth);
    // Equals share a rank and the next one skips: (3, 50), (3, 50), (2, 90) become 1, 1, 3. This
    // needs the sorted order, as each player is compared only with the one before him.
    for (std::size_t i = 0; i < results.size(); ++i)
        results[i].rank = i > 0 && worth(results[i]) == worth(results[i - 1]) ? results[i - 1].rank : int(i) + 1;
    return results;
}

void TournamentResultCommand::Execute() {
    // Sets the flag and looks at its old value in one step. OnComplete and OnError must both clear
    // it, or no result could be opened again.
    if (std::exchange(model->isRetrievingResults, true)) return;
    tournament = Data<TournamentDetailPtr>();
    Send(TournamentResultParameters{tournament->id});
}

void TournamentResultCommand::OnError(int errorCode) {
    model->isRetrievingResults = false;
    BackendRequestCommand::OnError(errorCode);
}

bool TournamentResultCommand::IsListShown() const {
    return std::ranges::any_of(std::array{TemplateId::TOURNAMENT_FINISHED, TemplateId::PAGE_TOURNAMENT_FINISHED_SCREEN}, [this](TemplateId page) {
        const SceneObject* list = world->Find(InfoOf(page).name);
        return list && list->IsRunning();
    });
}

void TournamentResultCommand::OnComplete(const Json& answer) {
    model->isRetrievingResults = false;
    // The context is checked first, so that the world is not searched once it is destroyed. The
    // flag is already cleared here, so giving up does not block the next click.
    if (Context().IsDestroyed() || !IsListShown()) return Fail(); // he did not want to wait
    std::vector<TournamentPlayerResult> results = ReadResults(Member(answer, "data"));
    // ReadResults knows no user, so the player's own row is marked here, before the list is moved
    // into the popup.
    for (TournamentPlayerResult& result : results) result.isMe = user->IsMe(*result.player);
    Library::Make<TournamentResultPopupView>(TemplateId::POPUP_TOURNAMENT_RESULTS, *world).Init(*tournament, std::move(results));
    Release();
}

} // namespace pino
