#pragma once
#include "game/rules/Melds.h"
#include "game/table/CardPlayer.h"
#include "wiring/Inject.h"

namespace pino {

class Anouncing;
class EventDispatcher;
class GameModel;

// A meld that the hand still allows.
struct MeldingMatch {
    MeldingType type = MeldingType::NONE;
    int value = 0;
    Cards cards;
};

// Who melds, and what the user chooses to meld. Points follow the trump.
class Melding : public Injectable {
public:
    void Init(); // a new round

    // --- The user's choice among the cards of his hand; tells MELDINGS_CHANGED
    void SelectMeld(MeldingType type);
    void UnselectMeld(MeldingType type);
    void SelectBest();
    void Propose(); // what he has chosen last in this round, or else the best
    std::optional<std::vector<MeldingType>> proposed;
    // What can be added to the choice, the more valuable of a family first.
    const std::vector<MeldingMatch>& FindMatches();
    const std::vector<MeldingType>& Selected() const { return selected; }
    // Of these, what found its cards: another meld may have taken them.
    const std::vector<MeldingType>& Counted() const { return counted; }
    int CurrentPoints() const { return rules::MeldPoints(counted, Rules()); }
    bool IsBestSelection() const { return CurrentPoints() == bestPoints; }

    // --- Melds of any player
    int GetPoints(MeldingType type) const { return rules::MeldPoints(type, Rules()); }
    int GetPoints(std::span<const MeldingType> types) const { return rules::MeldPoints(types, Rules()); }
    // New cards, to show them.
    Cards GetCardsForMeldings(std::span<const MeldingType> types) const;

    // --- Turns. A player's melds are over when everybody at the table has seen them.
    const CardPlayerPtr& ActivePlayer() const { return activePlayer; }
    const std::vector<int>& SeenMeld() const { return seenMeld; } // seats
    void SetBiddingWinner(const CardPlayerPtr& winner);           // begins; tells MELDING_NEXT
    void AddMeldSeen(int seat);
    void NextPlayer(); // tells MELDING_NEXT, unless it is over
    bool IsOver() const { return players.empty(); }
    void Synchronize(const CardPlayerPtr& current, const CardPlayerPtr& winner, std::vector<int> seenBy);

private:
    rules::MeldRules Rules() const;
    void Update();
    void Tell();
    void Begin(const CardPlayerPtr& winner);

    Inject<EventDispatcher> dispatcher{this};
    Inject<GameModel> gameModel{this};
    Inject<Anouncing> anouncing{this};

    std::vector<MeldingType> selected, counted;
    std::vector<MeldingMatch> matches;
    int bestPoints = 0;

    CardPlayers players; // still to meld, the current one first
    CardPlayerPtr activePlayer;
    std::vector<int> seenMeld;
};

// One byte for each meld.
std::vector<MeldingType> ReadMeldings(const ByteArray& bytes);
ByteArray WriteMeldings(std::span<const MeldingType> types);

} // namespace pino
