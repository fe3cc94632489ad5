#pragma once
#include <memory>

namespace pino {

class SceneObject;
struct ClanInfo;
struct PlayerInfo;

// The way to show somebody: fills the avatar below `place`, and "Text_Name" where there is one. Give that text the style
// `name`: it shrinks and cuts long names. For a name alone there is ShowName.
void ShowPlayer(const SceneObject& place, const std::shared_ptr<PlayerInfo>& player);
// The same for a clan and the text `name`.
void ShowClan(const SceneObject& place, const char* name, const std::shared_ptr<ClanInfo>& clan);

} // namespace pino
