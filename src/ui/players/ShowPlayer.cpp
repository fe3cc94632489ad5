#include "ui/players/ShowPlayer.h"

#include "core/text/PlayerNames.h"
#include "runtime/SceneObject.h"
#include "runtime/text/Text.h"
#include "ui/AvatarView.h"

namespace pino {

void ShowPlayer(const SceneObject& place, const std::shared_ptr<PlayerInfo>& player) {
    auto* avatar = place.GetInChildren<AvatarView>();
    if (avatar) avatar->Init(player);
    const SceneObject* name = place.FindDeepChild("Text_Name");
    if (avatar && name) avatar->SetNameLabel(&name->Require<Text>());
    else if (name) ShowName(name->Require<Text>(), *player);
}

} // namespace pino
