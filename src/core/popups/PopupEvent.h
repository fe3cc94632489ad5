#pragma once
#include <string>

#include "core/popups/PopupAction.h"

namespace pino {

// Popups open and close. The payload stands beside each.
enum class PopupEvent {
    SHOW,           // IPopup*
    CLOSED,         // IPopup*
    CHANGE,         // after both, once the others are hidden or shown
    ACTION,         // MessagePopupActionEventData
    CLICKED_BLOCKER // a tap beside the popup
};

struct MessagePopupActionEventData {
    std::string deeplink; // when it is not empty, the action does not count
    PopupAction action = PopupAction::NONE;
};

} // namespace pino
