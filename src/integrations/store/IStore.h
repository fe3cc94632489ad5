#pragma once
#include <optional>
#include <string>
#include <vector>

#include "base/Callback.h"

namespace pino {

// The platform's store: it alone takes real money.
class IStore {
public:
    virtual ~IStore() = default;

    struct Offer {
        int id = 0; // of the catalogue
        std::string nativeId;
    };
    struct Price {
        int id = 0;
        std::string text, currencyCode; // empty: as the client writes them
    };
    using Prices = std::optional<std::vector<Price>>; // none: the store cannot be reached
    // Tells which of the offers the store sells, and for how much. It may take its time, or never answer.
    virtual void Prepare(std::vector<Offer> offers, Callback<const Prices&> onReady) = 0;

    struct Order {
        int id = 0;              // of the offer
        std::string name, price; // for the player's eyes
        std::string receiver;    // uid of who gets it
        bool isSubscription = false;
    };
    enum class Result { PAID, CANCELLED, FAILED };
    // Lets the player pay. The goods are his when this tells PAID.
    virtual void Purchase(const Order& order, Callback<Result> onDone) = 0;
};

} // namespace pino
