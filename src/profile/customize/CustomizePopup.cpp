/*
 * Opens the tabbed popup on the page that the event names, and settles what becomes of the choices
 * made there. These count at once, so the view keeps the ids of table, card back and deck from the
 * moment of opening. Closing signals the mediator, which compares them with what is selected now
 * and dispatches events to select the old ones again. The save buttons destroy the popup without
 * that signal, so the choices stay.
 */
#include "profile/customize/CustomizePopup.h"

#include "connection/preferences/CookieService.h"
#include "core/assets/Library.h"
#include "core/config/AppConfig.h"
#include "core/views/PopupContainer.h"
#include "events/InventoryEvent.h"
#include "events/LevelEvent.h"
#include "events/LobbyButtonEvent.h"
#include "events/ShopEvent.h"
#include "profile/Settings.h"
#include "profile/customize/CustomizePages.h"
#include "profile/inventory/Inventory.h"
#include "profile/levels/Leveling.h"
#include "runtime/input/Button.h"
#include "ui/Labels.h"

namespace pino {

void CustomizePopupCommand::Execute() {
    Library::Make<CustomizePopupView>(config->ForFlow(TemplateId::POPUP_CUSTOMIZE_MOBILE, TemplateId::POPUP_CUSTOMIZE_DESKTOP), *world)
        .Init({leveling->selectedTableId, leveling->selectedCardBackId, DeckItemId(settings->Deck())}, Data<CustomizeSection>());
}

void CustomizePopupView::OnInstantiate() {
    TabPopupView::OnInstantiate();
    SetPagePopupParent(Object(), PopupContainer::LOBBY);
}

void CustomizePopupView::Init(Choices choices, CustomizeSection section) {
    original = std::move(choices);
    // The order must follow the values of CustomizeSection, which serve as page indices in
    // SetScreen, onSetPage and OnPageMade.
    TabPopupView::Init({TemplateId::CUSTOMIZE_PROFILE_IMAGE, TemplateId::CUSTOMIZE_CARDS, TemplateId::CUSTOMIZE_TABLES,
                        TemplateId::CUSTOMIZE_DECKS});
    SetScreen(int(section), true);
    onSetPage.AddListener(this, [this](TabPageData change) {
        auto* avatar = Object().GetInChildren<CustomizeAvatarView>();
        // Setting the same page again does not count as leaving it, so a frame that is being tried
        // stays.
        if (avatar && change.previous == int(CustomizeSection::AVATAR) && change.current != change.previous) avatar->onRevert.Dispatch();
    });
}

void CustomizePopupView::OnPageMade(int index, SceneObject& page) {
    if (index == int(CustomizeSection::AVATAR)) return; // that page saves more
    RequireChild(page, "Button_Save").Require<Button>().onClick.AddListener(this, [this, index] {
        // Told before the view goes. Cards and tables need no signal: their choice counts already,
        // and skipping onPopupClose is enough to keep it.
        if (index == int(CustomizeSection::DECKS)) onDeckKept.Dispatch();
        Object().Destroy();
    });
}

void CustomizePopupView::OnClickClose() {
    // Without this, a second press on a popup that is going would run TakeBack again.
    if (Object().IsDying()) return;
    onPopupClose.Dispatch();
    TabPopupView::OnClickClose();
}

void CustomizePopupMediator::OnInstantiate() {
    BecomePage();
}

void CustomizePopupMediator::UpdateListeners(bool toAdd) {
    view->onPopupClose.UpdateListener(toAdd, this, &CustomizePopupMediator::TakeBack);
    view->onDeckKept.UpdateListener(toAdd, this, &CustomizePopupMediator::ConfirmDeck);
    for (const EnumValue done : {EnumValue(LevelEvent::AVATAR_PUBLISHED), EnumValue(ShopEvent::JUMP_TO_CATEGORY)})
        dispatcher->UpdateListener(toAdd, done, this, &CustomizePopupMediator::OnDone);
    // The deck chosen there becomes the one to go back to, so closing this popup does not undo it.
    dispatcher->UpdateListener(toAdd, LobbyButtonEvent::DECK, this, &CustomizePopupMediator::OnDeckChosen);
}

// After a new login the newcomer's choice lies over this popup.
void CustomizePopupMediator::OnDeckChosen(DeckButtonData deck) { view->KeepDeck(DeckItemId(deck.cardDeck)); }

// Also the one that he had without ever having chosen.
void CustomizePopupMediator::ConfirmDeck() { cookies->SetBool(CookieType::DECK_SELECTED, true); }

// Only what has changed: a deck that could be tried when this opened may be locked by now, and would lead to the shop.
void CustomizePopupMediator::TakeBack() {
    const auto& [table, cardBack, deck] = view->Original();
    for (const auto& [choice, selected] : {std::pair(table, leveling->selectedTableId), {cardBack, leveling->selectedCardBackId}}) {
        // An unchanged choice gives null and no event. With table A at the opening and B now, A is
        // selected again, unless FindItem does not know it.
        const LevelItem* item = choice == selected ? nullptr : leveling->FindItem(choice);
        if (item) dispatcher->Dispatch(LevelEvent::SELECT_ITEM, LevelItem(*item));
    }
    if (deck != DeckItemId(settings->Deck()) && inventory->IsAvailable(deck)) dispatcher->Dispatch(InventoryEvent::SELECT_DECK, deck);
}

} // namespace pino
