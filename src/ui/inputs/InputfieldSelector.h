#pragma once
#include "runtime/Component.h"
#include "runtime/input/Keys.h"

namespace pino {

// On a form: whoever has a keyboard can write at once. The first empty field, or the first one when nothing is missing, is
// selected when the form appears, or by Tab when none is. On phones the keyboard would hide half of the form.
class InputfieldSelector : public Component, public IKeyHandler {
public:
    void OnShown() override;
    bool OnKey(const KeyEvent& event) override;

private:
    bool SelectFirst();
    Routine SelectSoon();
};

} // namespace pino
