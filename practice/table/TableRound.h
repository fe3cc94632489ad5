#pragma once
#include <optional>

#include "game/rules/Bidding.h"
#include "game/rules/Melds.h"
#include "game/rules/Scores.h"

namespace pino::practice {

// What the round waits for, and from whom: see OpenRound::turn.
enum class RoundStep : std::uint8_t {
    BID,
    TAKE_DABB,
    LAY_AWAY,
    CALL,
    GIVE_BACK, // a card for the called one
    ANNOUNCE,
    TRADE,
    MELD,
    CONFIRM, // all who have not seen the melds yet
    GIVE_UP, // or play, when the melds have been shown
    PLAY,
    OVER
};

struct PlayedCard {
    int seat = -1;
    CardFace card;
};

// What everybody at the table knows. Lists without another word are by seat.
struct OpenRound {
    rules::TableForm form;
    int forehand = 0;
    RoundStep step = RoundStep::BID;
    int turn = 0;
    rules::Bidding bidding;
    int declarer = -1;
    rules::Contract contract;
    std::vector<int> handSizes;
    std::vector<std::vector<CardFace>> shown; // surely in the hand: melded, called, traded
    std::vector<CardFace> dabb;               // as dealt, once it has been taken up
    std::vector<CardFace> taken;              // of these: still in the declarer's hand, or laid away
    std::vector<std::vector<MeldingType>> melds;
    std::vector<bool> hasConfirmed;
    std::vector<PlayedCard> played;     // all tricks, without the running one
    std::vector<CardFace> trick;        // the running one
    int leader = -1;                    // who began it
    std::vector<rules::TeamHaul> hauls; // by team; without what was laid away

    int Partner(int seat) const { return form.players == 4 ? (seat + 2) % 4 : -1; }
    bool IsDeclarers(int seat) const { return form.Team(seat) == form.Team(declarer); }
    rules::MeldRules MeldRules() const { return {rules::TrumpOf(contract.game), form.rules.IsAmerican()}; }
    // Whether the rules of the table allow this announcement.
    bool MayAnnounce(PinoGameType game) const;
};

// What the player at one seat knows.
struct SeatView : OpenRound {
    int seat = 0;
    std::vector<CardFace> hand;
    std::vector<CardFace> laidAway; // by this player
};

// A step that was taken, and what was chosen: cards as NumberOf writes them, or other numbers.
struct RoundMove {
    RoundStep step;
    int seat;
    std::vector<int> choice;
};

// All that is needed to play a round again.
struct RoundRecord {
    rules::TableForm form;
    int forehand = 0;
    rules::Deal deal;
    std::vector<RoundMove> moves;
};

// One round by the rules, from the deal to the last trick. Each step is taken by the seat whose turn it is;
// what the rules forbid returns false and changes nothing.
class TableRound {
public:
    static constexpr int TRADED_CARDS = 4;

    TableRound(const rules::TableForm& form, int forehand, rules::Deal deal);

    const OpenRound& Open() const { return open; }
    SeatView SeenBy(int seat) const;

    bool Bid(int seat, int value);
    bool Pass(int seat);
    bool TakeDabb(int seat);
    bool LayAway(int seat, std::span<const CardFace> cards);
    // No card: nothing is called.
    bool Call(int seat, std::optional<CardFace> card);
    bool GiveBack(int seat, CardFace card);
    bool Announce(int seat, PinoGameType game);
    bool Trade(int seat, std::span<const CardFace> cards);
    // Melds that are not held, or whose cards serve a better one, do not count: see OpenRound::melds.
    bool Meld(int seat, std::span<const MeldingType> types);
    bool ConfirmMelds(int seat);
    bool DecideGiveUp(int seat, bool isGivenUp);
    bool Play(int seat, CardFace card);

    // Who gave the called card.
    int CardHolder() const { return holder; }
    // To the declarer, and back.
    const std::vector<CardFace>& Traded(bool isBack) const { return traded[isBack]; }
    const std::vector<CardFace>& LaidAway() const { return laidAway; }
    const std::vector<CardFace>& WonCards(int team) const { return won[team]; }
    const RoundRecord& Record() const { return record; }
    // What the finished round adds to the points of each player of the team.
    int Score(int team) const;

private:
    bool IsTurn(int seat, RoundStep step) const { return open.step == step && open.turn == seat; }
    void Continue(RoundStep step, int turn);
    void AfterTrading();
    void StartTricks();
    void Move(int from, int to, CardFace card);
    void EndTrick();
    void Note(std::vector<int> choice = {}) { record.moves.push_back({open.step, open.turn, std::move(choice)}); }

    RoundRecord record;
    OpenRound open;
    std::vector<std::vector<CardFace>> hands; // by seat
    std::vector<CardFace> dabb, laidAway;
    std::array<std::vector<CardFace>, 2> traded;
    std::vector<std::vector<CardFace>> won; // by team
    std::vector<int> melders;               // still to meld
    int holder = -1;
};

} // namespace pino::practice
