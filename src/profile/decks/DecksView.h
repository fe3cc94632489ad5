#pragma once
#include "core/popups/PopupMediator.h"
#include "profile/inventory/Inventory.h"
#include "wiring/BaseMediator.h"

namespace pino {

class Settings;

// TemplateId::DECK_GENERIC: a toggle with the picture of its deck.
class DeckButtonView : public Component {
public:
    void Init(CardDeck deck);
    void OnRectChanged() override;
    void SetState(bool isUsable, bool isDemo);
    DeckButtonData Data() const { return {cardDeck, !isActive ? DeckButtonType::LOCKED : isDemo ? DeckButtonType::DEMO : DeckButtonType::UNLOCKED}; }

private:
    CardDeck cardDeck{};
    bool isActive = false, isDemo = false;
};

// All decks of the game to choose one from, inside something else.
class DecksView : public BaseView {
public:
    Signal<DeckButtonData> onDeckSelected, onBuyDeck;
    bool marksChoice = true;

    void OnRectChanged() override;
    void Show(const Inventory& inventory, CardDeck selected);

private:
    void Choose(const DeckButtonView& button);
};

class DecksMediator : public BaseMediator<DecksView> {
public:
    void OnRegister() override { Refresh(); }
    void UpdateListeners(bool toAdd) override;

private:
    void Refresh();
    void Select(DeckButtonData deck);
    void Buy(DeckButtonData deck);
    Inject<Inventory> inventory{this};
    Inject<Settings> settings{this};
};

// Asks a newcomer for his deck: TemplateId::POPUP_DECKS. A choice closes it.
class DecksPopupView : public BasePopupView {
public:
    void OnInstantiate() override;
};

class DecksPopupMediator : public PopupMediator<DecksPopupView> {
public:
    void OnInstantiate() override { isClosable = false; }
    void UpdateListeners(bool toAdd) override;
};

} // namespace pino
