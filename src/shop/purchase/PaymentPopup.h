#pragma once
#include "core/popups/BasePopupView.h"

namespace pino {

struct KavrinProductViewData;
struct PlayerInfo;

// Asks before chips are spent.
class PaymentPopupView : public BasePopupView {
public:
    void OnInstantiate() override;
    // `receiver` is the friend who gets it; none: the player himself.
    void Init(const KavrinProductViewData& offer, const PlayerInfo* receiver, bool hasSaleDates);
    Signal<> onBuyForChips;

private:
    void OnBuy();
};

// The picture of an offer, in the place of a popup for it.
void ShowOffer(const SceneObject& popup, const KavrinProductViewData& offer);

} // namespace pino
