/*
 * Defines the structs that ReadRecord and WriteRecord convert, as plain data without behaviour.
 * Each holds its record name, members with defaults, and a static Fields that hands the members
 * with their wire names to a callback; `self` is const on writing and mutable on reading, so one
 * function serves both. A new member travels only once it is listed in Fields. Reading goes by
 * name, and a value must have exactly the declared type, so Short, Int, float and double are not
 * interchangeable.
 */
#pragma once
#include "protocol/Records.h"

namespace pino {

// The records of the game server, with its spelling. Seats are numbered in its order. Most of them no message brings
// today: the same comes as plain arrays.

// --- Rounds and points

struct DealingElementData {
    // Follows the package prefix in the record's name. The "common." that many records below carry
    // belongs to this string, as the comparison is exact.
    static constexpr std::string_view type = "DealingElementData";
    // A value that arrives as an Int is a ProtocolError here, even if it would fit.
    Short receiver = 0;
    Short numberOfCards = 0;
    static void Fields(auto& self, auto&& field) {
        field("receiver", self.receiver);
        field("numberOfCards", self.numberOfCards);
    }
};

// `handCards`: suit and value of each card in turn.
struct RoundStartData {
    static constexpr std::string_view type = "RoundStartData";
    // Travels as a TypedArray whose elements are single Int values; an IntArray under this name is
    // a ProtocolError.
    std::vector<Int> handCards = {};
    Short startPlayer = 0;
    std::vector<DealingElementData> dealingOrder = {};
    Int numberOfCardInDeck = 0;
    Int round = 0;
    Int roundLimit = 0;
    Int scoreLimit = 0;
    Short minBid = 0;
    static void Fields(auto& self, auto&& field) {
        field("handCards", self.handCards);
        field("startPlayer", self.startPlayer);
        // Missing or null is a ProtocolError, but an empty array is accepted and leaves the vector
        // empty.
        field("dealingOrder", self.dealingOrder, Presence::NEEDED);
        field("numberOfCardInDeck", self.numberOfCardInDeck);
        field("round", self.round);
        field("roundLimit", self.roundLimit);
        field("scoreLimit", self.scoreLimit);
        field("minBid", self.minBid);
    }
};

struct EndRoundPlayerData {
    static constexpr std::string_view type = "EndRoundPlayerData";
    Int deltaChips = 0;
    float deltaXP = 0;
    Short index = 0;
    static void Fields(auto& self, auto&& field) {
        field("deltaChips", self.deltaChips);
        field("deltaXP", self.deltaXP);
        field("index", self.index);
    }
};

struct ScoreCounterData {
    static constexpr std::string_view type = "ScoreCounterData";
    // A Short here, whereas playerIndex in the DTOs below is an Int, so the two cannot be mixed in
    // a record.
    Short playerIndex = 0;
    Int currentPoints = 0;
    Int neededPoints = 0;
    static void Fields(auto& self, auto&& field) {
        field("playerIndex", self.playerIndex);
        field("currentPoints", self.currentPoints);
        field("neededPoints", self.neededPoints);
    }
};

struct ActivePlayerDTO {
    static constexpr std::string_view type = "common.ActivePlayerDTO";
    Int playerIndex = 0;
    Int totalTime = 0;
    // Reading does not compare the two times, so a passedTime above totalTime gets through.
    Int passedTime = 0;
    static void Fields(auto& self, auto&& field) {
        field("playerIndex", self.playerIndex);
        field("totalTime", self.totalTime);
        field("passedTime", self.passedTime);
    }
};

struct CardDTO {
    static constexpr std::string_view type = "common.CardDTO";
    // Nothing here checks that cardId agrees with value and suit; all three are taken as they
    // come.
    Int cardId = 0;
    Int value = 0;
    Int suit = 0;
    static void Fields(auto& self, auto&& field) {
        field("cardId", self.cardId);
        field("value", self.value);
        field("suit", self.suit);
    }
};

struct CardIdDTO {
    static constexpr std::string_view type = "common.CardIdDTO";
    Int cardId = 0;
    static void Fields(auto& self, auto&& field) { field("cardId", self.cardId); }
};

struct RoundEndPlayerDTO {
    static constexpr std::string_view type = "common.RoundEndPlayerDTO";
    float deltaTrueSkill = 0;
    Int deltaChips = 0;
    static void Fields(auto& self, auto&& field) {
        field("deltaTrueSkill", self.deltaTrueSkill);
        field("deltaChips", self.deltaChips);
    }
};

struct ScoreCounterDTO {
    // Differs from ScoreCounterData in record name and field names and has no player, so neither
    // can be read as the other.
    static constexpr std::string_view type = "common.ScoreCounterDTO";
    Int currentScore = 0;
    Int requiredScore = 0;
    static void Fields(auto& self, auto&& field) {
        field("currentScore", self.currentScore);
        field("requiredScore", self.requiredScore);
    }
};

struct ScoreElementDTO {
    static constexpr std::string_view type = "common.ScoreElementDTO";
    Int scoreElementTypeIndex = 0;
    // Taken over as a whole, since TypedArray is itself a value type: the types of its elements
    // are not checked on reading.
    TypedArray scores = {};
    static void Fields(auto& self, auto&& field) {
        field("scoreElementTypeIndex", self.scoreElementTypeIndex);
        field("scores", self.scores);
    }
};

// --- Players

// `name` is Base64.
struct SynchronizeUserClanData {
    static constexpr std::string_view type = "SynchronizeUserClanData";
    Int cid = 0;
    Utf imageUrl = {};
    // Stays encoded here: neither reading nor writing the record converts it.
    Utf name = {};
    Utf tag = {};
    static void Fields(auto& self, auto&& field) {
        field("cid", self.cid);
        field("imageUrl", self.imageUrl);
        field("name", self.name);
        field("tag", self.tag);
    }
};

// `userName` is Base64.
struct SynchronizeUserData {
    static constexpr std::string_view type = "SynchronizeUserData";
    Utf avatar = {};
    Utf client = {};
    Int experience = 0;
    Short level = 0;
    // Empty when the field is missing or null, and written as null when empty. If it is there, it
    // must be a Record of the right name, or reading the whole user fails.
    std::optional<SynchronizeUserClanData> mainClanMembershipData = {};
    Int roundsPlayed = 0;
    // A double, unlike deltaXP and deltaTrueSkill above; a float under this name is refused.
    double trust = 0;
    Utf uid = {};
    Utf userName = {};
    Short userStatus = 0;
    static void Fields(auto& self, auto&& field) {
        field("avatar", self.avatar);
        field("client", self.client);
        field("experience", self.experience);
        field("level", self.level);
        field("mainClanMembershipData", self.mainClanMembershipData);
        field("roundsPlayed", self.roundsPlayed);
        field("trust", self.trust);
        field("uid", self.uid);
        field("userName", self.userName);
        field("userStatus", self.userStatus);
    }
};

struct PlayerIndexDTO {
    static constexpr std::string_view type = "common.PlayerIndexDTO";
    Int playerIndex = 0;
    static void Fields(auto& self, auto&& field) { field("playerIndex", self.playerIndex); }
};

struct PauseDTO {
    static constexpr std::string_view type = "common.PauseDTO";
    Int playerIndex = 0;
    // An Int here, while TableSetupDTO has a Short of the same name; the width must fit the record
    // it is sent in.
    Int pausesLeft = 0;
    static void Fields(auto& self, auto&& field) {
        field("playerIndex", self.playerIndex);
        field("pausesLeft", self.pausesLeft);
    }
};

struct QuickChatActionDTO {
    static constexpr std::string_view type = "common.QuickChatActionDTO";
    Int actionIndex = 0;
    static void Fields(auto& self, auto&& field) { field("actionIndex", self.actionIndex); }
};

struct QuickChatNotificationDTO {
    static constexpr std::string_view type = "common.QuickChatNotificationDTO";
    // Comes first, so QuickChatNotificationDTO{2, 3} means player 2 and action 3.
    Int playerIndex = 0;
    Int actionIndex = 0;
    static void Fields(auto& self, auto&& field) {
        field("playerIndex", self.playerIndex);
        field("actionIndex", self.actionIndex);
    }
};

// --- Setting up tables

struct QuickPlayRequestData {
    static constexpr std::string_view type = "QuickPlayRequestData";
    Int quickPlayMaxBet = 0;
    Short quickPlayPlayers = 0;
    // Goes out even when false, since WriteRecord leaves out no field.
    bool quickPlayAllowCustomRules = false;
    static void Fields(auto& self, auto&& field) {
        field("quickPlayMaxBet", self.quickPlayMaxBet);
        field("quickPlayPlayers", self.quickPlayPlayers);
        field("quickPlayAllowCustomRules", self.quickPlayAllowCustomRules);
    }
};

struct QuickPlayResponseData {
    static constexpr std::string_view type = "QuickPlayResponseData";
    // If the field is missing this is 0, which looks the same as a 0 that was sent.
    Int quickPlayStatusIndex = 0;
    static void Fields(auto& self, auto&& field) { field("quickPlayStatusIndex", self.quickPlayStatusIndex); }
};

struct TableCreateDTO {
    static constexpr std::string_view type = "common.TableCreateDTO";
    Int tableBet = 0;
    Int requiredSkill = 0;
    Int requiredLoyalty = 0;
    Int privacyIndex = 0;
    Int numberOfPlayers = 0;
    Int numberOfRounds = 0;
    Int scoreLimit = 0;
    Int minBid = 0;
    // Spelled with "Rules" here and with "Rule" in TableSetupDTO. Each name has to stay as it is,
    // because fields are found by their exact name. A missing list is taken as empty here.
    std::vector<Int> customRulesIndexList = {};
    static void Fields(auto& self, auto&& field) {
        field("tableBet", self.tableBet);
        field("requiredSkill", self.requiredSkill);
        field("requiredLoyalty", self.requiredLoyalty);
        field("privacyIndex", self.privacyIndex);
        field("numberOfPlayers", self.numberOfPlayers);
        field("numberOfRounds", self.numberOfRounds);
        field("scoreLimit", self.scoreLimit);
        field("minBid", self.minBid);
        field("customRulesIndexList", self.customRulesIndexList);
    }
};

struct TableSetupDTO {
    static constexpr std::string_view type = "common.TableSetupDTO";
    Int playersNumber = 0;
    Int roundsLimit = 0;
    Int scoreLimit = 0;
    Int tableChips = 0;
    Int gamePrivacy = 0;
    Int timeToChipsShutdown = 0;
    bool paused = false;
    Short pausesLeft = 0;
    Utf itemTableId = {};
    Utf itemCardBackId = {};
    // Each element is a nested record, so one user with a field of the wrong type makes the whole
    // setup unreadable.
    std::vector<SynchronizeUserData> usersData = {};
    std::vector<Int> customRuleIndexList = {};
    static void Fields(auto& self, auto&& field) {
        field("playersNumber", self.playersNumber);
        field("roundsLimit", self.roundsLimit);
        field("scoreLimit", self.scoreLimit);
        field("tableChips", self.tableChips);
        field("gamePrivacy", self.gamePrivacy);
        field("timeToChipsShutdown", self.timeToChipsShutdown);
        field("paused", self.paused);
        field("pausesLeft", self.pausesLeft);
        field("itemTableId", self.itemTableId);
        field("itemCardBackId", self.itemCardBackId);
        // Without NEEDED, a table whose users did not arrive would look like one that has none.
        field("usersData", self.usersData, Presence::NEEDED);
        field("customRuleIndexList", self.customRuleIndexList, Presence::NEEDED);
    }
};

// Deals given cards; for administrators only.
struct CheatGameRequest {
    static constexpr std::string_view type = "CheatGameRequest";
    Short chips = 0;
    Short numberOfRounds = 0;
    Short maxUsers = 0;
    Short requiredSkill = 0;
    Short requiredTrust = 0;
    std::vector<Int> requiredCustomRules = {};
    Short privacy = 0;
    // Keeps two cases apart: an empty optional is sent as null, an empty array as an array of 0
    // elements.
    std::optional<TypedArray> playersCards = {};
    std::optional<Utf> stockCards = {};
    // Not optional, in contrast to stockCards: when unset it goes out as an empty text, not as
    // null.
    Utf discardPileCards = {};
    Utf specialPileCards = {};
    static void Fields(auto& self, auto&& field) {
        field("chips", self.chips);
        field("numberOfRounds", self.numberOfRounds);
        field("maxUsers", self.maxUsers);
        field("requiredSkill", self.requiredSkill);
        field("requiredTrust", self.requiredTrust);
        field("requiredCustomRules", self.requiredCustomRules);
        field("privacy", self.privacy);
        field("playersCards", self.playersCards);
        field("stockCards", self.stockCards);
        field("discardPileCards", self.discardPileCards);
        field("specialPileCards", self.specialPileCards);
    }
};

struct SingleStringDTO {
    static constexpr std::string_view type = "common.SingleStringDTO";
    Utf data = {};
    static void Fields(auto& self, auto&& field) { field("data", self.data); }
};

// --- The end of a table

struct LevelUnlockItemDTO {
    static constexpr std::string_view type = "common.LevelUnlockItemDTO";
    Utf itemId = {};
    Int itemType = 0;
    static void Fields(auto& self, auto&& field) {
        field("itemId", self.itemId);
        field("itemType", self.itemType);
    }
};

struct LevelUpDTO {
    static constexpr std::string_view type = "common.LevelUpDTO";
    Int level = 0;
    Int xpNext = 0;
    Int chipsReward = 0;
    // Inside a TableEndDTO these items lie on the sixth level: table end, progress, list of
    // level-ups, level-up, this list, item. The objects around the record count as well towards
    // the 16 that maxMessageDepth allows.
    std::vector<LevelUnlockItemDTO> levelUnlockItemList = {};
    static void Fields(auto& self, auto&& field) {
        field("level", self.level);
        field("xpNext", self.xpNext);
        field("chipsReward", self.chipsReward);
        field("levelUnlockItemList", self.levelUnlockItemList);
    }
};

struct LevelProgressDTO {
    static constexpr std::string_view type = "common.LevelProgressDTO";
    Int xpBase = 0;
    Int xpVictory = 0;
    Int completion = 0;
    Int xpTableTotal = 0;
    Int userLevel = 0;
    Int deltaXp = 0;
    Int tableBet = 0;
    // One record can bring several level-ups; a missing list reads as none.
    std::vector<LevelUpDTO> levelUpList = {};
    static void Fields(auto& self, auto&& field) {
        field("xpBase", self.xpBase);
        field("xpVictory", self.xpVictory);
        field("completion", self.completion);
        field("xpTableTotal", self.xpTableTotal);
        field("userLevel", self.userLevel);
        field("deltaXp", self.deltaXp);
        field("tableBet", self.tableBet);
        field("levelUpList", self.levelUpList);
    }
};

struct TableEndPlayerDTO {
    static constexpr std::string_view type = "common.TableEndPlayerDTO";
    Int playerIndex = 0;
    Int chipsWon = 0;
    Int rank = 0;
    bool playedByBot = false;
    static void Fields(auto& self, auto&& field) {
        field("playerIndex", self.playerIndex);
        field("chipsWon", self.chipsWon);
        field("rank", self.rank);
        field("playedByBot", self.playedByBot);
    }
};

struct TableEndDTO {
    static constexpr std::string_view type = "common.TableEndDTO";
    bool canceled = false;
    // Empty if the field is missing or null, so it has to be tested before use.
    std::optional<LevelProgressDTO> levelProgress = {};
    // Not NEEDED, unlike usersData in TableSetupDTO: a missing list reads as empty and throws
    // nothing.
    std::vector<TableEndPlayerDTO> tableEndPlayerList = {};
    bool restartVoteConducted = false;
    static void Fields(auto& self, auto&& field) {
        field("canceled", self.canceled);
        field("levelProgress", self.levelProgress);
        field("tableEndPlayerList", self.tableEndPlayerList);
        field("restartVoteConducted", self.restartVoteConducted);
    }
};

// The values 0, 1 and 2 are what voteResultIndex carries, so their order is part of the format.
enum class VoteResultType { NONE, AGREE, REJECT };

struct VoteRestartDTO {
    static constexpr std::string_view type = "common.VoteRestartDTO";
    Int roundsLimit = 0;
    Int numberOfYesVotes = 0;
    Int numberOfRequiredVotes = 0;
    // An Int because ReadField has no branch for enums. The number is not checked on reading, so
    // it has to be compared with the range 0 to 2 before a cast.
    Int voteResultIndex = 0; // VoteResultType
    static void Fields(auto& self, auto&& field) {
        field("roundsLimit", self.roundsLimit);
        field("numberOfYesVotes", self.numberOfYesVotes);
        field("numberOfRequiredVotes", self.numberOfRequiredVotes);
        field("voteResultIndex", self.voteResultIndex);
    }
};

} // namespace pino
