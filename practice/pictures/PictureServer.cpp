/*
 * Answers requests for avatars, card decks, items, card backs and cloths, and keeps what it has
 * drawn in memory. Each address handler works out a key and a way to draw, and passes both to a
 * Drawn, which answers with the finished picture, asks the client to come back, or reports a
 * failure. Pictures of accounts are kept by each server; all others are shared through Common.
 * Drawing may happen on a side thread, but its results are stored only when a later Get collects
 * them.
 */
#include "practice/pictures/PictureServer.h"

#include <nlohmann/json.hpp>
#include <optional>
#include <set>

#include "base/Encoding.h"
#include "base/Log.h"
#include "base/SideThread.h"
#include "practice/House.h"
#include "practice/pictures/Decks.h"
#include "practice/pictures/Pictures.h"
#include "practice/profile/Avatars.h"

namespace pino::practice {

namespace {

// Holds for each Drawn by itself.
constexpr std::size_t maxPictures = 1000;

} // namespace

// Each picture is drawn once.
class PictureServer::Drawn {
public:
    // Aside: it would hold up whoever plays meanwhile. Then it has to be asked for again.
    HttpResponse Get(const std::string& key, bool isAside, const std::function<std::string()>& draw) {
        while (const SideThread::Result take = thread ? thread->Take() : nullptr) take();
        // Finished work was collected just above, so a picture that became ready since the last
        // request is found now. An empty one marks a failure: it is reported once and forgotten,
        // and the next request tries again.
        if (const auto known = drawn.find(key); known != drawn.end()) {
            if (!known->second.empty()) return {200, known->second};
            drawn.erase(known); // it failed
            return {500};
        }
        // A key that is already being drawn isn't started a second time.
        if (!underway.insert(key).second) return {HttpResponse::ASK_AGAIN};
        // Captures copies of the key and of `draw`, as the caller's are gone when the side thread
        // gets to them. What it returns runs inside Get, so the side thread itself never touches
        // the maps.
        const SideThread::Work work = [=, this]() -> SideThread::Result {
            std::string picture;
            // If drawing throws, the picture stays empty, which Get later takes for a failure.
            Guarded("a picture", [&] { picture = draw(); });
            return [=, this] { Take(key, picture); };
        };
        if (isAside) {
            // Started with the first picture that is drawn aside.
            if (!thread) thread.emplace();
            thread->Do(work);
            return {HttpResponse::ASK_AGAIN};
        }
        // The first call draws, the second stores. The key is then known even after a failure, so
        // asking again ends at once with 200 or 500.
        work()();
        return Get(key, isAside, draw);
    }

private:
    void Take(const std::string& key, const std::string& picture) {
        // Clearing comes before storing, so the new picture survives it. All others are drawn
        // again when asked for.
        if (drawn.size() >= maxPictures) drawn.clear();
        drawn[key] = picture;
        underway.erase(key);
    }

    std::map<std::string, std::string> drawn;
    // Keys from the start of their drawing until Take.
    std::set<std::string> underway;
    std::optional<SideThread> thread;
};

// What all services of this process draw alike.
PictureServer::Drawn& PictureServer::Common() {
    // Made at the first call and kept until the process ends, so it outlives each single server.
    static Drawn pictures;
    return pictures;
}

PictureServer::PictureServer(House& aHouse, const Avatars& theAvatars)
    : house(aHouse), avatars(theAvatars), players(std::make_unique<Drawn>()) {
    house.desk.OnAddress("/avatar_get.php", this, &PictureServer::Avatar);
    house.desk.OnAddress("/media/", this, &PictureServer::Media);
    house.desk.OnAddress("/asset-bundles/v4/", this, &PictureServer::Content);
}

// Defined here because the header only declares Drawn, and destroying the unique_ptr needs the
// whole type.
PictureServer::~PictureServer() = default;

Desk::Http PictureServer::Avatar(const HttpRequest& request) {
    std::string name = request.Query("uid");
    // Either sign is enough. The prefix is cut off below, so that only the number remains; what is
    // no positive number gets 404.
    const bool isComputer = name.starts_with(Account::COMPUTER) || request.Query("isNpc") == "1";
    if (name.starts_with(Account::COMPUTER)) name.erase(0, Account::COMPUTER.size());
    const int uid = ToWhole(name).value_or(0);
    if (uid <= 0) return HttpResponse{404};
    const bool hasPremium = request.Query("status") == "1";
    const auto account = isComputer ? nullptr : house.accounts.Find(uid);
    if (account) {
        // A new picture or name makes a new key, so the old drawing is no longer found.
        const std::string key = fmt::format("{} {} {} {}", uid, hasPremium, account->picture, account->name);
        // The source of the picture and the look are fetched now, so that the drawing doesn't have
        // to reach into the account later.
        return players->Get(key, house.options.worksAside, [=, picture = avatars.PictureOf(*account), look = account->look] {
            return pictures::Avatar(picture(), look.shape, look.frame, hasPremium);
        });
    }
    return Common().Get(fmt::format("stranger {} {} {}", uid, isComputer, hasPremium), house.options.worksAside, [=] {
        // Computer players have the first numbers.
        const unsigned number = unsigned(uid) + (isComputer ? 0 : 1000);
        return pictures::Avatar(pictures::Portrait(number, ""), "avts_0", "avtf_0_0", hasPremium);
    });
}

Desk::Http PictureServer::Media(const HttpRequest& request) {
    if (!house.switches.hasAssets) return HttpResponse{404};
    // size counts the closing zero of the literal, hence - 1: "/media/decks/qv_pinochle.json"
    // leaves "decks/qv_pinochle.json".
    const std::string path = request.Path().substr(std::size("/media/") - 1);
    if (path.ends_with("/card_decks/0.0.1/catalog_0.0.1.json")) {
        nlohmann::json catalogue;
        for (const std::string& deck : pictures::DeckNames()) catalogue["deck_" + deck] = {"decks/" + deck + ".json"};
        return ToResponse(catalogue);
    }
    if (path.ends_with("/level_items/0.0.1/catalog_0.0.1.json")) {
        return ToResponse({{"level_items", {"items/level_items.json"}}});
    }
    if (path == "items/level_items.json") return Common().Get(path, house.options.worksAside, pictures::ItemPack);
    // The path is only compared with the names in the table; it isn't itself used to find a file.
    for (const std::string& deck : pictures::DeckNames())
        if (path == "decks/" + deck + ".json") return Common().Get(path, house.options.worksAside, [deck] { return pictures::DeckPack(deck); });
    return HttpResponse{404};
}

Desk::Http PictureServer::Content(const HttpRequest& request) {
    if (!house.switches.hasAssets) return HttpResponse{404};
    return Draw(request.Path().substr(std::size("/asset-bundles/v4/") - 1));
}

HttpResponse PictureServer::Draw(const std::string& path) {
    for (int i = 1; i <= pictures::COUNT; ++i) {
        if (path == fmt::format("tables/tbl_{}.jpg", i))
            return Common().Get(path, house.options.worksAside, [i] { return pictures::TableCloth(i); });
        // The width only has to be one of these four; the drawing is the same for each, though
        // kept once per address.
        for (const int width : {232, 254, 268, 288})
            if (path == fmt::format("cardBacks/{}x408/cb_{}.png", width, i))
                return Common().Get(path, house.options.worksAside, [i] { return pictures::CardBack(i); });
    }
    return {404};
}

} // namespace pino::practice
