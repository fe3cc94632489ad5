#pragma once
#include "runtime/input/Button.h"
#include "wiring/BaseView.h"

namespace pino {

class InputField;
class LayoutGroup;

// Base of all popups. In their templates these names have a meaning:
//   "Button_Close"                    closes the popup
//   "Popup_Header", "Popup_Content"   in a full-screen popup: keep clear of notches and system bars
// Derived views that override OnInstantiate call this one first.
class BasePopupView : public BaseView {
public:
    Signal<> onClose; // the close button was used; the popup goes
    Button* closeButton = nullptr; // or none

    float additionalMinheight = 0; // of the header, in portrait

    void OnInstantiate() override;
    // Called by the mediator. Full-screen popups keep their content in the safe area from now on.
    virtual void Configure(bool isFullScreen);
    virtual void OnClickClose();

protected:
    // What stands there is refused: he goes on in it once he has read why. A password he types anew, for nobody can correct dots.
    void LeadBackTo(InputField& refused);
    // Whether both hold the same. If not, he types both anew: dots don't show which of them has the slip.
    bool IsRepeated(InputField& password, InputField& repetition);
    virtual float GetHeaderMinHeight() const;
    float baseMinHeight = 0; // of the header, as the template has it

private:
    void OnPaddingChanged();
    SceneObject* header = nullptr;
    LayoutGroup* content = nullptr;
    Border basePadding;
};

} // namespace pino
