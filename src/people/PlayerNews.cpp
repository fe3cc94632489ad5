#include "people/PlayerNews.h"

namespace pino {

void PlayerNews::Add(const PlayerInfo& newest) {
    looks[newest.uid] = {newest.name, newest.avatarUrl};
    ++count;
}

void PlayerNews::Disguise(std::string exceptUid) {
    undisguised = std::move(exceptUid);
    ++count;
}

void PlayerNews::ApplyTo(PlayerInfo& player) const {
    if (player.IsFree()) return;
    if (!undisguised.empty() && player.uid != undisguised && !player.IsBot()) {
        static constexpr const char* names[] = {"Anna", "Bernd", "Clara", "David", "Emma",  "Fritz", "Greta", "Hanno",
                                                "Ida",  "Jonas", "Karla", "Lukas", "Marie", "Nils",  "Olga",  "Paul",
                                                "Rosa", "Simon", "Tilda", "Udo",   "Vera",  "Willi", "Yvonne", "Zeno"};
        std::uint64_t number = 0;
        std::from_chars(player.uid.data(), player.uid.data() + player.uid.size(), number);
        player.name = names[number % std::size(names)];
        player.avatarUrl = "invented";
        return;
    }
    const auto found = looks.find(player.uid);
    if (found == looks.end()) return;
    player.name = found->second.name;
    player.avatarUrl = found->second.avatarUrl;
}

} // namespace pino
