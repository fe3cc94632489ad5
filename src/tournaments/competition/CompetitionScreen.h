/*
 * Declares the commands that choose an area of the competition screen and the views and mediators
 * that show it. The commands write the area to ScreenModel, from which the desktop mediator passes
 * it to its view. Views only raise signals and change what is seen, while mediators connect them
 * to events and models.
 */
#pragma once
#include "core/assets/AssetIds.h"
#include "core/screens/ScreenModel.h"
#include "wiring/BaseMediator.h"
#include "wiring/BaseView.h"
#include "wiring/Command.h"

namespace pino {

class AppConfig;
class KavrinUser;
class Pager;
class World;

// Back to the tiles.
class CompetitionScreenCommand : public Command {
    void Execute() override { screens->SetCompetitionScreen(CompetitionSubScreen::MENU); }
    Inject<ScreenModel> screens{this};
};

// Opens one of the areas behind the tiles: on phones as a popup, else as a page of the screen.
class OpenCompetitionCommand : public Command {
protected:
    // Subclasses name the same area twice: as a sub-screen for the model and as the template that
    // is instantiated in the mobile flow.
    void Open(CompetitionSubScreen area, TemplateId popup);

private:
    Inject<AppConfig> config{this};
    Inject<ScreenModel> screens{this};
    Inject<World> world{this};
};

class LeagueScreenCommand : public OpenCompetitionCommand {
    void Execute() override { Open(CompetitionSubScreen::LEAGUE, TemplateId::POPUP_LEAGUE); }
};

class TournamentScreenCommand : public OpenCompetitionCommand {
    void Execute() override { Open(CompetitionSubScreen::TOURNAMENT, TemplateId::POPUP_TOURNAMENT_MAIN); }
};

// On desktops: the tiles, or the area that was opened.
class CompetitionDesktopScreenView : public BaseView {
public:
    Signal<> onShown;
    void OnInstantiate() override;
    // Lets the mediator catch up with an area that was chosen while another screen was the current
    // one, as Follow skips those changes.
    void OnShown() override { onShown.Dispatch(); }
    void SetSubScreen(CompetitionSubScreen screen);

private:
    Pager* pager = nullptr;
    // The area shown last. It begins as MENU, so a first call with MENU does not touch the pager,
    // which must therefore start on that page.
    CompetitionSubScreen subScreen = CompetitionSubScreen::MENU;
};

class CompetitionDesktopScreenMediator : public BaseMediator<CompetitionDesktopScreenView> {
public:
    void OnRegister() override { Show(); }
    void UpdateListeners(bool toAdd) override;

private:
    void Follow();
    // Safe to repeat, as SetSubScreen ignores an area that is already shown.
    void Show() { view->SetSubScreen(screens->CompetitionScreen()); }
    Inject<ScreenModel> screens{this};
};

// --- The tiles

class CompetitionLeagueView : public BaseView {
public:
    Signal<> onLeague;
    void OnInstantiate() override;
};

class CompetitionLeagueMediator : public BaseMediator<CompetitionLeagueView> {
public:
    void OnRegister() override;
    void UpdateListeners(bool toAdd) override;

private:
    void OnLeague();
    void AskForRating();
    void OnRating(const struct LeagueEloScoreData& rating);
    Inject<KavrinUser> user{this};
};

} // namespace pino
