#pragma once
#include "game/rules/Table.h"

namespace pino::rules {

// The forehand opens with it, so that every round finds a declarer.
inline constexpr int OPENING_BID = 150;
inline constexpr int BID_STEP = 10;
inline constexpr int HIGHEST_BID = 2000;
// Whoever calls a card plays for at least this much.
inline constexpr int CALLING_BID = 400;

// `standing` is 0 before the opening bid.
bool IsValidBid(int bid, int standing);

// Two bid against each other until one passes; then the next in playing order takes that place.
class Bidding {
public:
    Bidding() = default;
    Bidding(const TableForm& form, int forehand);

    int Current() const { return current; } // whose turn it is; after the end, who passed last
    int Value() const { return value; }     // the standing bid, 0 before the first
    bool IsOver() const { return seats.size() < 2; }
    int Declarer() const { return IsOver() && !seats.empty() ? seats[0] : -1; }
    // Who still bids; the first two are the pair bidding now.
    const std::vector<int>& Seats() const { return seats; }

    void Bid(int newValue);
    // Nothing happens once the bidding is over.
    void Pass();
    // A called card raises the bid.
    void CallCard();

    // Takes up a running bidding: `holder` made the standing bid and `asked` has to answer.
    void Resume(int holder, int asked, int standing, std::span<const int> passedSeats);

private:
    TableForm form;
    std::vector<int> seats;
    int current = -1;
    int value = 0;
};

} // namespace pino::rules
