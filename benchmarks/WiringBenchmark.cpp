/*
 * Measures the way of an event through the dispatcher to a command with injected members, with and
 * without pooling. The context binds three singletons and one command; each dispatch runs
 * CountCommand, which adds the payload to the count in First. That count shows at the end whether
 * every dispatch arrived.
 */
#include <benchmark/benchmark.h>

#include "runtime/World.h"
#include "wiring/BaseContext.h"
#include "wiring/Command.h"

namespace pino {
namespace {

enum class BenchmarkEvent { COMMAND };
struct First {
    int count = 0;
};
// Types of their own, so that each injected member has a separate binding to look up.
struct Second : First {};
struct Third : First {};

struct CountCommand : Command {
    Inject<First> first{this};
    Inject<Second> second{this};
    Inject<Third> third{this};
    // The counts of Second and Third stay 0, so a payload of 1 raises the first count by exactly
    // 1.
    void Execute() override { first->count += second->count + third->count + Data<int>(); }
};

struct BenchmarkContext : BaseContext {
    explicit BenchmarkContext(bool pooled) : BaseContext(ContextType::TEST), isPooled(pooled) {}
    // Reads isPooled, so it may run only once the constructor has finished.
    void mapBindings() override {
        Bind<First>().ToSingleton();
        Bind<Second>().ToSingleton();
        Bind<Third>().ToSingleton().CrossContext();
        auto& binding = commandBinder.Bind(BenchmarkEvent::COMMAND).To<CountCommand>();
        if (isPooled) binding.Pooled();
    }
    bool isPooled;
};

// An event with a payload to a command with three injected members.
void DispatchToCommand(benchmark::State& state) {
    Clock clock;
    World world(clock);
    auto& context =
        StartContext<BenchmarkContext>(world.CreateRoot("root").AddComponent<BaseRoot>(), state.range(0));
    for (auto _ : state) context.dispatcher.Dispatch(BenchmarkEvent::COMMAND, 1);
    if (context.GetInstance<First>()->count < state.iterations()) state.SkipWithError("commands were lost");
}
BENCHMARK(DispatchToCommand)->ArgName("pooled")->Arg(0)->Arg(1);

} // namespace
} // namespace pino
