/*
 * Sorts the catalogue into sections of the shop and gives each offer its icon, tile and strength
 * of effect. Init rebuilds the sections from copies of the products; GetGroup, GetItemConfig and
 * IsVisibleInShopForCategory only read them. So Init must run again after the products or their
 * prices change, as ShopService does. Storing and looking up both go through GetCategoryGroup,
 * which keeps them in step. The texts after a purchase and the target of the effect depend on the
 * product, not on the sections.
 */
#include "shop/catalogue/ShopConfigService.h"

#include <map>

#include "core/assets/Library.h"
#include "game/cards/CardDeck.h"
#include "runtime/text/Localisation.h"

namespace pino {

namespace {

using enum ProductCategory;

// ToProductTerm spells out the same id; the two have to agree.
constexpr std::string_view deckBundle = "it_bundle_ass";
constexpr std::string_view spinsForVideo = "rewardedSpins3";

bool IsStarterKit(const KavrinProduct& product) { return product.itemId.starts_with("starterkit"); }
bool IsBargain(const KavrinProduct& product) {
    return IsStarterKit(product) || product.itemId.starts_with("specialoffer");
}
bool IsForVideo(const KavrinProduct& product) { return product.paymentType == PaymentType::REWARDED_VIDEO; }

std::pair<TemplateId, const char*> BlockOf(ProductCategory category) {
    switch (category) {
    case PREMIUM: return {TemplateId::SHOP_CATEGORY_PREMIUM, "lang/generic/premium"};
    case CHIP: return {TemplateId::SHOP_CATEGORY_CHIPS, "lang/generic/chips"};
    case DECK: return {TemplateId::SHOP_CATEGORY_ITEM, "lang/lobby/shop/decks_header"};
    case MISC: return {TemplateId::SHOP_CATEGORY_MISC, "lang/lobby/shop/misc_header"};
    default: return {};
    }
}

TemplateId TileOf(const KavrinProduct& product) {
    switch (product.category) {
    case PREMIUM:
        return product.IsSubscription() ? TemplateId::SHOP_PREMIUM_SUBSCRIPTION_ITEM : TemplateId::SHOP_PREMIUM_ITEM;
    case CHIP: return IsBargain(product) ? TemplateId::SHOP_SPECIAL_OFFER_ITEM : TemplateId::SHOP_CHIPS_ITEM;
    case DECK: return TemplateId::SHOP_DECKS_ITEM;
    case MISC: return TemplateId::SHOP_MISC_ITEM;
    default: return TemplateId::SHOP_CHIPS_ITEM;
    }
}

std::string IconOf(const KavrinProduct& product, int number) {
    // An index past the end takes the last name: with six names, number 8 picks the sixth. An
    // empty list gives no icon.
    const auto pick = [](DataAssetId list, int index) {
        const auto names = Library::GetSpriteNames(list);
        return names.empty() ? std::string() : names[std::size_t(std::clamp(index, 0, int(names.size()) - 1))];
    };
    // Comes before the rule for videos, which would otherwise give these spins the first chips
    // icon when a video pays for them.
    if (product.itemId == spinsForVideo) return pick(DataAssetId::APP_ICONS, 9);
    if (IsForVideo(product)) return pick(DataAssetId::CHIPS_ICONS, 0);
    switch (product.category) {
    case PREMIUM: return pick(DataAssetId::APP_ICONS, 4);
    // Bargains share one icon; the others climb through the list with their place in the section.
    case CHIP: return pick(DataAssetId::CHIPS_ICONS, IsBargain(product) ? 3 : number);
    case DECK:
        return pick(DataAssetId::DECK_ICONS, product.itemId == deckBundle ? 9 : int(DeckFromItemId(product.itemId)));
    case MISC: return pick(DataAssetId::APP_ICONS, product.itemId.starts_with("adFree") ? 14 : 13);
    case SPINS: return pick(DataAssetId::APP_ICONS, 9);
    default: return pick(DataAssetId::APP_ICONS, 13);
    }
}

KavrinProductViewData Show(const KavrinProduct& product, int number) {
    return {product, IconOf(product, number), TileOf(product), IsForVideo(product) ? 0 : number};
}

} // namespace

// MISC has no case of its own, so its offers stand in the NONE group with whatever else is not
// named here. GetGroup(MISC) still finds them, as it maps the category the same way.
ProductCategory ShopConfigService::GetCategoryGroup(ProductCategory category) {
    switch (category) {
    case PREMIUM:
    case RESET:
    case DECK:
    case SPECIAL:
    case FOR_A_FRIEND: return category;
    case CHIP:
    case REWARD: return CHIP;
    case CHEST:
    case SPINS: return DECK;
    default: return NONE;
    }
}

void ShopConfigService::Init(const std::vector<KavrinProduct>& products) {
    // Pointers that GetGroup gave out earlier end here.
    groups.clear();
    // Only offers for real money compete, since chips and cents cannot be compared, and only
    // within one item, place and group. Of two at 499 the earlier in the list wins by its address;
    // without that rule neither would beat the other and both would be shown. Both arguments must
    // therefore be elements of the list itself, not copies.
    const auto isCheaper = [&](const KavrinProduct& other, const KavrinProduct& product) {
        return other.IsHardCurrency() && other.itemId == product.itemId && other.location == product.location &&
               GetCategoryGroup(other.category) == GetCategoryGroup(product.category) &&
               (other.price < product.price || (other.price == product.price && &other < &product));
    };
    // Counts the offers kept so far per group and place, so the shop and the slot machine each
    // start at 0.
    std::map<std::pair<ProductCategory, std::string>, int> numbers;
    for (const KavrinProduct& product : products) {
        const ProductCategory category = GetCategoryGroup(product.category);
        auto group = std::ranges::find(groups, category, &Group::category);
        // The insertion may move the whole vector, so the iterator is taken anew. Groups stand in
        // the order in which their first product comes.
        if (group == groups.end()) group = groups.insert(group, Group{.category = category});
        // Asks by the product's own category, not the group's: spins share the group of the decks
        // but have no block to give, so a later deck can still set it.
        if (group->block == TemplateId::NONE) std::tie(group->block, group->term) = BlockOf(product.category);
        const bool isBeaten = product.IsHardCurrency() && std::ranges::any_of(products, [&](const KavrinProduct& other) {
                                  return isCheaper(other, product);
                              });
        // A beaten offer takes no number: if the second of three falls out, the others get 0 and
        // 1.
        if (!isBeaten) group->items.push_back(Show(product, numbers[{category, product.location}]++));
    }
}

// Null while no product of that group was in the last Init; otherwise good until the next one.
const ShopConfigService::Group* ShopConfigService::GetGroup(ProductCategory category) const {
    const auto found = std::ranges::find(groups, GetCategoryGroup(category), &Group::category);
    return found == groups.end() ? nullptr : &*found;
}

KavrinProductViewData ShopConfigService::GetItemConfig(const KavrinProduct& product) const {
    if (const Group* group = GetGroup(product.category)) {
        auto found = std::ranges::find(group->items, product.id, [](const auto& item) { return item.product.id; });
        // A dearer offer that Init left out looks like the one shown for its item, but keeps its
        // own product and price.
        if (found == group->items.end())
            found = std::ranges::find(group->items, product.itemId, [](const auto& item) { return item.product.itemId; });
        if (found != group->items.end()) return {product, found->icon, found->tile, found->effectStrength};
    }
    // An unknown item is dressed as the first of its kind, without extra glitter.
    return Show(product, 0);
}

bool ShopConfigService::IsVisibleInShopForCategory(const KavrinProduct& product) const {
    const Group* group = GetGroup(product.category);
    // Goes by the offer's id alone, so one that merely borrows its look in GetItemConfig is not
    // visible.
    return group && std::ranges::any_of(group->items, [&](const auto& item) { return item.product.id == product.id; });
}

const char* ShopConfigService::GetEffectTarget(const KavrinProduct& product) {
    switch (product.category) {
    case PREMIUM: return "premiumButton";
    case CHIP:
    case SPECIAL:
    case REWARD: return "chipsButton";
    case SPINS: return "slotsNavIcon";
    default: return "mainMenuNavIcon";
    }
}

PurchaseSuccessTexts ShopConfigService::GetSuccessTexts(const KavrinProduct& product) const {
    if (product.itemId == spinsForVideo)
        return {"lang/minislots/popup_success_reward/headline", "lang/minislots/popup_success_reward/sublines",
                product.amount, "lang/minislots/popup_success_reward/button_caption"};
    const auto& texts = world->System<Localisation>();
    // Categories without a case below, such as RESET and SPINS, keep these texts and an empty
    // variable.
    PurchaseSuccessTexts success{"lang/lobby/shop/success_default", "lang/lobby/shop/success", "", "lang/generic/okay"};
    switch (product.category) {
    case PREMIUM:
        success.messageTerm = product.IsSubscription() ? "lang/lobby/shop/success_premium_sub" : "lang/lobby/shop/success_premium";
        // Already a finished text, for 720 hours the one for 30 days, while chips pass their bare
        // number.
        success.variable = ToPremiumTimeTranslation(product, texts);
        break;
    case CHIP:
    case REWARD:
        success.messageTerm = "lang/lobby/shop/success_chips";
        success.variable = product.amount;
        break;
    case DECK:
        success.messageTerm = "lang/lobby/shop/success_items";
        success.variable = texts.Translate(ToProductTerm(product.itemId));
        break;
    case MISC:
    case SPECIAL: success.variable = product.amount; break;
    default: break;
    }
    // Runs after the switch to replace its message but keep its variable. Kits are asked first
    // because IsBargain holds for them too.
    if (IsStarterKit(product)) success.messageTerm = "lang/lobby/shop/success_starterkit";
    else if (IsBargain(product)) success.messageTerm = "lang/lobby/shop/success_special_offer";
    return success;
}

} // namespace pino
