#include "game/RandomRound.h"
#include "practice/table/TableObserver.h"

namespace pino {
namespace {

using enum ServerCommandTypes;

TEST(GameTableTest, ComputerPlayersFinishEveryFormOfGame) {
    std::uint64_t seed = 1;
    for (const rules::TableForm& form : rules::AllForms()) {
        TableOptions options{.players = form.players, .rounds = form.players, .rules = form.rules};
        options.isComputer.fill(true);
        TableObserver observer(options);
        Clock clock;
        GameTable table(observer, options, ++seed, clock);
        for (int steps = 0; steps < 20000 && !observer.isClosed; ++steps) {
            clock.Step(0.5);
            table.Step();
        }
        ASSERT_TRUE(observer.isOver && observer.isClosed);
        EXPECT_EQ(observer.rounds, options.rounds);
        EXPECT_EQ(observer.timeOuts, 0);
    }
}

} // namespace
} // namespace pino
