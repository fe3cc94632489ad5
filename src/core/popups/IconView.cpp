#include "core/popups/IconView.h"

#include "runtime/World.h"
#include "runtime/templates/Theme.h"
#include "runtime/text/Icon.h"

namespace pino {

namespace {

struct Look {
    const char *icon, *color;
};
// In the order of IconType.
constexpr Look looks[] = {
    {"check", "positive"},        {"exclamation", "negative"}, {"gift", "accent"},
    {"coins", "accent"},          {"crown", "accent"},         {"thumbs-up", "accent"},
    {"shopping-cart", "accent"},  {"hourglass-half", "quiet"}, {"gift", "accent"},
    {"sync-alt", "accent"},       {"user-friends", "accent"},  {"star", "accent"},
    {"gem", "accent"},            {"box-open", "accent"},      {"ban", "accent"},
};

} // namespace

void IconView::SetIcon(IconType type) {
    const auto index = static_cast<std::size_t>(type);
    const Look& look = looks[index < std::size(looks) ? index : 0];
    auto& icon = *Object().GetInChildren<Icon>();
    icon.SetIcon(look.icon);
    icon.SetTint(GetWorld().System<Theme>().GetColor(look.color));
}

} // namespace pino
