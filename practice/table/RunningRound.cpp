/*
 * Writes the state of a round into a message, from which a client can show the table again. Hand
 * sizes and points of the seats come first, then the viewer's cards, the forehand, the time and
 * the phase; WritePhase adds the fields that belong to this phase. The values carry no names, so
 * their order and types are the format and have to match what the client reads.
 */
#include "practice/table/RunningRound.h"

#include <algorithm>

#include "game/cards/CardCodes.h"
#include "game/rules/Tricks.h"

namespace pino::practice {

namespace {

// Sent in CALL, when no card has been called and so no seat has given one.
constexpr Byte nobody = 255;

// Several steps share a phase. To tell them apart, WritePhase sends a further value, such as the
// flag for LAY_AWAY.
GamePhase PhaseOf(RoundStep step) {
    switch (step) {
    case RoundStep::BID:
        return GamePhase::BIDDING;
    case RoundStep::TAKE_DABB:
    case RoundStep::LAY_AWAY:
        return GamePhase::DABB;
    case RoundStep::CALL:
    case RoundStep::GIVE_BACK:
        return GamePhase::CALLING;
    case RoundStep::ANNOUNCE:
        return GamePhase::ANOUNCING;
    case RoundStep::TRADE:
        return GamePhase::TRADING;
    case RoundStep::MELD:
    case RoundStep::CONFIRM:
    case RoundStep::GIVE_UP:
        return GamePhase::MELDING;
    case RoundStep::PLAY:
        return GamePhase::PLAYING;
    case RoundStep::OVER:
        break;
    }
    return GamePhase::END;
}

void WriteBidding(TypedArray& message, const OpenRound& open) {
    const std::vector<int>& seats = open.bidding.Seats();
    // The two who bid against each other are the first in the list, which needs two seats at
    // least. With seats 2, 3, 0 and 3 to speak, the message begins with 2, 3 once there is a bid,
    // but with 3, 2 before.
    const int current = open.bidding.Current(), other = current == seats[0] ? seats[1] : seats[0];
    const bool isOpened = open.bidding.Value() > 0;
    ByteArray passed;
    for (int seat = 0; seat < open.form.players; ++seat)
        if (std::ranges::find(seats, seat) == seats.end()) passed.push_back(Byte(seat));
    message.Add(Byte(isOpened ? other : current))
        .Add(Byte(isOpened ? current : other))
        .Add(Short(open.bidding.Value()))
        .Add(std::move(passed));
}

// By seat. Melds that are still looked at are told again by their own message.
ShortArray MeldPoints(const OpenRound& open) {
    ShortArray points;
    for (int seat = 0; seat < open.form.players; ++seat) {
        const bool isShownNow = open.step == RoundStep::CONFIRM && seat == open.turn;
        points.push_back(Short(isShownNow ? 0 : rules::MeldPoints(open.melds[std::size_t(seat)], open.MeldRules())));
    }
    return points;
}

void WriteTricks(TypedArray& message, const OpenRound& open) {
    const std::size_t players = std::size_t(open.form.players);
    ByteArray counts(players);
    ShortArray points(players);
    std::vector<CardFace> trick;
    // played holds the finished tricks in one row. trick is emptied when the next one begins, not
    // when it is full, so after the loop it still holds the last finished one.
    for (std::size_t i = 0; i < open.played.size(); ++i) {
        if (i % players == 0) trick.clear();
        trick.push_back(open.played[i].card);
        if (trick.size() < players) continue;
        const std::size_t best = std::size_t(rules::TrickWinner(trick, rules::TrumpOf(open.contract.game)));
        // With four players the second trick ends at i = 7. If its third card is best (2), the
        // winner is found at 7 + 1 - 4 + 2 = 6.
        const std::size_t winner = std::size_t(open.played[i + 1 - players + best].seat);
        counts[winner] = Byte(counts[winner] + players);
        points[winner] = Short(points[winner] + rules::CardPoints(trick, open.form.rules.IsAmerican()));
    }
    message.Add(trick.empty() ? Value() : Value(WriteCards(trick)))
        .Add(std::move(counts))
        .Add(WriteCards(open.trick))
        .Add(std::move(points));
}

void WritePhase(TypedArray& message, const TableRound& round, int viewer) {
    const OpenRound& open = round.Open();
    const Byte declarer = Byte(open.declarer), game = Byte(open.contract.game), turn = Byte(open.turn);
    const Short bid = Short(open.bidding.Value());
    // The others get an empty list in the same place: the cards stay secret and the fields in
    // order.
    const ByteArray laidAway = viewer == open.declarer ? WriteCards(round.LaidAway()) : ByteArray();
    switch (PhaseOf(open.step)) {
    case GamePhase::BIDDING:
        return WriteBidding(message, open);
    case GamePhase::DABB:
        message.Add(Byte(open.step == RoundStep::LAY_AWAY)).Add(declarer).Add(bid);
        return;
    case GamePhase::CALLING:
        message.Add(open.step == RoundStep::GIVE_BACK ? Byte(round.CardHolder()) : nobody)
            .Add(declarer)
            .Add(bid)
            .Add(laidAway);
        return;
    case GamePhase::ANOUNCING:
        message.Add(declarer).Add(bid).Add(laidAway);
        return;
    case GamePhase::MELDING: {
        // In MELD the flags are still those for the melder before, until Meld clears them, so they
        // are left out.
        ByteArray seen;
        for (std::size_t seat = 0; seat < open.hasConfirmed.size(); ++seat)
            if (open.step != RoundStep::MELD && open.hasConfirmed[seat]) seen.push_back(Byte(seat));
        message.Add(game).Add(declarer).Add(turn).Add(bid).Add(MeldPoints(open)).Add(std::move(seen));
        return;
    }
    case GamePhase::PLAYING:
        message.Add(game).Add(declarer).Add(turn).Add(bid);
        WriteTricks(message, open);
        message.Add(MeldPoints(open));
        return;
    case GamePhase::TRADING:
        // Here turn goes before declarer, unlike in MELDING and PLAYING.
        message.Add(game).Add(turn).Add(declarer).Add(bid);
        return;
    case GamePhase::END:
        return;
    }
}

} // namespace

void WriteRunningRound(TypedArray& message, const TableRound* round, std::span<const int> points, int viewer,
                       int usedMilliseconds) {
    // Without a running round the hand sizes are 0, the hand is empty and the phase is END, with
    // nothing after it.
    const bool isRunning = round && round->Open().step != RoundStep::OVER;
    for (std::size_t seat = 0; seat < points.size(); ++seat)
        message.Add(TypedArray{Short(isRunning ? round->Open().handSizes[seat] : 0), Int(points[seat])});
    message.Add(isRunning ? WriteCards(round->SeenBy(viewer).hand) : ByteArray())
        .Add(Byte(round ? round->Open().forehand : 0))
        .Add(Int(usedMilliseconds))
        .Add(Byte(isRunning ? PhaseOf(round->Open().step) : GamePhase::END));
    if (isRunning) WritePhase(message, *round, viewer);
}

} // namespace pino::practice
