/*
 * Plays a round with open cards to its end and tells what it is worth to a seat. The constructor
 * takes over the rules, the hauls so far and the cards of the running trick, but leaves the hands
 * empty: the caller fills them before the first move. Finish lets Choose pick a card by simple
 * scores and gives it to Play, which follows the best card and calls EndTrick when the trick is
 * full. Worth reads the hauls that EndTrick has filled.
 */
#include "practice/table/PlayOut.h"

namespace pino::practice {

PlayOut::PlayOut(const OpenRound& round)
    : form(round.form),
      contract(round.contract),
      declarer(round.declarer),
      trump(SuitIndex(rules::TrumpOf(round.contract.game))),
      mustBeatTrumpOnly(round.form.rules.Has(PinoRule::MUST_BEAT_TRUMP_ONLY)) {
    for (int rank = 0; rank < RANKS; ++rank)
        points[rank] = rules::CardPoints(FaceOf(rank, form.rules).value, form.rules);
    for (int seat = 0; seat < form.players; ++seat) {
        team[seat] = form.Team(seat);
        next[seat] = form.Next(seat);
    }
    for (int i = 0; i < form.Teams(); ++i) hauls[i] = round.hauls[i];
    turn = round.step == RoundStep::PLAY ? round.leader
                                         : rules::FirstLeader(contract.game, form, round.forehand, declarer);
    for (const CardFace card : round.trick) {
        const CardKind kind = KindOf(card);
        hands[turn].Add(kind); // only to be played at once
        Play(kind);
    }
}

// Asks whether a card takes the trick from the best one before it. Equal cards give false, so the
// first of two stays the best. Without trumps, trump is -1 and no suit matches it.
bool PlayOut::Beats(CardKind card, CardKind other) const {
    const int suit = SuitIndex(card);
    return suit == SuitIndex(other) ? card > other : suit == trump;
}

KindSet PlayOut::Legal() const {
    const KindSet all = hands[turn].Kinds();
    if (count == 0) return all;
    KindSet cards = all & KindSet::OfSuit(led);
    if (cards.IsEmpty() && trump >= 0) cards = all & KindSet::OfSuit(trump);
    if (cards.IsEmpty()) return all;
    if (led != trump && mustBeatTrumpOnly) return cards;
    // All cards are of one suit now: another suit than that of the best card beats it as a whole or not at
    // all.
    if (SuitIndex(cards.First()) != SuitIndex(best)) return cards;
    const KindSet beating = cards & KindSet::Above(best);
    return beating.IsEmpty() ? cards : beating;
}

void PlayOut::Play(CardKind card) {
    hands[turn].Remove(card);
    trickPoints += points[RankIndex(card)];
    if (count == 0) led = SuitIndex(card);
    if (count == 0 || Beats(card, best)) {
        best = card;
        bestSeat = turn;
    }
    turn = next[turn];
    if (++count == form.players) EndTrick();
}

void PlayOut::EndTrick() {
    const int winners = team[bestSeat];
    hauls[winners].AddTrick(trickPoints, form.rules);
    // led and best keep their old values; a count of 0 makes Play and Legal pass over them.
    count = trickPoints = 0;
    turn = bestSeat;
    const bool isDeclarers = winners == team[declarer];
    // The hands run out together, so the winner's empty hand means the end for the whole table.
    isOver = hands[turn].IsEmpty();
    if (isOver) hauls[winners].hasLastTrick = true;
    if (contract.game == PinoGameType::DURCH) isOver |= !isDeclarers;
    if (contract.game == PinoGameType::BETTEL) isOver |= isDeclarers;
}

// With two teams this is the plain difference. With three, the mean of the others counts: 100
// against 60 and 40 gives 100 - 100 / 2 = 50.
double PlayOut::Worth(int seat) const {
    double own = 0, others = 0;
    for (int i = 0; i < form.Teams(); ++i) {
        const int score = rules::RoundScore(contract, hauls[i], i == team[declarer], form);
        (i == team[seat] ? own : others) += score;
    }
    return own - others / (form.Teams() - 1);
}

double PlayOut::GiftValue(CardKind card) const {
    constexpr int ace = RANKS - 1;
    // The winner is certain before the last card or once the ace of trumps is the best. Without
    // trumps the product gives -RANKS + RANKS - 1 = -1, which no played card equals.
    const bool isSettled = count == form.players - 1 || (count > 0 && best == trump * RANKS + ace);
    if (!isSettled || Beats(card, best) || rules::IsSpecialGame(contract.game)) return 0;
    const int rank = RankIndex(card);
    if (!IsAlly(bestSeat, turn)) return -4 * points[rank];
    return team[bestSeat] == team[turn] && rank != ace ? points[rank] : 0;
}

// --- Sensible play with open cards

CardKind PlayOut::Choose() const {
    const KindSet legal = Legal();
    if (legal.Size() == 1) return legal.First();
    if (contract.game == PinoGameType::BETTEL) return ChooseToLose(legal);
    CardKind chosen = legal.First();
    double highest = -1e9;
    for (const CardKind card : legal) {
        const double value = count == 0 ? LeadValue(card) : FollowValue(card);
        if (value <= highest) continue;
        highest = value;
        chosen = card;
    }
    return chosen;
}

// Against a best card of rank 3, a declarer with the legal ranks 1, 2 and 5 of its suit plays the
// 2. If all his legal cards would win, he parts with the highest.
CardKind PlayOut::ChooseToLose(KindSet legal) const {
    CardKind chosen = legal.First();
    for (const CardKind card : legal) {
        const bool isLosing = count > 0 && !Beats(card, best);
        const bool isSafe = count > 0 && !Beats(chosen, best);
        // The declarer's team gets rid of the highest card that does not win; everybody else stays low.
        const bool isHigher = RankIndex(card) > RankIndex(chosen);
        if (IsDeclarers(turn) && count > 0 ? isLosing > isSafe || (isLosing == isSafe && isHigher)
                                           : RankIndex(card) < RankIndex(chosen))
            chosen = card;
    }
    return chosen;
}

// Enemies are taken to answer as in Legal: the led suit first, then trumps. Thus a trump on a side
// suit is in no danger from an enemy who still has that suit. The walk starts after turn, so ask
// before the card is played.
bool PlayOut::IsBeatable(CardKind card, int ledSuit, int playersAfter) const {
    for (int seat = next[turn]; playersAfter > 0; --playersAfter, seat = next[seat]) {
        if (IsAlly(seat, turn)) continue;
        const KindSet hand = hands[seat].Kinds();
        KindSet answers = hand & KindSet::OfSuit(ledSuit);
        if (answers.IsEmpty() && trump >= 0) answers = hand & KindSet::OfSuit(trump);
        if (answers.IsEmpty()) continue;
        const int suit = SuitIndex(answers.First());
        if (suit == SuitIndex(card) ? !(answers & KindSet::Above(card)).IsEmpty() : suit == trump)
            return true;
    }
    return false;
}

double PlayOut::LeadValue(CardKind card) const {
    const int suit = SuitIndex(card), rank = RankIndex(card);
    if (IsBeatable(card, suit, form.players - 1)) {
        // A weak card of a suit in which an ally is strong.
        double value = -2.0 * points[rank] - rank - (suit == trump ? 4 : 0);
        for (int seat = next[turn]; seat != turn; seat = next[seat])
            if (IsAlly(seat, turn) && hands[seat].Has(suit * RANKS + 5)) value += 3;
        return value;
    }
    if (suit != trump) return 10 + points[rank];
    // Drawing trumps pays as long as the enemies have some.
    for (int seat = next[turn]; seat != turn; seat = next[seat])
        if (!IsAlly(seat, turn) && !(hands[seat].Kinds() & KindSet::OfSuit(trump)).IsEmpty())
            return IsAlly(turn, declarer) ? 25 : 5;
    return 2; // the last trick is safe with it
}

// Example: 10 points lie in the trick, and the card has rank 3 and 4 points. If the trick is
// surely ours, it scores 14 - 1.5 = 12.5; if lost, -4 - 1.5 = -5.5; if it wins but is still
// beatable, one less, -6.5.
double PlayOut::FollowValue(CardKind card) const {
    const int rank = RankIndex(card), after = form.players - 1 - count;
    const double cost = rank * 0.5; // strong cards are still needed
    const bool isWinning = Beats(card, best);
    const bool isOurs =
        isWinning ? !IsBeatable(card, led, after) : IsAlly(bestSeat, turn) && !IsBeatable(best, led, after);
    const double won = trickPoints + points[rank];
    return (isOurs ? won : isWinning ? -points[rank] - 1 : -points[rank]) - cost;
}

} // namespace pino::practice
