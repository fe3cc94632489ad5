/*
 * Keeps pictures by name and hands out each in the size that the screen needs. Load reads a file
 * into an entry, Draw turns its source into pixels on the atlas, and Keep names the result, shows
 * it and stores it by step. ForScale picks a stored size, draws a missing one at once, or orders
 * it from the side thread and lends the nearest meanwhile. Work on that thread ends in a result
 * that OnPhase runs between frames, and only there are the entries changed for it. LetGo drops
 * sizes that nobody holds, judged by their use counts.
 */
#include "runtime/draw/Sprites.h"

#include "base/AssetFiles.h"
#include "base/Log.h"
#include "runtime/draw/Graphic.h"
#include "runtime/draw/Picture.h"

namespace pino {

namespace {

// Vector pictures are drawn in a few sizes, each 1.41 times the one before; step 0 is their own.
float ScaleOf(int step) {
    // Two steps double the size: step 2 is 2, step -4 is 0.25.
    return std::exp2(step / 2.0f);
}
int StepFor(float scale) {
    return std::clamp(static_cast<int>(std::ceil(std::log2(scale) * 2 - 0.1f)), -8, 8);
}
// Small at first: whoever shows it asks for what the screen needs.
int FirstStep(Vec2 size) { return StepFor(64 / std::max(size.x, size.y)); }

constexpr int large = 200; // pixels: nobody sees whether such a picture was made one step too large

// The name becomes part of a path below the assets, so whatever could lead out of that folder is
// refused. Load then treats it like a missing picture.
bool IsName(const std::string& name) {
    return !name.empty() && name.front() != '/' && name.find("..") == std::string::npos &&
           name.find('\\') == std::string::npos;
}

// With the opposite edge on each side, so that copies of it side by side show no seams.
Pixels Wrapped(const Pixels& picture) {
    // One pixel more on each side. With a width of 4, column 0 takes column 3 of the picture,
    // columns 1 to 4 take 0 to 3, and column 5 takes 0 again.
    Pixels result(picture.width + 2, picture.height + 2);
    for (int y = 0; y < result.height; ++y)
        for (int x = 0; x < result.width; ++x)
            std::copy_n(picture.At((x + picture.width - 1) % picture.width, (y + picture.height - 1) % picture.height), 4,
                        result.At(x, y));
    return result;
}

// Leaves the extra edge on the page, where smoothing at the border still finds it, but out of the
// sprite. Without soft edges Tile knows the picture as ready.
void TakeInside(Sprite& wrapped) {
    ++wrapped.x, ++wrapped.y, wrapped.width -= 2, wrapped.height -= 2;
    wrapped.hasSoftEdges = false;
}

} // namespace

// Runs on the side thread too, so it touches nothing but the source and the atlas. Naming and
// showing are left to Keep.
std::shared_ptr<Sprite> Sprites::Draw(const Source& source, int step) {
    const auto side = [&](float length) { return std::max(1, static_cast<int>(std::lround(length * ScaleOf(step)))); };
    const int width = side(source.size.x), height = side(source.size.y);
    const bool isPacked = !source.file.starts_with('<');
    auto picture = isPacked ? DecodePicture(source.file) : DrawSvg(source.file, width, height);
    if (!picture) return nullptr;
    // Packed pixels are never enlarged: from step 0 on they stay as they were decoded.
    if (isPacked && step < 0) picture = Scaled(*picture, width, height);
    const auto sprite = atlas.Write(source.isTile ? Wrapped(*picture) : *picture, {}, source.size);
    if (source.isTile) TakeInside(*sprite);
    sprite->scale = ScaleOf(step);
    return sprite;
}

// The sizes of vector pictures that nobody shows are drawn again when they are needed. For a while they stay, as the cards
// do for the next round, unless there are very many.
void Sprites::LetGo() {
    // First, because listeners that give up their sprites here lower the use counts that are read
    // below.
    onLetGo.Dispatch();
    constexpr double patience = 120; // seconds: each card comes again in a round
    constexpr std::int64_t most = 12 << 20, enough = 8 << 20; // pixels
    struct Unused {
        double since;
        std::int64_t pixels;
        Entry* entry;
        int step;
    };
    std::vector<Unused> unused;
    std::int64_t sum = 0;
    const double now = world.GetClock().FrameTime();
    for (auto& [name, entry] : entries) {
        if (!entry.source || entry.byStep.size() < 2) continue;
        for (auto size = entry.byStep.begin(); size != entry.byStep.end();) {
            // The iterator moves on before anything is erased, so it stays valid and also points
            // to the next larger size for the comparison below.
            const auto& [step, sprite] = *size++;
            if (step == FirstStep(entry.size)) continue; // which everybody shows at first
            // The map holds one reference itself; a second one means that somebody still has the
            // sprite.
            if (sprite.use_count() > 1) {
                entry.unusedSince.erase(step);
                continue;
            }
            if (size != entry.byStep.end() && size->first == step + 1 && size->second->width >= large) { // which serves as well
                // `step` lives in the node that the next line destroys, so this has to come first.
                entry.unusedSince.erase(step);
                entry.byStep.erase(std::prev(size));
                continue;
            }
            const double since = entry.unusedSince.try_emplace(step, now).first->second;
            unused.push_back({since, std::int64_t(sprite->width) * sprite->height, &entry, step});
            sum += unused.back().pixels;
        }
    }
    // The longest unused come first, and among equals the largest, so that few have to go.
    std::ranges::sort(unused, {}, [](const Unused& each) { return std::pair(each.since, -each.pixels); });
    // Up to 12 Mi pixels only those go whose time is over. Above that the oldest go until 8 Mi are
    // left, so that the limit is not hit again with the next picture.
    const std::int64_t left = sum > most ? enough : most;
    for (const Unused& each : unused) {
        if (sum <= left && each.since + patience > now) return;
        sum -= each.pixels;
        // Drawn ahead in vain: DrawSetBeside passes it over until ForScale is asked for it.
        if (each.entry->use == Entry::UNKNOWN) each.entry->use = Entry::NEVER_SHOWN;
        each.entry->byStep.erase(each.step);
        each.entry->unusedSince.erase(each.step);
    }
}

SpritePtr Sprites::Keep(const std::string& name, Entry& entry, int step, const std::shared_ptr<Sprite>& drawn) {
    constexpr std::int64_t many = 1 << 20; // pixels
    keptPixels += std::int64_t(drawn->width) * drawn->height;
    // Before the new size is stored, so that it cannot be dropped in the same go.
    if (thread && keptPixels > many) {
        LetGo();
        keptPixels = 0;
    }
    // ForScale finds the entry by this name, so a sprite without it would stay in the size it has.
    drawn->name = name;
    SpriteAtlas::Show(*drawn);
    return entry.byStep[step] = drawn;
}

// --- Files

struct Sprites::File {
    SourcePtr source;
    std::shared_ptr<Sprite> sprite; // the picture; with a source its first size, when it is drawn ahead
};

// Content that begins with '<' is taken for SVG and anything else for pixels. Those become one
// fixed sprite whose scale stays 0, so ForScale returns it as it is.
Sprites::FilePtr Sprites::Read(std::string content) {
    if (!content.starts_with('<')) {
        const auto picture = DecodePicture(content);
        return picture ? std::make_shared<File>(File{nullptr, atlas.Write(*picture)}) : nullptr;
    }
    const auto size = SvgSize(content);
    if (!size) return nullptr;
    const auto has = [&](std::string_view mark) { return content.find(mark) != content.npos; };
    // Both marks are looked for before the content is moved into the source.
    const bool isSoft = has("data-soft"), isTile = has("data-tile");
    const auto source = std::make_shared<Source>(Source{std::move(content), *size, isSoft, isTile});
    return std::make_shared<File>(File{source, thread ? Draw(*source, FirstStep(*size)) : nullptr});
}

// The picture is kept as PNG and decoded for each size. It counts as soft because more pixels than
// its own would add nothing, so ForScale asks for step 0 at most.
Sprites::FilePtr Sprites::Pack(const Pixels& picture) {
    std::string file = EncodePng(picture);
    file.shrink_to_fit();
    const auto source = std::make_shared<Source>(Source{std::move(file), {float(picture.width), float(picture.height)}, true, false});
    return std::make_shared<File>(File{source, Draw(*source, FirstStep(source->size))});
}

void Sprites::AddFile(const std::string& name, const FilePtr& file) {
    if (!file) return;
    // An entry of the same name is replaced. Drawings still under way notice the new source and
    // are thrown away.
    Entry& entry = entries[name] = {file->source, file->source ? file->source->size : file->sprite->size, {}};
    if (file->sprite) Keep(name, entry, file->source ? FirstStep(entry.size) : 0, file->sprite);
}

Sprites::Entry& Sprites::Load(const std::string& name) {
    if (const auto found = entries.find(name); found != entries.end()) return found->second;
    if (IsName(name))
        for (const char* ending : {".svg", ".png", ".jpg"})
            if (auto content = ReadFile(AssetPath(name + ending))) {
                AddFile(name, Read(std::move(*content)));
                break;
            }
    // A name without a usable file gets an empty entry here, so the disk is not searched for it
    // again.
    return entries[name];
}

SpritePtr Sprites::Find(const std::string& name) {
    Entry& entry = Load(name);
    if (entry.source && entry.byStep.empty()) {
        const int step = FirstStep(entry.size);
        const auto drawn = Draw(*entry.source, step);
        return drawn ? Keep(name, entry, step, drawn) : nullptr;
    }
    // The smallest size there is; ForScale finds the right one from it.
    return entry.byStep.empty() ? nullptr : entry.byStep.begin()->second;
}

SpritePtr Sprites::Get(const std::string& name) {
    if (SpritePtr sprite = Find(name)) return sprite;
    log::Error("picture \"{}\" is missing or damaged", name);
    // The placeholder takes the name, so later calls find it and the log gets no second line.
    Add(name, Placeholder());
    return placeholder;
}

void Sprites::Add(const std::string& name, SpritePtr sprite) {
    entries[name] = {nullptr, sprite->size, {{0, sprite}}};
}

Sprites::Sizes Sprites::WithSmaller(Pixels picture, int smallest) {
    const Vec2 size{float(picture.width), float(picture.height)};
    Sizes sizes;
    // The first is made in any case. 400 by 300 with `smallest` 64 gives 400, 200 and 100 wide; 50
    // by 37 is too small. All keep the design size of the first, and half the pixels are two steps
    // down.
    while (sizes.empty() || std::min(picture.width, picture.height) >= smallest) {
        sizes.push_back(atlas.Write(picture, {}, size));
        sizes.back()->scale = ScaleOf(-2 * (int(sizes.size()) - 1));
        picture = Scaled(picture, picture.width / 2, picture.height / 2);
    }
    return sizes;
}

SpritePtr Sprites::AddSizes(const std::string& name, const Sizes& sizes) {
    // Without a source nothing is drawn anew: ForScale chooses among these sizes, and LetGo leaves
    // them alone.
    Entry& entry = entries[name] = {nullptr, sizes.front()->size, {}};
    for (std::size_t i = 0; i < sizes.size(); ++i) Keep(name, entry, -2 * int(i), sizes[i]);
    return sizes.front();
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
    const bool isSoft = entry.source && entry.source->isSoft;
    const int step = isSoft ? std::min(StepFor(scale), 0) : StepFor(scale);
    entry.use = Entry::SHOWN;
    // The smallest size that has enough pixels, or else the largest there is.
    const auto nearest = [&] {
        const auto enough = entry.byStep.lower_bound(step);
        return enough == entry.byStep.end() ? std::prev(enough)->second : enough->second;
    };
    if (!entry.source) return nearest();
    const auto known = entry.byStep.lower_bound(step);
    // One step too large will do for a large picture, by the same rule by which LetGo drops the
    // smaller of two neighbours. Being asked for again also ends its time as unused.
    if (known != entry.byStep.end() && (known->first == step || (known->first == step + 1 && known->second->width >= large))) {
        entry.unusedSince.erase(known->first);
        return known->second;
    }

    const bool mayWait = thread && drawsLater;
    if (mayWait) DrawSetBeside(sprite->name, entry, step);
    // Without a graphic to tell later, the caller needs the right size now.
    if (mayWait && shownBy && !MustDrawNow(entry, step)) {
        DrawBeside(sprite->name, entry, step, true);
        const SpritePtr shown = nearest();
        // One step too small does not count as blurred: where 2 is wanted, 1.41 passes and 1 does
        // not.
        waiting.emplace(sprite->name, Waiting{shownBy, shown->scale < ScaleOf(step - 1)});
        return shown;
    }
    const auto drawn = Draw(*entry.source, step);
    // If it cannot be drawn, the given sprite takes the place of this step, so that it is not
    // tried each time.
    return drawn ? Keep(sprite->name, entry, step, drawn) : entry.byStep[step] = sprite; // too large
}

// --- Drawing ahead

void Sprites::DrawAhead() {
    while (atlas.IsShort()) atlas.Fetch(); // first, or it would take what is reserved
    ReserveMemory();
    // From here on Read draws the first size as well, and ForScale may put work off.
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
        // Runs on the main thread. If somebody asked for the picture meanwhile, Load has made the
        // entry, and that one stays.
        return [this, name, file] {
            if (!entries.contains(name)) AddFile(name, file);
        };
    });
}

void Sprites::DrawBeside(const std::string& name, const Entry& known, int step, bool isUrgent) {
    if (known.byStep.contains(step)) return;
    const auto [order, isNew] = ordered.try_emplace({name, step}, isUrgent);
    // Ordered already. Only an urgent request goes past one that was not, and then the step is
    // ordered a second time; whichever comes last finds it stored and adds nothing.
    if (!isNew && order->second >= isUrgent) return;
    order->second = isUrgent;
    // The source is held here, so it outlives an entry that is replaced while the thread draws.
    const auto draw = [this, name, step, source = known.source]() -> SideThread::Result {
        return [this, name, step, source, drawn = Draw(*source, step)] {
            ordered.erase({name, step});
            Entry& entry = entries[name];
            const bool isSame = entry.source == source; // else replaced meanwhile: whoever waits asks for the new one
            if (isSame && !entry.byStep.contains(step)) {
                if (drawn) Keep(name, entry, step, drawn);
                else if (!entry.byStep.empty()) entry.byStep[step] = entry.byStep.rbegin()->second; // too large
            }
            // Told in any case, even if nothing was stored: their next mesh asks ForScale again.
            // They are taken off the list because that call puts them back if they still have to
            // wait.
            const auto [first, end] = waiting.equal_range(name);
            for (auto next = first; next != end; ++next)
                if (next->second.graphic) next->second.graphic->MarkMeshChanged();
            waiting.erase(first, end);
        };
    };
    thread->Do(draw, isUrgent);
}

// The others of its deck will be needed in the same size: a hand follows the first card.
void Sprites::DrawSetBeside(const std::string& name, const Entry& entry, int step) {
    // "decks/french/hearts_01" gives "decks/french/". The names are sorted, so the whole folder
    // lies in one run from there.
    const std::string set = name.substr(0, name.rfind('/') + 1);
    if (set.find("decks/") == set.npos) return;
    for (auto next = entries.lower_bound(set); next != entries.end() && next->first.starts_with(set); ++next)
        if (next->first != name && next->second.source && next->second.size == entry.size && next->second.use != Entry::NEVER_SHOWN)
            DrawBeside(next->first, next->second, step, false);
}

// What would look blurred is drawn at once, as long as that does not hold up the frame.
bool Sprites::MustDrawNow(const Entry& entry, int step) {
    constexpr float mostInFrame = 40'000, perLetter = 1.5f;
    // 100 by 150 at step 1 is 30,000 pixels; a file of 4,000 letters adds 6,000. That fits into a
    // frame once, and the next like it has to wait.
    const float pixels = entry.size.x * entry.size.y * ScaleOf(step) * ScaleOf(step);
    const float work = pixels + perLetter * float(entry.source->file.size());
    if (entry.byStep.rbegin()->first >= step || workInFrame + work > mostInFrame) return false;
    workInFrame += work;
    return true;
}

void Sprites::OnPhase(Phase phase) {
    if (phase != Phase::INPUT || !thread) return;
    workInFrame = 0;
    // One fetch at a time: the flag falls only when its result is taken below, in this frame or a
    // later one.
    if (!isFetching && atlas.IsShort()) {
        isFetching = true;
        DoBeside([this] {
            atlas.Fetch();
            return [this] { isFetching = false; };
        });
    }
    constexpr double often = 10; // seconds
    const Clock& clock = world.GetClock();
    // True in the frame that passes a multiple of ten seconds: from 19.99 to 20.01 the quotient
    // goes from 1 to 2.
    if (std::floor(clock.FrameTime() / often) != std::floor((clock.FrameTime() - clock.FrameDelta()) / often)) LetGo();
    using Time = std::chrono::steady_clock;
    const auto end = Time::now() + std::chrono::microseconds(500);
    // The time is looked at after each result, so at least one is taken per frame however long it
    // lasts, and the rest waits for the next.
    while (const SideThread::Result take = thread->Take()) {
        Guarded("what was done beside the frames", take);
        if (Time::now() >= end) return;
    }
}

template <class F>
SpritePtr Sprites::Make(const SpritePtr& sprite, const SpritePtr& mask, F make) {
    // Only weak references are kept: the result lives as long as a caller holds it, and is made
    // anew after that. A mask of null is compared like any other, which Tile relies on.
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
        // A picture of 300 by 200 and a mask of 50 by 100 fit 2 times: the part is 100 by 200,
        // from column 100 on.
        const int width = std::max(1, static_cast<int>(shape.width * fit));
        const int height = std::max(1, static_cast<int>(shape.height * fit));
        const Pixels part =
            Cropped(picture, (picture.width - width) / 2, (picture.height - height) / 2, width, height);
        // The namespace is needed, since the method's own name would hide the function. The result
        // has the mask's pixels and design size.
        return atlas.Add(pino::Masked(WithoutAlpha(Scaled(part, shape.width, shape.height)), shape), sprite->name,
                         mask->size);
    });
}

SpritePtr Sprites::Tile(const SpritePtr& sprite) {
    if (!sprite->hasSoftEdges) return sprite; // made for it
    return Make(sprite, nullptr, [&] {
        const auto wrapped = atlas.Write(Wrapped(PixelsOf(*sprite)), sprite->name, sprite->size);
        SpriteAtlas::Show(*wrapped);
        TakeInside(*wrapped);
        return wrapped;
    });
}

} // namespace pino
