/*
 * Runs the dialog after a game in two pages. Init sorts the players, fills in the texts and starts
 * one routine for the rows and one for the medal; the first Continue turns to the experience page,
 * the second goes to the mediator, which closes the dialog and leads to the lobby or on to the
 * next game. What has been shown is kept in fields and not in the routines, so that OnShown can
 * make up for whatever was cut off.
 */
#include "table/phases/GameEndPopup.h"

#include <fmt/format.h>
#include <set>

#include "core/assets/Library.h"
#include "core/popups/GoldenButtonKey.h"
#include "core/popups/TimeShown.h"
#include "core/sound/SoundService.h"
#include "core/views/PopupContainer.h"
#include "profile/levels/LevelBarView.h"
#include "profile/levels/Leveling.h"
#include "protocol/ServerCommandTypes.h"
#include "runtime/draw/Particles.h"
#include "runtime/draw/Shape.h"
#include "runtime/layout/LayoutElement.h"
#include "runtime/motion/Tweens.h"
#include "runtime/templates/Theme.h"
#include "table/phases/PlayerResultView.h"
#include "ui/KavrinButton.h"
#include "ui/Labels.h"

namespace pino {

namespace {

// As many teams as players means that everybody played for himself, and the place is named. Four
// players in two teams give 2 against 4, so the text speaks of a team that won or lost. A canceled
// game is neither, and is asked about first.
const char* HeadlineOf(const GameResult& result) {
    if (result.isCanceled) return "game/popups/game_end/canceled";
    std::set<int> teams;
    for (const CardPlayerPtr& player : result.players) teams.insert(player->team);
    if (teams.size() == result.players.size()) return "game/popups/game_end/place";
    return result.place == 1 ? "game/popups/game_end/team_won" : "game/popups/game_end/team_lost";
}

} // namespace

void GameEndPopupView::OnInstantiate() {
    TablePopupView::OnInstantiate();
    SetStretchedPopupParent(Object(), PopupContainer::GAME);
    Object().AddComponent<GoldenButtonKey>(); // the table's other dialogs ask about the cards
    // The buttons only pass the press on to a signal: that of the first page is answered in the
    // view itself, that of the second by the mediator.
    const auto connect = [&](const char* page, Signal<>& signal) {
        RequireChild(RequireChild(Object(), page), "Button_Continue")
            .Require<Button>()
            .onClick.AddListener(&signal, &Signal<>::Dispatch);
    };
    for (const char* page : {"Congratulations_Content", "Container_Exp"})
        RequireChild(RequireChild(Object(), page), "Button_Share").Require<KavrinButton>().onLinkClick.AddListener(this, &GameEndPopupView::Share);
    connect("Congratulations_Content", onFirstContinue);
    connect("Container_Exp", onContinue);
    onFirstContinue.AddListener(this, &GameEndPopupView::OnSecondPage);
    RequireChild(Object(), "Container_Exp").SetActive(false);
}

void GameEndPopupView::Init(const GameResult& newResult, const Leveling& aLeveling) {
    result = newResult;
    leveling = &aLeveling;
    // AddRow takes the players in this order. Stable, so that those of equal rank stay as they
    // came.
    std::ranges::stable_sort(result.players, {}, [](const CardPlayerPtr& player) { return player->rank; });
    // One entry other than 0 makes it a game for chips in each row, also for a player who has won
    // or lost none.
    isChipsGame = std::ranges::any_of(result.chips, [](const auto& entry) { return entry.second != 0; });

    // The place becomes part of a text key below, which has to stay within congrats1 to congrats4.
    const int place = std::clamp(result.place, 1, 4);
    SetLabelTerm(Object(), "Text_Popup_Headline", HeadlineOf(result), TextValues{place});
    SetLabelTerm(Object(), "Congratulations_Subline", fmt::format("game/popups/game_end/congrats{}", place));
    ShowMedal(place);
    if (!leveling->Progress().empty()) {
        const LevelProgress& progress = leveling->Progress().back();
        const Culture& culture = GetWorld().System<Localisation>().GetCulture();
        // Completion counts tenths of a percent: 855 is written with one decimal as 85.5, while
        // 850 needs none and 1000 is the full 100.
        const std::string share = culture.Number(progress.completion / 10.0, progress.completion % 10 ? 1 : 0);
        SetLabelTerm(Object(), "Sub_Header_Label", "game/popups/game_end/experience", {progress.tableBet, share + "%"});
        RequireChild(Object(), "Sub_Header_Label").SetActive(progress.tableBet > 0 || progress.completion != 1000); // 100% explains nothing
    }
    PlaySound();
    constexpr float row = 44, gap = 6; // they come one by one, into room for all
    // There is no gap after the last row: four players need 4 * 50 - 6 = 194.
    RequireChild(Object(), "Container_Players").Require<LayoutElement>().SetPreferredHeight(float(result.players.size()) * (row + gap) - gap);
    StartRoutine(ShowRows());
    StartRoutine(ShowPlace());
}

// Another popup may have covered it, which ends what was still to come.
void GameEndPopupView::OnShown() {
    // Only Init sets it; before that there are no rows, no medal and no experience to make up for.
    if (!leveling) return;
    while (rows < result.players.size()) AddRow();
    RevealPlace();
    // It begins again with the first number, since the flag is cleared only at the routine's end.
    if (owesExperience) StartRoutine(ShowExperience());
}

// At a table of four, each place after the first gets COPPER. With three players the second gets
// SILVER and the third COPPER; LOSS remains for places beyond the third at tables of another size.
GameEndPopupView::WinSoundType GameEndPopupView::WinSound(int place, int players) {
    if (place <= 1) return WinSoundType::GOLD;
    if (players == 4) return WinSoundType::COPPER; // two places are shared
    return place == 2 ? WinSoundType::SILVER : place == 3 ? WinSoundType::COPPER : WinSoundType::LOSS;
}

void GameEndPopupView::PlaySound() {
    // In the order of WinSoundType, whose value is the index: a new type needs its sound at the
    // same position.
    static constexpr Sounds sounds[] = {Sounds::WON, Sounds::FEEDBACK_SILVER, Sounds::FEEDBACK_COPPER, Sounds::LOST};
    const auto kind = WinSound(result.place, static_cast<int>(result.players.size()));
    GetWorld().System<SoundService>().Play(sounds[static_cast<int>(kind)]);
}

// --- First page

Routine GameEndPopupView::ShowRows() {
    // OnShown moves the same counter on. If it has added the rest meanwhile, the loop ends here
    // and no row comes twice.
    while (rows < result.players.size()) {
        AddRow();
        co_await Seconds(0.3);
    }
}

// There must be a player left, which both callers check first. A seat without an entry in the
// chips counts as 0.
void GameEndPopupView::AddRow() {
    const CardPlayer& player = *result.players[rows++];
    const auto chips = result.chips.find(player.seat);
    Library::Make<PlayerResultView>(TemplateId::PLAYER_RESULT_SCORE, RequireChild(Object(), "Container_Players"))
        .Init(player, chips == result.chips.end() ? 0 : chips->second, isChipsGame);
}

Routine GameEndPopupView::ShowPlace() {
    // Rows come 0.3 seconds apart, so those of four players are there after about one second, well
    // before the medal.
    co_await Seconds(2);
    RevealPlace();
}

// Of gold, silver or copper; only the first one shines.
void GameEndPopupView::ShowMedal(int place) {
    const auto& theme = GetWorld().System<Theme>();
    metal = theme.GetColor(place == 1 ? "gold" : place == 2 ? "silver" : "copper");
    SceneObject& medal = RequireChild(Object(), "Place_Medal");
    auto& shape = medal.Require<Shape>();
    shape.SetColor(metal);
    shape.SetBottomColor(Lerp(metal, theme.GetColor("shade"), 0.12f));
    if (place > 1) shape.SetShadowSize(0);
    // Nothing is seen of it at scale 0; RevealPlace lets it grow to 1.
    medal.SetScale({0, 0, 1});
    SetLabelText(medal, "Text_Place", std::to_string(place));
}

// Called by the routine and by OnShown, whichever is first. The flag lets the medal and its sparks
// come only once.
void GameEndPopupView::RevealPlace() {
    if (std::exchange(isPlaceShown, true)) return;
    Tweens(RequireChild(Object(), "Place_Medal")).Scale(1, 0.4).With(Ease::OUT_BACK);
    const int stars = result.place == 1 ? 80 : result.place == 2 ? 35 : 18;
    auto& burst = RequireChild(Object(), "Burst_Stars").Require<Particles>();
    burst.SetStartColor(metal);
    burst.Burst(stars);
}

// Both pages' buttons end here and share one block: after a press at second 100, one at 103 does
// nothing and one at 105 shares again.
void GameEndPopupView::Share() {
    constexpr double blockingTime = 5;
    const double now = GetWorld().GetClock().RealTime();
    if (now < sharedUntil) return;
    sharedUntil = now + blockingTime;
    onShare.Dispatch();
}

// --- Second page

void GameEndPopupView::OnSecondPage() {
    RequireChild(Object(), "Congratulations_Content").SetActive(false);
    SceneObject& page = RequireChild(Object(), "Container_Exp");
    page.SetActive(true);
    // The rows already made move over to this page instead of being built a second time.
    RequireChild(Object(), "Container_Players").SetParent(&RequireChild(page, "Place_Players"));
    // Set before the routine starts: if the page is covered at any point from here on, OnShown
    // knows that it has to show the experience again.
    owesExperience = true;
    StartRoutine(ShowExperience());
    TimeShown::Of(Object()).Restart();
}

Routine GameEndPopupView::ShowExperience() {
    if (!leveling->Progress().empty()) {
        // A copy, because the routine sleeps for seconds below, and a reference into the list
        // might not outlive a change to it.
        const LevelProgress progress = leveling->Progress().back();
        co_await Seconds(0.25);
        CountUp(RequireChild(Object(), "Text_Table"), progress.xpBase, true);
        co_await Seconds(1);
        CountUp(RequireChild(Object(), "Text_Placing"), progress.xpVictory, true);
        co_await Seconds(1);
        co_await Object().GetInChildren<LevelBarView>()->AnimateProgress();
    }
    // Reached also without any progress to show, so the rows become clickable in either case, but
    // not before the numbers have been counted up.
    owesExperience = false;
    for (PlayerResultView* row : Object().GetAllInChildren<PlayerResultView>()) row->SetClickable(true);
}

// ---

void GameEndPopupMediator::UpdateListeners(bool toAdd) {
    TablePopupMediator::UpdateListeners(toAdd);
    view->onClose.UpdateListener(toAdd, this, &GameEndPopupMediator::OnClose);
    view->onContinue.UpdateListener(toAdd, this, &GameEndPopupMediator::OnContinue);
    view->onShare.UpdateListener(toAdd, this, &GameEndPopupMediator::OnShare);
    // The next round closes the dialog even if the user has pressed nothing.
    dispatcher->UpdateListener(toAdd, ServerCommandTypes::ROUND_START, this, &GameEndPopupMediator::End);
}

void GameEndPopupMediator::OnContinue() {
    End();
    // Where the others have agreed to another game meanwhile, it is his, too: leaving would cost him stake and standing.
    dispatcher->Dispatch(table->gameEnd ? GameEvent::BACK_TO_LOBBY : GameEvent::BACK_TO_GAME);
}

} // namespace pino
