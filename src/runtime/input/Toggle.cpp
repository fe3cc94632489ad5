/*
 * Keeps toggles on or off and, in a group, switches the others off when one goes on. Show changes
 * the state and the marks without raising onValueChanged; SetOn and ToggleGroup::Activate call it
 * first and tell the listeners afterwards.
 */
#include "runtime/input/Toggle.h"

#include "runtime/World.h"

namespace pino {

bool Toggle::IsInteractable() const {
    return Selectable::IsInteractable() && !(isOn && group && !group->allowsNone);
}

void Toggle::OnInstantiate() {
    // A group that is already set wins over one further up the tree.
    if (!group)
        if (auto* around = Object().GetInParents<ToggleGroup>()) around->Add(*this);
    Show(isOn);
}

void Toggle::OnPointerClick(const PointerEvent& event) {
    if (event.button != PointerButton::LEFT || !IsInteractable()) return;
    clickedAt = GetWorld().GetClock().FrameTime();
    Use();
}

void Toggle::Use() {
    SetOn(!isOn);
    onClick.Dispatch();
}

void Toggle::SetOn(bool on, bool notify) {
    if (isOn == on) return;
    // Only switching on concerns the group. Switching off stays with this toggle, so code can
    // leave a group with none on even if the player cannot.
    if (on && group) return group->Activate(this, notify);
    Show(on);
    if (notify) onValueChanged.Dispatch(on);
}

void Toggle::Show(bool on) {
    isOn = on;
    if (SceneObject* mark = Object().FindDeepChild("On")) mark->SetActive(on);
    if (SceneObject* mark = Object().FindDeepChild("Off")) mark->SetActive(!on);
    UpdateLook();
    onShownChanged.Dispatch(on);
}

// --- Group

void ToggleGroup::OnInstantiate() {
    if (!allowsNone && !Active() && !toggles.empty()) Activate(toggles.front().Get());
}

std::vector<Toggle*> ToggleGroup::Toggles() const {
    std::vector<Toggle*> living;
    // A dying toggle is left out although its reference still holds, so it does not count as the
    // active one.
    for (const auto& toggle : toggles)
        if (toggle && !toggle->Object().IsDying()) living.push_back(toggle.Get());
    return living;
}

Toggle* ToggleGroup::Active() const {
    for (Toggle* toggle : Toggles())
        if (toggle->IsOn()) return toggle;
    return nullptr;
}

void ToggleGroup::Add(Toggle& toggle) {
    if (toggle.group == this) return;
    if (toggle.group) toggle.group->Remove(toggle);
    toggle.group = this;
    std::erase_if(toggles, [](const auto& known) { return !known; });
    // Asked before the newcomer is in the list, or it could find itself. If none is on, a newcomer
    // that is on stays so.
    Toggle* active = Active();
    toggles.push_back(&toggle);
    if (active && toggle.isOn) toggle.Show(false); // the group has decided already
}

void ToggleGroup::Remove(Toggle& toggle) {
    if (toggle.group != this) return;
    toggle.group = nullptr;
    std::erase(toggles, &toggle);
}

void ToggleGroup::Activate(Toggle* toggle, bool notify) {
    if (!toggle) return;
    // All are switched before anybody hears of it: who listens may activate another one, and meets a whole state.
    std::vector<std::pair<Ref<Toggle>, bool>> changed;
    for (Toggle* each : Toggles()) {
        const bool isChosen = each == toggle;
        if (each->isOn == isChosen) continue;
        each->Show(isChosen);
        changed.emplace_back(each, isChosen);
    }
    const Ref<Toggle> activated = toggle;
    // A listener called earlier in this loop may have destroyed a toggle or switched it again;
    // such a change is no longer told.
    for (const auto& [each, on] : changed)
        if (notify && each && each->isOn == on) each->onValueChanged.Dispatch(on);
    // Told even if the toggle was on before and nothing changed, but not if a listener has
    // switched it off meanwhile.
    if (activated && activated->isOn) onToggleActivated.Dispatch(toggle);
}

void ToggleGroup::UnselectAll() {
    for (const Ref<Toggle> toggle : Toggles())
        if (toggle) toggle->SetOn(false);
}

} // namespace pino
