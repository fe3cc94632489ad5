/*
 * Fades one black rectangle in and out over the screen. Fades and instant switches go through
 * Change, which stops what ran before. The end of a tween comes back through OnFadeEnded, which
 * moves the state on and fires the signals. After FadeInOut it also starts a routine that clears
 * the black later.
 */
#include "core/screens/TransitionService.h"

#include "runtime/World.h"
#include "runtime/draw/Canvas.h"
#include "runtime/draw/Shape.h"
#include "runtime/layout/CanvasScaler.h"

namespace pino {

void TransitionService::FadeIn() {
    clearing = 0;
    Change(State::FADING_IN, 1, fadeSeconds);
}

void TransitionService::FadeInOut(double seconds) {
    FadeIn();
    // Set after FadeIn, which resets it to 0.
    clearing = seconds;
}

void TransitionService::FadeOut() {
    Change(State::FADING_OUT, 0, fadeSeconds);
}

void TransitionService::InstantBlack() {
    Change(State::BLACK, 1, 0);
}

void TransitionService::InstantDefault() {
    Change(State::DEFAULT, 0, 0);
}

void TransitionService::SetErrorMode(bool isOn) {
    const bool isAwaited = isOn && state == State::FADING_IN;
    // Before the count goes up, because Change ignores calls while errors are open. isAwaited is
    // read earlier still, as this resets the state.
    if (isOn) InstantDefault();
    errors = std::max(errors + (isOn ? 1 : -1), 0);
    if (isAwaited) onFadeInComplete.Dispatch();
}

void TransitionService::Change(State newState, float alpha, double seconds) {
    if (IsInErrorMode()) {
        if (newState == State::FADING_IN) onFadeInComplete.Dispatch();
        return;
    }
    // Otherwise the wait of an earlier FadeInOut would clear a black that was asked for later.
    world->Routines().Stop(waiting);
    tween.Cancel();
    state = newState;
    SceneObject& object = Fader();
    object.SetActive(newState != State::DEFAULT);
    if (seconds == 0) {
        object.Require<Group>().SetAlpha(alpha);
    } else {
        tween = Tweens(object).Fade(alpha, seconds);
        tween.Then(this, &TransitionService::OnFadeEnded);
    }
}

void TransitionService::OnFadeEnded() {
    if (state == State::FADING_IN) {
        state = State::BLACK;
        // Started before the signal, so that a listener's FadeOut or InstantBlack stops the wait.
        if (clearing > 0) waiting = world->Routines().Start(FadeOutLater(this));
        onFadeInComplete.Dispatch();
    } else {
        // Comes before the signal, so that its listeners find IsClear true.
        InstantDefault();
        onFadeOutComplete.Dispatch();
    }
}

Routine TransitionService::FadeOutLater(Ref<TransitionService> self) {
    co_await Seconds(blackSeconds);
    if (!self) co_return;
    self->Change(State::FADING_OUT, 0, self->clearing);
    self->tween.With(Ease::IN_QUAD);
}

// In front of everything; the pointer does not get through.
SceneObject& TransitionService::Fader() {
    if (fader) return *fader;
    SceneObject& canvas = world->CreateRoot("Canvas_Fader");
    canvas.AddComponent<Canvas>().SetLayer(Layer::FADER);
    canvas.AddComponent<CanvasScaler>();
    SceneObject& black = canvas.AddChild("Fader");
    black.SetActive(false);
    black.SetRectangle(RectSettings::Stretched());
    black.AddComponent<Group>().SetAlpha(0);
    black.AddComponent<Shape>().SetColor({0, 0, 0, 1});
    fader = &black;
    return black;
}

} // namespace pino
