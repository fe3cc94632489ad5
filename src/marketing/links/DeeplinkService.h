#pragma once
#include <deque>

#include "core/links/IDeeplinkService.h"
#include "core/links/Deeplink.h"
#include "runtime/Routine.h"
#include "wiring/EventDispatcher.h"
#include "wiring/Inject.h"

namespace pino {

class IAttributionService;
class ICustomerMessaging;
class World;
struct ClientSetup;
struct RoomModel;

// Follows links from outside and from messages, one after the other, from the first time in the lobby on. At a table
// they wait: nobody is called away from his game.
class DeeplinkService : public IDeeplinkService, public Injectable, public Tracked {
public:
    void OnInjected() override;
    void DispatchDeeplink(const std::string& link) override;
    void Init() override;
    bool IsFollowing() const override;

private:
    void ProcessNext();
    Routine Process();

    Inject<EventDispatcher> dispatcher{this};
    Inject<IAttributionService> attribution{this};
    Inject<ICustomerMessaging> messaging{this};
    Inject<ClientSetup> setup{this};
    Inject<RoomModel> rooms{this};
    Inject<World> world{this};
    std::deque<Deeplink> pendingLinks;
    bool isInitialized = false, isProcessing = false;
};

} // namespace pino
