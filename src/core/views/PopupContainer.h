#pragma once
#include <string_view>

namespace pino {

class SceneObject;
class World;

// The places in the scenes that popups are put into.
enum class PopupContainer {
    APP,
    APP_PAGE,
    LOGIN,
    SERVER,
    LOBBY,
    LOBBY_PAGE,
    LOBBY_STRETCH,
    GAME,
    TUTORIAL,
    APP_TOOLTIP,
    TOURNAMENT,
    APP_PERMANENT_OVERLAY
};

// The name of the container's object, such as "LobbyPopupContainer".
std::string_view NameOf(PopupContainer container);
// None while its scene is not loaded or hidden.
SceneObject* FindPopupContainer(World& world, PopupContainer container);

// Puts a popup into the middle of a container, at its own size. Without the container nothing happens.
void SetPopupParent(SceneObject& popup, PopupContainer container);
// The same, but the popup fills the container.
void SetStretchedPopupParent(SceneObject& popup, PopupContainer container);
// A page on phones, which it fills below all dialogs, and in the middle on desktops. For APP and LOBBY.
void SetPagePopupParent(SceneObject& popup, PopupContainer container);
bool IsPage(const SceneObject& popup);
bool IsAtTable(const SceneObject& popup); // it asks about the cards

} // namespace pino
