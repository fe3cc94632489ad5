/*
 * Builds an urgent message with one button, and a kinder one by changing what ShowError has set
 * up.
 */
#include "core/popups/ErrorPopup.h"

#include "core/popups/MessagePopupView.h"

namespace pino {

MessagePopupView& ShowError(World& world, const std::string& messageTerm) {
    auto& popup = ShowMessagePopup(world, MessagePopupMode::OKAY, IconType::NEGATIVE, "lang/generic/attention", messageTerm);
    popup.isClosable = false;
    popup.isError = true;
    popup.priority = PopupPriority::URGENT;
    return popup;
}

MessagePopupView& ShowNotice(World& world, const std::string& messageTerm) {
    auto& popup = ShowError(world, messageTerm);
    // The heading, isError and the urgent priority stay as ShowError left them.
    popup.SetIcon(IconType::POSITIVE);
    popup.isClosable = true;
    return popup;
}

} // namespace pino
