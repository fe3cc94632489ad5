/*
 * Keeps the tabs, the swiping and the pages of a popup in step. A tapped tab goes through
 * SetScreen to the snapper, whose onScreenChanged then makes the page if need be, marks the tab
 * and tells the listeners. Init has to come first, since it fills the lists that the other methods
 * index.
 */
#include "core/popups/TabPopupView.h"

#include "core/assets/Library.h"
#include "runtime/input/Input.h"
#include "runtime/input/Toggle.h"
#include "runtime/layout/Screen.h"
#include "runtime/layout/ScrollArea.h"
#include "ui/scrolling/DragSnapper.h"

namespace pino {

void TabPopupView::Init(const std::vector<TemplateId>& pageTemplates) {
    toggles = Object().GetInChildren<ToggleGroup>()->Toggles();
    pages = pageTemplates;
    snapper = Object().GetInChildren<DragSnapper>();
    snapper->flickSpeed = 0.02f; // any real swipe turns the page
    auto& area = snapper->Object().Require<ScrollArea>();
    // Each page has its empty frame from the start, so a page can be made later in any order and
    // still lies in its place.
    for (std::size_t i = 0; i < pages.size(); ++i) frames.push_back(&area.Content()->AddChild("Page"));
    for (int i = 0; i < int(toggles.size()); ++i)
        toggles[std::size_t(i)]->onClick.AddListener(this, [this, i] { SetScreen(i, true); });
    snapper->onScreenChanged.AddListener(this, &TabPopupView::OnScreenChanged);
    area.SetEnabled(GetWorld().System<Screen>().IsMobile()); // with a mouse the tabs are enough
    // This calls OnPageMade(0) before Init returns, so a derived view must be ready for it by
    // then.
    MakePage(0);
}

// Another popup may hide it before all are made.
void TabPopupView::OnShown() { StartRoutine(MakePages()); }

Routine TabPopupView::MakePages() {
    co_await Seconds(0.2); // the popup appears first
    for (int i = 0; i < int(pages.size()); ++i, co_await NextFrame()) MakePage(i);
}

void TabPopupView::MakePage(int index) {
    SceneObject& frame = *frames[std::size_t(index)];
    // MakePages and OnScreenChanged may both ask for the same page; whoever comes second finds it
    // made.
    if (frame.ChildCount() > 0) return;
    if (SceneObject* page = Library::Instantiate(pages[std::size_t(index)], frame)) OnPageMade(index, *page);
}

void TabPopupView::SetScreen(int screen, bool isInstant) {
    if (!snapper || screen < 0 || screen >= int(pages.size())) return;
    snapper->SetScreen(screen, isInstant);
}

void TabPopupView::OnScreenChanged(int screen) {
    auto& input = GetWorld().System<Input>();
    const SceneObject* selected = input.Selected();
    if (selected && selected->IsInside(*frames[std::size_t(currentScreen)])) input.Select(nullptr); // or a phone's keyboard stays
    MakePage(screen);
    if (screen < int(toggles.size())) toggles[std::size_t(screen)]->SetOn(true);
    // Going from page 0 to page 2 sends {0, 2}, and CurrentScreen() is already 2 when the
    // listeners hear of it.
    onSetPage.Dispatch({std::exchange(currentScreen, screen), screen});
}

} // namespace pino
