/*
 * Tells clients which places for advertisements exist and how long each still has to rest.
 * PlacesFor builds the list from the account's premium and ad-free time, and VideoPause derives
 * the rest from the last purchase of the matching video offer.
 */
#include "practice/shop/Ads.h"

#include <nlohmann/json.hpp>

#include "practice/House.h"
#include "practice/shop/Catalogue.h"

namespace pino::practice {

// With a pause of 300 seconds, a video taken 100 seconds ago leaves 200, and one taken 400 seconds
// ago leaves 0. It is also 0 if the place has no video offer now or the player has never taken it.
std::chrono::seconds VideoPause(House& house, const std::string& uid, const std::string& location) {
    const std::chrono::seconds pause(house.switches.videoPause), none{0};
    const auto isVideo = [&](const KavrinProduct& offer) {
        return offer.location == location && offer.paymentType == PaymentType::REWARDED_VIDEO;
    };
    const auto offers = OffersAt(house.clock.Now());
    const auto offer = std::ranges::find_if(offers, isVideo);
    if (offer == offers.end()) return none;
    auto row = house.database.Query("SELECT time FROM shop_purchases WHERE buyer = ? AND offer = ? ORDER BY time DESC LIMIT 1", uid, offer->id);
    if (!row.Next()) return none;
    const auto since = house.clock.Now() - Clock::WallTime(std::chrono::seconds(row.Number(0)));
    return std::max(none, pause - std::chrono::duration_cast<std::chrono::seconds>(since));
}

Ads::Ads(House& aHouse) : house(aHouse) {
    house.desk.OnWelcome(this, &Ads::Welcome);
    house.desk.OnAction("account/ads_provider_data", this, &Ads::Tell);
}

nlohmann::json Ads::PlacesFor(const Account& account) const {
    enum { INTERSTITIAL, BANNER, SHOP_VIDEO, SLOTS_VIDEO, DAILY_VIDEO };
    const std::string uid = account.Uid();
    // The balance of AD_FREE is no amount but a point in time, in seconds since 1970.
    const Clock::WallTime freeUntil(std::chrono::seconds(house.ledger.Balance(uid, goods::AD_FREE)));
    const bool isAdFree = account.HasPremium(house.clock) || freeUntil > house.clock.Now();
    nlohmann::json places = nlohmann::json::array();
    // Who has paid for peace sees only what he asks for.
    for (int type = !house.switches.hasAds ? DAILY_VIDEO + 1 : isAdFree ? SHOP_VIDEO : INTERSTITIAL; type <= DAILY_VIDEO; ++type) {
        const char* location = type == SHOP_VIDEO ? ShopLocation::SHOP : type == SLOTS_VIDEO ? ShopLocation::SLOT_MACHINE : "";
        places.push_back({{"type", type},
                          {"id", ""},
                          {"key", "practice" + std::to_string(type)},
                          {"coolDown", VideoPause(house, uid, location).count()},
                          {"loadingTimeout", 8000}});
    }
    return {{"enabled", "true"}, {"objects", places}};
}

// Both send the same object, under "ads" in the welcome and under "data" on request, with the
// pauses worked out anew each time.
void Ads::Welcome(const Account& account, nlohmann::json& answer) { answer["ads"] = PlacesFor(account); }
void Ads::Tell(const GatewayRequest& request, nlohmann::json& answer) { answer["data"] = PlacesFor(*request.account); }

} // namespace pino::practice
