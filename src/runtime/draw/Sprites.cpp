#include "runtime/draw/Sprites.h"

#include "base/AssetFiles.h"
#include "base/Log.h"
#include "runtime/draw/Picture.h"

namespace pino {

namespace {

// Vector pictures are drawn in a few sizes, each 1.41 times the one before; step 0 is their own.
float ScaleOf(int step) {
    return std::exp2(step / 2.0f);
}
int StepFor(float scale) {
    return std::clamp(static_cast<int>(std::ceil(std::log2(scale) * 2 - 0.1f)), -8, 8);
}

bool IsName(const std::string& name) {
    return !name.empty() && name.front() != '/' && name.find("..") == std::string::npos &&
           name.find('\\') == std::string::npos;
}

void Overwrite(const Sprite& sprite, const Pixels& picture) {
    for (int y = 0; y < sprite.height; ++y)
        for (int x = 0; x < sprite.width; ++x) {
            const std::uint8_t* from = picture.At(x, y);
            std::uint8_t* to = sprite.page->pixels.At(sprite.x + x, sprite.y + y);
            for (int i = 0; i < 3; ++i) to[i] = static_cast<std::uint8_t>((from[i] * from[3] + 127) / 255);
            to[3] = from[3];
        }
    sprite.page->changes.push_back({sprite.x, sprite.y, sprite.width, sprite.height});
}

} // namespace

SpritePtr Sprites::Draw(const std::string& name, const Entry& entry, int step, SpriteAtlas& atlas) {
    const float scale = ScaleOf(step);
    const auto pixels = DrawSvg(entry.svg, std::max(1, static_cast<int>(std::lround(entry.size.x * scale))),
                                std::max(1, static_cast<int>(std::lround(entry.size.y * scale))));
    if (!pixels) return nullptr;
    Sprite sprite = *atlas.Add(*pixels, name, entry.size);
    sprite.scale = scale;
    return std::make_shared<Sprite>(std::move(sprite));
}

bool Sprites::Read(Entry& entry, const std::string& name, std::string svg) {
    const auto size = SvgSize(svg);
    if (!size) return false;
    entry.isSoft = svg.find("data-soft") != svg.npos;
    entry.svg = std::move(svg), entry.size = *size;
    // Small at first: whoever shows it asks for what the screen needs.
    const int step = StepFor(64 / std::max(size->x, size->y));
    if (SpritePtr sprite = Draw(name, entry, step, atlas)) entry.byStep[step] = std::move(sprite);
    return !entry.byStep.empty();
}

const Sprites::Entry& Sprites::Load(const std::string& name) {
    const auto [found, isNew] = entries.try_emplace(name);
    Entry& entry = found->second;
    if (!isNew || !IsName(name)) return entry;
    if (auto svg = ReadFile(AssetPath(name + ".svg"))) {
        Read(entry, name, std::move(*svg));
        return entry;
    }
    for (const char* ending : {".png", ".jpg"})
        if (const auto file = ReadFile(AssetPath(name + ending)))
            if (const auto pixels = DecodePicture(*file)) entry.byStep[0] = atlas.Add(*pixels, name);
    return entry;
}

SpritePtr Sprites::Find(const std::string& name) {
    const Entry& entry = Load(name);
    return entry.byStep.empty() ? nullptr : entry.byStep.begin()->second;
}

SpritePtr Sprites::Get(const std::string& name) {
    if (SpritePtr sprite = Find(name)) return sprite;
    log::Error("picture \"{}\" is missing or damaged", name);
    Add(name, Placeholder());
    return placeholder;
}

void Sprites::Add(const std::string& name, SpritePtr sprite) {
    entries[name] = {{}, sprite->size, false, {{0, sprite}}};
}

SpritePtr Sprites::AddFile(const std::string& name, std::string content) {
    Entry entry;
    if (content.starts_with('<')) {
        if (!Read(entry, name, std::move(content))) return nullptr;
    } else {
        const auto pixels = DecodePicture(content);
        if (!pixels) return nullptr;
        entry.byStep[0] = atlas.Add(*pixels, name);
    }
    return (entries[name] = std::move(entry)).byStep.begin()->second;
}

SpritePtr Sprites::AddWithSmaller(const std::string& name, Pixels picture, int smallest) {
    Entry& entry = entries[name];
    entry.size = {float(picture.width), float(picture.height)};
    for (int step = 0; step == 0 || std::min(picture.width, picture.height) >= smallest; step -= 2) {
        SpritePtr& known = entry.byStep[step];
        if (known && known->width == picture.width && known->height == picture.height) {
            Overwrite(*known, picture);
        } else {
            Sprite sprite = *atlas.Add(picture, name, entry.size);
            sprite.scale = ScaleOf(step);
            known = std::make_shared<Sprite>(std::move(sprite));
        }
        picture = Scaled(picture, picture.width / 2, picture.height / 2);
    }
    return entry.byStep.at(0);
}

const SpritePtr& Sprites::Placeholder() {
    if (!placeholder) {
        Pixels pixels(32, 32);
        for (int y = 0; y < 32; ++y)
            for (int x = 0; x < 32; ++x) {
                const bool isLight = (x / 8 + y / 8) % 2;
                const std::uint8_t color[] = {std::uint8_t(isLight ? 255 : 40), 0,
                                              std::uint8_t(isLight ? 220 : 40), 255};
                std::copy_n(color, 4, pixels.At(x, y));
            }
        placeholder = atlas.Add(pixels, "placeholder");
    }
    return placeholder;
}

SpritePtr Sprites::ForScale(const SpritePtr& sprite, float scale) {
    if (!sprite || sprite->scale == 0 || scale <= 0) return sprite;
    const auto found = entries.find(sprite->name);
    if (found == entries.end()) return sprite;
    const int step = found->second.isSoft ? std::min(StepFor(scale), 0) : StepFor(scale);
    if (found->second.svg.empty()) {
        const auto& sizes = found->second.byStep;
        const auto enough = sizes.lower_bound(step);
        return enough == sizes.end() ? std::prev(enough)->second : enough->second;
    }
    SpritePtr& fitting = found->second.byStep[step];
    if (!fitting) fitting = Draw(sprite->name, found->second, step, atlas);
    if (!fitting) fitting = sprite; // too large
    return fitting;
}

template <class F>
SpritePtr Sprites::Make(const SpritePtr& sprite, const SpritePtr& mask, F make) {
    std::erase_if(made, [](const Made& known) { return known.result.expired(); });
    for (const Made& known : made)
        if (known.from.lock() == sprite && known.mask.lock() == mask) return known.result.lock();
    SpritePtr result = make();
    made.push_back({sprite, mask, result});
    return result;
}

SpritePtr Sprites::Masked(const SpritePtr& sprite, const SpritePtr& mask) {
    return Make(sprite, mask, [&] {
        const Pixels shape = PixelsOf(*mask), picture = PixelsOf(*sprite);
        // The largest part of the picture that has the mask's proportions.
        const float fit = std::min(float(picture.width) / shape.width, float(picture.height) / shape.height);
        const int width = std::max(1, static_cast<int>(shape.width * fit));
        const int height = std::max(1, static_cast<int>(shape.height * fit));
        const Pixels part =
            Cropped(picture, (picture.width - width) / 2, (picture.height - height) / 2, width, height);
        return atlas.Add(pino::Masked(Scaled(part, shape.width, shape.height), shape), sprite->name,
                         mask->size);
    });
}

SpritePtr Sprites::Tile(const SpritePtr& sprite) {
    return Make(sprite, nullptr, [&] {
        const Pixels picture = PixelsOf(*sprite);
        Pixels wrapped(picture.width + 2, picture.height + 2); // the opposite edge follows on each side
        for (int y = 0; y < wrapped.height; ++y)
            for (int x = 0; x < wrapped.width; ++x)
                std::copy_n(picture.At((x + picture.width - 1) % picture.width,
                                       (y + picture.height - 1) % picture.height),
                            4, wrapped.At(x, y));
        Sprite inner = *atlas.Add(wrapped, sprite->name, sprite->size);
        ++inner.x, ++inner.y, inner.width -= 2, inner.height -= 2;
        inner.hasSoftEdges = false;
        return std::make_shared<const Sprite>(std::move(inner));
    });
}

} // namespace pino
