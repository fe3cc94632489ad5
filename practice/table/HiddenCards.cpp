/*
 * Finds out from the view of one seat where the unseen cards may lie, and deals them there at
 * random. The constructor takes all that is visible out of the deck and notes for each place how
 * many cards it lacks and which kinds are possible; Conclude narrows these by the way the others
 * played. What remains is kept in loose, each card with a bit for each possible place. Deal works
 * on copies, so it can be called again and again for new guesses.
 */
#include "practice/table/HiddenCards.h"

#include <algorithm>

#include "game/rules/Tricks.h"

namespace pino::practice {

HiddenCards::HiddenCards(const SeatView& view) {
    const int declarer = view.declarer, own = view.seat, players = view.form.players;
    known.hands[own] = CardPile(view.hand);
    CardPile unseen(rules::Deck(view.form));
    const auto see = [&](std::span<const CardFace> cards) {
        for (const CardFace card : cards) unseen.Remove(KindOf(card));
    };
    see(view.hand);
    see(view.laidAway);
    see(view.trick);
    for (const PlayedCard& each : view.played) unseen.Remove(KindOf(each.card));
    for (int seat = 0; seat < players; ++seat) {
        if (seat == own) continue;
        see(view.shown[seat]);
        known.hands[seat] = CardPile(view.shown[seat]);
        // Melded cards still in the hand are certain, so only the rest is guessed: eight cards
        // with three shown leave five.
        free[seat] = view.handSizes[seat] - static_cast<int>(view.shown[seat].size());
        possible[seat] = KindSet(KindSet::MASK);
    }
    // The dabb is hidden until it is taken, and again when other cards lie there.
    const bool isUntaken = view.step <= RoundStep::TAKE_DABB;
    if (isUntaken || (own != declarer && view.step > RoundStep::LAY_AWAY))
        free[ASIDE] = isUntaken ? rules::PlanDeal(view.form).DabbSize() : static_cast<int>(view.dabb.size());
    possible[ASIDE] = KindSet(KindSet::MASK);
    // Must come before the loose cards are listed, since their places are read from what is
    // possible.
    if (view.step >= RoundStep::MELD) Conclude(view);

    std::array<int, KINDS> taken{};
    for (const CardFace card : view.taken) ++taken[KindOf(card)];
    for (const CardKind kind : unseen.Kinds()) {
        for (int copies = unseen.Count(kind); copies > 0; --copies) {
            std::uint8_t places = 0;
            for (int place = 0; place <= ASIDE; ++place)
                if (free[place] > 0 && possible[place].Has(kind)) places |= 1 << place;
            // Of the cards known to be taken from the dabb, as many copies are bound to the
            // declarer or to what lies aside. If one of two unseen copies was taken, the first is
            // bound and the second may be anywhere. When neither place fits, all the others stay
            // open.
            const std::uint8_t withDeclarer = taken[kind]-- > 0 ? places & (1 << declarer | 1 << ASIDE) : 0;
            if (withDeclarer) places = withDeclarer;
            loose.push_back({kind, places});
        }
    }
    // The cards with the fewest places come first; otherwise others could fill the only place they
    // have. Deal also relies on this order for its groups.
    std::stable_sort(loose.begin(), loose.end(), [](const Loose& a, const Loose& b) {
        return std::popcount(a.places) < std::popcount(b.places);
    });
}

// Replays the tricks: who does not follow has none of the suit, who does not beat a card has none that could.
void HiddenCards::Conclude(const SeatView& view) {
    const CardSuit trump = view.MeldRules().trump;
    // Nobody lays trumps away.
    if (trump != CardSuit::BLANK) Exclude(ASIDE, KindSet::OfSuit(SuitIndex(trump)));

    std::vector<CardFace> trick;
    // Judges a card against the trick before adding it, so cards must come in the order of play.
    // Hands only get smaller, so what an early trick rules out stays true.
    const auto follow = [&](int seat, CardFace card) {
        if (!trick.empty() && seat != view.seat) {
            const CardSuit led = trick[0].suit;
            if (card.suit != led) {
                // Who neither follows nor trumps has none of either suit.
                Exclude(seat, KindSet::OfSuit(SuitIndex(led)));
                if (card.suit != trump && trump != CardSuit::BLANK)
                    Exclude(seat, KindSet::OfSuit(SuitIndex(trump)));
            }
            const CardFace best = trick[rules::TrickWinner(trick, trump)];
            const bool mustBeat = led == trump || !view.form.rules.Has(PinoRule::MUST_BEAT_TRUMP_ONLY);
            // Zero or more means that the card does not beat the best one so far.
            if (mustBeat && card.suit == best.suit && rules::CompareInTrick(card, best, trump, led) >= 0)
                Exclude(seat, KindSet::Above(KindOf(best)));
        }
        trick.push_back(card);
    };
    for (const PlayedCard& each : view.played) {
        // A full trick is cleared only when the next card comes, so the last one is still there
        // after the loop.
        if (static_cast<int>(trick.size()) == view.form.players) trick.clear();
        follow(each.seat, each.card);
    }
    trick.clear();
    // The open trick holds cards without seats; they are counted on from the leader.
    int seat = view.leader;
    for (const CardFace card : view.trick) {
        follow(seat, card);
        seat = view.form.Next(seat);
    }
}

HiddenCards::Guess HiddenCards::Deal(Random& random) const {
    Guess guess = known;
    std::array<int, 5> rest = free;
    // Has room for 48 cards, so there must never be more loose ones.
    std::array<Loose, 48> cards;
    const auto end = std::copy(loose.begin(), loose.end(), cards.begin());
    // At random among those with equally many places.
    for (auto first = cards.begin(); first != end;) {
        auto last = first;
        while (last != end && std::popcount(last->places) == std::popcount(first->places)) ++last;
        std::shuffle(first, last, random.Engine());
        first = last;
    }
    for (auto card = cards.begin(); card != end; ++card) {
        int sum = 0, all = 0;
        for (int place = 0; place <= ASIDE; ++place) {
            all += rest[place];
            if (card->places >> place & 1) sum += rest[place];
        }
        // When no place is left that fits, the guess is a little wrong: that is rare and harmless.
        const std::uint8_t places = sum > 0 ? card->places : 0xFF;
        // A place is as likely as it has room. With 5 and 3 cards lacking, 0 to 4 choose the first
        // and 5 to 7 the second: 6 is not below 5, becomes 1 and stops at the second.
        int choice = random.Below(sum > 0 ? sum : all), place = 0;
        while (!(places >> place & 1) || choice >= rest[place]) {
            if (places >> place & 1) choice -= rest[place];
            ++place;
        }
        // Keeps each place to its exact number of cards, even when the kind did not fit.
        --rest[place];
        (place == ASIDE ? guess.aside : guess.hands[place]).Add(card->kind);
    }
    return guess;
}

} // namespace pino::practice
