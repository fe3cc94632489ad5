#pragma once
#include "connection/backend/IBackend.h"
#include "wiring/Inject.h"

namespace pino {

class IServer;
class Questions;
class World;

// The way of everything that costs something. It is asked for once: the service may have acted though no answer came, so
// the player then reads that this isn't known yet, and sees his account as it is before he tries again.
class Payments : public Injectable, public Tracked {
public:
    // For a clan's bank `cid` names the clan: its news are awaited.
    void Send(const BackendRequest& request, BackendAnswer onComplete, BackendFailure onError, int cid = 0);

private:
    void LookAgain(int cid); // what was refused may have been spent, or given, elsewhere
    void TellNoAnswer(int cid);

    Inject<IBackend> backend{this};
    Inject<Questions> questions{this};
    Inject<IServer> server{this};
    Inject<World> world{this};
};

} // namespace pino
