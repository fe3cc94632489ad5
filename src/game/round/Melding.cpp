/*
 * Keeps the user's choice of melds and the queue of players who still have to meld. `selected` is
 * what the user wants, `counted` the part of it that finds its cards, and `matches` what could
 * still be added; Update works out the last two from the hand, and Tell passes the choice on. For
 * the turns, the queue is rotated to the declarer, and its front leaves once the whole table has
 * seen that player's melds.
 */
#include "game/round/Melding.h"

#include <algorithm>

#include "game/round/Anouncing.h"
#include "game/table/GameModel.h"
#include "wiring/EventDispatcher.h"

namespace pino {

namespace {

bool Contains(const std::vector<MeldingType>& types, MeldingType type) {
    return std::find(types.begin(), types.end(), type) != types.end();
}

// Melds that use the same cards in different ways, this one among them: choosing one may give up others.
std::vector<MeldingType> Rivals(MeldingType type) {
    using enum MeldingType;
    const CardSuit suit = rules::MeldSuit(type);
    if (suit != CardSuit::BLANK) {
        std::vector<MeldingType> rivals;
        // The suit's number less one is the offset: 1 gives the listed meld itself, 3 the one two
        // places further on. This relies on the enum keeping the suits of each kind together, in
        // the order of CardSuit.
        for (const MeldingType first :
             {MARRIAGE_DIAMONDS, MARRIAGE_DOUBLE_DIAMONDS, RUN_DIAMONDS, RUN_DOUBLE_DIAMONDS,
              RUN_KING_DIAMONDS, RUN_QUEEN_DIAMONDS, RUN_MARRIAGE_DIAMONDS})
            rivals.push_back(static_cast<MeldingType>(static_cast<int>(first) + static_cast<int>(suit) - 1));
        return rivals;
    }
    for (const auto& pair : {std::pair{SAME_FOUR_ACE, SAME_EIGHT_ACE},
                             {SAME_FOUR_KING, SAME_EIGHT_KING},
                             {SAME_FOUR_QUEEN, SAME_EIGHT_QUEEN},
                             {SAME_FOUR_JACK, SAME_EIGHT_JACK},
                             {PINOCHLE, PINOCHLE_DOUBLE},
                             {DIX, DIX_DOUBLE}})
        if (type == pair.first || type == pair.second) return {pair.first, pair.second};
    return {};
}

} // namespace

rules::MeldRules Melding::Rules() const {
    // Built anew for each use, so points and matches follow the trump as soon as another game is
    // announced.
    return {anouncing->Trump(), gameModel->Form().rules};
}

void Melding::Init() {
    selected.clear();
    proposed.reset();
    counted.clear();
    matches.clear();
    bestPoints = 0;
    seenMeld.clear();
    players.clear();
    for (const int seat : gameModel->Form().SeatsFrom(0)) players.push_back(gameModel->PlayerAt(seat));
}

// --- The user's choice

void Melding::Update() {
    const Cards& hand = gameModel->hands[0].GetCards();
    // The search answers with positions in this list of faces, which are used as positions in the
    // hand. The hand must not change until Update is done.
    rules::MeldSearch search(FacesOf(hand), Rules());
    for (const CardPtr& card : hand) card->SetSelected(false);
    counted.clear();
    const auto types = rules::MeldTypes(gameModel->Form().rules);
    // Goes by the order of the rules, not by the order of choosing, so the same choice gives the
    // same result however it was put together.
    for (const MeldingType type : types) {
        if (!Contains(selected, type)) continue;
        const auto meld = search.Find(type);
        if (!meld) continue;
        // Takes the cards out of the search, so that no later meld counts them again.
        search.Use(*meld);
        counted.push_back(type);
        for (const int position : meld->cards) hand[position]->SetSelected(true);
    }
    matches.clear();
    // Nothing is used up here: each match is found on its own, and two of them may share cards.
    // Choosing one may therefore make another disappear.
    for (const MeldingType type : types) {
        const auto meld = search.Find(type);
        if (!meld) continue;
        matches.push_back({type, meld->points, {}});
        for (const int position : meld->cards) matches.back().cards.push_back(hand[position]);
    }
}

void Melding::Tell() {
    proposed = selected;
    dispatcher->Dispatch(PinoEvent::MELDINGS_CHANGED, selected);
}

const std::vector<MeldingMatch>& Melding::FindMatches() {
    // The hand or the trump may have changed since the last choice.
    Update();
    return matches;
}

void Melding::SelectMeld(MeldingType type) {
    if (!Contains(selected, type)) selected.push_back(type);
    Update();
    // Rivals give way, one by one, until the rest of them have their cards.
    const std::vector<MeldingType> rivals = Rivals(type);
    // A rival is settled if it has its cards or is not chosen at all.
    const auto counts = [&](MeldingType each) { return Contains(counted, each) || !Contains(selected, each); };
    for (const MeldingType rival : rivals) {
        if (std::ranges::all_of(rivals, counts)) break;
        // The new meld is never the one to give way. If it lacks cards because of a meld outside
        // its family, it stays selected without being counted.
        if (rival == type || std::erase(selected, rival) == 0) continue;
        Update();
    }
    Tell();
}

void Melding::UnselectMeld(MeldingType type) {
    std::erase(selected, type);
    Update();
    Tell();
}

void Melding::SelectBest() {
    selected.clear();
    for (const rules::Meld& meld : rules::BestMelds(FacesOf(gameModel->hands[0].GetCards()), Rules()))
        selected.push_back(meld.type);
    Update();
    // Taken from what Update has counted, so IsBestSelection compares like with like.
    bestPoints = CurrentPoints();
    Tell();
}

void Melding::Propose() {
    // Copied first, because SelectBest overwrites `proposed` through Tell. SelectBest is needed
    // even when an earlier choice exists, since it sets `bestPoints`; listeners then hear of two
    // changes, the earlier choice last.
    const auto before = proposed;
    SelectBest();
    if (!before) return;
    selected = *before;
    Update();
    Tell();
}

// --- Melds of any player

Cards Melding::GetCardsForMeldings(std::span<const MeldingType> types) const {
    return MakeCards(rules::CardsToShow(types, Rules()));
}

std::vector<MeldingType> ReadMeldings(const ByteArray& bytes) {
    std::vector<MeldingType> types;
    for (const Byte number : bytes) {
        if (number >= MELDING_TYPE_COUNT) throw ProtocolError("no such meld");
        types.push_back(static_cast<MeldingType>(number));
    }
    return types;
}

ByteArray WriteMeldings(std::span<const MeldingType> types) {
    ByteArray bytes;
    for (const MeldingType type : types) bytes.push_back(static_cast<Byte>(type));
    return bytes;
}

// --- Turns

void Melding::Begin(const CardPlayerPtr& winner) {
    const auto found = std::find(players.begin(), players.end(), winner);
    // With the players 0, 1, 2, 3 and winner 2 the queue becomes 2, 3, 0, 1. A winner who is not
    // in it leaves the order alone.
    if (found != players.end()) std::rotate(players.begin(), found, players.end());
}

void Melding::SetBiddingWinner(const CardPlayerPtr& winner) {
    Begin(winner);
    // In a game given up the declarer's team does not meld. If 0 and 2 are that team, 3 and 1
    // remain.
    if (anouncing->IsGiveUp())
        std::erase_if(players, [&](const auto& player) { return player->team == winner->team; });
    activePlayer = players.empty() ? nullptr : players[0];
    if (activePlayer && seenMeld.empty()) dispatcher->Dispatch(PinoEvent::MELDING_NEXT);
}

void Melding::Synchronize(const CardPlayerPtr& current, const CardPlayerPtr& winner,
                          std::vector<int> seenBy) {
    seenMeld = std::move(seenBy);
    Begin(winner);
    // Everybody before the current player has melded: from 2, 3, 0, 1 with 0 as current, 0 and 1
    // remain. This comes before the team is removed, because a current player no longer in the
    // queue would empty it.
    players.erase(players.begin(), std::find(players.begin(), players.end(), current));
    if (anouncing->IsGiveUp())
        std::erase_if(players, [&](const auto& player) { return player->team == winner->team; });
    activePlayer = players.empty() ? nullptr : players[0];
}

void Melding::AddMeldSeen(int seat) {
    gameModel->PlayerAt(seat);
    // A seat reported twice counts once, otherwise the turn could end before everybody has seen
    // the melds.
    if (std::find(seenMeld.begin(), seenMeld.end(), seat) == seenMeld.end()) seenMeld.push_back(seat);
    if (static_cast<int>(seenMeld.size()) >= gameModel->playerNum) NextPlayer();
}

void Melding::NextPlayer() {
    seenMeld.clear();
    if (!players.empty()) players.erase(players.begin());
    // After the last player no event follows, and `activePlayer` still names him; IsOver tells
    // that the melding has ended.
    if (players.empty()) return;
    activePlayer = players[0];
    dispatcher->Dispatch(PinoEvent::MELDING_NEXT);
}

} // namespace pino
