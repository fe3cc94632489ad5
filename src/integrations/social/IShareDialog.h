#pragma once
#include <functional>
#include <string>

namespace pino {

// The social network's own dialog, in which the player shows a page of the game to his friends there. Programs for which
// none is configured have no such dialog.
class IShareDialog {
public:
    virtual ~IShareDialog() = default;
    enum class Result { SHARED, CANCELLED, FAILED };
    // Tells how it ended, if the dialog knows.
    virtual void ShareByUrl(const std::string& page, std::function<void(Result)> onEnded) = 0;
};

} // namespace pino
