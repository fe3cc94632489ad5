/*
 * Turns the server's positional arrays into level items and progress records, and derives numbers,
 * shapes and texts from item ids and types. Reading goes from the outside in: a progress reads its
 * level-ups, and each of these reads its items. What the user had before the table stays at zero
 * here, until Leveling::AddProgress fills it in.
 */
#include "profile/levels/LevelItem.h"

#include <charconv>

namespace pino {

LevelItem LevelItem::Read(const TypedArray& array) {
    // Two layouts arrive: id, level, type, secret, or just id and type. The short one keeps level
    // -1, which Leveling takes as unlocked from the start.
    const bool hasLevel = array.Size() > 2;
    LevelItem item;
    item.id = array.Get<Utf>(0);
    if (hasLevel) item.level = array.Get<Short>(1);
    const Short number = array.Get<Short>(hasLevel ? 2 : 1);
    // Only 1 to 4 are kinds of items. Zero, ALL and numbers beyond it leave UNKNOWN.
    if (number > 0 && number < static_cast<int>(LevelItemType::ALL)) item.type = static_cast<LevelItemType>(number);
    item.isSecret = hasLevel && array.Get<Byte>(3) == 1;
    return item;
}

int LevelItem::Number() const {
    int number = 0;
    // Parsing stops at the first non-digit: "avtf_3_1" gives 3. Without an underscore find() + 1
    // wraps to 0, and an id that begins with a letter leaves 0.
    std::from_chars(id.data() + (id.find('_') + 1), id.data() + id.size(), number);
    return number;
}

std::string ShapeOf(std::string_view frameId) {
    // For "avtf_3_1" start is 5 and end 6, which cuts out "3". Without an underscore start wraps
    // to 0, and the round shape is taken.
    const std::size_t start = frameId.find('_') + 1, end = frameId.find('_', start);
    return start == 0 ? "avts_0" : "avts_" + std::string(frameId.substr(start, end - start));
}

std::string_view UnlockTerm(LevelItemType type) {
    switch (type) {
        case LevelItemType::TABLE:
            return "lang/lobby/levelup/unlocked_table";
        case LevelItemType::CARD_BACK:
            return "lang/lobby/levelup/unlocked_cardback";
        case LevelItemType::AVATAR_FRAME:
            return "lang/lobby/levelup/unlocked_frame";
        default:
            return "";
    }
}

static LevelUp ReadLevelUp(const TypedArray& array) {
    LevelUp up{array.Get<Short>(0), array.Get<Int>(1), array.Get<Int>(2), {}};
    const TypedArray& items = array.Get<TypedArray>(3);
    for (std::size_t i = 0; i < items.Size(); ++i) {
        LevelItem item = LevelItem::Read(items.Get<TypedArray>(i));
        // Shapes come with their frames and have no unlock text, so they are not announced.
        if (item.type != LevelItemType::AVATAR_SHAPE) up.unlockedItems.push_back(std::move(item));
    }
    return up;
}

LevelProgress LevelProgress::Read(const TypedArray& array) {
    LevelProgress progress{.xpBase = array.Get<Int>(0),
                           .xpVictory = array.Get<Int>(1),
                           .completion = array.Get<Short>(2),
                           .xpTableTotal = array.Get<Int>(3),
                           .userLevel = array.Get<Short>(4),
                           .currentXp = array.Get<Int>(5),
                           .tableBet = array.Get<Int>(6),
                           .levelUps = {}};
    // A missing or differently typed list counts as no level gained.
    const Value* levelUps = array.At(7);
    if (const TypedArray* list = levelUps ? levelUps->As<TypedArray>() : nullptr)
        for (std::size_t i = 0; i < list->Size(); ++i)
            progress.levelUps.push_back(ReadLevelUp(list->Get<TypedArray>(i)));
    return progress;
}

} // namespace pino
