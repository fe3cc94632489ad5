#pragma once
#include "practice/table/CardPile.h"
#include "practice/table/TableRound.h"

namespace pino::practice {

// A round with all cards open, played to its end in a few microseconds by players who know what is good: a
// guess of what a situation is worth.
class PlayOut {
public:
    explicit PlayOut(const OpenRound& round);

    std::array<CardPile, 4> hands; // by seat

    int Turn() const { return turn; }
    KindSet Legal() const;
    void Play(CardKind card);
    // What to add to the worth of this card when others surely get it. With open cards, points that were thrown away come
    // back more often than at the table.
    double GiftValue(CardKind card) const;
    // Also ends when a game of every or of no trick is lost.
    bool IsOver() const { return isOver; }
    void Finish() {
        while (!isOver) Play(Choose());
    }

    rules::TeamHaul& Haul(int aTeam) { return hauls[aTeam]; }
    // What the round is worth for this seat: its own score against that of the others.
    double Worth(int seat) const;

private:
    bool IsDeclarers(int seat) const { return team[seat] == team[declarer]; }
    bool IsAlly(int a, int b) const { return IsDeclarers(a) == IsDeclarers(b); }
    bool Beats(CardKind card, CardKind best) const;
    // Whether one of the next players in this trick is an enemy who can take it.
    bool IsBeatable(CardKind card, int ledSuit, int playersAfter) const;
    CardKind Choose() const;
    CardKind ChooseToLose(KindSet legal) const;
    double LeadValue(CardKind card) const;
    double FollowValue(CardKind card) const;
    void EndTrick();

    rules::TableForm form;
    rules::Contract contract;
    int declarer, trump; // a suit's index or -1
    bool mustBeatTrumpOnly;
    std::array<int, RANKS> points;
    std::array<int, 4> team{}, next{};
    std::array<rules::TeamHaul, 4> hauls;

    int turn = 0, led = -1, count = 0; // cards in the trick
    CardKind best = -1;
    int bestSeat = -1, trickPoints = 0;
    bool isOver = false;
};

} // namespace pino::practice
