#include "runtime/layout/RecyclingList.h"

#include "base/Log.h"
#include "runtime/World.h"
#include "runtime/input/Input.h"
#include "runtime/layout/LayoutSystem.h"
#include "runtime/templates/Templates.h"
#include "runtime/text/Localisation.h"

namespace pino {

ScrollArea& RecyclingList::Area() {
    if (area) return *area;
    area = &Object().Require<ScrollArea>();
    area->onScrolled.AddListener(this, &RecyclingList::Update);
    area->onResized.AddListener(this, &RecyclingList::OnResized);
    area->onBeginDrag.AddListener(this, [this] { glide.Cancel(); });
    GetWorld().System<Localisation>().onLanguageChanged.AddListener(this, &RecyclingList::RefreshCells); // numbers and dates
    return *area;
}

SceneObject& RecyclingList::Content() {
    if (!Area().Content()) {
        SceneObject& content = Object().AddChild("Content");
        content.SetRectangle(RectSettings::Stretched());
        area->SetContent(content);
    }
    return *area->Content();
}

float RecyclingList::ViewLength() {
    const Vec2 size = Area().ViewSize();
    return IsVertical() ? size.y : size.x;
}

// --- What there is

void RecyclingList::Measure() {
    const int count = HasSource() ? source->CellCount() : 0;
    const Border& pad = padding;
    double at = IsVertical() ? pad.top : pad.left; // the sum of many small numbers
    starts.clear();
    starts.reserve(count + 1);
    for (int i = 0; i < count; ++i) {
        starts.push_back(static_cast<float>(at));
        at += source->CellSize(i) + spacing;
    }
    starts.push_back(static_cast<float>(at));
    const float length = starts.back() - (count ? spacing : 0) + (IsVertical() ? pad.bottom : pad.right);

    RectSettings settings = Content().Rectangle();
    if (IsVertical())
        settings = {{0, 1}, {1, 1}, {0.5f, 1}, {0, settings.anchoredPosition.y}, {0, length}};
    else
        settings = {{0, 0}, {0, 1}, {0, 0.5f}, {settings.anchoredPosition.x, 0}, {length, 0}};
    Content().SetRectangle(settings);
}

void RecyclingList::Reload(float position) {
    glide.Cancel();
    GetWorld().System<LayoutSystem>().LayOutNow(Object()); // cells are measured by the room they have
    RecycleOutside(0, -1);
    Measure();
    positionOnceSized = ViewLength() > 0 ? -1 : position;
    Area().SetVelocity({});
    SetPosition(position * Range());
    Update();
}

// The row in sight that stays where it is: one that has moved as most of them did. Another may have changed its place.
RecyclingList::Kept RecyclingList::FindKept(const PlaceOf& placeOf) {
    const int first = CellAt(Position());
    if (!placeOf || Position() <= 0 || IsGliding()) return {first, first};
    std::vector<Kept> rows;
    for (const Item& item : cells)
        if (const int now = placeOf(item.index); now >= 0) rows.push_back({item.index, now});
    if (rows.empty()) return {first, first};
    std::ranges::sort(rows, {}, &Kept::Moved);
    return rows[rows.size() / 2];
}

void RecyclingList::ReloadInPlace(const PlaceOf& placeOf) {
    Area().SetScrolled(Area().Scrolled()); // pulled beyond its end it springs back, which is no place to keep
    const auto sizeOf = [this](int index) { return std::max(starts[index + 1] - starts[index], 1.f); };
    const Vec2 scrolled = Area().Scrolled();
    const Kept kept = FindKept(placeOf);
    const float passed = kept.former < 0 ? 0 : Position() - starts[kept.former]; // below 0: it begins further down
    const float part = kept.former < 0 ? 0 : passed / sizeOf(kept.former);
    const Vec2 velocity = Area().Velocity();
    const bool wasUpdating = std::exchange(isUpdating, true); // no row comes before the list is where it belongs
    Reload(positionOnceSized < 0 ? 0 : positionOnceSized);
    if (kept.former >= 0 && starts.size() > 1) {
        const int now = std::min(kept.now, static_cast<int>(starts.size()) - 2);
        SetPosition(starts[now] + (passed < 0 ? passed : part * sizeOf(now))); // a long text is lower in a wider list
        Area().SetVelocity(velocity); // whoever looks through it goes on
        Area().GoOnFrom(scrolled);
    }
    isUpdating = wasUpdating;
    Update();
}

void RecyclingList::Resize(const PlaceOf& placeOf) {
    const Vec2 scrolled = Area().Scrolled();
    const float former = Position();
    const int moved = FindKept(placeOf).Moved();
    const bool wasUpdating = std::exchange(isUpdating, true); // no row comes or goes before all are where they belong
    Measure();
    if (moved != 0 && starts.size() > 1) {
        for (Item& item : cells) {
            item.index += moved;
            Place(item);
        }
        SetPosition(former + static_cast<float>(moved) * (starts[1] - starts[0]));
        Area().GoOnFrom(scrolled);
    }
    isUpdating = wasUpdating;
    RecycleOutside(0, static_cast<int>(starts.size()) - 2);
    RefreshCells();
    Update();
}

void RecyclingList::RefreshCells() {
    for (const Item& item : std::vector<Item>(cells))
        if (item.object && IsThere(item.index)) source->FillCell(*item.object, item.index);
}

// --- Where it stands

float RecyclingList::Position() {
    const Vec2 scrolled = Area().Scrolled();
    return IsVertical() ? scrolled.y : scrolled.x;
}

void RecyclingList::SetPosition(float units) {
    Area().SetScrolled(IsVertical() ? Vec2{0, units} : Vec2{units, 0});
}

float RecyclingList::Range() {
    const Vec2 range = Area().Range();
    return IsVertical() ? range.y : range.x;
}

int RecyclingList::CellAt(float position) const {
    const int count = static_cast<int>(starts.size()) - 1;
    if (count <= 0) return -1;
    const auto after = std::upper_bound(starts.begin(), starts.end(), position);
    return std::clamp(static_cast<int>(after - starts.begin()) - 1, 0, count - 1);
}

float RecyclingList::Aim(int index, const ListAim& aim) {
    const int count = static_cast<int>(starts.size()) - 1;
    if (count <= 0) return 0;
    index = std::clamp(index, 0, count - 1);
    if (index == 0 && aim.ofView == 0 && aim.ofCell == 0) return 0; // with the room above the first cell
    float start = starts[index], end = starts[index + 1] - spacing;
    if (aim.withSpacing && index > 0) start -= spacing;
    if (aim.withSpacing && index < count - 1) end += spacing;
    return std::clamp(start + (end - start) * aim.ofCell - ViewLength() * aim.ofView, 0.0f, Range());
}

void RecyclingList::JumpTo(int index, ListAim aim) {
    glide.Cancel();
    Area().SetVelocity({});
    SetPosition(Aim(index, aim));
}

Tween RecyclingList::GlideTo(int index, double seconds, ListAim aim) {
    glide.Cancel();
    Area().SetVelocity({});
    glide = Tweens(Object()).Value(Position(), Aim(index, aim), seconds, this, &RecyclingList::SetPosition);
    return glide;
}

// --- What is in sight

void RecyclingList::OnShown() {
    if (!HasSource()) Measure(); // there is nothing to scroll to yet
    if (isOutdated) Update();
}

void RecyclingList::OnResized() {
    if (positionOnceSized >= 0 && ViewLength() > 0)
        SetPosition(std::exchange(positionOnceSized, -1) * Range());
    Update();
}

void RecyclingList::Update() {
    isOutdated = true;
    if (!IsRunning()) return; // nobody sees it: its rows come with it
    if (isUpdating) return;   // a cell that is being filled has moved the list
    isUpdating = true;
    while (std::exchange(isOutdated, false)) UpdateOnce();
    isUpdating = false;
}

void RecyclingList::UpdateOnce() {
    const float top = Position(), bottom = top + ViewLength();
    int first = CellAt(top), last = -1;
    if (first >= 0 && bottom > top) {
        if (starts[first + 1] - spacing <= top) ++first; // it lies in the gap behind the cell
        const auto end = std::lower_bound(starts.begin(), starts.end() - 1, bottom);
        last = static_cast<int>(end - starts.begin()) - 1;
    }
    RecycleOutside(first, last);
    for (int index = std::max(first, 0); index <= last && !isOutdated; ++index)
        if (std::ranges::find(cells, index, &Item::index) == cells.end())
            Guarded("list cell", [&] { Show(index); });
}

// The source may have become shorter, and tell the list only later in the frame.
bool RecyclingList::IsThere(int index) const { return HasSource() && index < source->CellCount(); }

void RecyclingList::Show(int index) {
    if (!IsThere(index)) return;
    Item item{index, {}, source->CellTemplate(index)};
    auto& spare = spares[item.cellTemplate];
    while (!item.object && !spare.empty()) {
        item.object = spare.back();
        spare.pop_back();
    }
    if (item.object)
        item.object->SetActive(true);
    else if (makeCell)
        item.object = makeCell(item.cellTemplate, Content());
    else
        item.object = GetWorld().System<Templates>().Instantiate(item.cellTemplate, &Content());

    const auto place =
        std::find_if(cells.begin(), cells.end(), [&](const Item& i) { return i.index > index; });
    cells.insert(place, item);
    if (!item.object) return; // it couldn't be made: its place stays empty
    Place(item);
    source->FillCell(*item.object, index);
    // Unless filling it has made the list go elsewhere.
    const auto shown = std::ranges::find(cells, index, &Item::index);
    if (shown == cells.end() || !shown->object) return;
    shown->wasTold = true;
    onCellShown.Dispatch(*item.object, index);
}

void RecyclingList::Place(const Item& item) {
    if (!item.object || item.index < 0 || item.index + 1 >= static_cast<int>(starts.size())) return;
    const float start = starts[item.index], size = starts[item.index + 1] - spacing - start;
    RectSettings settings;
    if (IsVertical()) {
        settings = {{0, 1}, {1, 1}, {0.5f, 1}, {}, {}};
        settings.SetOffsets({padding.left, -start - size}, {-padding.right, -start});
    } else {
        settings = {{0, 0}, {0, 1}, {0, 0.5f}, {}, {}};
        settings.SetOffsets({start, padding.bottom}, {start + size, -padding.top});
    }
    item.object->SetRectangle(settings);
}

void RecyclingList::Recycle(const Item& item) {
    if (!item.object) return;
    if (item.wasTold) onCellHidden.Dispatch(*item.object, item.index);
    if (!item.object) return;
    GetWorld().System<Input>().DropClick(*item.object); // by its release the cell may show somebody else
    if (reusesCells) {
        item.object->SetActive(false);
        spares[item.cellTemplate].push_back(item.object);
    } else {
        item.object->Destroy();
    }
}

void RecyclingList::RecycleOutside(int first, int last) {
    std::vector<Item> leaving;
    std::erase_if(cells, [&](const Item& item) {
        const bool leaves = item.index < first || item.index > last;
        if (leaves) leaving.push_back(item);
        return leaves;
    });
    // The last one first: made anew, each cell takes its own object again, with whatever lights up or loads there.
    for (const Item& item : std::views::reverse(leaving)) Recycle(item);
}

bool RecyclingList::ShowsAllOf(int index) {
    constexpr float unseen = 0.5f;
    const float start = Position(), end = start + ViewLength();
    return Cell(index) && starts[index] > start - unseen && starts[index + 1] - spacing < end + unseen;
}

SceneObject* RecyclingList::Cell(int index) const {
    for (const Item& item : cells)
        if (item.index == index) return item.object.Get();
    return nullptr;
}

} // namespace pino
