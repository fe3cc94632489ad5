#pragma once

namespace pino {

// The player's progress and what it unlocks. The payload stands beside each.
enum class LevelEvent {
    REQUEST_CARD_BACKS,
    REQUEST_AVATARS,
    REQUEST_ALL,
    REQUEST_TABLES,
    ITEMS_CHANGED,
    CHIPS_REWARD, // int
    LOAD_ITEM_ATLAS,
    ITEM_ATLAS_LOADED,
    ITEM_SELECTED,
    FRAME_SELECTED, // LevelItem
    SELECT_ITEM,    // LevelItem
    LOAD_CARD_BACK, // AppScreen, or none
    LOAD_TABLE,
    TABLE_LOADED, // SpritePtr
    RAW_AVATAR_RECEIVED,
    SAVED_AVATAR_SETTINGS, // std::shared_ptr<const Pixels>: the player's new picture, or none: then only the frame is new
    XP_CHANGED,            // level or experience, after the level-ups were shown
    AVATAR_PUBLISHED       // what was saved has arrived
};

} // namespace pino
