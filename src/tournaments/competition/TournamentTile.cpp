/*
 * Draws the tile of the user's next tournament and offers the way in while it is open. The view
 * reads TournamentModel directly and redraws everything in Refresh, which runs each second while
 * its routine lives and at once on new data or another language. ShowStatus then picks the line
 * and headline for the tournament's state. The mediator hands the model over, tells the view
 * whether the tiles are on screen, requests tournaments when none is known, and turns clicks into
 * events.
 */
#include "tournaments/competition/TournamentTile.h"

#include "core/screens/ScreenModel.h"
#include "core/text/Icons.h"
#include "core/text/Times.h"
#include "events/CompetitionEvent.h"
#include "events/TournamentEvent.h"
#include "game/table/GameConfig.h"
#include "runtime/World.h"
#include "runtime/motion/Tweens.h"
#include "runtime/templates/Theme.h"
#include "runtime/text/Text.h"
#include "ui/Labels.h"
#include "ui/OnClick.h"

namespace pino {

using enum TournamentPreviewStatus;

void CompetitionTournamentView::OnInstantiate() {
    OnClick(*this, "Button_Tournaments", onTournaments);
    OnClick(*this, "Button_Enter", [this] {
        // The tournament is looked up at the click, not remembered from the last drawing. Before
        // Init, or with no tournament left, the click does nothing.
        if (const auto next = model ? model->GetNextPreviewTournament() : nullptr) onEnterTournament.Dispatch(next->id);
    });
}

void CompetitionTournamentView::Init(const TournamentModel& aModel, bool isActive) {
    RequireChild(Object(), "Container_Main").SetActive(isActive);
    RequireChild(Object(), "Container_Main_Temp").SetActive(!isActive);
    RequireChild(Object(), "Button_Tournaments").Require<Button>().SetInteractable(isActive);
    // Must be set before Refresh, which returns at once without a model.
    model = &aModel;
    Refresh();
}

Routine CompetitionTournamentView::Tick() {
    // Has no end of its own. It may start before Init, as Refresh then does nothing.
    for (;; co_await Seconds(1)) Refresh();
}

void CompetitionTournamentView::Refresh() {
    if (!model) return;
    const auto next = model->GetNextPreviewTournament();
    // The exchange stands last, so a tournament counts as noticed only once the tile is really
    // seen. The mark is kept in the tournament, so later redraws do not repeat the motion.
    if (next && isSeen && !std::exchange(next->noticed, true)) {
        // Jumps to 104 percent and shrinks back to full size within 0.6 seconds.
        Object().SetScale({1.04f, 1.04f, 1});
        Tweens(Object()).Scale(1, 0.6).With(Ease::OUT_CUBIC);
    }
    const Clock::WallTime now = GetWorld().GetClock().Now();
    // The entry needs a registration, a start no further away than LOBBY_OPEN, and a status other
    // than CLOSED. A tournament that has begun has a negative time to start and still passes the
    // second test.
    const bool canEnter = next && next->iAmRegistered && next->TimeToStart(now) <= tournament_times::LOBBY_OPEN &&
                          next->Status(now) != CLOSED;
    RequireChild(Object(), "Container_Enter").SetActive(canEnter);
    RequireChild(Object(), "Container_Win").SetActive(!canEnter);
    RequireChild(Object(), "Text_Info").SetActive(!next);
    for (const char* name : {"Text_Win", "Text_Win_Value", "Text_Begin"}) RequireChild(Object(), name).SetActive(next != nullptr);
    // Without a tournament only the general headline remains. The lines below read from it, so
    // they must not be reached.
    if (!next) return SetLabelTerm(Object(), "Text_Headline", "lang/tournaments/headline");
    const bool isFixed = next->Jackpot() == next->bonus; // without a fee
    SetLabelTerm(Object(), "Text_Win", isFixed ? "lang/lobby/table/pot" : "lang/tournaments/tournaments_main/up_to");
    SetLabelText(RequireChild(Object(), "Text_Win_Value"), Markup(GetWorld().System<Localisation>().GetCulture().Number(next->Jackpot()) + " ") + Icon(TextIcon::CHIP));
    ShowStatus(*next);
}

void CompetitionTournamentView::ShowStatus(const TournamentData& tournament) {
    const Clock::WallTime now = GetWorld().GetClock().Now();
    const TournamentPreviewStatus status = tournament.Status(now);
    // CurrentMatch counts from 0, the player from 1: index 0 is shown as match 1.
    const int match = tournament.CurrentMatch(now) + 1;
    const std::string begin = "lang/tournaments/preview_state/";
    const auto show = [&](const std::string& term, const TextValues& values, const char* headline) {
        SetLabelTerm(Object(), "Text_Begin", begin + term, values);
        SetLabelTerm(Object(), "Text_Headline", headline);
    };
    const char* const current = "lang/tournaments/current_tournament";
    switch (status) {
        case START:
            show("tournament_starts", {}, "lang/tournaments/your_next_tournament");
            break;
        case NEXT_MATCH_NOW:
            show("match", {match}, current);
            break;
        case MATCH_RUNNING:
            // Shows what is left of the match: with a duration of 900 and 240 gone by, 660 are
            // written out in minutes.
            show("match_running",
                 {match, WriteSpan(tournament.MatchDuration() - tournament.MatchStartedSince(now), SpanFormat::TOTAL_MINUTES)}, current);
            break;
        case RESULTS:
            show("tournament_results", {}, current);
            break;
        default:
            // Every status not named above gets the countdown to the start. SOON differs only in
            // its headline, which calls the tournament the user's own.
            show("event_in", {WriteSpan(tournament.TimeToStart(now), SpanFormat::HOURS)},
                 status == SOON ? "lang/tournaments/your_next_tournament" : "lang/tournaments/next_tournament");
    }
    const bool isNow = status == START || status == NEXT_MATCH_NOW;
    RequireChild(Object(), "Text_Begin").Require<Text>().SetTint(GetWorld().System<Theme>().GetColor(isNow ? "accent" : "text"));
}

void CompetitionTournamentMediator::OnRegister() {
    // Runs before Init, so that the view already knows whether it is seen when Init draws it for
    // the first time.
    CheckScreen();
    view->Init(*model, config->tournamentsActive);
}

void CompetitionTournamentMediator::UpdateListeners(bool toAdd) {
    for (const EnumValue news : {EnumValue(TournamentEvent::RECEIVED_UPCOMING), EnumValue(TournamentEvent::DATA_UPDATE)})
        dispatcher->UpdateListener(toAdd, news, view, &CompetitionTournamentView::Refresh);
    view->GetWorld().System<Localisation>().onLanguageChanged.UpdateListener(toAdd, view, &CompetitionTournamentView::Refresh);
    dispatcher->UpdateListener(toAdd, ScreenEvent::SCREEN_CHANGED, this, &CompetitionTournamentMediator::CheckScreen);
    view->onTournaments.UpdateListener(toAdd, this, &CompetitionTournamentMediator::OnTournaments);
    view->onEnterTournament.UpdateListener(toAdd, this, &CompetitionTournamentMediator::OnEnter);
}

void CompetitionTournamentMediator::CheckScreen() {
    const bool isSeen = screens->Screen() == AppScreen::COMPETITION && screens->CompetitionScreen() == CompetitionSubScreen::MENU;
    view->SetIsSeen(isSeen);
    // Asks only while no tournament is known, and again at each screen change that finds the tiles
    // still empty. The RECEIVED_UPCOMING event then redraws the view.
    if (isSeen && !model->GetNextPreviewTournament()) dispatcher->Dispatch(TournamentEvent::REQUEST_UPCOMING);
}

void CompetitionTournamentMediator::OnTournaments() { dispatcher->Dispatch(CompetitionEvent::TOURNAMENTS); }
void CompetitionTournamentMediator::OnEnter(int id) { dispatcher->Dispatch(TournamentEvent::ENTER, id); }

} // namespace pino
