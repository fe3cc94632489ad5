/*
 * Turns the click on a button into the LobbyButtonEvent that its view holds, so the button knows
 * nothing of what follows. The table at the end gives the names by which events can be written as
 * text.
 */
#pragma once
#include "events/LobbyButtonEvent.h"
#include "runtime/templates/ComponentTypes.h"
#include "ui/ButtonViews.h"
#include "wiring/BaseMediator.h"

namespace pino {

// A button that only tells what was pressed: <LobbyButtonView event="QUICKJOIN"/>
class LobbyButtonView : public ButtonView {
public:
    // A button without an event of its own tells the enum's value zero; there is no state for
    // none.
    LobbyButtonEvent eventType{};
};

class LobbyButtonMediator : public BaseMediator<LobbyButtonView> {
public:
    void UpdateListeners(bool toAdd) override { view->onClick.UpdateListener(toAdd, this, &LobbyButtonMediator::Tell); }

private:
    // Read at the click, so an event set after registration counts too.
    void Tell() { dispatcher->Dispatch(view->eventType); }
};

// Those that templates use.
template <>
inline constexpr EnumName<LobbyButtonEvent> enumNames<LobbyButtonEvent>[] = {
    {"LEGAL", LobbyButtonEvent::LEGAL},
    {"QUICKJOIN", LobbyButtonEvent::QUICKJOIN},
    {"TABLE_CREATE", LobbyButtonEvent::TABLE_CREATE},
    {"MOBILE_MENU_GAMELIST", LobbyButtonEvent::MOBILE_MENU_GAMELIST}};

} // namespace pino
