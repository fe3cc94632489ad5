/*
 * Takes a link apart into the arguments of its query, and finds a second link packed inside one.
 * Read accepts the whole link or nothing; Wrapped decodes "ref" from base64 and sends the result
 * through Read again, one level per call.
 */
#include "core/links/Deeplink.h"

#include <stdexcept>

#include "base/Encoding.h"

namespace pino {

namespace {

bool HasScheme(std::string_view link) {
    const std::size_t end = link.find(':');
    if (end == link.npos || end == 0 || !std::isalpha(static_cast<unsigned char>(link[0]))) return false;
    return std::ranges::all_of(link.substr(0, end), [](unsigned char c) {
        return std::isalnum(c) || c == '+' || c == '-' || c == '.';
    });
}

} // namespace

std::optional<Deeplink> Deeplink::Read(std::string_view link) {
    if (!HasScheme(link)) return {};
    Deeplink result{std::string(link), {}};
    std::string_view query = link.substr(0, link.find('#'));
    query.remove_prefix(std::min(query.find('?'), query.size()));
    query.remove_prefix(std::min(query.find_first_not_of('?'), query.size()));
    for (bool isLast = false; !isLast;) {
        const std::size_t end = query.find('&');
        isLast = end == query.npos;
        const std::string_view pair = query.substr(0, end);
        if (!isLast) query.remove_prefix(end + 1);
        // At the first "=": encoded values may end in more of them.
        const std::size_t split = pair.find('=');
        // An empty query or a trailing "&" leaves a pair without "=", and the whole link is
        // refused.
        if (split == pair.npos) return {};
        // emplace reports false for a key that is already there; keys are compared after
        // unescaping.
        if (!result.arguments.emplace(UnescapeUrl(pair.substr(0, split), '+'), UnescapeUrl(pair.substr(split + 1), '+')).second)
            return {};
    }
    return result;
}

std::optional<Deeplink> Deeplink::Wrapped() const {
    if (!Has("ref")) return {};
    try {
        return Read(DecodeBase64(Argument("ref")));
    } catch (const std::invalid_argument&) {
        return {};
    }
}

const std::string& Deeplink::Argument(std::string_view key) const {
    // Static, so that the returned reference outlives the call.
    static const std::string none;
    const auto found = arguments.find(key);
    return found == arguments.end() ? none : found->second;
}

} // namespace pino
