#include <gtest/gtest.h>
#if __has_feature(address_sanitizer)
#include <sanitizer/allocator_interface.h>
#endif

#include "app/PictureTool.h"
#include "base/Log.h"
#include "connection/server/IServer.h"
#include "core/scenes/RoomModel.h"
#include "devtools/Flaws.h"
#include "game/table/GameModel.h"
#include "practice/lobby/TableRoom.h"
#include "runtime/layout/Screen.h"
#include "soak/ConfusedServers.h"
#include "soak/ImpatientPlayer.h"
#include "soak/TableComparison.h"
#include "soak/Wanderer.h"

namespace pino {
namespace {

using practice::GameTable;
using practice::RoundStep;
using practice::TableRound;
using practice::TableTerms;

int Setting(const char* name, int otherwise) {
    const char* value = std::getenv(name);
    return value ? std::atoi(value) : otherwise;
}

#if __has_feature(address_sanitizer)
// What lies in small blocks: pictures, atlas pages and the like stay on purpose, for as long as there is room.
class UsedMemory {
public:
    static void Watch() { __sanitizer_install_malloc_and_free_hooks(OnAllocated, OnFree); }
    static long Bytes() { return bytes; }

private:
    static constexpr std::size_t small = 4096;
    static void OnAllocated(const volatile void*, std::size_t size) {
        if (size < small) bytes += long(size);
    }
    static void OnFree(const volatile void* block) {
        const std::size_t size = __sanitizer_get_allocated_size(block);
        if (size < small) bytes -= long(size);
    }
    static inline std::atomic<long> bytes = 0;
};
#else
struct UsedMemory { // only the sanitizer tells one block from another
    static void Watch() {}
    static long Bytes() { return 0; }
};
#endif

// Bytes that stay behind after each game. What is filled once is a jump between games, and does not move the median.
long GrowthPerGame(const std::vector<long>& used) {
    constexpr std::size_t games = 5; // one game alone says little
    std::vector<long> growths;
    for (std::size_t i = games; i < used.size(); ++i) growths.push_back((used[i] - used[i - games]) / long(games));
    if (growths.empty()) return 0;
    const auto middle = growths.begin() + std::ssize(growths) / 2;
    std::ranges::nth_element(growths, middle);
    return *middle;
}

// Every set of rules that goes together, as the lobby offers it.
std::vector<TableTerms> AllTables() {
    std::vector<TableTerms> tables;
    for (const int seats : {3, 4}) {
        for (int bits = 0; bits < 1 << PINO_RULE_COUNT; ++bits) {
            TableTerms terms;
            terms.rounds = terms.seats = seats;
            for (int rule = 0; rule < PINO_RULE_COUNT; ++rule)
                if (bits >> rule & 1) terms.rules.push_back(rule);
            const rules::RuleSet set = terms.RuleSet();
            if (rules::TableForm{seats, set}.IsPlayable()) tables.push_back(terms);
        }
    }
    return tables;
}

struct Soak : testing::Test {
    Soak() {
        log::SetListener([this](LogLevel level, std::string_view text) {
            if (level >= LogLevel::ERROR) ADD_FAILURE() << where << ": " << text;
        });
        if (Setting("PINO_SOAK_SEED", 1) % 2) HoldPhone();
        driver.Click("POPUP_ASK_FOR_PROFILE/Button_Cancel", 20);
        if (!driver.RunUntil([&] { return IsInLobby(); }, 30)) throw std::runtime_error("no lobby");
        driver.Run(2);
    }
    ~Soak() override { log::SetListener({}); }

    void HoldPhone() {
        auto& screen = driver.client.GetWorld().System<Screen>();
        screen.SetMobile(true);
        screen.SetSize({390, 844});
    }
    bool IsInLobby() { return driver.Shared<RoomModel>().currentRoom == RoomType::LOBBY; }
    practice::Player& User() { return *driver.Service().FindPlayer(driver.Shared<IServer>().MyName()); }

    // A table of its own, filled up by computer players. False when it does not begin.
    bool Sit(const TableTerms& terms, std::uint64_t seed) {
        where = fmt::format("game {} with {} players and the rules {}", seed, terms.seats, terms.RulesText());
        driver.Service().Lobby().Open(User(), terms);
        return driver.RunUntil([&] { return !IsInLobby(); }, 120);
    }
    // None away from a table, and before the first round.
    const TableRound* Round() {
        const practice::Table* table = User().table;
        return table && table->room ? table->room->Game().Round() : nullptr;
    }

    // Of his turn; endless when others have theirs. A pause or a cut may leave him few.
    double SecondsLeft() {
        const TableRound* round = Round();
        if (!round || round->Open().step == RoundStep::OVER) return INFINITY;
        const practice::TableRoom& room = *User().table->room;
        if (round->Open().turn != room.SeatOf(User())) return INFINITY;
        const int turn = round->Open().step == RoundStep::PLAY ? GameTable::SHORT_TURN : GameTable::LONG_TURN;
        return (turn - room.Game().UsedTime()) / 1000.0;
    }

    // A player who starts where the client is, until it is in the lobby again, or `isDone`. Returns how often the
    // client's table was compared with the service's.
    int Play(std::uint64_t seed, const std::function<bool()>& isDone = [] { return false; }) {
        ImpatientPlayer player(driver, seed);
        TableComparison comparison(driver);
        const std::string fault = Play(player, comparison, Random(seed), isDone);
        if (!fault.empty()) {
            WriteScreen(driver.client.GetWorld(), "build/soak.png");
            ADD_FAILURE() << where << ": " << fault << ". See build/soak.png; the last clicks:" << player.LastClicks();
        }
        return comparison.Compared();
    }

    // What goes wrong, or nothing.
    std::string Play(ImpatientPlayer& player, TableComparison& comparison, Random random,
                     const std::function<bool()>& isDone) {
        constexpr double longest = 6000; // for each game
        const Clock& clock = driver.client.GetClock();
        double start = clock.FrameTime(), nextAct = 0, lastPause = 0;
        bool wasOver = false;
        while (!isDone()) {
            const bool isOver = driver.Shared<GameModel>().gameEnd;
            if (std::exchange(wasOver, isOver) && !isOver) start = clock.FrameTime(); // all have voted for another one
            if (IsInLobby()) return driver.Shared<GameModel>().lastTableData.playedToEnd ? "" : "it ended without a result";
            if (clock.FrameTime() - start > longest) return "it does not end";
            if (clock.FrameTime() >= nextAct) {
                const bool isLate = clock.FrameTime() - std::max(lastPause, comparison.QuietSince()) > 14 || SecondsLeft() < 16;
                player.Act(isLate);
                nextAct = clock.FrameTime() + (isLate ? 2 : 4) * random.Unit() * random.Unit();
            }
            driver.Run(0.05);
            if (!driver.Service().FindPlayer(driver.Shared<IServer>().MyName())) return "he is logged out";
            const TableRound* round = Round();
            if (!round) continue;
            const practice::TableRoom& room = *User().table->room;
            const std::string difference = comparison.Step(room.Game(), room.SeatOf(User()));
            if (!difference.empty()) return difference;
            if (driver.Shared<GameModel>().paused) lastPause = clock.FrameTime();
            const double patience = round->Open().step == RoundStep::PLAY ? 26 : 50;
            if (round->Open().step != RoundStep::OVER && round->Open().turn == room.SeatOf(User()) &&
                clock.FrameTime() - std::max(lastPause, comparison.QuietSince()) > patience)
                return "the user finds no way on";
        }
        return {};
    }

    void PlayGame(const TableTerms& terms, std::uint64_t seed) {
        ASSERT_TRUE(Sit(terms, seed)) << where;
        EXPECT_GT(Play(seed), 5 * terms.rounds) << where;
        driver.Run(2);
    }

    std::string where = "the start";
    ClientDriver driver{{.language = "en"}, {.chips = 100000}};
};

// Games of one round each; tools/soak plays whole ones, and many.
TEST_F(Soak, RandomGamesStayInStepAndEnd) {
    const int longGames = Setting("PINO_SOAK_GAMES", 0), seed = Setting("PINO_SOAK_SEED", 1);
    const std::vector<TableTerms> tables = AllTables();
    Random random(seed);
    std::vector<long> used;
    UsedMemory::Watch();
    for (int i = 0; i < (longGames ? longGames : 4) && !HasFailure(); ++i) {
        TableTerms terms = tables[random.Below(int(tables.size()))];
        if (!longGames) terms.rounds = 1;
        PlayGame(terms, 1000 * seed + i);
        used.push_back(UsedMemory::Bytes());
        if (longGames) std::printf("%s: %ld kB\n", where.c_str(), used.back() / 1024);
    }
    // Names, texts and letters are remembered until there are too many: some 200 kB a game.
    if (longGames >= 15) {
        EXPECT_LT(GrowthPerGame(used), 500000);
    }
}

// The comparison goes on at the table that the client finds again.
TEST_F(Soak, WhoIsCutOffPlaysOn) {
    TableTerms terms;
    std::uint64_t seed = 1;
    for (const RoundStep step :
         {RoundStep::BID, RoundStep::LAY_AWAY, RoundStep::ANNOUNCE, RoundStep::CONFIRM, RoundStep::PLAY}) {
        const auto isReached = [&] { return Round() && Round()->Open().step == step; };
        while (!isReached()) { // a round that is given up has no tricks
            if (IsInLobby()) {
                ASSERT_TRUE(Sit(terms, ++seed)) << where;
            }
            Play(seed, isReached);
            ASSERT_FALSE(HasFailure());
        }
        driver.Run(1);
        where += fmt::format(", cut off in step {}", int(step));
        driver.Shared<IServer>().reconnects = 0; // the client gives up when it happens too often
        User().session->Close("lost");
        driver.Run(1);
        ASSERT_TRUE(driver.RunUntil([&] { return driver.Shared<IServer>().IsConnected() && User().table; }, 60)) << where;
    }
    Play(seed);
}

// The guard of all screens: whoever presses whatever he sees, while everything around him breaks, always finds something
// more to press, and from there a lobby and a table. It comes to new screens by itself. Long walks also tell what looked wrong.
TEST(WayOn, IsAlwaysThere) {
    const int longWalks = Setting("PINO_SOAK_WALKS", 0), seed = Setting("PINO_SOAK_SEED", 1);
    std::map<std::string, int> flaws;
    for (int i = 0; i < (longWalks ? longWalks : 3) && !testing::Test::HasFailure(); ++i) {
        const std::uint64_t walk = 1000 * seed + i;
        ClientDriver driver{{.language = i / 2 % 2 ? "en" : "de", .seed = walk}, {.seed = walk, .chips = 100000}};
        auto& screen = driver.client.GetWorld().System<Screen>();
        screen.SetMobile(i % 2);
        constexpr Vec2 phones[] = {{390, 844}, {844, 390}, {360, 800}, {320, 568}, {568, 320}};
        if (i % 2) screen.SetSize(phones[i / 2 % std::size(phones)]);
        driver.WaitFor("POPUP_ASK_FOR_PROFILE", 20);
        Wanderer player(driver, walk);
        std::string fault;
        log::SetListener([&](LogLevel level, std::string_view text) {
            if (level == LogLevel::EXCEPTION && fault.empty()) fault = text;
        });
        for (int leg = 0; leg < (longWalks ? 20 : 4) && fault.empty(); ++leg) {
            for (int step = 0; step < 40 && fault.empty(); ++step) {
                if (!player.Step()) fault = "there is nothing to press";
                if (!longWalks) continue;
                for (const std::string& flaw : FindFlaws(driver.client.GetWorld())) ++flaws[flaw];
            }
            if (fault.empty() && !player.ReachTable()) fault = "he finds neither lobby nor table";
        }
        log::SetListener({});
        if (fault.empty()) continue;
        WriteScreen(driver.client.GetWorld(), "build/soak.png");
        ADD_FAILURE() << "walk " << walk << ": " << fault << ". See build/soak.png; the last clicks:" << player.LastClicks();
    }
    for (const auto& [flaw, times] : flaws)
        if (times > 2) std::printf("%d times %s\n", times, flaw.c_str()); // others were in motion
}

// What a server sends ends no program, whatever it is; and once it sends sense again, the player finds his lobby.
TEST(ConfusedService, EndsNoProgram) {
    const int longWalks = Setting("PINO_SOAK_WALKS", 0), seed = Setting("PINO_SOAK_SEED", 1);
    for (int i = 0; i < (longWalks ? 4 * longWalks : 2); ++i) {
        const std::uint64_t walk = 1000 * seed + i;
        ConfusedServers servers(walk);
        ClientDriver driver{{.language = "en", .seed = walk}, servers.Connect()};
        driver.client.GetWorld().System<Screen>().SetMobile(i % 2);
        driver.WaitFor("POPUP_ASK_FOR_PROFILE", 20);
        servers.share = 0.05;
        Wanderer player(driver, walk);
        for (int step = 0; step < 150; ++step) player.Step();
        servers.share = 0;
        EXPECT_TRUE(player.ReachLobby()) << "walk " << walk << player.LastClicks();
    }
}

} // namespace
} // namespace pino
