#include "ui/players/ShowPlayer.h"

#include "core/text/PlayerNames.h"
#include "runtime/SceneObject.h"
#include "runtime/text/Text.h"
#include "ui/AvatarView.h"

namespace pino {

void ShowPlayer(const SceneObject& place, const std::shared_ptr<PlayerInfo>& player) {
    if (auto* avatar = place.GetInChildren<AvatarView>()) avatar->Init(player);
    if (const SceneObject* name = place.FindDeepChild("Text_Name")) ShowName(name->Require<Text>(), *player);
}

} // namespace pino
