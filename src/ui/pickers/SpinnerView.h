#pragma once
#include <functional>
#include <optional>

#include "core/text/Icons.h"
#include "runtime/Component.h"
#include "runtime/input/Keys.h"
#include "runtime/input/PointerEvents.h"
#include "runtime/layout/RecyclingList.h"

namespace pino {

// A popup with a wheel of values to roll, of which the middle one is chosen; TemplateId::SUBPOPUP_SPINNER.
// On the desktop a click on a value takes it, on phones a tap rolls to it.
class SpinnerView : public Component, public IListSource, public IKeyHandler, public IPressJudge {
public:
    Signal<std::string> onValueChanged; // the wheel came to rest
    Signal<std::string> onOkay;         // the chosen value's text; the popup goes

    std::function<std::string(int)> valueToString; // grouped digits, unless set before Init

    void Init(const std::vector<std::string>& values, const std::string& startValue);
    void Init(const std::vector<int>& values, int startValue);
    void SetIcon(TextIcon newIcon) { icon = newIcon; } // behind every value
    void SetTag(std::string text) { addTag = std::move(text); }
    void JumpToValue(const std::string& value);
    std::string CurrentSelection() const;

    int CellCount() override { return int(texts.size()); }
    float CellSize(int) override;
    std::string CellTemplate(int) override;
    void FillCell(SceneObject& cell, int index) override;
    bool OnKey(const KeyEvent& event) override;

private:
    void Connect();
    void OnScrolled();
    void OnScrollingChanged(bool isScrolling);
    void GoTo(int row, double seconds);
    void OnRowClicked(int index);
    void Choose(const std::string& text);
    void Close();

    static constexpr int emptyRows = 2; // at each end, so that the outermost values come to the middle
    std::vector<std::string> texts;
    int topRow = 0; // the first of the five in sight
    std::optional<TextIcon> icon;
    std::string addTag;
    RecyclingList* scroller = nullptr;
};

// A value on the wheel, the smaller and fainter the further it is from the middle.
class SpinnerElement : public Component {
public:
    Signal<int> onClicked; // with the row

    void Init(RecyclingList& newList, int newIndex, const Markup& text);
    void OnInstantiate() override;
    void OnFrame() override;

private:
    Ref<RecyclingList> list;
    int index = 0;
    SceneObject* label = nullptr;
    float shown = -1; // how near to the middle, which follows the wheel a little late
};

} // namespace pino
