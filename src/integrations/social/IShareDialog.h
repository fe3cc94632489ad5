#pragma once
#include <string>

namespace pino {

// The social network's own dialog, in which the player shows a page of the game to his friends there. Programs for which
// none is configured have no such dialog.
class IShareDialog {
public:
    virtual ~IShareDialog() = default;
    virtual void ShareByUrl(const std::string& page) = 0;
};

} // namespace pino
