#pragma once
#include "core/popups/BasePopupView.h"

namespace pino {

struct KavrinProductViewData;

// Asks before chips are spent.
class PaymentPopupView : public BasePopupView {
public:
    void OnInstantiate() override;
    void Init(const KavrinProductViewData& offer);
    Signal<> onBuyForChips;

private:
    void OnBuy();
};

// The picture of an offer, in the place of a popup for it.
void ShowOffer(const SceneObject& popup, const KavrinProductViewData& offer);

} // namespace pino
