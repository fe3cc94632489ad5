#pragma once
#include "runtime/Component.h"

namespace pino {

// On a button: copies what the text of this name beside it says. The button's icon becomes a tick for a moment.
class CopyButton : public Component {
public:
    std::string from;
    void OnInstantiate() override;
    void OnHidden() override;

private:
    void Copy();
    Routine Confirm();
    std::string sign; // its own icon
};

} // namespace pino
