#pragma once
#include "core/popups/IProgress.h"
#include "people/PlayerInfo.h"
#include "shop/catalogue/KavrinProduct.h"

namespace pino {

// One purchase from the tap on. While it is under way it covers the screen: see AppEvent::LOAD_GENERIC.
//
//     dispatcher->Dispatch(ShopEvent::PURCHASE_REQUEST, std::make_shared<PurchaseRequest>(product));
struct PurchaseRequest : IProgress {
    explicit PurchaseRequest(KavrinProduct aProduct) : product(std::move(aProduct)) {}

    KavrinProduct product;
    std::shared_ptr<PlayerInfo> receiver; // the friend who gets it; none: the player himself
    std::string buyer;                    // uid of the player

    void Complete() { isComplete = true; }
    void Stop() override { onStopped.Dispatch(); }
    float Progress() const override { return isComplete ? 1 : 0; }
    ProgressType Type() const override { return ProgressType::INVISIBLE; }
    std::string ReceiverUid() const { return receiver ? receiver->uid : ""; }
    bool IsForTheSame(const PurchaseRequest& other) const {
        return product.itemId == other.product.itemId && ReceiverUid() == other.ReceiverUid() && buyer == other.buyer;
    }

private:
    bool isComplete = false;
};
using PurchaseRequestPtr = std::shared_ptr<PurchaseRequest>;

} // namespace pino
