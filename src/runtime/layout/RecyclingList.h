#pragma once
#include <algorithm>
#include <functional>
#include <map>
#include <string>
#include <vector>

#include "base/Signal.h"
#include "runtime/layout/ScrollArea.h"
#include "runtime/motion/Tweens.h"

namespace pino {

// Who knows the rows of a list. All cells are counted and measured when the list is reloaded; afterwards only
// those in sight are asked for.
class IListSource {
public:
    virtual int CellCount() = 0;
    virtual float CellSize(int index) = 0; // height, or width in a horizontal list
    virtual std::string CellTemplate(int index) = 0;
    // `cell` may have shown another row of the same template before.
    virtual void FillCell(SceneObject& cell, int index) = 0;

protected:
    ~IListSource() = default;
};

// Where a cell goes: the point `ofCell` of it comes to the point `ofView` of the view, each 0 (start) to 1 (end).
struct ListAim {
    float ofView = 0, ofCell = 0;
    bool withSpacing = false; // the cell counts with the gaps around it
};

// A long list that makes objects only for the rows in sight and uses them again. It stands beside a
// ScrollArea, whose direction it takes.
class RecyclingList : public Component {
public:
    // The source is a component, or tracked otherwise.
    template <class T>
    void SetSource(T& newSource) {
        source = &newSource;
        sourceLife = newSource.Life();
    }
    // Makes a cell from its template; the scene's templates unless set.
    using MakeCell = std::function<SceneObject*(const std::string& cellTemplate, SceneObject& parent)>;
    void SetMakeCell(MakeCell make) { makeCell = std::move(make); }
    void SetSpacing(float units) { spacing = units; } // spacing and padding count from the next reload
    void SetPadding(const Border& units) { padding = units; }
    // Off: cells that leave are destroyed, and every one that comes is new.
    void SetReusesCells(bool reuses) { reusesCells = reuses; }

    // Asks the source for everything again and goes to `position`: 0 is the start, 1 the end.
    void Reload(float position = 0);
    // Knows where a former row stands now; -1: nowhere. With it those in sight stay there when others come or go before them.
    using PlaceOf = std::function<int(int former)>;
    void ReloadInPlace(const PlaceOf& placeOf = {}); // the first row in sight stays where it is
    // The same for rows of any kind that the source has replaced.
    template <class Rows>
    void Renew(const Rows& former, const Rows& rows, auto areSame) {
        if (std::ranges::equal(former, rows, areSame)) return RefreshCells();
        ReloadInPlace([&](int index) {
            const auto isIt = [&](const auto& row) { return areSame(row, former[std::size_t(index)]); };
            const auto place = std::ranges::find_if(rows, isIt);
            const bool isKnown = place != rows.end() && std::none_of(place + 1, rows.end(), isIt); // empty ones are all alike
            return isKnown ? int(place - rows.begin()) : -1;
        });
    }
    // There are more or fewer rows, all made from the same template and of the same size: those in sight are filled
    // again, without moving and without leaving the pointer that is on them.
    void Resize(const PlaceOf& placeOf = {});
    // ... and found again by what they show: `itemOf` reads it from a row.
    template <class Items>
    void Resize(const Items& items, auto itemOf) {
        Resize([&](int former) {
            const SceneObject* row = Cell(former);
            const auto found = row ? std::ranges::find(items, itemOf(*row)) : items.end();
            return found == items.end() ? -1 : int(found - items.begin());
        });
    }
    void RefreshCells(); // fills those in sight again

    void JumpTo(int index, ListAim aim = {});
    // list.GlideTo(7, 0.2).With(Ease::OUT_QUART).Then(this, &View::OnArrived)
    Tween GlideTo(int index, double seconds, ListAim aim = {});
    bool IsGliding() const { return glide.IsRunning(); }

    // In units from the start.
    float Position();
    void SetPosition(float units);
    float Range();                    // the last position
    int CellAt(float position) const; // -1 in an empty list
    float StartOf(int index) const { return starts[index]; }
    int FirstVisible() const { return cells.empty() ? -1 : cells.front().index; }
    int LastVisible() const { return cells.empty() ? -1 : cells.back().index; }
    SceneObject* Cell(int index) const; // none when it is out of sight
    bool ShowsAllOf(int index);         // not only a part of the cell
    ScrollArea& Area();

    Signal<SceneObject&, int> onCellShown, onCellHidden;

    void OnShown() override;

private:
    struct Item {
        int index;
        Ref<SceneObject> object;
        std::string cellTemplate;
        bool wasTold = false; // onCellShown was raised
    };
    bool HasSource() const { return source && !sourceLife.expired(); }
    bool IsVertical() { return Area().IsVertical(); }
    SceneObject& Content();
    float ViewLength();
    void OnResized();
    float Aim(int index, const ListAim& aim);
    struct Kept {
        int former, now; // -1: there was none
        int Moved() const { return now - former; }
    };
    Kept FindKept(const PlaceOf& placeOf);
    void Measure();
    void Update();
    void UpdateOnce();
    bool IsThere(int index) const;
    void Show(int index);
    void Place(const Item& item);
    void Recycle(const Item& item);
    void RecycleOutside(int first, int last);

    IListSource* source = nullptr;
    std::weak_ptr<const void> sourceLife;
    MakeCell makeCell;
    float spacing = 0;
    Border padding;
    bool reusesCells = true, isUpdating = false, isOutdated = false;
    float positionOnceSized = -1; // where to go when the view gets its size

    std::vector<float> starts; // of each cell, and what would be the next one's
    std::vector<Item> cells;   // in sight, in order
    std::map<std::string, std::vector<Ref<SceneObject>>> spares;
    Ref<ScrollArea> area;
    Tween glide;
};

} // namespace pino
