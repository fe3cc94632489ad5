/*
 * Turns the button of a message popup into the event that does what it promises. Execute reads the
 * popup's event data and chooses between its link and its action; Run maps the action to an event
 * for the shop, the lobby, the clan or the application itself. Nothing is done here directly but
 * quitting and changing the stored login type, so the outcome rests with the listeners of those
 * events.
 */
#include "app/PopupActionCommand.h"

#include "connection/preferences/CookieService.h"
#include "connection/user/KavrinUser.h"
#include "connection/user/LoginData.h"
#include "core/assets/AssetIds.h"
#include "core/config/ClientSetup.h"
#include "core/links/IDeeplinkService.h"
#include "core/popups/PopupEvent.h"
#include "events/AppEvent.h"
#include "events/ClanEvent.h"
#include "events/CompetitionEvent.h"
#include "events/LobbyButtonEvent.h"
#include "events/PlayerEvent.h"
#include "events/ProductCategory.h"
#include "events/ProfileEvent.h"
#include "events/ShopEvent.h"

namespace pino {

void PopupActionCommand::Execute() {
    const auto& data = Data<MessagePopupActionEventData>();
    // Both are needed: with a link but no service to follow it, the action runs instead, and with
    // an empty link the service is not asked.
    if (!data.deeplink.empty() && deeplinks)
        deeplinks->DispatchDeeplink(data.deeplink);
    else
        Run(data.action);
}

void PopupActionCommand::Run(PopupAction action) {
    switch (action) {
        case PopupAction::INVITE:
            return dispatcher->Dispatch(PlayerEvent::INVITE_FRIENDS);
        case PopupAction::PREMIUM:
        case PopupAction::BUY_WITH_CHIPS:
            return dispatcher->Dispatch(ShopEvent::JUMP_TO_CATEGORY, ProductCategory::PREMIUM);
        case PopupAction::SALE:
            return dispatcher->Dispatch(ShopEvent::JUMP_TO_CATEGORY, ProductCategory::SPECIAL);
        case PopupAction::CHIPS:
            return dispatcher->Dispatch(ShopEvent::JUMP_TO_CATEGORY, ProductCategory::CHIP);
        case PopupAction::TUTORIAL:
            return dispatcher->Dispatch(AppEvent::LOAD_SCENE, Scenes::TUTORIAL_SCENE);
        // All three kinds of restart come to the same event; what sets them apart is not passed
        // on.
        case PopupAction::RESTART:
        case PopupAction::RESTART_AND_RELOAD:
        case PopupAction::FORCE_RESTART_WITH_CENTRAL:
            return dispatcher->Dispatch(AppEvent::RESTART);
        case PopupAction::SHOW_CLAN_APPLICATIONS:
            // The clan goes out ahead of the inbox event, so listeners have heard of its
            // applications by the time the inbox is asked for.
            dispatcher->Dispatch(ClanEvent::APPLICATIONS, user->MyClan());
            return dispatcher->Dispatch(ClanEvent::INBOX);
        case PopupAction::SHOW_CLAN_INVITATIONS:
            return dispatcher->Dispatch(ClanEvent::INBOX);
        case PopupAction::FORCE_EXIT:
        case PopupAction::FORCE_EXIT_BUNDLE:
            // The setup may leave quit empty; then the popup's button does nothing here.
            if (setup->quit) setup->quit();
            return;
        case PopupAction::TABLE_QUICKJOIN:
            return dispatcher->Dispatch(LobbyButtonEvent::QUICKJOIN);
        case PopupAction::MINISLOTS:
            return dispatcher->Dispatch(LobbyButtonEvent::SLOTMACHINE);
        case PopupAction::MY_PROFILE:
            return dispatcher->Dispatch(LobbyButtonEvent::PROFILE);
        case PopupAction::LOGOUT:
            cookies->SetInt(CookieType::LOGIN_TYPE, int(AutoLoginType::MANUAL)); // or it would log in again
            return dispatcher->Dispatch(ProfileEvent::LOGOUT);
        case PopupAction::SHOW_UPCOMING_TOURNAMENTS:
            return dispatcher->Dispatch(CompetitionEvent::TOURNAMENTS);
        // Actions without a case are ignored silently, so a new one needs its own case above.
        default:
            return;
    }
}

} // namespace pino
