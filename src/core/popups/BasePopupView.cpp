/*
 * Gives popups their close button, their fit to the safe area and help with refused input.
 * Configure remembers the template's sizes once, and OnPaddingChanged works out the layout from
 * them at each resize. LeadBackTo and IsRepeated send the player back to the field that needs
 * typing again.
 */
#include "core/popups/BasePopupView.h"

#include "core/views/SafeArea.h"
#include "runtime/World.h"
#include "runtime/input/Input.h"
#include "runtime/input/InputField.h"
#include "runtime/layout/LayoutElement.h"
#include "runtime/layout/LayoutGroup.h"
#include "runtime/layout/Screen.h"
#include "runtime/layout/ScrollArea.h"

namespace pino {

void BasePopupView::OnInstantiate() {
    SceneObject* close = Object().FindDeepChild("Button_Close");
    closeButton = close ? close->Get<Button>() : nullptr;
    if (!closeButton) return;
    closeButton->onClick.AddListener(this, &BasePopupView::OnClickClose);
    closeButton->closesPage = true;
}

void BasePopupView::Configure(bool isFullScreen) {
    // A set header marks the popup as configured, so a second call neither adds the listener again
    // nor takes changed padding for the template's.
    if (!isFullScreen || header) return;
    SceneObject* top = Object().FindDeepChild("Popup_Header");
    SceneObject* body = Object().FindDeepChild("Popup_Content");
    if (!top || !body) return;
    header = top;
    content = &body->Require<LayoutGroup>();
    basePadding = content->Padding();
    // A negative minimum height counts as 0, so that it takes nothing from the sums made with it.
    baseMinHeight = std::max(header->Require<LayoutElement>().MinHeight(), 0.0f);
    GetWorld().System<Screen>().onResize.AddListener(this, &BasePopupView::OnPaddingChanged);
    // The first layout is done by hand, without waiting for a resize.
    OnPaddingChanged();
}

void BasePopupView::OnClickClose() {
    // A second click on a dying popup must not dispatch onClose again.
    if (Object().IsDying()) return;
    onClose.Dispatch();
    Object().Destroy();
}

void BasePopupView::LeadBackTo(InputField& refused) {
    if (refused.IsPassword()) refused.SetText("");
    ScrollInto(refused.Object()); // a lying phone shows a part of the form
    GetWorld().System<Input>().Resume(refused.Object());
}

bool BasePopupView::IsRepeated(InputField& password, InputField& repetition) {
    if (!password.IsEmpty() && password.GetText() == repetition.GetText()) return true;
    // If only the repetition is missing, the password stays and the player goes on in the
    // repetition. Otherwise he starts again at the password, which LeadBackTo empties. Two empty
    // fields do not count as a match.
    const bool isForgotten = !password.IsEmpty() && repetition.IsEmpty();
    repetition.SetText("");
    LeadBackTo(isForgotten ? repetition : password);
    return false;
}

float BasePopupView::GetHeaderMinHeight() const {
    const bool isPortrait = GetWorld().System<Screen>().IsPortrait();
    // With a base of 80, an addition of 10 and a safe top of 40, portrait gives 130 and landscape
    // 80, which OnPaddingChanged then raises to 120.
    return isPortrait ? baseMinHeight + additionalMinheight + SafePadding(Object()).top : baseMinHeight;
}

void BasePopupView::OnPaddingChanged() {
    const Border safe = SafePadding(Object());
    // Tablets have a status bar when they lie, too.
    header->Require<LayoutElement>().SetMinHeight(std::max(GetHeaderMinHeight(), baseMinHeight + safe.top));
    auto& group = header->Require<LayoutGroup>();
    Border padding = group.Padding();
    padding.top = safe.top;
    padding.left = padding.right = std::max(safe.left, safe.right); // the title stays in the middle
    group.SetPadding(padding);
    padding = content->Padding();
    // Added to the template's value, not the current one, or the insets would pile up with each
    // resize: 20 and an inset of 44 stay 64.
    padding.left = basePadding.left + safe.left;
    padding.right = basePadding.right + safe.right;
    padding.bottom = basePadding.bottom + safe.bottom;
    content->SetPadding(padding);
}

} // namespace pino
