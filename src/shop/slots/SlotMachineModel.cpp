/*
 * Holds the state of the slot machine and changes it as messages and the player's choices come in.
 * Init and ReadResult first read a message into local values and only then touch the members, and
 * they dispatch their closing event when the new state is in place. The running flag joins the
 * parts: it is cleared by a result or by AbandonSpin, and while it is set Init leaves free spins
 * and auto play alone. Own winnings are kept apart from the list of players, so they survive when
 * the list is rebuilt.
 */
#include "shop/slots/SlotMachineModel.h"

#include <algorithm>

#include "connection/user/KavrinUser.h"
#include "events/SlotmachineEvent.h"
#include "profile/Settings.h"
#include "runtime/World.h"
#include "runtime/text/Localisation.h"

namespace pino {

namespace {

constexpr int lastBet = static_cast<int>(SlotMachineModel::betValues.size()) - 1;
constexpr std::size_t visiblePictures = 3;

// The reels turn into sight from above: the service's last pictures come to rest, and what was seen before leaves below.
void TurnOn(ReelModel& reel, const ReelModel& strip) {
    std::vector<SlotMachineIcon> icons(strip.icons.rbegin(), strip.icons.rend());
    icons.insert(icons.end(), reel.icons.begin(),
                 reel.icons.begin() + std::ptrdiff_t(std::min(reel.icons.size(), visiblePictures)));
    reel.icons = std::move(icons);
}

} // namespace

// --- Who plays

SlotMachinePlayer::SlotMachinePlayer(std::shared_ptr<PlayerInfo> info, int secondsInactive, int aScore,
                                     const Clock& aClock)
    : player{std::move(info)}, score(aScore), clock(&aClock), lastActive(aClock.RealTime() - secondsInactive) {}

double SlotMachinePlayer::GetSecondsInactive() const { return clock->RealTime() - lastActive; }
void SlotMachinePlayer::ResetInactiveTime() { lastActive = clock->RealTime(); }

bool operator<(const SlotMachinePlayer& a, const SlotMachinePlayer& b) {
    // False sorts before true, which puts active players first, and the negated score puts higher
    // ones first. The uid gives equal scores a fixed order. As the clock is involved, the order
    // can change without any new score.
    return std::tuple(!a.IsActive(), -a.score, a.player.playerInfo->uid) <
           std::tuple(!b.IsActive(), -b.score, b.player.playerInfo->uid);
}

void SlotMachineModel::SortPlayers() { std::ranges::stable_sort(players, std::less<>()); }

void SlotMachineModel::CheckAddPlayer(std::shared_ptr<PlayerInfo> info, int secondsInactive, int score) {
    const auto isSame = [&](const SlotMachinePlayer& one) { return one.player.playerInfo->uid == info->uid; };
    if (std::ranges::any_of(players, isSame)) return;
    // For the user himself the score from the message is ignored in favour of the model's own sum.
    if (info->uid == user->Uid()) score = ownScore;
    players.emplace_back(std::move(info), secondsInactive, score, world->GetClock());
}

void SlotMachineModel::AddPlayer(std::shared_ptr<PlayerInfo> info) {
    CheckAddPlayer(std::move(info), 0, 0);
    SortPlayers();
    dispatcher->Dispatch(SlotmachineEvent::PLAYER_JOINED);
}

void SlotMachineModel::PlayerScored(const std::string& name, int score) {
    const bool isMe = name == user->Name();
    // Counted even when he is not in the list yet; CheckAddPlayer hands him the sum when he is
    // added.
    if (isMe) ownScore += score;
    const auto found = std::ranges::find(players, name, [](const auto& one) { return one.player.playerInfo->name; });
    if (found == players.end()) return;
    found->score = isMe ? ownScore : found->score + score;
    found->ResetInactiveTime();
    SortPlayers();
    // Sorting may have put another player where found points, so the event is built from the
    // arguments.
    dispatcher->Dispatch(SlotmachineEvent::PLAYER_SCORED, SlotPlayerScoredData{name, score});
}

// The pointer leads into the vector and is good only until players are added, sorted or cleared.
SlotMachinePlayer* SlotMachineModel::GetOwnPlayer() {
    const auto found = std::ranges::find(players, user->Uid(), [](const auto& one) { return one.player.playerInfo->uid; });
    return found == players.end() ? nullptr : &*found;
}

// --- What the service tells

void SlotMachineModel::Init(const TypedArray& answer) {
    const auto& machine = answer.Get<TypedArray>(0);
    auto newReels = ReelModel::ReadAll(machine.Get<TypedArray>(0));
    auto table = PaytableData::Read(machine.Get<TypedArray>(8));
    const auto& list = answer.Get<TypedArray>(1);
    struct Guest {
        std::shared_ptr<PlayerInfo> info;
        int inactive, score;
    };
    std::vector<Guest> guests;
    // The list alternates between a player and his record of inactive seconds and score. A last
    // entry without a partner is skipped.
    for (std::size_t i = 0; i + 1 < list.Size(); i += 2) {
        const auto& record = list.Get<TypedArray>(i + 1);
        guests.push_back({PlayerInfo::Read(list.Get<TypedArray>(i)), record.Get<Int>(0), record.Get<Int>(1)});
    }
    const auto& free = answer.Get<TypedArray>(2);
    const FreespinData newSpins{free.Get<Int>(0, 0, 1 << 20), free.Get<Int>(1, 0, 1 << 30)};

    // Must happen before the guests are added, or a new account would be given the winnings of the
    // previous one.
    if (std::exchange(scoredUid, user->Uid()) != user->Uid()) ownScore = 0;
    // The setting holds an index, not a stake. A stored 12 becomes 7, the last place in betValues.
    betIndex = std::clamp(settings->MiniSlotsBet(), 0, lastBet);
    reels = std::move(newReels);
    payTableData = std::move(table);
    players.clear();
    for (Guest& guest : guests) CheckAddPlayer(std::move(guest.info), guest.inactive, guest.score);
    SortPlayers();
    initialized = true;
    wonChips = 0;
    if (!running) { // else he has not waited for this answer, which does not count his spin yet
        freespinData = newSpins;
        SetAutoPlay(false);
    }
    dispatcher->Dispatch(SlotmachineEvent::CREATED);
}

void SlotMachineModel::ReadResult(const TypedArray& answer, int stake) {
    const auto& result = answer.Get<TypedArray>(0);
    const auto strips = ReelModel::ReadAll(result.Get<TypedArray>(0));
    ResultData data = ResultData::Read(result);
    data.chips = answer.Get<Int>(1);
    // A payout of 500 with a stake of 50 gives 10. Without a stake the multiplier stays 0 instead
    // of dividing by zero.
    data.multiplier = stake > 0 ? static_cast<float>(data.totalPayout) / static_cast<float>(stake) : 0;
    const int newSpins = answer.Get<Short>(2), newBet = std::clamp(answer.Get<Int>(3), 0, lastBet);

    reels.resize(strips.size());
    for (std::size_t i = 0; i < strips.size(); ++i) TurnOn(reels[i], strips[i]);
    resultData = std::move(data);
    // Keeps the smallest stake played since auto play began, against which IsAutoPlayOver measures
    // the next one.
    autoBet = std::min(autoBet, stake);
    // The comparison comes first because AddFreespins raises the count and overwrites the old
    // stake. With 3 spins left at 50 and 5 new ones at 100, the change is flagged, and then 8
    // spins play at 100.
    CheckFreeSpinChanged(betValues[newBet]);
    AddFreespins(newSpins, newBet);
    // Cleared before the event, so that a listener may start the next spin at once;
    // PlaySlotmachineCommand refuses while it is set.
    running = false;
    dispatcher->Dispatch(SlotmachineEvent::RESULT_RECEIVED);
}

void SlotMachineModel::AbandonSpin() {
    // Several commands may give up the same spin. Only the first call gets past this line, so
    // ERROR is dispatched once for each spin.
    if (!std::exchange(running, false)) return;
    SetAutoPlay(false);
    dispatcher->Dispatch(SlotmachineEvent::ERROR);
}

// --- Free spins

void SlotMachineModel::CheckFreeSpinChanged(int value) {
    // A change needs free spins left from before and two different stakes; a stake of 1 on either
    // side does not count as one.
    if (value < 2 || !freespinData.HasFreeSpins() || freespinData.freespinValue < 2 || value == freespinData.freespinValue) return;
    freespinData.freespinsChanged = true;
    freespinData.freespinValue = 1;
}

void SlotMachineModel::AddFreespins(int count, int newBetIndex) {
    if (count < 1) return;
    freespinData.freespins += count;
    freespinData.freespinValue = betValues[newBetIndex];
    dispatcher->Dispatch(SlotmachineEvent::FREESPINS_UPDATE);
}

// Replaces the count and the stake, where AddFreespins adds to the count.
void SlotMachineModel::UpdateFreespins(int count, int value) {
    freespinData.freespins = static_cast<Short>(count);
    freespinData.freespinValue = value;
    dispatcher->Dispatch(SlotmachineEvent::FREESPINS_UPDATE);
}

// --- What the player chooses

bool SlotMachineModel::CanChangeBet(int step) const {
    return !freespinData.HasFreeSpins() && !autoPlay && betIndex + step >= 0 && betIndex + step <= lastBet;
}

void SlotMachineModel::ChangeBet(int step) {
    if (!CanChangeBet(step)) return;
    betIndex += step;
    settings->SetMiniSlotsBet(betIndex);
}

void SlotMachineModel::SetAutoPlay(bool isOn) {
    // Setting the same state again must not refill the spins or take a new stake to compare with.
    if (std::exchange(autoPlay, isOn) == isOn) return;
    autoSpins = MAX_AUTO_SPINS;
    autoBet = GetBet();
    dispatcher->Dispatch(SlotmachineEvent::AUTO_CHANGED);
}

bool SlotMachineModel::IsAutoPlayOver() const {
    // Example: auto play starts on free spins at 10 while the chosen stake is 50, so autoBet is
    // 10. When the free spins are used up, GetBet gives 50, and auto play ends before it spends
    // more than he has seen. While free spins last, only the count can end it.
    return autoSpins < 1 || (!freespinData.HasFreeSpins() && GetBet() > autoBet);
}

} // namespace pino
