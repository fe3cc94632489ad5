#pragma once
#include "practice/Desk.h"
#include "practice/statistics/ReplayPicture.h"

namespace pino::practice {

struct House;

// Shows the rounds that Statistics keeps to whoever has a signed link:
//
//     replay.php?replay=...    a picture
//     index.php?replay=...     the same as a page
class Replays {
public:
    explicit Replays(House& house);

private:
    struct Link {
        int roundId;
        std::string language;
        CardDeck deck;
    };
    std::optional<Link> Check(const HttpRequest& request) const;
    std::optional<Replay> Find(int roundId);
    std::string Draw(const Link& link); // empty: there is no such round
    Desk::Http Picture(const HttpRequest& request);
    Desk::Http Page(const HttpRequest& request);

    House& house;
};

} // namespace pino::practice
