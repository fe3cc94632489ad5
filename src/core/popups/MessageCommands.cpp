/*
 * Turns what the game server says, and what fails in the program, into popups. A server message is
 * read into a config and then goes one of three ways: as an event to the shop, to the news service
 * to wait, or at once onto the screen. A failed deck gets an error popup whose confirmation
 * dispatches DECK_SELECTED.
 */
#include "core/popups/MessageCommands.h"

#include "core/assets/Library.h"
#include "core/popups/ErrorPopup.h"
#include "core/popups/MessagePopupView.h"
#include "core/popups/NewsService.h"
#include "events/AppEvent.h"
#include "events/ShopEvent.h"
#include "protocol/Value.h"

namespace pino {

MessagePopupView& ShowMessage(World& world, MessagePopupConfig config) {
    auto& popup = Library::Make<MessagePopupView>(TemplateId::POPUP_MESSAGE, world);
    popup.SetMode(MessagePopupMode::OKAY);
    popup.Init(std::move(config));
    return popup;
}

// What comes of a game, a clan or the shop.
static bool CanWait(const MessagePopupConfig& message) {
    using enum MessageCode;
    const MessageCode code = message.messageCode;
    // The range follows the numbers of MessageCode: a code placed between these two will wait as
    // well. A picture makes any message wait.
    return !message.imageUrl.empty() || (code >= CLAN_KICKED && code <= OFFERS_AVAILABLE) || code == PROMOTION_SUCCESS || code == INVITATION_SUCCESS;
}

void MessagePopupCommand::Execute() {
    const auto& message = Data<TypedArray>(); // type, action, settings
    // The settings may be absent; the empty text then gives a config with its defaults.
    auto config = MessagePopupConfig::FromService(message.Get<Utf>(0), static_cast<PopupAction>(message.Get<Short>(1)),
                                                  message.GetOr<Utf>(2, ""));
    // FromService has already logged what it could not make out.
    if (!config) return;
    if (config->messageCode == MessageCode::BUY_FROM_ANOTHER_USER) dispatcher->Dispatch(ShopEvent::FROM_A_FRIEND, *config);
    else if (CanWait(*config)) news->Tell(std::move(*config));
    else {
        auto& popup = ShowMessage(*world, std::move(*config));
        popup.isUrgent = true;
        // In front of URGENT errors, but behind the message of a lost connection.
        popup.priority = PopupPriority::SERVICE;
    }
}

void ErrorPopupCommand::Execute() {
    const bool isDeck = Data<AppErrorType>() == AppErrorType::DECK_LOADING_FAILED;
    auto& popup = ShowError(*world, isDeck ? "lang/errors/deck_loading_failed" : "lang/login/login_popup/error");
    // Other failures have only the general text to confirm.
    if (!isDeck) return;
    popup.destroyOnGameEntered = true; // nothing lies over his cards, and back in the lobby they are asked for again
    popup.SetAction(PopupAction::RESTART_AND_RELOAD);
    popup.onConfirm.AddListener(this, &ErrorPopupCommand::OnReload);
}

void ErrorPopupCommand::OnReload() { dispatcher->Dispatch(AppEvent::DECK_SELECTED); }

} // namespace pino
