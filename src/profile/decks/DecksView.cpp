/*
 * Shows the offered decks as a grid of toggles and turns a press into a selection or a way to buy.
 * The view makes its buttons once, then only updates their state from the inventory. A toggle that
 * goes on is sorted by its button's state into one of two signals, which the mediator passes on as
 * lobby events. Changes of the inventory or of the deck in the settings come back through Refresh.
 * The newcomer's popup wraps the same view and closes itself on a selection.
 */
#include "profile/decks/DecksView.h"

#include "core/assets/Library.h"
#include "core/popups/TimeShown.h"
#include "core/views/PopupContainer.h"
#include "events/InventoryEvent.h"
#include "events/LobbyButtonEvent.h"
#include "events/SettingsEvent.h"
#include "events/ShopEvent.h"
#include "profile/Settings.h"
#include "runtime/draw/Image.h"
#include "runtime/input/Toggle.h"
#include "runtime/layout/CanvasScaler.h"
#include "runtime/layout/Groups.h"
#include "runtime/text/Text.h"
#include "ui/Labels.h"

namespace pino {

// --- One deck

void DeckButtonView::Init(CardDeck deck) {
    cardDeck = deck;
    SetLabelTerm(Object(), "Text_Label_Deck", DeckTerm(deck));
    for (const char* face : {"On", "Off"})
        RequireChild(RequireChild(Object(), face), "deckIcon").Require<Image>().SetSprite(ToDeckSprite(deck, GetWorld()));
}

// Names of the same size for all decks, larger where there is room for each.
void DeckButtonView::OnRectChanged() {
    constexpr float wide = 72, size = 8.7f, largeSize = 9.9f;
    // A button 72 wide gets 9.9, one of 71 gets 8.7. Only the width counts, not the length of the
    // name, which keeps all names alike.
    RequireChild(Object(), "Text_Label_Deck").Require<Text>().SetFontSize(Object().Size().x >= wide ? largeSize : size);
}

// Data() looks at isActive first, so a deck on trial must come with both flags set: isTried alone
// would still be reported as LOCKED.
void DeckButtonView::SetState(bool isUsable, bool isTried) {
    isActive = isUsable;
    isDemo = isTried;
    // Both faces are kept up to date, so that the look is right whichever of them the toggle
    // shows.
    for (const char* name : {"On", "Off"}) {
        const SceneObject& face = RequireChild(Object(), name);
        RequireChild(face, "deckIcon").Require<Image>().SetTint({1, 1, 1, isActive ? 1 : 0.5f});
        RequireChild(face, "Demo").SetActive(isDemo);
    }
    RequireChild(Object(), "Image_Locked_Cover").SetActive(!isActive);
}

// --- All

// Wide screens show them larger, but for phones that lie: there each row counts. So does the newcomer's choice, which has
// an upright phone for itself.
void DecksView::OnRectChanged() {
    constexpr float leastWideWidth = 330, height = 64, mostHeight = 88, aroundPicture = 31;
    auto& grid = Object().Require<Grid>();
    const float width = Object().Size().x;
    const bool isWide = width >= leastWideWidth;
    const int columns = isWide ? 6 : marksChoice ? 4 : 3;
    // The spacing lies only between columns: 400 wide with a spacing of 4 gives (400 - 20) / 6,
    // about 63.3 for each of six.
    const float cell = (width - grid.Spacing().x * float(columns - 1)) / float(columns);
    const auto* canvas = Object().GetInParents<CanvasScaler>();
    // Four columns are the narrow list with a marked choice, which stays at the least height.
    // Without a canvas above it the grid stays low too.
    const bool isLarge = columns != 4 && canvas && !canvas->IsLow();
    grid.SetCount(columns);
    // Only the height is set here. A cell of 63.3 gives about 74.7; below some 47.8 the result
    // stays at 64, above some 82.6 at 88.
    grid.SetCellSize({grid.CellSize().x, isLarge ? std::clamp(cell * 0.69f + aroundPicture, height, mostHeight) : height});
}

void DecksView::Show(const Inventory& inventory, CardDeck selected) {
    auto& group = Object().Require<ToggleGroup>();
    // Later calls find the toggles and go straight to the update below. Making them again would
    // double the buttons and their listeners.
    if (group.Toggles().empty())
        for (const CardDeck deck : OfferedDecks()) {
            auto& button = Library::Make<DeckButtonView>(TemplateId::DECK_GENERIC, Object());
            button.Init(deck);
            button.Object().Require<Toggle>().onValueChanged.AddListener(this, [this, &button](bool isOn) {
                // The toggle that goes off reports as well, and must not count as a choice.
                if (isOn) Choose(button);
            });
        }
    for (Toggle* toggle : group.Toggles()) {
        auto& button = toggle->Object().Require<DeckButtonView>();
        const CardDeck deck = button.Data().cardDeck;
        const std::string id = DeckItemId(deck);
        button.SetState(inventory.IsAvailable(id), inventory.IsDemoMode(id));
        // For the newcomer no toggle is activated here, since the deck in use is only a default.
        if (marksChoice && deck == selected) group.Activate(toggle, false);
    }
}

// DEMO goes the same way as UNLOCKED: a deck on trial is used, not bought.
void DecksView::Choose(const DeckButtonView& button) {
    const DeckButtonData deck = button.Data();
    (deck.deckButtonType == DeckButtonType::LOCKED ? onBuyDeck : onDeckSelected).Dispatch(deck);
}

void DecksMediator::UpdateListeners(bool toAdd) {
    view->onDeckSelected.UpdateListener(toAdd, this, &DecksMediator::Select);
    view->onBuyDeck.UpdateListener(toAdd, this, &DecksMediator::Buy);
    // The first changes what is locked or on trial, the second which deck is marked. Show handles
    // both.
    for (const EnumValue change : {EnumValue(InventoryEvent::CHANGED), EnumValue(SettingsEvent::DECK_CHANGED)})
        dispatcher->UpdateListener(toAdd, change, this, &DecksMediator::Refresh);
}

void DecksMediator::Refresh() { view->Show(*inventory, settings->Deck()); }
void DecksMediator::Select(DeckButtonData deck) { dispatcher->Dispatch(LobbyButtonEvent::DECK, deck); }
void DecksMediator::Buy(DeckButtonData deck) { dispatcher->Dispatch(LobbyButtonEvent::DECK_PURCHASE, deck); }

// --- The newcomer's choice

void DecksPopupView::OnInstantiate() {
    BasePopupView::OnInstantiate();
    SetPopupParent(Object(), PopupContainer::LOBBY);
    auto& decks = *Object().GetInChildren<DecksView>();
    // This also makes OnRectChanged use three columns instead of four on narrow screens.
    decks.marksChoice = false; // he has not chosen yet
    TimeShown::GiveTimeToRead(decks.Object()); // he may just be pressing the button below
    // A locked deck sends onBuyDeck instead and leaves the popup open; it goes once
    // JUMP_TO_CATEGORY is dispatched.
    decks.onDeckSelected.AddListener(this, [this](DeckButtonData) { Object().Destroy(); });
}

void DecksPopupMediator::UpdateListeners(bool toAdd) {
    dispatcher->UpdateListener(toAdd, ShopEvent::JUMP_TO_CATEGORY, this, &DecksPopupMediator::Leave);
}

} // namespace pino
