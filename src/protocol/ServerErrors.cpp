/*
 * Maps server errors to the keys of their texts, with one ToTerm overload for each of two error
 * types. A ServerErrorType is searched for in a table of pairs, and one without an entry still
 * gets a general term. A ServerInternalErrorType is used as an index into a list of names, and a
 * number outside the list throws. Callers therefore have to expect std::invalid_argument from the
 * second overload only.
 */
#include "protocol/ServerErrors.h"

#include <iterator>
#include <stdexcept>

namespace pino {

namespace {

// Pairs are needed because the name may differ from the enumerator: QUICK_PLAY_NOT_ENOUGH_CHIPS
// shares the term of NOT_ENOUGH_CHIPS.
struct ErrorName {
    ServerErrorType error;
    const char* name;
};

// The names are part of the terms.
constexpr ErrorName errorNames[] = {
    {ServerErrorType::HIP_TABLE_START_ERROR, "HIP_TABLE_START_ERROR"},
    {ServerErrorType::GAME_SEAT_RESERVED, "GAME_SEAT_RESERVED"},
    {ServerErrorType::CHIPS_CURRENTLY_DISABLED, "CHIPS_CURRENTLY_DISABLED"},
    {ServerErrorType::IP_PROBLEM, "IP_PROBLEM"},
    {ServerErrorType::CLAN_LEAGUE_NO_TICKET, "CLAN_LEAGUE_NO_TICKET"},
    {ServerErrorType::CLAN_INTERNAL_LEAGUE_NO_TICKET, "CLAN_INTERNAL_LEAGUE_NO_TICKET"},
    {ServerErrorType::CLAN_INTERNAL_LEAGUE_DIFFERENT_CLAN, "CLAN_INTERNAL_LEAGUE_DIFFERENT_CLAN"},
    {ServerErrorType::CLAN_LEAGUE_CLAN_ALREADY_AT_TABLE, "CLAN_LEAGUE_CLAN_ALREADY_AT_TABLE"},
    {ServerErrorType::CLAN_LEAGUE_NO_CLAN, "CLAN_LEAGUE_NO_CLAN"},
    {ServerErrorType::PREMIUM_IGNORES_ME, "PREMIUM_IGNORES_ME"},
    {ServerErrorType::PLAYER_IS_IGNORED_BY_ME, "PLAYER_IS_IGNORED_BY_ME"},
    {ServerErrorType::NOT_ENOUGH_SKILL, "NOT_ENOUGH_SKILL"},
    {ServerErrorType::NOT_ENOUGH_TRUST, "NOT_ENOUGH_TRUST"},
    {ServerErrorType::NOT_ENOUGH_CHIPS, "NOT_ENOUGH_CHIPS"},
    {ServerErrorType::SERVER_ROUNDS_LIMITED, "SERVER_ROUNDS_LIMITED"},
    {ServerErrorType::BANNED, "BANNED"},
    {ServerErrorType::GAME_ENDED, "GAME_ENDED"},
    {ServerErrorType::TOO_MANY_JOIN_ATTEMPTS, "TOO_MANY_JOIN_ATTEMPTS"},
    {ServerErrorType::GAME_FULL, "GAME_FULL"},
    {ServerErrorType::LOBBY_MISMATCH, "LOBBY_MISMATCH"},
    {ServerErrorType::STARTING_TABLE_FAILED, "STARTING_TABLE_FAILED"},
    {ServerErrorType::CHAT_FORBIDDEN_FOR_NEW_USERS, "CHAT_FORBIDDEN_FOR_NEW_USERS"},
    {ServerErrorType::CHAT_QUICK_ON_COOLDOWN, "CHAT_QUICK_ON_COOLDOWN"},
    {ServerErrorType::CHAT_REQUIRES_VERIFIED_PROFILE, "CHAT_REQUIRES_VERIFIED_PROFILE"},
    {ServerErrorType::TOURNAMENT_NOT_FOUND, "TOURNAMENT_NOT_FOUND"},
    {ServerErrorType::TOURNAMENT_NOT_YET_OPEN, "TOURNAMENT_NOT_YET_OPEN"},
    {ServerErrorType::TOURNAMENT_COULD_NOT_BE_OPENED, "TOURNAMENT_COULD_NOT_BE_OPENED"},
    {ServerErrorType::TOURNAMENT_USER_NOT_REGISTERED, "TOURNAMENT_USER_NOT_REGISTERED"},
    {ServerErrorType::TOURNAMENT_USER_NOT_QUALIFIED, "TOURNAMENT_USER_NOT_QUALIFIED"},
    {ServerErrorType::TOURNAMENT_JOINED_TOO_LATE, "TOURNAMENT_JOINED_TOO_LATE"},
    {ServerErrorType::TOURNAMENT_FULL, "TOURNAMENT_FULL"},
    {ServerErrorType::TOURNAMENT_USER_ALREADY_QUALIFIED, "TOURNAMENT_USER_ALREADY_QUALIFIED"},
    {ServerErrorType::TOURNAMENT_TOO_SMALL, "TOURNAMENT_TOO_SMALL"},
    {ServerErrorType::QUICK_PLAY_NOT_ENOUGH_CHIPS, "NOT_ENOUGH_CHIPS"},
};

// The position is the error number, counted from 0: 20 is ROOM_FULL and 42, the last, is
// INVITATION_INVALID. A name inserted or removed in between shifts the numbers of those behind it,
// so PLACEHOLDER_1 has to keep its place at 28.
constexpr const char* internalErrorNames[] = {
    "CLIENT_API_VERSION_OBSOLETE",
    "ZONE_NOT_EXIST",
    "WRONG_USER_NAME",
    "WRONG_PASSWORD",
    "USER_BANNED",
    "ZONE_FULL",
    "USER_ALREADY_LOGGED_IN_ZONE",
    "SERVER_FULL",
    "ZONE_INACTIVE",
    "USER_NAME_CONTAINS_BAD_WORDS",
    "GUEST_USER_NOT_ALLOWED",
    "IP_ADDRESS_BANNED",
    "ROOM_WITH_SAME_NAME_EXISTS",
    "GROUP_NOT_AVAILABLE",
    "BAD_ROOM_NAME_LENGTH",
    "ROOM_NAME_CONTAINS_BAD_WORDS",
    "ZONE_FULL_CANT_ADD_ROOMS",
    "EXCEEDED_ROOMS_CREATION",
    "ROOM_CREATION_FAILED",
    "USER_ALREADY_JOINED_ROOM",
    "ROOM_FULL",
    "WRONG_PASSWORD_ROOM",
    "ROOM_DOESNT_EXIST",
    "ROOM_LOCKED",
    "GROUP_ALREADY_SUBSCRIBED",
    "GROUP_DOESNT_EXIST",
    "GROUP_NOT_SUBSCRIBED",
    "GROUP_DOESNT_EXIST_1",
    "PLACEHOLDER_1",
    "ROOM_CANNOT_BE_RENAMED",
    "ROOM_CANNOT_CHANGE_PASSWORD_STATE",
    "ROOM_CANNOT_CHANGE_CAPACITY",
    "NO_PLAYER_SLOTS_AVAILABLE_IN_ROOM",
    "NO_SPECTATOR_SLOTS_AVAILABLE_IN_ROOM",
    "ROOM_IS_NOT_GAME_ROOM",
    "YOU_ARE_NOT_JOINED_IN_ROOM",
    "COULD_NOT_LOAD_BUDDY_LIST",
    "BUDDY_LIST_FULL",
    "NOT_ABLE_TO_BLOCK_BUDDY",
    "ATTEMPTING_TO_SET_TOO_MANY_BUDDY_VARS",
    "GAME_ACCESS_DENIED",
    "QUICK_JOIN_GAME_FAILED",
    "INVITATION_INVALID",
};

} // namespace

std::string ToTerm(ServerErrorType error) {
    // These three are sorted out before the search, because they have no entry in errorNames and
    // would otherwise end in the general login term.
    switch (error) {
        case ServerErrorType::QUICK_PLAY_INVALID_REQUEST:
        case ServerErrorType::QUICK_PLAY_INVALID_MAX_BET:
        case ServerErrorType::QUICK_PLAY_INVALID_PLAYER_NUMBER:
            return "lang/errors/codes/ERROR_UNKNOWN";
        default:
            break;
    }
    // A linear search in which the first match counts; finding nothing is not treated as a
    // failure.
    for (const ErrorName& entry : errorNames) {
        // GAME_FULL, for example, gives lang/errors/server/GAME_FULL.
        if (entry.error == error) return std::string("lang/errors/server/") + entry.name;
    }
    // The term for errors without an entry, so the caller gets a key for these too.
    return "lang/login/login_popup/error";
}

std::string ToTerm(ServerInternalErrorType error) {
    // Unsigned, so that a negative number fails the same single test: -1 becomes 4294967295.
    const auto number = static_cast<std::uint32_t>(error);
    // The list has 43 names, so 42 passes and 43 throws. Without this test the next line would
    // read past the array.
    if (number >= std::size(internalErrorNames)) throw std::invalid_argument("error: no such server error");
    // The number 3, for example, gives lang/errors/server_internal/WRONG_PASSWORD.
    return std::string("lang/errors/server_internal/") + internalErrorNames[number];
}

} // namespace pino
