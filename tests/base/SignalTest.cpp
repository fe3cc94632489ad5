/*
 * Checks that a CallbackList lets go of receivers that have died, while the living one is still
 * called exactly once.
 */
#include "base/Signal.h"

#include <gtest/gtest.h>

#include "base/Ref.h"

namespace pino {
namespace {

TEST(CallbackList, ForgetsReceiversThatAreGoneWithoutBeingCalled) {
    struct Receiver : Tracked {
        void Hear() { ++heard; }
        int heard = 0;
    };
    CallbackList<> list;
    Receiver lasting;
    list.Add({&lasting, &Receiver::Hear});
    for (int i = 0; i < 1000; ++i) {
        Receiver passing;
        list.Add({&passing, &Receiver::Hear});
    }
    // Looked at before Call, so the thousand dead ones must have gone without it.
    EXPECT_LT(list.Size(), 10u);
    list.Call();
    EXPECT_EQ(lasting.heard, 1);
}

} // namespace
} // namespace pino
