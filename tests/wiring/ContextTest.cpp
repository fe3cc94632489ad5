/*
 * Starts small contexts in a test world and compares what their commands, listeners and injected
 * objects note in the shared trace with an expected log. The first tests send events between
 * contexts that share an enumeration, and destroy contexts on the way to see who still hears them.
 * The next ones cover the start of a context and the popups an event opens. The last two resolve
 * injected members through bindings that reach across contexts, and check which binding holds once
 * its context is gone. Take empties the trace, so an expectation covers what happened since the
 * Take before it.
 */
#include "wiring/WiringFixture.h"

namespace pino {
namespace {

struct Hearer : Tracked {
    void Hear(const Event& event) { WiringTest::trace.push_back(name + " hears " + event.Key().Name()); }
    std::string name;
};
struct NoteCommand : Command {
    void Execute() override { WiringTest::trace.push_back(Context().Root()->Name() + " runs"); }
};

// --- Events

struct RelayTest : WiringTest {
    // Binds the note commands before map runs, so a test can add its own bindings to them. The
    // hearer joins after Start has returned and so hears nothing of the start itself.
    TestContext& Make(const std::string& name, std::function<void(TestContext&)> map = {}) {
        TestContext& made = Start(name, [&](TestContext& context) {
            context.commandBinder.Bind(TestEvent::ONE).To<NoteCommand>();
            context.commandBinder.Bind(TestEvent::TWO).To<NoteCommand>();
            if (map) map(context);
        });
        // Held by pointer, so the address given to the dispatcher stays the same when the vector
        // grows.
        hearers.push_back(std::make_unique<Hearer>());
        hearers.back()->name = name;
        made.dispatcher.AddListener(TestEvent::ONE, hearers.back().get(), &Hearer::Hear);
        return made;
    }
    std::vector<std::unique_ptr<Hearer>> hearers;
};

TEST_F(RelayTest, SharedEventsReachEveryContextOnce) {
    const Log one = {"a runs", "a hears TestEvent::ONE"}, two = {"b runs", "b hears TestEvent::ONE"},
              three = {"c runs", "c hears TestEvent::ONE"};
    const auto join = [](std::initializer_list<Log> logs) {
        Log all;
        for (const Log& part : logs) all.insert(all.end(), part.begin(), part.end());
        return all;
    };
    const auto share = [](TestContext& context) { context.RegisterCrossContextEvents<TestEvent>(); };
    TestContext& a = Make("a");
    TestContext& b = Make("b", share);
    TestContext& c = Make("c", share);
    // The context that dispatches comes first, then the others in the order of their start: b, a,
    // c. a is reached although it did not register the events itself.
    b.dispatcher.Dispatch(TestEvent::ONE);
    EXPECT_EQ(Take(), join({two, one, three}));
    b.Root()->DestroyNow(); // the other one still shares them
    a.dispatcher.Dispatch(TestEvent::ONE);
    EXPECT_EQ(Take(), join({one, three}));
    c.Root()->DestroyNow();
    // With c gone, none of those that registered the events is left, so a tells only itself.
    a.dispatcher.Dispatch(TestEvent::ONE);
    EXPECT_EQ(Take(), one);
}

// Outlives its Execute: Retain keeps it until End, which TestEvent::TWO calls, has reached
// Release.
struct HoldCommand : Command {
    void Execute() override {
        Retain();
        dispatcher->AddListener(TestEvent::TWO, this, &HoldCommand::End);
    }
    void End() {
        dispatcher->RemoveListener(TestEvent::TWO, this, &HoldCommand::End);
        // This is the event that started the command. Were the context still binding, a second
        // HoldCommand would start here.
        dispatcher->Dispatch(OtherEvent::SAME);
        // Shows that a held command can still reach other contexts: this is what a's command and
        // hearer note last in the test below.
        dispatcher->Dispatch(TestEvent::ONE);
        Release();
    }
};

// Dispatching TWO in a runs a's own command, the first "a runs". It also reaches the held command
// of b, whose ONE then brings "a runs" and "a hears TestEvent::ONE". No "b runs" appears, since b
// was destroyed before.
TEST_F(RelayTest, DestroyedContextLivesUntilItsLastCommandEnds) {
    TestContext& a = Make("a", [](TestContext& context) { context.RegisterCrossContextEvents<TestEvent>(); });
    TestContext& b = Make(
        "b", [](TestContext& context) { context.commandBinder.Bind(OtherEvent::SAME).To<HoldCommand>(); });
    b.dispatcher.Dispatch(OtherEvent::SAME);
    const auto life = b.weak_from_this();
    // Destroys the hearer of b, which leaves the held command as the one listener this test still
    // has there.
    hearers.pop_back();
    b.Root()->DestroyNow();
    world.Settle();
    // The weak pointer has not expired although the root is gone and the world has settled: the
    // retained command keeps the context alive until its Release.
    EXPECT_FALSE(life.expired());
    a.dispatcher.Dispatch(
        TestEvent::TWO); // the command still hears and is heard, but its context binds no more
    EXPECT_EQ(Take(), (Log{"a runs", "a runs", "a hears TestEvent::ONE"}));
    EXPECT_TRUE(life.expired());
    EXPECT_EQ(a.GetInstance<ContextModel>()->Loaded().size(), 1u);
}

// --- Start

struct StartCommand : Command {
    Inject<ContextModel> contexts{this};
    void Execute() override {
        // Notes whether the context is already listed while its own start command runs. The test
        // expects "start", so listing has to come after it.
        WiringTest::trace.push_back(contexts->IsLoaded(ContextType::LOBBY) ? "start, loaded" : "start");
    }
};

TEST_F(WiringTest, ContextIsListedAfterItsStart) {
    // The address of the trace serves as the listener's identity. The trace is static and so
    // outlives the world that calls back.
    Shared().contextModel.onChange.AddListener(
        &trace, [&] { trace.push_back(std::to_string(Shared().contextModel.Loaded().size()) + " loaded"); });
    const auto map = [](TestContext& context) {
        trace.push_back("map");
        context.commandBinder.Bind(ContextEvent::START).To<StartCommand>();
    };
    TestContext& first = Start("first", map, ContextType::LOBBY);
    TestContext& second = Start("second", {}, ContextType::LOBBY);
    EXPECT_EQ(Take(), (Log{"map", "start", "1 loaded", "2 loaded"}));
    // Two contexts of the same type are counted one by one, so the type stays loaded until the
    // second is gone too.
    first.Root()->DestroyNow();
    EXPECT_TRUE(Shared().contextModel.IsLoaded(ContextType::LOBBY));
    second.Root()->DestroyNow();
    EXPECT_FALSE(Shared().contextModel.IsLoaded(ContextType::LOBBY));
}

TEST_F(WiringTest, EventsOpenPopups) {
    // Replaces the hook that opens a popup, so the ids land in the trace. The command's note comes
    // first, then the popups in the order of their To calls.
    Shared().openPopup = [](EnumValue id) { trace.push_back(id.Name()); };
    TestContext& context = Start("root", [](TestContext& made) {
        made.popupBinder.Bind(TestEvent::ONE).To(OtherEvent::SAME).To(TestEvent::TWO);
        made.commandBinder.Bind(TestEvent::ONE).To<NoteCommand>();
    });
    context.dispatcher.Dispatch(TestEvent::ONE);
    EXPECT_EQ(Take(), (Log{"root runs", "OtherEvent::SAME", "TestEvent::TWO"}));
}

// --- Injection

struct IModel {
    virtual ~IModel() = default;
    int a = 1;
};
// The virtual base puts the IModel part at an address of its own, so a binding under both
// interfaces must convert the pointer for each. A plain reinterpretation would read the wrong
// member.
struct ICardModel : virtual IModel {
    int b = 2;
};
struct Partner;
// Needs Partner, which in turn needs IModel, that is, this very object. OnInjected notes
// "injected" only if partner is already set by then, so the pair also tests how such a ring is
// resolved.
struct CardModel : Injectable, virtual ICardModel {
    CardModel() { WiringTest::trace.push_back("made"); }
    void OnInjected() override { WiringTest::trace.push_back(partner ? "injected" : "alone"); }
    Inject<Partner> partner{this};
};
struct Partner : Injectable {
    Inject<IModel> model{this};
};
struct Stack {
    int count = 0;
};
struct User : Injectable {
    Inject<IModel> model{this};
    Inject<ICardModel> cardModel{this};
    Inject<Partner> partner{this};
    Inject<Stack> stack{this};
};

TEST_F(WiringTest, InjectedMembersComeFromTheBindings) {
    TestContext& context = Start("root", [](TestContext& made) {
        made.Bind<IModel, ICardModel>().To<CardModel>().ToSingleton().CrossContext();
        made.Bind<Partner>().ToSingleton().CrossContext();
        made.Bind<Stack>();
    });
    // Binding a singleton makes nothing yet; the first injection that asks for it does.
    EXPECT_EQ(Take(), Log{});
    User one;
    EXPECT_THROW((void)one.stack->count, std::runtime_error); // not injected yet
    context.Inject(one);
    // Made once, although one.model, one.cardModel and the partner's model all ask for it.
    EXPECT_EQ(Take(), (Log{"made", "injected"}));
    // The other context has no bindings of its own. It gets the same singletons through
    // CrossContext, so nothing new is noted.
    const auto two = Start("other").Create<User>();
    EXPECT_EQ(Take(), Log{});
    EXPECT_EQ(two->cardModel.Get(), one.cardModel.Get());
    EXPECT_EQ(static_cast<IModel*>(one.cardModel.Get()), one.model.Get()); // one object, two addresses
    EXPECT_EQ(one.model->a + one.cardModel->b, 3);
    EXPECT_EQ(one.partner->model.Get(), one.model.Get()); // singletons that need each other

    // What is missing is looked up at its use.
    EXPECT_THROW((void)two->stack->count, std::runtime_error);
    // The first binding of Stack stayed within its context, which is why two found none. This one
    // crosses, and the member finds it at its next use without a new injection.
    context.Bind<Stack>().CrossContext();
    two->stack->count = 5;
    EXPECT_EQ(two->stack->count, 5); // its own
    // Stack is no singleton, so the 5 written through two does not show here.
    EXPECT_EQ(one.stack->count, 0);
}

struct Config {
    int number = 0;
};
// Differs from Config in its number alone, so a reader shows which binding it got: 0 for the
// app's, 1 for the test's.
struct FakeConfig : Config {
    FakeConfig() { number = 1; }
};
struct Reader : Injectable {
    Inject<Config> config{this};
};

TEST_F(WiringTest, LastBindingHoldsAndEndsWithItsContext) {
    TestContext& app = Start("app", [](TestContext& made) { made.BindCrossContextSingleton<Config>(); });
    Reader before, meanwhile;
    app.Inject(before);
    TestContext& test =
        Start("test", [](TestContext& made) { made.BindCrossContextSingleton<Config, FakeConfig>(); });
    app.Inject(meanwhile);
    // An object injected earlier keeps what it got; the later binding counts for those injected
    // after it.
    EXPECT_EQ(before.config->number, 0);
    EXPECT_EQ(meanwhile.config->number, 1);
    test.Root()->DestroyNow();
    world.Settle();
    EXPECT_EQ(meanwhile.config->number, 0); // its object is gone: the binding before holds again

    // One that is not tied to its context stays until somebody binds anew.
    for (int i = 0; i < 2; ++i) {
        TestContext& lobby =
            Start("lobby", [](TestContext& made) { made.Bind<Stack>().ToSingleton().CrossContext(); });
        const auto stack = app.GetInstance<Stack>();
        // The second pass finds 0 again, not the 1 left by the first, which proves that the new
        // binding brought a new object.
        EXPECT_EQ(stack->count++, 0);
        lobby.Root()->DestroyNow();
        world.Settle();
        // The lobby is gone, yet its singleton is still found with the count raised above.
        EXPECT_EQ(app.GetInstance<Stack>()->count, 1);
    }
    // A value that is gone counts as missing.
    auto& root = world.CreateRoot("value");
    app.Bind<SceneObject>().ToValue(root);
    EXPECT_EQ(app.GetInstance<SceneObject>().get(), &root);
    root.DestroyNow();
    EXPECT_THROW(app.GetInstance<SceneObject>(), std::runtime_error);
}

} // namespace
} // namespace pino
