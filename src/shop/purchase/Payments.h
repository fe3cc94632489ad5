#pragma once
#include <map>

#include "connection/backend/BackendRequest.h"
#include "base/Callback.h"
#include "runtime/Routine.h"
#include "wiring/Inject.h"

namespace pino {

class EventDispatcher;
class IBackend;
class Inventory;
class KavrinUser;
class World;
struct LoginData;

// Sends what must happen exactly once. While no answer comes it asks again; that is harmless, for the service knows a
// purchase by its key.
class Payments : public Injectable, public Tracked {
public:
    // The same for the same thing until the service has answered, also when the player tries once more.
    std::string KeyOf(const std::string& thing);
    // Tells 0, or what the player has seen as an error by then: a BackendErrorType, or -1 when no answer came.
    void Send(const std::string& thing, BackendRequest request, Callback<int> onDone);

private:
    static Routine Ask(Ref<Payments> self, std::string thing, BackendRequest request, Callback<int> onDone);

    Inject<IBackend> backend{this};
    Inject<EventDispatcher> dispatcher{this};
    Inject<Inventory> inventory{this};
    Inject<KavrinUser> user{this};
    Inject<LoginData> login{this};
    Inject<World> world{this};
    std::map<std::string, std::string> keys;
};

} // namespace pino
