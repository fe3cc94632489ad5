/*
 * Plays the states of a template on an object, stepped once a frame by a world system. Setting
 * parameters only marks them as new; the next Step chooses a state from them, moves the time on,
 * applies the tracks and then runs the calls that have come due. Enter is the one way into a state
 * and counts `entries` up. Callbacks can enter another state midway, so code that goes on after
 * them compares that count and stops if it has changed.
 */
#include "runtime/motion/Animator.h"

#include "base/Log.h"
#include "runtime/World.h"

namespace pino {

namespace {

// Ten steps of 0.1 add up to slightly less than 1; with this, a state of one second still ends on
// the tenth.
constexpr double tolerance = 1e-6; // for the rounding of summed frame times

} // namespace

class AnimatorRunner : public WorldSystem {
public:
    using WorldSystem::WorldSystem;
    void OnPhase(Phase phase) override {
        if (phase != Phase::TWEENS) return;
        // Animators don't sign off when they go; their empty references are dropped here.
        std::erase_if(animators, [](const auto& animator) { return !animator; });
        const std::size_t count = animators.size(); // a callback may create more
        // By index, as a new animator is pushed to the same vector and may move its storage. New
        // ones are first stepped in the next frame.
        for (std::size_t i = 0; i < count; ++i)
            if (Animator* animator = animators[i].Get(); animator && animator->IsRunning()) animator->Step();
    }
    double NextTime() const override {
        const bool isMoving = std::ranges::any_of(animators, [](const auto& animator) {
            return animator && animator->IsRunning() && animator->isPlaying;
        });
        return isMoving ? 0 : WorldSystem::NextTime();
    }
    std::vector<Ref<Animator>> animators;
};

// --- Life

void Animator::OnInstantiate() {
    GetWorld().System<AnimatorRunner>().animators.push_back(this);
    if (!states) return;
    for (const StateData& state : states->states)
        for (const auto& track : state.tracks)
            if (!track.object.empty() && !Object().FindDeepChild(track.object))
                log::Error("animator of \"{}\": state \"{}\" moves \"{}\", which does not exist",
                           Object().Name(), state.name, track.object);
}

void Animator::SetStates(std::shared_ptr<const AnimatorStates> newStates) {
    states = std::move(newStates);
    // These point into the former states, which may be gone by now.
    current = chosen = requested = nullptr;
    if (Object().IsRunning()) Start();
}

void Animator::OnShown() {
    Start();
}

void Animator::Start() {
    if (!states || states->states.empty()) return;
    const StateData& first = states->states.front();
    // A state requested by Play goes first, then what the parameters ask for, then the first state
    // if it has no conditions. Triggers set before are dropped. All this is cleared before Enter,
    // whose value callbacks may already set parameters for the next Step.
    chosen = Choose(false);
    areParametersNew = false;
    triggers.clear();
    if (const StateData* wanted = std::exchange(requested, nullptr))
        Enter(*wanted, requestedAt);
    else if (chosen)
        Enter(*chosen, 0);
    else if (first.when.empty())
        Enter(first, 0);
    else
        current = nullptr, isPlaying = false;
}

// --- Parameters

void Animator::SetInt(std::string_view parameter, int value) {
    const auto found = parameters.find(parameter);
    // A new parameter begins at 0, which is also what Choose takes for an unknown one, so setting
    // it to 0 changes nothing.
    int& kept = found == parameters.end() ? parameters[std::string(parameter)] : found->second;
    if (std::exchange(kept, value) != value) areParametersNew = true;
}

void Animator::SetTrigger(std::string_view parameter) {
    triggers.emplace_back(parameter);
    areParametersNew = true;
}

// The first state whose conditions all hold wins, so the order in the template is a priority. A
// trigger counts as the value 1. States without conditions are passed over, since an empty list
// would hold at any time.
const Animator::StateData* Animator::Choose(bool withTriggers) const {
    const auto holds = [&](const AnimatorStates::Condition& condition) {
        const auto found = parameters.find(condition.parameter);
        int value = found == parameters.end() ? 0 : found->second;
        if (withTriggers && std::ranges::find(triggers, condition.parameter) != triggers.end()) value = 1;
        return (value == condition.value) == condition.isEqual;
    };
    for (const StateData& state : states->states)
        if (!state.when.empty() && std::ranges::all_of(state.when, holds)) return &state;
    return nullptr;
}

void Animator::FollowParameters() {
    if (!std::exchange(areParametersNew, false) || !states) return;
    // If the parameters ask for "idle" and a trigger for "hit", "hit" is entered while `chosen`
    // stays "idle". A later change that still leads to "idle" doesn't interrupt it.
    const StateData* lasting = Choose(false);
    const StateData* now = triggers.empty() ? lasting : Choose(true);
    triggers.clear();
    // A state that was played by name or trigger stays until the parameters ask for another one than before.
    const bool isNew = std::exchange(chosen, lasting) != lasting;
    if (now && (now != lasting || isNew)) Enter(*now, 0);
}

// --- States

void Animator::Play(std::string_view name, double part) {
    const StateData* state = states ? states->Find(name) : nullptr;
    if (!state) return log::Error("animator of \"{}\" has no state \"{}\"", Object().Name(), name);
    if (Object().IsRunning()) return Enter(*state, part * state->length);
    // Kept for Start when the object is shown; another Play before that replaces it.
    requested = state;
    requestedAt = part * state->length;
}

const std::string& Animator::State() const {
    static const std::string none;
    return current ? current->name : none;
}

double Animator::Length(std::string_view name) const {
    const StateData* state = states ? states->Find(name) : nullptr;
    return state ? state->length : 0;
}

void Animator::Enter(const StateData& state, double at) {
    ++entries;
    current = &state;
    time = at;
    // Begun at 0, calls at 0 are still to run, hence -1. Begun at 0.5 seconds, those up to and at
    // 0.5 are skipped.
    called = at > 0 ? at : -1;
    // Otherwise the next Step would add all the time since the last one, even a long time hidden.
    lastStep = GetWorld().GetClock().FrameTime();
    isPlaying = true;
    targets.clear();
    for (const auto& track : state.tracks) {
        // One for each track, even if its object is missing, because Apply uses the same index for
        // both.
        Target target{track.object.empty() ? &Object() : Object().FindDeepChild(track.object), 0};
        // A value track goes on from what was last given out under its name, or from 0.
        if (!track.property)
            target.start = lastValues[track.value];
        else if (target.object)
            target.start = track.property->get(*target.object);
        targets.push_back(target);
    }
    Apply();
}

void Animator::Apply() {
    // A value callback may call SetStates; this keeps the state being read alive.
    const auto held = states;
    const StateData& state = *current;
    const unsigned entry = entries;
    for (std::size_t i = 0; i < state.tracks.size() && entry == entries; ++i) {
        const auto& track = state.tracks[i];
        const float value = track.At(time, targets[i].start);
        if (track.property) {
            if (targets[i].object) track.property->set(*targets[i].object, value);
        } else {
            lastValues[track.value] = value;
            if (const auto found = values.find(track.value); found != values.end()) found->second.Call(value);
        }
    }
}

// Runs the calls after the last time covered, up to and including `until`, so that none runs
// twice.
bool Animator::RunCalls(double until) {
    const unsigned entry = entries;
    // Set before the calls run, because one that enters a state sets `called` anew.
    const double from = std::exchange(called, until + tolerance);
    for (const auto& call : current->calls) {
        if (call.time <= from || call.time > until + tolerance) continue;
        if (const auto found = calls.find(call.name); found != calls.end())
            Guarded("animation call", [&] { found->second.Call(); });
        if (entry != entries || !IsRunning()) return false;
    }
    return true;
}

void Animator::Step() {
    FollowParameters();
    const double now = GetWorld().GetClock().FrameTime(), step = now - std::exchange(lastStep, now);
    if (!current || !isPlaying) return;
    const auto held = states;
    const StateData& state = *current;
    const unsigned entry = entries;
    time += step;
    const bool isAtEnd = time + tolerance >= state.length;
    // With a length of 2, a time of 2.05 first runs the calls up to 2, then goes on at 0.05 with
    // those from the start. If a long frame spans several rounds, the calls of the rounds between
    // are not repeated.
    if (isAtEnd && state.loops && state.length > 0) {
        if (!RunCalls(state.length)) return;
        time = std::fmod(std::max(time - state.length, 0.0), state.length);
        called = -1;
    }
    Apply();
    if (entry != entries || !RunCalls(time) || !isAtEnd || state.loops) return;
    // Before the signal, so that listeners see it at rest and a state they play isn't stopped
    // afterwards.
    isPlaying = false;
    onStateEnded.Dispatch(state.name);
    // Relies on ReadAnimatorStates, which refuses a `next` that names no state.
    if (entry == entries && IsRunning() && !state.next.empty()) Enter(*states->Find(state.next), 0);
}

} // namespace pino
