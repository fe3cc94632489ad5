#pragma once
#include <optional>
#include <string>

namespace pino {

// What the shop's offers cost, for messages that name a price.
class IPriceList {
public:
    virtual ~IPriceList() = default;
    // As the store writes it; none for what is not offered.
    virtual std::optional<std::string> PriceOf(const std::string& itemId) const = 0;
};

} // namespace pino
