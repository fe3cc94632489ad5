#pragma once
#include <map>
#include <string>

#include "runtime/World.h"

namespace pino {

class ChipsCounterView;

// What the player receives flies to whatever counts it in the lobby's frame. The frame's templates mark these places:
//
//     <image sprite="icons/icn_chip_64x64"><FlyTarget name="chipsButton"/></image>
//
// Known are chipsButton, premiumButton, mainMenuNavIcon, shopNavIcon, leagueNavIcon, friendsNavIcon and slotsNavIcon.
class LobbyUIReferences : public WorldSystem {
public:
    using WorldSystem::WorldSystem;
    void OnPhase(Phase) override {}

    void Set(const std::string& name, SceneObject& place) { places[name] = &place; }
    // The one that was shown last; none while it is out of sight, as the chips are beside lists of friends on phones.
    SceneObject* Find(const std::string& name) const;
    // The number beside the chips' place, also while it is out of sight: it may have to be told to go on counting.
    ChipsCounterView* ChipsButton() const;

private:
    SceneObject* LastShown(const std::string& name) const;

    std::map<std::string, Ref<SceneObject>> places;
};

class FlyTarget : public Component {
public:
    std::string name;
    void OnShown() override { GetWorld().System<LobbyUIReferences>().Set(name, Object()); }
};

} // namespace pino
