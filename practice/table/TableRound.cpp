/*
 * Keeps the full state of a round and takes the moves of the players. A method for a move first
 * checks whether it is allowed and returns false without a change if not; then it notes the move
 * in the record, changes the cards and sets the next step. What everybody may know is in open;
 * hands, laidAway and traded are secret, and SeenBy adds what one seat knows of them. The way
 * leads from bidding over the dabb, calling, announcing, trading and melding to the tricks, with
 * steps left out as the rules and the game demand.
 */
#include "practice/table/TableRound.h"

#include <algorithm>

#include "game/rules/Tricks.h"
#include "practice/table/RoundRecord.h"

namespace pino::practice {

using enum RoundStep;

namespace {

bool Has(std::span<const CardFace> cards, CardFace card) {
    return std::find(cards.begin(), cards.end(), card) != cards.end();
}

// False when it is not there.
bool Take(std::vector<CardFace>& cards, CardFace card) {
    const auto found = std::find(cards.begin(), cards.end(), card);
    if (found == cards.end()) return false;
    cards.erase(found);
    return true;
}

// The hand without these cards, none when one of them is not in it.
std::optional<std::vector<CardFace>> Without(std::vector<CardFace> hand, std::span<const CardFace> cards) {
    // hand is a copy, so a failure halfway leaves the player's cards as they were. A card named
    // twice must be there twice.
    for (const CardFace card : cards)
        if (!Take(hand, card)) return {};
    return hand;
}

} // namespace

bool OpenRound::MayAnnounce(PinoGameType game) const {
    if (game == PinoGameType::DURCH) return form.rules.Has(PinoRule::DURCH);
    if (game == PinoGameType::BETTEL) return form.rules.Has(PinoRule::UNTENDURCH);
    if (rules::IsGiveUp(game)) return !form.HasLateGiveUp();
    // The suits have to lie next to one another in the enum, from DIAMONDS to CLUBS.
    return game >= PinoGameType::DIAMONDS && game <= PinoGameType::CLUBS;
}

// The deal moves into the record and stays there unchanged for a replay, while hands and dabb are
// copied from it. So record has to be declared before them, since members are initialised in the
// order of declaration.
TableRound::TableRound(const rules::TableForm& form, int forehand, rules::Deal deal)
    : record{form, forehand, std::move(deal), {}}, hands(record.deal.hands), dabb(record.deal.dabb), won(form.Teams()) {
    open.form = form;
    open.forehand = open.turn = forehand;
    open.bidding = rules::Bidding(form, forehand);
    for (const auto& hand : hands) open.handSizes.push_back(static_cast<int>(hand.size()));
    open.shown.resize(form.players);
    open.melds.resize(form.players);
    open.hasConfirmed.resize(form.players);
    open.hauls.resize(form.Teams());
}

SeatView TableRound::SeenBy(int seat) const {
    SeatView view;
    static_cast<OpenRound&>(view) = open;
    view.seat = seat;
    view.hand = hands[seat];
    view.shown[seat].clear();
    if (seat == open.declarer) {
        view.laidAway = laidAway;
        view.taken.clear();
    }
    // Partners remember what they passed to each other. Only a card that was neither returned nor played
    // since is surely there.
    const int partner = open.Partner(seat);
    if (partner >= 0 && !traded[0].empty() && open.IsDeclarers(seat)) {
        // traded[0] holds what went to the declarer, traded[1] what came back. If the partner
        // passed A, B, C and D, got B back and the declarer has played C, the partner's view shows
        // A and D with the declarer.
        std::vector<CardFace> passed = traded[seat == open.declarer];
        if (seat != open.declarer)
            for (const CardFace card : traded[1]) Take(passed, card);
        for (const PlayedCard& each : open.played)
            if (each.seat == partner) Take(passed, each.card);
        for (std::size_t i = 0; i < open.trick.size(); ++i)
            if (open.form.SeatsFrom(open.leader)[i] == partner) Take(passed, open.trick[i]);
        // Cards that lie open there already would otherwise appear twice.
        for (const CardFace card : open.shown[partner]) Take(passed, card);
        view.shown[partner].insert(view.shown[partner].end(), passed.begin(), passed.end());
    }
    return view;
}

void TableRound::Continue(RoundStep step, int turn) {
    open.step = step;
    open.turn = turn;
}

// The caller must have made sure that the card is in the hand: the receiver gets one in any case.
void TableRound::Move(int from, int to, CardFace card) {
    Take(hands[from], card);
    hands[to].push_back(card);
    --open.handSizes[from];
    ++open.handSizes[to];
}

// --- Bidding

bool TableRound::Bid(int seat, int value) {
    if (!IsTurn(seat, BID) || !rules::IsValidBid(value, open.bidding.Value())) return false;
    Note({value});
    open.bidding.Bid(value);
    open.contract.bid = value;
    open.turn = open.bidding.Current();
    return true;
}

bool TableRound::Pass(int seat) {
    // The forehand opens and cannot pass before.
    if (!IsTurn(seat, BID) || open.bidding.Value() == 0) return false;
    Note();
    open.bidding.Pass();
    open.turn = open.bidding.Current();
    if (!open.bidding.IsOver()) return true;
    open.declarer = open.bidding.Declarer();
    if (!dabb.empty())
        Continue(TAKE_DABB, open.declarer);
    else
        Continue(open.form.rules.Has(PinoRule::CALLING) ? CALL : ANNOUNCE, open.declarer);
    return true;
}

bool TableRound::TakeDabb(int seat) {
    if (!IsTurn(seat, TAKE_DABB)) return false;
    Note();
    hands[seat].insert(hands[seat].end(), dabb.begin(), dabb.end());
    open.handSizes[seat] += static_cast<int>(dabb.size());
    // From now on everybody knows the dabb. taken gets shorter when one of its cards is given
    // back, shown in a meld or played, but not in LayAway, since the others do not see what goes
    // there.
    open.dabb = open.taken = dabb;
    open.step = LAY_AWAY;
    return true;
}

bool TableRound::LayAway(int seat, std::span<const CardFace> cards) {
    if (!IsTurn(seat, LAY_AWAY) || cards.size() != dabb.size()) return false;
    auto rest = Without(hands[seat], cards);
    if (!rest) return false;
    Note(NumbersOf(cards));
    hands[seat] = std::move(*rest);
    open.handSizes[seat] -= static_cast<int>(cards.size());
    laidAway.assign(cards.begin(), cards.end());
    open.step = open.form.rules.Has(PinoRule::CALLING) ? CALL : ANNOUNCE;
    return true;
}

bool TableRound::Call(int seat, std::optional<CardFace> card) {
    if (!IsTurn(seat, CALL)) return false;
    if (!card) {
        Note();
        open.step = ANNOUNCE;
        return true;
    }
    // Cards that were laid away have left the hand, but go into the check together with it.
    std::vector<CardFace> known = hands[seat];
    known.insert(known.end(), laidAway.begin(), laidAway.end());
    if (!rules::CanCall(*card, known)) return false;
    // The players are asked by rising seats, whatever the playing order.
    int asked = (seat + 1) % open.form.players;
    while (asked != seat && !Has(hands[asked], *card)) asked = (asked + 1) % open.form.players;
    // The search came back to the caller. With four players, seat 2 asks 3, 0 and 1.
    if (asked == seat) return false; // not a card of this deck
    Note({NumberOf(*card)});
    holder = asked;
    Move(holder, seat, *card);
    open.shown[seat].push_back(*card);
    open.bidding.CallCard();
    open.contract.bid = open.bidding.Value();
    open.step = GIVE_BACK;
    return true;
}

bool TableRound::GiveBack(int seat, CardFace card) {
    if (!IsTurn(seat, GIVE_BACK) || !Has(hands[seat], card)) return false;
    Note({NumberOf(card)});
    Move(seat, holder, card);
    // The others may know this card from shown or from taken; only one entry may go for it.
    if (!Take(open.shown[seat], card)) Take(open.taken, card);
    open.shown[holder].push_back(card);
    open.step = ANNOUNCE;
    return true;
}

// --- Announcing and melding

bool TableRound::Announce(int seat, PinoGameType game) {
    if (!IsTurn(seat, ANNOUNCE) || !open.MayAnnounce(game)) return false;
    Note({int(game)});
    open.contract.game = game;
    // Nobody chooses cards for a game that is given up: clients know it from their welcome.
    switch (rules::PhaseAfterAnnouncement(game, open.form.rules, true)) {
        case GamePhase::PLAYING:
            StartTricks();
            break;
        // The partner passes cards first; Trade then gives the turn to the declarer.
        case GamePhase::TRADING:
            Continue(TRADE, open.Partner(seat));
            break;
        default:
            AfterTrading();
    }
    return true;
}

bool TableRound::Trade(int seat, std::span<const CardFace> cards) {
    if (!IsTurn(seat, TRADE) || cards.size() != TRADED_CARDS || !Without(hands[seat], cards)) return false;
    Note(NumbersOf(cards));
    const bool isBack = seat == open.declarer;
    const int receiver = open.Partner(seat);
    // Nothing is put into shown: the two partners alone know these cards, and SeenBy tells them
    // from traded.
    for (const CardFace card : cards) Move(seat, receiver, card);
    // The flag serves as index: 0 for the partner's cards, 1 for the declarer's.
    traded[isBack].assign(cards.begin(), cards.end());
    if (isBack)
        AfterTrading();
    else
        open.turn = receiver;
    return true;
}

void TableRound::AfterTrading() {
    // The first of melders is the one whose turn it is; ConfirmMelds takes him off when everybody
    // has looked.
    melders = rules::MeldingSeats(open.form, open.declarer, rules::IsGiveUp(open.contract.game));
    Continue(MELD, melders.front());
}

bool TableRound::Meld(int seat, std::span<const MeldingType> types) {
    if (!IsTurn(seat, MELD)) return false;
    Note();
    // The record keeps the wish, not what counted in the end, so a replay makes the same choice
    // again.
    for (const MeldingType type : types) record.moves.back().choice.push_back(int(type));
    rules::MeldSearch search(hands[seat], open.MeldRules());
    std::vector<MeldingType>& counted = open.melds[seat];
    // The types go through in the order of the rules, so the order of the wish makes no
    // difference, nor does a type named twice. What is not found or brings no points is dropped,
    // not refused.
    for (const MeldingType type : rules::MeldTypes(open.form.rules)) {
        if (std::find(types.begin(), types.end(), type) == types.end()) continue;
        const std::optional<rules::Meld> meld = search.Find(type);
        if (!meld || meld->points == 0) continue;
        search.Use(*meld);
        counted.push_back(type);
    }
    open.hauls[open.form.Team(seat)].meldPoints += rules::MeldPoints(counted, open.MeldRules());

    // A copy to tick off: if one A lies open and the melds need two, the first is covered and the
    // second is added to shown.
    std::vector<CardFace> known = open.shown[seat];
    for (const CardFace card : rules::CardsToShow(counted, open.MeldRules())) {
        if (Take(known, card)) continue; // lay open before
        open.shown[seat].push_back(card);
        if (seat == open.declarer) Take(open.taken, card);
    }
    std::fill(open.hasConfirmed.begin(), open.hasConfirmed.end(), false);
    open.step = CONFIRM;
    return true;
}

bool TableRound::ConfirmMelds(int seat) {
    if (open.step != CONFIRM || open.hasConfirmed[seat]) return false;
    // A seat that confirms need not be the one whose turn it is, so the move is recorded with its
    // own seat.
    record.moves.push_back({CONFIRM, seat, {}});
    open.hasConfirmed[seat] = true;
    if (std::find(open.hasConfirmed.begin(), open.hasConfirmed.end(), false) != open.hasConfirmed.end())
        return true;
    melders.erase(melders.begin());
    if (!melders.empty())
        Continue(MELD, melders.front());
    else if (rules::IsGiveUp(open.contract.game))
        open.step = OVER;
    else if (open.form.HasLateGiveUp())
        Continue(GIVE_UP, open.declarer);
    else
        StartTricks();
    return true;
}

bool TableRound::DecideGiveUp(int seat, bool isGivenUp) {
    if (!IsTurn(seat, GIVE_UP)) return false;
    Note({isGivenUp});
    if (isGivenUp) {
        open.contract.game = rules::GivenUp(open.contract.game);
        open.step = OVER;
    } else {
        StartTricks();
    }
    return true;
}

// --- Tricks

void TableRound::StartTricks() {
    open.leader = rules::FirstLeader(open.contract.game, open.form, open.forehand, open.declarer);
    Continue(PLAY, open.leader);
}

bool TableRound::Play(int seat, CardFace card) {
    if (!IsTurn(seat, PLAY)) return false;
    auto& hand = hands[seat];
    const rules::CardSet legal =
        rules::LegalCards(hand, open.trick, rules::TrumpOf(open.contract.game), open.form.rules);
    // legal holds positions in the hand, so it has to be worked out before the card is erased and
    // the others move up.
    const auto found = std::find(hand.begin(), hand.end(), card);
    if (found == hand.end() || !legal.Contains(static_cast<int>(found - hand.begin()))) return false;
    Note({NumberOf(card)});
    hand.erase(found);
    --open.handSizes[seat];
    if (!Take(open.shown[seat], card) && seat == open.declarer) Take(open.taken, card);
    open.trick.push_back(card);
    if (static_cast<int>(open.trick.size()) < open.form.players)
        open.turn = open.form.Next(seat);
    else
        EndTrick();
    return true;
}

void TableRound::EndTrick() {
    const std::vector<int> seats = open.form.SeatsFrom(open.leader);
    const PinoGameType game = open.contract.game;
    // TrickWinner gives a position in the trick: if seats is 2, 3, 0, 1 and the result is 2, seat
    // 0 wins. seats starts at the old leader, so leader may change only after this.
    const int winner = seats[rules::TrickWinner(open.trick, rules::TrumpOf(game))];
    const int team = open.form.Team(winner);
    open.hauls[team].AddTrick(rules::CardPoints(open.trick, open.form.rules), open.form.rules);
    won[team].insert(won[team].end(), open.trick.begin(), open.trick.end());
    for (std::size_t i = 0; i < seats.size(); ++i) open.played.push_back({seats[i], open.trick[i]});
    open.trick.clear();
    open.leader = open.turn = winner;

    // A game of every or of no trick ends with the first trick that loses it.
    const bool isLost = game == PinoGameType::DURCH
                            ? !open.IsDeclarers(winner)
                            : game == PinoGameType::BETTEL && open.IsDeclarers(winner);
    // The hands run out together, so the winner's stands for all. A game that is lost early, with
    // cards left, brings nobody the last trick.
    if (hands[winner].empty()) open.hauls[team].hasLastTrick = true;
    if (hands[winner].empty() || isLost) open.step = OVER;
}

int TableRound::Score(int team) const {
    // A copy, because the points laid away must not get into open, where the other seats would
    // learn them.
    rules::TeamHaul haul = open.hauls[team];
    const bool isDeclarers = team == open.form.Team(open.declarer);
    if (isDeclarers) haul.laidAwayPoints = rules::CardPoints(laidAway, open.form.rules);
    return rules::RoundScore(open.contract, haul, isDeclarers, open.form);
}

} // namespace pino::practice
