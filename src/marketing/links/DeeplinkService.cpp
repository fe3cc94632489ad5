#include "marketing/links/DeeplinkService.h"

#include "core/config/ClientSetup.h"
#include "core/scenes/RoomModel.h"
#include "events/DeeplinkEvent.h"
#include "integrations/attribution/IAttributionService.h"
#include "integrations/messaging/ICustomerMessaging.h"
#include "runtime/World.h"

namespace pino {

void DeeplinkService::OnInjected() {
    if (!setup->link.empty()) DispatchDeeplink(setup->link);
    attribution->onDeeplink.AddListener(this, &DeeplinkService::DispatchDeeplink);
    messaging->onDeeplink.AddListener(this, &DeeplinkService::DispatchDeeplink);
}

void DeeplinkService::DispatchDeeplink(const std::string& text) {
    const auto link = Deeplink::Read(text);
    if (!link) return;
    if (const auto wrapped = link->Wrapped()) pendingLinks.push_back(*wrapped);
    pendingLinks.push_back(*link);
    ProcessNext();
}

void DeeplinkService::Init() {
    isInitialized = true;
    ProcessNext();
}

bool DeeplinkService::IsFollowing() const { return isInitialized && !IsGameRoom(rooms->currentRoom); }

void DeeplinkService::ProcessNext() {
    if (!IsFollowing() || isProcessing) return;
    isProcessing = true;
    world->Routines().Start(Process());
}

Routine DeeplinkService::Process() {
    const Ref<DeeplinkService> self = this;
    co_await NextFrame();
    while (self && IsFollowing() && !pendingLinks.empty()) {
        const Deeplink link = std::move(pendingLinks.front());
        pendingLinks.pop_front();
        if (const auto action = EnumValue::Read<DeeplinkEvent>(link.Argument("action")))
            dispatcher->Dispatch(*action, link);
        co_await Seconds(0.1);
    }
    if (self) isProcessing = false;
}

} // namespace pino
