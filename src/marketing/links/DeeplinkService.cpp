#include "marketing/links/DeeplinkService.h"

#include "connection/server/IServer.h"
#include "core/config/ClientSetup.h"
#include "core/screens/ScreenModel.h"
#include "events/DeeplinkEvent.h"
#include "integrations/attribution/IAttributionService.h"
#include "integrations/messaging/ICustomerMessaging.h"
#include "marketing/links/LinkCommands.h"
#include "runtime/World.h"

namespace pino {

void DeeplinkService::OnInjected() {
    if (!setup->link.empty()) DispatchDeeplink(setup->link);
    attribution->onDeeplink.AddListener(this, &DeeplinkService::DispatchDeeplink);
    messaging->onDeeplink.AddListener(this, &DeeplinkService::DispatchDeeplink);
    dispatcher->AddListener(ScreenEvent::SCREEN_CHANGED, this, &DeeplinkService::OnScreenChanged);
}

void DeeplinkService::DispatchDeeplink(const std::string& text) {
    const auto link = Deeplink::Read(text);
    if (!link) return;
    if (const auto wrapped = link->Wrapped()) Add(*wrapped);
    Add(*link);
    ProcessNext();
}

void DeeplinkService::Add(const Deeplink& link) {
    pendingLinks.push_back(link);
    ForgetCallsToPlay();
}

// Who plays already must not be led from his table straight to another one.
void DeeplinkService::ForgetCallsToPlay() {
    if (screens->Screen() != AppScreen::GAME) return;
    std::erase_if(pendingLinks, [](const Deeplink& link) {
        return EnumValue::Read<DeeplinkEvent>(link.Argument("action")) == DeeplinkEvent::QUICKJOIN;
    });
}

void DeeplinkService::OnScreenChanged() {
    // The lobby has new greetings after each login and each table.
    if (screens->Screen() == AppScreen::LOGIN || screens->Screen() == AppScreen::GAME) isInitialized = false;
    ForgetCallsToPlay();
}

void DeeplinkService::Init() {
    if (!IsInLobby()) return; // he has chosen to go elsewhere, such as the tutorial
    isInitialized = true;
    ProcessNext();
}

// Not in one whose connection is lost: the next login leads to another.
bool DeeplinkService::IsInLobby() const {
    return server->IsConnected() && screens->isLobbyReady && IsLobbyScreen(screens->Screen());
}

bool DeeplinkService::IsFollowing() const { return isInitialized && IsInLobby(); }

// The shop calls even out of the tutorial.
bool DeeplinkService::MayFollow(const Deeplink& link) const {
    return IsFollowing() || (screens->Screen() == AppScreen::TUTORIAL && ReadShelf(link));
}

std::deque<Deeplink>::iterator DeeplinkService::FindNext() {
    return std::ranges::find_if(pendingLinks, [this](const Deeplink& link) { return MayFollow(link); });
}

void DeeplinkService::ProcessNext() {
    if (isProcessing || FindNext() == pendingLinks.end()) return;
    isProcessing = true;
    world->Routines().Start(Process());
}

Routine DeeplinkService::Process() {
    const Ref<DeeplinkService> self = this;
    co_await NextFrame();
    while (self) {
        const auto next = FindNext();
        if (next == pendingLinks.end()) break;
        const Deeplink link = std::move(*next);
        pendingLinks.erase(next);
        if (const auto action = EnumValue::Read<DeeplinkEvent>(link.Argument("action")))
            dispatcher->Dispatch(*action, link);
        co_await Seconds(0.1);
    }
    if (self) isProcessing = false;
}

} // namespace pino
