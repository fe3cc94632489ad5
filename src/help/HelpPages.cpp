/*
 * Runs the pages of the manual. A page makes its cells from templates and listens to them; when a
 * cell's toggle goes on, the cell dispatches onSelect and the page scrolls it to the top.
 * Meanwhile OnFrame notes the reading position, from which ReadOn restores the place after a
 * change of width. The tutorial button is separate and only loads another scene.
 */
#include "help/HelpPages.h"

#include "core/assets/Library.h"
#include "events/AppEvent.h"
#include "runtime/input/Button.h"
#include "runtime/input/Toggle.h"
#include "runtime/layout/ScrollArea.h"

namespace pino {

// --- A cell

void HelpCellBaseView::OnInstantiate() {
    toggle = Object().GetInChildren<Toggle>();
    toggle->onValueChanged.AddListener(this, [this](bool on) {
        if (on) onSelect.Dispatch(*this);
    });
}

void HelpCellBaseView::Open() { toggle->SetOn(true); }

// --- A page

void HelpCategoryBaseView::SetCells(const std::string& names) { templates = ReadTemplateIds(names); }

// The cells are made here and nowhere else, so SetCells has to be called before.
void HelpCategoryBaseView::OnInstantiate() {
    scroller = &Object().Require<ScrollArea>();
    scroller->onResized.AddListener(this, &HelpCategoryBaseView::ReadOn);
    for (const TemplateId id : templates) {
        SceneObject* made = Library::Instantiate(id, *scroller->Content());
        auto* cell = made ? made->Get<HelpCellBaseView>() : nullptr;
        if (!cell) continue; // a line between cells
        cell->onSelect.AddListener(this, &HelpCategoryBaseView::OnCellOpened);
        cellMap[id] = cell;
    }
}

void HelpCategoryBaseView::OpenCell(TemplateId cell) {
    if (const auto found = cellMap.find(cell); found != cellMap.end()) found->second->Open();
}

void HelpCategoryBaseView::OnCellOpened(HelpCellBaseView& cell) {
    // Two routines at once would pull the page towards different cells.
    StopRoutine(scrolling);
    if (Object().IsRunning()) scrolling = StartRoutine(ScrollTo(&cell.Object()));
}

// Its headline comes to the top. It moves on its way there: another cell closes while this one opens.
Routine HelpCategoryBaseView::ScrollTo(Ref<SceneObject> cell) {
    constexpr float above = 8; // as above the first one
    const Clock& clock = GetWorld().GetClock();
    // The Ref is tested again after each wait, as the cell may be gone by then. A finger on the
    // page ends the movement.
    for (const double end = clock.FrameTime() + 0.4; cell && clock.FrameTime() < end;) {
        co_await NextFrame();
        if (!cell || scroller->IsDragging()) co_return;
        const float target = PlaceOf(*cell) - above, now = scroller->Scrolled().y;
        // Covers a share of the remaining way that depends on the frame's length, so the pace is
        // alike at any frame rate: a delta of 1/60 gives 1 - exp(-0.25), about 22 percent.
        scroller->SetScrolled({0, Lerp(now, target, 1 - std::exp(-15 * float(clock.FrameDelta())))});
    }
}

// Takes the cell's top edge through world space into the content's, then measures downwards from
// the content's top, as Scrolled().y does.
float HelpCategoryBaseView::PlaceOf(const SceneObject& cell) const {
    const SceneObject& content = *scroller->Content();
    const Vec3 top = content.ToWorld().Inverse().Point(cell.ToWorld().Point(Vec3(0, cell.LocalRect().Top())));
    return content.LocalRect().Top() - top.y;
}

void HelpCategoryBaseView::OnFrame() {
    width = scroller->ViewSize().x;
    for (SceneObject* cell : scroller->Content()->Children()) {
        topCell = cell;
        // Scrolled to 250, a cell at 200 that is 100 high gives 0.5. The first cell below 1 is the
        // one being read; the lower bound of 1 avoids dividing by zero.
        passed = (scroller->Scrolled().y - PlaceOf(*cell)) / std::max(cell->Size().y, 1.0f);
        if (passed < 1) return;
    }
}

// On a turned phone its texts are higher or lower than before.
void HelpCategoryBaseView::ReadOn() {
    // At an unchanged width only the content has changed, for example by a cell opening, and the
    // page stays. At the very top there is nothing to restore.
    if (!topCell || scroller->ViewSize().x == width || scroller->Scrolled().y <= 0) return;
    scroller->SetScrolled({0, PlaceOf(*topCell) + passed * topCell->Size().y});
}

void TutorialButtonView::OnInjected() {
    Object().SetActive(!IsGameRoom(rooms->currentRoom));
    Object().Require<Button>().onClick.AddListener(this, [this] {
        dispatcher->Dispatch(AppEvent::LOAD_SCENE, Scenes::TUTORIAL_SCENE);
    });
}

} // namespace pino
