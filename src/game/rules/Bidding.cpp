/*
 * Runs the bidding on a list of seats whose first two are the pair bidding now; Bid and Pass move
 * the turn between them.
 */
#include "game/rules/Bidding.h"

#include <algorithm>

namespace pino::rules {

bool IsValidBid(int bid, int standing) {
    return bid >= OPENING_BID && bid > standing && bid <= HIGHEST_BID && bid % BID_STEP == 0;
}

Bidding::Bidding(const TableForm& aForm, int forehand)
    : form(aForm), seats(aForm.SeatsFrom(forehand)), current(forehand) {}

void Bidding::Bid(int newValue) {
    value = newValue;
    if (!IsOver()) current = current == seats[0] ? seats[1] : seats[0];
}

void Bidding::Pass() {
    if (IsOver()) return;
    std::erase(seats, current);
    if (IsOver()) return;
    // Partners do not bid against each other while an opponent waits.
    if (seats.size() == 3 && form.Team(seats[0]) == form.Team(seats[1])) std::swap(seats[1], seats[2]);
    // With seats 0, 3, 2, 1 and a pass from 3, partners 0 and 2 would meet; the swap makes it 0,
    // 1, 2 and seat 1 answers.
    current = seats[1];
}

void Bidding::CallCard() {
    value = std::max(value, CALLING_BID);
}

void Bidding::Resume(int holder, int asked, int standing, std::span<const int> passedSeats) {
    for (const int seat : passedSeats) std::erase(seats, seat);
    // Each goes to the front, so `asked` ends up first and `holder` second; Bid then passes the
    // turn from `holder` to `asked`.
    for (const int seat : {holder, asked}) {
        std::erase(seats, seat);
        seats.insert(seats.begin(), seat);
    }
    current = holder;
    if (standing != 0) Bid(standing);
}

} // namespace pino::rules
