/*
 * Checks that the choices for a new table always fit together and survive being sent and stored.
 * The tests change a TableCreationModel through its setters, each of which may correct other
 * values, and read the outcome from Data(). Order matters, because a later choice overrules an
 * earlier one that it contradicts. The last test passes the same data through WriteTableChoice and
 * a store in memory.
 */
#include "lobby/create/TableCreation.h"

#include <gtest/gtest.h>

#include "connection/preferences/PreferenceStore.h"

namespace pino {
namespace {

using enum PinoRule;

TEST(TableCreation, ChoicesStayConsistent) {
    using Model = TableCreationModel;
    // Rounds snap to a value that suits the number of players, and a tie goes upwards: two becomes
    // three, while 100 ends at 36. A stake of 40 becomes 50. What a rule or a single round forces
    // to zero is remembered, so 50 comes back once the stake is possible again.
    const struct {
        const char* what;
        void (*change)(Model&);
        int players, rounds, stake;
    } cases[] = {
        {"at first", [](Model&) {}, 3, 3, 1},
        {"the smallest stake for four", [](Model& m) { m.SetPlayers(4); }, 4, 4, 3},
        {"two rounds are as near to three as to one", [](Model& m) { m.SetRounds(2); }, 3, 3, 1},
        {"a single round is for fun", [](Model& m) { m.SetRounds(1); }, 3, 1, 0},
        {"a stake needs a round for each", [](Model& m) { m.SetRounds(1), m.SetInput(5); }, 3, 3, 5},
        {"nobody plays for love and chips", [](Model& m) { m.SetRule(PLAY_FOR_LOVE, true), m.Init(m.Data()); }, 3, 3, 0},
        {"he has changed his mind", [](Model& m) { m.SetInput(50), m.SetRule(PLAY_FOR_LOVE, true), m.SetRule(PLAY_FOR_LOVE, false); }, 3, 3, 50},
        {"for the rounds, too", [](Model& m) { m.SetInput(50), m.SetRounds(1), m.SetRounds(6); }, 3, 6, 50},
        {"and is one more", [](Model& m) { m.SetRule(PLAY_FOR_LOVE, true), m.SetPlayers(4), m.SetRule(PLAY_FOR_LOVE, false); }, 4, 4, 3},
        {"nearest values", [](Model& m) { m.SetInput(40), m.SetRounds(100), m.SetPlayers(9); }, 4, 36, 50},
    };
    for (const auto& [what, change, players, rounds, stake] : cases) {
        Model model;
        change(model);
        EXPECT_EQ(model.Data().playerNum, players) << what;
        EXPECT_EQ(model.Data().rounds, rounds) << what;
        EXPECT_EQ(model.Data().input, stake) << what;
    }
}

TEST(TableCreation, EveryRuleCanBeHadAndAllCombinationsCanBePlayed) {
    for (const int players : {3, 4}) {
        for (int wanted = 0; wanted < PINO_RULE_COUNT; ++wanted) {
            // Each rule is switched on after each other one, also after itself. The later wish
            // must win over a contradicting earlier one, so nothing but CanHaveRule may keep it
            // out.
            for (int before = 0; before < PINO_RULE_COUNT; ++before) {
                TableCreationModel model;
                model.SetPlayers(players);
                model.SetRule(PinoRule(before), true);
                model.SetRule(PinoRule(wanted), true);
                EXPECT_EQ(model.HasRule(PinoRule(wanted)), model.CanHaveRule(PinoRule(wanted)));
                EXPECT_TRUE(model.Data().Form().IsPlayable());
                // Seven minus the players swaps three and four, so a set of rules made for one
                // number is tried with the other.
                model.SetPlayers(7 - players);
                EXPECT_TRUE(model.Data().Form().IsPlayable());
                model.SetRule(PinoRule(wanted), false);
                EXPECT_FALSE(model.HasRule(PinoRule(wanted)));
            }
        }
    }
    TableCreationModel three;
    EXPECT_FALSE(three.CanHaveRule(TRADING)) << "without partners";
}

TEST(TableCreation, RulesBringOthersAlong) {
    TableCreationModel model;
    // Compares as sets, so the order in which the model lists its rules does not matter.
    const auto has = [&](std::initializer_list<PinoRule> rules) {
        return rules::RuleSet(rules) == rules::RuleSet::FromNumbers(model.Data().rules);
    };
    model.SetRule(DURCH, true);
    // AMERICAN pushes DURCH out and brings two rules along. Four players add two more, which go
    // again with three. Without BIGGER_DECK it cannot stay, but HALF_PENALTY can.
    model.SetRule(AMERICAN, true);
    EXPECT_TRUE(has({AMERICAN, BIGGER_DECK, HALF_PENALTY}));
    model.SetPlayers(4);
    EXPECT_TRUE(has({AMERICAN, BIGGER_DECK, HALF_PENALTY, TRADING, NO_DABB}));
    model.SetPlayers(3);
    EXPECT_TRUE(has({AMERICAN, BIGGER_DECK, HALF_PENALTY}));
    model.SetRule(BIGGER_DECK, false);
    EXPECT_TRUE(has({HALF_PENALTY}));

    TableData stored = model.Data();
    stored.rules = {int(TRADING), int(CALLING), 42};
    model.Init(stored);
    EXPECT_TRUE(has({CALLING})) << "what cannot be played is left out";
    // The raw list is counted as well, because the comparison of sets might hide a leftover 42.
    EXPECT_EQ(model.Data().rules.size(), 1u);
}

TEST(TableCreation, TravelsAndIsRemembered) {
    TableCreationModel model;
    model.SetRule(DURCH, true);
    model.SetRule(HALF_PENALTY, true);
    model.SetStars(3);
    model.SetPrivacy(GamePrivacy::PRIVATE);
    EXPECT_EQ(WriteTableChoice(model.Data()),
              TypedArray({Short(3), Short(10), Short(0), "1,9", Int(1), Short(1), Short(3)}));

    MemoryStore<IPreferenceStore> device;
    EXPECT_EQ(LoadTableChoice(device, true).rounds, 3);
    SaveTableChoice(device, model.Data());
    EXPECT_EQ(WriteTableChoice(LoadTableChoice(device, true)), WriteTableChoice(model.Data()));
    // Without premium the stored choice is passed over in favour of what a new model holds.
    EXPECT_EQ(WriteTableChoice(LoadTableChoice(device, false)), WriteTableChoice(TableCreationModel().Data())) << "takes premium";
    for (const char* damaged : {"", "{", "[]", "7"}) {
        device.Set("STANDARD_CREATE_TABLE_NEW", damaged);
        EXPECT_EQ(LoadTableChoice(device, true).playerNum, 3) << damaged;
    }
}

} // namespace
} // namespace pino
