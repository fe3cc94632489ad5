/*
 * Shows two popups around a broken or finished game. The first counts down in real time and, when
 * the time is over, has its mediator dispatch a reconnect. The second shows the votes on another
 * game: it reads them again from a shared model after each change, and picks its buttons by the
 * state of the voting. Once there is a result it is final: a passed vote closes the popup by
 * itself, a failed one offers the way out.
 */
#include "table/phases/ComebackPopups.h"

#include <cmath>

#include "core/popups/TimeShown.h"
#include "core/views/PopupContainer.h"
#include "events/AppEvent.h"
#include "events/ProfileEvent.h"
#include "protocol/ServerCommandTypes.h"
#include "ui/Labels.h"
#include "ui/OnClick.h"

namespace pino {

// --- Back to the table

// The table may be gone already.
void ReconnectingPopupView::OnInstantiate() {
    BasePopupView::OnInstantiate();
    SetPopupParent(Object(), PopupContainer::APP);
}

void ReconnectingPopupView::Init(int seconds) {
    remainingSeconds = seconds;
    StartRoutine(CountDown());
}

void ReconnectingPopupView::OnShown() {
    if (remainingSeconds > 0) StartRoutine(CountDown());
}

// With zero or fewer seconds the loop is skipped and the time is over at once.
Routine ReconnectingPopupView::CountDown() {
    const Clock& clock = GetWorld().GetClock();
    while (remainingSeconds > 0) {
        const double since = clock.RealTime();
        SetLabelTerm(Object(), "Text_Message", "game/popups/reconnecting/message", TextValues{remainingSeconds});
        co_await RealSeconds(1);
        // Takes off the time that has really passed, rounded: 1.02 seconds count as 1. After a
        // sleep of 30 seconds with 20 remaining the result is -10, which ends the loop just like
        // 0.
        remainingSeconds -= static_cast<int>(std::lround(clock.RealTime() - since)); // the device may have slept
    }
    // Sent before the popup is destroyed, so the listeners still find it in place.
    onTimeOver.Dispatch();
    Object().Destroy();
}

void ReconnectingPopupMediator::UpdateListeners(bool toAdd) {
    PopupMediator::UpdateListeners(toAdd);
    view->onTimeOver.UpdateListener(toAdd, this, &ReconnectingPopupMediator::OnTimeOver);
    // He has gone elsewhere meanwhile, or his tournament has called him.
    for (const EnumValue gone : std::initializer_list<EnumValue>{ProfileEvent::LOGOUT, AppEvent::RESTARTED_AUTO_LOGIN,
                                                                 AppEvent::ENTERED_GAME, AppEvent::ENTERED_TOURNAMENT})
        dispatcher->UpdateListener(toAdd, gone, this, &ReconnectingPopupMediator::Remove);
}

void ReconnectingPopupMediator::OnTimeOver() {
    dispatcher->Dispatch(GameEvent::RECONNECT, true);
}

// --- Another game

void RestartTablePopupView::OnInstantiate() {
    TablePopupView::OnInstantiate();
    OnClick(*this, "Button_Yes", &RestartTablePopupView::OnYes);
    OnClick(*this, "Button_No", &RestartTablePopupView::OnNo);
    OnClick(*this, "Button_Okay", &RestartTablePopupView::OnClickClose);
    Connect("Button_Continue", onContinue);
    for (const char* answer : {"Button_Yes", "Button_No", "Button_Continue"}) // another stake, and the way out in their place
        TimeShown::GiveTimeToRead(RequireChild(Object(), answer));
}

// Keeps a pointer to the model, which therefore has to outlive the popup. Later updates read the
// current votes through it without being handed any data.
void RestartTablePopupView::Init(const RestartTableModel& theVotes) {
    votes = &theVotes;
    UpdateVotes();
}

// Sets each of these buttons for every state, so no state depends on the one before. The close
// button appears once the user has voted, and is gone again when the vote has passed, where
// "Button_Okay" does the closing.
void RestartTablePopupView::Show(VotingState state) {
    const auto show = [&](const char* name, bool isShown) { RequireChild(Object(), name).SetActive(isShown); };
    show("Button_No", state == VotingState::START);
    show("Button_Yes", state == VotingState::START);
    show("Button_Please_Wait", state == VotingState::WAITING);
    show("Button_Okay", state == VotingState::COMPLETE_PASSED);
    show("Button_Continue", state == VotingState::COMPLETE_FAILED);
    show("Button_Close", state != VotingState::COMPLETE_PASSED && votes->hasVoted);
}

// The signal goes first, so that a listener can record the vote before UpdateVotes() reads the
// model again.
void RestartTablePopupView::Vote(bool isYes) {
    onVoted.Dispatch(isYes);
    UpdateVotes();
}

void RestartTablePopupView::UpdateVotes() {
    if (isOver) return; // a vote that was still on its way changes nothing
    SetLabelTerm(Object(), "Text_Voting_Subline", "lang/lobby/repeat_table_popup/votes",
                 {votes->votedYes, votes->numberOfRequiredVotes});
    RequireChild(Object(), "Text_Voting_Subline").SetActive(votes->numberOfRequiredVotes > 1); // computer players always want to
    SetLabelText(Object(), "Text_Yes_COUNT", std::to_string(votes->votedYes));
    SetLabelText(Object(), "Text_No_COUNT", std::to_string(votes->votedNo));
    // Without a result the own vote decides: before it the user sees yes and no, after it the
    // waiting button.
    if (votes->voteResultType == VoteResultType::NONE) return Show(votes->hasVoted ? VotingState::WAITING : VotingState::START);
    isOver = true;
    // Any result other than AGREE counts as failed.
    const bool isPassed = votes->voteResultType == VoteResultType::AGREE;
    Show(isPassed ? VotingState::COMPLETE_PASSED : VotingState::COMPLETE_FAILED);
    SetLabelTerm(Object(), "Text_Voting_Headline",
                 isPassed ? "lang/lobby/repeat_table_popup/vote_passed" : "lang/lobby/repeat_table_popup/vote_failed");
    // The cast drops the routine's handle, as this method returns nothing. The popup then closes
    // after two seconds; a failed vote sets no such time and stays until the user acts.
    if (isPassed) return void(StartRoutine(End()));
    RequireChild(Object(), "Text_Stake").SetActive(false); // nothing follows, and the way to the lobby stays in sight
}

// The start of the round may end the popup sooner, through the mediator.
Routine RestartTablePopupView::End() {
    co_await Seconds(2);
    Object().Destroy();
}

// Closing without having voted counts as a no, as long as the vote is open. "Button_Okay" comes
// here too, but is shown after the result, when no vote is sent any more.
void RestartTablePopupView::OnClickClose() {
    if (!isOver && !votes->hasVoted) onVoted.Dispatch(false);
    TablePopupView::OnClickClose();
}

void RestartTablePopupMediator::UpdateListeners(bool toAdd) {
    TablePopupMediator::UpdateListeners(toAdd);
    view->onVoted.UpdateListener(toAdd, this, &RestartTablePopupMediator::OnVoted);
    view->onContinue.UpdateListener(toAdd, this, &RestartTablePopupMediator::OnContinue);
    dispatcher->UpdateListener(toAdd, GameEvent::RESTART_VOTES_CHANGED, view, &RestartTablePopupView::UpdateVotes);
    dispatcher->UpdateListener(toAdd, ServerCommandTypes::ROUND_START, this, &RestartTablePopupMediator::End);
}

// Ends the popup first, then leaves the table, as no further game follows.
void RestartTablePopupMediator::OnContinue() {
    End();
    dispatcher->Dispatch(GameEvent::LEAVE);
}

} // namespace pino
