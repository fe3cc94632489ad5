/*
 * Keeps the table through which animations read and write one number of an object by name. An
 * entry pairs a reader with a writer as plain function pointers, so both work from the object
 * alone and keep nothing between calls. A name is looked up when a template is read; the track
 * then keeps the entry and calls it directly. Writers for one axis read the whole vector first and
 * write it back, so that tracks for different axes don't undo each other.
 */
#include "runtime/motion/AnimatedProperty.h"

#include "runtime/SceneObject.h"
#include "runtime/draw/Canvas.h"
#include "runtime/draw/Graphic.h"
#include "runtime/motion/PathAnimation.h"
#include "runtime/motion/SpriteSequence.h"

namespace pino {

namespace {

Vec3 Place(const SceneObject& o) {
    return o.HasRect() ? Vec3(o.Rectangle().anchoredPosition, o.Position().z) : o.Position();
}

// By way of the position, which costs no layout.
template <float Vec3::*axis>
void SetPlace(SceneObject& o, float value) {
    Vec3 position = o.Position();
    // Adds the difference, as a rectangle's position need not equal its anchored one: with an
    // anchored x of 10 and a position of 110, the value 25 moves the position to 125.
    position.*axis += value - Place(o).*axis;
    o.SetPosition(position);
}

template <Vec3 (SceneObject::*get)() const, void (SceneObject::*set)(Vec3), float Vec3::*axis>
void SetPart(SceneObject& o, float value) {
    Vec3 all = (o.*get)();
    all.*axis = value;
    (o.*set)(all);
}
template <float Vec3::*axis>
constexpr auto SetRotation = SetPart<&SceneObject::Rotation, &SceneObject::SetRotation, axis>;
template <float Vec3::*axis>
constexpr auto SetScale = SetPart<&SceneObject::Scale, &SceneObject::SetScale, axis>;

// Without a Group or Graphic this reads 1 and SetAlpha does nothing, so a track on such an object
// runs without effect.
float Alpha(const SceneObject& o) {
    if (const auto* group = o.Get<Group>()) return group->Alpha();
    const auto* graphic = o.Get<Graphic>();
    return graphic ? graphic->Tint().a : 1;
}

void SetAlpha(SceneObject& o, float alpha) {
    if (auto* group = o.Get<Group>())
        group->SetAlpha(alpha);
    else if (auto* graphic = o.Get<Graphic>())
        graphic->SetAlpha(alpha);
}

using Object = const SceneObject&;
constexpr AnimatedProperty properties[] = {
    {"x", [](Object o) { return Place(o).x; }, SetPlace<&Vec3::x>},
    {"y", [](Object o) { return Place(o).y; }, SetPlace<&Vec3::y>},
    {"z", [](Object o) { return Place(o).z; }, SetPlace<&Vec3::z>},
    {"rotation", [](Object o) { return o.Rotation().z; }, SetRotation<&Vec3::z>},
    {"rotation-x", [](Object o) { return o.Rotation().x; }, SetRotation<&Vec3::x>},
    {"rotation-y", [](Object o) { return o.Rotation().y; }, SetRotation<&Vec3::y>},
    {"scale", [](Object o) { return o.Scale().x; },
     [](SceneObject& o, float s) {
         // Only x is read but all three axes are set, so an uneven scale becomes even with the
         // first value.
         o.SetScale({s, s, s});
     }},
    {"scale-x", [](Object o) { return o.Scale().x; }, SetScale<&Vec3::x>},
    {"scale-y", [](Object o) { return o.Scale().y; }, SetScale<&Vec3::y>},
    {"width", [](Object o) { return o.Size().x; },
     [](SceneObject& o, float w) {
         o.SetSize({w, o.Size().y});
     }},
    {"height", [](Object o) { return o.Size().y; },
     [](SceneObject& o, float h) {
         o.SetSize({o.Size().x, h});
     }},
    {"alpha", Alpha, SetAlpha},
    {"active", [](Object o) { return o.IsActive() ? 1.0f : 0.0f; },
     [](SceneObject& o, float a) { o.SetActive(a >= 0.5f); }},
    {"frame", [](Object o) { return float(o.Require<SpriteSequence>().Frame()); },
     [](SceneObject& o, float frame) {
         // Cut off, not rounded: 2.9 still gives frame 2.
         o.Require<SpriteSequence>().SetFrame(int(frame));
     }},
    {"path", [](Object o) { return o.Require<PathAnimation>().Position(); },
     [](SceneObject& o, float position) {
         o.Require<PathAnimation>().SetPosition(position);
     }},
};

} // namespace

// Null for a name that isn't in the table. The entries are constants that last as long as the
// program, so callers may keep the pointer.
const AnimatedProperty* AnimatedProperty::Find(std::string_view name) {
    const auto found = std::ranges::find(properties, name, &AnimatedProperty::name);
    return found == std::end(properties) ? nullptr : found;
}

} // namespace pino
