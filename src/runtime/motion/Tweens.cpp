/*
 * Changes properties of objects step by step over frame time. Tweens packs a change into a
 * function of progress and stores it in a TweenState, which the world's TweenRunner owns and steps
 * in the TWEENS phase. A Tween holds only a weak pointer to that state, so its settings and Cancel
 * do nothing once the state is freed. Ending merely marks a state; the runner removes it at the
 * end of its phase.
 */
#include "runtime/motion/Tweens.h"

#include "base/Log.h"
#include "runtime/World.h"
#include "runtime/draw/Canvas.h"
#include "runtime/draw/Graphic.h"
#include "runtime/motion/AnimatedProperty.h"

namespace pino {

struct TweenState {
    Ref<SceneObject> object;
    std::function<void(SceneObject&, float)> apply;
    // In frame time; After moves `begin` later.
    double begin, duration;
    Curve curve;
    std::optional<Callback<>> completion;
    int times = 1;
    bool isPingPong = false, isOver = false;

    // Whole passes are counted from `begin`, and the fraction is the progress. With 0.5 seconds
    // and PingPong(2), `count` is 4: after 0.75 seconds `passes` is 1.5, an odd pass, so progress
    // runs backwards at 0.5. The last step of a ping-pong lands on 0, where it began.
    void Step(double now) {
        // The tolerance keeps the rounding of summed frame times from costing a frame.
        const double passes = duration > 0 ? std::max(now - begin, 0.0) / duration + 1e-9 : std::max(times, 1) * 2;
        const double count = isPingPong ? times * 2 : times;
        // `forever` is negative and would otherwise count as reached at once. A duration of zero
        // ends even an endless tween.
        const bool isLast = duration <= 0 || (times != Tween::forever && passes >= count);
        float progress = isLast ? 1 : static_cast<float>(passes - std::floor(passes));
        if (isPingPong && (isLast || static_cast<long>(passes) % 2 == 1)) progress = 1 - progress;
        apply(*object, curve.At(progress));
        // `apply` may itself have cancelled this tween.
        if (isLast && !isOver) End(true);
    }
    // The captured objects are freed after the step: this may run inside them.
    void End(bool toNotify) {
        // Only the first End counts. The flag is set and the completion taken out before the call,
        // so a callback that cancels this tween again changes nothing.
        if (std::exchange(isOver, true)) return;
        if (const auto callback = std::exchange(completion, std::nullopt); callback && toNotify)
            (*callback)();
    }
};

namespace {

// Exact at the ends, so that what was moved lies where it was told.
template <class V>
V Between(const V& from, const V& to, float t) {
    return t == 1 ? to : Lerp(from, to, t);
}

} // namespace

// All tweens of a world, in the order in which they were started.
class TweenRunner : public WorldSystem {
public:
    using WorldSystem::WorldSystem;
    using StatePtr = std::shared_ptr<TweenState>;

    // Both lists must grow and shrink together, as an index means the same tween in each.
    void Add(const SceneObject& object, StatePtr tween) {
        objects.push_back(&object);
        tweens.push_back(std::move(tween));
    }

    void OnPhase(Phase phase) override {
        if (phase != Phase::TWEENS) return;
        const double now = world.GetClock().FrameTime();
        const std::size_t count = tweens.size(); // callbacks may add more
        for (std::size_t i = 0; i < count; ++i) {
            // Refers to the state itself, not to its place in the list, so it stays valid when a
            // callback adds tweens and the list moves.
            TweenState& tween = *tweens[i];
            // Marked without End, so the completion does not run for a destroyed object. A dying
            // object's tween is merely skipped.
            if (!tween.object) tween.isOver = true;
            if (tween.isOver || tween.object->IsDying() || now + 1e-9 < tween.begin) continue;
            // A step that Guarded reports as failed is not tried again in the next frame.
            if (!Guarded("tween", [&] { tween.Step(now); })) tween.isOver = true;
        }
        // What the tweens hold may start or cancel others when it is freed.
        std::vector<StatePtr> over;
        // Closes the gaps in place and keeps the order of starting. `over` is freed on return,
        // when both lists have their final size, so whatever that sets off finds them consistent.
        std::size_t kept = 0;
        for (std::size_t i = 0; i < tweens.size(); ++i) {
            if (tweens[i]->isOver) {
                over.push_back(std::move(tweens[i]));
                continue;
            }
            objects[kept] = objects[i];
            if (kept != i) tweens[kept] = std::move(tweens[i]);
            ++kept;
        }
        objects.resize(kept);
        tweens.resize(kept);
    }

    // The earliest beginning: in the past for a tween already running, infinity without tweens.
    double NextTime() const override {
        double next = std::numeric_limits<double>::infinity();
        for (const StatePtr& tween : tweens) next = std::min(next, tween->begin);
        return next;
    }

    // Returns shared copies, so that callers can end tweens while callbacks change the lists.
    std::vector<StatePtr> Of(const SceneObject& object) const {
        std::vector<StatePtr> found;
        for (auto at = objects.begin(); (at = std::find(at, objects.end(), &object)) != objects.end(); ++at) {
            const StatePtr& tween = tweens[at - objects.begin()];
            // The address alone is not enough: a new object may lie where a destroyed one was,
            // whose tween is still listed.
            if (!tween->isOver && tween->object == &object) found.push_back(tween);
        }
        return found;
    }

private:
    std::vector<const SceneObject*> objects; // of each tween, side by side so that one's are found quickly
    std::vector<StatePtr> tweens;
};

// --- One tween

Tween& Tween::After(double seconds) {
    if (const auto tween = state.lock()) tween->begin += seconds;
    return *this;
}

Tween& Tween::With(Curve curve) {
    if (const auto tween = state.lock()) tween->curve = std::move(curve);
    return *this;
}

Tween& Tween::PingPong(int times) {
    if (const auto tween = state.lock()) tween->times = times, tween->isPingPong = true;
    return *this;
}

Tween& Tween::SetCompletion(Callback<> callback) {
    if (const auto tween = state.lock()) tween->completion = std::move(callback);
    return *this;
}

bool Tween::IsRunning() const {
    const auto tween = state.lock();
    // Also true while the tween waits for its beginning.
    return tween && !tween->isOver && tween->object;
}

void Tween::Cancel() {
    if (const auto tween = state.lock()) tween->End(false);
}

Wait Tween::End() const {
    // Captures a copy of the handle, so the wait neither needs the original nor keeps the tween
    // alive.
    return Until([tween = *this] { return !tween.IsRunning(); });
}

// --- The tweens of an object

Tween Tweens::Add(double seconds, Apply apply) {
    World& world = object.GetWorld();
    const auto state = std::make_shared<TweenState>();
    state->object = &object;
    // `apply` must not capture `this`: a Tweens is usually a temporary, gone before the first
    // step. It is handed the object instead.
    state->apply = std::move(apply);
    state->begin = world.GetClock().FrameTime();
    state->duration = seconds;
    world.System<TweenRunner>().Add(object, state);
    return Tween(state);
}

template <class V, class Get, class Set>
Tween Tweens::Change(V to, double seconds, Get get, Set set) {
    // `from` is read in the first step, not here, so that a delayed tween starts from what the
    // object shows by then. Being kept in the function, it is read only once.
    return Add(seconds, [=, from = std::optional<V>()](SceneObject& moved, float t) mutable {
        if (!from) from = get(moved);
        set(moved, Between(*from, to, t));
    });
}

Tween Tweens::Move(Vec3 position, double seconds) {
    return Change(position, seconds, std::mem_fn(&SceneObject::Position),
                  std::mem_fn(&SceneObject::SetPosition));
}

// The other axes stay free for other tweens.
template <float Vec3::*axis>
static void SetAxis(SceneObject& moved, float value) {
    Vec3 position = moved.Position();
    position.*axis = value;
    moved.SetPosition(position);
}

Tween Tweens::MoveX(float x, double seconds) {
    return Change(
        x, seconds, [](SceneObject& o) { return o.Position().x; }, SetAxis<&Vec3::x>);
}

Tween Tweens::MoveY(float y, double seconds) {
    return Change(
        y, seconds, [](SceneObject& o) { return o.Position().y; }, SetAxis<&Vec3::y>);
}

Tween Tweens::MoveAnchored(Vec2 position, double seconds) {
    return Change(
        position, seconds, [](SceneObject& o) { return o.Rectangle().anchoredPosition; },
        // By way of the position, which costs no layout.
        [](SceneObject& o, Vec2 p) {
            // Shifts by what is still missing: from an anchored x of 10 to a wanted 25, the
            // position moves by 15.
            o.SetPosition(o.Position() + Vec3(p - o.Rectangle().anchoredPosition));
        });
}

Tween Tweens::MoveTo(const SceneObject& target, double seconds) {
    return Add(seconds, [=, goal = Ref<const SceneObject>(&target), place = target.WorldPosition(),
                         from = std::optional<Vec3>()](SceneObject& moved, float t) mutable {
        // World positions, because target and object may have different parents. `place` is
        // refreshed in each step while the target exists.
        if (!from) from = moved.WorldPosition();
        if (goal) place = goal->WorldPosition(); // else it goes on to where the target was
        // On its own parent the object belongs at exactly zero, which a conversion from world
        // space could miss by rounding.
        if (t == 1 && goal && goal == moved.Parent())
            moved.SetPosition({});
        else
            moved.SetWorldPosition(Between(*from, place, t));
    });
}

// Shifts the start by whole turns rather than the goal. From 350 to 10 degrees the way is -340,
// its remainder 20, so it turns from -10 to 10 and ends at exactly the given angle.
Tween Tweens::Rotate(Vec3 degrees, double seconds) {
    const auto nearest = [degrees](SceneObject& turned) {
        const Vec3 way = degrees - turned.Rotation();
        return degrees - Vec3(std::remainder(way.x, 360.0f), std::remainder(way.y, 360.0f),
                              std::remainder(way.z, 360.0f));
    };
    return Change(degrees, seconds, nearest, std::mem_fn(&SceneObject::SetRotation));
}

Tween Tweens::Scale(Vec3 factor, double seconds) {
    return Change(factor, seconds, std::mem_fn(&SceneObject::Scale), std::mem_fn(&SceneObject::SetScale));
}

Tween Tweens::Tint(Color color, double seconds) {
    // Held as a Ref and tested in both functions: if the Graphic goes first, the tween runs on
    // without effect and still completes.
    const Ref<Graphic> graphic = &object.Require<Graphic>();
    return Change(
        color, seconds, [=](SceneObject&) { return graphic ? graphic->Tint() : Color(); },
        [=](SceneObject&, Color tint) {
            if (graphic) graphic->SetTint(tint);
        });
}

Tween Tweens::Fade(float alpha, double seconds) {
    // Without a Group a Graphic is required already here, not first in a later step.
    if (!object.Get<Group>()) object.Require<Graphic>();
    const AnimatedProperty& property = *AnimatedProperty::Find("alpha");
    return Change(alpha, seconds, property.get, property.set);
}

Tween Tweens::AddValue(float from, float to, double seconds, Callback<float> update) {
    // Both ends are given, so nothing is read from the object; it only determines how long the
    // tween lives.
    return Add(seconds, [=](SceneObject&, float t) { update(Between(from, to, t)); });
}

void Tweens::Cancel() {
    for (const auto& tween : object.GetWorld().System<TweenRunner>().Of(object)) tween->End(false);
}

void Tweens::CancelAndNotify() {
    // Works on the list as it was at the call: tweens started by a completion keep running, and
    // one cancelled by an earlier completion is not notified.
    for (const auto& tween : object.GetWorld().System<TweenRunner>().Of(object)) tween->End(true);
}

bool Tweens::AreRunning() const {
    return !object.GetWorld().System<TweenRunner>().Of(object).empty();
}

} // namespace pino
