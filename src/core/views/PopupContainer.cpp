/*
 * Finds the object of a popup container by its name among the running objects of the world, and
 * hangs popups into it. The setters look the container up anew at each call and leave the popup as
 * it was when there is none. IsPage and IsAtTable go the other way and judge by the name of the
 * popup's present parent.
 */
#include "core/views/PopupContainer.h"

#include "runtime/World.h"
#include "runtime/layout/Screen.h"

namespace pino {

namespace {

// In the order of PopupContainer, whose values are the indexes: a new container needs its name at
// the same position.
constexpr std::string_view names[] = {
    "AppPopupContainer",       "AppPagePopupContainer", "LoginPopupContainer",      "ServerPopupContainer",
    "LobbyPopupContainer",     "LobbyPagePopupContainer", "LobbyStretchContainer",  "GamePopupContainer",
    "TutorialPopupContainer",  "AppTooltipContainer",   "TournamentPopupContainer", "AppPermanentOverlayContainer"};

SceneObject* FindShown(const SceneObject& below, std::string_view name) {
    SceneObject* found = nullptr;
    below.VisitChildren([&](SceneObject& child) {
        // A child that is not running is skipped with everything below it. After the first match
        // the remaining visits do nothing.
        if (!found && child.IsRunning()) found = child.Name() == name ? &child : FindShown(child, name);
    });
    return found;
}

} // namespace

std::string_view NameOf(PopupContainer container) {
    const auto index = static_cast<std::size_t>(container);
    return index < std::size(names) ? names[index] : std::string_view();
}

SceneObject* FindPopupContainer(World& world, PopupContainer container) {
    const std::string_view name = NameOf(container);
    // An empty name would match the first running object that has no name.
    if (name.empty()) return nullptr;
    for (const auto& root : world.Roots()) {
        if (!root->IsRunning()) continue;
        if (root->Name() == name) return root.get();
        if (SceneObject* found = FindShown(*root, name)) return found;
    }
    return nullptr;
}

void SetPopupParent(SceneObject& popup, PopupContainer container) {
    SceneObject* parent = FindPopupContainer(popup.GetWorld(), container);
    if (!parent) return;
    popup.SetParent(parent);
    popup.SetScale({1, 1, 1});
    RectSettings place = popup.Rectangle();
    // Only the offset is cleared. Anchors, pivot and size stay as the popup brought them.
    place.anchoredPosition = {};
    popup.SetRectangle(place);
}

void SetStretchedPopupParent(SceneObject& popup, PopupContainer container) {
    SceneObject* parent = FindPopupContainer(popup.GetWorld(), container);
    if (!parent) return;
    popup.SetParent(parent);
    popup.SetScale({1, 1, 1});
    popup.SetRectangle(RectSettings::Stretched());
}

void SetPagePopupParent(SceneObject& popup, PopupContainer container) {
    if (!popup.GetWorld().System<Screen>().IsMobile()) return SetPopupParent(popup, container);
    // Whatever is not LOBBY ends up in APP_PAGE on phones.
    SetStretchedPopupParent(popup, container == PopupContainer::LOBBY ? PopupContainer::LOBBY_PAGE : PopupContainer::APP_PAGE);
}

bool IsPage(const SceneObject& popup) {
    const SceneObject* place = popup.Parent();
    return place && (place->Name() == NameOf(PopupContainer::LOBBY_PAGE) || place->Name() == NameOf(PopupContainer::APP_PAGE));
}

bool IsAtTable(const SceneObject& popup) {
    const SceneObject* place = popup.Parent();
    return place && place->Name() == NameOf(PopupContainer::GAME);
}

} // namespace pino
