/*
 * Derives from a table's players and rules the seat order, the deal, the phases, the first leader
 * and the jackpot. PlanDeal is the one source for the sizes of hands and dabb: Deck chooses its
 * own size by it and DealOut hands the cards out by it, so the three agree. The game helpers
 * calculate with the numbers of PinoGameType, where each given-up game stands four places after
 * its suit game.
 */
#include "game/rules/Table.h"

#include <algorithm>
#include <cmath>
#include <limits>

namespace pino::rules {

RuleSet RuleSet::FromNumbers(std::span<const int> numbers) {
    RuleSet rules;
    for (const int number : numbers)
        if (number >= 0 && number < PINO_RULE_COUNT) rules.Set(static_cast<PinoRule>(number));
    return rules;
}

std::vector<int> TableForm::SeatsFrom(int first) const {
    std::vector<int> seats(players, first);
    for (int i = 1; i < players; ++i) seats[i] = Next(seats[i - 1]);
    return seats;
}

bool TableForm::IsPlayable() const {
    using enum PinoRule;
    if (players != 3 && players != 4) return false;
    if (rules.Has(NO_DABB) && !rules.Has(BIGGER_DECK)) return false;
    if (rules.Has(TRADING) && (players != 4 || !rules.Has(NO_DABB) || rules.Has(CALLING))) return false;
    if (!rules.IsAmerican()) return true;
    if (rules.Has(CALLING) || rules.Has(DURCH) || rules.Has(UNTENDURCH) || !rules.Has(BIGGER_DECK))
        return false;
    // TRADING is already tied to four players without a dabb, so an American table has either four
    // players who trade or three with a dabb.
    return players == 4 ? rules.Has(TRADING) : !rules.Has(NO_DABB);
}

// Each plan uses up its deck exactly: three players with the bigger deck and a dabb get 15 each
// and leave 3, which makes 48; four with the smaller deck and a dabb get 9 each and leave 4, which
// makes 40.
DealPlan PlanDeal(const TableForm& form) {
    const bool isBigger = form.rules.Has(PinoRule::BIGGER_DECK);
    if (form.rules.Has(PinoRule::NO_DABB)) {
        if (form.players == 3) return {{5, 5, 6}, {0, 0}};
        return isBigger ? DealPlan{{4, 4, 4}, {0, 0}} : DealPlan{{4, 3, 3}, {0, 0}};
    }
    if (form.players == 3) return isBigger ? DealPlan{{5, 5, 5}, {1, 2}} : DealPlan{{4, 4, 4}, {2, 2}};
    return isBigger ? DealPlan{{4, 3, 4}, {2, 2}} : DealPlan{{3, 3, 3}, {2, 2}};
}

std::vector<CardFace> Deck(const TableForm& form) {
    using enum CardValue;
    std::vector values = {ACE, TEN, KING, QUEEN, JACK};
    // The size follows from the deal, so that the deal never runs out of cards.
    const DealPlan plan = PlanDeal(form);
    // Five values in four suits, twice each, make 40 cards; a deal that needs more gets a sixth
    // value, for 48.
    if (plan.HandSize() * form.players + plan.DabbSize() > 40)
        values.push_back(form.rules.IsAmerican() ? NINE : SEVEN);
    std::vector<CardFace> deck;
    deck.reserve(48);
    for (const CardSuit suit : SUITS)
        for (const CardValue value : values) deck.insert(deck.end(), 2, {suit, value});
    return deck;
}

// The deck must hold at least as many cards as the plan deals; one from Deck for the same form
// does.
Deal DealOut(const TableForm& form, std::span<const CardFace> shuffledDeck) {
    const DealPlan plan = PlanDeal(form);
    Deal deal;
    deal.hands.resize(form.players);
    for (auto& hand : deal.hands) hand.reserve(plan.HandSize() + plan.DabbSize());
    auto next = shuffledDeck.begin();
    const auto give = [&](std::vector<CardFace>& pile, int count) {
        pile.insert(pile.end(), next, next + count);
        next += count;
    };
    for (std::size_t pass = 0; pass < plan.toPlayers.size(); ++pass) {
        for (auto& hand : deal.hands) give(hand, plan.toPlayers[pass]);
        if (pass < plan.toDabb.size()) give(deal.dabb, plan.toDabb[pass]);
    }
    return deal;
}

CardSuit TrumpOf(PinoGameType game) {
    const int number = static_cast<int>(game);
    // The remainder keeps the suit of a given-up game: ABGEHEN_SPADES is 6, and 6 % 4 is 2,
    // spades. LEFT_GAME, DURCH and BETTEL lie outside 0 to 7.
    return number >= 0 && number < 8 ? SUITS[number % 4] : CardSuit::BLANK;
}

bool IsGiveUp(PinoGameType game) {
    return game >= PinoGameType::ABGEHEN_DIAMONDS && game <= PinoGameType::ABGEHEN_CLUBS;
}

PinoGameType GivenUp(PinoGameType game) {
    if (game < PinoGameType::DIAMONDS || game > PinoGameType::CLUBS) return PinoGameType::ABGEHEN_DIAMONDS;
    return static_cast<PinoGameType>(static_cast<int>(game) + 4);
}

GamePhase PhaseBeforeAnnouncement(RuleSet rules) {
    return rules.Has(PinoRule::CALLING) ? GamePhase::CALLING : GamePhase::ANOUNCING;
}

GamePhase PhaseAfterAnnouncement(PinoGameType game, RuleSet rules, bool skipsTrading) {
    if (IsSpecialGame(game)) return GamePhase::PLAYING;
    if (rules.Has(PinoRule::TRADING) && !(skipsTrading && IsGiveUp(game))) return GamePhase::TRADING;
    return GamePhase::MELDING;
}

bool CanCall(CardFace card, std::span<const CardFace> knownCards) {
    return card.IsKnown() && std::count(knownCards.begin(), knownCards.end(), card) < 2;
}

int FirstLeader(PinoGameType game, const TableForm& form, int forehand, int declarer) {
    return form.rules.IsAmerican() || IsSpecialGame(game) ? declarer : forehand;
}

int Jackpot(int stake, int players, float houseShare) {
    // The share is counted in single precision, as the server does: 0.1 of 400 is 40 and not 41.
    const std::int64_t pot = static_cast<std::int64_t>(stake) * players;
    // Rounding up favours the house: three stakes of 5 at 0.1 make a pot of 15, a share of 1.5
    // taken as 2, and 13 for the winner.
    const float share = std::ceil(static_cast<float>(pot) * houseShare);
    return static_cast<int>(std::min<std::int64_t>(pot - static_cast<std::int64_t>(share), std::numeric_limits<int>::max()));
}

} // namespace pino::rules
