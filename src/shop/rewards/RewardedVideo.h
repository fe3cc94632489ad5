#pragma once
#include "integrations/ads/IAdService.h"
#include "runtime/Routine.h"
#include "wiring/BaseMediator.h"
#include "wiring/BaseView.h"
#include "wiring/Command.h"

namespace pino {

class Button;
class IBackend;
class ShopService;

// Where an offer for a video stands, and whether there is one that can be watched.
std::string ToShopLocation(AdId place);
bool IsVideoOffered(const ShopService& shop, const IAdService& ads, AdId place);

// Somebody wants to watch a video: buys the offer of its place by it.
class RewardedVideoRequestCommand : public Command {
public:
    void Execute() override;

private:
    Inject<IBackend> backend{this};
    Inject<ShopService> shop{this};
};

// Something for free, for whoever watches a video; or how long he has to wait.
class RewardedVideoButtonView : public BaseView {
public:
    AdId adId = AdId::SLOTMACHINE_VIDEO;
    void SetPlace(const std::string& name); // "slots", "daily" or "shop"

    Signal<> onClicked;
    void OnInstantiate() override;
    void OnShown() override;
    void SetCooldown(double seconds); // infinite: there is no such video
    void SetSlotmachineRunning(bool isRunning);
    void SetSeen(); // its reward was for once

private:
    Routine CountDown();
    void Refresh();
    Button* button = nullptr;
    double availableAt = 0; // real time
    bool isSlotmachineRunning = false, isAsked = false, isSeen = false;
};

class RewardedVideoButtonMediator : public BaseMediator<RewardedVideoButtonView> {
public:
    void OnRegister() override { view->SetCooldown(ads->Cooldown(view->adId)); }
    void UpdateListeners(bool toAdd) override;

private:
    void OnClicked();
    Inject<IAdService> ads{this};
};

} // namespace pino
