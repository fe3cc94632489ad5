#pragma once
#include "practice/table/HiddenCards.h"
#include "practice/table/PlayOut.h"

namespace pino {

// Plays for one seat, and knows no more than a person who sits there. It deals what it cannot see at random,
// plays each of these worlds to the end, and takes what came out best on average.
class ComputerPlayer {
public:
    // How many worlds are played for one decision.
    static constexpr int WORLDS = 40;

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
    static constexpr double WORTH_OF_PASSING = -60;

    int HighestBid(const SeatView& view);
    // What it is worth to announce this game with this hand.
    double Worth(const SeatView& view, PinoGameType game);

    Random random;
    int worlds;
    // Bidding comes round several times with the same hand.
    std::vector<CardFace> judgedHand;
    int highestBid = 0;
};

} // namespace pino
