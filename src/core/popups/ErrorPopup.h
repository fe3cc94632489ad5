#pragma once
#include <string>

namespace pino {

class MessagePopupView;
class World;

// Tells the player that something went wrong; he must confirm it. Set up the rest on what this returns.
MessagePopupView& ShowError(World& world, const std::string& messageTerm);
// ... or that something went well: the back key answers, too.
MessagePopupView& ShowNotice(World& world, const std::string& messageTerm);

} // namespace pino
