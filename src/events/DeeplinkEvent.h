#pragma once

namespace pino {

// What a link from outside, or from a message, asks for. The name stands in the link as "action"; the payload is the
// Deeplink.
enum class DeeplinkEvent { GOTO, BUY, INVITE, LINK, QUICKJOIN, RESTART, TRIGGER, CONSENT };

} // namespace pino
