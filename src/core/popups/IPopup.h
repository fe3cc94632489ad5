#pragma once
#include "core/assets/AssetIds.h"
#include "runtime/SceneObject.h"

namespace pino {

// Which of the open popups is seen: the highest; of equal ones the newest.
namespace PopupPriority {
inline constexpr int GREETING = 0;     // whatever else is open was wanted, or tells more
inline constexpr int NORMAL = 1;
inline constexpr int NOTICE = 2;       // does not wait behind forms and pages
inline constexpr int READING = 3;      // help, rules and legal texts open in front of what leads to them
inline constexpr int SEAT = 4;         // his seat or match does not wait for what he reads
inline constexpr int URGENT = 100;     // errors, and whatever else the player must know now
inline constexpr int OFFLINE = 101;    // nothing is answered: errors that come of it need not be read first
inline constexpr int SERVICE = 150;    // the service's own words: they may tell why the connection ends now
inline constexpr int CONNECTION = 200; // it is lost
} // namespace PopupPriority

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
    bool leadsBack = false;    // to where the player came from, whatever he has chosen: a page, also where it is a dialog
    bool isQuestion = false;   // to which a tap beside it is no answer: he has to decide, or has chosen something
    int priority = PopupPriority::NORMAL;
    int id = 0;                // given when it is shown
    bool hasReplaced = false;  // another one that lay there in sight

    Ref<SceneObject> interrupted = nullptr; // what the player was using when it came

protected:
    ~IPopup() = default;
};

} // namespace pino
