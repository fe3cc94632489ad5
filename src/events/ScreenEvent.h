#pragma once

namespace pino {

// The pages of the lobby, from the left, and what replaces the lobby as a whole.
enum class AppScreen { NONE = -1, SHOP, COMPETITION, MENU, FRIEND, SLOTMACHINE, GAME, LOGIN, TUTORIAL, TOURNAMENT };

constexpr bool IsLobbyScreen(AppScreen screen) {
    return screen >= AppScreen::SHOP && screen <= AppScreen::SLOTMACHINE;
}

// The page inside COMPETITION.
enum class CompetitionSubScreen { MENU, CLAN, TOURNAMENT, LEAGUE, NONE = 100 };

enum class Direction { LEFT, RIGHT, UP, DOWN };

enum class ScreenEvent {
    SCREEN_CHANGED,    // ScreenModel has a new screen
    SCREEN_REQUEST,    // AppScreen: the way to go to another screen
    SCREEN_SET,        // the lobby shows it
    SCREEN_TRANSITION, // the lobby is on its way to it
    SCREEN_READY,      // after each login: the first screen is there. Again when the player comes to the lobby later
    SCREEN_LEFT_RIGHT // Direction: to the lobby's next page
};

} // namespace pino
