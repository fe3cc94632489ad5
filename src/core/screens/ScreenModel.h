#pragma once
#include "events/ScreenEvent.h"
#include "wiring/EventDispatcher.h"
#include "wiring/Inject.h"

namespace pino {

// Which screen is shown. To go to another one dispatch ScreenEvent::SCREEN_REQUEST: setting it here leaves out
// what belongs to leaving and entering.
class ScreenModel : public Injectable {
public:
    AppScreen Screen() const { return screen; }
    // Tells SCREEN_CHANGED, also for the same screen.
    void SetScreen(AppScreen newScreen);
    AppScreen PreviousScreen() const { return previousScreen; }

    CompetitionSubScreen CompetitionScreen() const { return competitionScreen; }
    void SetCompetitionScreen(CompetitionSubScreen newScreen);

    AppScreen lastLobbyScreen = AppScreen::MENU;
    // The lobby sets it when its screens are built; unloading the lobby clears it.
    bool isLobbyReady = false;

private:
    Inject<EventDispatcher> dispatcher{this};
    AppScreen screen = AppScreen::MENU, previousScreen = AppScreen::NONE;
    CompetitionSubScreen competitionScreen = CompetitionSubScreen::NONE;
};

} // namespace pino
