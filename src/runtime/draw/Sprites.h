#pragma once
#include <map>
#include <string>
#include <string_view>

#include "base/SideThread.h"
#include "base/Signal.h"
#include "runtime/World.h"
#include "runtime/draw/Sprite.h"

namespace pino {

class Graphic;

// The pictures of the program by name, each loaded once:
// world.System<Sprites>().Get("decks/french/hearts_01") is the file assets/decks/french/hearts_01.svg, .png
// or .jpg. A set of pictures is a folder.
class Sprites : public WorldSystem {
public:
    using WorldSystem::WorldSystem;
    void OnPhase(Phase phase) override;
    double NextTime() const override { return IsDrawing() ? 0 : WorldSystem::NextTime(); }

    // From now on vector pictures are loaded before somebody asks for them, and drawn beside the frames: until a size
    // is there, graphics show the nearest one. Without this every picture is complete at once, as tests like it.
    void DrawAhead();
    // Off while a picture is made that stays as it is: then nothing waits for its size.
    bool drawsLater = true;
    // Of what is shown with too few pixels for the moment, an example; or none.
    const Graphic* Blurred() const;
    // What else would hold up a frame: on the same thread, or at once when there is none.
    void DoBeside(SideThread::Work work);
    bool IsDrawing() const { return thread && !thread->IsIdle(); }
    // Now and then, and when memory is short: for whoever keeps pictures that may not be shown any more.
    Signal<> onLetGo;

    // A picture that is missing or damaged gives the placeholder, which nobody overlooks, and one line in the log.
    SpritePtr Get(const std::string& name);
    // None when it is missing or damaged.
    SpritePtr Find(const std::string& name);
    // Makes a picture known by name that is no file of the program, such as a downloaded set.
    void Add(const std::string& name, SpritePtr sprite);
    // The same for the content of a picture's file: SVG, PNG or JPEG. Any thread can read it.
    struct File;
    using FilePtr = std::shared_ptr<const File>;
    FilePtr Read(std::string content); // none when it is damaged
    void AddFile(const std::string& name, const FilePtr& file);
    // For many small pictures of which few are shown at once: only the sizes that are needed take room.
    FilePtr Pack(const Pixels& picture); // any thread
    // A picture of pixels that is smooth at every size, because smaller copies down to a side of `smallest` lie ready.
    // Any thread can make them.
    using Sizes = std::vector<std::shared_ptr<Sprite>>; // each half as large as the one before
    Sizes WithSmaller(Pixels picture, int smallest);
    SpritePtr AddSizes(const std::string& name, const Sizes& sizes);
    SpritePtr AddWithSmaller(const std::string& name, Pixels picture, int smallest) {
        return AddSizes(name, WithSmaller(std::move(picture), smallest));
    }
    const SpritePtr& Placeholder();

    // The same picture drawn again with at least `scale` pixels for each design pixel, if it can be: images
    // ask for what the screen needs. `shownBy` is drawn again when it comes later.
    SpritePtr ForScale(const SpritePtr& sprite, float scale, Graphic* shownBy = nullptr);
    // The middle of a picture, as on white paper, in the shape of a mask; made once while somebody holds it.
    SpritePtr Masked(const SpritePtr& sprite, const SpritePtr& mask);
    // For covering an area with copies of a picture: without seams.
    SpritePtr Tile(const SpritePtr& sprite);

    // The pages that all pictures and glyphs share, so that a screen is a handful of draw calls.
    SpriteAtlas& Atlas() { return atlas; }

private:
    // What a picture is drawn from anew, in each size that is shown.
    struct Source {
        std::string file; // SVG, or pixels in their largest size
        Vec2 size;
        bool isSoft; // marked by data-soft: has no edges, so it is never drawn larger than its own size
        bool isTile; // by data-tile: goes on at the opposite edge
    };
    using SourcePtr = std::shared_ptr<const Source>;
    struct Entry {
        SourcePtr source; // none: fixed pixels
        Vec2 size;
        std::map<int, SpritePtr> byStep; // fixed pictures have one, others those that were asked for
        std::map<int, double> unusedSince = {}; // by step: when that was noticed
        enum { UNKNOWN, SHOWN, NEVER_SHOWN } use = UNKNOWN; // whether it is worth drawing ahead
    };
    struct Made {
        std::weak_ptr<const Sprite> from, mask, result;
    };
    Entry& Load(const std::string& name);
    // On any thread, and without a name; none when it would be too large.
    std::shared_ptr<Sprite> Draw(const Source& source, int step);
    SpritePtr Keep(const std::string& name, Entry& entry, int step, const std::shared_ptr<Sprite>& drawn);
    void LetGo();
    void LoadBeside(const std::string& name);
    void DrawBeside(const std::string& name, const Entry& entry, int step, bool isUrgent);
    void DrawSetBeside(const std::string& name, const Entry& entry, int step);
    bool MustDrawNow(const Entry& entry, int step);
    template <class F>
    SpritePtr Make(const SpritePtr& sprite, const SpritePtr& mask, F make);

    SpriteAtlas atlas;
    std::map<std::string, Entry> entries; // with neither source nor sprite: there is none
    std::vector<Made> made;
    SpritePtr placeholder;

    std::map<std::pair<std::string, int>, bool> ordered; // names and steps that the thread draws, and whether urgently
    struct Waiting {
        Ref<Graphic> graphic;
        bool isBlurred; // otherwise it shows a larger size
    };
    std::multimap<std::string, Waiting> waiting; // by the names of the pictures
    bool isFetching = false; // memory for the atlas
    float workInFrame = 0; // what was drawn in it, in pixels
    std::int64_t keptPixels = 0; // since it last let go of some
    std::unique_ptr<SideThread> thread;               // none: everything is drawn when it is asked for
};

} // namespace pino
