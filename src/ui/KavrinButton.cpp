/*
 * Adds sounds, a hold state and an early signal for links to the plain Button. Each pointer
 * handler lets Button do its part first and then adds its own. For the left button onLinkClick
 * goes out at the press with a desktop's mouse and otherwise at the click: both handlers ask
 * ActsAtPress, so one use does not send it twice.
 */
#include "ui/KavrinButton.h"

#include "core/sound/SoundService.h"
#include "runtime/World.h"
#include "runtime/draw/Shape.h"
#include "runtime/layout/Screen.h"
#include "runtime/templates/Theme.h"
#include "runtime/text/Icon.h"
#include "runtime/text/Text.h"
#include "ui/Labels.h"

namespace pino {

bool ActsAtPress(const PointerEvent& event, World& world) { return !event.isTouch && !world.System<Screen>().IsMobile(); }

void KavrinButton::SetTerm(const std::string& term, const TextValues& values) { SetLabelTerm(Object(), term, values); }

void KavrinButton::SetText(const std::string& text) { SetLabelText(Object(), text); }

void KavrinButton::ShowStyle(const std::string& style) {
    const Theme& theme = GetWorld().System<Theme>();
    TemplateNode look{"button", {}, {}, {}};
    if (!style.empty()) theme.ApplyStyle(look, style);
    theme.ApplyStyle(look, {});
    auto& shape = Object().Require<Shape>();
    shape.SetColor(theme.GetColor(look.Get("color")));
    // A look without a bottomColor falls back to its color, so the shape then has the same colour
    // all over.
    shape.SetBottomColor(theme.GetColor(look.Get("bottomColor", look.Get("color"))));
    shape.SetOutline(theme.GetColor(look.Get("outline")));
    const Color textColor = theme.GetColor(look.Get("textColor"));
    RequireChild(Object(), "Text").Require<Text>().SetColor(textColor);
    if (SceneObject* icon = Object().FindDeepChild("Icon")) icon->Require<Icon>().SetTint(textColor);
}

void KavrinButton::OnPointerDown(const PointerEvent& event) {
    Button::OnPointerDown(event);
    if (!IsInteractable() || event.button != PointerButton::LEFT) return;
    // Set before onLinkClick goes out, so its listeners already find the button held.
    pressTime = GetWorld().GetClock().FrameTime();
    isHolding = true;
    if (!ActsAtPress(event, GetWorld())) return;
    onLinkClick.Dispatch();
    if (Object().IsDying() || !IsInteractable()) GetWorld().System<SoundService>().Play(Sounds::CLICK); // no click will follow
}

void KavrinButton::OnPointerUp(const PointerEvent& event) {
    Button::OnPointerUp(event);
    EndHolding();
}

void KavrinButton::OnPointerClick(const PointerEvent& event) {
    const bool isUsed = IsInteractable(); // its click may end that, as at the last step of a stepper
    Button::OnPointerClick(event);
    if (!isUsed) return;
    GetWorld().System<SoundService>().Play(Sounds::CLICK);
    // The sound is for whichever button clicked, the link for the left one alone, and only if the
    // press has not sent it already.
    if (event.button == PointerButton::LEFT && !ActsAtPress(event, GetWorld())) onLinkClick.Dispatch();
}

void KavrinButton::OnPointerEnter(const PointerEvent& event) {
    Button::OnPointerEnter(event);
    if (IsInteractable() && !event.isTouch) GetWorld().System<SoundService>().Play(Sounds::MOUSE_OVER);
}

void KavrinButton::OnPointerExit(const PointerEvent& event) {
    Button::OnPointerExit(event);
    EndHolding();
}

void KavrinButton::OnHidden() {
    Button::OnHidden();
    EndHolding();
}

// Release, leaving and hiding all end here. With infinity as the press time, the time held (now
// less PressTime()) is minus infinity, so it reaches no threshold of a repeating button.
void KavrinButton::EndHolding() {
    isHolding = false;
    pressTime = std::numeric_limits<double>::infinity();
}

} // namespace pino
