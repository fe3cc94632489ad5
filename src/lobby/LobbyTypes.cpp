/*
 * Makes the lobby's views known to the template system, each under the name that templates use for
 * it. Some also get attributes, which let a template set a member of the view it creates. A view
 * that is missing here can't be asked for by name through this registration.
 */
#include "lobby/LobbyTypes.h"

#include "lobby/create/CreateTablePopup.h"
#include "lobby/frame/DesktopButtons.h"
#include "lobby/frame/FrameViews.h"
#include "lobby/frame/LobbyButton.h"
#include "lobby/frame/UserBar.h"
#include "lobby/privategames/PrivateGameNotification.h"
#include "lobby/quickplay/QuickJoinPopup.h"
#include "lobby/screens/LobbyScreens.h"
#include "lobby/tables/GamelistView.h"
#include "lobby/tables/PrerequisitesPopup.h"
#include "runtime/templates/ComponentTypes.h"

namespace pino {

void RegisterLobbyTypes(ComponentTypes& types) {
    types.Register<GamelistView>("GamelistView");
    types.Register<GamelistEntryView>("GamelistEntryView")
        .Attribute("explainsItself", &GamelistEntryView::explainsItself);
    // The event is a setting of the template, so one class can serve many buttons.
    types.Register<LobbyButtonView>("LobbyButtonView").Attribute("event", &LobbyButtonView::eventType);
    types.Register<PinoCreateTablePopupView>("PinoCreateTablePopupView");
    // The spelling is part of the name: templates have to write it exactly like this.
    types.Register<PrerequisitesesPopupView>("PrerequisitesesPopupView");
    types.Register<PrivateGameNotificationView>("PrivateGameNotificationView");
    types.Register<QuickJoinPopupView>("QuickJoinPopupView");
    types.Register<FrameView>("FrameView");
    types.Register<FullscreenButtonView>("FullscreenButtonView");
    types.Register<VersionButtonView>("VersionButtonView");
    types.Register<LobbyFooterView>("LobbyFooterView");
    types.Register<LobbyScreensView>("LobbyScreensView");
    types.Register<PremiumView>("PremiumView");
    types.Register<PremiumTooltipView>("PremiumTooltipView");
    types.Register<RoomVariablesView>("RoomVariablesView");
    types.Register<UserBarView>("UserBarView");
    types.Register<WaitingTableView>("WaitingTableView");
}

} // namespace pino
