#pragma once
#include "game/table/GameModel.h"
#include "table/phases/TablePopup.h"

namespace pino {

class Anouncing;
class Bidding;
class Toggle;

// What a toggle of the popup stands for; beside the Toggle.
class AnounceToggleView : public Component {
public:
    PinoGameType gameType = PinoGameType::HEARTS;
};

// The declarer names the trump, or one of the games without.
class AnouncePopupView : public TablePopupView {
public:
    Signal<PinoGameType> onAnounce;         // given up or not
    Signal<PinoGameType> onSelectedAnounce; // while the player still chooses

    void OnInstantiate() override;
    // Where the round can be given up later, it cannot be now.
    void Init(const rules::TableForm& form);
    void Choose(PinoGameType game); // given up or not
    PinoGameType Choice() const;
    void SetPhase(GamePhase phase);

private:
    void SetToggleActive(PinoGameType gameType);
    void LightButton();
    void OnGiveUpToggle(bool isOn);
    void OnAnounceClicked();
    AnounceToggleView& ToggleOf(const char* name) const;

    Signal<> onClicked;
    std::vector<AnounceToggleView*> anounceToggles;
    Toggle* giveUpToggle = nullptr;
    PinoGameType selectedGameType = PinoGameType::HEARTS;
    int lostSpecialGame = 0; // what it adds to the score
};

class AnouncePopupMediator : public TurnPopupMediator<AnouncePopupView> {
public:
    void OnRegister() override;
    void UpdateListeners(bool toAdd) override;

private:
    Inject<Anouncing> anouncing{this};
    Inject<Bidding> bidding{this};
    void OnSelectedAnounce(PinoGameType type);
    void OnAnounce(PinoGameType type);
};

// Whether he gives up after all, now that he has seen the melds.
class GiveUpPopupView : public TablePopupView {
public:
    Signal<> onGiveUp, onPlay;
    void OnInstantiate() override;
};

class GiveUpPopupMediator : public TurnPopupMediator<GiveUpPopupView> {
public:
    void OnRegister() override;
    void UpdateListeners(bool toAdd) override;

private:
    Inject<Bidding> bidding{this};
    void Answer(bool givesUp);
    void OnGiveUp() { Answer(true); }
    void OnPlay() { Answer(false); }
};

} // namespace pino
