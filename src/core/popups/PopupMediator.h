#pragma once
#include <concepts>

#include "core/popups/BasePopupView.h"
#include "core/popups/IPopup.h"
#include "core/popups/PopupEvent.h"
#include "core/popups/TimeShown.h"
#include "core/views/PopupContainer.h"
#include "runtime/World.h"
#include "runtime/layout/Screen.h"
#include "wiring/BaseMediator.h"

namespace pino {

// Tells the popup model that a popup has come, and puts it in front of the others; and that it is gone.
void JoinPopups(IPopup& popup, EventDispatcher& dispatcher);
void LeavePopups(IPopup& popup, EventDispatcher& dispatcher);

// Base of the mediators of popups: keeps the popup model informed. Derived ones set the flags of IPopup in
// OnInstantiate; when OnRegister runs, the popup is announced and in front of the others.
template <class View>
class PopupMediator : public BaseMediator<View>, public IPopup {
public:
    SceneObject& Go() const override { return this->Object(); }
    // As its close button does.
    void Close() override {
        if constexpr (std::derived_from<View, BasePopupView>) this->view->OnClickClose();
        else Go().Destroy();
    }

protected:
    // For OnInstantiate: it fills a phone's screen, and dialogs dim it instead of hiding it. On desktops it is a dialog.
    void BecomePage() {
        isFullScreen = this->Object().GetWorld().template System<Screen>().IsMobile();
        hasBlocker = !isFullScreen;
        leadsBack = true;
    }
    // Because of what happens elsewhere: the player has not closed it.
    void Leave() { this->Object().Destroy(); }
    void OnJoined() override { JoinPopups(*this, *this->dispatcher); }

private:
    void OnLeft() override { LeavePopups(*this, *this->dispatcher); }
};

} // namespace pino
