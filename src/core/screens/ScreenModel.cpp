/*
 * Keeps which screen is shown and announces changes by SCREEN_CHANGED.
 */
#include "core/screens/ScreenModel.h"

namespace pino {

void ScreenModel::SetScreen(AppScreen newScreen) {
    previousScreen = screen;
    screen = newScreen;
    // Comes after the new screen is stored, since a changed sub-screen dispatches too: leaving a
    // tournament can tell SCREEN_CHANGED twice.
    if (newScreen != AppScreen::COMPETITION && newScreen != AppScreen::TOURNAMENT)
        SetCompetitionScreen(CompetitionSubScreen::MENU);
    if (IsLobbyScreen(newScreen)) lastLobbyScreen = newScreen;
    dispatcher->Dispatch(ScreenEvent::SCREEN_CHANGED);
}

void ScreenModel::SetCompetitionScreen(CompetitionSubScreen newScreen) {
    if (competitionScreen == newScreen) return;
    competitionScreen = newScreen;
    dispatcher->Dispatch(ScreenEvent::SCREEN_CHANGED);
}

} // namespace pino
