#pragma once
#include "core/popups/MessagePopupConfig.h"
#include "runtime/Component.h"

namespace pino {

// The sign of a message: shows the kind in the Icon below its object, in the colour that fits it.
class IconView : public Component {
public:
    void SetIcon(IconType type); // numbers that are none count as POSITIVE
};

} // namespace pino
