/*
 * Judges from the stored consent answers whether given vendors may show advertisements, fully,
 * limited or not at all. HasConsent checks the common purpose first and then the vendors one by
 * one, where the first refusal decides. IsGiven reads the texts of yes and no, IsListed the list
 * of additional vendors.
 */
#include "marketing/ads/AdsConsent.h"

#include <algorithm>

namespace pino {

namespace {

constexpr int consents[] = {1, 3, 4}, interests[] = {2, 7, 9, 10}; // that every vendor needs

// Numbers start at 1: in "101" number 3 is a yes, number 2 a no, and number 4, past the end, also
// a no.
bool IsGiven(const std::string& answers, int number) {
    return answers.size() >= std::size_t(number) && answers[std::size_t(number - 1)] == '1';
}

// Whole numbers of the list between the first two "~" only: what follows was merely disclosed.
bool IsListed(std::string_view additional, std::string_view vendor) {
    const auto start = additional.find('~');
    if (start == additional.npos) return false;
    std::string_view list = additional.substr(start + 1);
    list = list.substr(0, list.find('~'));
    while (!list.empty()) {
        // Without a further dot the end is the size of the list. For "7.1301" the pieces are "7"
        // and "1301"; whole pieces are compared, so "130" does not match.
        const auto end = std::min(list.find('.'), list.size());
        if (list.substr(0, end) == vendor) return true;
        list.remove_prefix(std::min(end + 1, list.size()));
    }
    return false;
}

} // namespace

GdprConsentState HasConsent(const StoredConsents& stored, std::span<const std::string_view> vendors) {
    using enum GdprConsentState;
    const auto areGiven = [](const std::string& answers, auto& numbers) {
        return std::ranges::all_of(numbers, [&](int number) { return IsGiven(answers, number); });
    };
    if (!IsGiven(stored.purposes, 1)) return Declined;
    GdprConsentState state = Accepted;
    for (const std::string_view vendor : vendors) {
        const bool isMain = vendor == mainAdVendor;
        // A vendor that is neither the main one nor mediated cannot be judged, and counts as a
        // refusal.
        if (!isMain && !std::ranges::count(mediatedAdVendors, vendor)) return Declined;
        // 755 must stay the same number as mainAdVendor.
        const bool isVendorGiven = isMain ? IsGiven(stored.vendors, 755) : IsListed(stored.additional, vendor);
        if (!isVendorGiven || !areGiven(stored.legitimateInterests, interests)) return Declined;
        // Missing consents merely limit, while missing interests refuse. The loop goes on, since a
        // later vendor may still be declined.
        if (!areGiven(stored.purposes, consents)) state = Limited;
    }
    return state;
}

} // namespace pino
