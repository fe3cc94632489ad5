/*
 * Follows a table by its messages alone and compares them with the rules. Send counts each command
 * and updates who bids, who holds which card and whose meld is due. Hidden cards can't be judged
 * while the round runs, so played cards are only collected. EndRound learns what was laid away,
 * plays the tricks again and compares the scores. This relies on the order of messages: StartHand
 * for seat 0 clears the previous round before the other seats get their hands.
 */
#include "practice/table/TableObserver.h"

namespace pino::practice {

using enum ServerCommandTypes;

namespace {

// Removes one card only, since the player may hold an equal one, and tells whether there was one.
bool Take(std::vector<CardFace>& cards, CardFace card) {
    const auto found = std::find(cards.begin(), cards.end(), card);
    if (found == cards.end()) return false;
    cards.erase(found);
    return true;
}

} // namespace

void TableObserver::Send(int seat, ServerCommandTypes command, TypedArray message) {
    ++counts[command];
    // Hands, traded cards and warnings go to a single seat. All other commands must go to
    // everybody, with a negative seat.
    const bool isPrivate = command == ROUND_START || command == PINO_TRADING ||
                           command == TEN_SECONDS_WARNING || command == FIVE_SECONDS_WARNING;
    EXPECT_EQ(seat >= 0, isPrivate) << int(command);
    switch (command) {
        case ROUND_START:
            return StartHand(seat, message);
        case PINO_BID: {
            const int bid = message.Get<Short>(0);
            EXPECT_TRUE(rules::IsValidBid(bid, bidding.Value())) << bid;
            return bidding.Bid(bid);
        }
        case PINO_PASS:
            bidding.Pass();
            // Until then declarer stays at -1, which the checks below rely on.
            if (bidding.IsOver()) declarer = bidding.Declarer();
            return;
        case PINO_REQUEST_DAPP:
            ASSERT_GE(declarer, 0);
            dabb = ReadCards(message.Get<ByteArray>(0));
            EXPECT_EQ(int(dabb.size()), rules::PlanDeal(form).DabbSize());
            // From here on his hand is too large by the cards that he lays away. They are not
            // shown, so EndRound takes them out.
            hands[declarer].insert(hands[declarer].end(), dabb.begin(), dabb.end());
            return;
        case PINO_SEND_DAPP:
            EXPECT_TRUE(message.IsEmpty()) << "the laid-away cards are hidden";
            return;
        case PINO_CALLING:
            // Nothing was called, so no card moves.
            if (message.IsEmpty()) return;
            holder = message.Get<Byte>(2, 0, Byte(form.players - 1));
            Move(holder, declarer, ReadCard<Byte>(message));
            return bidding.CallCard();
        case PINO_CALLING_TRADE:
            return Move(declarer, holder, ReadCard<Byte>(message));
        case PINO_ANNOUNCEMENT:
            contract = {PinoGameType(message.Get<Byte>(0, 0, 9)), bidding.Value()};
            melders = rules::MeldingSeats(form, declarer, rules::IsGiveUp(contract.game));
            return;
        case PINO_TRADING:
            return Trade(seat, message);
        case PINO_MELD:
            ASSERT_FALSE(melders.empty());
            return Meld(hands[melders[0]], message.Get<ByteArray>(0));
        case PINO_MELD_SEEN:
            ASSERT_FALSE(melders.empty());
            // Each player may confirm a meld once; exchange sets his mark and returns the former
            // one.
            EXPECT_FALSE(std::exchange(hasSeen[message.Get<Byte>(0, 0, Byte(form.players - 1))], true));
            // When all have seen it, the next melder is at the front, and everybody must confirm
            // again.
            if (std::count(hasSeen.begin(), hasSeen.end(), true) < form.players) return;
            melders.erase(melders.begin());
            hasSeen = {};
            return;
        case PLAY_CARD:
            // In an ordinary game no card may fall before the last meld has been seen by all.
            EXPECT_TRUE(melders.empty() || rules::IsSpecialGame(contract.game));
            played.push_back(ReadCard<Short>(message));
            return;
        case END_ROUND:
            return EndRound(message);
        default:
            return;
    }
}

void TableObserver::StartHand(int seat, const TypedArray& message) {
    // Comes once for each seat. What all share is cleared with seat 0, which therefore has to be
    // the first.
    if (seat == 0) {
        // Points add up over the rounds of one game and start again only after a game has ended.
        if (std::exchange(isOver, false)) points.assign(form.players, 0); // another game
        hands.assign(form.players, {});
        meldPoints.assign(form.Teams(), 0);
        dabb.clear();
        played.clear();
        traded.clear();
        declarer = -1;
        tradeMessages = 0;
    }
    hands[seat] = ReadCards(message.Get<ByteArray>(0));
    EXPECT_EQ(int(hands[seat].size()), rules::PlanDeal(form).HandSize());
    forehand = message.Get<Byte>(1, 0, Byte(form.players - 1));
    bidding = rules::Bidding(form, forehand);
}

void TableObserver::Move(int from, int to, CardFace card) {
    EXPECT_TRUE(Take(hands[from], card)) << "a card that the player does not have";
    hands[to].push_back(card);
}

void TableObserver::Trade(int seat, const TypedArray& message) {
    const int from = message.Get<Short>(0), to = message.Get<Short>(1);
    const std::vector<CardFace> cards = ReadCards(message.Get<ByteArray>(2));
    // Each handover is told to four seats: messages 0 to 3 are the cards for the declarer, 4 to 7
    // those that he gives back.
    EXPECT_EQ(tradeMessages / 4 == 0 ? to : from, declarer);
    // The partner sits opposite: from 1 to 3, from 3 to 1.
    EXPECT_EQ((from + 2) % 4, to);
    EXPECT_EQ(cards.size(), form.Team(seat) == form.Team(declarer) ? 4u : 0u) << "hidden from the opponents";
    // All four messages tell of the same handover, so the cards move only with the declarer's
    // copy.
    if (seat == declarer)
        for (const CardFace card : cards) {
            Move(from, to, card);
            traded.push_back(card);
        }
    ++tradeMessages;
}

void TableObserver::Meld(const std::vector<CardFace>& hand, const ByteArray& types) {
    std::vector<MeldingType> melds;
    for (const Byte type : types) melds.push_back(MeldingType(type));
    const rules::MeldRules meldRules{rules::TrumpOf(contract.game), form.rules.IsAmerican()};
    // A copy, as melded cards stay in the hand. Taking each card out of it shows whether a card
    // needed twice is held twice.
    std::vector<CardFace> rest = hand;
    for (const CardFace card : rules::CardsToShow(melds, meldRules))
        EXPECT_TRUE(Take(rest, card)) << "a meld that the player does not hold";
    meldPoints[form.Team(melders[0])] += rules::MeldPoints(melds, meldRules);
}

// Plays the round again, now that all cards are known.
void TableObserver::EndRound(const TypedArray& message) {
    ++rounds;
    const std::vector<CardFace> laidAway = ReadCards(message.Get<ByteArray>(0));
    EXPECT_EQ(ReadCards(message.Get<ByteArray>(1)), dabb);
    EXPECT_EQ(laidAway.size(), dabb.size());
    EXPECT_EQ(message.Get<Short>(2), bidding.Value());
    // Now his hand is the one that he played from.
    for (const CardFace card : laidAway) EXPECT_TRUE(Take(hands[declarer], card));

    std::vector<rules::TeamHaul> hauls(form.Teams());
    const CardSuit trump = rules::TrumpOf(contract.game);
    const bool isAmerican = form.rules.IsAmerican();
    int seat = rules::FirstLeader(contract.game, form, forehand, declarer);
    std::vector<CardFace> trick;
    for (const CardFace card : played) {
        const auto& hand = hands[seat];
        // For a card that is not in the hand this is the size of the hand, which is no position in
        // it.
        const int position = int(std::find(hand.begin(), hand.end(), card) - hand.begin());
        EXPECT_TRUE(rules::LegalCards(hand, trick, trump, form.rules).Contains(position));
        Take(hands[seat], card);
        trick.push_back(card);
        seat = form.Next(seat);
        if (int(trick.size()) < form.players) continue;
        // After a full trick the seat is back at the leader, and TrickWinner counts from him: with
        // 2 it moves on twice. The winner then leads the next trick.
        for (int steps = rules::TrickWinner(trick, trump); steps > 0; --steps) seat = form.Next(seat);
        hauls[form.Team(seat)].AddTrick(rules::CardPoints(trick, isAmerican), isAmerican);
        trick.clear();
    }
    EXPECT_TRUE(trick.empty());
    // Given up by announcement, or later but before the first card.
    const bool isGivenUp = rules::IsGiveUp(contract.game) || (form.HasLateGiveUp() && played.empty());
    if (isGivenUp) contract.game = rules::GivenUp(contract.game);
    // The seat is still that of the last winner. If he has cards left, the round was broken off
    // and nobody made the last trick.
    if (!isGivenUp && hands[seat].empty()) hauls[form.Team(seat)].hasLastTrick = true;
    contract.bid = bidding.Value();
    int sum = 0;
    for (int team = 0; team < form.Teams(); ++team) {
        // The teams' results follow the three fields read above, so team 1 is found at 4.
        const TypedArray& result = message.Get<TypedArray>(3 + team);
        const bool isDeclarers = team == form.Team(declarer);
        hauls[team].meldPoints = meldPoints[team];
        if (isDeclarers) hauls[team].laidAwayPoints = rules::CardPoints(laidAway, isAmerican);
        EXPECT_EQ(result.Get<Int>(3), rules::RoundScore(contract, hauls[team], isDeclarers, form));
        EXPECT_EQ(result.Get<bool>(6), hauls[team].hasLastTrick);
        sum +=
            rules::CardPoints(ReadCards(result.Get<ByteArray>(5)), isAmerican) + hauls[team].laidAwayPoints;
        for (int each = 0; each < form.players; ++each)
            if (form.Team(each) == team) points[each] += result.Get<Int>(3);
    }
    const bool isPlayedOut = !isGivenUp && hands[seat].empty();
    // Only then have all cards been counted, the laid-away ones with the declarer's team.
    if (isPlayedOut) {
        EXPECT_EQ(sum, 240);
    }
    EXPECT_TRUE(isPlayedOut || isGivenUp || rules::IsSpecialGame(contract.game));
    if (rules::IsWon(contract, hauls[form.Team(declarer)], form)) ++roundsWon;
}

} // namespace pino::practice
