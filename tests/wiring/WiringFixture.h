/*
 * Gives the wiring tests a world, a clock they step by hand and a trace of what happened. Start
 * hangs a context with the test's own bindings on a new root, Frame moves time on, and Take hands
 * over the trace and empties it. Log lines of every level are collected in errors.
 */
#pragma once
#include <functional>
#include <gtest/gtest.h>

#include "base/Log.h"
#include "runtime/World.h"
#include "wiring/BaseContext.h"
#include "wiring/BaseView.h"
#include "wiring/Command.h"
#include "wiring/SharedWiring.h"

namespace pino {

enum class TestEvent { ONE, TWO, THREE, LARGE = 900 };
enum class OtherEvent { SAME };
using Log = std::vector<std::string>;

// A context whose bindings the test writes down.
struct TestContext : BaseContext {
    explicit TestContext(std::function<void(TestContext&)> aMap = {}, ContextType type = ContextType::TEST)
        : BaseContext(type), map(std::move(aMap)) {}
    void mapBindings() override {
        // A test without bindings passes an empty function, and calling that would throw.
        if (map) map(*this);
    }
    std::function<void(TestContext&)> map;
};

struct TestRoot : BaseRoot {};

struct WiringTest : testing::Test {
    WiringTest() {
        // The trace is static and would otherwise carry over from the test before.
        trace.clear();
        log::SetListener([this](LogLevel, std::string_view text) { errors.emplace_back(text); });
    }
    // The listener holds this, so it must go before the fixture does.
    ~WiringTest() override { log::SetListener({}); }

    TestContext& Start(const std::string& name, std::function<void(TestContext&)> map = {},
                       ContextType type = ContextType::TEST) {
        return StartContext<TestContext>(world.CreateRoot(name).AddComponent<TestRoot>(), std::move(map),
                                         type);
    }
    void Frame(double seconds = 0.01) {
        // Time moves first, so the frame already sees it.
        clock.Step(seconds);
        world.RunFrame();
    }
    SharedWiring& Shared() { return world.System<SharedWiring>(); }
    Log Take() { return std::exchange(trace, {}); }

    static inline Log trace; // what happened, in order
    Log errors;
    Clock clock;
    World world{clock};
};

} // namespace pino
