#include "core/popups/MessageCommands.h"

#include "core/assets/Library.h"
#include "core/popups/MessagePopupView.h"
#include "events/AppEvent.h"
#include "events/ShopEvent.h"
#include "protocol/Value.h"

namespace pino {

void ShowMessage(World& world, MessagePopupConfig config) {
    auto& popup = Library::Make<MessagePopupView>(TemplateId::POPUP_MESSAGE, world);
    popup.SetMode(MessagePopupMode::OKAY);
    popup.Init(std::move(config));
}

void MessagePopupCommand::Execute() {
    const auto& message = Data<TypedArray>(); // type, action, settings
    auto config = MessagePopupConfig::FromService(message.Get<Utf>(0), static_cast<PopupAction>(message.Get<Short>(1)),
                                                  message.GetOr<Utf>(2, ""));
    if (!config) return;
    if (config->messageCode == MessageCode::BUY_FROM_ANOTHER_USER) return dispatcher->Dispatch(ShopEvent::FROM_A_FRIEND, std::move(*config));
    ShowMessage(*world, std::move(*config));
}

void ErrorPopupCommand::Execute() {
    const bool isDeck = Data<AppErrorType>() == AppErrorType::DECK_LOADING_FAILED;
    auto& popup = ShowMessagePopup(*world, MessagePopupMode::OKAY, IconType::NEGATIVE,
                                   "lang/generic/attention", isDeck ? "lang/errors/deck_loading_failed" : "lang/login/login_popup/error");
    popup.isClosable = false;
    popup.isError = true;
    popup.priority = 100;
    if (!isDeck) return;
    popup.SetAction(PopupAction::RESTART_AND_RELOAD);
    popup.onConfirm.AddListener(this, &ErrorPopupCommand::OnReload);
}

void ErrorPopupCommand::OnReload() { dispatcher->Dispatch(AppEvent::DECK_SELECTED); }

} // namespace pino
