/*
 * Reads clans, their donations and their prices from the service's typed values and from JSON, and
 * reports unusable input as a ProtocolError. The readers of typed objects share `ReadWhole` for
 * numbers sent as texts, and names pass through `DecodeClanText` unless the caller says that they
 * are plain. The two JSON readers of `ClanInfo` differ in their keys alone and meet in `MakeClan`.
 * `ClanData::Read` takes in a standing donation through `ClanDonationData::Read`.
 */
#include "people/Clan.h"

#include <nlohmann/json.hpp>

#include "base/Dates.h"
#include "base/Encoding.h"
#include "protocol/TableRecords.h"

namespace pino {

namespace {

// Turns the decoder's `invalid_argument` into a ProtocolError, so that callers meet the same kind
// of error as for other bad fields.
std::string DecodeClanText(const std::string& text) {
    try {
        return DecodeBase64Text(text);
    } catch (const std::invalid_argument&) {
        throw ProtocolError("a clan's text is not Base64");
    }
}

// The result is null when there is no name, which is how a player without a clan shows. The raw
// text is compared with "null" as well, because these four letters are valid Base64 and would
// decode to something else.
ClanInfoPtr MakeClan(const Json& json, const char* nameKey, const char* tagKey, const char* urlKey, bool isNameEncoded) {
    const std::string text = ReadText(json, nameKey);
    const std::string name = isNameEncoded ? DecodeClanText(text) : text;
    if (name.empty() || name == "null" || text == "null") return nullptr;
    return std::make_shared<ClanInfo>(ClanInfo{.cid = ReadInt(json, "cid"),
                                               .name = ShortName(name),
                                               .tag = ReadText(json, tagKey),
                                               .avatarUrl = ReadText(json, urlKey)});
}

// The service writes the numbers of clans as texts.
int ReadWhole(const TypedObject& object, const char* name) {
    if (const auto number = ToWhole(object.Get<Utf>(name))) return *number;
    throw ProtocolError(fmt::format("{} is no number", name));
}

// The number is cast as it comes, so one without an enumerator is kept and not refused.
ClanRole ReadRole(const TypedObject& object, const char* name) { return ClanRole(ReadWhole(object, name)); }

std::vector<ClanConfig::Step> ReadSteps(const Json& list) {
    std::vector<ClanConfig::Step> steps;
    // Entries that are not pairs are skipped: [[5, 100], [7]] gives a single step with firstSlot 5
    // and price 100.
    for (const Json& step : list)
        if (step.is_array() && step.size() == 2) steps.push_back({ToInt(step[0]), ToInt(step[1])});
    return steps;
}

} // namespace

// Numbers outside the range go to its nearer end: 9 becomes 5, LOCAL_GROUP, and -1 becomes 0, FUN.
// A focus added to the enum needs CLAN_FOCUS_COUNT raised, or it is cut down to the one before it.
ClanFocus ToFocus(int number) { return ClanFocus(std::clamp(number, 0, CLAN_FOCUS_COUNT - 1)); }

// --- The clan itself

ClanInfoPtr ClanInfo::Read(const TypedArray& array) {
    if (array.IsEmpty()) return nullptr;
    // The tag and the picture may be missing and are then empty; number and name have no such
    // default.
    return std::make_shared<ClanInfo>(ClanInfo{.cid = array.Get<Int>(0),
                                               .name = DecodeClanText(array.Get<Utf>(1)),
                                               .tag = array.GetOr<Utf>(2, ""),
                                               .avatarUrl = array.GetOr<Utf>(3, "")});
}

ClanInfoPtr ClanInfo::Of(const SynchronizeUserClanData& data) {
    return std::make_shared<ClanInfo>(
        ClanInfo{.cid = data.cid, .name = DecodeClanText(data.name), .tag = data.tag, .avatarUrl = data.imageUrl});
}

// Here the cid arrives as a text, while the array form above holds it as an Int.
ClanInfo ClanInfo::Read(const TypedObject& object) {
    return {.cid = ReadWhole(object, "cid"),
            .name = DecodeClanText(object.Get<Utf>("display_name")),
            .tag = object.GetOr<Utf>("tag", ""),
            .avatarUrl = object.GetOr<Utf>("image_url", "")};
}

ClanInfoPtr ClanInfo::Read(const Json& clan) { return MakeClan(clan, "display_name", "tag", "image_url", true); }

ClanInfoPtr ClanInfo::ReadOfPlayer(const Json& player, bool isNameEncoded) {
    return MakeClan(player, "clan_name", "clan_tag", "clan_image_url", isNameEncoded);
}

// --- How it stands

ClanDonationData ClanDonationData::Read(const TypedObject& object) {
    ClanDonationData data{.amount = ReadWhole(object, "amount"),
                          .message = object.GetOr<Utf>("message", ""),
                          .recurring = true,
                          .compulsory = object.GetOr<Utf>("compulsory", "") == "1",
                          .requestId = object.GetOr<Utf>("id", ""),
                          .lastOccurrence = ReadDate(object.GetOr<Utf>("last_occurrence", ""))};
    // The next date is reckoned, not told: a month after the last. Without a readable last date
    // both stay empty.
    if (data.lastOccurrence) data.nextOccurrence = MonthLater(*data.lastOccurrence);
    return data;
}

// `recurring` keeps its default of false here and both dates stay empty, unlike in the reader of
// typed objects.
ClanDonationData ClanDonationData::Read(const Json& json) {
    return {.amount = ReadInt(json, "amount"),
            .message = DecodeClanText(ReadText(json, "message")),
            .compulsory = ReadText(json, "compulsory") == "1",
            .requestId = ReadText(json, "id")};
}

// `foundationDate` is not among these fields and stays empty, so whoever replaces older data with
// the result has to carry it over.
ClanData ClanData::Read(const TypedObject& object, const Clock& clock) {
    ClanData data;
    data.focus = ToFocus(ReadWhole(object, "focus"));
    data.biography = DecodeClanText(object.Get<Utf>("biography"));
    data.roleSetting = ReadRole(object, "role_settings");
    data.roleInviteMembers = ReadRole(object, "role_inv_members");
    data.roleInviteGuests = ReadRole(object, "role_inv_guests");
    data.rolePromoteOfficers = ReadRole(object, "role_inv_officers");
    // This count, `num_applications` and `league_ticket` come as real numbers, so they are not
    // read with `ReadWhole` like their neighbours.
    data.members = object.Get<Int>("members");
    data.memberSlots = ReadWhole(object, "member_slots");
    data.chips = ReadWhole(object, "chips");
    data.status = DecodeClanText(object.Get<Utf>("status"));
    // A clan without a status date is fine, but a date that is there and cannot be read refuses
    // the whole clan.
    if (const Utf* date = object.Find<Utf>("status_date")) {
        data.statusDate = ReadDate(*date);
        if (!data.statusDate) throw ProtocolError("a clan's status has no date");
    }
    if (const auto* user = object.Find<TypedObject>("status_user"))
        data.statusPlayerName = DecodeClanText(user->Get<Utf>("displayName"));
    data.numApplications = std::max(object.Get<Int>("num_applications"), 0);
    // The service tells the time that is left; stored is the moment of the end, so that
    // `LeagueRemainingTime` counts down by itself. With a real time of 1000 and a ticket of 600
    // the end is 1600, and at 1200 there are 400 left.
    data.leagueEnd = clock.RealTime() + object.Get<Int>("league_ticket");
    data.isLeagueSubscriptionActive = ReadWhole(object, "league_subscription") > 0;
    if (const auto* donation = object.Find<TypedObject>("recurring_donation"))
        data.recurringDonation = ClanDonationData::Read(*donation);
    return data;
}

// Designated initializers must follow the order of the declaration, so a field moved in the struct
// has to move here too.
ClanConfig ClanConfig::Read(const Json& json) {
    return {.creationCost = ReadInt(json, "create_cost"),
            .renameCostBase = ReadInt(json, "rename_cost_base"),
            .renameCostPerSlot = ReadInt(json, "rename_cost_per_slot"),
            .memberSlotsDefault = ReadInt(json, "member_slots_default"),
            .memberSlotsCostBase = ReadInt(json, "member_slots_cost_base"),
            .leagueCostPerSlot = ReadInt(json, "league_cost_per_slot"),
            .leagueInternalCostPerSlot = ReadInt(json, "league_internal_cost_per_slot"),
            .inviteMemberCost = ReadInt(json, "invite_cost"),
            .memberSlotsCostSteps = ReadSteps(Member(json, "member_slots_cost_steps")),
            .memberSlotsReturnSteps = ReadSteps(Member(json, "member_slots_return_steps"))};
}

} // namespace pino
