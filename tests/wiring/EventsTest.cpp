/*
 * Tests the event dispatcher by itself, without a context or a world. One hearer type offers
 * handlers with different parameters and writes down what arrives, and the tests compare that with
 * the expected log. They cover matching a payload to a handler, listeners that come and go during
 * a dispatch, and the names that events and types get in the log.
 */
#include <gtest/gtest.h>

#include "wiring/WiringFixture.h"

namespace pino {
namespace {

struct Plain {
    int number = 0;
};

struct EventHearer : Tracked {
    void OnData(const Plain& plain) { heard.push_back("data " + std::to_string(plain.number)); }
    void OnText(std::string text) { heard.push_back(text); }
    void OnEvent(const Event& event) { heard.push_back(event.Key().Name() + (event.HasData() ? "+" : "-")); }
    // With a dispatcher set, it swaps itself for OnEvent in the middle of the dispatch that called
    // it. Without one it stays and notes "nothing" each time.
    void OnNothing() {
        heard.push_back("nothing");
        if (dispatcher) dispatcher->RemoveListener(TestEvent::ONE, this, &EventHearer::OnNothing);
        if (dispatcher) dispatcher->AddListener(TestEvent::ONE, this, &EventHearer::OnEvent);
    }
    Log heard;
    EventDispatcher* dispatcher = nullptr;
};

TEST(Events, ReachListenersWithTheirPayload) {
    EventDispatcher dispatcher;
    EventHearer hearer;
    dispatcher.AddListener(TestEvent::ONE, &hearer, &EventHearer::OnData);
    dispatcher.AddListener(TestEvent::ONE, &hearer, &EventHearer::OnEvent);
    dispatcher.AddListener(TestEvent::TWO, &hearer, &EventHearer::OnText);
    // Both listeners of ONE hear this, in the order they were added: "data 7", then
    // "TestEvent::ONE+", the plus standing for a payload.
    dispatcher.Dispatch(TestEvent::ONE, Plain{7});
    dispatcher.Dispatch(TestEvent::ONE);        // the first one fails, the second hears it
    dispatcher.Dispatch(OtherEvent::SAME, 1.5); // the same number in another enumeration
    // A string literal is sent, but the handler takes a std::string, so the payload has to arrive
    // as one.
    dispatcher.Dispatch(TestEvent::TWO, "text");
    dispatcher.RemoveListener(TestEvent::ONE, &hearer, &EventHearer::OnData);
    dispatcher.Dispatch(TestEvent::ONE, Plain{8});
    EXPECT_EQ(hearer.heard, (Log{"data 7", "TestEvent::ONE+", "TestEvent::ONE-", "text", "TestEvent::ONE+"}));
}

TEST(Events, ListenersChangeWhileAnEventIsTold) {
    EventDispatcher dispatcher;
    EventHearer first, second;
    first.dispatcher = &dispatcher;
    dispatcher.AddListener(TestEvent::ONE, &first, &EventHearer::OnNothing);
    dispatcher.AddListener(TestEvent::ONE, &second, &EventHearer::OnNothing);
    {
        EventHearer gone;
        // Its hearer dies before the first dispatch without being removed by hand. The dispatcher
        // must drop it, or it would call into a dead object.
        dispatcher.AddListener(TestEvent::ONE, &gone, &EventHearer::OnNothing);
    }
    dispatcher.Dispatch(TestEvent::ONE);
    dispatcher.Dispatch(TestEvent::ONE);
    // OnEvent was added during the first dispatch but hears only the second. The removal does not
    // make the dispatcher skip the second hearer either.
    EXPECT_EQ(first.heard, (Log{"nothing", "TestEvent::ONE-"}));
    EXPECT_EQ(second.heard, (Log{"nothing", "nothing"}));
}

TEST(Events, AreNamedInTheLog) {
    EXPECT_EQ(EnumValue(TestEvent::TWO).Name(), "TestEvent::TWO");
    // No enumerator has this number, so the name falls back to the type and the number. LARGE does
    // have a name, but its 900 is printed as a number as well.
    EXPECT_EQ(EnumValue(static_cast<TestEvent>(5)).Name(), "TestEvent 5");
    EXPECT_EQ(EnumValue(TestEvent::LARGE).Name(), "TestEvent 900");
    EXPECT_EQ(TypeKey::Of<Plain>().Name(), "Plain");
}

} // namespace
} // namespace pino
