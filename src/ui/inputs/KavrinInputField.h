#pragma once
#include "runtime/input/InputField.h"

namespace pino {

// The client's text field: the element `input`. Without a keyboard at hand a menu copies and pastes: it opens when a
// finger rests on the field or taps a word twice, and by the right mouse button.
class KavrinInputField : public InputField {
public:
    void OpenMenu();
    void CloseMenu();

    void OnHidden() override;
    void OnPointerDown(const PointerEvent& event) override;
    void OnPointerUp(const PointerEvent& event) override;
    void OnPointerClick(const PointerEvent& event) override;
    bool OnBeginDrag(const PointerEvent& event) override;
    void OnDeselected() override;
    void OnText(const std::string& typed) override;
    void Rewrite(const TextEditor::Written& changed) override;
    bool OnSelectedKey(const KeyEvent& event) override;

private:
    Routine OpenWhenHeld();
    RoutineHandle holding;
    Ref<SceneObject> menu;
};

// After Return the next text replaces the last one, except on phones, whose keyboard would cover what has come of it.
void StayAfterReturn(InputField& field);
// The same for a search. Whoever comes back to it looks for somebody else: what he types replaces the last text, too.
void MakeSearchField(InputField& field);

// A press beside its buttons reaches what lies there, and closes it together with the field's selection.
class TextMenuView : public Component {
public:
    void Show(KavrinInputField& field);
};

} // namespace pino
