#pragma once
#include <deque>

#include "core/links/Deeplink.h"
#include "core/links/IDeeplinkService.h"
#include "runtime/Routine.h"
#include "wiring/EventDispatcher.h"
#include "wiring/Inject.h"

namespace pino {

class IAttributionService;
class ICustomerMessaging;
class IServer;
class World;
class ScreenModel;
struct ClientSetup;

// Follows links from outside and from messages, one after the other, while the player is in the lobby. Anywhere else
// they wait: nobody is called away from his game, and before the login there is nobody to buy something.
class DeeplinkService : public IDeeplinkService, public Injectable, public Tracked {
public:
    void OnInjected() override;
    void DispatchDeeplink(const std::string& link) override;
    void Init() override;
    bool IsFollowing() const override;

private:
    void Add(const Deeplink& link);
    void ForgetCallsToPlay();
    void OnScreenChanged();
    bool IsInLobby() const;
    bool MayFollow(const Deeplink& link) const;
    std::deque<Deeplink>::iterator FindNext();
    void ProcessNext();
    Routine Process();

    Inject<EventDispatcher> dispatcher{this};
    Inject<IAttributionService> attribution{this};
    Inject<ICustomerMessaging> messaging{this};
    Inject<ClientSetup> setup{this};
    Inject<ScreenModel> screens{this};
    Inject<IServer> server{this};
    Inject<World> world{this};
    std::deque<Deeplink> pendingLinks;
    bool isInitialized = false, isProcessing = false;
};

} // namespace pino
