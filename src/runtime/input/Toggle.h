#pragma once
#include <vector>

#include "runtime/input/Receivers.h"
#include "runtime/input/Selectable.h"

namespace pino {

class ToggleGroup;

// Something that is on or off. Children named "On" and "Off" show which.
class Toggle : public Selectable, public IPointerClick, public IPressGuard {
public:
    bool IsOn() const { return isOn; }
    // In a group it also switches the others off.
    void SetOn(bool on, bool notify = true);
    void SetOnSilently(bool on) { SetOn(on, false); }

    Signal<bool> onValueChanged; // whoever changed it
    Signal<bool> onShownChanged; // also silently: for who draws it
    Signal<> onClick;            // only when the player pressed it, after the change

    ToggleGroup* GetGroup() const { return group.Get(); }
    // The one that is on in its group cannot be pressed, and still looks usable.
    bool IsInteractable() const override;

    void OnInstantiate() override;
    void OnPointerClick(const PointerEvent& event) override;
    // Who presses twice does not undo it.
    bool TakesPresses(double firstHalf) const override { return clickedAt < firstHalf; }

protected:
    virtual void Use(); // what a click does
    bool IsDisabledLook() const override { return !Selectable::IsInteractable(); }

private:
    friend ToggleGroup;
    void Show(bool on);

    bool isOn = false;
    double clickedAt = -1;
    Ref<ToggleGroup> group;
};

// Of its toggles only one is on. Toggles below its object join by themselves.
class ToggleGroup : public Component {
public:
    void Add(Toggle& toggle);
    void Remove(Toggle& toggle);
    // Switches this one on and all others off, then tells: first the toggles that changed, then the group.
    // `notify` off: only the group. None does nothing.
    void Activate(Toggle* toggle, bool notify = true);
    void UnselectAll(); // also when the player could not; raises no onToggleActivated

    Toggle* Active() const; // none when all are off
    std::vector<Toggle*> Toggles() const;
    Signal<Toggle*> onToggleActivated;

    // Whether the player can switch the last one off. Otherwise the first toggle is on from the start.
    bool allowsNone = false;

    void OnInstantiate() override;

private:
    std::vector<Ref<Toggle>> toggles;
};

} // namespace pino
