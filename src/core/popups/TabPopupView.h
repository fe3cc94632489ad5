#pragma once
#include <vector>

#include "core/assets/AssetIds.h"
#include "core/popups/BasePopupView.h"

namespace pino {

class DragSnapper;
class Toggle;

struct TabPageData {
    int previous, current;
};

// Base of popups with a page for each tab. Phones also swipe between them. The popup has the elements `tabs` and `pages`.
// (Where nobody swipes and no popup is needed, a Pager and `tabs` do the same without code.)
class TabPopupView : public BasePopupView {
public:
    Signal<TabPageData> onSetPage;

    void Init(const std::vector<TemplateId>& pageTemplates); // in the order of the tabs
    void SetScreen(int screen, bool isInstant);
    int CurrentScreen() const { return currentScreen; }
    void OnShown() override;

protected:
    // A page is made when it is first seen, or while nothing else happens.
    virtual void OnPageMade(int /*index*/, SceneObject& /*page*/) {}

private:
    Routine MakePages();
    void MakePage(int index);
    void OnScreenChanged(int screen);

    std::vector<TemplateId> pages;
    std::vector<Toggle*> toggles;
    std::vector<SceneObject*> frames; // of the pages
    DragSnapper* snapper = nullptr;
    int currentScreen = 0;
};

} // namespace pino
