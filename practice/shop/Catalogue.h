#pragma once
#include <nlohmann/json_fwd.hpp>
#include <optional>
#include <vector>

#include "practice/Ledger.h"
#include "shop/catalogue/KavrinProduct.h"

namespace pino::practice {

// Who earns what is paid in the store, and in what.
inline constexpr const char *till = "till", *money = "cents";

// Everything that the service ever sells. Special offers are there while a sale lasts: from Friday to Sunday.
struct Sale {
    Clock::WallTime begin, end;
};
std::optional<Sale> SaleAt(Clock::WallTime time);
std::vector<KavrinProduct> OffersAt(Clock::WallTime time);

nlohmann::json Write(const KavrinProduct& product);
// What somebody owns once he has bought it.
std::vector<Booking> GoodsOf(const KavrinProduct& product, const std::string& owner);

} // namespace pino::practice
