#pragma once
#include "practice/table/HiddenCards.h"
#include "practice/table/PlayOut.h"

namespace pino::practice {

// Plays for one seat, and knows no more than a person who sits there. It deals what it cannot see at random,
// plays each of these worlds to the end, and takes what came out best on average.
class ComputerPlayer {
public:
    // How many worlds are played for one decision.
    static constexpr int WORLDS = 60;

    explicit ComputerPlayer(std::uint64_t seed, int someWorlds = WORLDS) : random(seed), worlds(someWorlds) {}

    int Bid(const SeatView& view); // 0 passes
    std::vector<CardFace> LayAway(const SeatView& view);
    std::optional<CardFace> Call(const SeatView& view);
    CardFace GiveBack(const SeatView& view);
    PinoGameType Announce(const SeatView& view);
    std::vector<CardFace> Trade(const SeatView& view);
    std::vector<MeldingType> Meld(const SeatView& view) const;
    bool GivesUp(const SeatView& view);
    CardFace Play(const SeatView& view);

private:
    // What a round is worth in which somebody else declares.
    static constexpr double WORTH_OF_PASSING = -100;

    int HighestBid(const SeatView& view);
    // What it is worth to announce this game with this hand.
    double Worth(const SeatView& view, PinoGameType game);

    Random random;
    int worlds;
    // Bidding comes round several times with the same hand.
    std::vector<CardFace> judgedHand;
    int highestBid = 0;
};

// Lets the player take the turn that the view shows. `table` is a TableRound or looks like one.
template <class Table>
void TakeTurn(ComputerPlayer& player, const SeatView& view, Table& table) {
    const int seat = view.seat;
    switch (view.step) {
        case RoundStep::BID:
            if (const int bid = player.Bid(view))
                table.Bid(seat, bid);
            else
                table.Pass(seat);
            break;
        case RoundStep::TAKE_DABB:
            table.TakeDabb(seat);
            break;
        case RoundStep::LAY_AWAY:
            table.LayAway(seat, player.LayAway(view));
            break;
        case RoundStep::CALL:
            table.Call(seat, player.Call(view));
            break;
        case RoundStep::GIVE_BACK:
            table.GiveBack(seat, player.GiveBack(view));
            break;
        case RoundStep::ANNOUNCE:
            table.Announce(seat, player.Announce(view));
            break;
        case RoundStep::TRADE:
            table.Trade(seat, player.Trade(view));
            break;
        case RoundStep::MELD:
            table.Meld(seat, player.Meld(view));
            break;
        case RoundStep::CONFIRM:
            table.ConfirmMelds(seat);
            break;
        case RoundStep::GIVE_UP:
            table.DecideGiveUp(seat, player.GivesUp(view));
            break;
        case RoundStep::PLAY:
            table.Play(seat, player.Play(view));
            break;
        case RoundStep::OVER:
            break;
    }
}

} // namespace pino::practice
