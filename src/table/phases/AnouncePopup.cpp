#include "table/phases/AnouncePopup.h"

#include "runtime/input/Toggle.h"

namespace pino {

namespace {

struct Choice {
    const char* button;
    PinoGameType game;
};
constexpr Choice choices[] = {{"Button_Diamonds", PinoGameType::DIAMONDS}, {"Button_Hearts", PinoGameType::HEARTS},
                              {"Button_Spades", PinoGameType::SPADES},     {"Button_Clubs", PinoGameType::CLUBS},
                              {"Button_Durch", PinoGameType::DURCH},       {"Button_Bettel", PinoGameType::BETTEL}};

bool HasTrump(PinoGameType game) { return game <= PinoGameType::CLUBS; }

} // namespace

void AnouncePopupView::OnInstantiate() {
    TablePopupView::OnInstantiate();
    for (const Choice& choice : choices) {
        Object().FindDeepChild(choice.button)->Require<Button>().onClick.AddListener(
            this, [this, chosen = choice.game] { Choose(chosen); });
    }
    Object().FindDeepChild("Toggle_GiveUp")->Require<Toggle>().onValueChanged.AddListener(this, [this](bool isOn) {
        isGivenUp = isOn;
        Choose(isOn && !HasTrump(game) ? PinoGameType::DIAMONDS : game);
    });
    Connect("Button_OK", onOk);
    Choose(game);
}

void AnouncePopupView::Init(bool hasDurch, bool hasBettel) {
    Object().FindDeepChild("Button_Durch")->SetActive(hasDurch);
    Object().FindDeepChild("Button_Bettel")->SetActive(hasBettel);
}

PinoGameType AnouncePopupView::Game() const {
    constexpr int givenUp = static_cast<int>(PinoGameType::ABGEHEN_DIAMONDS);
    return isGivenUp ? static_cast<PinoGameType>(static_cast<int>(game) + givenUp) : game;
}

void AnouncePopupView::Choose(PinoGameType newGame) {
    game = newGame;
    for (const Choice& choice : choices) {
        SceneObject& button = *Object().FindDeepChild(choice.button);
        button.FindDeepChild("Chosen")->SetActive(choice.game == game);
        button.Require<Button>().SetInteractable(!isGivenUp || HasTrump(choice.game));
    }
    onChanged.Dispatch();
}

void AnouncePopupMediator::OnRegister() {
    view->Init(table->IsRuleActive(PinoRule::DURCH), table->IsRuleActive(PinoRule::UNTENDURCH));
    OnChanged();
}

void AnouncePopupMediator::UpdateListeners(bool toAdd) {
    TablePopupMediator::UpdateListeners(toAdd);
    view->onChanged.UpdateListener(toAdd, this, &AnouncePopupMediator::OnChanged);
    view->onOk.UpdateListener(toAdd, this, &AnouncePopupMediator::OnOk);
    dispatcher->UpdateListener(toAdd, PinoEvent::PHASE_CHANGED, this, &AnouncePopupMediator::End);
}

void AnouncePopupMediator::OnChanged() { dispatcher->Dispatch(PinoEvent::ANOUNCE_SELECTED, view->Game()); }

void AnouncePopupMediator::OnOk() {
    End();
    dispatcher->Dispatch(PinoEvent::ANOUNCE_SEND, view->Game());
}

} // namespace pino
