/*
 * Picks a sprite by name and language, at creation and whenever the language changes.
 */
#include "ui/texts/LocalizedImage.h"

#include "runtime/draw/Image.h"
#include "runtime/draw/Sprites.h"
#include "runtime/text/Localisation.h"

namespace pino {

void LocalizedImage::SetSprite(std::string newName) {
    name = std::move(newName);
    // Before instantiation the name is only kept; OnInstantiate then shows it.
    if (IsInstantiated()) Refresh();
}

void LocalizedImage::OnInstantiate() {
    GetWorld().System<Localisation>().onLanguageChanged.AddListener(this, &LocalizedImage::Refresh);
    Refresh();
}

void LocalizedImage::OnDestroyed() {
    // Ends what OnInstantiate began, so a later language change doesn't call a destroyed
    // component.
    GetWorld().System<Localisation>().onLanguageChanged.RemoveListener(this, &LocalizedImage::Refresh);
}

void LocalizedImage::Refresh() {
    auto* image = Object().Get<Image>();
    // Without a name the Image keeps the sprite it has.
    if (!image || name.empty()) return;
    auto& sprites = GetWorld().System<Sprites>();
    const SpritePtr own = sprites.Find(name + "_" + GetWorld().System<Localisation>().Language());
    image->SetSprite(own ? own : sprites.Get(name + "_en"));
}

} // namespace pino
