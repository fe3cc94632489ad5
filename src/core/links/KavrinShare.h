#pragma once
#include <filesystem>
#include <functional>
#include <string>

#include "runtime/World.h"

namespace pino {

struct Pixels;

// Shows others a picture of the game. Inject<KavrinShare>, or world.System<KavrinShare>() in components.
class KavrinShare : public WorldSystem {
public:
    using WorldSystem::WorldSystem;
    void OnPhase(Phase) override {}

    // Writes the picture to a file, and hands it on with the text.
    void Share(const Pixels& picture, const std::string& message, const std::string& subject = {});

    struct Shared {
        std::filesystem::path image;
        std::string message, subject;
    };
    // The system's share sheet, set by platforms that have one: it gets each picture in the same file. Without it the player
    // is told where the picture lies, and the text waits in the clipboard. False: it lies among his downloads.
    std::function<bool(const Shared& shared)> onShare;
    // For the pictures; empty: where the system keeps what need not last.
    std::filesystem::path folder;
};

} // namespace pino
