#pragma once
#include <optional>

#include "runtime/Component.h"
#include "runtime/Geometry.h"
#include "runtime/SceneObject.h"
#include "runtime/templates/ComponentTypes.h"

namespace pino {

// Keeps an object of the table at the same part of the screen, whatever its size: `pos` goes from 0 to 1 across what the
// camera sees, without what a notch or system bar covers; `offset` is added in world units. Phones held upright, all
// other screens, and if they are to differ from those, desktops have a setting each.
class Alignment : public Component {
public:
    struct Setting {
        Vec2 pos{0.5f, 0.5f};
        float scale = 1;
        Vec2 offset;
    };
    Setting portrait, landscape;
    std::optional<Setting> desktop;
    Vec3 offset; // on top of the setting's: for whoever moves the object about
    // On a phone held upright it moves up with the own seat, which many cards lift, and stays so far above it.
    float aboveSeat = 0;
    // With it: moves down, too, with the seat opposite, which a notch lowers, as far as the own one lets it.
    float belowPartner = 0;

    void OnInstantiate() override { Place(); }
    void OnFrame() override { Place(); }

private:
    void Place();
    Ref<SceneObject> seat;
};

// Keeps a pile of the table at an element of the interface, such as "Player_View_1/Hand_Place": a card is as wide as that.
class InterfacePlace : public Component {
public:
    std::string place;

    void OnInstantiate() override;
    void OnFrame() override { Place(); }

private:
    void Place();
    Ref<SceneObject> element;
};

void RegisterAlignmentTypes(ComponentTypes& types);

} // namespace pino
