#pragma once
#include <map>
#include <string>
#include <vector>

#include "base/Signal.h"
#include "core/assets/AssetIds.h"
#include "core/scenes/RoomModel.h"
#include "runtime/Component.h"
#include "wiring/BaseView.h"

namespace pino {

class ScrollArea;
class Toggle;

// One answer of the manual: an element `foldout` that bears this component.
class HelpCellBaseView : public Component {
public:
    Signal<HelpCellBaseView&> onSelect; // it opens

    void Open();
    void OnInstantiate() override;

private:
    Toggle* toggle = nullptr;
};

// A page of the manual: cells one below the other, of which at most one is open.
class HelpCategoryBaseView : public Component {
public:
    void SetCells(const std::string& names); // of the templates, with blanks between them
    void OpenCell(TemplateId cell);
    void OnInstantiate() override;
    void OnFrame() override;

private:
    void OnCellOpened(HelpCellBaseView& cell);
    Routine ScrollTo(Ref<SceneObject> cell);
    float PlaceOf(const SceneObject& cell) const; // from the top of all
    void ReadOn();

    std::vector<TemplateId> templates;
    std::map<TemplateId, HelpCellBaseView*> cellMap;
    ScrollArea* scroller = nullptr;
    RoutineHandle scrolling;
    Ref<SceneObject> topCell;
    float passed = 0, width = 0; // how much of the top cell, on a page of this width
};

// The way from the manual into the tutorial; not while a game is going on.
class TutorialButtonView : public BaseView {
public:
    void OnInjected() override;

private:
    Inject<RoomModel> rooms{this};
};

} // namespace pino
