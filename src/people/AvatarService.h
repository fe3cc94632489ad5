#pragma once
#include <set>
#include <string>
#include <unordered_map>
#include <vector>

#include "base/Callback.h"
#include "people/AvatarProvider.h"
#include "runtime/World.h"
#include "runtime/draw/Sprites.h"

namespace pino {

class IHttpClient;
struct HttpResponse;

// The pictures of players and clans, each loaded once however many views show it. Views count themselves in, so that
// only pictures that nobody shows are forgotten: beyond CACHE_SIZE.
class AvatarService : public WorldSystem, public Tracked {
public:
    static constexpr int AVATAR_SIZE = 128;
    static constexpr std::size_t CACHE_SIZE = 100;
    static constexpr int AT_ONCE = 24; // under way: as many as a page of tables shows, so that their faces come together
    using OnLoaded = Callback<const SpritePtr&>;

    using WorldSystem::WorldSystem;
    void OnPhase(Phase) override {}

    // After each login: where the pictures of players come from. Until then there are none. What could not be loaded
    // gets another chance.
    void Connect(IHttpClient& web, std::string basePath);

    void AddReference(std::size_t hash);
    void RemoveReference(std::size_t hash);

    bool IsCached(std::size_t hash) const { return sprites.contains(hash); }
    SpritePtr GetAvatar(std::size_t hash) const; // or none
    std::vector<SpritePtr> Loaded() const; // all that it holds
    // Tells the picture, or none when it cannot be had; at once when that is known already.
    void Load(const AvatarProvider& provider, OnLoaded onLoaded);
    bool CanLoad(const AvatarProvider& provider) const { return !AddressOf(provider).empty(); }

private:
    std::string AddressOf(const AvatarProvider& provider) const; // none for what is known to be missing
    void Fetch();
    void Receive(std::size_t hash, const HttpResponse& answer);
    void Unpack(std::size_t hash, std::string file);
    void Finish(std::size_t hash, const Sprites::FilePtr& picture); // none: it is missing
    void Tell(std::size_t hash, const SpritePtr& sprite);
    SpritePtr MakeSprite(const Sprites::FilePtr& picture);
    void CleanUp();

    IHttpClient* web = nullptr;
    std::string basePath;
    std::unordered_map<std::size_t, SpritePtr> sprites;
    std::unordered_map<std::size_t, int> references; // only what is shown
    std::unordered_map<std::size_t, std::vector<OnLoaded>> downloads;
    std::vector<std::pair<std::size_t, std::string>> queue; // with the addresses; not asked for yet
    int underway = 0;
    std::set<std::size_t> missing;
    std::vector<std::string> freeNames; // of forgotten pictures: others take their places
    int nameCount = 0;
};

} // namespace pino
