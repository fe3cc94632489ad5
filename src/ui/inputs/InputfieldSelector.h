#pragma once
#include "runtime/Component.h"
#include "runtime/input/Keys.h"

namespace pino {

class InputField;

// On a form: whoever has a keyboard can write at once. The first empty field, or the first one when nothing is missing, is
// selected when the form appears, or by Tab when none is. On phones the keyboard would hide half of the form. Return in a field
// goes on to the next one that is still empty, before it sends the form.
class InputfieldSelector : public Component, public IKeyHandler {
public:
    void OnInstantiate() override;
    void OnShown() override;
    bool OnKey(const KeyEvent& event) override;

private:
    std::vector<InputField*> Fields() const; // that can be filled in
    bool SelectFirst();
    Routine SelectSoon();
    void GoOnAfter(const InputField& left);
    bool isLedOn = false; // by the Return that is just answered
};

} // namespace pino
