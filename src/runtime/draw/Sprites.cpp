#include "runtime/draw/Sprites.h"

#include "base/AssetFiles.h"
#include "base/Log.h"
#include "runtime/draw/Graphic.h"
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
// Small at first: whoever shows it asks for what the screen needs.
int FirstStep(Vec2 size) { return StepFor(64 / std::max(size.x, size.y)); }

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

std::optional<Pixels> Sprites::Draw(const Vector& vector, int step) {
    const auto side = [&](float length) { return std::max(1, static_cast<int>(std::lround(length * ScaleOf(step)))); };
    return DrawSvg(vector.svg, side(vector.size.x), side(vector.size.y));
}

// The sizes of vector pictures that nobody shows are drawn again when they are needed. Many stay, for the cards of the
// next round; beyond that the largest go.
template <class Entries>
static void LetGo(Entries& entries) {
    constexpr std::int64_t most = 12 << 20, enough = 8 << 20; // pixels
    struct Unused {
        std::int64_t pixels;
        std::map<int, SpritePtr>* sizes;
        int step;
    };
    std::vector<Unused> unused;
    std::int64_t sum = 0;
    for (auto& [name, entry] : entries) {
        // The smallest is what everybody shows first. Texts show icons without holding them.
        if (!entry.vector || entry.byStep.size() < 2 || name.starts_with("icons/")) continue;
        for (auto size = std::next(entry.byStep.begin()); size != entry.byStep.end(); ++size) {
            if (size->second.use_count() > 1) continue;
            unused.push_back({std::int64_t(size->second->width) * size->second->height, &entry.byStep, size->first});
            sum += unused.back().pixels;
        }
    }
    if (sum <= most) return;
    std::ranges::sort(unused, std::greater(), &Unused::pixels);
    for (const Unused& each : unused) {
        if (sum <= enough) return;
        sum -= each.pixels;
        each.sizes->erase(each.step);
    }
}

SpritePtr Sprites::Keep(const std::string& name, Entry& entry, int step, const Pixels& picture) {
    if (thread && entry.vector && !entry.byStep.empty()) LetGo(entries);
    Sprite sprite = *atlas.Add(picture, name, entry.size);
    sprite.scale = entry.vector ? ScaleOf(step) : 0;
    return entry.byStep[step] = std::make_shared<Sprite>(std::move(sprite));
}

// --- Files

struct Sprites::File {
    VectorPtr vector;
    Pixels picture; // when there is no vector
};

Sprites::FilePtr Sprites::Read(std::string content) {
    if (!content.starts_with('<')) {
        auto picture = DecodePicture(content);
        return picture ? std::make_shared<File>(File{nullptr, std::move(*picture)}) : nullptr;
    }
    const auto size = SvgSize(content);
    if (!size) return nullptr;
    const bool isSoft = content.find("data-soft") != content.npos;
    return std::make_shared<File>(File{std::make_shared<Vector>(Vector{std::move(content), *size, isSoft}), {}});
}

void Sprites::AddFile(const std::string& name, const FilePtr& file) {
    if (!file) return;
    Entry& entry = entries[name] = {file->vector, file->vector ? file->vector->size : Vec2(), {}};
    if (!file->vector) Keep(name, entry, 0, file->picture);
    else if (thread) DrawBeside(name, entry, FirstStep(entry.size), false);
}

Sprites::Entry& Sprites::Load(const std::string& name) {
    if (const auto found = entries.find(name); found != entries.end()) return found->second;
    if (IsName(name))
        for (const char* ending : {".svg", ".png", ".jpg"})
            if (auto content = ReadFile(AssetPath(name + ending))) {
                AddFile(name, Read(std::move(*content)));
                break;
            }
    return entries[name];
}

SpritePtr Sprites::Find(const std::string& name) {
    Entry& entry = Load(name);
    if (entry.vector && entry.byStep.empty()) {
        const int step = FirstStep(entry.size);
        const auto picture = Draw(*entry.vector, step);
        return picture ? Keep(name, entry, step, *picture) : nullptr;
    }
    return entry.byStep.empty() ? nullptr : entry.byStep.begin()->second;
}

SpritePtr Sprites::Get(const std::string& name) {
    if (SpritePtr sprite = Find(name)) return sprite;
    log::Error("picture \"{}\" is missing or damaged", name);
    Add(name, Placeholder());
    return placeholder;
}

void Sprites::Add(const std::string& name, SpritePtr sprite) {
    entries[name] = {nullptr, sprite->size, {{0, sprite}}};
}

SpritePtr Sprites::AddWithSmaller(const std::string& name, Pixels picture, int smallest) {
    Entry& entry = entries[name];
    entry.size = {float(picture.width), float(picture.height)};
    for (int step = 0; step == 0 || std::min(picture.width, picture.height) >= smallest; step -= 2) {
        SpritePtr& known = entry.byStep[step];
        if (known && known->width == picture.width && known->height == picture.height) {
            Overwrite(*known, picture);
            known = std::make_shared<Sprite>(*known); // whoever shows it sees that it is another one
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

SpritePtr Sprites::ForScale(const SpritePtr& sprite, float scale, Graphic* shownBy) {
    if (!sprite || sprite->scale == 0 || scale <= 0) return sprite;
    const auto found = entries.find(sprite->name);
    if (found == entries.end()) return sprite;
    Entry& entry = found->second;
    const bool isSoft = entry.vector && entry.vector->isSoft;
    const int step = isSoft ? std::min(StepFor(scale), 0) : StepFor(scale);
    const auto nearest = [&] {
        const auto enough = entry.byStep.lower_bound(step);
        return enough == entry.byStep.end() ? std::prev(enough)->second : enough->second;
    };
    if (!entry.vector) return nearest();
    if (const auto known = entry.byStep.find(step); known != entry.byStep.end()) return known->second;

    if (thread) DrawSetBeside(sprite->name, entry, step);
    if (thread && shownBy && !MustDrawNow(entry, step)) {
        DrawBeside(sprite->name, entry, step, true);
        const SpritePtr shown = nearest();
        waiting.emplace(sprite->name, Waiting{shownBy, shown->scale < ScaleOf(step - 1)});
        return shown;
    }
    const auto picture = Draw(*entry.vector, step);
    const SpritePtr drawn = picture ? Keep(sprite->name, entry, step, *picture) : entry.byStep[step] = sprite; // too large
    return drawn;
}

// --- Drawing ahead

void Sprites::DrawAhead() {
    thread = std::make_unique<SideThread>();
    const std::filesystem::path folder = AssetPath("");
    std::vector<std::string> names;
    std::error_code error;
    for (const auto& file : std::filesystem::recursive_directory_iterator(folder, error))
        if (file.path().extension() == ".svg")
            names.push_back(file.path().lexically_relative(folder).replace_extension().generic_string());
    std::ranges::partition(names, [](const std::string& name) { return name.starts_with("decks/french/"); }); // the start shows cards
    for (const std::string& name : names) LoadBeside(name);
}

const Graphic* Sprites::Blurred() const {
    for (const auto& [name, each] : waiting)
        if (each.isBlurred && each.graphic && each.graphic->IsRunning()) return each.graphic.Get();
    return nullptr;
}

void Sprites::DoBeside(SideThread::Work work) {
    if (thread) return thread->Do(std::move(work), true);
    if (const SideThread::Result result = work()) result();
}

void Sprites::LoadBeside(const std::string& name) {
    thread->Do([this, name]() -> SideThread::Result {
        auto content = ReadFile(AssetPath(name + ".svg"));
        const FilePtr file = content ? Read(std::move(*content)) : nullptr;
        if (!file) return nullptr; // told when somebody asks for it
        return [this, name, file] {
            if (!entries.contains(name)) AddFile(name, file);
        };
    });
}

void Sprites::DrawBeside(const std::string& name, const Entry& known, int step, bool isUrgent) {
    if (known.byStep.contains(step)) return;
    const auto [order, isNew] = ordered.try_emplace({name, step}, isUrgent);
    if (!isNew && order->second >= isUrgent) return;
    order->second = isUrgent;
    const auto draw = [this, name, step, vector = known.vector]() -> SideThread::Result {
        return [this, name, step, vector, picture = Draw(*vector, step)] {
            ordered.erase({name, step});
            Entry& entry = entries[name];
            if (entry.vector != vector) return; // replaced meanwhile
            if (!entry.byStep.contains(step)) {
                if (picture) Keep(name, entry, step, *picture);
                else if (!entry.byStep.empty()) entry.byStep[step] = entry.byStep.rbegin()->second; // too large
            }
            const auto [first, end] = waiting.equal_range(name);
            for (auto next = first; next != end; ++next)
                if (next->second.graphic) next->second.graphic->MarkMeshChanged();
            waiting.erase(first, end);
        };
    };
    thread->Do(draw, isUrgent);
}

// The others of its set will be needed in the same size: a hand follows the first card.
void Sprites::DrawSetBeside(const std::string& name, const Entry& entry, int step) {
    const std::string set = name.substr(0, name.rfind('/') + 1);
    for (auto next = entries.lower_bound(set); next != entries.end() && next->first.starts_with(set); ++next)
        if (next->first != name && next->second.vector && next->second.size == entry.size)
            DrawBeside(next->first, next->second, step, false);
}

// What would look blurred is drawn at once, as long as that does not hold up the frame.
bool Sprites::MustDrawNow(const Entry& entry, int step) {
    constexpr float mostInFrame = 40'000, perLetter = 1.5f;
    const float pixels = entry.size.x * entry.size.y * ScaleOf(step) * ScaleOf(step);
    const float work = pixels + perLetter * float(entry.vector->svg.size());
    if (entry.byStep.rbegin()->first >= step || workInFrame + work > mostInFrame) return false;
    workInFrame += work;
    return true;
}

void Sprites::OnPhase(Phase phase) {
    if (phase != Phase::INPUT || !thread) return;
    workInFrame = 0;
    using Time = std::chrono::steady_clock;
    const auto end = Time::now() + std::chrono::microseconds(500);
    while (const SideThread::Result take = thread->Take()) {
        Guarded("what was done beside the frames", take);
        if (Time::now() >= end) return;
    }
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
