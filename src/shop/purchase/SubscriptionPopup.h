#pragma once
#include "core/popups/BasePopupView.h"

namespace pino {

struct KavrinProductViewData;

// Explains what a subscription is before the store takes over.
class SubscriptionExplanationPopupView : public BasePopupView {
public:
    void OnInstantiate() override;
    void Init(const KavrinProductViewData& offer);
    Signal<> onSubscribe;

private:
    void OnSubscribe();
};

} // namespace pino
