/*
 * Opens the areas of the competition screen, keeps the desktop page in step with the chosen area,
 * and fills the league tile. The chosen area lives in ScreenModel: commands write it, and the
 * desktop mediator reads it when it registers, when its view is shown and when the screen changes.
 * The league tile asks for the rating by event and draws it when the answer comes back as another
 * event.
 */
#include "tournaments/competition/CompetitionScreen.h"

#include "connection/user/KavrinUser.h"
#include "core/assets/Library.h"
#include "core/config/AppConfig.h"
#include "events/AppEvent.h"
#include "events/CompetitionEvent.h"
#include "tournaments/leagues/LeagueView.h"
#include "ui/Labels.h"
#include "ui/OnClick.h"
#include "ui/pickers/Pager.h"
#include "ui/players/ShowPlayer.h"

namespace pino {

void OpenCompetitionCommand::Open(CompetitionSubScreen area, TemplateId popup) {
    if (config->IsMobileFlow())
        Library::Instantiate(popup, *world);
    else // by way of the tiles: who is in this area already comes to its beginning
        dispatcher->Dispatch(ScreenEvent::SCREEN_REQUEST, AppScreen::COMPETITION);
    // Set after the screen request, so that this area has the last word over whatever the request
    // sets.
    screens->SetCompetitionScreen(area);
}

// --- Desktops

void CompetitionDesktopScreenView::OnInstantiate() { pager = &Object().Require<Pager>(); }

void CompetitionDesktopScreenView::SetSubScreen(CompetitionSubScreen screen) {
    // NONE leaves the remembered area untouched, because the exchange is not reached. The same
    // area twice does not move the pager.
    if (screen == CompetitionSubScreen::NONE || std::exchange(subScreen, screen) == screen) return;
    // The enum's value is the page index, so the order of the pages must match the enum.
    pager->SetPage(int(screen));
}

void CompetitionDesktopScreenMediator::UpdateListeners(bool toAdd) {
    dispatcher->UpdateListener(toAdd, ScreenEvent::SCREEN_CHANGED, this, &CompetitionDesktopScreenMediator::Follow);
    view->onShown.UpdateListener(toAdd, this, &CompetitionDesktopScreenMediator::Show);
}

// Whoever goes to another screen sees the area that he leaves slide away, not the tiles in its place.
void CompetitionDesktopScreenMediator::Follow() {
    if (screens->Screen() == AppScreen::COMPETITION) Show();
}

// --- The tiles

void CompetitionLeagueView::OnInstantiate() {
    OnClick(*this, "Button_League", onLeague);
}

void CompetitionLeagueMediator::OnRegister() {
    AskForRating();
    ShowPlayer(RequireChild(Object(), "FullImage"), user->Info());
}

void CompetitionLeagueMediator::UpdateListeners(bool toAdd) {
    view->onLeague.UpdateListener(toAdd, this, &CompetitionLeagueMediator::OnLeague);
    dispatcher->UpdateListener(toAdd, CompetitionEvent::ELO_SCORE_UPDATED, this, &CompetitionLeagueMediator::OnRating);
    // Asking again after a change of language makes the answer redraw the rating through OnRating.
    dispatcher->UpdateListener(toAdd, AppEvent::LANGUAGE_CHANGED, this, &CompetitionLeagueMediator::AskForRating);
}

void CompetitionLeagueMediator::OnLeague() { dispatcher->Dispatch(CompetitionEvent::LEAGUE); }

void CompetitionLeagueMediator::AskForRating() { dispatcher->Dispatch(CompetitionEvent::ELO_SCORE_REQUESTED); }

void CompetitionLeagueMediator::OnRating(const LeagueEloScoreData& rating) { ShowRating(Object(), rating, 0); }

} // namespace pino
