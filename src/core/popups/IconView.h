#pragma once
#include "core/popups/MessagePopupConfig.h"
#include "runtime/Component.h"
#include "runtime/draw/SpritePtr.h"

namespace pino {

// The sign of a message, on a `medal`.
class IconView : public Component {
public:
    void SetIcon(IconType type); // numbers that are none count as POSITIVE
    void SetIcon(SpritePtr picture);
    void OnInstantiate() override { SetIcon(IconType::POSITIVE); }
};

} // namespace pino
