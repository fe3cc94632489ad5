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

void LobbyNewsCommand::TellInLobby(std::function<void()> tell) {
    if (screens->isLobbyReady) tell();
    else RetainFor(TellOnceThere(std::move(tell)));
}

// It does not come between him and a question that may lead back to the table.
Routine LobbyNewsCommand::TellOnceThere(std::function<void()> tell) {
    const auto isLoggedOut = [this] { return screens->Screen() == AppScreen::LOGIN; };
    co_await Seconds(0, [&] { return isLoggedOut() || (screens->isLobbyReady && !rooms->isJoining && !popups->FindActiveBlocker()); });
    if (!isLoggedOut()) tell();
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
    if (IsGameRoom(rooms->currentRoom) && CanWait(*config)) TellInLobby([this, message = *config] { Tell(message); });
    else Tell(*config);
}

void MessagePopupCommand::Tell(const MessagePopupConfig& message) {
    if (message.messageCode == MessageCode::BUY_FROM_ANOTHER_USER) dispatcher->Dispatch(ShopEvent::FROM_A_FRIEND, message);
    else ShowMessage(*world, message);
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
