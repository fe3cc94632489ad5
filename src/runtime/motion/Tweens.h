#pragma once
#include <functional>
#include <memory>

#include "base/Callback.h"
#include "runtime/Geometry.h"
#include "runtime/Routine.h"
#include "runtime/motion/Curve.h"

namespace pino {

class SceneObject;
struct TweenState;

// One running tween: a handle that may be kept or dropped. Its settings are given where it is started.
class Tween {
public:
    static constexpr int forever = -1;

    Tween() = default;

    Tween& After(double seconds); // counted from now; it starts from what the object shows then
    Tween& With(Curve curve);     // linear without
    Tween& PingPong(int times = forever); // there and back counts as once
    // Runs once when it has ended, and not at all when it is cancelled or its object destroyed.
    template <class T, class F>
    Tween& Then(T* receiver, F function) {
        return SetCompletion({receiver, function});
    }

    bool IsRunning() const;
    // Stops it where it is.
    void Cancel();
    // co_await Tweens(card).Scale(2, 0.5).End();
    Wait End() const;

private:
    friend class Tweens;
    explicit Tween(const std::shared_ptr<TweenState>& aState) : state(aState) {}
    Tween& SetCompletion(Callback<> callback);
    std::weak_ptr<TweenState> state;
};

// Starts and stops the tweens of one object:
//
//     Tweens(card).MoveTo(slot, 0.5).After(0.1).With(Ease::OUT_CUBIC).Then(this, &TableView::OnCardLanded);
//
// Tweens run on frame time, also while their object is hidden, and end with it. One of zero seconds ends in
// its first step. The step comes after the per-frame callbacks; a tween started by another one's callback
// waits for the next. Two tweens of the same property disturb each other: cancel the old one.
class Tweens {
public:
    explicit Tweens(SceneObject& anObject) : object(anObject) {}

    Tween Move(Vec3 position, double seconds); // in the parent's space
    Tween MoveX(float x, double seconds);
    Tween MoveY(float y, double seconds);
    Tween MoveAnchored(Vec2 position, double seconds); // of a rectangle, from its anchors
    Tween MoveTo(const SceneObject& target, double seconds); // ends at its place, also when it moves meanwhile
    Tween Rotate(Vec3 degrees, double seconds); // the shortest way about each axis
    Tween Scale(Vec3 factor, double seconds);
    Tween Scale(float factor, double seconds) { return Scale(Vec3(factor, factor, factor), seconds); }
    Tween Tint(Color color, double seconds); // of the object's Graphic
    Tween Fade(float alpha, double seconds); // of its Group, else of its Graphic
    // Calls `function` with each value: `Tweens(Object()).Value(0, 1, 0.3, this, &FoldOut::SetOpening)`.
    template <class T, class F>
    Tween Value(float from, float to, double seconds, T* receiver, F function) {
        return AddValue(from, to, seconds, {receiver, function});
    }

    void Cancel();
    // The same, but runs their completions, in the order of their start: for whoever waits for the end, early or not.
    void CancelAndNotify();
    bool AreRunning() const;

private:
    using Apply = std::function<void(SceneObject&, float)>; // with the progress, 0 to 1
    Tween Add(double seconds, Apply apply);
    template <class V, class Get, class Set>
    Tween Change(V to, double seconds, Get get, Set set);
    Tween AddValue(float from, float to, double seconds, Callback<float> update);

    SceneObject& object;
};

} // namespace pino
