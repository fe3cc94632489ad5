#pragma once
#include <gtest/gtest.h>

#include "game/cards/CardCodes.h"
#include "game/rules/Bidding.h"
#include "game/rules/Melds.h"
#include "game/rules/Scores.h"
#include "game/rules/Tricks.h"
#include "practice/table/GameTable.h"

namespace pino::practice {

// A table for each way in which a round can run.
inline std::vector<rules::TableForm> KindsOfRounds() {
    using enum PinoRule;
    return {{3, {}},
            {4, {}},
            {3, {BIGGER_DECK, DURCH, UNTENDURCH}},
            {4, {BIGGER_DECK, MUST_BEAT_TRUMP_ONLY}},
            {3, {BIGGER_DECK, NO_DABB, CALLING}},
            {4, {CALLING, HALF_PENALTY}},
            {4, {BIGGER_DECK, NO_DABB, TRADING}},
            {3, {BIGGER_DECK, AMERICAN}},
            {4, {BIGGER_DECK, NO_DABB, AMERICAN, TRADING}}};
}

// Hears everything that a table says, to whomever, and keeps its own picture: whose turn it is, who holds
// what, what the round was worth. Says so when a message does not fit, or shows a player what he must not
// see.
class TableObserver : public ITableHost {
public:
    explicit TableObserver(const TableOptions& options) : form{options.players, options.rules} {}

    void Send(int seat, ServerCommandTypes command, TypedArray message) override;
    void Send(int, ServerCommandTypes command, TypedObject) override { ++counts[command]; }
    void OnTimeExpired(int) override { ++timeOuts; }
    void OnGameOver(const TableResult& result) override {
        EXPECT_EQ(result.points, points);
        isOver = true;
    }
    void OnClosed() override { isClosed = true; }

    rules::TableForm form;
    const rules::Bidding& Bidding() const { return bidding; }

    std::map<ServerCommandTypes, int> counts;
    std::vector<std::vector<CardFace>> hands; // by seat; the declarer's with what was laid away
    std::vector<int> points = std::vector<int>(form.players);
    int timeOuts = 0, rounds = 0, roundsWon = 0;
    bool isOver = false, isClosed = false;

private:
    void StartHand(int seat, const TypedArray& message);
    void Trade(int seat, const TypedArray& message);
    void Meld(const std::vector<CardFace>& hand, const ByteArray& types);
    void EndRound(const TypedArray& message);
    void Move(int from, int to, CardFace card);

    int forehand = 0, declarer = -1, holder = -1;
    rules::Bidding bidding;
    rules::Contract contract;
    std::vector<CardFace> dabb;
    std::vector<int> melders;
    std::array<bool, 4> hasSeen{};
    std::vector<int> meldPoints; // by team
    std::vector<CardFace> played;
    int tradeMessages = 0;
    std::vector<CardFace> traded;
};

} // namespace pino::practice
