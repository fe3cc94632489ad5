/*
 * Runs the machine from the press of a button to the end of the celebration. PlayButtonClicked
 * locks the buttons and requests a result; ReceivedScore starts the reels, and WaitForReels
 * presents the win once they stand. The win and the balance are held back meanwhile in newWin and
 * hidesBalance, and each is released once, also when the machine is hidden early. Auto play is a
 * loop that calls the same PlayButtonClicked. Init has to supply the model before a spin can
 * start.
 */
#include "shop/slots/SlotmachineView.h"

#include "connection/user/KavrinUser.h"
#include "core/popups/PopupModel.h"
#include "core/sound/SoundService.h"
#include "runtime/World.h"
#include "runtime/draw/Canvas.h"
#include "runtime/draw/Particles.h"
#include "runtime/draw/Sprites.h"
#include "runtime/input/Button.h"
#include "runtime/input/Toggle.h"
#include "runtime/layout/Screen.h"
#include "runtime/motion/Animator.h"
#include "shop/rewards/RewardedVideo.h"
#include "shop/slots/SlotMachineModel.h"
#include "shop/slots/SlotReelView.h"
#include "shop/slots/SlotmachinePlayerView.h"
#include "ui/Labels.h"
#include "ui/LobbyUIReferences.h"

namespace pino {

namespace {

// How a win is celebrated.
struct Celebration {
    const char* state; // of the animator
    int glows;
    Sounds sound;
    double seconds;  // of the chips that fly up; less for a few of them
    float size;      // where they come from
    int level;       // how many times they burst out
    double autoWait; // until auto play goes on
};
// The win type is the index, so the rows must keep the order of that enum. The first row has no
// animator state, and PresentWin returns before it would use one.
constexpr Celebration celebrations[] = {
    {.autoWait = 0.2}, // nothing won
    {"SlotmachineSmallWin", 1, Sounds::WINSOUND, 1.8, 20, 1, 3},
    {"SlotmachineMedWin", 2, Sounds::WINSOUND, 2.3, 30, 1, 4},
    {"SlotmachineBigWin", 3, Sounds::WINSOUNDMEDIUM, 3.5, 50, 3, 8},
    {"SlotmachineSuperwin", 3, Sounds::WINSOUNDMEDIUM, 5, 100, 5, 8},
    {"SlotmachineBigWin", 3, Sounds::BONUSSTART, 0, 0, 0, 6},
};

// Below fewChips the spray is shorter and runs at double speed; mostParticles limits what a large
// win sends out.
constexpr int fewChips = 10, mostParticles = 500;

} // namespace

// --- Its parts

SceneObject& SlotmachineView::Part(const char* name) const { return RequireChild(Object(), name); }

void SlotmachineView::OnInstantiate() {
    animator = &Part("Reels").Require<Animator>();
    autoButton = &Part("Button_Auto").Require<Toggle>();
    playButton = &Part("Button_Play").Require<Button>();
    chipsSprayer = &Part("Particles_Chips").Require<Particles>();
    videoButton = &Part("Button_Video").Require<RewardedVideoButtonView>();
    slotReelViews = Object().GetAllInChildren<SlotReelView>();
    playButton->onClick.AddListener(this, &SlotmachineView::PlayButtonClicked);
    autoButton->onValueChanged.AddListener(this, &SlotmachineView::OnAutoButton);
    Part("Button_Paytable").Require<Button>().onClick.AddListener(this, [this] { onPaytableButtonClicked.Dispatch(); });
    const auto bindBet = [this](const char* name, Signal<>& signal) {
        // The signal goes first, so that the labels are read after its listeners have had their
        // turn at the bet.
        Part(name).Require<Button>().onClick.AddListener(this, [this, &signal] { signal.Dispatch(), SetTextValues(); });
    };
    bindBet("Button_Bet_Up", onBetUp);
    bindBet("Button_Bet_Down", onBetDown);
}

void SlotmachineView::Init(const KavrinUser& aUser, SlotMachineModel& aModel, const PopupModel& somePopups) {
    // The model stays null in this case, which many of the methods below test before they do
    // anything.
    if (!aModel.initialized) return;
    user = &aUser;
    model = &aModel;
    popups = &somePopups;
    model->isWatched = true;
    SetPlayButton(!model->running); // its answer may come after the phone was turned
    // During a single spin the toggle is locked, but during auto play it stays usable so that the
    // player can stop it.
    autoButton->SetInteractable(!model->running || model->AutoPlay());
    UpdateFreespins();
    SetTextValues();
    SetAutoToggle(model->AutoPlay());
}

void SlotmachineView::OfferVideo(bool isOffered) { videoButton->Object().SetActive(isOffered); }

void SlotmachineView::Leave() {
    // Only Leave ends auto play for the model. OnHidden alone leaves it on, so that the next
    // machine can continue.
    onAutoButtonClicked.Dispatch(false);
    OnHidden();
}

// When the phone was turned, another machine goes on with what this one did.
void SlotmachineView::OnHidden() {
    if (!model) return;
    // Cleared so that OnAutoButton can start a new loop.
    autoRunning = false;
    ShowWin(); // nobody waits for the reels or the celebration any more
    ShowBalance();
    model->isWatched = false;
    StopSpinSound();
}

void SlotmachineView::SetPlayers() {
    if (!model) return; // it comes with them
    const bool isTall = GetWorld().System<Screen>().IsPortrait() && !GetWorld().System<Screen>().IsMobile();
    ShowSlotmachinePlayers(Part("Container_Players"), *model, *user, isTall ? 8 : 4);
}

void SlotmachineView::ReloadSlots(bool init) {
    // The smaller count decides, so neither a missing reel view nor a missing strip is read.
    for (std::size_t i = 0; i < std::min(slotReelViews.size(), model->reels.size()); ++i)
        slotReelViews[i]->Reload(model->reels[i].icons, init, model->AutoPlay());
}

bool SlotmachineView::IsSpinning() const {
    // The model covers the wait for the answer, the reels cover the glide after it. Callers need a
    // model here.
    return model->running || std::ranges::any_of(slotReelViews, &SlotReelView::IsSpinning);
}

void SlotmachineView::StopSpinSound() { GetWorld().System<SoundService>().StopLoop(Sounds::SPINSOUND); }

void SlotmachineView::SetPlayButton(bool isOn) {
    playButton->SetInteractable(isOn);
    // The video button follows the play button, so both are changed in this one place.
    videoButton->SetSlotmachineRunning(!isOn);
}

void SlotmachineView::SetTextValues() {
    SetLabelNumber(Object(), "Text_Won_Chips", model->wonChips);
    ShowBet();
}

// Buttons that would change nothing are faint.
void SlotmachineView::ShowBet() {
    SetLabelNumber(Object(), "Text_Bet", model->GetBet());
    for (const auto& [name, step] : {std::pair("Button_Bet_Up", 1), {"Button_Bet_Down", -1}})
        Part(name).Require<Group>().SetAlpha(model->CanChangeBet(step) ? 1 : 0.3f);
}

void SlotmachineView::OnFreespinsChanged() {
    // During a spin the news is left alone, because WaitForReels calls UpdateFreespins when the
    // reels stand.
    if (model && !IsSpinning()) UpdateFreespins();
}

void SlotmachineView::UpdateFreespins() {
    const FreespinData& spins = model->freespinData;
    SetLabelNumber(Object(), "Text_Freespins", spins.freespins);
    Part("Container_Freespins").SetActive(spins.HasFreeSpins());
    ShowBet();
}

void SlotmachineView::SwitchWinningGlows(int count) {
    int number = 0;
    // A count of 2 lights the first two glows and darkens the third; 0 darkens them all.
    for (const char* name : {"Glow_1", "Glow_2", "Glow_3"}) Part(name).SetActive(++number <= count);
}

// --- A spin

bool SlotmachineView::OnKey(const KeyEvent& event) {
    // With a popup open or auto play on, the key is left unhandled. Otherwise it counts as handled
    // even if PlayButtonClicked refuses the spin.
    if (!event.Released(Key::SPACE) || !model || model->AutoPlay() || popups->Top()) return false;
    PlayButtonClicked();
    return true;
}

Routine SlotmachineView::AllowNextSpin() {
    co_await Seconds(0.5);
    co_await Until([this] { return !IsSpinning(); });
    const FreespinData& spins = model->freespinData;
    // True after the last free spin when the next one costs more: with a bet of 100 and a free
    // spin value of 20 the player gets another second to notice.
    const bool isDearer = model->isFreeSpin && !spins.HasFreeSpins() && model->GetBet() > spins.freespinValue;
    if (isDearer && !model->AutoPlay()) co_await Seconds(1); // who goes on after the last free spin would pay the stake unseen
    maySpin = true;
}

void SlotmachineView::PlayButtonClicked() {
    // Button, space key and auto play all come through here, so a second start is refused here and
    // not by the button alone.
    if (!model || !model->isWatched || IsSpinning() || !maySpin) return;
    StopRoutine(celebration); // it would go on to the balance, which by then tells what this spin brings
    // Releases the previous result if its celebration was cut short; otherwise it does nothing.
    ShowBalance();
    maySpin = false;
    StartRoutine(AllowNextSpin());
    if (!autoButton->IsOn()) autoButton->SetInteractable(false);
    SetPlayButton(false);
    auto& sounds = GetWorld().System<SoundService>();
    sounds.Play(Sounds::STARTSPIN);
    sounds.PlayLoop(Sounds::SPINSOUND);
    animator->Play("SlotmachineIdle");
    SwitchWinningGlows(0);
    const FreespinData& spins = model->freespinData;
    const bool isFree = spins.HasFreeSpins();
    const SlotMachineBetData bet{model->GetBet(), spins.freespins};
    // A free spin needs no chips. A refused spin unlocks the buttons again, but maySpin stays
    // false until AllowNextSpin is through.
    if (!isFree && user->Chips() < bet.bet) {
        OnSpinFailed();
        return onNotEnoughChips.Dispatch();
    }
    onScoreRequested.Dispatch(bet);
    SetPlayers(); // whoever plays is active again, also when he wins nothing
    SetLabelNumber(Object(), "Text_Freespins", spins.freespins); // the last one keeps its stake in sight until the reels stop
}

// The player can try again at once.
void SlotmachineView::OnSpinFailed() {
    StopSpinSound();
    autoButton->SetInteractable(true);
    SetAutoButtonTerms(false);
    SetPlayButton(true);
    // A failure can be reported before Init has supplied a model.
    if (model) UpdateFreespins();
}

void SlotmachineView::ReceivedScore() {
    // Set before the reels move, as the result is already in the model while the player has yet to
    // see it.
    hidesBalance = true;
    newWin = model->resultData.totalPayout;
    autoAnimWaitTime = celebrations[std::size_t(model->resultData.GetWinType())].autoWait;
    ReloadSlots(false);
    StartRoutine(WaitForReels());
}

Routine SlotmachineView::WaitForReels() {
    // Only a spin by hand gets the extra second; auto play has its own pauses.
    co_await Seconds(model->AutoPlay() ? 0 : 1);
    co_await Until([this] { return !IsSpinning(); });
    PresentWin();
    ShowWin();
    UpdateFreespins();
    StopSpinSound();
    co_await Seconds(0.01);
    // AllowNextSpin may wait longer than the reels, and the buttons should not come back before a
    // press would be accepted.
    co_await Until([this] { return maySpin; });
    if (model->IsAutoPlayOver()) autoButton->SetOn(false);
    // In auto play the buttons stay as they are, and onReelsStopped is not sent.
    if (model->AutoPlay() || IsSpinning()) co_return;
    // After a win the play button is given back by the celebration instead, at its own time.
    if (model->resultData.GetWinType() == SlotMachineWinType::NONE) SetPlayButton(true);
    autoButton->SetInteractable(true);
    onReelsStopped.Dispatch();
}

void SlotmachineView::ShowWin() {
    // Emptying newWin makes a win count once. With 250 waiting, the first call shows and reports
    // 250, and a second finds 0 and returns. After a loss the label keeps the earlier win.
    const int won = std::exchange(newWin, 0);
    if (won <= 0) return;
    model->wonChips = won;
    SetTextValues();
    onUserScores.Dispatch({user->Name(), won});
}

// --- A win

void SlotmachineView::PresentWin() {
    const SlotMachineWinType type = model->resultData.GetWinType();
    const Celebration& how = celebrations[std::size_t(type)];
    // Without a win there is nothing to wait for, so the balance is released at once.
    if (type == SlotMachineWinType::NONE) return ShowBalance();
    StopRoutine(celebration);
    animator->Play(how.state);
    SwitchWinningGlows(how.glows);
    GetWorld().System<SoundService>().Play(how.sound);
    if (type == SlotMachineWinType::BONUS) {
        celebration = StartRoutine(CelebrateBonus());
        return;
    }
    const int chips = model->resultData.totalPayout;
    celebration = StartRoutine(SprayChips(chips, chips < fewChips ? 1 : how.seconds, how.size, how.level));
}

// What was won is now in the header as well.
void SlotmachineView::ShowBalance() {
    // The flag lets the reels, a celebration, a new spin and hiding all call this, while
    // onAnimationOver goes out once for each result.
    if (std::exchange(hidesBalance, false)) onAnimationOver.Dispatch();
}

int SlotmachineView::CalcChipsPile(int count) {
    int pile = 0;
    // Each limit reached adds one, so 120 chips pass 10, 50 and 100 and give pile 3. The result
    // lies between 0 and 5.
    for (const int least : {10, 50, 100, 250, 500}) pile += count >= least;
    return pile;
}

Routine SlotmachineView::SprayChips(int count, double length, float size, int level) {
    if (count <= 0) co_return;
    // The cap equals the highest limit in CalcChipsPile, so it does not change which pile is
    // chosen.
    count = std::min(count, mostParticles);
    const int pile = CalcChipsPile(count);
    chipsSprayer->Object().SetActive(true);
    chipsSprayer->Object().SetSize({2 * size, size});
    chipsSprayer->SetTimeScale(count < fewChips ? 2 : 1);
    constexpr double pause = 0.25;
    for (int i = 0; i < level; ++i) {
        // The division drops the remainder: 500 chips in three bursts make 166 each.
        chipsSprayer->Burst(count / level);
        if (i + 1 < level) co_await Seconds(pause);
    }
    // The pauses between bursts are part of the length. For a super win, four pauses take 1 of the
    // 5 seconds and 4 remain.
    co_await Seconds(length - pause * (level - 1));

    // If the header has no such button, no pile flies, but the balance and the play button still
    // follow.
    if (const SceneObject* target = GetWorld().System<LobbyUIReferences>().Find("chipsButton")) {
        auto item = std::make_shared<KavrinItemData>();
        item->iconSprite = GetWorld().System<Sprites>().Get("slots/pile_" + std::to_string(pile));
        item->size = {2, 2, 2};
        item->speed = 0.8;
        item->lifeTime = 0.7;
        item->giftPosition = {GetWorld().System<Screen>().Size().x / 2, -8, 0};
        item->target = target;
        onChipsSprayComplete.Dispatch(item);
    }
    co_await Seconds(1);
    ShowBalance();
    if (!autoButton->IsOn() && !IsSpinning()) SetPlayButton(true);
    co_await Seconds(length);
    chipsSprayer->Object().SetActive(false);
    animator->Play("SlotmachineIdle");
}

Routine SlotmachineView::CelebrateBonus() {
    // The request goes out first, so that the answer has a second to arrive before the balance is
    // released.
    onBonusAnimationLoadUser.Dispatch();
    co_await Seconds(1);
    ShowBalance();
    // ReceivedScore took this time from the bonus row, so it is 6 seconds here.
    co_await Seconds(autoAnimWaitTime);
    if (!autoButton->IsOn() && !IsSpinning()) SetPlayButton(true);
    animator->Play("SlotmachineIdle");
}

// --- Auto play

void SlotmachineView::SetAutoButtonTerms(bool isOn) {
    isOn ? SetLabelTerm(autoButton->Object(), "lang/minislots/autospins", TextValues{model->autoSpins})
         : SetLabelTerm(autoButton->Object(), "lang/minislots/autoplay");
}

void SlotmachineView::SetAutoToggle(bool isOn) {
    autoButton->SetOn(isOn);
    SetAutoButtonTerms(isOn);
}

void SlotmachineView::OnAutoButton(bool isOn) {
    if (!model) return;
    if (isOn) SetPlayButton(false);
    else if (!IsSpinning() && maySpin) SetPlayButton(true);
    // Has to precede the start of the loop, which ends at once unless the model already says that
    // auto play is on.
    onAutoButtonClicked.Dispatch(isOn);
    SetAutoButtonTerms(isOn);
    ShowBet();
    // The exchange keeps it to one loop, even if the toggle is switched off and on while the old
    // one is still waiting.
    if (isOn && !std::exchange(autoRunning, true)) StartRoutine(AutoPlay());
}

Routine SlotmachineView::AutoPlay() {
    while (model->AutoPlay()) {
        co_await Until([this] { return !IsSpinning(); }); // what began before the phone was turned
        if (model->IsAutoPlayOver()) autoButton->SetOn(false);
        if (model->AutoPlay()) PlayButtonClicked();
        // The spin just tried may have ended auto play; it is then not counted.
        if (!model->AutoPlay()) break; // no chips are left
        --model->autoSpins;
        if (user->Chips() > 0) SetAutoButtonTerms(true);
        co_await Seconds(1);
        co_await Until([this] { return !IsSpinning(); });
        // The pause depends on the last result: 0.2 seconds after no win, 8 after a big one.
        co_await Seconds(autoAnimWaitTime);
    }
    autoRunning = false;
}

} // namespace pino
