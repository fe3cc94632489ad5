/*
 * Checks the order and timing the World guarantees: component hooks, delayed destruction,
 * routines, layout, signals and the time it may rest. Most tests step a clock by hand, run a frame
 * and compare what has happened since. Exact logs are compared, so a hook that runs twice or a
 * frame too early fails as well.
 */
#include <gtest/gtest.h>

#include "base/Signal.h"
#include "runtime/World.h"
#include "runtime/motion/Tweens.h"

namespace pino {
namespace {

struct Probe : Component {
    Probe(std::string aName, std::vector<std::string>& aLog) : name(std::move(aName)), log(aLog) {}
    void Note(const char* hook) { log.push_back(name + "." + hook); }
    void OnInstantiate() override { Note("created"); }
    void OnShown() override { Note("shown"); }
    void OnRegister() override { Note("registered"); }
    void OnFirstShown() override { Note("first"); }
    void OnFrame() override { Note("frame"); }
    void OnHidden() override { Note("hidden"); }
    void OnDestroyed() override { Note("destroyed"); }
    std::string name;
    std::vector<std::string>& log;
};

using Log = std::vector<std::string>;

// The log is declared before the world and so outlives it, because probes may still write to it
// while the world is torn down. Take empties the log, so each comparison sees just what came after
// the last one.
struct WorldTest : testing::Test {
    void Frame(double seconds = 0.01) {
        clock.Step(seconds);
        world.RunFrame();
    }
    Log Take() { return std::exchange(log, {}); }
    Clock clock;
    Log log;
    World world{clock};
};

TEST_F(WorldTest, HooksRunInOrder) {
    SceneObject& top = world.Build(nullptr, "top", [&](SceneObject& root) {
        root.AddComponent<Probe>("a", log);
        root.AddChild("below").AddComponent<Probe>("b", log);
        EXPECT_TRUE(log.empty());
    });
    // Nothing runs until the whole tree is built. Creating and registering go from the children
    // up, so a parent finds them ready, while showing goes from the parent down. Registering waits
    // for the next frame, and OnFrame for the one after.
    EXPECT_EQ(Take(), (Log{"b.created", "a.created", "a.shown", "b.shown"}));
    Frame();
    EXPECT_EQ(Take(), (Log{"b.registered", "a.registered", "a.first", "b.first"}));
    Frame();
    EXPECT_EQ(Take(), (Log{"a.frame", "b.frame"}));
    top.SetActive(false);
    EXPECT_EQ(Take(), (Log{"b.hidden", "a.hidden"}));
    Frame();
    EXPECT_EQ(Take(), Log{});
    top.SetActive(true);
    Take();
    top.Destroy();
    // A second Destroy changes nothing. The hooks run in the next frame, once for each component.
    top.Destroy();
    EXPECT_EQ(Take(), Log{});
    Frame();
    EXPECT_EQ(Take(), (Log{"b.hidden", "a.hidden", "b.destroyed", "a.destroyed"}));
}

// As popups do.
struct PutsItselfOnScreen : Component {
    explicit PutsItselfOnScreen(SceneObject& aScreen) : screen(aScreen) {}
    void OnInstantiate() override { Object().SetParent(&screen); }
    SceneObject& screen;
};

TEST_F(WorldTest, AllAreShownWhenTheFirstPutsThemOnTheScreen) {
    SceneObject& screen = world.CreateRoot("screen");
    world.Build(nullptr, "popup", [&](SceneObject& root) {
        root.AddComponent<PutsItselfOnScreen>(screen);
        root.AddComponent<Probe>("form", log);
    });
    // The first component moves the object onto a running screen while the hooks are still being
    // called. The probe after it must nevertheless be created before it is shown, and each hook
    // must come once.
    EXPECT_EQ(Take(), (Log{"form.created", "form.shown"}));
    Frame();
    EXPECT_EQ(Take(), (Log{"form.registered", "form.first"}));
}

TEST_F(WorldTest, DestroyedObjectWorksButNoLongerCounts) {
    SceneObject& root = world.CreateRoot("root");
    SceneObject& child = root.AddChild("child");
    SceneObject& inner = child.AddChild("inner");
    const Ref<SceneObject> ref = &inner;
    // Destroy takes the child out of counts and searches at once, but the object and its links
    // stay usable until the world settles. Until then a descendant can be moved elsewhere and so
    // be kept.
    child.Destroy();
    EXPECT_EQ(root.ChildCount(), 0u);
    EXPECT_EQ(world.Find("inner"), nullptr);
    EXPECT_EQ(child.FindDeepChild("inner"), &inner);
    EXPECT_EQ(child.Parent(), &root);
    EXPECT_TRUE(ref);
    inner.SetParent(&root); // taken out in time, it lives on
    world.Settle();
    EXPECT_TRUE(ref);
    EXPECT_TRUE(inner.IsRunning());
    root.DestroyNow();
    EXPECT_FALSE(ref);
}

struct Worker : Component {
    Worker(Log& aLog) : log(aLog) {}
    Routine Work(int count) {
        for (int i = 0; i < count; ++i) {
            log.push_back(std::to_string(i));
            co_await Seconds(1);
        }
        co_await Inner();
        log.push_back("end");
    }
    Routine Inner() {
        co_await EndOfFrame();
        log.push_back("inner");
        throw std::runtime_error("meant to fail");
    }
    Log& log;
};

TEST_F(WorldTest, RoutinesWaitNestAndEndWithTheirObject) {
    SceneObject& object = world.CreateRoot("root");
    auto& worker = object.AddComponent<Worker>(log);
    // A routine runs up to its first wait inside StartRoutine, which is why "0" is there before
    // any frame.
    const RoutineHandle first = worker.StartRoutine(worker.Work(1));
    EXPECT_EQ(Take(), Log{"0"});
    Frame(0.5);
    EXPECT_EQ(Take(), Log{});
    Frame(0.5);
    EXPECT_EQ(Take(), Log{"inner"}); // its failure ended this routine only
    EXPECT_FALSE(RoutineRunner::IsRunning(first));
    worker.StartRoutine(worker.Work(9));
    Frame(1);
    // Hiding the object ends its routine for good. Showing it again does not resume it, so no "2"
    // follows in the next frame.
    object.SetActive(false);
    object.SetActive(true);
    Frame(1);
    EXPECT_EQ(Take(), (Log{"0", "1"}));
}

TEST_F(WorldTest, RectanglesFollowTheirParents) {
    SceneObject& root = world.CreateRoot("root");
    root.SetRectangle({{0, 0}, {0, 0}, {0, 0}, {0, 0}, {200, 100}});
    SceneObject& child = root.AddChild("child");
    RectSettings settings = RectSettings::Stretched();
    settings.SetOffsets({10, 10}, {-30, -20});
    child.SetRectangle(settings);
    // The offsets are taken off the parent's size: 200 - 10 - 30 = 160 and 100 - 10 - 20 = 70. The
    // child spans 10 to 170 and 10 to 80, so its centre is at 90, 45.
    EXPECT_EQ(child.Size(), (Vec2{160, 70}));
    EXPECT_EQ(child.WorldPosition(), Vec3(90, 45));
    root.SetSize({400, 100});
    EXPECT_EQ(child.Size(), (Vec2{360, 70}));
    SceneObject& turned = world.CreateRoot("turned");
    turned.SetRotation({10, 20, 30});
    turned.SetScale({2, 2, 2});
    // With true the child keeps its place in the world, so the turn and scale of the new parent
    // must be cancelled out. Its x remains 190, the centre of 10 to 370.
    child.SetParent(&turned, true);
    EXPECT_NEAR(child.WorldPosition().x, 190, 1e-3);
    EXPECT_NEAR(child.ToWorld().Rotation().z, 0, 1e-3);
}

TEST(Signal, ListenersAreSafeWhileItRuns) {
    struct Listener : Tracked {
        void Hear(int value) {
            heard += value;
            if (signal) signal->RemoveListener(this, &Listener::Hear);
        }
        int heard = 0;
        Signal<int>* signal = nullptr;
    };
    Signal<int> signal;
    Listener stays, leaves;
    leaves.signal = &signal;
    signal.AddListener(&leaves, &Listener::Hear);
    signal.AddListener(&stays, &Listener::Hear);
    signal.AddListener(&stays, &Listener::Hear);
    signal.AddOnce(&stays, [&](int) { stays.heard += 100; });
    {
        Listener gone;
        signal.AddListener(&gone, &Listener::Hear);
    }
    signal.Dispatch(1);
    signal.RemoveListener(&stays, &Listener::Hear);
    signal.Dispatch(1);
    EXPECT_EQ(leaves.heard, 1);
    // The first dispatch gives 1 for each of the two registrations and 100 from AddOnce.
    // RemoveListener takes away one registration, so the second dispatch adds 1 more: 103. The
    // destroyed listener has dropped out by itself, and leaves removed itself while the signal was
    // running.
    EXPECT_EQ(stays.heard, 103);
}

static Routine Sleep(double seconds) { co_await Seconds(seconds); }
// The condition is read through a pointer, so the test can change it while the routine waits. The
// variable has to outlive the routine.
static Routine SleepAndWait(const bool* isReady) { co_await Seconds(2, [isReady] { return *isReady; }); }
static Routine SleepUntilDue(const double* left) { co_await UntilDue([left] { return *left; }); }
static Routine Poll(const bool* isReady) {
    co_await Until([isReady] { return *isReady; });
    co_await NextFrame();
}

static Routine Look(RoutineHandle other, bool* isRunning) {
    co_await NextFrame();
    *isRunning = RoutineRunner::IsRunning(other);
}

// Whoever starts one unless it runs would else wait for ever.
TEST_F(WorldTest, ARoutineThatHasEndedInThisFrameRunsNoMore) {
    bool isRunning = true;
    // The sleeper is started first, being the argument, and ends in the same frame in which Look
    // goes on. Look must already find it ended.
    world.Routines().Start(Look(world.Routines().Start(Sleep(0)), &isRunning));
    world.RunFrame();
    EXPECT_FALSE(isRunning);
}

static Routine CountSeconds(int* seconds) {
    for (;; ++*seconds) co_await Seconds(1);
}

TEST_F(WorldTest, CountsEachSecondAlsoWithLongFrames) {
    int seconds = 0;
    world.Routines().Start(CountSeconds(&seconds));
    for (int i = 1; i <= 300; ++i) {
        // The time by which a frame overshoots must count towards the next second. After 54 frames
        // 5.022 seconds have passed; if each wait began anew at its frame, it would take 55 frames
        // to count 5.
        Frame(0.093);
        EXPECT_EQ(seconds, int(i * 0.093));
    }
}

TEST_F(WorldTest, KnowsHowLongItMayRest) {
    EXPECT_GT(world.Rest(), 1000);
    bool isReady = false;
    world.Routines().Start(Poll(&isReady)); // nobody knows when
    // A condition without a known time has to be polled, so the rest is short instead of endless.
    EXPECT_NEAR(world.Rest(), 0.08, 1e-6);
    isReady = true;
    Frame(0.01);
    EXPECT_EQ(world.Rest(), 0);
    Frame(0.01);
    world.Routines().Start(Sleep(3));
    EXPECT_NEAR(world.Rest(), 3, 1e-6);
    SceneObject& object = world.CreateRoot("object");
    object.Destroy(2);
    Tweens(object).MoveX(1, 1).After(0.5);
    // The earliest of all waits counts: the tween starts in 0.5, before the destruction at 2 and
    // the sleeper at 3. While it moves there is no rest, and after 1.7 seconds 0.3 remain until
    // the destruction.
    EXPECT_NEAR(world.Rest(), 0.5, 1e-6);
    Frame(0.7);
    EXPECT_EQ(world.Rest(), 0);
    Frame(1);
    EXPECT_NEAR(world.Rest(), 0.3, 1e-6);
}

TEST_F(WorldTest, SleepsUntilAnEventComesOrSomethingIsDue) {
    bool isReady = false;
    const RoutineHandle waiting = world.Routines().Start(SleepAndWait(&isReady));
    Frame(3);
    // The 2 seconds are over, so just the condition is missing. Time alone cannot bring it about,
    // and the world may rest until an event does.
    EXPECT_EQ(world.Rest(), NEVER);
    isReady = true;
    EXPECT_LE(world.Rest(), 0);
    Frame(0.01);
    EXPECT_FALSE(RoutineRunner::IsRunning(waiting));

    double left = 5;
    const RoutineHandle due = world.Routines().Start(SleepUntilDue(&left));
    EXPECT_NEAR(world.Rest(), 5, 1e-6);
    left = 0; // an event has changed it
    // The time left is asked again in each frame, not fixed at the start, so the routine ends long
    // before 5 seconds.
    Frame(0.01);
    EXPECT_FALSE(RoutineRunner::IsRunning(due));
}

} // namespace
} // namespace pino
