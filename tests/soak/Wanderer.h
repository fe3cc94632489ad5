#pragma once
#include "core/scenes/RoomModel.h"
#include "soak/History.h"
#include "support/ClientDriver.h"

namespace pino {

// Presses whatever is in sight, without sense, and so comes to every screen by itself. Meanwhile things go wrong:
// connections are cut, logins refused, errors shown.
class Wanderer {
public:
    Wanderer(ClientDriver& aDriver, std::uint64_t seed)
        : driver(aDriver), random(seed), history(aDriver.client.GetClock()) {}

    // Perhaps some trouble, then one press. False when there is nothing to press for 15 seconds.
    bool Step();
    // From wherever he is, through what he can press, while nothing more goes wrong.
    bool ReachLobby();
    bool ReachTable();
    std::string LastClicks() const { return history.Text(); }

private:
    bool SeesSomething();
    std::optional<Vec2> FindQuickPlay(); // only where the lobby is open
    void MakeTrouble();
    // One of those that can be reached; dialogs first, when `isPolite`.
    void PressAny(bool isPolite);
    bool IsIn(RoomType room);

    ClientDriver& driver;
    Random random;
    History history;
};

} // namespace pino
