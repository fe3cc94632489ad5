/*
 * Runs the header and the countdown of the table. The view fits its header to the safe area
 * whenever the screen changes, and a routine rewrites the countdown once a second from a
 * stopwatch, so that the time shown does not depend on how often it ran. The mediator turns events
 * of the server and the table into calls on the view, sends the two buttons back as events, and
 * destroys the object when the table is left.
 */
#include "table/GameUserInterface.h"

#include <fmt/format.h>

#include "core/config/AppConfig.h"
#include "core/popups/TimeShown.h"
#include "core/views/SafeArea.h"
#include "events/AppEvent.h"
#include "events/ServerEvent.h"
#include "events/TableEvents.h"
#include "protocol/ServerCommandTypes.h"
#include "runtime/World.h"
#include "runtime/input/Button.h"
#include "runtime/templates/Theme.h"
#include "runtime/text/Icon.h"
#include "runtime/text/LocalizedText.h"
#include "table/PauseEvents.h"
#include "ui/Labels.h"

namespace pino {

void GameUserInterfaceView::OnInstantiate() {
    options = &RequireChild(Object(), "Button_Options").Require<Button>();
    close = &RequireChild(Object(), "Button_Close").Require<Button>();
    header = &RequireChild(Object(), "Game_Header");
    countdown = &RequireChild(Object(), "Countdown");
    // The rectangle of the template is kept because OnPaddingsChanged starts from it each time;
    // starting from the current one would add the paddings up.
    baseHeader = header->Rectangle();
    // Remaining and SetCountDown use the stopwatch without a check, so neither may run before
    // this.
    stopwatch.emplace(GetWorld().GetClock());

    options->onClick.AddListener(&onOptions, &Signal<>::Dispatch);
    close->onClick.AddListener(&onClose, &Signal<>::Dispatch);
    TimeShown::GiveTimeToRead(close->Object()); // the way out comes where he may just be opening the options
    RequireChild(Object(), "Button_Fullscreen").SetActive(!GetWorld().System<AppConfig>().IsMobileFlow());

    // An interface that already has a parent stays there. Otherwise it moves into the container,
    // if there is one, and fills it at its natural scale.
    SceneObject* container = Object().Parent() ? nullptr : GetWorld().Find("Game_Ui_Container");
    if (container) {
        Object().SetParent(container);
        Object().SetRectangle(RectSettings::Stretched());
        Object().SetScale({1, 1, 1});
    }
}

void GameUserInterfaceView::OnShown() {
    GetWorld().System<Screen>().onResize.AddListener(this, &GameUserInterfaceView::OnPaddingsChanged);
    // The listener is off while the interface is hidden, so a resize in that time has to be caught
    // up with here.
    OnPaddingsChanged();
    // Goes on from what the stopwatch has left, not from the full time: showing the interface
    // again does not prolong the wait.
    StartRoutine(CountDown());
}

void GameUserInterfaceView::OnHidden() {
    GetWorld().System<Screen>().onResize.RemoveListener(this, &GameUserInterfaceView::OnPaddingsChanged);
}

void GameUserInterfaceView::SetButtons(bool isGameEnd) {
    options->Object().SetActive(!isGameEnd);
    close->Object().SetActive(isGameEnd);
}

void GameUserInterfaceView::SetPaused(bool isPaused) {
    auto& icon = RequireChild(options->Object(), "Icon").Require<Icon>();
    icon.SetIcon(isPaused ? "pause" : "cog");
    icon.SetTint(GetWorld().System<Theme>().GetColor(isPaused ? "accent-light" : "text"));
}

void GameUserInterfaceView::OnPaddingsChanged() {
    const Border safe = SafePadding(Object());
    RectSettings rect = baseHeader;
    // Size changes act around the pivot, so the position below makes up for it. With left 40,
    // right 0, top 20 and pivot (0.5, 1) the header gets 40 narrower and 20 higher and moves 20 to
    // the right: its right and top edges stay, the left one moves in by 40, the lower one down by
    // 20.
    rect.sizeDelta = rect.sizeDelta + Vec2{-safe.left - safe.right, safe.top};
    rect.anchoredPosition = rect.anchoredPosition +
                            Vec2{safe.left * (1 - rect.pivot.x) - safe.right * rect.pivot.x, -safe.top * (1 - rect.pivot.y)};
    header->SetRectangle(rect);
}

// --- Countdown

void GameUserInterfaceView::SetCountDown(const TableCountdown& newCountdown) {
    // A match ends no later because somebody goes or comes back.
    if (awaited.isMatchEnd && !newCountdown.isMatchEnd && Remaining() > 0) return;
    awaited = newCountdown;
    SetLabelTerm(Object(), "Countdown", awaited.isMatchEnd ? "lang/game/ui/match_end" : "lang/game/ui/countdown");
    stopwatch->Restart();
    // A countdown begun earlier would otherwise run on beside the new one, and if it were in its
    // last second, hide the label under it.
    StopRoutines();
    StartRoutine(CountDown());
}

double GameUserInterfaceView::Remaining() const { return std::max(awaited.seconds - stopwatch->Elapsed(), 0.0); }

// Tells each second once; the last value, zero, stays for a second.
Routine GameUserInterfaceView::CountDown() {
    // With no time left the label is hidden at once, without showing zero first.
    bool isOver = Remaining() <= 0;
    countdown->SetActive(!isOver);
    while (!isOver) {
        constexpr double late = 0.1; // routines wake up at the next frame
        // If the routine wakes at 3.98 seconds left, 4.08 is cut to 4; without the allowance it
        // would show 3 and skip the 4.
        const int seconds = static_cast<int>(Remaining() + late);
        // Whole hours drop out: 3725 seconds read 02:05.
        countdown->Require<LocalizedText>().SetValue(fmt::format("{:02}:{:02}", seconds / 60 % 60, seconds % 60));
        isOver = seconds == 0;
        // Sleeps until the next full second, so delays do not add up: with 3.98 left and 4 shown
        // it waits 0.98, up to 3.00.
        co_await Seconds(isOver ? 1 : Remaining() - seconds + 1);
    }
    countdown->SetActive(false);
}

// ---

void GameUserInterfaceMediator::OnPauseChanged() { view->SetPaused(table->paused); }

void GameUserInterfaceMediator::UpdateListeners(bool toAdd) {
    using Self = GameUserInterfaceMediator;
    const auto listen = [&](EnumValue event, auto function) { dispatcher->UpdateListener(toAdd, event, this, function); };
    for (const EnumValue event : pauseEvents) listen(event, &Self::OnPauseChanged);
    listen(ServerCommandTypes::GAME_RESULT, &Self::OnGameEnd);
    listen(GameEvent::LEAVE_POSSIBLE, &Self::OnGameEnd);
    listen(GameEvent::BACK_TO_GAME, &Self::OnResultClosed);
    listen(ServerCommandTypes::ROUND_START, &Self::OnGameStart);
    listen(GameEvent::INTERFACE, &Self::OnInterface);
    listen(GameEvent::CLOSE, &Self::OnClosed);
    listen(AppEvent::ENTERED_TOURNAMENT, &Self::OnClosed);
    listen(AppEvent::ENTERED_LOBBY, &Self::OnClosed);
    listen(ServerEvent::RECONNECT, &Self::OnClosed);
    listen(AppEvent::RESTARTED_AUTO_LOGIN, &Self::OnClosed);
    dispatcher->UpdateListener(toAdd, GameEvent::COUNTDOWN, view, &GameUserInterfaceView::SetCountDown);
    view->onOptions.UpdateListener(toAdd, this, &Self::OnOptions);
    view->onClose.UpdateListener(toAdd, this, &Self::OnLeave);
}

void GameUserInterfaceMediator::OnGameEnd() {
    view->SetButtons(true);
    // Being marked as a match end itself, this gets past the check in SetCountDown and replaces
    // even a match end that is still counting.
    view->SetCountDown({.isMatchEnd = true}); // nobody waits any more, for whatever it was
}

// The way out lies where he has just closed the result: a second press would refuse another game for all.
void GameUserInterfaceMediator::OnResultClosed() { TimeShown::Of(RequireChild(Object(), "Button_Close")).Restart(); }

void GameUserInterfaceMediator::OnOptions() { dispatcher->Dispatch(GameEvent::SETTINGS); }
void GameUserInterfaceMediator::OnLeave() { dispatcher->Dispatch(GameEvent::LEAVE); }

} // namespace pino
