/*
 * Turns pointer, selection and group events into one of four looks and fades the object towards
 * it. The event handlers only set flags and call UpdateLook, which picks the look, notes where the
 * fade starts and ends, and either shows the end at once or starts Fade. Both ways lead through
 * Show, which keeps in `mix` what is on the screen now and hands it down the tree with ShowOn.
 */
#include "runtime/input/Selectable.h"

#include "runtime/draw/Canvas.h"
#include "runtime/input/Input.h"
#include "runtime/input/PointerArea.h"

namespace pino {

namespace {

constexpr float thumb = 47; // layout units: 44 pixels on the smallest phones

} // namespace

bool Selectable::IsInteractable() const {
    return isInteractable && Group::IsInteractable(Object());
}

void Selectable::SetInteractable(bool interactable) {
    isInteractable = interactable;
    const bool isJustShown = GetWorld().GetClock().FrameTime() - shownSince < 0.05; // its page is still being filled in
    UpdateLook(isJustShown);
}

Rect Selectable::Area() const { return Object().LocalRect(); }

// --- Life

void Selectable::OnRegister() {
    Graphic* graphic = Object().Get<Graphic>();
    if (!graphic) graphic = &Object().AddComponent<PointerArea>();
    graphic->SetTakesPointer(true);
    graphic->SetLeastTouchSize(thumb);
}

void Selectable::OnShown() {
    // Asked here, because the pointer may already rest on the object when it appears.
    isHovered = GetWorld().System<Input>().IsPointerOver(Object());
    shownSince = GetWorld().GetClock().FrameTime();
    UpdateLook(true);
}

void Selectable::OnHidden() {
    isHovered = isPressed = false;
    Input& input = GetWorld().System<Input>();
    if (input.IsSelected(Object())) input.Select(nullptr);
}

// --- Pointer and keys

void Selectable::OnPointerDown(const PointerEvent& event) {
    if (event.button != PointerButton::LEFT) return;
    isPressed = true;
    UpdateLook();
}

void Selectable::OnPointerUp(const PointerEvent&) {
    isPressed = false;
    UpdateLook();
}

void Selectable::OnPointerEnter(const PointerEvent&) {
    isHovered = true;
    UpdateLook();
}

void Selectable::OnPointerExit(const PointerEvent&) {
    isHovered = false;
    UpdateLook();
}

bool Selectable::OnSelectedKey(const KeyEvent& event) {
    Input& input = GetWorld().System<Input>();
    if (!(event.Pressed(Key::RETURN) || event.Pressed(Key::SPACE)) || !input.IsReachable(Object())) return false;
    input.Click(Object());
    return true;
}

// --- Looks

void Selectable::UpdateLook(bool atOnce) {
    const bool isPointedAt = isHovered || GetWorld().System<Input>().IsSelected(Object());
    // The first match wins. A press with the pointer dragged off (isPressed, not isHovered) falls
    // back to NORMAL, or to HOVER while selected, and is PRESSED again when the pointer returns.
    const Look wanted = IsDisabledLook()         ? Look::DISABLED
                        : isPressed && isHovered ? Look::PRESSED
                        : isPointedAt            ? Look::HOVER
                                                 : Look::NORMAL;
    if (wanted == look && !atOnce) return;
    look = wanted;
    // Indexed by the value of Look, as are the shares and the names in ShowOn: all must keep the
    // order of the enum.
    const Color tints[] = {{}, hoverTint, pressedTint, disabledTint};
    StopRoutine(fade);
    // From what is shown now, not from the last goal, so that a fade cut off halfway goes on
    // without a jump.
    fadeFrom = mix;
    fadeTo = {tints[static_cast<int>(look)], {}};
    fadeTo.shares[static_cast<int>(look)] = 1;
    if (atOnce || fadeSeconds <= 0 || !Object().IsRunning())
        Show(fadeTo);
    else if (fadeTo != mix)
        fade = StartRoutine(Fade());
    onLookChanged.Dispatch(look);
}

Routine Selectable::Fade() {
    // The first step at once: a press is answered in its own frame.
    for (float part = 0; part < 1;) {
        // With fadeSeconds 0.1 and frames of 0.02 seconds each step adds 0.2, so it takes about
        // five. The cap at 1 ends the loop on the goal itself.
        part = std::min(1.f, part + float(GetWorld().GetClock().FrameDelta()) / fadeSeconds);
        Mix step{Lerp(fadeFrom.tint, fadeTo.tint, part), {}};
        for (std::size_t i = 0; i < step.shares.size(); ++i)
            step.shares[i] = Lerp(fadeFrom.shares[i], fadeTo.shares[i], part);
        Show(step);
        co_await NextFrame();
    }
}

void Selectable::Show(const Mix& newMix) {
    mix = newMix;
    ShowOn(Object(), mix.tint);
}

// Goes down the tree but halts at any other Selectable, which shades its own branch. Only direct
// children of this object count as children of a look; the same names further down are ordinary.
void Selectable::ShowOn(const SceneObject& branch, Color shade) {
    for (const auto& component : branch.Components())
        if (auto* graphic = As<Graphic>(*component)) graphic->SetShade(shade);
    for (SceneObject* child : branch.Children()) {
        if (child->Get<Selectable>()) continue;
        static constexpr std::string_view names[] = {"", "Hover", "Pressed", "Disabled"};
        const auto which = std::ranges::find(names, child->Name());
        // Children without a name belong to all looks.
        if (&branch != &Object() || child->Name().empty() || which == std::end(names)) {
            ShowOn(*child, shade);
            continue;
        }
        // Halfway from NORMAL to HOVER the shares are {0.5, 0.5, 0, 0}: "Hover" is drawn at half
        // strength, while "Pressed" and "Disabled" are switched off.
        const float share = mix.shares[which - names];
        ShowOn(*child, {1, 1, 1, share});
        child->SetActive(share > 0);
    }
}

} // namespace pino
