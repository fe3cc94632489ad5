#pragma once
#include <map>
#include <memory>
#include <string>

#include "base/Signal.h"
#include "runtime/Component.h"
#include "runtime/motion/AnimatorStates.h"

namespace pino {

// Shows one of the states that its template lists, see AnimatorStates. Views only set parameters, or play a
// state by its name:
//
//     animator->SetBool("visible", true);
//     animator->OnCall("PlaySound", this, &GameEndPopupView::PlaySound);
//
// Parameters keep their values while the object is hidden; shown again, the animator starts over from them. A
// new value takes effect in the same frame, after the per-frame callbacks, together with all others set till then.
class Animator : public Component {
public:
    void SetStates(std::shared_ptr<const AnimatorStates> newStates);

    void SetInt(std::string_view parameter, int value);
    void SetBool(std::string_view parameter, bool value) { SetInt(parameter, value ? 1 : 0); }
    // On for one choice of the state.
    void SetTrigger(std::string_view parameter);

    // At once, also when it is shown already. `part`: where it begins, from 0 to 1 of its length.
    void Play(std::string_view state, double part = 0);

    const std::string& State() const;            // empty: none
    bool IsPlaying() const { return isPlaying; } // not yet at its end
    double Length(std::string_view state) const; // seconds

    template <class T, class F>
    void OnCall(const std::string& name, T* receiver, F function) {
        calls[name].Add({receiver, function});
    }
    template <class T, class F>
    void OnValue(const std::string& name, T* receiver, F function) {
        values[name].Add({receiver, function});
    }
    Signal<const std::string&> onStateEnded; // by its name; a loop never ends

    void OnInstantiate() override;
    void OnShown() override;

private:
    friend class AnimatorRunner;
    using StateData = AnimatorStates::State;
    struct Target {
        Ref<SceneObject> object;
        float start;
    };

    void Step();
    const StateData* Choose(bool withTriggers) const;
    void FollowParameters();
    void Start();
    void Enter(const StateData& state, double at);
    void Apply();
    bool RunCalls(double until); // false: one of them has changed the state

    std::shared_ptr<const AnimatorStates> states;
    std::map<std::string, int, std::less<>> parameters;
    std::vector<std::string> triggers;
    std::map<std::string, CallbackList<>> calls;
    std::map<std::string, CallbackList<float>> values;
    std::map<std::string, float> lastValues;

    const StateData* current = nullptr;
    const StateData* chosen = nullptr;    // what the parameters ask for
    const StateData* requested = nullptr; // by Play while it was hidden
    double requestedAt = 0;
    std::vector<Target> targets; // of the current state's tracks
    double time = 0, called = 0, lastStep = 0;
    unsigned entries = 0;
    bool isPlaying = false, areParametersNew = false;
};

} // namespace pino
