#pragma once
#include <map>
#include <string>
#include <vector>

#include "base/Callback.h"
#include "core/assets/AssetIds.h"
#include "runtime/Routine.h"
#include "wiring/Inject.h"

namespace pino {

class HttpTransfer;
class IHttpClient;
class World;
struct ClientSetup;

// Sets of pictures that are no part of the program: card decks, the items of the levels. Catalogues on the
// asset host list the files of each set: pictures, or packs of many vector pictures, which come at once:
//     {"hearts_01": "<svg ...", ...}
//
//     content->LoadAtlas(Atlases::DECK_QV_PINOCHLE, {this, &LoadDeckCommand::OnLoaded});
class ContentService : public Injectable, public Tracked {
public:
    // What Sprites calls them, by their names in the set: "hearts_01". They are drawn when somebody shows them.
    using Pictures = std::map<std::string, std::string, std::less<>>;
    using OnLoaded = Callback<const Pictures&>;

    // Called at the start, so that the first set comes sooner. Nobody needs to wait for it.
    void LoadCatalogues();
    // Tells the whole set in a later frame, or nothing when it could not be had; then it can be asked for again.
    void LoadAtlas(Atlases atlas, OnLoaded onLoaded);

private:
    struct Catalogue {
        const char* bundle;
        bool isLoading = false;
        std::map<std::string, std::vector<std::string>> files = {}; // by the keys of the sets
    };
    std::shared_ptr<HttpTransfer> Request(const std::string& file);
    static Routine LoadCatalogue(Ref<ContentService> self, int number);
    // Enters it into `loaded`, unless it is damaged. A whole deck would hold up a frame.
    static Routine Read(Ref<ContentService> self, std::string file, std::string content);
    static Routine Load(Ref<ContentService> self, Atlases atlas, OnLoaded onLoaded);

    Inject<World> world{this};
    Inject<IHttpClient> web{this};
    Inject<ClientSetup> setup{this};
    std::map<std::string, Pictures> loaded; // by files
    Catalogue catalogues[2] = {{"card_decks"}, {"level_items"}};
};

// The folder of this platform's content on the asset host.
std::string_view ContentPlatform();

} // namespace pino
