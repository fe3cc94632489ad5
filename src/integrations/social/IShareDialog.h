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
    // The page is named as the network does: by the game's number and by the end of its address there. Tells how it ended,
    // if the dialog knows.
    virtual void ShareByUrl(const std::string& appId, const std::string& path, std::function<void(Result)> onEnded) = 0;
};

} // namespace pino
