#pragma once
#include <memory>
#include <string>

#include "people/Clan.h"

namespace pino {

struct SynchronizeUserData;

// The badge of an avatar.
enum class PlayerStatusType { NONE, PREMIUM, ADMIN };

int PercentOfTrust(double trust); // at most 100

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
    std::shared_ptr<ClanInfo> clan = {}; // or none
    bool isReportable = false;           // has sat at a table with the user

    bool IsFree() const { return avatarUrl == "free"; } // nobody sits here
    bool IsBot() const { return uid.find("bot") != std::string::npos; }
    int Stars() const;                  // 1 to 5, by skill
    std::string TrustInPercent() const; // "88%"

    // No elements stand for a free seat.
    static std::shared_ptr<PlayerInfo> Read(const TypedArray& array);
    static std::shared_ptr<PlayerInfo> Of(const SynchronizeUserData& data);
    // None without a uid.
    static std::shared_ptr<PlayerInfo> Read(const Json& player, bool areNamesEncoded);
    static std::shared_ptr<PlayerInfo> FreeSeat();
    // For the own user when the service tells nothing of him.
    static std::shared_ptr<PlayerInfo> Guest(std::string name, std::string client, std::string uid = {});
};

} // namespace pino
