#pragma once
#include "runtime/draw/Image.h"
#include "wiring/BaseView.h"

namespace pino {

class ImageService;

// Fills the Image on its object with a picture from the web. The object is shown once the picture is there.
class ImageView : public BaseView {
public:
    Signal<> onImageLoaded;
    Signal<> onImageFailed;

    // No address: the Image keeps what it shows. The object also takes this size; none: that of the picture, as far as the screen has room.
    void Init(const std::string& address, bool toResize = false, Vec2 newSize = {});
    void DisableCaching() { toCache = false; } // the picture is forgotten with the view

    void OnInjected() override;
    void OnDestroyed() override;

private:
    void Load();
    void OnLoaded(const SpritePtr& sprite);

    Inject<ImageService> images{this};
    std::string url;
    Vec2 targetSize;
    bool resizes = false, toCache = true, isReady = false;
};

} // namespace pino
