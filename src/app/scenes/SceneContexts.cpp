/*
 * Decides which features each scene's context has and what is built around it. A root's
 * OnInstantiate first puts up the layers or places of its scene, then starts the context, whose
 * mapBindings hands itself to the Map functions of its features.
 */
#include "app/scenes/SceneContexts.h"

#include "app/AppBindings.h"
#include "clans/ClanBindings.h"
#include "connection/ConnectionBindings.h"
#include "core/popups/PopupLayers.h"
#include "game/GameBindings.h"
#include "legal/LegalBindings.h"
#include "lobby/LobbyBindings.h"
#include "login/LoginBindings.h"
#include "profile/ProfileBindings.h"
#include "runtime/World.h"
#include "runtime/templates/Templates.h"
#include "settings/SettingsBindings.h"
#include "shop/ShopBindings.h"
#include "shop/rewards/RewardBindings.h"
#include "shop/slots/SlotBindings.h"
#include "social/SocialBindings.h"
#include "table/TableBindings.h"
#include "tournaments/TournamentBindings.h"

namespace pino {

// MapEntry belongs here because the way to the lobby starts from login events.
void LoginContext::mapBindings() { MapFeatures(*this, MapLogin, MapEntry, MapLanguageSelector); }

void ServerContext::mapBindings() { MapFeatures(*this, MapServer, MapVersionCheck); }

// A feature added here is bound anew with each lobby, as the context lives no longer than its
// scene.
void LobbyContext::mapBindings() {
    MapFeatures(*this, MapArrival);
    MapFeatures(*this, MapLobby, MapLevelBar, MapLevelUp, MapOwnProfile, MapSettingsViews);
    MapFeatures(*this, MapItems, MapDecksView, MapLegalPopup, MapPrivacy);
    MapFeatures(*this, MapRewards, MapSlotMachine);
    MapFeatures(*this, MapShopScreen);
    MapFeatures(*this, MapFriends);
    MapFeatures(*this, MapLobbyClans);
    MapFeatures(*this, MapCompetition);
}

void TournamentContext::mapBindings() { MapFeatures(*this, MapWaitingRoom); }

// MapLevelBar is mapped in the lobby's context as well, since the bar has its bindings in each.
void GameContext::mapBindings() {
    MapFeatures(*this, MapTableModels, MapTableCommands, MapTableViews, MapTablePopups, MapLevelBar);
    MapFeatures(*this, MapTableChat);
}

// --- The scenes around them

void LoginRoot::OnInstantiate() {
    // The layer comes before the context, so that it is there for whatever popup the login opens.
    AddPopupLayer(Object(), {PopupContainer::LOGIN});
    StartContext<LoginContext>(*this);
}

void LobbyRoot::OnInstantiate() {
    AddLobbyLayers(Object());
    StartContext<LobbyContext>(*this);
}

void TournamentRoot::OnInstantiate() {
    AddScreenLayers(Object());
    AddPopupLayer(Object(), {PopupContainer::TOURNAMENT});
    StartContext<TournamentContext>(*this);
}

// The template has to stand before the context starts, or the views would find no places.
void GameRoot::OnInstantiate() {
    // The table's own places; its views look for them by name.
    GetWorld().System<Templates>().Instantiate("Game_Templates/Game_Scene", &Object(), "GameRoot");
    StartContext<GameContext>(*this);
}

} // namespace pino
