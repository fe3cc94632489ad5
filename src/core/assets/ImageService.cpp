/*
 * Fetches pictures by address and tells a sprite, or none, to whoever asked. Load sends one
 * request however many wait for it, Unpack decodes and shrinks the file beside the frames, and
 * Finish closes the entry in `downloads` and answers. Only pictures that somebody wants kept go
 * into `cached`.
 */
#include "core/assets/ImageService.h"

#include <cmath>

#include "net/Http.h"
#include "runtime/World.h"
#include "runtime/draw/Picture.h"
#include "runtime/draw/Sprites.h"

namespace pino {

namespace {

constexpr std::size_t mostBytes = 8 << 20; // addresses come from the service and from other players

constexpr int smallest = 32;             // of the sizes that are kept ready

} // namespace

SpritePtr ImageService::GetSprite(const std::string& url) const {
    const auto found = cached.find(url);
    return found == cached.end() ? nullptr : found->second;
}

void ImageService::Load(const std::string& url, OnLoaded onLoaded, bool toCache) {
    // Answers within this very call, so a caller has to be ready for it before Load returns.
    if (const SpritePtr sprite = GetSprite(url)) return onLoaded(sprite);
    const bool isNew = !downloads.contains(url);
    Download& download = downloads[url];
    download.waiting.push_back(std::move(onLoaded));
    // One who wants it kept is enough, whatever the others asked for.
    download.toCache |= toCache;
    if (!isNew) return;
    web->Send({.url = url, .maxAnswerSize = mostBytes, .isPublic = true}, [self = Ref<ImageService>(this), url](const HttpResponse& answer) {
        // A failure takes the same way with an empty file, so that Finish still closes the entry
        // and those who wait hear of it.
        if (self) self->Unpack(url, answer.IsOk() ? answer.body : std::string());
    });
}

void ImageService::Remove(const std::string& url) {
    auto& sprites = world->System<Sprites>();
    if (cached.erase(url)) sprites.Add(url, sprites.Placeholder()); // which keeps all sizes while it knows the name
    // A download under way goes on, since its callers still wait for an answer; its picture is
    // just not kept.
    if (const auto download = downloads.find(url); download != downloads.end()) download->second.toCache = false;
}

void ImageService::Unpack(const std::string& url, std::string file) {
    auto& sprites = world->System<Sprites>();
    sprites.DoBeside([self = Ref<ImageService>(this), &sprites, url, file = std::move(file)]() -> SideThread::Result {
        constexpr std::int64_t most = 4 << 20; // pixels: enough for a table that fills the screen
        auto picture = DecodePicture(file, 4 * most);
        // Pixels grow with the square of the side, hence the root: 4096 x 4096 is 4 times the
        // limit, so the side is divided by 2 and becomes 2048.
        if (const double excess = picture ? double(picture->width) * picture->height / most : 0; excess > 1) // a photo
            picture = ScaledTo(*picture, int(std::max(picture->width, picture->height) / std::sqrt(excess)));
        return [self, url, sizes = picture ? sprites.WithSmaller(std::move(*picture), smallest) : Sprites::Sizes()] {
            if (self) self->Finish(url, sizes);
        };
    });
}

void ImageService::Finish(const std::string& url, const Sprites::Sizes& sizes) {
    // Taken out before anybody is told: a callback may call Load for the same address, which then
    // needs an entry of its own.
    const Download download = std::move(downloads.extract(url).mapped());
    auto& sprites = world->System<Sprites>();
    SpritePtr sprite;
    if (!sizes.empty() && download.toCache) {
        cached[url] = sprite = sprites.AddSizes(url, sizes);
    } else if (!sizes.empty()) {
        sizes.front()->scale = 0; // the only one
        SpriteAtlas::Show(*sizes.front());
        sprite = sizes.front();
    }
    for (const OnLoaded& onLoaded : download.waiting) onLoaded(sprite);
}

} // namespace pino
