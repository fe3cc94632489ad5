/*
 * Fetches sets of pictures from the asset host and enters them into Sprites. LoadAtlas starts a
 * routine that sees to the catalogue, requests those files of the set that are not in `loaded`,
 * has them unpacked beside the frames, and tells the names or an empty map. The service may go
 * while a routine waits, so `self` is checked after a wait before its members are touched.
 */
#include "core/assets/ContentService.h"

#include <nlohmann/json.hpp>

#include "base/Json.h"
#include "base/Log.h"
#include "core/config/ClientSetup.h"
#include "net/Http.h"
#include "runtime/World.h"
#include "runtime/draw/Sprites.h"

namespace pino {

namespace {

constexpr const char* version = "0.0.1"; // of the catalogues

// The catalogue's paths become part of an address and of a picture's name.
bool IsPath(std::string_view path) {
    // A leading slash or ".." could lead out of the folder. The characters are unsigned because
    // isalnum is undefined for negative values.
    constexpr std::string_view marks = "_-./";
    return !path.empty() && path.front() != '/' && path.find("..") == path.npos &&
           std::ranges::all_of(
               path, [&](unsigned char c) { return std::isalnum(c) || marks.find(c) != marks.npos; });
}

std::map<std::string, std::vector<std::string>> ReadCatalogue(const std::string& text) {
    std::map<std::string, std::vector<std::string>> sets;
    const auto json = ParseJson(text);
    if (!json.is_object()) return sets;
    for (const auto& [key, list] : json.items()) {
        std::vector<std::string> files;
        for (const auto& file : list)
            if (file.is_string()) files.push_back(file);
        // One bad path drops the whole set, since a set is of use only when complete. Empty lists
        // are left out too, so a key that is present has at least one file.
        if (!files.empty() && std::ranges::all_of(files, IsPath)) sets[key] = std::move(files);
    }
    return sets;
}

std::string NameOf(const std::string& file) {
    return "download/" + file.substr(0, file.rfind('.'));
}

// Until all are answered or one has failed; nothing goes on behind it. A slow line may take its time: each ends by its silence.
Routine Finish(std::vector<std::shared_ptr<HttpTransfer>> transfers) {
    const auto isDone = [](const auto& transfer) { return transfer->IsDone(); };
    const auto hasFailed = [&](const auto& transfer) { return isDone(transfer) && !transfer->Response().IsOk(); };
    // Without transfers there is nothing to wait for: all_of is true for an empty list.
    co_await Until([&] { return std::ranges::all_of(transfers, isDone) || std::ranges::any_of(transfers, hasFailed); });
    // After a failure others may still be running, though the set can no longer be completed.
    for (const auto& transfer : transfers) transfer->Abort();
}

// The pictures of a file by their names; none when one of them is damaged.
using Files = std::map<std::string, Sprites::FilePtr>;

Files Unpack(Sprites& sprites, const std::string& file, const std::string& content) {
    const std::string name = NameOf(file);
    // A single picture goes by the last part of its path, "hearts/a.svg" by "a"; a pack brings its
    // own keys.
    if (!file.ends_with(".json")) return {{name.substr(name.rfind('/') + 1), sprites.Read(content)}};
    Files files;
    const auto pack = ParseJson(content);
    if (pack.is_object())
        for (const auto& [key, picture] : pack.items())
            if (IsPath(key) && picture.is_string()) files[key] = sprites.Read(picture);
    return files;
}

} // namespace

void ContentService::LoadCatalogues() {
    for (int number = 0; number < int(std::size(catalogues)); ++number)
        world->Routines().Start(LoadCatalogue(this, number));
}

void ContentService::LoadAtlas(Atlases atlas, OnLoaded onLoaded) {
    world->Routines().Start(Load(this, atlas, std::move(onLoaded)));
}

std::shared_ptr<HttpTransfer> ContentService::Request(const std::string& file) {
    return web->Send({.url = setup->AssetAddress() + "media/" + file});
}

Routine ContentService::LoadCatalogue(Ref<ContentService> self, int number) {
    Catalogue& catalogue = self->catalogues[number];
    if (catalogue.isLoading) {
        // Another routine is fetching it already, so its result is shared. `self` is asked first,
        // because the catalogue lies inside the service and goes with it.
        co_await Until([&] { return !self || !catalogue.isLoading; });
        co_return;
    }
    catalogue.isLoading = true;
    const std::vector transfers(1, self->Request(fmt::format("{}/{}/{}/catalog_{}.json", ContentPlatform(),
                                                             catalogue.bundle, version, version)));
    co_await Finish(transfers);
    if (!self) co_return;
    catalogue.isLoading = false;
    const HttpResponse& response = transfers.front()->Response();
    // A failed answer leaves the files as they were; a key that is still missing makes the next
    // Load fetch the catalogue again.
    if (response.IsOk()) catalogue.files = ReadCatalogue(response.body);
    if (catalogue.files.empty()) log::Error("no catalogue of {}", catalogue.bundle);
}

Routine ContentService::Load(Ref<ContentService> self, Atlases atlas, OnLoaded onLoaded) {
    const std::string key(InfoOf(atlas).path);
    const int number = atlas == Atlases::LEVEL_ITEMS ? 1 : 0;
    if (!self->catalogues[number].files.contains(key)) co_await LoadCatalogue(self, number);
    if (!self) co_return;

    const auto& known = self->catalogues[number].files;
    // A copy, since another routine may replace the catalogue's files while this one waits.
    const auto files = known.contains(key) ? known.at(key) : std::vector<std::string>();
    std::map<std::string, std::shared_ptr<HttpTransfer>> missing;
    std::vector<std::shared_ptr<HttpTransfer>> transfers;
    for (const std::string& file : files)
        if (!self->loaded.contains(file)) transfers.push_back(missing[file] = self->Request(file));
    co_await Finish(transfers);
    if (!self) co_return;

    Pictures pictures;
    bool isComplete = !files.empty();
    for (const std::string& file : files) {
        const auto transfer = missing.find(file);
        // `loaded` is asked again, because another routine may have entered the same file during
        // the wait.
        if (transfer != missing.end() && !self->loaded.contains(file) && transfer->second->Response().IsOk())
            co_await Read(self, file, transfer->second->Response().body);
        if (!self) co_return;
        isComplete &= self->loaded.contains(file);
        if (isComplete) pictures.insert(self->loaded[file].begin(), self->loaded[file].end());
    }
    // All or nothing: an unknown set, a failed download and a damaged file all end in an empty
    // map. Files that did arrive stay in `loaded`, so the next attempt requests only the rest.
    if (!isComplete) {
        log::Error("the pictures {} could not be loaded", key);
        pictures.clear();
    }
    onLoaded(pictures);
}

Routine ContentService::Read(Ref<ContentService> self, std::string file, std::string content) {
    // Shared, because the work beside and this routine both need it, whichever ends first. The
    // optional tells "not finished yet" from a result without pictures.
    const auto unpacked = std::make_shared<std::optional<Files>>();
    auto& sprites = self->world->System<Sprites>();
    sprites.DoBeside([=, &sprites, content = std::move(content)] {
        return [unpacked, files = Unpack(sprites, file, content)] { *unpacked = files; };
    });
    co_await Until([&] { return unpacked->has_value(); });
    if (!self) co_return;
    Pictures pictures;
    const std::string name = NameOf(file);
    for (const auto& [key, picture] : **unpacked) {
        // Leaves before `loaded` gets the file, by which Load knows that the set is incomplete.
        if (!picture) co_return;
        // "hearts.json" with the key "01" gives "download/hearts/01", while "hearts.svg" gives
        // "download/hearts".
        sprites.AddFile(pictures[key] = file.ends_with(".json") ? name + "/" + key : name, picture);
    }
    if (!pictures.empty()) self->loaded[file] = std::move(pictures);
}

} // namespace pino
