#pragma once
#include <functional>
#include <vector>

#include "runtime/layout/RecyclingList.h"
#include "ui/lists/DataItem.h"
#include "wiring/BaseView.h"

namespace pino {

class Toggle;

// A list in sections that can be folded away, with one or two items in a row. Whoever derives from it names its
// sections by an enumeration, fills them by SetFoldOut and binds its own mediator.
class FoldOutPage : public BaseView, public IListSource {
public:
    struct Section {
        std::vector<DataItemPtr> items;
        std::string term;                         // the headline
        TemplateId itemTemplate = TemplateId::NONE;
        TemplateId header = TemplateId::NONE;     // extra cells before and behind the items
        TemplateId footer = TemplateId::NONE;
        TemplateId foldoutTemplate = TemplateId::FRIEND_FOLDOUT;
        bool addPlaceHolders = false;             // up to `minSlots` items
    };

    int minSlots = 1;
    bool useFoldouts = true; // sections have headlines
    TemplateId placeholderTemplate = TemplateId::FRIENDS_BROWSER_PLACEHOLDER_ITEM;

    // The order of the sections; those that are not named come first.
    template <class E>
    void Init(std::initializer_list<E> sectionOrder) {
        for (const E id : sectionOrder) idSorting.push_back(static_cast<int>(id));
        Connect();
    }
    // Replaces the section, and unfolds all.
    template <class E>
    void SetFoldOut(E id, Section section) {
        StoreSection(static_cast<int>(id), std::move(section));
    }
    void Rebuild();
    int Columns() const;

    int CellCount() override { return int(data.size()); }
    float CellSize(int index) override;
    std::string CellTemplate(int index) override;
    void FillCell(SceneObject& cell, int index) override;

private:
    enum class CellType { FOLDOUT, ROW, CUSTOM };
    struct Cell {
        CellType type;
        int section;
        TemplateId cellTemplate; // of the headline, the extra cell, or one item of the row
        std::vector<DataItemPtr> items = {};
        bool isUnfolded = true;
    };
    using Stored = std::pair<int, Section>;

    void Connect();
    void StoreSection(int id, Section section);
    const Section& SectionOf(int id) const;
    std::vector<Cell> RowsOf(const Stored& stored) const;
    void OnSetVisible(bool isVisible, int id);

    RecyclingList* scroller = nullptr;
    std::vector<int> idSorting;
    std::vector<Stored> sections; // in order
    std::vector<Cell> data;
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
