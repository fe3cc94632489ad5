#include "people/Clan.h"

#include "base/Encoding.h"
#include <nlohmann/json.hpp>

namespace pino {

namespace {

constexpr std::size_t longestName = 30;

std::string Decode(const std::string& text) {
    try {
        return DecodeBase64Text(text);
    } catch (const std::invalid_argument&) {
        throw ProtocolError("a clan's text is not Base64");
    }
}

std::shared_ptr<ClanInfo> Make(const Json& json, const char* nameKey, const char* tagKey, const char* urlKey,
                               bool isNameEncoded) {
    const std::string text = ReadText(json, nameKey);
    const std::string name = isNameEncoded ? Decode(text) : text;
    if (name.empty() || name == "null" || text == "null") return nullptr;
    return std::make_shared<ClanInfo>(ClanInfo{.cid = ReadInt(json, "cid"),
                                               .name = std::string(FirstCharacters(name, longestName)),
                                               .tag = ReadText(json, tagKey),
                                               .avatarUrl = ReadText(json, urlKey)});
}

} // namespace

std::shared_ptr<ClanInfo> ClanInfo::Read(const TypedArray& array) {
    if (array.IsEmpty()) return nullptr;
    return std::make_shared<ClanInfo>(ClanInfo{.cid = array.Get<Int>(0),
                                               .name = Decode(array.Get<Utf>(1)),
                                               .tag = array.GetOr<Utf>(2, ""),
                                               .avatarUrl = array.GetOr<Utf>(3, "")});
}

std::shared_ptr<ClanInfo> ClanInfo::Read(const SynchronizeUserClanData& data) {
    return std::make_shared<ClanInfo>(
        ClanInfo{.cid = data.cid, .name = Decode(data.name), .tag = data.tag, .avatarUrl = data.imageUrl});
}

ClanInfo ClanInfo::Read(const TypedObject& object) {
    return {.cid = ToInt(object.Get<Utf>("cid")),
            .name = Decode(object.Get<Utf>("display_name")),
            .tag = object.GetOr<Utf>("tag", ""),
            .avatarUrl = object.GetOr<Utf>("image_url", "")};
}

std::shared_ptr<ClanInfo> ClanInfo::Read(const Json& clan) {
    return Make(clan, "display_name", "tag", "image_url", true);
}

std::shared_ptr<ClanInfo> ClanInfo::ReadOfPlayer(const Json& player, bool isNameEncoded) {
    return Make(player, "clan_name", "clan_tag", "clan_image_url", isNameEncoded);
}

std::shared_ptr<ClanMembership> ClanMembership::Read(const TypedObject& clan, ClanRole role) {
    return std::make_shared<ClanMembership>(
        ClanMembership{.clanInfo = ClanInfo::Read(clan),
                       .clanRole = role,
                       .focus = ToInt(clan.GetOr<Utf>("focus", "")),
                       .biography = Decode(clan.GetOr<Utf>("biography", ""))});
}

std::shared_ptr<ClanMembership> ClanMembership::ReadInvitation(const Json& invitation) {
    const auto clan = ClanInfo::Read(invitation);
    if (!clan) return nullptr;
    return std::make_shared<ClanMembership>(
        ClanMembership{.clanInfo = *clan,
                       .clanRole = ClanRole(ReadInt(invitation, "role")),
                       .focus = ReadInt(invitation, "focus"),
                       .biography = ReadText(invitation, "biography"),
                       .foundationDate = ReadText(invitation, "created")});
}

} // namespace pino
