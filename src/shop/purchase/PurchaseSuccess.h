#pragma once
#include "core/popups/LoadingPopup.h"
#include "core/popups/PopupMediator.h"
#include "runtime/text/Localisation.h"
#include "shop/catalogue/ShopConfigService.h"
#include "wiring/Command.h"

namespace pino {

class IAnalyticsService;
class Inventory;
class NewsService;
class TransitionService;

// What was bought, with thanks; or what a friend has given.
class PurchaseSuccessPopupView : public BasePopupView {
public:
    void OnInstantiate() override;
    void Init(const KavrinProductViewData& newData, const PurchaseSuccessTexts& texts);
    // It is somebody else's, or comes from there: nothing flies.
    void InitGift(const KavrinProductViewData& newData, const std::string& headline, const std::string& message,
                  const TextValues& values);
    void OnOkay();

    const KavrinProductViewData& Data() const { return data; }
    bool IsOwnPurchase() const { return !isForAFriendMode; }
    Signal<> onOkay; // the player's own purchase flies into the lobby

private:
    KavrinProductViewData data;
    bool isForAFriendMode = false;
};

class PurchaseSuccessPopupMediator : public PopupMediator<PurchaseSuccessPopupView> {
public:
    void OnInstantiate() override { priority = NewsPriority(Object().GetWorld()); }
    void OnRegister() override;
    void OnRemove() override;
    void UpdateListeners(bool toAdd) override;
    void Close() override { view->OnOkay(); }

private:
    void OnOkay();
    void OnLogout() { Object().Destroy(); }
    Inject<TransitionService> transition{this};
};

// A purchase is complete: the player sees what he has. A slow store may find him at a table, which he leaves first.
class PurchaseSuccessPopupCommand : public Command {
public:
    void Execute() override;

private:
    Inject<IAnalyticsService> analytics{this};
    Inject<NewsService> news{this};
    Inject<ShopConfigService> layout{this};
    Inject<World> world{this};
};

// A deck that was just paid for can be used at once.
class ReceiveItemCommand : public Command {
public:
    void Execute() override;

private:
    Inject<Inventory> inventory{this};
};

// Somebody has given the player something.
class FromAFriendPopupCommand : public Command {
public:
    void Execute() override;

private:
    Inject<Inventory> inventory{this};
    Inject<NewsService> news{this};
    Inject<ShopConfigService> layout{this};
    Inject<World> world{this};
};

} // namespace pino
