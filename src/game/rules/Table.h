#pragma once
#include <initializer_list>
#include <random>

#include "game/rules/Cards.h"

namespace pino {

enum class PinoRule : std::uint8_t {
    BIGGER_DECK, // 48 cards instead of 40
    DURCH,       // the declarer may announce to take every trick
    UNTENDURCH,  // the declarer may announce to take none
    CALLING,     // the declarer may call a card from another hand
    NO_DABB,
    MUST_BEAT_TRUMP_ONLY, // the duty to beat holds for trump leads only
    AMERICAN,
    PLAY_FOR_LOVE,
    TRADING, // declarer and partner exchange cards
    HALF_PENALTY,
    COUNT
};
inline constexpr int PINO_RULE_COUNT = int(PinoRule::COUNT);

enum class PinoGameType : std::int8_t {
    LEFT_GAME = -1,
    DIAMONDS,
    HEARTS,
    SPADES,
    CLUBS,
    // The suit games, given up.
    ABGEHEN_DIAMONDS,
    ABGEHEN_HEARTS,
    ABGEHEN_SPADES,
    ABGEHEN_CLUBS,
    // Every trick and no trick: without trump and melds.
    DURCH,
    BETTEL
};

enum class GamePhase : std::uint8_t {
    BIDDING,
    DABB,
    CALLING,
    ANOUNCING,
    MELDING,
    PLAYING,
    TRADING,
    END = 100
};

} // namespace pino

namespace pino::rules {

// The optional rules of a table.
class RuleSet {
public:
    constexpr RuleSet() = default;
    constexpr RuleSet(std::initializer_list<PinoRule> rules) {
        for (const PinoRule rule : rules) Set(rule);
    }
    // From the numbers that the server and the lobby use; unknown ones are left out.
    static RuleSet FromNumbers(std::span<const int> numbers);

    constexpr void Set(PinoRule rule, bool isActive = true) {
        const auto bit = static_cast<std::uint16_t>(1 << static_cast<int>(rule));
        bits = isActive ? bits | bit : bits & ~bit;
    }
    constexpr bool Has(PinoRule rule) const { return bits >> static_cast<int>(rule) & 1; }
    constexpr bool IsAmerican() const { return Has(PinoRule::AMERICAN); }
    friend constexpr bool operator==(RuleSet, RuleSet) = default;

private:
    std::uint16_t bits = 0;
};

// Seats are numbered from 0 in the server's order.
struct TableForm {
    int players = 3; // or 4
    RuleSet rules;

    // With four players partners sit opposite; with three everybody plays alone.
    int Team(int seat) const { return players == 4 ? seat & 1 : seat; }
    int Teams() const { return players == 4 ? 2 : players; }
    // The next to bid, to meld and to play: the seat after under American rules, else the seat before.
    int Next(int seat) const { return (seat + (rules.IsAmerican() ? 1 : players - 1)) % players; }
    // All seats in playing order.
    std::vector<int> SeatsFrom(int first) const;
    // Whether the rules go together and with this number of players.
    bool IsPlayable() const;
    // The declarer decides on giving up only after the melds have been shown.
    bool HasLateGiveUp() const { return players == 4 && rules.IsAmerican() && rules.Has(PinoRule::TRADING); }
};

// --- Dealing

// Cards are dealt in five passes, to each player and to the dabb in turn.
struct DealPlan {
    std::array<int, 3> toPlayers;
    std::array<int, 2> toDabb; // after the first and after the second pass to the players

    int HandSize() const { return toPlayers[0] + toPlayers[1] + toPlayers[2]; }
    int DabbSize() const { return toDabb[0] + toDabb[1]; }
};
DealPlan PlanDeal(const TableForm& form);

// All cards of the table's deck, two of each.
std::vector<CardFace> Deck(const TableForm& form);

struct Deal {
    std::vector<std::vector<CardFace>> hands; // by seat
    std::vector<CardFace> dabb;
};
Deal DealOut(const TableForm& form, std::span<const CardFace> shuffledDeck);

// `random` is a generator of the standard library, or one that looks like it.
template <class Generator>
Deal ShuffleAndDeal(const TableForm& form, Generator& random) {
    std::vector<CardFace> deck = Deck(form);
    for (std::size_t i = deck.size(); i > 1; --i)
        std::swap(deck[i - 1], deck[std::uniform_int_distribution<std::size_t>(0, i - 1)(random)]);
    return DealOut(form, deck);
}

// --- Games and phases

// BLANK for the games without trump.
CardSuit TrumpOf(PinoGameType game);
bool IsGiveUp(PinoGameType game);
// The suit game, given up. What cannot be given up counts as diamonds.
PinoGameType GivenUp(PinoGameType game);
inline bool IsSpecialGame(PinoGameType game) {
    return game == PinoGameType::DURCH || game == PinoGameType::BETTEL;
}

// What follows when the declarer is known (without a dabb) or has laid cards away.
GamePhase PhaseBeforeAnnouncement(RuleSet rules);
// `skipsTrading`: a given-up game goes on without the exchange.
GamePhase PhaseAfterAnnouncement(PinoGameType game, RuleSet rules, bool skipsTrading = false);

// The declarer may call a card unless both copies are among the cards the declarer knows: the hand, the dabb
// and the cards laid away.
bool CanCall(CardFace card, std::span<const CardFace> knownCards);

// Who leads the first trick.
int FirstLeader(PinoGameType game, const TableForm& form, int forehand, int declarer);

// What the winner of a table gets: the stakes less the house's share.
int Jackpot(int stake, int players, float houseShare);

} // namespace pino::rules
