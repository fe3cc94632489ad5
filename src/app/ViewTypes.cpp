#include "app/ViewTypes.h"

#include "core/backgrounds/BackgroundView.h"
#include "core/popups/PopupTypes.h"
#include "devtools/ProofScreen.h"
#include "help/HelpPopup.h"
#include "legal/LegalPopup.h"
#include "lobby/LobbyTypes.h"
#include "login/TipOfTheDay.h"
#include "login/ViewTypes.h"
#include "profile/LogoutPopup.h"
#include "profile/levels/LevelBarView.h"
#include "profile/players/PlayerInfoPopup.h"
#include "settings/SettingsPopup.h"
#include "table/TableTypes.h"
#include "table/phases/PhaseBindings.h"
#include "ui/Types.h"

namespace pino {

// A feature that has views for templates adds its function here.
void RegisterViewTypes(ComponentTypes& types) {
    RegisterUiTypes(types);
    types.Register<BackgroundView>("BackgroundView");
    types.Register<GameBackgroundView>("GameBackgroundView");
    types.Register<TipOfTheDayView>("TipOfTheDayView");
    RegisterPopupTypes(types);
    RegisterLegalTypes(types);
    RegisterSettingsTypes(types);
    RegisterLobbyTypes(types);
    RegisterLogoutTypes(types);
    RegisterLevelTypes(types);
    RegisterPlayerInfoTypes(types);
    RegisterPhaseTypes(types);
    RegisterConnectionTypes(types);
    RegisterTableTypes(types);
    RegisterHelpTypes(types);
    devtools::RegisterTypes(types);
}

} // namespace pino
