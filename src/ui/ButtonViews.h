#pragma once
#include "runtime/input/PointerEvents.h"
#include "wiring/BaseView.h"

namespace pino {

class Button;
class Toggle;

// Bases of views that are one button or one toggle, with a mediator of their own.
class ButtonView : public BaseView {
public:
    Signal<> onClick;
    Button* button = nullptr;
    void OnInstantiate() override;
};

// On a button that only tells an event: <EventButton event="GameEvent::HELP"/>, or the button's attribute `event`.
class EventButton : public ButtonView {
public:
    void OnInstantiate() override;
    void UpdateListeners(bool toAdd) override;

    std::optional<EnumValue> event;
    bool isOptional = false; // not there unless a command or popup answers it
    float pause = 0;         // seconds after a press in which further ones count as the same

private:
    void Tell();
    double pausedUntil = 0; // real time
};

class ToggleButtonView : public BaseView, public IPointerClick, public IPointerEnter, public IPointerExit {
public:
    Signal<Toggle&> onClick; // also when it cannot be switched: to say why
    Signal<Toggle&> onEnter, onExit;
    Toggle* toggle = nullptr;

    bool IsOn() const;
    void SetOn(bool on);

    void OnInstantiate() override;
    void OnPointerClick(const PointerEvent& event) override;
    void OnPointerEnter(const PointerEvent&) override { onEnter.Dispatch(*toggle); }
    void OnPointerExit(const PointerEvent&) override { onExit.Dispatch(*toggle); }
};

} // namespace pino
