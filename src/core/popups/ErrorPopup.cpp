#include "core/popups/ErrorPopup.h"

#include "core/assets/Library.h"
#include "core/popups/MessagePopupView.h"

namespace pino {

MessagePopupView& ShowError(World& world, const std::string& messageTerm) {
    auto& popup = Library::Make<MessagePopupView>(TemplateId::POPUP_MESSAGE, world);
    popup.SetMode(MessagePopupMode::OKAY);
    popup.SetIcon(IconType::NEGATIVE);
    popup.SetHeadlineTerm("lang/generic/attention");
    popup.SetMessageTerm(messageTerm);
    popup.isClosable = false;
    popup.isError = true;
    popup.priority = 100;
    return popup;
}

MessagePopupView& ShowNotice(World& world, const std::string& messageTerm) {
    auto& popup = ShowError(world, messageTerm);
    popup.SetIcon(IconType::POSITIVE);
    return popup;
}

} // namespace pino
