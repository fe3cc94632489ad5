#pragma once
#include <optional>
#include <string>
#include <vector>

#include "runtime/Geometry.h"

namespace pino {

// What the program was asked for when it was started.
struct Options {
    bool isHeadless = false;
    std::optional<bool> isMobile; // none: by the machine
    std::string language;         // none: the player's choice, or the machine's
    std::optional<Vec2> size;
    std::string service; // the backend's address; empty: a practice service inside the program
    std::string assets;  // where pictures are downloaded; empty: there, too
    std::string link;    // by which a system or another program has opened this one
    std::string replaySalt; // that the service expects in links to replays
    std::string clientSecret, voucherKey; // ... in logins by mail, and in the proofs of vouchers
    bool isDeveloper = false;

    std::string socialName; // in the network's stand-in
    std::string outside;    // how the other outside services' stand-ins behave; empty: there are none

    struct Picture {
        std::string templateId, file;
    };
    std::optional<Picture> picture;
    std::string scene; // a developer's scene instead of the game
    std::string journey; // the folder for its pictures
    std::string folder;  // what the player has there outlasts the program; empty: the machine's own place for it
    struct Steps {
        std::string folder;
        std::vector<std::string> steps;
    };
    std::optional<Steps> walk;
    std::optional<int> chips, premiumDays, rounds; // that the practice service gives to new players
    float pictureAge = 6; // seconds that the template has lived then

    // Throws std::invalid_argument with a sentence for the player.
    static Options Parse(const std::vector<std::string>& arguments);
    static const char* const help;
};

} // namespace pino
