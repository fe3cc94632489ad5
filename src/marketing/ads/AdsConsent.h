#pragma once
#include <span>
#include <string>
#include <string_view>

namespace pino {

enum class GdprConsentState {
    Accepted,
    Limited, // advertisements, but none that are made for this player
    Declined
};

// What the device keeps of the player's answers. In the first three each character stands for a number, from 1: '1' is yes.
struct StoredConsents {
    std::string purposes, vendors, legitimateInterests;
    std::string additional; // "2~7.1301~dv.": vendors that are in no common list, by their numbers
};

inline constexpr std::string_view mainAdVendor = "755";
inline constexpr std::string_view mediatedAdVendors[] = {"1301", "3234"};

GdprConsentState HasConsent(const StoredConsents& stored, std::span<const std::string_view> vendors);

} // namespace pino
