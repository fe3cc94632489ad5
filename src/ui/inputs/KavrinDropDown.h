#pragma once
#include <vector>

#include "runtime/input/Selectable.h"
#include "runtime/layout/LayoutElement.h"
#include "runtime/layout/RecyclingList.h"

namespace pino {

class DropDownList;

// Where an object lies in one around it, from its lower left corner.
Rect PlaceIn(const SceneObject& around, const SceneObject& object);
// A template over the field's screen and the frame around it. The field stays selected while the player uses it.
SceneObject* OpenOver(const SceneObject& field, const char* path);

// One of several texts to choose from, in a list that opens over the screen: the element `dropdown`. Works with the
// pointer, and by key as on every desktop: it opens with Space or Return.
class KavrinDropDown : public Selectable, public IPointerClick {
public:
    Signal<int> onValueChanged;

    const std::vector<std::string>& Options() const { return options; }
    void SetOptions(std::vector<std::string> newOptions); // texts or terms
    void SetOptionList(const std::string& texts);         // with | between them
    void SetUpperCase(bool isUpper) { isUpperCase = isUpper; } // terms only
    void SetMenu(bool isOne) { isMenu = isOne; } // its options are acts: none has a tick
    int Value() const { return value; }
    void SetValue(int index);
    void ShowValue(int index); // tells nobody

    bool IsOpen() const { return bool(list); }
    void Open();
    void Close();

    void OnInstantiate() override { ShowText(); }
    void OnHidden() override;
    void OnPointerEnter(const PointerEvent& event) override;
    void OnPointerDown(const PointerEvent& event) override;
    void OnPointerClick(const PointerEvent& event) override;
    Cursor PointerCursor() const override { return Cursor::HAND; }
    void OnDeselected() override;
    bool OnSelectedKey(const KeyEvent& event) override;
    bool IsTabStop() const override { return true; }

private:
    friend DropDownList;
    void Choose(int index);
    void ShowText();
    void Label(SceneObject& labelled, int index) const;

    std::vector<std::string> options;
    int value = 0;
    bool isUpperCase = false, isMenu = false;
    Ref<DropDownList> list;
};

// The open list. It covers the screen, so that a press beside it closes it.
class DropDownList : public Component, public IListSource, public IPointerDown {
public:
    void Show(KavrinDropDown& newOwner);
    void Mark(int index, bool toReveal = true);
    int Marked() const { return marked; }
    void Choose(int index);

    int CellCount() override;
    float CellSize(int) override { return std::max(34.0f, ThumbHeight(Object())); }
    std::string CellTemplate(int) override { return "elements/Dropdown_Option"; }
    void FillCell(SceneObject& cell, int index) override;
    void OnPointerDown(const PointerEvent&) override;

private:
    void Place();
    static constexpr int mostRows = 7;
    Ref<KavrinDropDown> owner;
    RecyclingList* rows = nullptr;
    int marked = 0;
};

class DropDownOption : public Selectable, public IPointerClick {
public:
    DropDownOption() { isNavigable = false; } // its field has the keys
    void Bind(DropDownList& newList, int newIndex) { list = &newList, index = newIndex; }
    void OnPointerEnter(const PointerEvent& event) override;
    void OnPointerClick(const PointerEvent& event) override;

private:
    Ref<DropDownList> list;
    int index = 0;
};

} // namespace pino
