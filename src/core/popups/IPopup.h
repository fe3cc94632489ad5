#pragma once
#include "core/assets/AssetIds.h"
#include "runtime/SceneObject.h"

namespace pino {

// An open popup, as the popup model sees it.
class IPopup {
public:
    virtual SceneObject& Go() const = 0; // its object
    virtual void Close() = 0;            // the back key, or a tap beside it
    TemplateId PopupName() const { return FindTemplateId(Go().Name()); } // what it was made from

    // --- What kind it is. Set these in the mediator's OnInstantiate; later ones count from then on.
    bool isFullScreen = false; // it fills the screen and keeps clear of notches: see BasePopupView
    bool isExclusive = true;   // only one of these is visible
    bool hasBlocker = true;    // what lies behind is dimmed and cannot be used
    bool isClosable = true;    // by the back key and by a tap beside it
    int priority = 1;          // the highest is visible; of equal ones the newest
    int id = 0;                // given when it is shown

    Ref<SceneObject> interrupted = nullptr; // what the player was using when it came

protected:
    ~IPopup() = default;
};

} // namespace pino
