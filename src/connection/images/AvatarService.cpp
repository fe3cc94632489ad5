/*
 * Loads pictures by hash and keeps them as sprites up to a limit. Load answers from the cache, or
 * with null when there is nothing to fetch, or joins a download; Finish then makes the sprite and
 * answers all who wait. References counted by hash decide what CleanUp may drop, and dropped
 * sprites lend their atlas places to later pictures.
 */
#include "connection/images/AvatarService.h"

#include "net/Http.h"
#include "runtime/draw/Picture.h"
#include "runtime/draw/Sprites.h"

namespace pino {

namespace {

constexpr std::size_t mostBytes = 1 << 20;
constexpr int smallest = 16; // of the sizes that are kept ready

} // namespace

void AvatarService::Connect(IHttpClient& aWeb, std::string aBasePath) {
    // Only the pointer is kept: the client must outlive its use here.
    web = &aWeb;
    basePath = std::move(aBasePath);
    // Hashes that failed before get another chance after a new connection.
    missing.clear();
}

void AvatarService::AddReference(std::size_t hash) {
    if (hash != 0) ++references[hash];
}

void AvatarService::RemoveReference(std::size_t hash) {
    const auto found = references.find(hash);
    // Entries at zero are erased, so that CleanUp need only ask whether a hash is there.
    if (found != references.end() && --found->second == 0) references.erase(found);
}

SpritePtr AvatarService::GetAvatar(std::size_t hash) const {
    const auto found = sprites.find(hash);
    return found == sprites.end() ? nullptr : found->second;
}

void AvatarService::Load(const AvatarProvider& provider, OnLoaded onLoaded) {
    const std::size_t hash = provider.Hash();
    if (const SpritePtr sprite = GetAvatar(hash)) return onLoaded(sprite);
    const std::string address = web && !missing.contains(hash) ? provider.Address(basePath) : std::string();
    if (address.empty()) return onLoaded(nullptr);
    auto& waiting = downloads[hash];
    waiting.push_back(std::move(onLoaded));
    // Only the first caller for a hash sends a request; later ones just wait in the list.
    if (waiting.size() > 1) return;
    web->Send({.url = address, .maxAnswerSize = mostBytes}, [self = Ref<AvatarService>(this), hash](const HttpResponse& answer) {
        if (self) self->Finish(hash, answer.IsOk() ? answer.body : std::string());
    });
}

void AvatarService::Finish(std::size_t hash, const std::string& file) {
    const SpritePtr sprite = MakeSprite(file);
    if (!sprite) missing.insert(hash);
    if (sprites.size() >= CACHE_SIZE) CleanUp();
    // Where all are in use, the picture lives as long as those who wait for it show it.
    if (sprite && sprites.size() < CACHE_SIZE) sprites[hash] = sprite;
    // The list is taken out first, since a callback may call Load for the same hash again.
    const auto waiting = std::move(downloads.extract(hash).mapped());
    for (const OnLoaded& onLoaded : waiting) onLoaded(sprite);
}

void AvatarService::CleanUp() {
    for (auto at = sprites.begin(); at != sprites.end();) {
        if (references.contains(at->first)) {
            ++at;
        } else {
            // MakeSprite has already run for the current picture, so this place serves a later one
            // at the earliest.
            forgotten.push_back(std::move(at->second));
            at = sprites.erase(at);
        }
    }
}

SpritePtr AvatarService::MakeSprite(const std::string& file) {
    const auto picture = DecodePicture(file);
    if (!picture || picture->IsEmpty()) return nullptr;
    const Pixels pixels = Scaled(CroppedToSquare(*picture), AVATAR_SIZE, AVATAR_SIZE);
    // Places on the atlas are used again, or a long evening would fill it.
    const auto free = std::ranges::find_if(forgotten, [](const SpritePtr& sprite) { return sprite.use_count() == 1; });
    if (free == forgotten.end()) return world.System<Sprites>().Atlas().AddWithSmaller(pixels, "avatar", smallest);
    const SpritePtr sprite = std::move(*free);
    forgotten.erase(free);
    SpriteAtlas::Replace(*sprite, pixels);
    return sprite;
}

} // namespace pino
