#pragma once
#include <memory>
#include <string>

#include "protocol/TableRecords.h"

namespace pino {

// The badge of an avatar.
enum class PlayerStatusType { NONE, PREMIUM, ADMIN };

// What everybody may know of a player. Lists and seats share the object.
struct PlayerInfo {
    std::string uid = {};
    std::string name = {};
    std::string avatarUrl = {};
    std::string client = {}; // names the player's platform
    PlayerStatusType status = PlayerStatusType::NONE;
    float skill = 0;
    int roundsPlayed = 0;
    double trust = 0; // 1 is 100 %
    int level = 0;
    bool isReportable = false; // has sat at a table with the user

    bool IsFree() const { return avatarUrl == "free"; } // nobody sits here
    bool IsBot() const { return uid.find("bot") != std::string::npos; }
    int Stars() const; // 1 to 5, by skill

    // No elements stand for a free seat.
    static std::shared_ptr<PlayerInfo> Read(const TypedArray& array);
    static std::shared_ptr<PlayerInfo> Read(const SynchronizeUserData& data);
    static std::shared_ptr<PlayerInfo> FreeSeat();
};

// Another player in a list, with what he is doing.
struct RequestedPlayer {
    std::shared_ptr<PlayerInfo> playerInfo;
    bool isOnline = true;
};

} // namespace pino
