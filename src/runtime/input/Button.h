#pragma once
#include "runtime/input/Selectable.h"

namespace pino {

// Something to press. Who needs more than the click overrides the pointer hooks and calls these first.
class Button : public Selectable, public IPointerClick {
public:
    Signal<> onClick; // the left button or a finger, while it is interactable
    bool closesPage = false; // one may go back through several as fast as some double-click

    void OnPointerClick(const PointerEvent& event) override {
        if (event.button == PointerButton::LEFT && IsInteractable()) onClick.Dispatch();
    }
};

} // namespace pino
