#pragma once
#include "runtime/Component.h"
#include "runtime/input/Keys.h"

namespace pino {

// On every popup but those of the table, where a line of chat may end just as they come: Return presses the golden button, if
// that is in sight and can be pressed. The popup's view may have a rule of its own, and is asked before.
class GoldenButtonKey : public Component, public IKeyHandler {
public:
    bool OnKey(const KeyEvent& event) override;
};

} // namespace pino
