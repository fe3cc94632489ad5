/*
 * Flattens sections of items into one vector of cells, which a recycling list then asks for by
 * index. Connect has to come first, as it finds that list. Storing a section, folding one and
 * turning the screen each build the vector anew through Cells and then tell the list, because
 * CellSize, CellTemplate and FillCell read from it. Cells refer to their section by id, and the
 * folded ids are kept apart from the sections, so a section that is stored again stays folded.
 */
#include "ui/lists/FoldOutPage.h"

#include "core/assets/Library.h"
#include "runtime/input/Toggle.h"
#include "runtime/layout/Screen.h"
#include "ui/Labels.h"
#include "ui/lists/Waiting.h"

namespace pino {

// --- Sections

void FoldOutPage::Connect() {
    scroller = Object().GetInChildren<RecyclingList>();
    scroller->SetSource(*this);
    scroller->Reload();
    if (SceneObject* noData = Object().FindDeepChild("Text_No_Data")) noData->SetActive(false);
    scroller->Area().onResized.AddListener(this, &FoldOutPage::OnResized);
}

int FoldOutPage::Columns() const {
    const auto& screen = GetWorld().System<Screen>();
    return screen.IsMobile() && screen.IsPortrait() ? 1 : 2;
}

bool FoldOutPage::Section::IsEmpty() const {
    // Also true for a section with no items at all.
    return std::ranges::all_of(items, [](const DataItemPtr& item) { return item->IsPlaceholder(); });
}

void FoldOutPage::StoreSection(int id, Section section) {
    while (section.addPlaceHolders && int(section.items.size()) < minSlots) section.items.push_back(PlaceholderItem());
    // An id is stored once at most: the newer section replaces the older one.
    std::erase_if(sections, [&](const Stored& stored) { return stored.first == id; });
    sections.emplace_back(id, std::move(section));
    const auto place = [this](const Stored& stored) {
        const auto found = std::ranges::find(idSorting, stored.first);
        // Ids that idSorting does not name get -1 and so stand before the others, in the order in
        // which they were stored.
        return found == idSorting.end() ? -1 : int(found - idSorting.begin());
    };
    std::ranges::stable_sort(sections, {}, place);
    Rebuild();
}

const FoldOutPage::Section& FoldOutPage::SectionOf(int id) const {
    // Only for an id that is stored; nothing is checked here. The cells take theirs from the
    // sections.
    return std::ranges::find(sections, id, &Stored::first)->second;
}

void FoldOutPage::Clear() {
    sections.clear();
    folded.clear();
    data.clear();
    // The list must let go of its cells, whose data is gone.
    scroller->Reload();
    if (SceneObject* noData = Object().FindDeepChild("Text_No_Data")) noData->SetActive(false); // nobody knows yet
    ShowLoading(Object());
}

void FoldOutPage::Rebuild() {
    // Until a first section is stored the page stays as it is, with its loading sign.
    if (sections.empty()) return;
    // Remembered because RowsOf cuts the rows by it and OnResized compares against it.
    columns = Columns();
    // The former cells are kept for Renew, which compares them with the new ones.
    const std::vector<Cell> former = std::exchange(data, Cells());
    ShowState();
    keepsPosition ? scroller->Renew(former, data, &Cell::AreSame) : scroller->Reload();
}

// On a turned screen as many stand in a row as fit. Who was at the top still is.
void FoldOutPage::OnResized() {
    if (data.empty() || Columns() == columns) return;
    // A copy, since Rebuild replaces the vector it comes from.
    const Cell top = data[std::size_t(scroller->CellAt(scroller->Position()))];
    Rebuild();
    const auto place = std::ranges::find_if(data, [&](const Cell& cell) {
        const bool isAlike = cell.type == top.type && cell.section == top.section;
        // Rows are cut differently now, so the first item of the old top row is looked up. With
        // item 5 on top in one column, two columns lead to the row of items 4 and 5.
        return isAlike && (top.type != CellType::ROW || std::ranges::find(cell.items, top.items.front()) != cell.items.end());
    });
    scroller->JumpTo(int(place - data.begin()));
}

void FoldOutPage::ShowState() {
    HideLoading(Object());
    const auto isEmpty = [](const Stored& stored) { return stored.second.IsEmpty(); };
    if (SceneObject* noData = Object().FindDeepChild("Text_No_Data")) noData->SetActive(std::ranges::all_of(sections, isEmpty));
}

bool FoldOutPage::Cell::AreSame(const Cell& a, const Cell& b) {
    const auto areSame = [](const DataItemPtr& one, const DataItemPtr& other) { return one->IsSame(*other); };
    // Items are compared by IsSame and not by pointer, so a player with newer facts still counts
    // as the same cell.
    return a.type == b.type && a.section == b.section && a.cellTemplate == b.cellTemplate && std::ranges::equal(a.items, b.items, areSame);
}

FoldOutPage::Cell FoldOutPage::Custom(TemplateId cellTemplate, DataItemPtr item) {
    Cell cell{CellType::CUSTOM, noSection, cellTemplate};
    if (item) cell.items.push_back(std::move(item));
    return cell;
}

std::vector<FoldOutPage::Cell> FoldOutPage::Cells() const {
    std::vector<Cell> cells;
    for (const Stored& stored : sections) {
        if (useFoldouts) cells.push_back({CellType::FOLDOUT, stored.first, stored.second.foldoutTemplate});
        // A folded section keeps its headline and loses everything else, header and footer
        // included.
        if (!folded.contains(stored.first)) std::ranges::move(RowsOf(stored), std::back_inserter(cells));
    }
    return cells;
}

std::vector<FoldOutPage::Cell> FoldOutPage::RowsOf(const Stored& stored) const {
    const auto& [id, section] = stored;
    std::vector<Cell> rows;
    if (section.header != TemplateId::NONE) rows.push_back({CellType::CUSTOM, id, section.header});
    // A section of nothing but placeholders shows one cell that says so; one without any items
    // shows no such cell.
    const bool saysSo = section.IsEmpty() && !section.items.empty();
    if (saysSo) rows.push_back({CellType::CUSTOM, id, TemplateId::FRIENDS_BROWSER_PLACEHOLDER_EMPTY});
    // Five items in two columns make three rows, the last filled up with a placeholder.
    for (std::size_t first = 0; !saysSo && first < section.items.size(); first += std::size_t(columns)) {
        Cell row{CellType::ROW, id, section.itemTemplate};
        for (std::size_t i = first; i < first + std::size_t(columns); ++i)
            row.items.push_back(i < section.items.size() ? section.items[i] : PlaceholderItem());
        rows.push_back(std::move(row));
    }
    if (section.footer != TemplateId::NONE) rows.push_back({CellType::CUSTOM, id, section.footer});
    return rows;
}

// The headline that the player tapped stays where it is.
void FoldOutPage::Fold(int id, bool isFolded) {
    if (isFolded) folded.insert(id);
    else folded.erase(id);
    // Comes before the reload, during which the list asks for the new cells.
    data = Cells();
    scroller->ReloadInPlace();
}

// --- Cells

float FoldOutPage::CellSize(int index) { return heights.Of(data[std::size_t(index)].cellTemplate, Object()); }

std::string FoldOutPage::CellTemplate(int index) {
    const Cell& cell = data[std::size_t(index)];
    // In a row cellTemplate names what stands in it, not the row itself. CellSize still measures
    // by it, so a row is as high as its items.
    return PathOf(cell.type == CellType::ROW ? TemplateId::FRIENDS_ROW : cell.cellTemplate);
}

void FoldOutPage::FillCell(SceneObject& cellObject, int index) {
    const Cell& cell = data[std::size_t(index)];
    if (cell.type == CellType::ROW) cellObject.Require<FoldoutItemRow>().SetData(cell.items, cell.cellTemplate, placeholderTemplate);
    if (cell.cellTemplate == TemplateId::FRIENDS_BROWSER_PLACEHOLDER_EMPTY) SetLabelTerm(cellObject, SectionOf(cell.section).emptyTerm);
    if (cell.type == CellType::CUSTOM && !cell.items.empty()) cellObject.Require<IDataItemView>().SetData(cell.items.front());
    if (cell.type != CellType::FOLDOUT) return;
    auto& header = cellObject.Require<FoldoutItem>();
    // Holds the section's id and not the index, which shifts when a section above is folded. A
    // reused headline gets a new callback with each filling.
    header.SetCallback([this, id = cell.section](bool on) { Fold(id, !on); });
    // Set silently, or filling a cell would itself call Fold.
    header.SetOn(!folded.contains(cell.section));
    SetLabelTerm(cellObject, SectionOf(cell.section).term);
}

void FoldoutItem::OnInstantiate() {
    toggle = Object().GetInChildren<Toggle>();
    // Listens once and looks up the callback at each change, so reused headlines do not gather
    // listeners.
    toggle->onValueChanged.AddListener(this, [this](bool on) {
        if (callback) callback(on);
    });
}

void FoldoutItem::SetOn(bool on) { toggle->SetOnSilently(on); }

void FoldoutItemRow::SetData(const std::vector<DataItemPtr>& items, TemplateId itemTemplate, TemplateId placeholder) {
    // Grows but does not shrink yet: views beyond the new items must still be visited, to be
    // destroyed with NONE as their template.
    friendViews.resize(std::max(friendViews.size(), items.size()));
    for (std::size_t i = 0; i < friendViews.size(); ++i) {
        Shown& shown = friendViews[i];
        const TemplateId wanted = i >= items.size()         ? TemplateId::NONE
                                  : items[i]->IsPlaceholder() ? placeholder
                                                              : itemTemplate;
        // A view is kept while its template stays the same, and only its data changes.
        if (shown.madeFrom != wanted || !shown.object) {
            if (shown.object) shown.object->Destroy();
            shown = {wanted == TemplateId::NONE ? nullptr : Library::Instantiate(wanted, Object()), wanted};
            // Puts a new view in the place of the one it replaces.
            if (shown.object) shown.object->SetSiblingIndex(int(i));
        }
        auto* view = shown.object ? shown.object->Get<IDataItemView>() : nullptr;
        // Past the last item there is no object and so no view, which keeps items[i] within range.
        if (view && !items[i]->IsPlaceholder()) view->SetData(items[i]);
    }
    friendViews.resize(items.size());
}

} // namespace pino
