/*
 * Checks the models behind a table one at a time: seating and rules from the setup message, turn
 * times, the wait for missing players, recent players, the restart vote, hints, records and the
 * choice of rules. Tests on TableTest send a message to a model, step the clock where time
 * matters, and compare state and recorded events. The others need no context and build their
 * objects directly. Several tests go on from the state their earlier lines have left, so their
 * steps can't be reordered.
 */
#include "game/TableFixture.h"
#include "game/table/GameHintModel.h"
#include "game/table/PlayerTime.h"
#include "game/table/RestartTableModel.h"
#include "game/table/RuleSelector.h"

namespace pino {
namespace {

std::vector<int> Seats(const CardPlayers& players) {
    std::vector<int> seats;
    for (const CardPlayerPtr& player : players) seats.push_back(player->seat);
    return seats;
}

TEST_F(TableTest, RulesTravelAsTextOrAsAList) {
    // The same two rules, once as text to be parsed and once as a list of numbers, must end in
    // equal model.rules.
    for (const Value& rules : {Value("[6, 8]"), Value(TypedArray{Int(6), Int(8)})}) {
        model.Setup(SetupMessage(4, 2, rules));
        EXPECT_EQ(model.rules, (std::vector{6, 8}));
    }
}

TEST_F(TableTest, SeatsPlayersInLocalOrder) {
    Listen(GameEvent::LEAVE_POSSIBLE);
    // The result equals the number of fields in the message: the player count, four players, the
    // rounds, the rules and the stake make 8. The uneven spaces in the rules are meant to be
    // accepted.
    EXPECT_EQ(model.Setup(SetupMessage(4, 2, "[6, 0,8, 12]")), 8u); // the last rule is younger than this client
    EXPECT_EQ(Take(), std::vector<std::string>{"GameEvent::SETUP"});
    // Local order starts with the user and goes round the table: from seat 2 on that is 2, 3, 0,
    // 1. PlayerAt takes the server's seat instead, so seat 0 is third locally, holds hands[2] and
    // is the team mate opposite.
    EXPECT_EQ(Seats(model.localPlayers), (std::vector{2, 3, 0, 1}));
    EXPECT_EQ(model.rules, (std::vector{6, 0, 8, 12}));
    EXPECT_TRUE(model.IsLateGiveUpCondition() && model.lastTableData.specialRules);
    EXPECT_EQ(model.TeamMate(), model.PlayerAt(0));
    EXPECT_EQ(model.PlayerAt(0)->hand, &model.hands[2]);
    // Four stakes of 100 make 400, less the tribute of 0.1 from FakeSurroundings: 360.
    EXPECT_EQ(model.Jackpot(), 360);
    EXPECT_EQ(surroundings.resets, 1);
    // Three of the four, as the user is not counted among the recent players.
    EXPECT_EQ(Get<RecentPlayersModel>().GetPlayers().size(), 3u);
    model.SetActivePlayer(model.myPlayer);
    model.NextPlayer();
    EXPECT_EQ(model.activePlayer->seat, 3);
    model.AssignHands(1);
    // AssignHands was given seat 1, and the seat before it is the dealer.
    EXPECT_EQ(model.PlayerAt(0)->handType, HandType::DEALER);

    model.Setup(SetupMessage(3, 1));
    EXPECT_EQ(Seats(model.localPlayers), (std::vector{1, 2, 0}));
    EXPECT_EQ(model.PlayerAt(0)->won, &model.won[3]); // the place opposite stays free
    EXPECT_EQ(model.PlayerAt(2)->team, 2);
    // With three at the table each is a team alone, so there is no team mate.
    EXPECT_EQ(model.TeamMate(), nullptr);
    model.SetActivePlayer(model.myPlayer);
    model.NextPlayer();
    EXPECT_EQ(model.activePlayer->seat, 0);
}

// A refused message must leave the model as it was. Each bad message is therefore compared with
// the state after one good Setup and PreSetup: same players, three rounds, not paused, no event
// told and no second reset of the message counter.
TEST_F(TableTest, RefusesMessagesThatDoNotFit) {
    model.Setup(SetupMessage(4, 2));
    model.PreSetup(
        {Value(TypedArray{Byte(1), false, Short(2), Int(30'000), "t", "c"}), TypedArray{Short(3), 20'000, 9'000}});
    // Copies the list of pointers, so even players rebuilt with equal contents would be noticed.
    const CardPlayers before = model.serverPlayers;
    // Listening starts after the good setup, whose own events would otherwise be in told.
    Listen(GameEvent::LEAVE_POSSIBLE);
    std::vector<std::string> errors;
    log::SetListener([&](LogLevel, std::string_view text) { errors.emplace_back(text); });

    // Nine rounds against the three in force: a PreSetup that stored these times before refusing
    // its other half would show in model.rounds.
    const TypedArray times{Short(9), 1, 1};
    const std::vector<std::function<void()>> bad = {
        [&] { model.Setup(SetupMessage(5, 2)); },
        [&] { model.Setup(SetupMessage(2, 1)); },
        [&] { model.Setup(SetupMessage(4, 2, "[3; 1]")); },
        [&] { model.Setup(SetupMessage(4, -1)); }, // the user is not among them
        [&] {
            // Announces three players but ends after the first.
            model.Setup({Short(3), Player("me", "Mia")});
        },
        [&] {
            model.PreSetup({Value(TypedArray{Byte(2), true, Short(2), 0, "", ""}), times});
        },
        [&] {
            // The first half would be accepted and sets the pause, the second lacks its times. If
            // the halves were stored one by one, model.paused would be true below.
            model.PreSetup({Value(TypedArray{Byte(0), true, Short(2), 0, "", ""}), TypedArray{Short(3)}});
        },
        [&] { model.AssignHands(4); },
        [&] { model.AssignHands(-1); },
    };
    for (const auto& message : bad) EXPECT_FALSE(Guarded("message", message));
    // The listener refers to the local errors, so it has to be gone before the test returns.
    log::SetListener({});
    // One report for each refusal: Guarded turns the exception into a logged error and a false
    // result.
    EXPECT_EQ(errors.size(), bad.size());
    EXPECT_TRUE(told.empty());
    EXPECT_EQ(model.serverPlayers, before);
    EXPECT_EQ(model.rounds, 3);
    EXPECT_FALSE(model.paused);
    EXPECT_EQ(surroundings.resets, 1);
}

TEST_F(TableTest, TimesTurnsByPhase) {
    auto& time = Get<PlayerTime>();
    Listen(PinoEvent::CALLING_EARLY_CLICK);
    model.Setup(SetupMessage(3, 0));
    // Counts as 20 full seconds, the odd 999 milliseconds are dropped; with them the share below
    // would not be exactly 0.5.
    model.longTime = 20'999;
    model.shortTime = 10'000;
    model.SetPhase(GamePhase::MELDING);
    time.SetPassedTime(5'000);
    clock.Step(5);
    // 5 seconds already passed and 5 stepped are 10 of 20, which leaves 1 - 10 / 20 = 0.5.
    EXPECT_FLOAT_EQ(time.GetRemaining(), 0.5f);
    model.SetPhase(GamePhase::MELDING); // goes on
    EXPECT_FLOAT_EQ(time.GetRemaining(), 0.5f);
    model.SetPhase(GamePhase::PLAYING);
    clock.Step(15);
    // The new phase starts afresh with the short time of 10 seconds. The value may fall below
    // zero: 1 - 15 / 10 = -0.5.
    EXPECT_FLOAT_EQ(time.GetRemaining(), -0.5f);
    model.paused = true;
    time.Restart();
    time.Start();
    clock.Step(5);
    // Under a pause the time stands still, even after Restart and Start.
    EXPECT_FLOAT_EQ(time.GetRemaining(), 1);
    // Two events for three calls of SetPhase, because setting the current phase again tells
    // nothing.
    EXPECT_EQ(Take(), (std::vector<std::string>{"PinoEvent::PHASE_CHANGED", "PinoEvent::PHASE_CHANGED"}));
}

TEST_F(TableTest, WaitsForMissingPlayers) {
    model.PreSetup({Value(TypedArray{Byte(0), false, Short(2), Int(30'000), "", ""}), TypedArray{Short(3), 0, 0}});
    model.Setup(SetupMessage(3, 0));
    model.ChipsGame({Int(0)});
    // A ChipsGame of 0 leaves the stake of the setup in place.
    EXPECT_EQ(model.input, 100);
    Listen(GameEvent::LEAVE_POSSIBLE);
    // Keeps the old info while the seat is made free, to put the same player back later.
    const auto info = std::exchange(model.PlayerAt(1)->info, PlayerInfo::FreeSeat());
    model.PlayerChanged(model.PlayerAt(1));
    clock.Step(10);
    EXPECT_EQ(model.MissingPlayerCount(), 1);
    // The budget is 30 seconds from PreSetup, and 10 have run while the seat was free.
    EXPECT_DOUBLE_EQ(model.RemainingMissingPlayerTime(), 20);
    model.PlayerAt(1)->info = info;
    model.PlayerChanged(model.PlayerAt(1));
    clock.Step(10);
    // With everybody back the time no longer runs, but what was used is not given back.
    EXPECT_DOUBLE_EQ(model.RemainingMissingPlayerTime(), 20);
    EXPECT_EQ(Take(), (std::vector<std::string>{"GameEvent::COUNTDOWN", "GameEvent::PLAYER_CHANGED",
                                                "GameEvent::COUNTDOWN", "GameEvent::PLAYER_CHANGED"}));
    // A comeback keeps the 20 seconds left, a fresh setup starts again with 30. The comeback has
    // to come first, as the fresh setup wipes the used time.
    for (const auto& [isComeback, left] : {std::pair{true, 20}, {false, 30}}) {
        model.Setup(SetupMessage(3, 0), isComeback);
        EXPECT_DOUBLE_EQ(model.RemainingMissingPlayerTime(), left);
    }
}

TEST_F(TableTest, RecentPlayersKeepTheNewest) {
    auto& recent = Get<RecentPlayersModel>();
    const auto add = [&](int number) {
        recent.AddPlayer({std::make_shared<PlayerInfo>(PlayerInfo{.uid = std::to_string(number)})});
    };
    // Adds 0 to 21, one more than the list holds, so 0 drops out and the newest stands in front.
    for (int i = 0; i < 22; ++i) add(i);
    add(5); // known: nobody is dropped for him
    ASSERT_EQ(recent.GetPlayers().size(), 21u);
    EXPECT_EQ(recent.GetPlayers().front().playerInfo->uid, "21");
    EXPECT_EQ(recent.GetPlayers().back().playerInfo->uid, "1");
}

TEST_F(TableTest, RestartVote) {
    auto& vote = Get<RestartTableModel>();
    vote.UpdateVotes(
        {.roundsLimit = 3, .numberOfYesVotes = 1, .numberOfRequiredVotes = 3, .voteResultIndex = 2});
    EXPECT_TRUE(vote.votingEnabled && vote.votedNo == 1 && vote.voteResultType == VoteResultType::REJECT);
    // Index 2 was the rejection and 3 is out of range. The check comes before anything is stored,
    // so votedYes is still 1 afterwards.
    EXPECT_THROW(vote.UpdateVotes({.voteResultIndex = 3}), ProtocolError);
    EXPECT_EQ(vote.votedYes, 1);
    // Ends the vote but keeps the number of rounds it was about.
    vote.Reset();
    EXPECT_TRUE(!vote.votingEnabled && vote.totalRounds == 3);
}

// AddHint takes a plain pointer, and Tracked lets the model notice that a hint has been destroyed
// without RemoveHint.
struct Hint : IGameHint, Tracked {
    explicit Hint(int aPriority) : priority(aPriority) {}
    int Priority() const override { return priority; }
    void Show() override { isShown = true; }
    void Hide() override { isShown = false; }
    void Destroy() override { isDestroyed = true; }
    const Tracked& AsTracked() const override { return *this; }
    int priority;
    bool isShown = false, isDestroyed = false;
};

TEST(GameHints, ShowTheMostImportant) {
    GameHintModel hints;
    Hint low(1), high(5);
    hints.AddHint(&low);
    hints.AddHint(&high);
    EXPECT_TRUE(!low.isShown && high.isShown);
    {
        Hint gone(9);
        hints.AddHint(&gone);
        EXPECT_FALSE(high.isShown);
    }
    // The hint of priority 9 no longer exists but was never removed; ShowNext has to pass over it
    // and find the one of priority 5.
    hints.ShowNext();
    EXPECT_TRUE(high.isShown);
    hints.RemoveHint(&high);
    EXPECT_TRUE(low.isShown);
    hints.Clear();
    // Clear destroys what the model still holds; high was removed before and is left alone.
    EXPECT_TRUE(low.isDestroyed && !high.isDestroyed);
}

TEST(Records, KeepTheirFields) {
    const TableEndDTO end{.levelProgress = LevelProgressDTO{.levelUpList = {{.level = 4}, {.level = 5}}},
                          .tableEndPlayerList = {{.playerIndex = 2, .rank = 1}}};
    const auto read = ReadRecord<TableEndDTO>(WriteRecord(end));
    EXPECT_EQ(read.levelProgress->levelUpList[1].level, 5);
    EXPECT_EQ(read.tableEndPlayerList[0].playerIndex, 2);
    const std::string package = "de.mholbrin.requests.serialization.";
    // Fields missing in this record are accepted and the optional one stays empty, whereas
    // RoundStartData below refuses an empty record.
    EXPECT_FALSE(ReadRecord<TableEndDTO>({package + "common.TableEndDTO", {}}).levelProgress);
    EXPECT_EQ(ReadRecord<PauseDTO>({package + "common.PauseDTO", {{"pausesLeft", 2}}}).pausesLeft, 2);

    EXPECT_THROW(ReadRecord<PauseDTO>({package + "common.CardDTO", {}}), ProtocolError);
    // The type of a number counts too: the int 2 was read above, a Short is refused.
    EXPECT_THROW(ReadRecord<PauseDTO>({package + "common.PauseDTO", {{"pausesLeft", Short(2)}}}),
                 ProtocolError);
    EXPECT_THROW(ReadRecord<RoundStartData>({package + "RoundStartData", {}}), ProtocolError);
}

TEST(RuleSelector, KeepsRulesConsistent) {
    using enum PinoRule;
    const auto numbers = [](std::initializer_list<PinoRule> rules) {
        std::vector<int> list;
        for (const PinoRule rule : rules) list.push_back(static_cast<int>(rule));
        return list;
    };
    RuleSelector selector;
    // Shared with the selector, which edits this very list; the returned data tells what to change
    // in the display.
    const auto active = std::make_shared<std::vector<int>>();
    selector.SetActiveRules(active);
    EXPECT_EQ(selector.ChangedPlayerNum(4).rulesToEnable, numbers({TRADING}));
    const RuleSelectorData american = selector.ActivatedRule(static_cast<int>(AMERICAN));
    EXPECT_EQ(american.rulesToActivate, numbers({BIGGER_DECK, TRADING, NO_DABB, HALF_PENALTY}));
    EXPECT_EQ(american.rulesToDeactivate, numbers({CALLING, DURCH, UNTENDURCH}));
    EXPECT_EQ(*active, numbers({AMERICAN, BIGGER_DECK, TRADING, NO_DABB, HALF_PENALTY}));
    EXPECT_EQ(selector.ChangedPlayerNum(3).rulesToDisable, numbers({TRADING}));
    // NO_DABB goes together with TRADING, though rulesToDisable names just the latter.
    EXPECT_EQ(*active, numbers({AMERICAN, BIGGER_DECK, HALF_PENALTY}));
    // The answer may name rules that are already off, here NO_DABB and TRADING, and one rule
    // twice. Whoever applies it has to bear both.
    EXPECT_EQ(selector.DeactivatedRule(static_cast<int>(BIGGER_DECK)).rulesToDeactivate,
              numbers({NO_DABB, TRADING, AMERICAN, AMERICAN}));
    EXPECT_EQ(*active, numbers({HALF_PENALTY}));
    EXPECT_TRUE(selector.DeactivatedRule(static_cast<int>(DURCH)).rulesToDeactivate.empty());
    EXPECT_FALSE(selector.IsLegalSelection(static_cast<int>(TRADING), 3));
    EXPECT_TRUE(selector.IsLegalSelection(static_cast<int>(AMERICAN), 3));

    // Whatever is clicked, the table can be played.
    std::mt19937 random(3);
    int players = 3;
    selector.ChangedPlayerNum(players);
    // The fixed seed repeats the same clicks in each run, so a failure can be found again by its
    // step i.
    for (int i = 0; i < 5000; ++i) {
        const int rule = static_cast<int>(random() % PINO_RULE_COUNT);
        const bool isActive = std::find(active->begin(), active->end(), rule) != active->end();
        // About one step in eight changes the number of players, 7 - 3 = 4 and 7 - 4 = 3;
        // otherwise the drawn rule is switched if that is legal.
        if (random() % 8 == 0)
            selector.ChangedPlayerNum(players = 7 - players);
        else if (isActive)
            selector.DeactivatedRule(rule);
        else if (selector.IsLegalSelection(rule, players))
            selector.ActivatedRule(rule);
        const rules::TableForm form{players, rules::RuleSet::FromNumbers(*active)};
        ASSERT_TRUE(form.IsPlayable()) << i << " " << players << testing::PrintToString(*active);
    }
}

} // namespace
} // namespace pino
