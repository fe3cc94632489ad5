#pragma once
#include "runtime/input/Keys.h"
#include "shop/rewards/KavrinItem.h"
#include "shop/slots/SlotMachineData.h"

namespace pino {

class Animator;
class Button;
class KavrinUser;
class Particles;
class PopupModel;
class SlotMachineModel;
class SlotReelView;
class Toggle;
class RewardedVideoButtonView;

// The machine: three reels, the stake, the button that spins them, and what happens when somebody wins.
class SlotmachineView : public BaseView, public IKeyHandler {
public:
    Signal<> onAnimationOver, onNotEnoughChips, onBonusAnimationLoadUser, onPaytableButtonClicked, onBetUp, onBetDown,
        onReelsStopped;
    Signal<bool> onAutoButtonClicked;
    Signal<const KavrinItemPtr&> onChipsSprayComplete;
    Signal<const SlotPlayerScoredData&> onUserScores;
    Signal<const SlotMachineBetData&> onScoreRequested;

    void OnInstantiate() override;
    void OnHidden() override;
    bool OnKey(const KeyEvent& event) override; // the space key spins, too

    void Init(const KavrinUser& aUser, SlotMachineModel& aModel, const PopupModel& somePopups);
    void Leave(); // another screen is the current one, though this may be seen for a moment longer
    void OfferVideo(bool isOffered);
    void ReloadSlots(bool init); // the model's reels: at rest, or spinning
    void SetPlayers();
    void ReceivedScore();
    void OnSpinFailed();
    void OnFreespinsChanged(); // told once the reels stand, as all that they bring
    void SetAutoToggle(bool isOn);

    // Which of the six piles of chips stands for so many.
    static int CalcChipsPile(int count);

private:
    void PlayButtonClicked();
    void OnAutoButton(bool isOn);
    void SetPlayButton(bool isOn);
    void ShowBet();
    void SetTextValues();
    void UpdateFreespins();
    void SetAutoButtonTerms(bool isOn);
    void SwitchWinningGlows(int count);
    void ShowWin();
    void PresentWin();
    void ShowBalance();
    void StopSpinSound();
    bool IsSpinning() const; // or waits for the result
    SceneObject& Part(const char* name) const;

    Routine AllowNextSpin();
    Routine AutoPlay();
    Routine WaitForReels();
    Routine SprayChips(int count, double length, float size, int level);
    Routine CelebrateBonus();

    const KavrinUser* user = nullptr;
    SlotMachineModel* model = nullptr;
    const PopupModel* popups = nullptr;
    Animator* animator = nullptr;
    Toggle* autoButton = nullptr;
    RewardedVideoButtonView* videoButton = nullptr;
    Button* playButton = nullptr;
    Particles* chipsSprayer = nullptr;
    std::vector<SlotReelView*> slotReelViews;

    int newWin = 0; // not shown yet
    RoutineHandle celebration;
    double autoAnimWaitTime = 0.2;
    bool maySpin = true;       // false from each start until the next may follow
    bool autoRunning = false;  // the loop of auto play
    bool hidesBalance = false; // the last result is not in the header yet
};

} // namespace pino
