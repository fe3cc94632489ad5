#pragma once
#include "runtime/layout/RecyclingList.h"
#include "shop/catalogue/ShopConfigService.h"
#include "wiring/BaseMediator.h"
#include "wiring/BaseView.h"

namespace pino {

class IAdService;
class ScreenModel;
class ShopService;

// The shop as one list: a section for each kind of goods, then what can be done for friends and with vouchers, and the
// conditions.
class ShopScreenView : public BaseView, public IListSource {
public:
    // A section and its offers.
    struct Section {
        const ShopConfigService::Group* group;
        std::vector<KavrinProductViewData> offers;
    };

    bool isForAFriend = false; // somebody is chosen who gets what is bought

    void OnInstantiate() override;
    void OnShown() override;
    void Init(const std::vector<Section>& sections, bool isSale, bool hasDates);
    // The next visit begins at the top. A popup that hides the lobby for a while ends none.
    void Leave();
    // The top of the list for what has no section.
    void JumpToCategory(ProductCategory category);

    int CellCount() override { return int(items.size()); }
    float CellSize(int index) override;
    std::string CellTemplate(int index) override;
    void FillCell(SceneObject& cell, int index) override;

private:
    struct Item {
        ProductCategory category = ProductCategory::NONE;
        TemplateId cell;
        std::string headline = {}; // a term
        std::vector<KavrinProductViewData> offers = {};

        bool operator==(const Item&) const = default;
    };
    bool IsWide() const; // six offers in a line instead of three
    int Columns() const { return IsWide() ? 6 : 3; }
    void OnResized();
    void Reload(); // stays where it is
    void Jump();

    std::vector<Item> items;
    bool salesActive = false, hasSaleDates = false, mustJump = true;
    float width = 0;
    bool isPortrait = false;
    ProductCategory jumpTarget = ProductCategory::CHEST; // which is nowhere: the top
    RecyclingList* list = nullptr;
};

class ShopScreenMediator : public BaseMediator<ShopScreenView> {
public:
    void OnRegister() override;
    void UpdateListeners(bool toAdd) override;

private:
    void OnScreenChanged();
    void Refresh();

    Inject<IAdService> ads{this};
    Inject<ScreenModel> screens{this};
    Inject<ShopConfigService> layout{this};
    Inject<ShopService> shop{this};
};

// The offers of a section, line by line.
class ProductCategoryView : public Component {
public:
    void Init(const std::vector<KavrinProductViewData>& newOffers, int newColumns);

private:
    std::vector<KavrinProductViewData> offers;
    int columns = 0;
};

} // namespace pino
