/*
 * Shows the shop as one scrolling list and keeps the player's place in it while offers, sales or
 * the screen's size change. The mediator sorts the catalogue into sections and hands them to the
 * view, which turns them into items; the list then asks for the size, template and content of a
 * cell by its index. ProductCategoryView breaks the offers of a section into rows. Jumps that
 * cannot be done yet are remembered in jumpTarget and mustJump until there are items or the screen
 * is shown.
 */
#include "shop/screen/ShopScreen.h"

#include "core/assets/Library.h"
#include "core/config/AppConfig.h"
#include "core/screens/ScreenModel.h"
#include "events/AdEvent.h"
#include "events/ScreenEvent.h"
#include "events/ShopEvent.h"
#include "integrations/ads/IAdService.h"
#include "runtime/input/Input.h"
#include "runtime/layout/Screen.h"
#include "shop/catalogue/ShopService.h"
#include "shop/screen/ProductView.h"
#include "ui/Labels.h"
#include "ui/inputs/KavrinInputField.h"
#include "ui/lists/DataItem.h"
#include "ui/lists/Waiting.h"

namespace pino {

void ShopScreenView::OnInstantiate() {
    list = &RequireChild(Object(), "scroller").Require<RecyclingList>();
    list->SetSource(*this);
    list->Area().onResized.AddListener(this, &ShopScreenView::OnResized);
}

void ShopScreenView::Init(const std::vector<Section>& sections, bool isSale, bool hasDates) {
    std::vector<Item> wanted;
    for (const auto& [group, offers] : sections) {
        // Header and block share a category, and the header comes first, so a jump to the category
        // lands on the header.
        wanted.push_back({group->category, TemplateId::SHOP_ITEM_HEADER, group->term});
        wanted.push_back({group->category, group->block, "", offers});
    }
    wanted.push_back({ProductCategory::FOR_A_FRIEND, TemplateId::SHOP_ROW_DUAL});
    wanted.push_back({ProductCategory::NONE, TemplateId::SHOP_CONDITIONS});
    // The mediator refreshes at each change of a cooldown too; without this the list would be
    // rebuilt although nothing in it differs.
    if (wanted == items && isSale == salesActive && hasDates == hasSaleDates) return;
    // An offer has been bought or a sale is over: the player stays where he is.
    const bool isSameShop = std::ranges::equal(wanted, items, {}, &Item::category, &Item::category);
    // Replaced before Reload, because the list reads its cells from items.
    items = std::move(wanted);
    salesActive = isSale, hasSaleDates = hasDates;
    Reload();
    if (!isSameShop) Jump();
}

// --- Its cells

bool ShopScreenView::IsWide() const {
    const auto& screen = GetWorld().System<Screen>();
    // Only a mobile screen held upright is narrow.
    return !screen.IsMobile() || !screen.IsPortrait();
}

float ShopScreenView::CellSize(int index) {
    const auto& [category, cell, headline, offers] = items[index];
    switch (cell) {
    case TemplateId::SHOP_ITEM_HEADER: return 40;
    case TemplateId::SHOP_CONDITIONS: return 120;
    case TemplateId::SHOP_ROW_DUAL: {
        const bool isForFriendsOnly = GetWorld().System<AppConfig>().client == ClientPlatform::IOS;
        return IsWide() || isForFriendsOnly ? 150 : 340;
    }
    default: {
        // Rounded up: 7 offers in 3 columns make (7 + 2) / 3 = 3 lines.
        const int lines = (int(offers.size()) + Columns() - 1) / Columns();
        constexpr float least = 168; // picture, name and price: where six share a tablet or small phone
        // The maximum also keeps the upper bound from falling below the lower, which std::clamp
        // requires: at width 0 it would be 90 against 168.
        const float most = std::max(least, width / float(Columns()) + 90); // a square picture: upright tablets would stretch it
        // An upright phone 360 wide has 3 columns: 360 / 1.5 = 240, held down to 120 + 90 = 210 a
        // line. Lying at 800 it has 6: 800 / 2 / 2 = 200, within 168 and about 223.
        return float(lines) * std::clamp(width / (isPortrait ? 1.5f : 2) / (IsWide() ? 2 : 1), least, most);
    }
    }
}

std::string ShopScreenView::CellTemplate(int index) { return PathOf(items[index].cell); }

void ShopScreenView::FillCell(SceneObject& cell, int index) {
    const Item& item = items[index];
    if (item.cell == TemplateId::SHOP_ITEM_HEADER) SetLabelTerm(cell, item.headline);
    if (item.cell == TemplateId::SHOP_CONDITIONS) {
        RequireChild(cell, "Text_Valid").SetActive(hasSaleDates);
        RequireChild(cell, "Text_Sale").SetActive(salesActive);
    }
    // The columns must be those CellSize counted with, or the rows would not fit the height of the
    // cell.
    if (auto* block = cell.Get<ProductCategoryView>()) block->Init(item.offers, Columns());
}

// --- Where it is

void ShopScreenView::OnResized() {
    const float newWidth = list->Object().Size().x;
    // Taken over before the comparison, so a turn counts even if the width stays the same.
    const bool wasPortrait = std::exchange(isPortrait, GetWorld().System<Screen>().IsPortrait());
    if (std::abs(newWidth - width) < 0.01f && isPortrait == wasPortrait) return;
    // A jump made before the list had a width was measured with wrong sizes, so the first real
    // width repeats it.
    const bool isFirst = std::exchange(width, newWidth) <= 0;
    Reload();
    if (isFirst) Jump();
}

void ShopScreenView::Reload() {
    auto& input = GetWorld().System<Input>();
    // Remembered before the reload, which may take the field's cell away. Only a text field inside
    // this screen counts.
    const Ref<SceneObject> selected = input.Selected();
    const bool isWriting = selected && selected->Get<KavrinInputField>() && selected->GetInParents<ShopScreenView>() == this;
    list->ReloadInPlace();
    if (!isWriting) return;
    // Whoever turned the phone while he wrote his code, or saw a sale end, goes on writing.
    list->JumpTo(int(std::ranges::find(items, TemplateId::SHOP_ROW_DUAL, &Item::cell) - items.begin()));
    input.Select(selected.Get());
}

void ShopScreenView::OnShown() {
    // The order of the two conditions matters: without a list the wish to jump is not used up.
    if (list && std::exchange(mustJump, false)) Jump();
}

void ShopScreenView::Leave() {
    // Only noted here; the jump waits for the next OnShown, so nothing moves while the player is
    // leaving.
    jumpTarget = ProductCategory::CHEST;
    mustJump = true;
}

void ShopScreenView::JumpToCategory(ProductCategory category) {
    // The conditions at the end carry this category, so a jump to it would land there.
    if (category == ProductCategory::NONE) return;
    jumpTarget = category;
    // If the screen is hidden, the jump is repeated when it is shown. If there are no items yet,
    // Init jumps to the same target once they come.
    mustJump = !Object().IsRunning();
    Jump();
}

void ShopScreenView::Jump() {
    if (items.empty()) return;
    const auto found = std::ranges::find(items, jumpTarget, &Item::category);
    if (found == items.end()) return list->JumpTo(0);
    const int index = int(found - items.begin());
    if (!isForAFriend || jumpTarget != ProductCategory::FOR_A_FRIEND) return list->JumpTo(index);
    // Who gets the present stands below what he may get.
    constexpr float friendHeight = 170; // without the voucher under it
    // The point at the foot of the friend's part is laid at the lower end of the view: in a cell
    // of 340 that is 170 / 340 = 0.5. A cell of 150 is lower than 170, so the share is held at 1,
    // its own end.
    list->JumpTo(index, {.ofView = 1, .ofCell = std::min(1.0f, friendHeight / CellSize(index))});
}

// --- The rest of the client

void ShopScreenMediator::OnRegister() {
    // Filled first, so that a pending jump below finds items.
    Refresh();
    OnScreenChanged(); // whoever was called from here to a table comes back to it
}

void ShopScreenMediator::UpdateListeners(bool toAdd) {
    dispatcher->UpdateListener(toAdd, ScreenEvent::SCREEN_CHANGED, this, &ShopScreenMediator::OnScreenChanged);
    dispatcher->UpdateListener(toAdd, ShopEvent::INITIALIZED, this, &ShopScreenMediator::Refresh);
    dispatcher->UpdateListener(toAdd, ShopEvent::RELOADED_PRODUCTS, this, &ShopScreenMediator::Refresh);
    dispatcher->UpdateListener(toAdd, AdEvent::COOLDOWN_UPDATE, this, &ShopScreenMediator::Refresh);
    dispatcher->UpdateListener(toAdd, ShopEvent::JUMP_TO_CATEGORY, view, &ShopScreenView::JumpToCategory);
}

// The catalogue was asked for at the login, and after presents. Whoever comes before it is there asks again.
void ShopScreenMediator::OnScreenChanged() {
    if (screens->Screen() != AppScreen::SHOP) return view->Leave();
    if (view->Object().IsRunning()) view->OnShown(); // he is back before it was out of sight
    if ((shop->productHash.empty() || shop->isOutdated) && !shop->forAFriendReceiver)
        AskForList(view->Object(), *dispatcher, Event(ShopEvent::RELOAD_PRODUCTS));
}

void ShopScreenMediator::Refresh() {
    // With a hash an empty catalogue counts as an answer, and the screen shows its last two rows
    // alone.
    if (shop->GetProducts().empty() && shop->productHash.empty() && !shop->forAFriendReceiver) return; // on its way
    HideLoading(view->Object());
    std::vector<ShopScreenView::Section> sections;
    for (const KavrinProduct& product : shop->GetProducts()) {
        const bool isVideo = product.paymentType == PaymentType::REWARDED_VIDEO;
        if (product.location != ShopLocation::SHOP || !layout->IsVisibleInShopForCategory(product) ||
            (isVideo && !ads->IsExisting(AdId::REWARDED_VIDEO)))
            continue;
        const auto* group = layout->GetGroup(product.category);
        if (group->block == TemplateId::NONE) continue;
        auto section = std::ranges::find(sections, group, &ShopScreenView::Section::group);
        // The iterator is taken anew from insert, since growing the vector makes the old one
        // invalid. Sections stand in the order in which their first offers come.
        if (section == sections.end()) section = sections.insert(section, {group, {}});
        section->offers.push_back(layout->GetItemConfig(product));
    }
    // Set before Init, which may jump at once and reads it there.
    view->isForAFriend = shop->forAFriendReceiver != nullptr;
    view->Init(sections, shop->salesActive, shop->HasSaleDates());
}

// --- Lines of offers

void ProductCategoryView::Init(const std::vector<KavrinProductViewData>& newOffers, int newColumns) {
    // Filling a cell again with the same offers keeps its tiles.
    if (newOffers == offers && newColumns == columns) return;
    offers = newOffers;
    columns = newColumns;
    for (SceneObject* row : Object().Children()) row->Destroy();
    SceneObject* row = nullptr;
    for (std::size_t i = 0; i < newOffers.size(); ++i) {
        // newColumns must not be 0, as it divides here. With 3 columns, offers 0, 3 and 6 open a
        // row.
        if (i % std::size_t(columns) == 0) row = Library::Instantiate(TemplateId::SHOP_ROW, Object());
        Library::Make<ProductView>(newOffers[i].tile, *row).Init(newOffers[i]);
    }
    // Fills up the last row: 7 offers in 3 columns leave one tile there and add two placeholders.
    // Without offers there is no row and nothing to fill.
    while (row && int(row->ChildCount()) < columns && Library::Instantiate(TemplateId::SHOP_PLACEHOLDER_ITEM, *row)) {}
}

} // namespace pino
