#pragma once
#include "runtime/input/Button.h"
#include "shop/catalogue/ShopConfigService.h"
#include "wiring/BaseMediator.h"
#include "wiring/BaseView.h"

namespace pino {

class IAdService;
class Inventory;
class KavrinUser;
class ShopService;

// Shows an offer: what it is, its price, and whether it is a bargain. A tap buys it.
class ProductView : public BaseView {
public:
    Signal<const KavrinProduct&> onPointerClick;

    void OnInstantiate() override;
    void OnShown() override;
    void Init(const KavrinProductViewData& newData);
    const KavrinProduct& Product() const { return data.product; }

    void SetPrice();
    void SetAlreadyBought(bool isBought);
    // A video can be seen again after this many seconds.
    void SetCooldown(double seconds);
    // In popups it is only a picture.
    void ShowAsPicture();

private:
    void OnClick();
    void SetBadge();
    void Show(std::string_view child, bool isShown);
    Routine CountDown();

    KavrinProductViewData data;
    double videoTime = 0; // when it can be seen
    bool isPicture = false;
};

class ProductMediator : public BaseMediator<ProductView> {
public:
    void OnRegister() override;
    void UpdateListeners(bool toAdd) override;

private:
    void Refresh();
    void RefreshCooldown();
    void OnClick(const KavrinProduct& product);

    Inject<IAdService> ads{this};
    Inject<Inventory> inventory{this};
    Inject<KavrinUser> user{this};
    Inject<ShopService> shop{this};
};

// --- What differs between the kinds of offers: each tile has one of them.

class IProductView {
public:
    virtual void Init(const KavrinProductViewData& data) = 0;

protected:
    ~IProductView() = default;
};

// A picture and an amount.
class ChipsProductView : public Component, public IProductView {
public:
    void Init(const KavrinProductViewData& data) override;
};
class DecksProductView : public Component, public IProductView {
public:
    void Init(const KavrinProductViewData& data) override;
};
// The longer the time, the more it shines.
class PremiumProductView : public Component, public IProductView {
public:
    void Init(const KavrinProductViewData& data) override;
};

} // namespace pino
