/*
 * Builds the shared description of a player from a typed array, a table record or JSON, and
 * derives the stars and the trust that are shown. All three sources go through `ToStatus` for the
 * badge and leave the clan to `ClanInfo`. They differ when nobody is there: an empty array becomes
 * a free seat, while JSON without a uid gives null.
 */
#include "people/PlayerInfo.h"

#include <cmath>
#include <fmt/format.h>

#include "base/Encoding.h"
#include "protocol/TableRecords.h"

namespace pino {

namespace {

// Nobody stays away from a table because his badge is a new one.
PlayerStatusType ToStatus(int number) {
    // Any other number, such as the -1 that `ClanMember::Read` takes for offline, means no badge.
    return number == 1 || number == 2 ? static_cast<PlayerStatusType>(number) : PlayerStatusType::NONE;
}

// Bad Base64 becomes a ProtocolError, so callers need not know the decoder's own exception.
std::string ToName(const Utf& text) {
    try {
        return DecodeBase64Text(text);
    } catch (const std::invalid_argument&) {
        throw ProtocolError("a player's name is not Base64");
    }
}

} // namespace

int PlayerInfo::Stars() const {
    // Written as a negation so that a NaN, which fails every comparison, ends at one star too.
    if (!(skill >= 1)) return 1;
    // Each bound belongs to the higher step: 9.9 gives 2 stars, 10 gives 3 and 33 gives 5.
    return skill < 10 ? 2 : skill < 20 ? 3 : skill < 33 ? 4 : 5;
}

// Trust is a fraction: 0.876 becomes 88. The 100 that `Guest` sets would be 10000 percent and is
// cut to 100, and values below 0 show as 0.
int PercentOfTrust(double trust) {
    // Guests and old accounts have more than there is.
    return static_cast<int>(std::nearbyint(std::clamp(static_cast<float>(trust) * 100, 0.f, 100.f)));
}

std::string PlayerInfo::TrustInPercent() const { return fmt::format("{}%", PercentOfTrust(trust)); }

std::shared_ptr<PlayerInfo> PlayerInfo::Read(const TypedArray& array) {
    // The result is never null here, so callers test `IsFree` instead.
    if (array.IsEmpty()) return FreeSeat();
    return std::make_shared<PlayerInfo>(PlayerInfo{
        .uid = array.Get<Utf>(1),
        .name = ToName(array.Get<Utf>(0)),
        .avatarUrl = array.GetOr<Utf>(2, ""),
        .client = array.GetOr<Utf>(6, ""),
        .status = ToStatus(array.Get<Short>(7)),
        .skill = static_cast<float>(array.Get<Int>(3)),
        .roundsPlayed = array.Get<Int>(4),
        .trust = array.Get<double>(5),
        .level = array.GetOr<Short>(9, 1),
        .clan = ClanInfo::Read(array.GetOr<TypedArray>(8, {})),
    });
}

std::shared_ptr<PlayerInfo> PlayerInfo::Of(const SynchronizeUserData& data) {
    return std::make_shared<PlayerInfo>(PlayerInfo{
        .uid = data.uid,
        .name = ToName(data.userName),
        .avatarUrl = data.avatar,
        .client = data.client,
        .status = ToStatus(data.userStatus),
        .skill = static_cast<float>(data.experience),
        .roundsPlayed = data.roundsPlayed,
        .trust = data.trust,
        .level = data.level,
        .clan = data.mainClanMembershipData ? ClanInfo::Of(*data.mainClanMembershipData) : nullptr,
    });
}

// `areNamesEncoded` holds for the player's name and his clan's name alike. A level that is below 1
// is raised to 1.
std::shared_ptr<PlayerInfo> PlayerInfo::Read(const Json& player, bool areNamesEncoded) {
    const std::string uid = ReadText(player, "uid");
    if (uid.empty()) return nullptr;
    const std::string name = ReadText(player, "displayName");
    float skill = static_cast<float>(ReadNumber(player, "experience"));
    // Without an experience the skill is the mean less three deviations: a mean of 25 and a
    // deviation of 5 give 10, which is 3 stars. The result may be negative and then counts as one
    // star.
    if (skill == 0) skill = static_cast<float>(ReadInt(player, "mean") - 3 * ReadInt(player, "stddev"));
    return std::make_shared<PlayerInfo>(PlayerInfo{
        .uid = uid,
        .name = areNamesEncoded ? ToName(name) : name,
        .avatarUrl = ReadText(player, "imageUrl"),
        .status = ToStatus(ReadInt(player, "status")),
        .skill = skill,
        .roundsPlayed = ReadInt(player, "roundsPlayed"),
        .trust = ReadNumber(player, "trust"),
        .level = std::max(1, ReadInt(player, "level")),
        .clan = ClanInfo::ReadOfPlayer(player, areNamesEncoded),
    });
}

// The uid may stay empty, so code that looks players up by uid has to expect that.
std::shared_ptr<PlayerInfo> PlayerInfo::Guest(std::string name, std::string client, std::string uid) {
    return std::make_shared<PlayerInfo>(PlayerInfo{.uid = std::move(uid),
                                                   .name = std::move(name),
                                                   .client = std::move(client),
                                                   .trust = 100,
                                                   .level = 1});
}

// The word "free" in `avatarUrl` is the mark that `IsFree` tests; uid and name stay empty.
std::shared_ptr<PlayerInfo> PlayerInfo::FreeSeat() {
    return std::make_shared<PlayerInfo>(PlayerInfo{.avatarUrl = "free"});
}

} // namespace pino
