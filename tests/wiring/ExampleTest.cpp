// The running example of docs/wiring.md.
#include "wiring/WiringFixture.h"

namespace pino {
namespace {

// An event, with the type of its payload.
enum class GreetingEvent {
    REQUESTED, // std::string, whom
    SPOKEN,    // Greeting
};
struct Greeting {
    std::string text;
};

// A model.
struct GreetingModel {
    int count = 0;
};

// A command.
class GreetCommand : public Command {
    Inject<GreetingModel> model{this};

public:
    void Execute() override { RetainFor(Greet(Data<std::string>())); }

private:
    Routine Greet(std::string name) {
        co_await Seconds(1);
        ++model->count;
        dispatcher->Dispatch(GreetingEvent::SPOKEN, Greeting{"Good evening, " + name});
    }
};

// A view: shows, and raises signals.
class GreetingView : public BaseView {
public:
    Signal<std::string> onName;
    std::string shown;
};

// Its mediator.
class GreetingMediator : public BaseMediator<GreetingView> {
    void UpdateListeners(bool toAdd) override {
        view->onName.UpdateListener(toAdd, this, &GreetingMediator::OnName);
        dispatcher->UpdateListener(toAdd, GreetingEvent::SPOKEN, this, &GreetingMediator::OnSpoken);
    }
    void OnName(std::string name) { dispatcher->Dispatch(GreetingEvent::REQUESTED, name); }
    void OnSpoken(const Greeting& greeting) { view->shown = greeting.text; }
};

// What belongs together, bound in the context of a scene.
class GreetingContext : public BaseContext {
public:
    GreetingContext() : BaseContext(ContextType::TEST) {}
    void mapBindings() override {
        Bind<GreetingModel>().ToSingleton();
        commandBinder.Bind(GreetingEvent::REQUESTED).To<GreetCommand>();
        mediationBinder.Bind<GreetingView>().To<GreetingMediator>();
    }
};
class GreetingRoot : public BaseRoot {
    void OnInstantiate() override { StartContext<GreetingContext>(*this); }
};

TEST_F(WiringTest, Example) {
    auto& root = world.CreateRoot("root").AddComponent<GreetingRoot>();
    auto& view = root.Object().AddChild("greeting").AddComponent<GreetingView>();
    Frame();
    view.onName.Dispatch("Ada");
    Frame(1);
    EXPECT_EQ(view.shown, "Good evening, Ada");
    EXPECT_EQ(root.Context()->GetInstance<GreetingModel>()->count, 1);
}

} // namespace
} // namespace pino
