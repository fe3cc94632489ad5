/*
 * Measures waiting times on the game's clock, not on the machine's. Pace is both the table's host
 * and the person at seat 0: GameTable reports to it through Send, which notes when each command
 * first came, and TakeTurn answers through methods such as Bid and Play, which Ask turns into
 * requests to the table. WaitingForComputers plays one deal per pass and averages two spans from
 * those notes.
 */
#include <benchmark/benchmark.h>

#include "game/cards/CardCodes.h"
#include "practice/table/ComputerPlayer.h"
#include "practice/table/GameTable.h"

// How long somebody waits for computer players who himself answers at once, in seconds of the game.

namespace pino {
namespace {

using enum ServerCommandTypes;

struct Pace : practice::ITableHost {
    static constexpr int PERSON = 0;

    Pace(int players, std::uint64_t seed)
        : table(*this, {.players = players, .rules = {}, .isComputer = {false, true, true, true}}, seed, clock), player(seed, 2) {}

    // Keeps the first time only: if PLAY_CARD comes at 12.5 and again at 13.1, 12.5 stays.
    void Send(int, ServerCommandTypes command, TypedArray) override { times.try_emplace(command, clock.FrameTime()); }
    void Send(int, ServerCommandTypes, TypedObject) override {}
    void OnTimeExpired(int) override {}
    void OnGameOver(const practice::TableResult&) override {}
    void OnClosed() override {}

    void PlayToFirstCard() {
        // A round can end without any card played, so END_ROUND stops the loop as well.
        while (!times.contains(PLAY_CARD) && !times.contains(END_ROUND)) {
            clock.Step(1 / 60.0);
            table.Step();
            if (!table.Round()) continue;
            const practice::OpenRound& open = table.Round()->Open();
            // Confirming has no turn, for each seat does it for itself; in the other steps only
            // the seat whose turn it is gets asked.
            const bool isAsked = open.step == practice::RoundStep::CONFIRM ? !open.hasConfirmed[PERSON] : open.turn == PERSON;
            // While the bidding still has the value 0, the person does nothing, even on his turn.
            if (!isAsked || open.bidding.Value() == 0) continue;
            // Zero stands for no decision yet, which works because the clock has already been
            // stepped. Confirming melds does not count as a decision.
            if (open.step != practice::RoundStep::CONFIRM && firstDecision == 0) firstDecision = clock.FrameTime();
            TakeTurn(player, table.Round()->SeenBy(PERSON), *this);
        }
    }

    // Puts a zero behind the arguments of each request: Bid(0, 150) sends 150 and 0.
    void Ask(ServerCommandTypes command, TypedArray arguments = {}) { table.OnRequest(PERSON, command, arguments.Add(Short(0))); }
    void Bid(int, int value) { Ask(PINO_BID, {Short(value)}); }
    void Pass(int) { Ask(PINO_PASS); }
    void TakeDabb(int) { Ask(PINO_REQUEST_DAPP); }
    void LayAway(int, const std::vector<CardFace>& cards) { Ask(PINO_SEND_DAPP, {WriteCards(cards)}); }
    void Call(int, std::optional<CardFace>) { Ask(PINO_CALLING); }
    void GiveBack(int, CardFace card) { Ask(PINO_CALLING_TRADE, WriteCard<Byte>(card)); }
    void Announce(int, PinoGameType game) { Ask(PINO_ANNOUNCEMENT, {Byte(game)}); }
    void Trade(int, const std::vector<CardFace>& cards) { Ask(PINO_TRADING, {WriteCards(cards)}); }
    void Meld(int, const std::vector<MeldingType>& types) {
        ByteArray bytes;
        for (const MeldingType type : types) bytes.push_back(Byte(type));
        Ask(PINO_MELD, {bytes});
    }
    void ConfirmMelds(int) { Ask(PINO_MELD_SEEN); }
    void DecideGiveUp(int, bool isGivenUp) { Ask(PINO_GIVE_UP, {isGivenUp}); }
    void Play(int, CardFace card) { Ask(PLAY_CARD, WriteCard<Short>(card)); }

    // Stands before table, which is built with it.
    Clock clock;
    practice::GameTable table;
    practice::ComputerPlayer player;
    std::map<ServerCommandTypes, double> times;
    double firstDecision = 0;
};

void WaitingForComputers(benchmark::State& state) {
    double decisions = 0, untilDecision = 0, cards = 0, untilCard = 0;
    for (std::uint64_t seed = 1; auto _ : state) {
        // Each pass has its own seed, counted from 1, so another run plays the same deals.
        Pace pace(int(state.range(0)), seed++);
        pace.PlayToFirstCard();
        // Deals in which the person never had to decide are left out, and so are those without a
        // card below. Each mean is therefore divided by its own count and not by the passes.
        if (pace.firstDecision > 0) ++decisions, untilDecision += pace.firstDecision - pace.times[ROUND_START];
        if (pace.times.contains(PLAY_CARD)) ++cards, untilCard += pace.times[PLAY_CARD] - pace.times[PINO_ANNOUNCEMENT];
    }
    state.counters["deal to first decision"] = untilDecision / decisions;
    state.counters["announcement to first card"] = untilCard / cards;
}
BENCHMARK(WaitingForComputers)->ArgName("players")->Arg(3)->Arg(4)->Iterations(200)->Unit(benchmark::kMillisecond);

} // namespace
} // namespace pino
