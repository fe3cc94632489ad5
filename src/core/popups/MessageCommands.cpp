#include "core/popups/MessageCommands.h"

#include "core/assets/Library.h"
#include "core/popups/MessagePopupView.h"
#include "core/popups/PopupModel.h"
#include "core/scenes/RoomModel.h"
#include "core/screens/ScreenModel.h"
#include "events/AppEvent.h"
#include "events/ShopEvent.h"
#include "protocol/Value.h"

namespace pino {

void ShowMessage(World& world, MessagePopupConfig config) {
    auto& popup = Library::Make<MessagePopupView>(TemplateId::POPUP_MESSAGE, world);
    popup.SetMode(MessagePopupMode::OKAY);
    popup.Init(std::move(config));
}

// What comes of a game, a clan or the shop.
static bool CanWait(const MessagePopupConfig& message) {
    using enum MessageCode;
    const MessageCode code = message.messageCode;
    return !message.imageUrl.empty() || (code >= CLAN_KICKED && code <= OFFERS_AVAILABLE) || code == PROMOTION_SUCCESS || code == INVITATION_SUCCESS;
}

void MessagePopupCommand::Execute() {
    const auto& message = Data<TypedArray>(); // type, action, settings
    auto config = MessagePopupConfig::FromService(message.Get<Utf>(0), static_cast<PopupAction>(message.Get<Short>(1)),
                                                  message.GetOr<Utf>(2, ""));
    if (!config) return;
    if (IsGameRoom(rooms->currentRoom) && CanWait(*config)) RetainFor(TellInLobby(std::move(*config)));
    else Tell(std::move(*config));
}

void MessagePopupCommand::Tell(MessagePopupConfig message) {
    if (message.messageCode == MessageCode::BUY_FROM_ANOTHER_USER) dispatcher->Dispatch(ShopEvent::FROM_A_FRIEND, std::move(message));
    else ShowMessage(*world, std::move(message));
}

// Nor does it come between him and a question that may lead back to the table.
Routine MessagePopupCommand::TellInLobby(MessagePopupConfig message) {
    const auto isLoggedOut = [this] { return screens->Screen() == AppScreen::LOGIN; };
    co_await Until([&] { return isLoggedOut() || (screens->isLobbyReady && !rooms->isJoining && !popups->FindActiveBlocker()); });
    if (!isLoggedOut()) Tell(std::move(message));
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
