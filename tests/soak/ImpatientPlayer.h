#pragma once
#include "support/ClientDriver.h"

namespace pino {

// Uses whatever can be used on the screen, without sense but as people do: with real clicks and taps, twice when
// nothing happens at once, beside the target, and with a key now and then. It only never leaves the table.
class ImpatientPlayer {
public:
    ImpatientPlayer(ClientDriver& aDriver, std::uint64_t seed) : driver(aDriver), random(seed) {}

    // Who is late does only what brings the game on.
    void Act(bool isLate);
    // What was done last, to understand a failure.
    std::string History() const;

private:
    bool MayLeave() const;
    SceneObject* ChooseTarget(bool isLate);
    void Press(Key key);
    void ClickAt(Vec2 place);
    void Note(const std::string& what);

    ClientDriver& driver;
    Random random;
    std::deque<std::string> history;
};

} // namespace pino
