/*
 * Makes the drawing components known by name and ties each attribute name to the setter that takes
 * its value. The graphics go through RegisterGraphic, which adds the attributes they share before
 * their own are chained on. The tables pair words with enum values, and ParseAttribute finds the
 * sprite that a text names.
 */
#include "runtime/draw/Camera.h"
#include "runtime/draw/Canvas.h"
#include "runtime/draw/Image.h"
#include "runtime/draw/LayerNames.h"
#include "runtime/draw/Particles.h"
#include "runtime/draw/Shape.h"
#include "runtime/draw/SpriteRenderer.h"
#include "runtime/draw/Sprites.h"

namespace pino {

// These tables stand above the registration for a reason: a specialization has to be declared
// before the first use that would instantiate the general template.
template <>
inline constexpr EnumName<SpriteLook> enumNames<SpriteLook>[] = {
    {"normal", SpriteLook::NORMAL}, {"highlight", SpriteLook::HIGHLIGHT}, {"lowlight", SpriteLook::LOWLIGHT}};
template <>
inline constexpr EnumName<ImageMode> enumNames<ImageMode>[] = {{"stretched", ImageMode::STRETCHED},
                                                               {"tiled", ImageMode::TILED}};
template <>
inline constexpr EnumName<FillKind> enumNames<FillKind>[] = {{"left-to-right", FillKind::LEFT_TO_RIGHT},
                                                             {"bottom-to-top", FillKind::BOTTOM_TO_TOP},
                                                             {"clockwise", FillKind::CLOCKWISE}};

// A sprite that is not found stops the reading with an exception that names it, instead of leaving
// a graphic without its picture. By then `value` already holds the empty result, so a caller that
// catches this must not count on the former sprite.
void ParseAttribute(const std::string& text, World& world, SpritePtr& value) {
    value = world.System<Sprites>().Find(text);
    if (!value) throw std::invalid_argument("picture \"" + text + "\" is missing or damaged");
}

namespace {

template <class T>
ComponentTypes::Entry<T> RegisterGraphic(ComponentTypes& types, std::string name) {
    // The name is moved from here on; use the entry, not `name`.
    auto entry = types.Register<T>(std::move(name));
    entry.Attribute("tint", &Graphic::SetTint);
    // SetAlpha keeps red, green and blue, while SetTint replaces all four parts, so whichever is
    // set later decides the alpha: an opaque tint and then alpha 0.5 gives 0.5, the other way
    // round gives 1.
    entry.Attribute("alpha", &Graphic::SetAlpha);
    entry.Attribute("takesPointer", &Graphic::SetTakesPointer);
    return entry;
}

} // namespace

void RegisterDrawingTypes(ComponentTypes& types) {
    types.Register<Canvas>("Canvas")
        .Attribute("layer", &Canvas::SetLayer)
        .Attribute("order", &Canvas::SetOrder)
        .Attribute("pictureSize", &Canvas::SetPictureSize);
    // The attribute name need not match its setter: "size" sets the orthographic size here, and
    // another type may use the same word for something else.
    types.Register<Camera>("Camera")
        .Attribute("size", &Camera::SetOrthographicSize)
        .Attribute("background", &Camera::SetBackground);
    // A group is registered directly, so its "alpha" is its own setter and not the one of Graphic.
    types.Register<Group>("Group")
        .Attribute("alpha", &Group::SetAlpha)
        .Attribute("interactable", &Group::SetInteractable)
        .Attribute("blocksPointer", &Group::SetBlocksPointer);
    types.Register<Clip>("Clip");
    RegisterGraphic<Image>(types, "Image")
        .Attribute("sprite", &Image::SetSprite)
        .Attribute("mode", &Image::SetMode)
        .Attribute("border", &Image::SetBorder)
        .Attribute("keepsAspect", &Image::SetKeepsAspect)
        .Attribute("mask", &Image::SetMask)
        .Attribute("fill", &Image::SetFillAmount)
        .Attribute("fillKind", &Image::SetFillKind);
    // Layer and order belong to this graphic and to the canvas, the two that are sorted as items;
    // plain graphics follow the item they lie in.
    RegisterGraphic<SpriteRenderer>(types, "SpriteRenderer")
        .Attribute("sprite", &SpriteRenderer::SetSprite)
        .Attribute("layer", &SpriteRenderer::SetLayer)
        .Attribute("order", &SpriteRenderer::SetOrder)
        .Attribute("look", &SpriteRenderer::SetLook)
        .Attribute("mirrored", &SpriteRenderer::SetMirrored);
    RegisterGraphic<Shape>(types, "Shape")
        .Attribute("color", &Shape::SetColor)
        .Attribute("bottomColor", &Shape::SetBottomColor)
        .Attribute("radius", &Shape::SetRadius)
        .Attribute("outline", &Shape::SetOutline)
        .Attribute("outlineWidth", &Shape::SetOutlineWidth)
        .Attribute("shadow", &Shape::SetShadow)
        .Attribute("shadowSize", &Shape::SetShadowSize)
        .Attribute("shadowOffset", &Shape::SetShadowOffset);
    RegisterGraphic<Particles>(types, "Particles")
        .Attribute("sprite", &Particles::SetSprite)
        .Attribute("burst", &Particles::SetBurstOnShow)
        .Attribute("rate", &Particles::SetRate)
        .Attribute("life", &Particles::SetLife)
        .Attribute("speed", &Particles::SetSpeed)
        .Attribute("size", &Particles::SetSize)
        .Attribute("spin", &Particles::SetSpin)
        .Attribute("direction", &Particles::SetDirection)
        .Attribute("spread", &Particles::SetSpread)
        .Attribute("gravity", &Particles::SetGravity)
        .Attribute("startColor", &Particles::SetStartColor)
        .Attribute("endColor", &Particles::SetEndColor)
        .Attribute("timeScale", &Particles::SetTimeScale);
}

} // namespace pino
