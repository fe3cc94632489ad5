/*
 * Checks the order in which views and their mediators are set up, shown and taken down, and which
 * context provides the mediator. The views and mediators note each callback in the shared trace
 * under the name of their scene object. Scenes are either built whole with a root in them or
 * extended at run time, where Frame lets the world catch up. The last test checks that a second
 * binding for the same key is refused with both places named.
 */
#include <gmock/gmock.h>

#include "wiring/WiringFixture.h"

namespace pino {
namespace {

void Note(const std::string& what) {
    WiringTest::trace.push_back(what);
}

struct NameView : BaseView {
    void OnInstantiate() override {
        // Moving this early changes the parent before a mediator is looked up, so the context
        // above the new parent is the one that counts. It stays where it is if there is no
        // container.
        if (SceneObject* container = GetWorld().Find("container"); container && moves)
            Object().SetParent(container);
    }
    void OnInjected() override { Note(Object().Name() + " injected"); }
    void UpdateListeners(bool toAdd) override { Note(Object().Name() + (toAdd ? " listens" : " is deaf")); }
    void OnFirstShown() override { Note(Object().Name() + " first shown"); }
    void OnDestroyed() override { Note(Object().Name() + " destroyed"); }
    Signal<> onClick;
    bool moves = false;
};
struct MovingView : NameView {
    // Set in the constructor, because OnInstantiate already reads it.
    MovingView() { moves = true; }
};

// The members of the base are reached through this->, since the base depends on the template
// parameter and plain names would not be found.
template <class View>
struct NameMediator : BaseMediator<View> {
    explicit NameMediator(const char* aName = "mediator") : name(aName) {}
    void Say(const char* what) { Note(this->Object().Name() + "'s " + name + " " + what); }
    void OnInstantiate() override { Say("made"); }
    void OnInjected() override { Say("injected"); }
    void OnRegister() override { Say("registered"); }
    void OnRemove() override { Say("removed"); }
    void UpdateListeners(bool toAdd) override {
        // The same two lines add and remove, depending on toAdd, so what was added is also what
        // gets removed.
        this->view->onClick.UpdateListener(toAdd, this, &NameMediator::OnClick);
        this->dispatcher->UpdateListener(toAdd, TestEvent::ONE, this, &NameMediator::OnEvent);
    }
    // Goes through the context's dispatcher, so a click on one view is heard by the mediators of
    // the others too.
    void OnClick() { this->dispatcher->Dispatch(TestEvent::ONE); }
    void OnEvent() { Say("hears"); }
    const char* name;
};
struct OtherMediator : NameMediator<NameView> {
    OtherMediator() : NameMediator("other") {}
};

struct ViewTest : WiringTest {
    static void Map(TestContext& context) {
        context.mediationBinder.Bind<NameView>().To<NameMediator<NameView>>();
        context.commandBinder.Bind(ContextEvent::START).To<StartCommand>();
    }
    struct StartCommand : Command {
        void Execute() override { Note("START"); }
    };
};

// Starts its context while the scene is still being built, which lets the test check that START
// waits for the views below it.
struct ViewRoot : BaseRoot {
    void OnInstantiate() override { StartContext<TestContext>(*this, &ViewTest::Map); }
};

TEST_F(ViewTest, ViewsOfASceneAreReadyWhenItsContextStarts) {
    SceneObject& root = world.Build(nullptr, "root", [](SceneObject& made) {
        made.AddComponent<ViewRoot>();
        SceneObject& outer = made.AddChild("outer");
        outer.AddComponent<NameView>();
        outer.AddChild("inner").AddComponent<NameView>();
    });
    const auto ready = [](const std::string& name) {
        return Log{name + " injected", name + " listens", name + "'s mediator made",
                   name + "'s mediator injected", name + "'s mediator registered"};
    };
    // Children are completed before their parents, and START follows when both are done. Being
    // shown goes the other way round, outer before inner.
    Log expected = ready("inner");
    for (const std::string& line : ready("outer")) expected.push_back(line);
    expected.push_back("START");
    EXPECT_EQ(Take(), expected);
    Frame();
    EXPECT_EQ(Take(), (Log{"outer first shown", "inner first shown"}));

    // Added at run time: complete when the world settles, so the event that came with it is not heard.
    SceneObject& added = root.AddChild("added");
    auto& view = added.AddComponent<NameView>();
    // The new view has no mediator until the next frame, so just the two older ones hear this.
    root.Get<BaseRoot>()->Context()->dispatcher.Dispatch(TestEvent::ONE);
    EXPECT_EQ(Take(), (Log{"inner's mediator hears", "outer's mediator hears"}));
    Frame();
    expected = ready("added");
    expected.push_back("added first shown");
    EXPECT_EQ(Take(), expected);
    view.onClick.Dispatch();
    // The older mediators hear the click's event too. The new one registered last and so is the
    // last to note it.
    EXPECT_EQ(Take().back(), "added's mediator hears");

    // Takes effect in the next frame. The mediator leaves first, while its view still exists, then
    // the view drops its listeners and is destroyed.
    added.Destroy();
    Frame();
    EXPECT_EQ(Take(), (Log{"added's mediator removed", "added is deaf", "added destroyed"}));
}

TEST_F(ViewTest, NearestContextMediates) {
    TestContext& first = Start("first", [](TestContext& context) {
        context.mediationBinder.Bind<NameView>().To<NameMediator<NameView>>();
        context.mediationBinder.Bind<MovingView>().To<NameMediator<MovingView>>();
    });
    TestContext& second = Start("second", [](TestContext& context) {
        // Two mediators for one view type: b gets both, in the order they are bound here.
        context.mediationBinder.Bind<NameView>().To<NameMediator<NameView>>().To<OtherMediator>();
    });
    // The target that MovingView looks up by name. The plain views do not move, so a, b and c stay
    // where they are made.
    second.Root()->AddChild("container");
    const auto mediators = [&] {
        Frame();
        Log found;
        // Keeps one line for each mediator that was set up and drops the other callbacks.
        for (const std::string& line : Take())
            if (line.ends_with("registered")) found.push_back(line);
        return found;
    };
    first.Root()->AddChild("a").AddComponent<NameView>();
    second.Root()->AddChild("b").AddComponent<NameView>();
    // Without a root above it, the view falls to the first context, hence one mediator for c and
    // no "other".
    world.CreateRoot("c").AddComponent<NameView>(); // below no root
    EXPECT_EQ(mediators(), (Log{"a's mediator registered", "b's mediator registered", "b's other registered",
                                "c's mediator registered"}));
    world.CreateRoot("moves").AddComponent<MovingView>(); // below the second, which has no mediator for it
    EXPECT_EQ(mediators(), Log{});
    // The first context does have a mediator for MovingView, but it must not step in for the
    // nearer one. Both contexts are of the same type, so the message names TestContext twice.
    EXPECT_EQ(errors, Log{"MovingView has no mediator in TestContext, only in TestContext"});
}

TEST_F(ViewTest, TwoFeaturesCannotHaveTheSame) {
    TestContext& context = Start("root", Map);
    context.popupBinder.Bind(TestEvent::ONE).To(OtherEvent::SAME);
    // Returns the text of the error, or an empty string if nothing was thrown, which then fails
    // the match.
    const auto message = [](auto bind) -> std::string {
        try {
            bind();
        } catch (const std::logic_error& error) {
            return error.what();
        }
        return "";
    };
    // Bind itself throws, before any To. The pattern must match the whole message and leaves the
    // line numbers open, so edits above do not break it.
    EXPECT_THAT(message([&] { context.mediationBinder.Bind<NameView>(); }),
                testing::MatchesRegex("NameView is bound twice: ViewTest.cpp:[0-9]+ and ViewTest.cpp:[0-9]+"));
    EXPECT_THAT(message([&] { context.popupBinder.Bind(TestEvent::ONE); }),
                testing::MatchesRegex("TestEvent::ONE is bound twice: ViewTest.cpp:[0-9]+ and ViewTest.cpp:[0-9]+"));
}

} // namespace
} // namespace pino
