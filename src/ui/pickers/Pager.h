#pragma once
#include <vector>

#include "base/Signal.h"
#include "core/assets/AssetIds.h"
#include "runtime/Component.h"

namespace pino {

class Button;
class ToggleGroup;

// Shows one of several templates at a time, in the child "Container_Pages". "Button_Nav_Left" and "Button_Nav_Right"
// turn the page where they exist, and so do `tabs`, one for each page.
class Pager : public Component {
public:
    std::vector<TemplateId> pageTemplates;
    int pageIndex = 0; // where it starts, then the one shown
    bool endlessCycling = false;

    Signal<int> onPageChanged;

    // The new page, or none without pages.
    SceneObject* SetPage(int index);
    void CycleLeft() { SetPage(pageIndex - 1); }
    void CycleRight() { SetPage(pageIndex + 1); }

    void SetPages(const std::string& names); // of the templates, with blanks between them
    void OnInstantiate() override;

private:
    SceneObject* pagesContainer = nullptr;
    Button* navLeftButton = nullptr;
    Button* navRightButton = nullptr;
    ToggleGroup* tabs = nullptr;
};

} // namespace pino
