#pragma once
#include "soak/History.h"
#include "support/ClientDriver.h"

namespace pino {

// Uses whatever can be used on the screen, without sense but as people do: with real clicks and taps, twice when
// nothing happens at once, beside the target, and with a key now and then. Meanwhile the phone is turned, the connection
// is cut, and messages and pauses come in between. It only never leaves the table before the game's result.
class ImpatientPlayer {
public:
    ImpatientPlayer(ClientDriver& aDriver, std::uint64_t seed)
        : driver(aDriver), random(seed), history(aDriver.client.GetClock()) {}

    // Who is late does only what brings the game on.
    void Act(bool isLate);
    std::string LastClicks() const { return history.Text(); }

private:
    void MeetMishap();
    bool MayLeave() const;
    SceneObject* ChooseTarget(bool isLate);
    void Press(Key key);
    void ClickAt(Vec2 place);

    ClientDriver& driver;
    Random random;
    History history;
};

} // namespace pino
