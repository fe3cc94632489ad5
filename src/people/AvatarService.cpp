/*
 * Fetches, unpacks and caches pictures under the hash of their provider. Load answers at once from
 * `sprites` or `missing`, or else notes the callback in `downloads` and queues the address; Fetch
 * sends it, Receive sorts the answer, Unpack hands the decoding to DoBeside, and Finish stores the
 * sprite. Tell ends the round by calling whoever waits. Reference counts decide what CleanUp may
 * drop once the cache is full.
 */
#include "people/AvatarService.h"

#include "net/Http.h"
#include "runtime/draw/Picture.h"

namespace pino {

namespace {

constexpr std::size_t mostBytes = 1 << 20;
constexpr double longestSilence = 8; // seconds: what a broken line holds up must not hold up the others for long

} // namespace

void AvatarService::Connect(IHttpClient& aWeb, std::string aBasePath) {
    web = &aWeb;
    basePath = std::move(aBasePath);
    missing.clear();
}

void AvatarService::AddReference(std::size_t hash) {
    if (hash != 0) ++references[hash];
}

// A count that reaches 0 is erased, as CleanUp takes the mere entry as a sign of use.
void AvatarService::RemoveReference(std::size_t hash) {
    const auto found = references.find(hash);
    if (found != references.end() && --found->second == 0) references.erase(found);
}

std::vector<SpritePtr> AvatarService::Loaded() const {
    std::vector<SpritePtr> all;
    for (const auto& [hash, sprite] : sprites)
        if (sprite) all.push_back(sprite);
    return all;
}

SpritePtr AvatarService::GetAvatar(std::size_t hash) const {
    const auto found = sprites.find(hash);
    return found == sprites.end() ? nullptr : found->second;
}

std::string AvatarService::AddressOf(const AvatarProvider& provider) const {
    return web && !missing.contains(provider.Hash()) ? provider.Address(basePath) : std::string();
}

void AvatarService::Load(const AvatarProvider& provider, OnLoaded onLoaded) {
    const std::size_t hash = provider.Hash();
    if (const SpritePtr sprite = GetAvatar(hash)) return onLoaded(sprite);
    const std::string address = AddressOf(provider);
    if (address.empty()) return onLoaded(nullptr);
    auto& waiting = downloads[hash];
    waiting.push_back(std::move(onLoaded));
    // Asked for again, it moves to the end, which Fetch serves first: queue A, B becomes B, A.
    // With others waiting but nothing queued, it was sent already.
    const bool isQueued = std::erase_if(queue, [&](const auto& each) { return each.first == hash; });
    if (waiting.size() > 1 && !isQueued) return; // on its way
    queue.emplace_back(hash, address);
    Fetch();
}

// The newest first: whoever scrolls on does not wait for those that he has left behind.
void AvatarService::Fetch() {
    // Popping after Send relies on the promise of IHttpClient not to call back before Send
    // returns: Receive would call Fetch on the same entry.
    for (; !queue.empty() && underway < AT_ONCE; queue.pop_back()) {
        ++underway;
        web->Send({.url = queue.back().second, .maxAnswerSize = mostBytes, .isPublic = true, .longestSilence = longestSilence},
                  [self = Ref<AvatarService>(this), hash = queue.back().first](const HttpResponse& answer) {
                      if (self) self->Receive(hash, answer);
                  });
    }
}

void AvatarService::Receive(std::size_t hash, const HttpResponse& answer) {
    // Frees the place first, so that Fetch can send the next one before this picture is unpacked.
    --underway;
    Fetch();
    // A 404 is final and goes on as an empty file, to end like one that cannot be decoded; 408,
    // 429, 5xx and lost connections only tell those who wait.
    const bool isBusy = answer.status == 408 || answer.status == 429, isRefused = answer.status / 100 == 4 && !isBusy;
    // What a bad connection has lost may be asked for again.
    if (answer.IsOk() || isRefused) Unpack(hash, isRefused ? std::string() : answer.body);
    else Tell(hash, nullptr);
}

void AvatarService::Unpack(std::size_t hash, std::string file) {
    auto& pictures = world.System<Sprites>();
    pictures.DoBeside([self = Ref<AvatarService>(this), &pictures, hash, file = std::move(file)]() -> SideThread::Result {
        // Limits the decoded size apart from mostBytes, as a small file can unfold into a huge
        // picture.
        constexpr std::int64_t most = 2 << 20; // pixels
        Sprites::FilePtr packed;
        if (const auto picture = DecodePicture(file, most); picture && !picture->IsEmpty())
            packed = pictures.Pack(Scaled(CroppedToSquare(*picture), AVATAR_SIZE, AVATAR_SIZE));
        return [self, hash, packed] {
            if (self) self->Finish(hash, packed);
        };
    });
}

void AvatarService::Finish(std::size_t hash, const Sprites::FilePtr& picture) {
    if (sprites.size() >= CACHE_SIZE) CleanUp();
    // Everything is in use: this one waits until somebody asks again.
    const bool isFull = sprites.size() >= CACHE_SIZE;
    const SpritePtr sprite = isFull || !picture ? nullptr : MakeSprite(picture);
    if (sprite)
        sprites[hash] = sprite;
    else if (!isFull)
        missing.insert(hash);
    Tell(hash, sprite);
}

void AvatarService::Tell(std::size_t hash, const SpritePtr& sprite) {
    // Taken out before the calls, so that a callback may Load the same hash again and start a new
    // list.
    const auto waiting = std::move(downloads.extract(hash).mapped());
    for (const OnLoaded& onLoaded : waiting) onLoaded(sprite);
}

// Goes further than one free place: each picture without a reference is dropped, and its name
// becomes free for MakeSprite.
void AvatarService::CleanUp() {
    std::erase_if(sprites, [&](const auto& entry) {
        if (references.contains(entry.first)) return false;
        freeNames.push_back(entry.second->name);
        return true;
    });
}

SpritePtr AvatarService::MakeSprite(const Sprites::FilePtr& picture) {
    // A new number is used up only when no name is free; the first is "avatar_0".
    if (freeNames.empty()) freeNames.push_back("avatar_" + std::to_string(nameCount++));
    const std::string name = std::move(freeNames.back());
    freeNames.pop_back();
    world.System<Sprites>().AddFile(name, picture);
    return world.System<Sprites>().Find(name);
}

} // namespace pino
