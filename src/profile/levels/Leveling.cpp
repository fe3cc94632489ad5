/*
 * Keeps the user's level, experience, items and selection, and announces most changes as
 * LevelEvents. Results of tables wait in a queue until the lobby has shown them, while their
 * effect on level and experience may be applied earlier. Level and selection both decide the flags
 * of the items, so the items are marked again when either changes through SetLevel or SelectItem.
 * A login overrides what was computed here, and a logout clears the model but keeps the queue for
 * the same user.
 */
#include "profile/levels/Leveling.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "connection/user/KavrinUser.h"
#include "events/LevelEvent.h"
#include "runtime/draw/Sprites.h"
#include "wiring/EventDispatcher.h"

namespace pino {

void Leveling::SetLevel(int newLevel, int newEndXp) {
    // The level is also written into the user's own player info, so the two stay equal.
    level = user->Info()->level = newLevel;
    endXp = newEndXp;
    for (LevelItem& item : items) Mark(item);
}

// --- Experience

void Leveling::Reach(const LevelUp& levelUp) {
    // The level never falls here: if ApplyProgress has already gone to 5, showing level 4 later
    // changes nothing.
    if (levelUp.level > level) SetLevel(levelUp.level, levelUp.xpNext);
}

void Leveling::AddProgress(LevelProgress progress) {
    // Must come before the three values below are noted. If the queued table went from 40 to 70
    // experience, the new one has to count from 70.
    ApplyProgress(); // he may have been called to this table before the lobby showed the last one's
    progress.previousLevel = level;
    progress.previousXp = currentXp;
    progress.previousEndXp = endXp;
    progressQueue.push_back(std::move(progress));
}

const LevelUp* Leveling::NextLevelUp() const {
    // Skips tables that brought experience but no level. The pointer goes into the queue and is
    // good only until the queue changes.
    const auto next = std::ranges::find_if(progressQueue, [](const LevelProgress& progress) { return !progress.levelUps.empty(); });
    return next == progressQueue.end() ? nullptr : &next->levelUps.front();
}

std::optional<LevelUp> Leveling::TakeLevelUp() {
    // Tables without a level-up are dropped on the way. One with level-ups stays at the front
    // until a later call finds its list empty: with two of them, the first call returns one, the
    // second the other, and the third drops the table and goes on.
    for (; !progressQueue.empty(); progressQueue.erase(progressQueue.begin())) {
        LevelProgress& oldest = progressQueue.front();
        currentXp = oldest.currentXp;
        if (oldest.levelUps.empty()) continue;
        LevelUp levelUp = std::move(oldest.levelUps.front());
        oldest.levelUps.erase(oldest.levelUps.begin());
        Reach(levelUp);
        return levelUp;
    }
    return {};
}

void Leveling::ApplyProgress() {
    if (progressQueue.empty()) return;
    // Only the newest table matters, since AddProgress has applied each earlier one before
    // queueing the next. Nothing is removed, so the lobby can still show it all.
    const LevelProgress& last = progressQueue.back();
    currentXp = last.currentXp;
    if (!last.levelUps.empty()) Reach(last.levelUps.back());
}

// --- Items

void Leveling::Mark(LevelItem& item) const {
    // An item of level 5 is locked at 4, new at 5, and merely unlocked at 6. The unknown level -1
    // is unlocked at once and never new.
    item.isUnlocked = level >= item.level;
    item.isNew = level == item.level;
    item.isSelected = item.id == selectedTableId || item.id == selectedCardBackId || item.id == selectedFrame;
}

void Leveling::AddLevelItems(const std::vector<LevelItem>& newItems) {
    for (LevelItem item : newItems) {
        // Each item is added before the next is looked up, so duplicates within newItems are
        // dropped too; the first one stays.
        if (item.type == LevelItemType::AVATAR_SHAPE || FindItem(item.id)) continue;
        Mark(item);
        items.push_back(std::move(item));
    }
    // Items of the same level and type keep the order in which they came. Those of unknown level
    // come first.
    std::stable_sort(items.begin(), items.end(), [](const LevelItem& a, const LevelItem& b) {
        return std::pair(a.level, a.type) < std::pair(b.level, b.type);
    });
    dispatcher->Dispatch(LevelEvent::ITEMS_CHANGED);
}

std::vector<LevelItem> Leveling::Items(LevelItemType type) const {
    std::vector<LevelItem> found;
    for (const LevelItem& item : items)
        if (type == LevelItemType::ALL || item.type == type) found.push_back(item);
    return found;
}

// The pointer goes into items: AddLevelItems and Reset make it invalid.
const LevelItem* Leveling::FindItem(std::string_view id) const {
    const auto found = std::find_if(items.begin(), items.end(), [&](const LevelItem& item) { return item.id == id; });
    return found == items.end() ? nullptr : &*found;
}

std::string& Leveling::Selected(LevelItemType type) {
    switch (type) {
        case LevelItemType::TABLE: return selectedTableId;
        case LevelItemType::CARD_BACK: return selectedCardBackId;
        case LevelItemType::AVATAR_SHAPE: return selectedShape;
        default: return selectedFrame;
    }
}

void Leveling::SelectItem(const LevelItem& item) {
    Selected(item.type) = item.id;
    // All are marked, since the formerly selected item has to lose its flag.
    for (LevelItem& each : items) Mark(each);
    if (item.type == LevelItemType::AVATAR_FRAME) dispatcher->Dispatch(LevelEvent::FRAME_SELECTED, LevelItem(item));
    dispatcher->Dispatch(LevelEvent::ITEM_SELECTED);
}

// --- Pictures

void Leveling::SetItemAtlas(Pictures atlas) {
    itemAtlas = std::move(atlas);
    dispatcher->Dispatch(LevelEvent::ITEM_ATLAS_LOADED);
}

// Gives null for an unknown id, and for every id before the atlas has come.
SpritePtr Leveling::GetThumbNail(std::string_view id) const {
    const auto found = itemAtlas.find(id);
    return found == itemAtlas.end() ? nullptr : world->System<Sprites>().Find(found->second);
}

void Leveling::SetRawAvatar(SpritePtr picture) {
    rawAvatar = std::move(picture);
    dispatcher->Dispatch(LevelEvent::RAW_AVATAR_RECEIVED);
}

// --- From the services

void Leveling::Read(const Json& userSettings) {
    const auto read = [&](const char* name, const char* missing) {
        const Json& value = Member(userSettings, name);
        // A null setting takes the default, so each selection has a value after the welcome.
        return value.is_null() ? std::string(missing) : ToText(value);
    };
    selectedTableId = read("table", "tbl_2");
    selectedCardBackId = read("card_back", "cb_1");
    selectedShape = read("avt_shape", "avts_0");
    selectedFrame = read("avt_frame", noFrame);
}

void Leveling::ReadLogin(const TypedObject& answer) {
    const TypedArray &levels = answer.Get<TypedArray>("level"), &selection = answer.Get<TypedArray>("settings");
    const int newLevel = levels.Get<Short>(0), newXp = levels.Get<Int>(1), newEndXp = levels.Get<Int>(3),
              newMaxLevel = levels.Get<Short>(4);
    // The login tells only table and card back. Shape and frame stay as the welcome has set them.
    const std::string tableId = selection.Get<Utf>(0), cardBackId = selection.Get<Utf>(1);

    // Another player on this device.
    if (std::exchange(progressOwner, user->Uid()) != user->Uid()) {
        // Results, choices and picture belong to the former user. For the same user they survive
        // the login.
        progressQueue.clear();
        unheard.clear();
        rawAvatar = nullptr;
    }
    // TakeLevelUp copies each table's experience into the model, and an older amount would undo
    // the login's.
    for (LevelProgress& progress : progressQueue) progress.currentXp = newXp; // it counts already, and is only to be shown
    currentXp = newXp;
    maxLevel = newMaxLevel;
    selectedTableId = tableId;
    selectedCardBackId = cardBackId;
    // After the selection is stored, because this marks the items by it.
    SetLevel(newLevel, newEndXp);
    // Unless he has chosen another one elsewhere since.
    for (const auto& [type, choice] : std::exchange(unheard, {}))
        if (Selected(type) == choice.former) dispatcher->Dispatch(LevelEvent::SELECT_ITEM, choice.item);
    dispatcher->Dispatch(LevelEvent::LOAD_CARD_BACK);
    dispatcher->Dispatch(LevelEvent::LOAD_TABLE);
}

void Leveling::Reset() {
    items.clear();
    hasAllItems = false;
    selectedTableId = selectedCardBackId = selectedShape = "";
    selectedFrame = noFrame;
    currentXp = maxLevel = 0;
    // Resets the level in the user's info as well. The queue, its owner and the unheard choices
    // are left alone, and ReadLogin decides whose they are.
    SetLevel(0, 0);
}

} // namespace pino
