#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "protocol/Value.h"

namespace pino {

// The numbers travel.
enum class LevelItemType { UNKNOWN, TABLE, CARD_BACK, AVATAR_SHAPE, AVATAR_FRAME, ALL };

// Something that a level unlocks: a table, the back of the cards, a frame for the avatar.
struct LevelItem {
    static constexpr int unknownLevel = -1;

    std::string id; // "tbl_2", "cb_1", "avts_0", "avtf_3_1"
    LevelItemType type = LevelItemType::UNKNOWN;
    int level = unknownLevel; // that unlocks it
    bool isSecret = false;    // has no name before
    // Kept by Leveling.
    bool isUnlocked = false, isNew = false, isSelected = false;

    static LevelItem Read(const TypedArray& array);
    std::string NameTerm() const { return "lang/items/" + id; }
    int Number() const; // among its kind: 33 for "cb_33"
};

// A frame decides the shape of the picture in it: "avtf_3_1" is for "avts_3". Without a frame it is round.
std::string ShapeOf(std::string_view frameId);
// "You have unlocked ..."; "" for what is not told.
std::string_view UnlockTerm(LevelItemType type);

// One level gained at a table.
struct LevelUp {
    int level = 0;
    int xpNext = 0; // completes the new level
    int chipsReward = 0;
    std::vector<LevelItem> unlockedItems;
};

// The experience that one table has brought, beside what the user had before.
struct LevelProgress {
    int xpBase = 0, xpVictory = 0;
    int completion = 0; // multiplies
    int xpTableTotal = 0;
    int userLevel = 0, currentXp = 0; // after the table
    int tableBet = 0;
    std::vector<LevelUp> levelUps;
    int previousLevel = 0, previousXp = 0, previousEndXp = 0;

    // Without what was before: Leveling::AddProgress knows.
    static LevelProgress Read(const TypedArray& array);
};

} // namespace pino
