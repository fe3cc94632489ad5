#pragma once
#include <map>
#include <string>
#include <vector>

#include "base/Callback.h"
#include "runtime/draw/SpritePtr.h"
#include "wiring/Inject.h"

namespace pino {

class IHttpClient;
class World;

// Pictures from the web, each loaded once: card backs, tables, announcements.
class ImageService : public Injectable, public Tracked {
public:
    using OnLoaded = Callback<const SpritePtr&>;

    // Tells the picture, at once when it is there already, or none when it cannot be had.
    void Load(const std::string& url, OnLoaded onLoaded, bool toCache = true);
    SpritePtr GetSprite(const std::string& url) const; // or none
    void Remove(const std::string& url); // whoever shows it keeps it

private:
    struct Download {
        std::vector<OnLoaded> waiting;
        bool toCache = false;
    };
    void Unpack(const std::string& url, std::string file);
    void Finish(const std::string& url, const std::vector<std::shared_ptr<Sprite>>& sizes); // none: it cannot be had

    Inject<World> world{this};
    Inject<IHttpClient> web{this};
    std::map<std::string, SpritePtr> cached;
    std::map<std::string, Download> downloads;
};

} // namespace pino
