#pragma once
#include <string>

namespace pino {
class BaseContext;
}

namespace pino::devtools {

// Opens a dialog of the game over the table of a TableDemo, with something to show: "bid", "dabb", "melds" ...
// Throws for a name that it does not know.
void ShowDialog(BaseContext& context, const std::string& name);

} // namespace pino::devtools
