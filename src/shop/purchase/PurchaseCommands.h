#pragma once
#include "connection/backend/BackendRequest.h"
#include "shop/purchase/PurchaseRequest.h"
#include "wiring/Command.h"

namespace pino {

class IAdService;
class IAnalyticsService;
class IBackend;
class IServer;
class IStore;
class Inventory;
class KavrinUser;
class MessagePopupView;
class Payments;
class PopupModel;
class ShopConfigService;
class ShopService;
class World;

// The player wants to buy something: refuses what makes no sense, asks what must be asked, and hands over to the one who
// takes the payment.
class PurchaseRequestCommand : public Command {
public:
    void Execute() override;

private:
    bool IsBeingPaid();
    bool IsRefused();
    MessagePopupView& Tell(const std::string& term);
    void Buy();
    void OnBuyForChips();
    void OnSubscribe();

    Inject<IAnalyticsService> analytics{this};
    Inject<Inventory> inventory{this};
    Inject<IServer> server{this};
    Inject<KavrinUser> user{this};
    Inject<PopupModel> popups{this};
    Inject<ShopConfigService> layout{this};
    Inject<ShopService> shop{this};
    Inject<World> world{this};
    PurchaseRequestPtr request;
};

// What all ways to pay have in common. The screen is covered meanwhile.
class PaymentCommand : public Command {
protected:
    void Begin(); // until the request is complete nobody pays the same again
    void Pay(const BackendRequest& what, const Callback<>& onPaid);
    // The goods are there: tells it to the friend, and shows what the service has booked.
    void Succeed();
    void GiveUp(int code); // what was refused is perhaps sold no longer

    Inject<IAnalyticsService> analytics{this};
    Inject<IServer> server{this};
    Inject<KavrinUser> user{this};
    Inject<Payments> payments{this};
    Inject<ShopService> shop{this};
    PurchaseRequestPtr request;

private:
    void SettleVideo(); // there is an answer
};

class ChipsPaymentCommand : public PaymentCommand {
public:
    void Execute() override;

private:
    void OnPaid();
};

// The platform's store does it all.
class NativePurchaseCommand : public PaymentCommand {
public:
    void Execute() override;

private:
    void OnAnswer(int result);
    Inject<IStore> store{this};
    Inject<World> world{this};
    bool isPaid = false;
};

// Paid by the time that an advertisement takes.
class RewardedVideoPaymentCommand : public PaymentCommand {
public:
    void Execute() override;

private:
    void OnVideoEnded(bool isRewarded);
    void TellError(const char* term);

    Inject<IAdService> ads{this};
    Inject<World> world{this};
};

// The connection may have broken before a video was paid: whoever has seen it gets its reward at the next login.
class UnpaidVideoCommand : public PaymentCommand {
public:
    void Execute() override;

private:
    Routine Ask();
    Inject<IBackend> backend{this};
};

} // namespace pino
