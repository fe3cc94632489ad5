/*
 * Draws the remaining time of a player as a ring that is filled in part and tinted by urgency or
 * pause. A routine redraws it each second, and the mediator does so at once when a time is set or
 * the pause changes. Visibility is separate from this: it follows the phase and the start and end
 * of a round.
 */
#include "table/seats/ActiveIndicatorView.h"

#include "game/table/GameModel.h"
#include "game/table/PlayerTime.h"
#include "protocol/ServerCommandTypes.h"
#include "runtime/draw/Canvas.h"
#include "runtime/draw/Image.h"
#include "table/PauseEvents.h"
#include "ui/Labels.h"

namespace pino {

void ActiveIndicatorView::OnInstantiate() {
    ring = &RequireChild(Object(), "Image_Timer").Require<Image>();
    ring->SetFillAmount(0);
    // Kept before Refresh sets another tint, as it is the one to go back to.
    usualTint = ring->Tint();
}

void ActiveIndicatorView::Refresh() {
    // The routine or a pause may come here before Init has set the time.
    if (!time) return;
    const float remaining = std::clamp(time->GetRemaining(), 0.0f, 1.0f);
    ring->SetFillAmount(remaining);
    // A pause goes before haste: at 0.2 the ring has hurryTint, but pausedTint while paused. At
    // exactly 0.25 it still has the usual one.
    ring->SetTint(isPaused ? pausedTint : remaining < 0.25f ? hurryTint : usualTint);
}

void ActiveIndicatorView::SetPaused(bool paused) {
    isPaused = paused;
    RequireChild(Object(), "Badge_Paused").SetActive(isPaused);
    // Otherwise the tint would change only with the next redraw.
    Refresh();
}

// Only the alpha changes. The object stays active, so the ring is kept up to date while out of
// sight.
void ActiveIndicatorView::SetVisible(bool isVisible) { Object().Require<Group>().SetAlpha(isVisible ? 1 : 0); }

Routine ActiveIndicatorView::RefreshEachSecond() {
    for (;;) {
        co_await Seconds(1, [this] { return time && time->IsRunning(); });
        Refresh();
    }
}

void ActiveIndicatorMediator::OnRegister() {
    // Init comes first: without a time, the Refresh within SetPaused would do nothing. The two
    // calls after it take over a pause or phase that began before this view existed.
    view->Init(*playerTime);
    OnPauseChanged();
    OnPhaseChanged();
}

void ActiveIndicatorMediator::UpdateListeners(bool toAdd) {
    for (const EnumValue event : pauseEvents)
        dispatcher->UpdateListener(toAdd, event, this, &ActiveIndicatorMediator::OnPauseChanged);
    dispatcher->UpdateListener(toAdd, PinoEvent::PHASE_CHANGED, this, &ActiveIndicatorMediator::OnPhaseChanged);
    playerTime->onSet.UpdateListener(toAdd, view, &ActiveIndicatorView::Refresh);
    dispatcher->UpdateListener(toAdd, ServerCommandTypes::ROUND_START, this, &ActiveIndicatorMediator::OnRoundStart);
    dispatcher->UpdateListener(toAdd, ServerCommandTypes::END_ROUND, this, &ActiveIndicatorMediator::OnRoundEnd);
}

void ActiveIndicatorMediator::OnPauseChanged() { view->SetPaused(gameModel->paused); }
void ActiveIndicatorMediator::OnPhaseChanged() { view->SetVisible(gameModel->Phase() != GamePhase::END); }

} // namespace pino
