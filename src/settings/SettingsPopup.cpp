/*
 * Puts the settings popup together from container templates and handles the one for sorting; the
 * other containers bring views of their own. The popup's mediator makes it a page, leaves it on
 * certain events and asks for an upload when it is removed. A click on sorting runs as a bool from
 * the toggle through the view's signal to the mediator, which tells it to two listeners.
 */
#include "settings/SettingsPopup.h"

#include "core/assets/Library.h"
#include "core/views/PopupContainer.h"
#include "events/LobbyButtonEvent.h"
#include "events/ScreenEvent.h"
#include "events/ShopEvent.h"
#include "runtime/input/Toggle.h"
#include "runtime/layout/Screen.h"
#include "ui/Labels.h"

namespace pino {

// --- The popup

// Tables open it, too: there the lobby is gone, and with it what only counts there.
void SettingsPopupView::OnInstantiate() {
    using enum TemplateId;
    BasePopupView::OnInstantiate();
    const bool isMobile = GetWorld().System<Screen>().IsMobile();
    // The lobby's popup container is there only with the lobby, so finding it answers the
    // question.
    const bool isInLobby = FindPopupContainer(GetWorld(), PopupContainer::LOBBY);
    SetPagePopupParent(Object(), isInLobby ? PopupContainer::LOBBY : PopupContainer::APP);

    SceneObject& page = RequireChild(RequireChild(Object(), "scroller"), "Content");
    std::vector containers{CONTAINER_SOUND_LANGUAGE_QUALITY, DIVIDING_LINE, CONTAINER_SORT};
    // Position 2 is behind the first container and its line. The lobby thus gets sound, line,
    // quick play, line, cards, line, sorting, and a table gets sound, line, sorting.
    if (isInLobby) containers.insert(containers.begin() + 2, {CONTAINER_QUICKPLAY, DIVIDING_LINE, CONTAINER_CARDS, DIVIDING_LINE});
    // Comes before the search for the language controls, so that those inside the new containers
    // are found, too.
    for (const TemplateId container : containers) Library::Instantiate(container, page);
    // Phones have a popup for it.
    RequireChild(page, isMobile ? "Dropdown_Language" : "Button_Language").SetActive(false);
}

void SettingsPopupMediator::OnInstantiate() {
    BecomePage();
}

void SettingsPopupMediator::UpdateListeners(bool toAdd) {
    using M = SettingsPopupMediator;
    // SETTINGS is also the event that opens the popup, so the same button leaves it again.
    for (const EnumValue end : {EnumValue(ScreenEvent::SCREEN_CHANGED), EnumValue(ShopEvent::JUMP_TO_CATEGORY),
                                EnumValue(LobbyButtonEvent::SETTINGS)})
        dispatcher->UpdateListener(toAdd, end, this, &M::Leave);
}

// Settings without an event of their own are kept now.
void SettingsPopupMediator::OnRemove() { dispatcher->Dispatch(SettingsEvent::UPDATE); }

// --- The own hand

void SettingsContainerView::Init(bool mixed) {
    // The other button is not touched and keeps the state from its template.
    RequireChild(Object(), mixed ? "Button_Sort_2" : "Button_Sort_1").Require<Toggle>().SetOnSilently(true);
    auto& mixing = RequireChild(Object(), "Button_Sort_2").Require<Toggle>();
    // One listener is enough if the two buttons exclude each other: choosing the first switches
    // this one off, which reports false.
    mixing.onValueChanged.AddListener(this, [this](bool isMixed) { onSortingClicked.Dispatch(isMixed); });
}

void SettingsContainerMediator::UpdateListeners(bool toAdd) {
    view->onSortingClicked.UpdateListener(toAdd, this, &SettingsContainerMediator::Sort);
}

void SettingsContainerMediator::Sort(bool mixed) {
    // SORT only announces the new order; CHANGE_SORT is what stores it in Settings.
    dispatcher->Dispatch(LobbyButtonEvent::SORT, mixed);
    dispatcher->Dispatch(SettingsEvent::CHANGE_SORT, mixed);
}

} // namespace pino
