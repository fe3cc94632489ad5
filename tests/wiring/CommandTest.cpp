/*
 * Checks how commands bound to an event run: side by side or in sequence, held, failed, pooled or
 * ended from outside. The three commands share one body, which writes its name to a common trace
 * and then looks up in the payload what else to do. A test therefore dispatches an event with a
 * plan of functions by command name, and compares the trace from Take with the expected order.
 * Frame moves the clock for routines that wait.
 */
#include "wiring/WiringFixture.h"

namespace pino {
namespace {

// Notes its name and does what the payload tells the command of that name.
struct Step : Command {
    explicit Step(std::string aName) : name(std::move(aName)) {}
    void Execute() override {
        WiringTest::trace.push_back(name);
        // Looks the payload up by its type, which has to be the same as Plan below. Without a
        // payload there is no plan and the command only writes its name.
        const auto* plan = FindData<std::map<std::string, std::function<void(Step&)>>>();
        if (plan && plan->contains(name)) plan->at(name)(*this);
    }
    using Command::Context;
    using Command::Fail;
    using Command::Release;
    using Command::Retain;
    using Command::RetainFor;
    using Command::StartRoutine;
    void Note() { WiringTest::trace.push_back(name + " called"); }
    // Ends at the first frame whose time has reached the mark. The trace is written before the
    // exception, so even a failing wait leaves its line.
    Routine Wait(double seconds, bool toThrow = false) {
        const double end = Context().GetWorld().GetClock().FrameTime() + seconds;
        co_await Until([this, end] { return Context().GetWorld().GetClock().FrameTime() >= end; });
        WiringTest::trace.push_back(name + " waited");
        if (toThrow) throw std::runtime_error("meant to fail");
    }
    std::string name;
};
struct A : Step {
    A() : Step("a") {}
};
struct B : Step {
    B() : Step("b") {}
};
struct C : Step {
    C() : Step("c") {}
};
using Plan = std::map<std::string, std::function<void(Step&)>>;

struct CommandTest : WiringTest {
    // ONE runs its three commands side by side, TWO one after another. Members are initialised in
    // the order they are declared, so the context has to stand before the dispatcher that refers
    // to it.
    TestContext& context = Start("root", [](TestContext& made) {
        made.commandBinder.Bind(TestEvent::ONE).To<A>().To<B>().To<C>();
        made.commandBinder.Bind(TestEvent::TWO).To<A>().To<B>().To<C>().InSequence();
    });
    EventDispatcher& dispatcher = context.dispatcher;
    std::shared_ptr<Step> held;
    Signal<> signal;
    // Keeps a command waiting and hands it to the test, which can release or fail it later. Each
    // use overwrites held, so a test with two waiting commands has to copy the first.
    std::function<void(Step&)> hold = [this](Step& step) {
        step.Retain();
        held = std::static_pointer_cast<Step>(step.shared_from_this());
    };
};

TEST_F(CommandTest, RunTogetherOrInSequence) {
    struct Case {
        const char* what;
        TestEvent event;
        Plan plan;
        Log expected;
    };
    const auto fail = [](Step& step) { step.Fail(); };
    const auto raise = [](Step&) { throw std::runtime_error("meant to fail"); };
    const auto atOnce = [](Step& step) { step.Retain(), step.Release(); };
    // Side by side, neither holding nor failing stops the others. In a sequence both do, unless
    // the release comes before Execute returns.
    for (const Case& each : std::vector<Case>{
             {"together", TestEvent::ONE, {}, {"a", "b", "c"}},
             {"together, held", TestEvent::ONE, {{"a", hold}}, {"a", "b", "c"}},
             {"together, failed", TestEvent::ONE, {{"a", fail}, {"b", raise}}, {"a", "b", "c"}},
             {"sequence", TestEvent::TWO, {}, {"a", "b", "c"}},
             {"sequence, held", TestEvent::TWO, {{"b", hold}}, {"a", "b"}},
             {"sequence, released within", TestEvent::TWO, {{"b", atOnce}}, {"a", "b", "c"}},
             {"sequence, failed", TestEvent::TWO, {{"b", fail}}, {"a", "b"}},
             {"sequence, exception", TestEvent::TWO, {{"a", raise}}, {"a"}},
         }) {
        dispatcher.Dispatch(each.event, each.plan);
        EXPECT_EQ(Take(), each.expected) << each.what;
    }
    // Only exceptions are logged. The commands that merely called Fail leave no entry.
    EXPECT_EQ(errors, (Log{"B at TestEvent::ONE: meant to fail", "A at TestEvent::TWO: meant to fail"}));
}

TEST_F(CommandTest, SequencesMayGoOnAfterFailures) {
    // With GO_ON a failure counts as an end like any other, whether it is an exception within
    // Execute or a Fail that comes later.
    context.commandBinder.Bind(TestEvent::THREE).To<A>().To<B>().To<C>().InSequence(OnFailure::GO_ON);
    dispatcher.Dispatch(TestEvent::THREE,
                        Plan{{"a", [](Step&) { throw std::runtime_error("meant to fail"); }}, {"b", hold}});
    EXPECT_EQ(Take(), (Log{"a", "b"}));
    held->Fail();
    EXPECT_EQ(Take(), Log{"c"});
}

// Two runs of the same sequence wait at different commands, each with its own payload. Releasing
// the first runs its b and c, as its plan holds only a, while the second still waits at b.
TEST_F(CommandTest, SequencesGoOnOnceAndKeepApart) {
    dispatcher.Dispatch(TestEvent::TWO, Plan{{"a", hold}});
    const auto first = held;
    dispatcher.Dispatch(TestEvent::TWO, Plan{{"b", hold}}); // the same one again, while the first waits
    EXPECT_EQ(Take(), (Log{"a", "a", "b"}));
    first->Release();
    EXPECT_EQ(Take(), (Log{"b", "c"}));
    first->Release(); // too late
    first->Fail();
    first->Retain();
    EXPECT_EQ(Take(), Log{});
    // The failure ends the second run for good, so the release after it cannot bring c.
    held->Fail();
    held->Release();
    EXPECT_EQ(Take(), Log{});
    // One that starts inside another runs to its end first.
    dispatcher.Dispatch(TestEvent::TWO, Plan{{"b", [&](Step&) { dispatcher.Dispatch(TestEvent::TWO); }}});
    EXPECT_EQ(Take(), (Log{"a", "b", "a", "b", "c", "c"}));
}

// TWO already has the sequence of the fixture, and these two bindings are added to it. The failing
// a ends only that sequence. In the second dispatch the c of its own binding is missing, because
// it was bound for once.
TEST_F(CommandTest, BindingsOfAnEventKeepTheirOwnFlags) {
    const auto fail = [](Step& step) { step.Fail(); };
    context.commandBinder.Bind(TestEvent::TWO).To<C>().Once();
    context.commandBinder.Bind(TestEvent::TWO).To<B>().To<A>();
    dispatcher.Dispatch(TestEvent::TWO, Plan{{"a", fail}, {"b", fail}});
    EXPECT_EQ(Take(), (Log{"a", "c", "b", "a"})); // the sequence has ended, the others run
    dispatcher.Dispatch(TestEvent::TWO);
    EXPECT_EQ(Take(), (Log{"a", "b", "c", "b", "a"}));
}

// The first command is done and serves the second dispatch too. That one then waits for a signal,
// so the third dispatch gets another object. After the signal the first is free again and is taken
// for the fourth.
TEST_F(CommandTest, PooledObjectsAreReusedWhenFree) {
    context.commandBinder.Bind(TestEvent::THREE).To<A>().Pooled();
    std::vector<Step*> objects;
    const auto note = [&](Step& step) { objects.push_back(&step); };
    dispatcher.Dispatch(TestEvent::THREE, Plan{{"a", note}});
    dispatcher.Dispatch(TestEvent::THREE,
                        Plan{{"a", [&](Step& step) { note(step), signal.AddOnce(&step, &Step::Note); }}});
    dispatcher.Dispatch(TestEvent::THREE, Plan{{"a", note}}); // the other one still has a callback
    signal.Dispatch();
    dispatcher.Dispatch(TestEvent::THREE, Plan{{"a", note}});
    EXPECT_EQ(objects[0], objects[1]);
    EXPECT_NE(objects[1], objects[2]);
    EXPECT_EQ(objects[0], objects[3]);
}

// Neither command is retained, yet the callback and the routine still find them alive later. The
// signal is raised twice and the callback runs once.
TEST_F(CommandTest, CallbacksAndRoutinesKeepTheCommand) {
    dispatcher.Dispatch(TestEvent::ONE, Plan{{"a", [&](Step& step) { signal.AddOnce(&step, &Step::Note); }},
                                             {"b", [](Step& step) { step.StartRoutine(step.Wait(1)); }}});
    Take();
    signal.Dispatch();
    signal.Dispatch();
    Frame(1);
    EXPECT_EQ(Take(), (Log{"a called", "b waited"}));

    dispatcher.Dispatch(TestEvent::TWO, Plan{{"a", [](Step& step) { step.RetainFor(step.Wait(1)); }},
                                             {"b", [](Step& step) { step.RetainFor(step.Wait(1, true)); }}});
    Frame(1);
    // The wait of a ends in this frame and lets b start. Its own second begins only now, so it
    // needs the next frame.
    EXPECT_EQ(Take(), (Log{"a", "a waited", "b"}));
    Frame(1); // the exception fails the sequence
    EXPECT_EQ(Take(), (Log{"b waited"}));
    EXPECT_EQ(errors, Log{"B at TestEvent::TWO: meant to fail"});

    // So does one in a callback.
    dispatcher.Dispatch(TestEvent::TWO, Plan{{"a", [&](Step& step) {
                                                  step.Retain();
                                                  // The callback that throws was added first and fails
                                                  // the sequence. The release that follows in the same
                                                  // dispatch comes too late, and b does not run.
                                                  signal.AddOnce(&step,
                                                                 [] { throw std::runtime_error("again"); });
                                                  signal.AddOnce(&step, &Step::Release);
                                              }}});
    signal.Dispatch();
    EXPECT_EQ(Take(), Log{"a"});
    EXPECT_EQ(errors.back(), "A at TestEvent::TWO: again");
}

TEST_F(CommandTest, WaitingEndsFromOutside) {
    // Written with enum because Until is also the name of what Step::Wait calls. The lambda copies
    // the value, as it runs after this function has returned.
    const auto wait = [&](std::optional<enum Until> until) {
        return [this, until](Step& step) {
            if (until)
                step.Retain(*until);
            else
                step.Retain();
            step.StartRoutine(step.Wait(1));
            signal.AddListener(&step, &Step::Note);
        };
    };
    HeldCommands& commands = *context.GetInstance<HeldCommands>();
    struct Case {
        std::optional<enum Until> until;
        void (HeldCommands::*end)();
        Log expected;
    };
    const Log goesOn = {"a called", "a waited"};
    // The order matters. The fourth case leaves its command waiting with a listener that stays,
    // and ConnectionLost in the fifth ends it. Otherwise "a called" would appear twice there.
    for (const Case& each : std::vector<Case>{{Until::TABLE, &HeldCommands::TableClosed, {"b", "c"}},
                                              {Until::TABLE, &HeldCommands::ConnectionRestored, {"b", "c"}},
                                              {Until::CONNECTION, &HeldCommands::ConnectionLost, {}},
                                              {Until::CONNECTION, &HeldCommands::TableClosed, goesOn},
                                              {{}, &HeldCommands::ConnectionLost, goesOn}}) {
        dispatcher.Dispatch(TestEvent::TWO, Plan{{"a", wait(each.until)}});
        EXPECT_EQ(Take(), Log{"a"});
        (commands.*each.end)();
        // Tells the two outcomes apart: a command whose waiting goes on answers here and in the
        // frame after, one that was ended adds nothing. The b and c of a sequence that went on
        // were written before this.
        signal.Dispatch(); // the command's own listener and routine are silent once its waiting was ended
        Frame(1);
        EXPECT_EQ(Take(), each.expected);
    }
}

} // namespace
} // namespace pino
