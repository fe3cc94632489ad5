/*
 * Turns the object tree into sorted vertices and draw calls, and finds the graphics under a point.
 * Walk fills `record` with vertices, runs, items, targets and branches, while `last` holds the
 * record before it; branches that have not changed since are copied from there instead of being
 * drawn again. Finish then orders the runs by item and joins those of one page, or, when runs and
 * items are the same as before, only replaces the vertices drawn anew. Hit reads the targets of
 * the latest record, so it answers for the picture built last.
 */
#include "runtime/draw/DrawListBuilder.h"

#include <numeric>
#include <tuple>
#include <typeinfo>
#include <unordered_map>

#include "base/Log.h"
#include "runtime/draw/Camera.h"
#include "runtime/draw/Sprite.h"
#include "runtime/draw/SpriteRenderer.h"

namespace pino {

// What a branch inherits from the objects above it.
struct DrawListBuilder::Surroundings {
    static constexpr std::uint32_t none = ~0u;
    std::uint32_t item = none; // none: each graphic of the world is its own
    bool isInWorld = true, isClipped = false, blocksPointer = true;
    float alpha = 1;
    Rect clip;
};

namespace {

Rect Bounds(const Matrix& matrix, Rect area) {
    const Vec2 center = matrix.Point(area.Center()).XY();
    // The absolute values make the box enclose turned and mirrored areas too. An area 10 wide and
    // 4 high, turned by 90 degrees, gives a box 4 wide and 10 high.
    const Vec2 half{(std::abs(matrix.axisX.x) * area.width + std::abs(matrix.axisY.x) * area.height) / 2,
                    (std::abs(matrix.axisX.y) * area.width + std::abs(matrix.axisY.y) * area.height) / 2};
    return {center.x - half.x, center.y - half.y, half.x * 2, half.y * 2};
}

Rect Intersection(Rect a, Rect b) {
    const float x = std::max(a.x, b.x), y = std::max(a.y, b.y);
    // Without an overlap the size is 0, never negative: 0 to 5 and 10 to 20 give x 10 and width 0.
    return {x, y, std::max(0.0f, std::min(a.Right(), b.Right()) - x),
            std::max(0.0f, std::min(a.Top(), b.Top()) - y)};
}

bool Touches(Rect a, Rect b) {
    // Strict comparisons: rectangles that only share an edge do not touch.
    return a.x < b.Right() && a.Right() > b.x && a.y < b.Top() && a.Top() > b.y;
}

bool Covers(Rect outer, Rect inner) {
    return inner.x >= outer.x && inner.Right() <= outer.Right() && inner.y >= outer.y && inner.Top() <= outer.Top();
}

// What a component means to the picture. Found out once for each type: casting would cost more than drawing.
enum class Role { NONE, GRAPHIC, WORLD_PICTURE, CANVAS, GROUP, CLIP };

Role RoleOf(const Component& component) {
    // The key is the exact type of the component, so a class derived from Group gets its own
    // entry, with the same role, when it is first met.
    static std::unordered_map<const std::type_info*, Role> known;
    const auto [found, isNew] = known.try_emplace(&typeid(component), Role::NONE);
    if (!isNew) return found->second;
    // Must be asked before Graphic: a SpriteRenderer is a Graphic as well and would lose its own
    // role.
    if (dynamic_cast<const SpriteRenderer*>(&component))
        found->second = Role::WORLD_PICTURE;
    else if (dynamic_cast<const Graphic*>(&component))
        found->second = Role::GRAPHIC;
    else if (dynamic_cast<const Canvas*>(&component))
        found->second = Role::CANVAS;
    else if (dynamic_cast<const Group*>(&component))
        found->second = Role::GROUP;
    else if (dynamic_cast<const Clip*>(&component))
        found->second = Role::CLIP;
    return found->second;
}

std::uint8_t ToByte(float value) {
    // Clamped first, because a float outside the range of a byte has no defined conversion. The
    // half rounds: 0.5 becomes 127.5, then 128.
    return static_cast<std::uint8_t>(std::clamp(value, 0.0f, 1.0f) * 255 + 0.5f);
}

ScreenVertex Between(const ScreenVertex& a, const ScreenVertex& b, float t) {
    const auto mix = [t](std::uint8_t from, std::uint8_t to) {
        return static_cast<std::uint8_t>(from + (to - from) * t + 0.5f);
    };
    return {Lerp(a.x, b.x, t), Lerp(a.y, b.y, t), mix(a.r, b.r),     mix(a.g, b.g),
            mix(a.b, b.b),     mix(a.a, b.a),     Lerp(a.u, b.u, t), Lerp(a.v, b.v, t)};
}

} // namespace

// --- The record

void DrawListBuilder::Record::Clear() {
    vertices.clear(), runs.clear(), items.clear(), targets.clear(), branches.clear();
}

DrawListBuilder::Extent DrawListBuilder::Record::End() const {
    const auto size = [](const auto& values) { return static_cast<std::uint32_t>(values.size()); };
    // An Extent serves both as a position in the five lists and, as the difference of two
    // positions, as a length.
    return {size(vertices), size(runs), size(items), size(targets), size(branches)};
}

void DrawListBuilder::Copy(Extent from, Extent to, const Surroundings& around) {
    const auto append = [](auto& target, const auto& source, std::uint32_t first, std::uint32_t end) {
        target.insert(target.end(), source.begin() + first, source.begin() + end);
    };
    // Runs carry a vertex count but no first vertex, so they can be copied to another position as
    // they are. Only the item numbers have to be moved.
    const Extent start = record.End();
    append(record.vertices, last.vertices, from.vertices, to.vertices);
    append(record.runs, last.runs, from.runs, to.runs);
    append(record.items, last.items, from.items, to.items);
    append(record.targets, last.targets, from.targets, to.targets);
    append(record.branches, last.branches, from.branches, to.branches);
    // What does not belong to an item of the copy belongs to the one around it.
    const auto move = [&](std::uint32_t& item) {
        // With from.items at 10 and start.items at 7, item 12 becomes 9, while item 4 lies before
        // the copied range and becomes around.item.
        item = item < from.items ? around.item : item - from.items + start.items;
    };
    for (std::size_t i = start.runs; i < record.runs.size(); ++i) move(record.runs[i].item);
    for (std::size_t i = start.targets; i < record.targets.size(); ++i) move(record.targets[i].item);
}

// --- The walk

const DrawList& DrawListBuilder::BuildScreen(const Camera* camera, Vec2 size) {
    // Without a camera the matrix is all zero. Everything in the world then has 0 pixels per unit,
    // and Draw leaves it out.
    const Matrix view = camera ? camera->ScreenMatrix() : Matrix{{}, {}, {}, {}};
    // The recorded vertices are screen pixels, so another view or size makes all of them useless,
    // even where no object has changed.
    const bool isSameView = view == worldToScreen && size == list.size;
    Start(size, camera ? camera->Background() : Color{0, 0, 0, 1});
    worldToScreen = view;
    // Whatever changes from here on belongs to the next picture.
    const std::uint32_t number = world.PictureNumber();
    world.StartNextPicture();

    Surroundings around;
    around.clip = {0, 0, size.x, size.y};
    Extent before;
    for (const auto& root : world.Roots()) {
        // `before` is the place in `last` where the next known root should begin. A new root in
        // front does not match and leaves it there, so the roots behind still match. After a root
        // that is gone from the list, the rest are walked anew.
        const bool isKnown = isSameView && before.branches < last.branches.size() &&
                             last.branches[before.branches].object == root.get();
        Walk(*root, around, isKnown ? &before : nullptr);
        if (isKnown) before = before + last.branches[before.branches].all;
    }
    // Set only after the walk, which compares every change with the number of the picture before.
    lastNumber = number;
    Finish();
    return list;
}

const DrawList& DrawListBuilder::BuildCanvas(const Canvas& canvas) {
    const Vec2 size = canvas.PixelSize();
    Start(size, {0, 0, 0, 0});
    // The surroundings start fresh at the canvas, so groups and clips above it have no effect on
    // this picture.
    Surroundings around;
    around.clip = {0, 0, size.x, size.y};
    onlyCanvas = &canvas;
    Walk(canvas.Object(), around, nullptr);
    Finish();
    return list;
}

void DrawListBuilder::Start(Vec2 size, Color background) {
    // The old record becomes `last`, and the one before that is emptied and filled again, which
    // keeps the memory of its vectors.
    std::swap(record, last);
    record.Clear();
    drawn.clear();
    list.size = size;
    list.background = background;
}

void DrawListBuilder::Walk(const SceneObject& object, Surroundings around, const Extent* before) {
    // Leaves no branch in the record either, so an object that runs again later is not found in
    // `last` and is walked anew.
    if (!object.IsRunning()) return;
    // `before` is given only when nothing above has changed in what this branch inherits. That is
    // why its finished vertices, with clip and alpha already in them, can be taken over.
    if (before && object.BranchChangedIn() <= lastNumber)
        return Copy(*before, *before + last.branches[before->branches].all, around);
    // A change of the object itself may alter the alpha, clip or item that its children inherit,
    // so nothing below may be copied. If only something below has changed, the children are still
    // compared with `last`.
    if (object.ChangedIn() > lastNumber) before = nullptr;

    const Extent start = record.End();
    record.branches.push_back({&object, {}, {}});
    bool hasClip = false;
    for (const auto& component : object.Components()) {
        if (!component->IsRunning()) continue;
        const Role role = RoleOf(*component);
        if (role == Role::CANVAS) {
            const auto& canvas = static_cast<const Canvas&>(*component);
            if (canvas.IsOffScreen() && &canvas != onlyCanvas) {
                // The branch keeps its entry without any content, so the next walk still finds the
                // object in its place.
                record.branches.back().own = record.branches.back().all = record.End() - start;
                return;
            }
            around.isInWorld = false;
            around.item = static_cast<std::uint32_t>(record.items.size());
            record.items.push_back({canvas.GetLayer(), canvas.Order(), object.WorldPosition().z});
        } else if (role == Role::GROUP) {
            const auto& group = static_cast<const Group&>(*component);
            // Multiplied, so 0.5 inside 0.5 gives 0.25. This loop ends before anything is drawn,
            // so a group also fades graphics that stand before it among the components.
            around.alpha *= group.Alpha();
            around.blocksPointer &= group.BlocksPointer();
        } else if (role == Role::CLIP) {
            hasClip = true;
        }
    }
    // Before the clip is narrowed, because a Clip cuts only the children, and before the children,
    // because they lie in front.
    WalkGraphics(object, around);
    if (hasClip) {
        // Inside a canvas, ToWorld gives screen pixels already.
        const Matrix toScreen = around.isInWorld ? worldToScreen * object.ToWorld() : object.ToWorld();
        around.clip = Intersection(around.clip, Bounds(toScreen, object.LocalRect()));
        around.isClipped = true;
    }
    const std::size_t index = start.branches;
    // By index, since the list of branches may move when it grows. `own` ends where the first
    // child begins, which is how WalkChildren finds that child in `last`.
    record.branches[index].own = record.End() - start;
    WalkChildren(object, around, before);
    record.branches[index].all = record.End() - start;
}

// A picture of the world begins an item of its own, and what lies below it belongs to that.
void DrawListBuilder::WalkGraphics(const SceneObject& object, Surroundings& around) {
    // `around` comes by reference, so that an item begun here is also the one that the children
    // get.
    for (const auto& component : object.Components()) {
        const Role role = RoleOf(*component);
        if ((role != Role::GRAPHIC && role != Role::WORLD_PICTURE) || !component->IsRunning()) continue;
        auto& graphic = static_cast<Graphic&>(*component);
        if (around.isInWorld) {
            const auto* picture =
                role == Role::WORLD_PICTURE ? static_cast<const SpriteRenderer*>(&graphic) : nullptr;
            // In the world each SpriteRenderer begins an item. Another graphic does so only where
            // there is none above it, and otherwise joins that one.
            if (picture || around.item == Surroundings::none) {
                around.item = static_cast<std::uint32_t>(record.items.size());
                record.items.push_back({picture ? picture->GetLayer() : Layer::TABLE,
                                        picture ? picture->Order() : 0, object.WorldPosition().z});
            }
        }
        // Noted before the test for alpha, so a graphic that is fully transparent still takes the
        // pointer.
        if (graphic.TakesPointer() && around.blocksPointer)
            record.targets.push_back({&graphic, around.item, around.isInWorld, around.clip,
                                      around.isInWorld ? around.clip : Bounds(object.ToWorld(), object.LocalRect())});
        if (around.alpha * graphic.ShownTint().a > 0) Draw(graphic, around);
    }
}

void DrawListBuilder::WalkChildren(const SceneObject& object, const Surroundings& around,
                                   const Extent* before) {
    if (!before) {
        object.VisitChildren([&](const SceneObject& child) { Walk(child, around, nullptr); });
        return;
    }
    // Matches the children with their branches in `last`, both in order. `next` is the first old
    // branch not used up yet, and the stretch from copyFrom to `next` is unchanged but not copied
    // so far.
    const Branch& branch = last.branches[before->branches];
    Extent next = *before + branch.own;
    const Extent end = *before + branch.all;
    Extent copyFrom = next; // unchanged neighbours are copied together, up to `next`
    object.VisitChildren([&](const SceneObject& child) {
        if (!child.IsRunning()) return;
        // Usually it is the next one; after a change among the siblings it is one of the next.
        constexpr int furthest = 16;
        Extent known = next;
        int distance = 0;
        // Compares at most 16 old branches. If B is gone from A, B, C, then C is found one further
        // on and B is passed over. A child that is not found is walked anew and leaves `next`
        // where it was.
        while (known.branches < end.branches && last.branches[known.branches].object != &child &&
               ++distance < furthest)
            known = known + last.branches[known.branches].all;
        const bool isKnown = known.branches < end.branches && last.branches[known.branches].object == &child;
        const Extent after = isKnown ? known + last.branches[known.branches].all : next;
        // Only a branch that begins exactly at `next` may lengthen the stretch; otherwise the
        // siblings passed over would be copied with it.
        if (isKnown && known == next && child.BranchChangedIn() <= lastNumber) {
            next = after;
            return;
        }
        // What was held back comes first, or the child would be recorded before its earlier
        // siblings and be drawn behind them.
        Copy(copyFrom, next, around);
        Walk(child, around, isKnown ? &known : nullptr);
        copyFrom = next = after;
    });
    Copy(copyFrom, next, around);
}

namespace {

// How far a finger is from a small thing that it still means; none when it is too far.
std::optional<float> MissedBy(const Graphic& graphic, Vec2 point) {
    const Rect area = graphic.Object().LocalRect();
    const Vec2 from = point - area.Center();
    const auto beside = [&](float distance, float size) -> std::optional<float> {
        const float missed = std::abs(distance) - size / 2;
        // A thing 20 wide with a least touch size of 44 allows 12 on each side: a finger 17 from
        // the centre misses it by 7 and still counts. A thing larger than its least size allows
        // nothing.
        if (missed > std::max(0.0f, (graphic.LeastTouchSize() - size) / 2)) return {};
        return std::max(missed, 0.0f);
    };
    const auto x = beside(from.x, area.width), y = beside(from.y, area.height);
    return x && y ? std::optional(*x + *y) : std::nullopt;
}

} // namespace

std::vector<Graphic*> DrawListBuilder::Hit(Vec2 screenPoint, bool isTouch) const {
    std::vector<const Target*> under;
    std::vector<std::pair<float, Graphic*>> missed;
    for (const Target& target : record.targets) {
        // The bounds are a quick test for the mouse only; a finger may lie outside them and still
        // mean the thing.
        if (!target.clip.Contains(screenPoint) || (!isTouch && !target.bounds.Contains(screenPoint))) continue;
        // The record is as old as the last picture, and the graphic may have been switched off
        // since.
        if (!target.graphic->IsRunning()) continue;
        const Matrix& toWorld = target.graphic->Object().ToWorld();
        const Matrix toScreen = target.isInWorld ? worldToScreen * toWorld : toWorld;
        const Vec2 point = toScreen.Inverse().Point(screenPoint).XY();
        if (target.graphic->Contains(point)) {
            under.push_back(&target);
        } else if (isTouch && target.graphic->LeastTouchSize() > 0) {
            if (const auto by = MissedBy(*target.graphic, point)) missed.emplace_back(*by, target.graphic);
        }
    }
    std::ranges::stable_sort(under, std::greater(), [&](const Target* target) {
        const Item& item = record.items[target->item];
        // The same key as in SortByItem, but turned round, so the frontmost comes first. Within an
        // item the address of the target decides, and a later place in the record is further in
        // front. If one order changes, the other has to follow.
        return std::tuple(item.layer, item.order, -item.depth, target->item, target);
    });
    std::vector<Graphic*> hit;
    for (const Target* target : under) hit.push_back(target->graphic);
    // Only on the ground that the thing lies on: whatever else is there has been meant itself.
    std::erase_if(missed, [&](const auto& each) {
        // A near miss counts only if nothing was hit, or if the front hit has no least touch size
        // and the missed thing is inside its object.
        return !hit.empty() && (hit.front()->LeastTouchSize() > 0 || !each.second->Object().IsInside(hit.front()->Object()));
    });
    // Of several near misses only the closest is taken. It goes to the front, with the ground it
    // lies on behind it.
    if (!missed.empty()) hit.insert(hit.begin(), std::ranges::min_element(missed, {}, &std::pair<float, Graphic*>::first)->second);
    return hit;
}

// --- Vertices

void DrawListBuilder::Draw(Graphic& graphic, const Surroundings& around) {
    const Matrix& toWorld = graphic.Object().ToWorld();
    Matrix m = around.isInWorld ? worldToScreen * toWorld : toWorld;
    const float pixelsPerUnit = std::max(m.axisX.XY().Length(), m.axisY.XY().Length());
    if (pixelsPerUnit == 0) return;
    const Mesh* mesh = nullptr;
    // When making the mesh fails, only this graphic is left out of the picture.
    if (!Guarded(graphic.Object().Name(), [&] { mesh = &graphic.GetMesh(pixelsPerUnit); })) return;
    // Only for graphics that are not turned, and only the place is rounded, so the size stays: a
    // place of 10.4 becomes 10.
    if (graphic.IsPixelExact() && m.axisX.y == 0 && m.axisY.x == 0)
        m.place = {std::round(m.place.x), std::round(m.place.y)};

    const Rect clip = around.clip, bounds = Bounds(m, mesh->Bounds());
    if (!Touches(bounds, clip)) return;
    // Only a Clip makes cutting necessary. What sticks out over the edge of the screen alone keeps
    // its whole quads.
    const bool isCut = around.isClipped && !Covers(clip, bounds);

    Color tint = graphic.ShownTint();
    tint.a *= around.alpha;
    // The red of -1 matches no normal colour, so the first vertex works out the bytes. They stay
    // in `corner` and are reused as long as the colour stays the same.
    Color color{-1, 0, 0, 0};
    ScreenVertex corner{};
    for (const Mesh::Part& part : mesh->Parts()) {
        const std::size_t first = record.vertices.size();
        const Vec2 toUv{1.0f / part.page->pixels.width, 1.0f / part.page->pixels.height};
        for (std::uint32_t i = 0; i < part.vertexCount; i += 4) {
            ScreenVertex corners[4];
            for (int k = 0; k < 4; ++k) {
                const Vertex& vertex = mesh->Vertices()[part.firstVertex + i + k];
                if (color != vertex.color) {
                    color = vertex.color;
                    const Color c = color * tint;
                    // Premultiplied: full red at an alpha of 0.5 gives 128 for red and 128 for
                    // alpha.
                    corner.r = ToByte(c.r * c.a), corner.g = ToByte(c.g * c.a), corner.b = ToByte(c.b * c.a);
                    corner.a = ToByte(c.a);
                }
                const Vec2 p = vertex.position;
                const float x = m.axisX.x * p.x + m.axisY.x * p.y + m.place.x;
                const float y = m.axisX.y * p.x + m.axisY.y * p.y + m.place.y;
                // The scene counts y from the bottom and the vertices count from the top: at a
                // height of 1080, 100 becomes 980.
                corner.x = x, corner.y = list.size.y - y;
                corner.u = vertex.uv.x * toUv.x, corner.v = vertex.uv.y * toUv.y;
                corners[k] = corner;
            }
            if (isCut)
                AddClipped(corners, clip);
            else
                record.vertices.insert(record.vertices.end(), corners, corners + 4);
        }
        // A part that was cut away completely makes no run. `drawn` notes only runs made here, not
        // copied ones, and Finish relies on that. CellsOf reads to the end of the vertices, so it
        // has to come before the next part.
        if (const auto count = record.vertices.size() - first) {
            drawn.emplace_back(record.runs.size(), first);
            record.runs.push_back(
                {part.page.get(), around.item, static_cast<std::uint32_t>(count), CellsOf(first)});
        }
    }
}

// What remains of a quad inside the rectangle: cutting it here needs no draw calls of their own.
void DrawListBuilder::AddClipped(const ScreenVertex (&corners)[4], Rect clip) {
    const auto [left, right] = std::minmax({corners[0].x, corners[1].x, corners[2].x, corners[3].x});
    const auto [low, high] = std::minmax({corners[0].y, corners[1].y, corners[2].y, corners[3].y});
    // Turned back to y from the bottom, as the clip has it.
    const Rect area{left, list.size.y - high, right - left, high - low};
    if (!Touches(area, clip)) return;
    if (Covers(clip, area)) {
        record.vertices.insert(record.vertices.end(), corners, corners + 4);
        return;
    }
    std::vector<ScreenVertex> polygon(corners, corners + 4), cut;
    // Keeps the side of one edge where the distance is not negative. Where a side of the polygon
    // crosses the edge, a corner is added: distances of 3 and -1 put it at 3 / 4 of the way.
    const auto keep = [&](auto distance) { // from an edge, positive inside
        cut.clear();
        for (std::size_t i = 0; i < polygon.size(); ++i) {
            const ScreenVertex &a = polygon[i], &b = polygon[(i + 1) % polygon.size()];
            const float da = distance(a), db = distance(b);
            if (da >= 0) cut.push_back(a);
            if ((da < 0) != (db < 0)) cut.push_back(Between(a, b, da / (da - db)));
        }
        std::swap(polygon, cut);
    };
    const float top = list.size.y - clip.Top(), bottom = list.size.y - clip.y;
    keep([&](const ScreenVertex& v) { return v.x - clip.x; });
    keep([&](const ScreenVertex& v) { return clip.Right() - v.x; });
    keep([&](const ScreenVertex& v) { return v.y - top; });
    keep([&](const ScreenVertex& v) { return bottom - v.y; });
    // A fan of quads around corner 0: six corners give 0 1 2 3 and 0 3 4 5. With an odd number the
    // last corner is doubled, and its second triangle is empty. Fewer than three corners give
    // nothing.
    for (std::size_t i = 2; i < polygon.size(); i += 2) {
        const ScreenVertex& fourth = polygon[std::min(i + 1, polygon.size() - 1)];
        record.vertices.insert(record.vertices.end(), {polygon[0], polygon[i - 1], polygon[i], fourth});
    }
}

// --- The order

DrawListBuilder::Cells DrawListBuilder::CellsOf(std::size_t firstVertex) const {
    float left = 1e9f, right = -1e9f, top = 1e9f, bottom = -1e9f;
    for (std::size_t i = firstVertex; i < record.vertices.size(); ++i) {
        const ScreenVertex& vertex = record.vertices[i];
        left = std::min(left, vertex.x), right = std::max(right, vertex.x);
        top = std::min(top, vertex.y), bottom = std::max(bottom, vertex.y);
    }
    constexpr int side = 16;
    const auto cell = [](float place, float size) {
        // The limit of 0.999 keeps the right and lower edge in cell 15, and whatever lies outside
        // the screen counts to the cells at its border.
        return static_cast<int>(std::clamp(place / size, 0.0f, 0.999f) * side);
    };
    const int firstColumn = cell(left, list.size.x), lastColumn = cell(right, list.size.x);
    // One bit for each column: columns 2 to 4 give 31 without the lowest 3, which is 28.
    const std::uint64_t row = ((2ull << lastColumn) - 1) & ~((1ull << firstColumn) - 1);
    Cells cells{};
    // Four rows of 16 bits fit into a number: row 5 goes into number 1, moved by 16 bits. Things
    // that share a cell without touching cost at most another call, never a wrong order.
    for (int y = cell(top, list.size.y), end = cell(bottom, list.size.y); y <= end; ++y)
        cells[y / 4] |= row << (y % 4 * side);
    return cells;
}

// Mostly the items lie in order already.
void DrawListBuilder::SortByItem() {
    const auto key = [&](std::uint32_t index) {
        const Item& item = record.items[index];
        // Depth is negated so that what has the larger z is drawn first and lies behind.
        return std::tuple(item.layer, item.order, -item.depth);
    };
    std::vector<std::uint32_t> order(record.items.size());
    std::iota(order.begin(), order.end(), 0);
    if (!std::ranges::is_sorted(order, {}, key)) {
        std::ranges::stable_sort(order, {}, key);
        std::vector<std::uint32_t> rank(order.size());
        // Turns the order into ranks: the order 2, 0, 1 gives item 2 the rank 0, item 0 the rank 1
        // and item 1 the rank 2.
        for (std::uint32_t i = 0; i < order.size(); ++i) rank[order[i]] = i;
        for (Place& place : places) place.order = rank[place.order];
    }
    // Needed even when the items are in order: graphics after a nested canvas belong to the outer
    // item again, which has the lower number. The stable sort keeps the order of the walk within
    // an item.
    if (!std::ranges::is_sorted(places, {}, &Place::order))
        std::ranges::stable_sort(places, {}, &Place::order);
}

// One call draws one page. What touches nothing that was drawn since joins an earlier call.
void DrawListBuilder::SortByPage() {
    struct Open {
        TexturePage* page;
        std::uint32_t vertexCount;
        Cells cells;
    };
    constexpr std::size_t furthest = 8;
    std::vector<Open> calls;
    for (Place& place : places) {
        const Run& run = record.runs[place.run];
        std::size_t found = calls.size();
        for (std::size_t i = calls.size(); i-- > 0 && i + furthest >= calls.size();) {
            // Asked before touching, because a run may join a call that it overlaps: it is added
            // at the end and still drawn later.
            if (calls[i].page == run.page) {
                found = i;
                break;
            }
            bool touches = false;
            for (int k = 0; k < 4; ++k) touches |= (calls[i].cells[k] & run.cells[k]) != 0;
            // Going further back would draw the run behind something it covers. For pages A, B, A,
            // the third joins the first only if it shares no cell with B.
            if (touches) break;
        }
        if (found == calls.size()) calls.push_back({run.page, 0, {}});
        for (int k = 0; k < 4; ++k) calls[found].cells[k] |= run.cells[k];
        calls[found].vertexCount += run.vertexCount;
        // From here on the order is the number of the call. The sort below brings the runs of a
        // call together, which the running firstVertex of the calls relies on.
        place.order = static_cast<std::uint32_t>(found);
    }
    if (!std::ranges::is_sorted(places, {}, &Place::order))
        std::ranges::stable_sort(places, {}, &Place::order);

    std::vector<DrawList::Call> made;
    std::uint32_t firstVertex = 0;
    for (const Open& call : calls) {
        made.push_back({call.page->shared_from_this(), firstVertex, call.vertexCount});
        firstVertex += call.vertexCount;
    }
    std::swap(list.calls, made); // the old pages live until here
}

void DrawListBuilder::Sort() {
    places.clear();
    sortedAt.clear();
    std::uint32_t firstVertex = 0;
    for (const Run& run : record.runs) {
        places.push_back({run.item, static_cast<std::uint32_t>(places.size()), firstVertex});
        firstVertex += run.vertexCount;
    }
    SortByItem();
    SortByPage();
    // The runs are still in the order of the walk, so the recorded vertices can be used as they
    // lie. An empty sortedAt tells Finish so.
    if (std::ranges::is_sorted(places, {}, &Place::run)) return;
    sorted.clear();
    sortedAt.resize(places.size());
    for (const Place& place : places) {
        sortedAt[place.run] = static_cast<std::uint32_t>(sorted.size());
        const auto from = record.vertices.begin() + place.firstVertex;
        sorted.insert(sorted.end(), from, from + record.runs[place.run].vertexCount);
    }
}

void DrawListBuilder::Finish() {
    // Mostly something only looks different, and all lies where it was: then what was drawn anew takes its place.
    if (record.runs != last.runs || record.items != last.items) {
        // Runs also compare their cells, so something that moves within the same cells does not
        // lead here, and the calls of the last picture stay in use.
        Sort();
    } else if (!sortedAt.empty()) {
        // Copied branches need nothing here: their vertices are still in `sorted` from the picture
        // before.
        for (const auto& [run, firstVertex] : drawn)
            std::copy_n(record.vertices.begin() + firstVertex, record.runs[run].vertexCount, sorted.begin() + sortedAt[run]);
    }
    // Only a view into the builder's own vectors, so it must not be used after the next build has
    // begun.
    list.vertices = sortedAt.empty() ? record.vertices : sorted;
    ++list.version;
}

} // namespace pino
