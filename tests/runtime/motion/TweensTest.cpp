/*
 * Drives tweens by hand through a world whose clock the tests step themselves, then checks places,
 * scales, tints and callbacks after the frames. With the usual step of 0.1 seconds a tween of 0.2
 * stands halfway after one frame and is finished after two. Completions write words into a shared
 * log, which a test takes and thereby empties, so that the order and the absence of notices can be
 * read as plain text. The easing curves are checked on their own, without a world.
 */
#include <gtest/gtest.h>

#include "runtime/World.h"
#include "runtime/draw/Graphic.h"
#include "runtime/motion/Tweens.h"

namespace pino {
namespace {

struct Plain : Graphic {
    void BuildMesh(Mesh&) override {}
};

struct TweensTest : testing::Test {
    // The clock goes first, so that the frame already runs at the new time.
    void Frame(double seconds = 0.1) {
        clock.Step(seconds);
        world.RunFrame();
    }
    auto Note(std::string what) {
        return [this, what] { log += what + " "; };
    }
    std::string Take() { return std::exchange(log, {}); }

    // The order of these members matters: the world needs the clock, and both objects are made in
    // the world.
    Clock clock;
    World world{clock};
    SceneObject& root = world.CreateRoot("root");
    SceneObject& card = root.AddChild("card");
    std::string log;
};

TEST_F(TweensTest, EveryKindEndsExactlyWhereItWasTold) {
    SceneObject& panel = root.AddChild("panel");
    panel.SetRectangle({});
    auto& picture = card.AddComponent<Plain>();
    // Position and scale count from the parent, so the root's own must not show up in them:
    // MoveX(3) stands at 1.5 after half the time although the root is at 1.
    root.SetPosition({1, 0, 0});
    root.SetScale({2, 2, 2});
    card.SetRotation({0, 0, 350});
    float value = 0;

    Tweens(card).MoveX(3, 0.2);
    Tweens(card).MoveY(0.1f, 0.2);
    Tweens(card).Rotate({0, 0, 10}, 0.2);
    Tweens(card).Scale(3, 0.2);
    // Starts from white, so halfway red and blue are at 0.5, green stays 1 and alpha is at 0.75.
    Tweens(card).Tint({0, 1, 0, 0.5f}, 0.2);
    Tweens(card).Value(5, 7, 0.2, this, [&](float v) { value = v; });
    Tweens(panel).MoveAnchored({10, 20}, 0.2);
    Frame();
    EXPECT_EQ(card.Position(), Vec3(1.5f, 0.05f));
    EXPECT_FLOAT_EQ(card.Rotation().z, 0); // not the long way round
    EXPECT_EQ(card.Scale(), Vec3(2, 2, 2));
    EXPECT_EQ(picture.Tint(), (Color{0.5f, 1, 0.5f, 0.75f}));
    EXPECT_FLOAT_EQ(value, 6);
    EXPECT_EQ(panel.Rectangle().anchoredPosition, (Vec2{5, 10}));
    Frame();
    // Compared without tolerance: the last frame has to give the very value asked for, not one
    // that sums of steps come close to. Likewise the rotation must read 10, not 370.
    EXPECT_EQ(card.Position(), Vec3(3, 0.1f));
    EXPECT_EQ(card.Rotation(), Vec3(0, 0, 10));
    EXPECT_EQ(value, 7);
    EXPECT_FALSE(Tweens(card).AreRunning());

    card.SetRotation({});
    Tweens(card).Rotate({0, 180, 0}, 0.2);
    Tweens(card).Fade(0, 0.2);
    Frame();
    Frame();
    // The root's scale of 2 times the card's 3 makes 6, and half a turn about y flips x but leaves
    // y as it was.
    EXPECT_NEAR(card.ToWorld().axisX.x, -6, 1e-4); // seen from behind
    EXPECT_NEAR(card.ToWorld().axisY.y, 6, 1e-4);
    EXPECT_EQ(picture.Tint().a, 0);
}

TEST_F(TweensTest, FollowsAMovingTarget) {
    SceneObject& slot = root.AddChild("slot");
    slot.SetPosition({4, 0, 0});
    Tweens(card).MoveTo(slot, 0.2).Then(this, Note("landed"));
    // The slot gains 1 per frame and stands at 5 after the first, at 6 after the second. The
    // card's older tween runs before the slot's, so its last step still sees 5.
    Tweens(slot).Move({8, 0, 0}, 0.4);
    Frame();
    Frame();
    EXPECT_EQ(card.Position(), Vec3(5, 0, 0)); // where the slot was when the card's turn came
    EXPECT_EQ(Take(), "landed ");
    card.SetParent(&slot, true);
    // Now the target is the card's own parent, which is still on its way to 8. The card must end
    // at zero within it, wherever the slot has got to.
    Tweens(card).MoveTo(slot, 0.2);
    Frame();
    Frame();
    EXPECT_EQ(card.Position(), Vec3());
    SceneObject& gone = root.AddChild("gone");
    gone.SetPosition({1, 1, 1});
    Tweens(slot).MoveTo(gone, 0.2);
    Frame();
    // A target that goes away halfway does not stop the tween: it ends where the target last
    // stood.
    gone.Destroy();
    Frame();
    Frame();
    EXPECT_EQ(slot.Position(), Vec3(1, 1, 1));
}

TEST_F(TweensTest, DelaysLoopsAndZeroSeconds) {
    card.SetPosition({9, 0, 0});
    Tweens(card).MoveX(1, 0.2).After(0.1).Then(this, Note("moved"));
    // Even a tween of zero seconds changes nothing until a frame runs, but then a frame of no
    // length is enough.
    Tweens(card).Move({0, 5, 0}, 0).Then(this, Note("at once"));
    EXPECT_EQ(card.Position(), Vec3(9, 0, 0));
    Frame(0);
    EXPECT_EQ(card.Position(), Vec3(0, 5, 0));
    EXPECT_EQ(Take(), "at once ");
    Frame(0.1 - 5e-10); // clocks round
    EXPECT_NEAR(card.Position().x, 0, 1e-6);
    Frame();
    // The start is read when the delay ends. Read at creation it would have been 9, and halfway to
    // 1 would be 5 instead of 0.5.
    EXPECT_EQ(card.Position().x, 0.5f); // from where it stood when the delay was over
    Frame(9);
    EXPECT_EQ(card.Position().x, 1);
    EXPECT_EQ(Take(), "moved ");

    // Two rounds there and back take 4 times 0.2 seconds, thus eight frames, and the completion
    // comes once, after the last.
    Tweens(card).Scale(2, 0.2).PingPong(2).Then(this, Note("pulsed"));
    std::vector<float> seen;
    for (int i = 0; i < 8; ++i) {
        Frame();
        seen.push_back(card.Scale().x);
    }
    EXPECT_EQ(Take(), "pulsed ");
    const std::vector<float> wanted{1.5f, 2, 1.5f, 1, 1.5f, 2, 1.5f, 1};
    for (int i = 0; i < 8; ++i) EXPECT_NEAR(seen[i], wanted[i], 1e-5) << i;

    Tween blink = Tweens(card).Scale(2, 0.2).PingPong();
    // Without a count it goes on for good. A round takes four frames, and 101 is 25 rounds plus
    // one frame, hence 1.5 on the way up.
    for (int i = 0; i < 101; ++i) Frame();
    EXPECT_NEAR(card.Scale().x, 1.5f, 1e-5);
    EXPECT_TRUE(blink.IsRunning());
    blink.Cancel();
    EXPECT_FALSE(blink.IsRunning());
}

TEST_F(TweensTest, CancelledInTimeWithOrWithoutNotice) {
    Tween first = Tweens(card).MoveX(1, 0.2).Then(this, Note("first"));
    Tweens(card).MoveY(1, 0.2).Then(this, Note("second"));
    Frame();
    first.Cancel();
    EXPECT_FALSE(first.IsRunning());
    // What a completion starts is a new tween and stays.
    Tweens(card).Rotate({0, 0, 90}, 0.2).Then(this, [&] { Tweens(card).Scale(2, 0.1).Then(this, Note("new")); });
    // Runs the completions of the tweens that were there, but not that of the first, which was
    // cancelled silently. The scaling that one of them starts must survive the same call.
    Tweens(card).CancelAndNotify();
    EXPECT_EQ(Take(), "second ");
    EXPECT_TRUE(Tweens(card).AreRunning());
    Frame();
    EXPECT_EQ(card.Position(), Vec3(0.5f, 0.5f)); // where they were cut short
    EXPECT_EQ(Take(), "new ");
    Tweens(card).MoveX(1, 0.2).Then(this, Note("never"));
    Tweens(card).Cancel();
    Frame(1);
    EXPECT_EQ(Take(), "");
}

TEST_F(TweensTest, CallbacksMayDestroyAndThrow) {
    SceneObject& other = root.AddChild("other");
    const Ref<SceneObject> otherRef = &other;
    Tweens(card)
        .Value(0, 1, 1, this,
               [&](float) {
                   card.Destroy();
                   other.Destroy();
               })
        .Then(this, Note("never"));
    Tweens(card).Scale(2, 0).Then(this, Note("never"));
    Tweens(other).Scale(2, 0).Then(this, Note("never"));
    // An exception from one completion must not keep the later tweens of the frame from running
    // theirs.
    Tweens(root).Scale(2, 0).Then(this, [] { throw std::runtime_error("meant to fail"); });
    Tweens(root).Scale(3, 0).Then(this, Note("others go on"));
    // The value callback destroys both objects in this frame, before the scalings that were
    // started after it get to tell of their end.
    Frame();
    Frame();
    EXPECT_FALSE(otherRef);
    EXPECT_EQ(Take(), "others go on ");

    struct Listener : Tracked {};
    auto gone = std::make_unique<Listener>();
    // The first argument of Then is the listener whose life the callback depends on: once it is
    // gone, the completion stays silent.
    Tweens(root).Scale(2, 0).Then(gone.get(), Note("never"));
    gone.reset();
    Frame();
    EXPECT_EQ(Take(), "");
}

TEST_F(TweensTest, RoutinesWaitForTheEnd) {
    struct Pulse : Component {
        // The routine holds a reference to the flag, which therefore has to outlive it.
        Routine Run(bool& isDone) {
            co_await Tweens(Object()).Scale(2, 0.1).End();
            co_await Tweens(Object()).Scale(1, 0.1).End();
            isDone = true;
        }
    };
    bool isDone = false;
    auto& pulse = card.AddComponent<Pulse>();
    pulse.StartRoutine(pulse.Run(isDone));
    // Two tweens of one frame each, with two more frames allowed for waking the routine in
    // between.
    for (int i = 0; i < 4 && !isDone; ++i) Frame();
    EXPECT_TRUE(isDone);
    EXPECT_EQ(card.Scale(), Vec3(1, 1, 1));
}

TEST(Curve, EasingsAndKeys) {
    struct Case {
        Ease ease;
        float quarter, half;
    };
    for (const auto& [ease, quarter, half] :
         {Case{Ease::LINEAR, 0.25f, 0.5f}, Case{Ease::IN_CUBIC, 0.015625f, 0.125f},
          Case{Ease::OUT_CUBIC, 0.578125f, 0.875f}, Case{Ease::IN_OUT_CUBIC, 0.0625f, 0.5f},
          Case{Ease::OUT_SINE, 0.3826834f, 0.7071068f}, Case{Ease::IN_QUART, 0.00390625f, 0.0625f},
          Case{Ease::OUT_BACK, 0.8174097f, 1.0876975f}}) {
        EXPECT_NEAR(Curve(ease).At(0.25f), quarter, 1e-6) << static_cast<int>(ease);
        EXPECT_NEAR(Curve(ease).At(0.5f), half, 1e-6) << static_cast<int>(ease);
    }
    // Counts up to SPRING, so an easing placed after it in the enum would go unchecked.
    for (int i = 0; i <= static_cast<int>(Ease::SPRING); ++i) {
        const Curve curve(static_cast<Ease>(i));
        EXPECT_EQ(curve.At(0), 0);
        EXPECT_EQ(curve.At(1), 1);
        EXPECT_NEAR(curve.At(0.9999f), 1, 0.01) << i; // no jump at the end
    }
    // Two keys at 0.5 make a jump: just before it the curve nears 2, at it the later key's 3
    // counts. Beyond the last key its value holds, and keys that go back in time are refused.
    const Curve line({{0, 0}, {1, 1}}), hill({{0, 0}, {0.5f, 2}, {0.5f, 3}, {1, 0.8f}});
    EXPECT_FLOAT_EQ(line.At(0.3f), 0.3f);
    EXPECT_TRUE(line.IsNormalised());
    EXPECT_FALSE(hill.IsNormalised());
    EXPECT_NEAR(hill.At(0.4999f), 2, 0.01);
    EXPECT_EQ(hill.At(0.5f), 3);
    EXPECT_EQ(hill.At(7), 0.8f);
    EXPECT_THROW(Curve({{1, 1}, {0, 0}}), std::invalid_argument);
}

} // namespace
} // namespace pino
