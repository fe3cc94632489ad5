/*
 * Shows a message's sign either as a tinted glyph or as a picture, on two children of which one is
 * seen at a time. Both overloads of SetIcon undo what the other has set.
 */
#include "core/popups/IconView.h"

#include "runtime/World.h"
#include "runtime/draw/Image.h"
#include "runtime/draw/Sprites.h"
#include "runtime/templates/Theme.h"
#include "runtime/text/Icon.h"
#include "ui/Labels.h"

namespace pino {

namespace {

// A sign in a colour of the theme, or a picture.
struct IconLook {
    // Either sign and color are set, or picture alone.
    const char *sign, *color, *picture = nullptr;
};
// In the order of IconType.
constexpr IconLook looks[] = {
    {"info", "accent"},
    {"exclamation", "negative"},
    {"gift", "accent"},
    {nullptr, nullptr, "icons/icn_chip_64x64"},
    {nullptr, nullptr, "icons/icn_premium_64x64"},
    {"thumbs-up", "accent"},
    {"shopping-cart", "accent"},
    {"hourglass-half", "accent"},
    {"gift", "accent"},
    {nullptr, nullptr, "icons/icn_slotmachine_32x32"},
    {"users", "accent"},
    {"star", "accent"},
    {nullptr, nullptr, "icons/icn_gem_64x64"},
    {"cube", "accent"},
    {"ban", "accent"},
};

} // namespace

void IconView::SetIcon(IconType type) {
    const auto index = static_cast<std::size_t>(type);
    // A negative number becomes a huge index here, so it gets the first row like one that is too
    // large.
    const IconLook& look = looks[index < std::size(looks) ? index : 0];
    if (look.picture) return SetIcon(GetWorld().System<Sprites>().Get(look.picture));
    auto& sign = RequireChild(Object(), "Icon").Require<Icon>();
    sign.SetIcon(look.sign);
    sign.SetTint(GetWorld().System<Theme>().GetColor(look.color));
    RequireChild(Object(), "Picture").SetActive(false);
}

void IconView::SetIcon(SpritePtr picture) {
    // The glyph is emptied and its object stays active: the other overload needs only to set a new
    // one.
    RequireChild(Object(), "Icon").Require<Icon>().SetIcon("");
    SceneObject& shown = RequireChild(Object(), "Picture");
    shown.Require<Image>().SetSprite(std::move(picture));
    shown.SetActive(true);
}

} // namespace pino
