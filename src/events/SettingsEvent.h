#pragma once

namespace pino {

// The CHANGE_ members are requests of the views, the others tell of a change. For all contexts.
enum class SettingsEvent {
    CHANGE_CHAT,                    // ChatSetting
    CHANGE_SOUND,                   // SoundSetting
    CHANGE_QUALITY,                 // QualitySetting
    CHANGE_SORT,                    // bool: colours take turns
    CHANGE_VIEW_MODE,               // int
    CHANGE_ACCEPT_TERMS,            // bool
    CHANGE_USE_HOST_SKIN,           // bool
    CHANGE_QUICK_PLAY_PLAYERS,      // int
    CHANGE_QUICK_PLAY_MAX_BET,      // int
    CHANGE_QUICK_PLAY_CUSTOM_RULES, // bool
    DECK_CHANGED,
    SORTING_CHANGED,
    SOUND_CHANGED,
    QUALITY_CHANGED,
    VIEW_MODE_CHANGED,
    USE_HOST_SKIN_CHANGED,
    ACCEPT_TERMS_CHANGED,
    MINISLOTS_BET_CHANGED,
    CHATSTATUS_CHANGED,
    TUTORIAL_SEEN_CHANGED,
    QUICK_PLAY_CHANGED,
    QUICK_PLAY_INFO,
    QUICK_PLAY_HELP,
    UPDATE // a popup with settings closes
};

} // namespace pino
