#include "core/popups/MessageCommands.h"

#include "base/Log.h"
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
    const auto type = message.Get<Utf>(0);
    MessagePopupConfig config = MessagePopupConfig::FromJson(message.GetOr<Utf>(2, ""));
    config.action = static_cast<PopupAction>(message.Get<Short>(1));
    config.messageCode = FindMessageCode(type);
    if (config.messageCode != MessageCode::NONE) config.messageTerm = MessageTerm(config.messageCode);
    if (config.messageTerm.empty() && !config.messageParams.empty()) config.messageTerm = config.messageParams[0];
    if (config.messageCode == MessageCode::BUY_FROM_ANOTHER_USER)
        return dispatcher->Dispatch(ShopEvent::FROM_A_FRIEND, std::move(config));
    if (config.messageCode == MessageCode::NONE && config.imageUrl.empty())
        return log::Warning("the service sent an unknown message: {}", type);
    ShowMessage(*world, std::move(config));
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
