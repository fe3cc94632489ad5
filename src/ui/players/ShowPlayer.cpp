/*
 * Hands a player or clan to the avatar below a place, and the name label to that avatar.
 */
#include "ui/players/ShowPlayer.h"

#include "core/text/PlayerNames.h"
#include "runtime/SceneObject.h"
#include "runtime/text/Text.h"
#include "ui/AvatarView.h"
#include "ui/Labels.h"
#include "ui/players/ClanView.h"

namespace pino {

void ShowPlayer(const SceneObject& place, const std::shared_ptr<PlayerInfo>& player) {
    auto* avatar = place.GetInChildren<AvatarView>();
    if (avatar) avatar->Init(player);
    const SceneObject* name = place.FindDeepChild("Text_Name");
    // With an avatar the label becomes its business; only without one is the player dereferenced
    // here, so he must not be null then.
    if (avatar && name) avatar->SetNameLabel(&name->Require<Text>());
    else if (name) ShowName(name->Require<Text>(), *player);
}

void ShowClan(const SceneObject& place, const char* name, const std::shared_ptr<ClanInfo>& clan) {
    auto& avatar = *place.GetInChildren<AvatarView>();
    // ClanView fills the avatar itself and keeps the clan for clicks.
    if (auto* link = avatar.Object().Get<ClanView>()) link->Init(clan);
    else avatar.Init(clan);
    avatar.SetNameLabel(&RequireChild(place, name).Require<Text>());
}

} // namespace pino
