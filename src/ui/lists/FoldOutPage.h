#pragma once
#include <functional>
#include <limits>
#include <set>
#include <vector>

#include "runtime/layout/RecyclingList.h"
#include "ui/lists/DataItem.h"
#include "wiring/BaseView.h"

namespace pino {

class Toggle;

// The base of lists in sections that can be folded away, with one or two items in a row. Whoever derives from it names
// the sections by an enumeration, fills them by SetFoldOut and binds its own mediator. Below the page it looks for a
// `list`, and for two objects that need not exist: "Container_Loading" is there until the first section is filled, and
// "Text_No_Data" while no section has an item.
class FoldOutPage : public BaseView, public IListSource {
public:
    struct Section {
        std::vector<DataItemPtr> items = {};
        std::string term = {}; // the headline
        TemplateId itemTemplate = TemplateId::NONE;
        TemplateId header = TemplateId::NONE;     // extra cells before and behind the items
        TemplateId footer = TemplateId::NONE;
        TemplateId foldoutTemplate = TemplateId::FRIEND_FOLDOUT;
        bool addPlaceHolders = false;             // up to `minSlots` items
        std::string emptyTerm = "lang/generic/nothing_yet"; // says so instead, while there are no others

        bool IsEmpty() const;
    };

    int minSlots = 1;
    bool useFoldouts = true; // sections have headlines
    bool keepsPosition = false; // a change of the sections leaves the list where it is, instead of at its start
    TemplateId placeholderTemplate = TemplateId::FRIENDS_BROWSER_PLACEHOLDER_ITEM;

    // The order of the sections; those that are not named come first.
    template <class E>
    void Init(std::initializer_list<E> sectionOrder) {
        for (const E id : sectionOrder) idSorting.push_back(static_cast<int>(id));
        Connect();
    }
    // Replaces the section. What the player has folded away stays so.
    template <class E>
    void SetFoldOut(E id, Section section) {
        StoreSection(static_cast<int>(id), std::move(section));
    }
    template <class E>
    void RemoveFoldOut(E id) {
        if (std::erase_if(sections, [&](const Stored& stored) { return stored.first == static_cast<int>(id); })) Rebuild();
    }
    void Clear(); // until there are new sections, which are unfolded
    void Rebuild(); // makes all cells anew from the sections

    int CellCount() override { return int(data.size()); }
    float CellSize(int index) override;
    std::string CellTemplate(int index) override;
    void FillCell(SceneObject& cell, int index) override;

protected:
    static constexpr int noSection = std::numeric_limits<int>::min();
    enum class CellType { FOLDOUT, ROW, CUSTOM };
    struct Cell {
        CellType type;
        int section;
        TemplateId cellTemplate; // of the headline, the extra cell, or one item of the row
        std::vector<DataItemPtr> items = {};
        static bool AreSame(const Cell& a, const Cell& b);
    };
    // A cell that belongs to no section. With an item, its template has an IDataItemView.
    static Cell Custom(TemplateId cellTemplate, DataItemPtr item = nullptr);

    virtual int Columns() const; // items in a row
    // What the list shows from the top. To add cells of your own:
    //     std::vector<Cell> cells = FoldOutPage::Cells();
    //     cells.insert(cells.begin(), Custom(TemplateId::CLAN_MEMBER_SLOTS));
    virtual std::vector<Cell> Cells() const;
    int SectionAt(int index) const { return data[std::size_t(index)].section; } // of a cell
    RecyclingList& List() { return *scroller; }

private:
    using Stored = std::pair<int, Section>;

    void Connect();
    void StoreSection(int id, Section section);
    void OnResized();
    void ShowState();
    const Section& SectionOf(int id) const;
    std::vector<Cell> RowsOf(const Stored& stored) const;
    void Fold(int id, bool isFolded);

    RecyclingList* scroller = nullptr;
    std::vector<int> idSorting;
    std::vector<Stored> sections; // in order
    std::set<int> folded;
    std::vector<Cell> data;
    int columns = 1; // of these cells
    TemplateHeights heights;
};

// The headline of a section: its toggle tells `callback` when the player folds it.
class FoldoutItem : public Component {
public:
    void SetCallback(std::function<void(bool)> newCallback) { callback = std::move(newCallback); }
    void SetOn(bool on); // tells nobody
    void OnInstantiate() override;

private:
    Toggle* toggle = nullptr;
    std::function<void(bool)> callback;
};

// A row of items side by side.
class FoldoutItemRow : public Component {
public:
    void SetData(const std::vector<DataItemPtr>& items, TemplateId itemTemplate, TemplateId placeholder);

private:
    struct Shown {
        Ref<SceneObject> object;
        TemplateId madeFrom;
    };
    std::vector<Shown> friendViews;
};

} // namespace pino
