/*
 * Carries out the slot machine's loading, spins and notices, with SlotMachineModel as the state
 * that the commands share. Loading and spinning both send a request, listen for the answer and
 * stay retained until an answer, a refusal or a time limit ends the wait. A spin is known by its
 * number together with model->running, so its command notices when another command has ended it. A
 * failed spin is abandoned in the model and the user's account is requested again, because a paid
 * stake has already left the balance on display.
 */
#include "shop/slots/SlotCommands.h"

#include "base/Log.h"
#include "core/assets/Library.h"
#include "core/popups/ErrorPopup.h"
#include "core/popups/MessagePopupView.h"
#include "events/SlotmachineEvent.h"
#include "events/UserEvent.h"
#include "protocol/GameMessages.h"
#include "runtime/text/Localisation.h"
#include "ui/lists/Waiting.h"

namespace pino {

using enum ServerCommandTypes;

// --- Loading

void InitSlotmachineCommand::Execute() {
    // OnAnswer compares this number with the current one to see whether he has pressed the button
    // since the screen opened.
    lastSpin = model->spins;
    dispatcher->AddListener(MINISLOTS_INIT, this, &InitSlotmachineCommand::OnAnswer);
    server->Send(MINISLOTS_INIT, TypedArray{Short(1), false, false});
    Retain(Until::CONNECTION);
    const bool isOpen = welcome->dailyReward.minislots;
    if (!isOpen) dispatcher->Dispatch(MINISLOTS_UNAVAILABLE); // the service may still answer
    // This listener has to come after the dispatch above, or the command's own notice would end
    // its wait and a late answer would be lost.
    dispatcher->AddListener(MINISLOTS_UNAVAILABLE, this, &InitSlotmachineCommand::OnUnavailable);
    if (isOpen) StartRoutine(GiveUp());
}

// If an earlier visit left an initialized machine, LeadBack stays silent and the listeners remain,
// so a late answer is still taken. Otherwise its dispatch also reaches OnUnavailable, which ends
// the wait.
Routine InitSlotmachineCommand::GiveUp() {
    co_await Seconds(longestListWait);
    if (isWaiting) LeadBack();
}

void InitSlotmachineCommand::LeadBack() {
    if (model->initialized) return; // the machine of his last visit is there to play on
    dispatcher->Dispatch(MINISLOTS_UNAVAILABLE, std::string("lang/errors/no_answer"));
}

void InitSlotmachineCommand::StopListening() {
    isWaiting = false;
    dispatcher->RemoveListener(MINISLOTS_INIT, this, &InitSlotmachineCommand::OnAnswer);
    dispatcher->RemoveListener(MINISLOTS_UNAVAILABLE, this, &InitSlotmachineCommand::OnUnavailable);
    Release();
}

void InitSlotmachineCommand::OnAnswer(const TypedArray& answer) {
    StopListening();
    if (screens->Screen() != AppScreen::SLOTMACHINE) return; // he has gone on meanwhile
    // For example, the screen opened at spin 4, he played spin 5 and has its result: this answer
    // describes the machine before spin 5 and would bring back old reels and free spins.
    if (!model->running && model->spins != lastSpin) return; // the answer to his spin was faster, and knows more
    // The same number with running still set means a spin from before this visit. Clearing running
    // lets Init take over the service's free spins and switch auto play off, and it tells that
    // spin's own command to stop waiting. A spin begun since the screen opened has a higher number
    // and goes on.
    if (model->running && model->spins == lastSpin) { // he left during it and is back before its answer
        server->Send(RELOAD_MY_USER);
        model->running = false;
    }
    if (!Guarded("the slot machine", [&] { model->Init(answer); })) return LeadBack();
    if (user->RoundsPlayed() < SlotMachineModel::REQUIRED_ROUNDS) dispatcher->Dispatch(SlotmachineEvent::NOT_ENOUGH_ROUNDS);
}

// --- A spin

namespace {

using Parameters = IAnalyticsService::Parameters;
using enum TrackingGenericParameter;

Parameters StakeOf(int chips) { return Cashflow("SLOTS", chips, "BET"); }

} // namespace

// Books the spin locally before the service confirms it: a free one is taken from the counter, a
// paid one from the balance. A press is ignored while another spin is open, or when a paid spin
// finds no chips at all.
void PlaySlotmachineCommand::Execute() {
    bet = Data<SlotMachineBetData>();
    const bool isFree = bet.freespins > 0;
    if (model->running || (!isFree && user->Chips() <= 0)) return;
    model->running = true;
    model->isFreeSpin = isFree;
    number = ++model->spins;
    if (isFree) {
        --model->freespinData.freespins;
    } else {
        // The balance is set before the listener is added, so this change does not come back
        // through OnBalance.
        user->SetChips(balance = user->Chips() - bet.bet);
        dispatcher->AddListener(UserEvent::CHIPS_CHANGED, this, &PlaySlotmachineCommand::OnBalance);
        analytics->Track(AnalyticsEventType::VIRTUAL_CASHFLOW_EARN, StakeOf(bet.bet));
    }
    model->freespinData.freespinValue = bet.bet;
    dispatcher->AddListener(MINISLOTS_PLAY, this, &PlaySlotmachineCommand::OnAnswer);
    for (const auto refusal : {MINISLOTS_UNAVAILABLE, NOT_ENOUGH_CHIPS})
        dispatcher->AddListener(refusal, this, &PlaySlotmachineCommand::OnRefused);
    server->Send(MINISLOTS_PLAY, TypedArray{Int(bet.bet), isFree});
    analytics->Track(AnalyticsEventType::SLOTS_PLAY,
                     {{IS_FREESPIN, isFree ? "true" : "false"}, {VIRTUAL_AMOUNT, std::to_string(-bet.bet)}});
    // Whether a player is active is the first thing that sorting looks at, so the reset must
    // precede the sort.
    if (SlotMachinePlayer* me = model->GetOwnPlayer()) me->ResetInactiveTime();
    model->SortPlayers();
    Retain(Until::CONNECTION);
    StartRoutine(WaitForAnswer());
}

// The service has told it before it booked the spin.
void PlaySlotmachineCommand::OnBalance() {
    // Example: with 1000 chips and a stake of 50 the balance is 950. If the service then reports
    // 1000, the stake is taken off again. The field is assigned before SetChips runs, so a change
    // event from that call finds 950 equal to 950 and stops there.
    if (IsWaiting() && user->Chips() != balance) user->SetChips(balance = user->Chips() - bet.bet);
}

void PlaySlotmachineCommand::StopListening() {
    dispatcher->RemoveListener(UserEvent::CHIPS_CHANGED, this, &PlaySlotmachineCommand::OnBalance);
    dispatcher->RemoveListener(MINISLOTS_PLAY, this, &PlaySlotmachineCommand::OnAnswer);
    for (const auto refusal : {MINISLOTS_UNAVAILABLE, NOT_ENOUGH_CHIPS})
        dispatcher->RemoveListener(refusal, this, &PlaySlotmachineCommand::OnRefused);
    Release();
}

void PlaySlotmachineCommand::OnAnswer(const TypedArray& answer) {
    if (!IsWaiting()) return;
    StopListening();
    const bool isFree = bet.freespins > 0;
    if (!isFree) analytics->Track(AnalyticsEventType::VIRTUAL_CASHFLOW_SPEND, StakeOf(-bet.bet));
    // ReadResult clears running only when the message has been read. After a failure it is still
    // set, which GiveUp needs, as AbandonSpin does nothing without it.
    if (!Guarded("the result of a spin", [&] { model->ReadResult(answer, bet.bet); })) return GiveUp();
    const int chips = model->resultData.chips;
    // Whoever watches the reels sees it after them: see SlotmachineEvent::ANIMATION_OVER.
    model->isWatched ? user->SetChipsSilently(chips) : user->SetChips(chips);
    analytics->Track(AnalyticsEventType::SLOTS_RESULT,
                     {{IS_FREESPIN, isFree ? "true" : "false"}, {VIRTUAL_AMOUNT, std::to_string(model->resultData.totalPayout)}});
}

// SlotmachineUnavailablePopupCommand hears MINISLOTS_UNAVAILABLE as well. Whichever runs first
// abandons the spin and requests the account; the other finds running cleared and does not request
// it a second time.
void PlaySlotmachineCommand::OnRefused() {
    if (!IsWaiting()) return;
    StopListening();
    GiveUp();
}

// The stake is gone from the balance that the player sees, whatever has become of the spin.
void PlaySlotmachineCommand::GiveUp() {
    model->AbandonSpin();
    server->Send(RELOAD_MY_USER);
}

// Wakes when the spin is over or the timeout has passed. The first case also covers a spin that
// another command ended, for instance after a lost connection, where nothing else has removed the
// listeners. Only a spin that is still open is treated as refused.
Routine PlaySlotmachineCommand::WaitForAnswer() {
    co_await Until([this] { return !IsWaiting(); }, timeout);
    if (!IsWaiting()) co_return StopListening();
    OnRefused();
    if (model->isWatched) ShowError(*world, "lang/generic/unknown_outcome");
}

void UpdateFreespinsCommand::Execute() {
    const auto& record = Data<TypedObject>();
    if (!record.Has("freespinNumber") || !record.Has("freespinBet")) return;
    // It was written before the spin that is under way, and counts that one still.
    const int counted = model->running && model->isFreeSpin;
    // A record of 5 during a free spin gives 4. A record of 0 would give -1, which the lower limit
    // turns into 0.
    model->UpdateFreespins(std::max(record.Get<Int>("freespinNumber") - counted, 0), record.Get<Int>("freespinBet"));
}

// --- Notices

namespace {

// Sets up what the notices have in common; the caller adds the message text to the popup it gets
// back.
MessagePopupView& ShowNotice(World& world, IconType icon, const std::string& headline, const TextValues& values = {}) {
    auto& popup = Library::Make<MessagePopupView>(TemplateId::POPUP_MESSAGE, world);
    popup.SetMode(MessagePopupMode::OKAY);
    popup.SetIcon(icon);
    popup.SetHeadlineTerm(headline, values);
    popup.destroyOnGameEntered = true;
    return popup;
}

} // namespace

void SlotNoticeCommand::SendAway(const std::string& term, const TextValues& values) {
    if (screens->Screen() != AppScreen::SLOTMACHINE) return; // he has gone by himself
    auto& popup = ShowNotice(*world, IconType::NEGATIVE, "lang/generic/attention");
    popup.SetMessageTerm(term, values);
    popup.isClosable = false;
    popup.onConfirm.AddOnce(this, &SlotNoticeCommand::OnOkay);
    popup.endsAt = {ScreenEvent::SCREEN_CHANGED}; // another message may have led him away
}

void SlotmachineRestrictedCommand::Execute() {
    constexpr int required = SlotMachineModel::REQUIRED_ROUNDS;
    TextValues values;
    // InitSlotmachineCommand dispatches the event only below the required number, so the remainder
    // is at least 1: after 7 rounds it is 3.
    values.Set("MinRounds", required).Set("GameTitle", Term{"game/title"}).Set("Remaining", required - user->RoundsPlayed()).Set("Spins", "");
    if (const FreespinData& spins = model->freespinData; spins.HasFreeSpins())
        values.Set("Spins", Term{"lang/minislots/saved_spins", spins.freespins});
    SendAway("lang/minislots/not_enough_rounds", values);
}

void SlotmachineUnavailablePopupCommand::Execute() {
    world->System<SoundService>().StopLoop(Sounds::SPINSOUND);
    // This has to be asked before AbandonSpin, which clears running.
    if (model->running) server->Send(RELOAD_MY_USER);
    model->AbandonSpin();
    const auto* reason = FindData<std::string>(); // the service itself gives none
    SendAway(reason ? *reason : "lang/minislots/unavailable");
}

void DifferentFreespinsPopupCommand::Execute() {
    FreespinData& spins = model->freespinData;
    // The flag is cleared before the free spins are checked, so one change is told at most once,
    // and a change whose spins are used up does not show up later.
    if (!std::exchange(spins.freespinsChanged, false) || !spins.HasFreeSpins()) return; // auto play may have used them up
    ShowNotice(*world, IconType::CHIP, "lang/minislots/freespins", {spins.freespins})
        .SetMessageTerm("lang/minislots/freespins_bet_changed");
}

} // namespace pino
