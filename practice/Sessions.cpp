/*
 * Hands out random session names and maps them to account numbers, each for a limited time that
 * starts anew with every successful Find.
 */
#include "practice/Sessions.h"

#include "base/Crypto.h"
#include "base/Encoding.h"

namespace pino::practice {

std::string Sessions::Open(int uid) {
    // Expired entries are cleared only here; until then Find turns them down by their end.
    std::erase_if(entries, [&](const auto& entry) { return entry.second.end < clock.RealTime(); });
    std::string session = ToHex(SecureRandom::Bytes(16));
    entries[session] = {uid, clock.RealTime() + lifetime};
    return session;
}

std::optional<int> Sessions::Find(const std::string& session) {
    const auto found = entries.find(session);
    if (found == entries.end() || found->second.end < clock.RealTime()) return {};
    found->second.end = clock.RealTime() + lifetime;
    return found->second.uid;
}

void Sessions::CloseAll(int uid) {
    std::erase_if(entries, [&](const auto& entry) { return entry.second.uid == uid; });
}

} // namespace pino::practice
