#include "practice/statistics/Replays.h"

#include <nlohmann/json.hpp>

#include "base/Crypto.h"
#include "base/Encoding.h"
#include "core/text/Times.h"
#include "practice/House.h"
#include "practice/table/RoundRecord.h"

namespace pino::practice {

Replays::Replays(House& aHouse) : house(aHouse) {
    house.desk.OnAddress("/replay.php", this, &Replays::Picture);
    house.desk.OnAddress("/index.php", this, &Replays::Page);
}

// What the client has signed: see ReplayLink.
std::optional<Replays::Link> Replays::Check(const HttpRequest& request) const {
    const std::string address = request.url.substr(0, 4096);
    const std::size_t start = address.find("replay=");
    if (start == address.npos) return {};
    // In a browser's address the letters may have been escaped.
    std::string text = address.substr(start + 7);
    if (text.find('%') != text.npos) text = UnescapeUrl(text);
    HttpRequest link;
    try {
        link.url = "http://link/?" + DecodeBase64(text);
    } catch (const std::invalid_argument&) {
        return {};
    }
    const std::string round = link.Query("round_id"), game = link.Query("gameId"), language = link.Query("lang"), deck = link.Query("deck");
    const std::string secret = Md5(fmt::format("{};{};{};{};{}", round, game, language, deck, house.options.replaySalt));
    if (link.Query("secret") != secret) return {};
    return Link{ToWhole(round).value_or(-1), language, DeckFromItemId(deck)};
}

std::optional<Replay> Replays::Find(int roundId) {
    auto row = house.database.Query("SELECT date, record FROM statistics_rounds WHERE id = ? AND record <> ''", roundId);
    if (!row.Next()) return {};
    Replay replay{roundId, ReadTime(row.Text(0) + "Z"), {}, PlayAgain(ReadRoundRecord(row.Text(1)))};
    for (auto player = house.database.Query("SELECT name FROM statistics_players WHERE round_id = ? ORDER BY id", roundId); player.Next();)
        replay.players.push_back(player.Text(0));
    return replay;
}

std::string Replays::Draw(const Link& link) {
    const std::optional<Replay> replay = Find(link.roundId);
    return replay ? DrawReplay(*replay, link.language, link.deck) : "";
}

Desk::Http Replays::Picture(const HttpRequest& request) {
    const auto link = Check(request);
    if (!link) return HttpResponse{403};
    const std::string picture = Draw(*link);
    return picture.empty() ? HttpResponse{404} : HttpResponse{200, picture};
}

Desk::Http Replays::Page(const HttpRequest& request) {
    const auto link = Check(request);
    if (!link) return HttpResponse{403};
    const std::string picture = Draw(*link);
    if (picture.empty()) return HttpResponse{404};
    const std::string page = fmt::format(
        "<!DOCTYPE html><html><head><meta charset=\"utf-8\"><meta name=\"viewport\" content=\"width=device-width\">"
        "<title>Pinochle {0}</title><style>body{{margin:0;background:#14533c;text-align:center}}"
        "img{{width:100%;max-width:540px;border-radius:10px;margin:24px 0}}</style></head>"
        "<body><img alt=\"{0}\" src=\"data:image/png;base64,{1}\"></body></html>",
        link->roundId, EncodeBase64(picture));
    return HttpResponse{.status = 200, .body = page, .contentType = "text/html; charset=utf-8"};
}

} // namespace pino::practice
