#pragma once
#include "runtime/Component.h"
#include "runtime/input/Keys.h"

namespace pino {

// On every popup but those about the cards, where a line of chat may end just as they come: Return presses the golden button, if
// that is in sight and can be pressed. The popup's view may have a rule of its own, and is asked before. Whoever was writing
// when it came may go on for a while: the Return after letters that no field got ends his line, and presses nothing. At a table's
// results he may go on in the chat, too: there Return sends his line.
class GoldenButtonKey : public Component, public IKeyHandler {
public:
    bool OnKey(const KeyEvent& event) override;

private:
    bool isWriting = false;
};

} // namespace pino
