#include "ui/ImageView.h"

#include "core/assets/ImageService.h"
#include "runtime/World.h"
#include "runtime/draw/Sprite.h"
#include "runtime/layout/Screen.h"

namespace pino {

void ImageView::Init(const std::string& address, bool toResize, Vec2 newSize) {
    url = address;
    resizes = toResize;
    targetSize = newSize;
    if (isReady) Load();
}

// A view is set up before it knows the services.
void ImageView::OnInjected() {
    isReady = true;
    Load();
}

// By the time the picture comes, another one may be wanted, or none.
void ImageView::Load() {
    if (url.empty()) return;
    images->Load(url, {this, [this, wanted = url](const SpritePtr& sprite) {
                           if (wanted == url) OnLoaded(sprite);
                       }}, toCache);
}

void ImageView::OnLoaded(const SpritePtr& sprite) {
    if (!sprite) return onImageFailed.Dispatch();
    if (resizes) {
        const Vec2 screen = GetWorld().System<Screen>().Size();
        Object().SetSize(targetSize == Vec2() ? Vec2{std::min(screen.x, sprite->size.x), std::min(screen.y, sprite->size.y)}
                                              : targetSize);
    }
    Object().Require<Image>().SetSprite(sprite);
    Object().SetActive(true);
    onImageLoaded.Dispatch();
}

void ImageView::OnDestroyed() {
    if (!toCache && isReady) images->Remove(url);
}

} // namespace pino
