#pragma once
#include "game/table/CardPlayer.h"
#include "practice/table/TableRound.h"
#include "support/ClientDriver.h"

namespace pino {

namespace practice {
class GameTable;
}

// Whether the client's table is the service's: what lies where, who has to act, what has been won. Messages and
// animations take their time, so it only looks when nothing has changed for long enough.
class TableComparison {
public:
    explicit TableComparison(ClientDriver& aDriver) : driver(aDriver) {}

    // Once in each frame. What differs, or nothing.
    std::string Step(const practice::GameTable& table, int ownSeat);
    int Compared() const { return compared; } // quiet moments
    double QuietSince() const { return quietSince; }

private:
    std::string Compare(const practice::GameTable& table, int ownSeat);

    ClientDriver& driver;
    std::vector<int> state; // of both sides
    CardPlayerPtr firstPlayer; // who comes back finds the table set up anew
    double quietSince = 0, allInSight = 0;
    bool isCompared = false;
    int compared = 0;
};

} // namespace pino
