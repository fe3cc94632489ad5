#pragma once
#include "base/Ref.h"
#include "base/Signal.h"
#include "runtime/Routine.h"
#include "runtime/motion/Tweens.h"
#include "wiring/Inject.h"

namespace pino {

class SceneObject;
class World;

// Covers the whole screen with black while scenes change behind it:
//
//     transition->InstantBlack();
//     ...
//     transition->FadeOut();
class TransitionService : public Injectable, public Tracked {
public:
    enum class State { DEFAULT, FADING_IN, BLACK, FADING_OUT };
    static constexpr double fadeSeconds = 0.3, blackSeconds = 0.5;

    State GetState() const { return state; }
    bool IsClear() const { return state == State::DEFAULT; }

    void FadeIn();    // stays black until FadeOut
    void FadeInOut(double seconds = fadeSeconds); // stays black for a moment, and takes so long to clear
    void FadeOut();
    void InstantBlack();
    void InstantDefault();

    // Shows the scene and ignores all fading, so that an error's popup can be seen: from `true` to the `false` of the
    // last who asked for it.
    void SetErrorMode(bool isOn);
    bool IsInErrorMode() const { return errors > 0; }

    // An error's popup completes a fade to black at once: who waits behind it goes on.
    Signal<> onFadeInComplete, onFadeOutComplete;

private:
    void Change(State newState, float alpha, double seconds);
    void OnFadeEnded();
    static Routine FadeOutLater(Ref<TransitionService> self);
    SceneObject& Fader();

    Inject<World> world{this};
    Ref<SceneObject> fader;
    Tween tween;
    RoutineHandle waiting;
    State state = State::DEFAULT;
    int errors = 0; // that are open
    double clearing = 0; // by itself; 0: it stays black
};

} // namespace pino
