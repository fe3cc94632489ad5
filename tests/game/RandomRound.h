/*
 * Drives the rule functions through whole rounds without a table or players, choosing at random
 * among the moves they allow, so that lost cards and wrong sums come to light. AllForms supplies
 * the tables to try. A RandomRound is built for one of them, Play runs a round, and Fault then
 * judges it from the piles and hauls left behind. Each step moves cards between hands, laid away
 * cards and won piles without making or dropping one, and the final count relies on that.
 */
#pragma once
#include "game/rules/Bidding.h"
#include "game/rules/Melds.h"
#include "game/rules/Scores.h"
#include "game/rules/Tricks.h"

namespace pino::rules {

// Every set of rules that changes the course of a round, at three and at four players.
inline std::vector<TableForm> AllForms() {
    using enum PinoRule;
    std::vector<TableForm> forms;
    for (int players = 3; players <= 4; ++players)
        for (int bits = 0; bits < 1 << PINO_RULE_COUNT; ++bits) {
            // Each number stands for one set of rules, with bit n switching on rule n: 5 sets
            // rules 0 and 2.
            TableForm form{players, {}};
            for (int rule = 0; rule < PINO_RULE_COUNT; ++rule)
                if (bits >> rule & 1) form.rules.Set(static_cast<PinoRule>(rule));
            const bool isPlain = !form.rules.Has(PLAY_FOR_LOVE) && !form.rules.Has(HALF_PENALTY);
            // These two rules are tried together or not at all, which spares the mixed sets.
            const bool hasBothSpecial = form.rules.Has(DURCH) == form.rules.Has(UNTENDURCH);
            if (isPlain && hasBothSpecial && form.IsPlayable()) forms.push_back(form);
        }
    return forms;
}

// Plays whole rounds with random but legal choices.
template <class Generator>
class RandomRound {
public:
    // Copies the form but keeps a reference to the generator, which must outlive this object and
    // moves on with each round.
    RandomRound(const TableForm& aForm, Generator& aRandom) : form(aForm), random(aRandom) {}

    // Can be called again and again, because piles, hauls and the flag start afresh. The declarer
    // is known only after Bid and the game only after Announce, so the steps between deal and
    // tricks cannot trade places freely.
    void Play() {
        const int forehand = Below(form.players);
        Deal deal = ShuffleAndDeal(form, random);
        hands = std::move(deal.hands);
        hauls.assign(form.Teams(), {});
        won.assign(form.Teams(), {});
        laidAway.clear();
        wasStuck = false;

        Bid(forehand);
        auto& own = hands[declarer];
        if (!form.rules.Has(PinoRule::NO_DABB)) {
            own.insert(own.end(), deal.dabb.begin(), deal.dabb.end());
            // May lay away cards just picked up. The hand returns to its dealt size, for example 9
            // + 4 - 4, which keeps all hands equally long.
            for (std::size_t i = 0; i < deal.dabb.size(); ++i) laidAway.push_back(TakeAny(own));
        }
        if (form.rules.Has(PinoRule::CALLING)) Call();
        Announce();
        const GamePhase next = PhaseAfterAnnouncement(contract.game, form.rules);
        if (next == GamePhase::TRADING) {
            // The partner sits opposite, which presumes four seats.
            const int partner = (declarer + 2) % 4;
            // The partner gives first, so the declarer returns four cards from a hand that already
            // holds the new ones.
            for (const auto& [from, to] : {std::pair{partner, declarer}, std::pair{declarer, partner}})
                for (int i = 0; i < 4; ++i) hands[to].push_back(TakeAny(hands[from]));
        }
        // Melds are read from the hands, so they must be counted before the tricks empty them.
        if (next != GamePhase::PLAYING) Meld();
        PlayTricks(FirstLeader(contract.game, form, forehand, declarer));
        TeamHaul& declarers = hauls[form.Team(declarer)];
        declarers.laidAwayPoints = CardPoints(laidAway, form.rules);
    }

    // After a round: every card of the deck is in one pile, and the points add up. Empty when all is well.
    std::string_view Fault() const {
        // Asked first, because a stuck round leaves cards in hands and on the trick, which the
        // count below would report as lost.
        if (wasStuck) return "a player had no legal card";
        // Indexed by suit and value. The deck adds one for each card and the piles take one off,
        // so a pair of copies gives 2 - 1 - 1 = 0.
        std::array<std::array<int, 15>, 5> counts{};
        const auto count = [&](const std::vector<CardFace>& cards, int by) {
            for (const CardFace card : cards)
                counts[static_cast<int>(card.suit)][static_cast<int>(card.value)] += by;
        };
        count(Deck(form), 1);
        count(laidAway, -1);
        for (const auto& cards : won) count(cards, -1);
        if (counts != std::array<std::array<int, 15>, 5>{}) return "a card was lost or doubled";
        int points = 0, lastTricks = 0;
        for (const TeamHaul& haul : hauls) {
            points += haul.trickPoints + haul.laidAwayPoints;
            lastTricks += haul.hasLastTrick;
        }
        // Melds stay out of this sum. Tricks and laid away cards must make 240 under each set of
        // rules tried, so new card values have to keep that total.
        return points == 240 && lastTricks == 1 ? "" : "the points do not add up";
    }

    TableForm form;
    int declarer = -1;
    Contract contract;
    std::vector<std::vector<CardFace>> hands, won; // won: by team
    std::vector<CardFace> laidAway;
    std::vector<TeamHaul> hauls; // by team
    bool wasStuck = false;       // no legal card in a hand that was not empty

private:
    // Gives 0 to end - 1. The end must be at least 1, so TakeAny must not be handed an empty pile.
    int Below(int end) { return std::uniform_int_distribution(0, end - 1)(random); }
    CardFace Take(std::vector<CardFace>& from, int position) {
        const CardFace card = from[position];
        from.erase(from.begin() + position);
        return card;
    }
    CardFace TakeAny(std::vector<CardFace>& from) { return Take(from, Below(static_cast<int>(from.size()))); }

    void Bid(int forehand) {
        Bidding bidding(form, forehand);
        bidding.Bid(OPENING_BID);
        while (!bidding.IsOver()) {
            // Raises in about a third of the turns. At the highest bid allowed no raise is valid,
            // so the loop comes to its end by passes.
            if (Below(3) == 0 && IsValidBid(bidding.Value() + BID_STEP, bidding.Value()))
                bidding.Bid(bidding.Value() + BID_STEP);
            else
                bidding.Pass();
        }
        declarer = bidding.Declarer();
        contract.bid = bidding.Value();
    }

    // Swaps a card of the declarer for one that somebody else holds.
    void Call() {
        // The offset lies between 1 and players - 1, so the holder is never the declarer: declarer
        // 2 of 4 with a draw of 1 gives (2 + 1 + 1) % 4 = 0.
        const int holder = (declarer + 1 + Below(form.players - 1)) % form.players;
        hands[declarer].push_back(TakeAny(hands[holder]));
        hands[holder].push_back(TakeAny(hands[declarer]));
    }

    void Announce() {
        contract.game = static_cast<PinoGameType>(Below(4));
        // Replaces the draw above in one case out of four, so each of the two special games comes
        // up in about one round of eight.
        if (form.rules.Has(PinoRule::DURCH) && Below(4) == 0)
            contract.game = Below(2) ? PinoGameType::DURCH : PinoGameType::BETTEL;
    }

    void Meld() {
        const MeldRules meldRules{TrumpOf(contract.game), form.rules};
        for (const int seat : MeldingSeats(form, declarer, false))
            for (const auto& meld : BestMelds(hands[seat], meldRules))
                hauls[form.Team(seat)].meldPoints += meld.points;
    }

    void PlayTricks(int leader) {
        const CardSuit trump = TrumpOf(contract.game);
        std::array<CardFace, 4> trick;
        // All hands are equally long between tricks, so the leader's hand speaks for the others.
        while (!hands[leader].empty()) {
            int seat = leader;
            for (int count = 0; count < form.players; ++count, seat = form.Next(seat)) {
                // Here count is also the number of cards already on the trick; the rest of the
                // array still holds the previous one. The result lists positions in the hand, not
                // cards.
                const CardSet legal =
                    LegalCards(hands[seat], std::span(trick).first(count), trump, form.rules);
                if (legal.IsEmpty()) {
                    wasStuck = true;
                    return;
                }
                auto chosen = legal.begin();
                for (int skip = Below(legal.Size()); skip > 0; --skip) ++chosen;
                trick[count] = Take(hands[seat], *chosen);
            }
            const auto cards = std::span(trick).first(form.players);
            // TrickWinner gives a position within the trick, not a seat, so it is walked off from
            // the leader in playing order. The winner leads next, and after the loop leader is
            // whoever took the last trick.
            for (int steps = TrickWinner(cards, trump); steps > 0; --steps) leader = form.Next(leader);
            const int team = form.Team(leader);
            hauls[team].AddTrick(CardPoints(cards, form.rules), form.rules);
            won[team].insert(won[team].end(), cards.begin(), cards.end());
        }
        hauls[form.Team(leader)].hasLastTrick = true;
    }

    Generator& random;
};

} // namespace pino::rules
