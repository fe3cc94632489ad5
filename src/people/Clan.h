#pragma once
#include <memory>
#include <string>

#include "base/Json.h"
#include "protocol/TableRecords.h"

namespace pino {

// The smaller the number, the more a member may do.
enum class ClanRole { NONE = -1, LEADER, OFFICER, MEMBER, GUEST = 100 };

// What everybody may know of a clan.
struct ClanInfo {
    int cid = 0;
    std::string name = {};
    std::string tag = {};
    std::string avatarUrl = {};

    // No elements: none.
    static std::shared_ptr<ClanInfo> Read(const TypedArray& array);
    static std::shared_ptr<ClanInfo> Read(const SynchronizeUserClanData& data);
    static ClanInfo Read(const TypedObject& object);
    // None when there is no name. `isNameEncoded`: in Base64.
    static std::shared_ptr<ClanInfo> Read(const Json& clan);
    static std::shared_ptr<ClanInfo> ReadOfPlayer(const Json& player, bool isNameEncoded);
};

// The user in a clan, or invited to one.
struct ClanMembership {
    ClanInfo clanInfo = {};
    ClanRole clanRole = ClanRole::NONE;
    int focus = 0;
    std::string biography = {};
    std::string foundationDate = {}; // as the service writes it

    static std::shared_ptr<ClanMembership> Read(const TypedObject& clan, ClanRole role);
    static std::shared_ptr<ClanMembership> ReadInvitation(const Json& invitation); // none without a clan
};
using ClanMembershipPtr = std::shared_ptr<ClanMembership>;

} // namespace pino
