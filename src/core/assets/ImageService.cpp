#include "core/assets/ImageService.h"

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
    if (const SpritePtr sprite = GetSprite(url)) return onLoaded(sprite);
    const bool isNew = !downloads.contains(url);
    Download& download = downloads[url];
    download.waiting.push_back(std::move(onLoaded));
    download.toCache |= toCache;
    if (!isNew) return;
    web->Send({.url = url, .maxAnswerSize = mostBytes, .isPublic = true}, [self = Ref<ImageService>(this), url](const HttpResponse& answer) {
        if (self) self->Finish(url, answer.IsOk() ? answer.body : std::string());
    });
}

void ImageService::Finish(const std::string& url, const std::string& file) {
    constexpr std::int64_t most = 4 << 20; // pixels: enough for a table that fills the screen
    const auto pixels = DecodePicture(file, most);
    const Download download = std::move(downloads.extract(url).mapped());
    auto& sprites = world->System<Sprites>();
    const SpritePtr sprite = !pixels            ? nullptr
                             : download.toCache ? sprites.AddWithSmaller(url, *pixels, smallest)
                                                : sprites.Atlas().Add(*pixels, url);
    if (sprite && download.toCache) cached[url] = sprite;
    for (const OnLoaded& onLoaded : download.waiting) onLoaded(sprite);
}

} // namespace pino
