/*
 * Builds shared player records from the two forms in which they arrive: an array with fixed
 * positions and a record with named fields. Both forms go through the same checks of status and
 * name, so a bad value ends the reading with a ProtocolError before any object exists.
 */
#include "connection/PlayerInfo.h"

#include "base/Encoding.h"

namespace pino {

namespace {

// The cast relies on the order of the enum: 0 becomes NONE just as -1 does, 1 PREMIUM and 2 ADMIN.
PlayerStatusType ToStatus(int number) {
    if (number < -1 || number > 2) throw ProtocolError("a player's status is out of range");
    return number == -1 ? PlayerStatusType::NONE : static_cast<PlayerStatusType>(number);
}

std::string ToName(const Utf& text) {
    try {
        return DecodeBase64Text(text);
    } catch (const std::invalid_argument&) {
        throw ProtocolError("a player's name is not Base64");
    }
}

} // namespace

int PlayerInfo::Stars() const {
    // Put as a negation so that NaN gets one star as well. Above that 9.5 gives 2, 10 gives 3 and
    // 33 gives 5.
    if (!(skill >= 1)) return 1;
    return skill < 10 ? 2 : skill < 20 ? 3 : skill < 33 ? 4 : 5;
}

std::shared_ptr<PlayerInfo> PlayerInfo::Read(const TypedArray& array) {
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
    });
}

std::shared_ptr<PlayerInfo> PlayerInfo::Read(const SynchronizeUserData& data) {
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
    });
}

std::shared_ptr<PlayerInfo> PlayerInfo::FreeSeat() {
    // All other fields keep their defaults. IsFree compares with this very text, so the two must
    // change together.
    return std::make_shared<PlayerInfo>(PlayerInfo{.avatarUrl = "free"});
}

} // namespace pino
