#pragma once
#include "base/Random.h"
#include "practice/table/CardPile.h"
#include "practice/table/TableRound.h"

namespace pino::practice {

// What one player can conclude about the cards that he does not see: who surely has what, and who cannot have
// what because he would have had to play it.
class HiddenCards {
public:
    explicit HiddenCards(const SeatView& view);

    struct Guess {
        std::array<CardPile, 4> hands; // by seat, the own one included
        CardPile aside;                // the dabb, or what the declarer laid away
    };
    // One way in which the cards may lie.
    Guess Deal(Random& random) const;

private:
    static constexpr int ASIDE = 4; // a place like the seats

    void Conclude(const SeatView& view);
    void Exclude(int place, KindSet kinds) { possible[place] = possible[place] - kinds; }

    struct Loose {
        CardKind kind;
        std::uint8_t places; // one bit for each
    };
    Guess known;
    std::array<KindSet, 5> possible; // by place
    std::array<int, 5> free{};       // how many unknown cards lie there
    std::vector<Loose> loose;        // those with the fewest places first
};

} // namespace pino::practice
