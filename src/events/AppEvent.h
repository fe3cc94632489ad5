#pragma once
#include <string>

namespace pino {

// What concerns the whole client. The payload stands beside each.
enum class AppEvent {
    LOAD_SCENE,   // Scenes
    UNLOAD_SCENE, // Scenes
    USER_CHANGED,
    CHAMPIONS_LOADED,
    RESTART, // logs in again by itself
    NEW_DAY, // the player comes back on another one than he left
    RESTARTED_AUTO_LOGIN,    // LoginEventData
    RESTARTED,               // bool: whether to log in without asking
    RESTARTED_AUTO_LOGIN_FB,
    LANGUAGE_SELECTION,
    LANGUAGE_SELECTED, // std::string: its code
    LANGUAGE_CHANGED,
    DECK_SELECTED,
    LOAD_GENERIC,        // std::shared_ptr<IProgress>, or none
    INTERACTION_BLOCKED, // bool
    GENERIC_ERROR,       // AppErrorType
    RETRY_START,
    EMAIL_INVALID,
    MESSAGE_TOO_SHORT,
    CONTACT_SUPPORT_SUCCESS,
    BACK_BUTTON, // the device's back key, or Escape
    RETURN_BUTTON,
    LOGO_BUTTON,
    ENTERED_LOBBY,
    ENTERED_GAME,
    ENTERED_TUTORIAL,
    ENTERED_SLOTS,
    ENTERED_TOURNAMENT,
    LEFT_TUTORIAL,
    RESTART_TUTORIAL,
    CONSOLE_COMMAND, // ConsoleCommand
    PREMIUM_TOUR, // PremiumTourData
    FULL_SCREEN, // was switched on or off
    FOCUS,
    LOST_FOCUS,
    USER_REPORT, // ReportData
    DEEP_LINK, // std::string
    PERFORMANCE_SAMPLE,
    TRACK_LOADING_TIME,
    GOOGLE_PLAY_REVIEW,
    SWITCH_GAME,
    GAME_SELECTION, // the choice of the game's variant opens
    GAME_SELECTED,  // ... and closes
    IOS_REVIEW,
    APP_BACKGROUND,
    APP_FOREGROUND,
    REQUEST_FAILED // EnumValue: the event whose command has asked the backend, whatever the player was told
};

struct ReportData {
    std::string category, summary, description;
};

} // namespace pino
