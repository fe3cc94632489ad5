#include "practice/table/ComputerPlayer.h"

#include <algorithm>

#include "practice/table/HandSense.h"

namespace pino::practice {

namespace {

PinoGameType GameIn(CardSuit trump) {
    return static_cast<PinoGameType>(SuitIndex(trump));
}

// A guess of the cards in which one seat declares: what follows until the first trick is done as this player
// would do it.
class Declaration {
public:
    Declaration(const OpenRound& aRound, int declarer, PinoGameType game) : round(aRound) {
        round.declarer = declarer;
        round.contract.game = game;
        round.step = RoundStep::ANNOUNCE;
    }

    PlayOut PlayOn(const HiddenCards::Guess& guess, std::span<const CardFace> laidAway) const {
        const rules::RuleSet rules = round.form.rules;
        PlayOut playOut(round);
        std::array<std::vector<CardFace>, 4> hands;
        for (int seat = 0; seat < round.form.players; ++seat)
            hands[seat] = guess.hands[seat].Faces(rules);
        const PinoGameType game = round.contract.game;
        if (rules::PhaseAfterAnnouncement(game, rules, true) == GamePhase::TRADING) Trade(hands);
        if (!rules::IsSpecialGame(game))
            for (const int seat : rules::MeldingSeats(round.form, round.declarer, rules::IsGiveUp(game)))
                playOut.Haul(round.form.Team(seat)).meldPoints +=
                    BestMeldPoints(hands[seat], round.MeldRules());
        playOut.Haul(round.form.Team(round.declarer)).laidAwayPoints =
            rules::CardPoints(laidAway, rules);
        for (int seat = 0; seat < round.form.players; ++seat) playOut.hands[seat] = CardPile(hands[seat]);
        if (!rules::IsGiveUp(game)) playOut.Finish();
        return playOut;
    }

private:
    void Trade(std::array<std::vector<CardFace>, 4>& hands) const {
        const int partner = round.Partner(round.declarer), count = TableRound::TRADED_CARDS;
        const auto pass = [&](int from, int to, const std::vector<CardFace>& cards) {
            for (const CardFace card : cards) {
                hands[from].erase(std::find(hands[from].begin(), hands[from].end(), card));
                hands[to].push_back(card);
            }
        };
        pass(partner, round.declarer, BestForPartner(hands[partner], count, round.MeldRules()));
        pass(round.declarer, partner, LeastUseful(hands[round.declarer], count, round.MeldRules()));
    }

    OpenRound round;
};

} // namespace

// --- Bidding

int ComputerPlayer::Bid(const SeatView& view) {
    if (view.hand != judgedHand) {
        highestBid = HighestBid(view);
        judgedHand = view.hand;
    }
    const int next = view.bidding.Value() + rules::BID_STEP;
    const std::vector<int>& seats = view.bidding.Seats();
    const int holder = seats[0] == view.seat ? seats[1] : seats[0];
    // The partner may well play it.
    const int limit = view.form.Team(holder) == view.form.Team(view.seat) ? highestBid - 60 : highestBid;
    if (next > std::min(limit, rules::HIGHEST_BID)) return 0;
    // In larger steps as long as the end is far.
    const int steps = (limit - next) / rules::BID_STEP;
    return std::min(next + random.Below(steps / 4 + 1) * rules::BID_STEP, rules::HIGHEST_BID);
}

int ComputerPlayer::HighestBid(const SeatView& view) {
    const HiddenCards hidden(view);
    const rules::RuleSet rules = view.form.rules;
    std::vector<int> points;
    double others = 0;
    for (int i = 0; i < worlds; ++i) {
        HiddenCards::Guess guess = hidden.Deal(random);
        std::vector<CardFace> hand = view.hand;
        const std::vector<CardFace> dabb = guess.aside.Faces(rules);
        hand.insert(hand.end(), dabb.begin(), dabb.end());
        const CardSuit trump = BestTrump(hand, rules);
        const std::vector<CardFace> laidAway =
            LeastUseful(hand, static_cast<int>(dabb.size()), {trump, rules});
        guess.hands[view.seat] = CardPile(hand);
        for (const CardFace card : laidAway) guess.hands[view.seat].Remove(KindOf(card));
        PlayOut end = Declaration(view, view.seat, GameIn(trump)).PlayOn(guess, laidAway);
        points.push_back(end.Haul(view.form.Team(view.seat)).Points());
        for (int team = 0; team < view.form.Teams(); ++team)
            if (team != view.form.Team(view.seat)) others += end.Haul(team).Points();
    }
    others /= worlds * (view.form.Teams() - 1);
    const int penalty = view.form.rules.Has(PinoRule::HALF_PENALTY) ? 1 : 2;
    int bid = rules::OPENING_BID;
    while (bid < rules::HIGHEST_BID) {
        const int next = bid + rules::BID_STEP;
        double worth = -others;
        for (const int each : points)
            worth += static_cast<double>(each >= next ? each : -penalty * next) / worlds;
        if (worth < WORTH_OF_PASSING) break;
        bid = next;
    }
    return bid;
}

// --- The declarer's choices

double ComputerPlayer::Worth(const SeatView& view, PinoGameType game) {
    const HiddenCards hidden(view);
    const Declaration declaration(view, view.seat, game);
    double worth = 0;
    for (int i = 0; i < worlds; ++i)
        worth += declaration.PlayOn(hidden.Deal(random), view.laidAway).Worth(view.seat) / worlds;
    return worth;
}

std::vector<CardFace> ComputerPlayer::LayAway(const SeatView& view) {
    const HiddenCards hidden(view);
    std::vector<HiddenCards::Guess> guesses;
    for (int i = 0; i < worlds; ++i) guesses.push_back(hidden.Deal(random));
    std::vector<CardFace> best;
    double highest = -1e9;
    for (const CardSuit trump : SUITS) {
        const std::vector<CardFace> cards =
            LeastUseful(view.hand, static_cast<int>(view.dabb.size()), {trump, view.form.rules});
        const Declaration declaration(view, view.seat, GameIn(trump));
        double worth = 0;
        for (HiddenCards::Guess guess : guesses) {
            for (const CardFace card : cards) guess.hands[view.seat].Remove(KindOf(card));
            worth += declaration.PlayOn(guess, cards).Worth(view.seat) / worlds;
        }
        if (worth <= highest) continue;
        highest = worth;
        best = cards;
    }
    return best;
}

std::optional<CardFace> ComputerPlayer::Call(const SeatView& view) {
    const rules::RuleSet rules = view.form.rules;
    std::vector<CardFace> known = view.hand;
    known.insert(known.end(), view.laidAway.begin(), view.laidAway.end());
    // The card that brings the most melds, if it brings any.
    const auto melds = [&](std::span<const CardFace> hand) {
        return BestMeldPoints(hand, {BestTrump(hand, rules), rules});
    };
    std::optional<CardFace> best;
    int highest = melds(view.hand);
    for (const CardKind kind : CardPile(rules::Deck(view.form)).Kinds()) {
        const CardFace card = FaceOf(kind, rules);
        if (!rules::CanCall(card, known)) continue;
        std::vector<CardFace> hand = view.hand;
        hand.push_back(card);
        const int points = melds(hand);
        if (points <= highest) continue;
        highest = points;
        best = card;
    }
    if (!best) return {};

    SeatView called = view;
    called.hand.push_back(*best);
    const CardFace back = GiveBack(called);
    if (back == *best) return {}; // it would only raise the bid
    called.hand.erase(std::find(called.hand.begin(), called.hand.end(), back));
    called.contract.bid = std::max(view.contract.bid, rules::CALLING_BID);
    const double with = Worth(called, GameIn(BestTrump(called.hand, rules)));
    return with > Worth(view, GameIn(BestTrump(view.hand, rules))) ? best : std::nullopt;
}

CardFace ComputerPlayer::GiveBack(const SeatView& view) {
    const rules::RuleSet rules = view.form.rules;
    return LeastUseful(view.hand, 1, {BestTrump(view.hand, rules), rules})[0];
}

PinoGameType ComputerPlayer::Announce(const SeatView& view) {
    PinoGameType best = PinoGameType::DIAMONDS;
    double highest = -1e9;
    for (int i = 0; i <= static_cast<int>(PinoGameType::BETTEL); ++i) {
        const auto game = static_cast<PinoGameType>(i);
        // Given up in the suit that would have been played, or in any: that is the same.
        if (!view.MayAnnounce(game) || (rules::IsGiveUp(game) && game != rules::GivenUp(best))) continue;
        const double worth = Worth(view, game);
        if (worth <= highest) continue;
        highest = worth;
        best = game;
    }
    return best;
}

std::vector<CardFace> ComputerPlayer::Trade(const SeatView& view) {
    const auto choose = view.seat == view.declarer ? LeastUseful : BestForPartner;
    return choose(view.hand, TableRound::TRADED_CARDS, view.MeldRules());
}

std::vector<MeldingType> ComputerPlayer::Meld(const SeatView& view) const {
    std::vector<MeldingType> types;
    for (const rules::Meld& meld : rules::BestMelds(view.hand, view.MeldRules())) types.push_back(meld.type);
    return types;
}

bool ComputerPlayer::GivesUp(const SeatView& view) {
    const HiddenCards hidden(view);
    const PlayOut start(view);
    double worth = 0;
    for (int i = 0; i < worlds; ++i) {
        PlayOut playOut = start;
        playOut.hands = hidden.Deal(random).hands;
        playOut.Finish();
        worth += playOut.Worth(view.seat) / worlds;
    }
    OpenRound givenUp = view;
    givenUp.contract.game = rules::GivenUp(view.contract.game);
    return PlayOut(givenUp).Worth(view.seat) > worth;
}

// --- Tricks

CardFace ComputerPlayer::Play(const SeatView& view) {
    const rules::RuleSet rules = view.form.rules;
    PlayOut start(view);
    start.hands[view.seat] = CardPile(view.hand);
    if (view.seat == view.declarer)
        start.Haul(view.form.Team(view.seat)).laidAwayPoints = rules::CardPoints(view.laidAway, rules);
    const KindSet legal = start.Legal();
    std::array<double, KINDS> worth{};
    if (legal.Size() > 1) {
        const HiddenCards hidden(view);
        for (int i = 0; i < worlds; ++i) {
            const HiddenCards::Guess guess = hidden.Deal(random);
            start.hands = guess.hands;
            if (view.seat != view.declarer)
                start.Haul(view.form.Team(view.declarer)).laidAwayPoints =
                    rules::CardPoints(guess.aside.Faces(rules), rules);
            for (const CardKind card : legal) {
                PlayOut playOut = start;
                playOut.Play(card);
                playOut.Finish();
                worth[card] += playOut.Worth(view.seat);
            }
        }
    }
    CardKind best = legal.First();
    for (const CardKind card : legal) {
        worth[card] += worlds * start.GiftValue(card);
        if (worth[card] > worth[best]) best = card;
    }
    return FaceOf(best, rules);
}

} // namespace pino::practice
