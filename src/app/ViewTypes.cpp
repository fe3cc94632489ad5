/*
 * Collects the component types of all features in one registry, so that a template can be built
 * whichever feature its components come from. RegisterViewTypes only passes the given registry on
 * to each feature's own function and keeps nothing itself.
 */
#include "app/ViewTypes.h"

#include "clans/ClanBindings.h"
#include "connection/ConnectionBindings.h"
#include "core/backgrounds/BackgroundView.h"
#include "core/popups/PopupBindings.h"
#include "help/HelpBindings.h"
#include "legal/LegalBindings.h"
#include "lobby/LobbyBindings.h"
#include "login/LoginBindings.h"
#include "profile/ProfileBindings.h"
#include "settings/SettingsBindings.h"
#include "shop/ShopBindings.h"
#include "shop/rewards/RewardBindings.h"
#include "shop/slots/SlotBindings.h"
#include "social/SocialBindings.h"
#include "statistics/StatisticsBindings.h"
#include "table/TableBindings.h"
#include "tournaments/TournamentBindings.h"
#include "tutorial/TutorialBindings.h"
#include "ui/Types.h"

namespace pino {

// A feature that has views for templates adds its function here.
void RegisterViewTypes(ComponentTypes& types) {
    RegisterUiTypes(types);
    // These three are registered here one by one, while the other types come through functions of
    // their features. The string is the name by which a template asks for the class, so renaming
    // the class must not change it unless the templates change too.
    types.Register<BackgroundView>("BackgroundView");
    types.Register<SuitsPattern>("SuitsPattern");
    types.Register<GameBackgroundView>("GameBackgroundView");
    RegisterPopupTypes(types);
    RegisterConnectionTypes(types);
    RegisterLoginTypes(types);
    RegisterProfileTypes(types);
    RegisterLobbyTypes(types);
    RegisterTableTypes(types);
    RegisterSocialTypes(types);
    RegisterSettingsTypes(types);
    RegisterLegalTypes(types);
    RegisterHelpTypes(types);
    RegisterClanTypes(types);
    RegisterTournamentTypes(types);
    RegisterRewardTypes(types);
    RegisterSlotTypes(types);
    RegisterShopTypes(types);
    RegisterStatisticsTypes(types);
    RegisterTutorialTypes(types);
}

} // namespace pino
