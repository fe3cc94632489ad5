/*
 * Swaps the one page in its container for another of `pageTemplates`. The arrow buttons, the tabs
 * and outside callers come together in SetPage, which brings the index into range, removes the old
 * page, makes the new one and reports it. Templates should be set before OnInstantiate, which
 * shows the first page at its end.
 */
#include "ui/pickers/Pager.h"

#include "core/assets/Library.h"
#include "core/popups/TimeShown.h"
#include "runtime/input/Button.h"
#include "runtime/input/Toggle.h"
#include "runtime/layout/LayoutSystem.h"

namespace pino {

void Pager::SetPages(const std::string& names) { pageTemplates = ReadTemplateIds(names); }

void Pager::OnInstantiate() {
    pagesContainer = Object().FindDeepChild("Container_Pages");
    const auto find = [this](std::string_view name, void (Pager::*cycle)()) -> Button* {
        SceneObject* found = Object().FindDeepChild(name);
        Button* button = found ? found->Get<Button>() : nullptr;
        if (button) button->onClick.AddListener(this, cycle);
        return button;
    };
    navLeftButton = find("Button_Nav_Left", &Pager::CycleLeft);
    navRightButton = find("Button_Nav_Right", &Pager::CycleRight);
    tabs = Object().GetInChildren<ToggleGroup>();
    const auto toggles = tabs ? tabs->Toggles() : std::vector<Toggle*>();
    for (int i = 0; i < int(toggles.size()); ++i)
        toggles[std::size_t(i)]->onClick.AddListener(this, [this, i] { SetPage(i); });
    SetPage(pageIndex);
}

SceneObject* Pager::SetPage(int index) {
    // Kept even if there is no container or template yet, so that OnInstantiate can open at this
    // page.
    pageIndex = index;
    const int count = int(pageTemplates.size());
    if (!pagesContainer || count == 0) return nullptr;
    if (endlessCycling) {
        // In C++ the remainder of a negative number is negative: of three pages, index -1 gives
        // -1, then 2, the last page; 3 gives 0.
        pageIndex = (index % count + count) % count;
    } else {
        pageIndex = std::clamp(index, 0, count - 1);
        if (navLeftButton) navLeftButton->Object().SetActive(pageIndex > 0);
        if (navRightButton) navRightButton->Object().SetActive(pageIndex < count - 1);
    }
    for (SceneObject* old : pagesContainer->Children()) {
        old->SetActive(false); // it stays until the end of the frame
        old->Destroy();
    }
    SceneObject* page = Library::Instantiate(pageTemplates[std::size_t(pageIndex)], *pagesContainer);
    if (page) page->AddComponent<TimeShown>(); // a second press on what leads here is not meant for it
    if (tabs && pageIndex < int(tabs->Toggles().size())) tabs->Activate(tabs->Toggles()[std::size_t(pageIndex)]);
    onPageChanged.Dispatch(pageIndex);
    // Comes after the signal, so that what its listeners change on the page is laid out as well.
    GetWorld().System<LayoutSystem>().LayOutNow(Object());
    return page;
}

} // namespace pino
