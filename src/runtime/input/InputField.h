#pragma once
#include "runtime/input/Selectable.h"
#include "runtime/input/TextEditor.h"

namespace pino {

class Text;
class TextMarks;

enum class Accepts { ALL, PLAIN, DIGITS };
// What keyboards on the screen help with: names and codes stay as they are typed.
enum class Keyboard { EXACT, PROSE, MAIL };

// A field to write in. Its child "Text" shows what is written and stays inside the rectangle that it has in
// the template; a child "Placeholder" is shown while there is nothing. Text of many lines is scrolled by the wheel or a
// finger, and at its end what is around the field.
class InputField : public Selectable, public IPointerClick, public IDragHandler, public IPointerWheel {
public:
    std::string GetText() const { return editor.Text(); }
    void SetText(std::string text);
    bool IsEmpty() const { return editor.IsEmpty(); }

    Signal<> onChanged;            // whoever did it
    Signal<> onEdited;             // the player did it; after onChanged
    Signal<> onSelected;           // it gets the keys from now on
    Signal<std::string> onSubmit;  // Return in a field of one line; the field was left before
    Signal<std::string> onEndEdit; // the field was left

    // Gives it the keys, with the caret behind the text.
    void Select();
    bool IsSelected() const;
    bool IsInUse() const; // he writes, or has paused only just
    void SelectAll(); // the next letter replaces the text
    void SelectWord(); // the one at the caret

    // What keys and menus do with the clipboard. A password never gets there.
    bool CanCopy() const { return !isPassword && !editor.Selection().empty(); }
    void Copy();
    void Cut();
    void Paste();

    void SetLimit(int utf16Units) { editor.limit = utf16Units; } // 0: none
    int Limit() const { return editor.limit; }
    void SetMultiLine(bool isMultiLine);
    bool IsMultiLine() const { return editor.isMultiLine; }
    void SetPassword(bool isPassword); // shows dots
    bool IsPassword() const { return isPassword; }
    void SetAccepts(Accepts characters);
    void SetKeyboard(Keyboard newKeyboard) { keyboard = newKeyboard; }
    Keyboard GetKeyboard() const { return keyboard; }
    bool TakesLetters() const { return !editor.accepts || editor.accepts('a'); }

    // For a text field of the machine that stands behind this one: both hold the same.
    TextEditor::Written AllWritten() const { return editor.AllWritten(); }
    Rect ScreenArea() const;
    virtual void Rewrite(const TextEditor::Written& changed);

    bool IsTabStop() const override { return true; }
    void OnInstantiate() override;
    void OnShown() override;
    void OnHidden() override;
    void OnRectChanged() override { ShowCaret(); }
    void OnPointerDown(const PointerEvent& event) override;
    void OnPointerClick(const PointerEvent& event) override;
    bool OnBeginDrag(const PointerEvent& event) override;
    void OnDrag(const PointerEvent& event) override;
    void OnEndDrag(const PointerEvent&) override {}
    void OnPointerWheel(const PointerEvent& event) override;
    Cursor PointerCursor() const override { return IsInteractable() ? Cursor::TEXT : Cursor::ARROW; }
    void OnSelected() override;
    void OnDeselected() override;
    bool OnSelectedKey(const KeyEvent& event) override;
    void OnText(const std::string& typed) override;

private:
    void Write(const std::function<void()>& change);
    bool Answer(const KeyEvent& event);
    void ShowKeyboard();
    void SelectAt(const PointerEvent& event, bool extends);
    void PlaceCaret(const PointerEvent& event, bool extends);
    bool MoveLine(bool down, bool extends);
    void MoveAside(bool right, bool extends);
    void ShowText();
    void ShowCaret();
    void Reveal();
    bool Scroll(float up, bool toMove = true); // false: there is nothing further
    float WayOf(const PointerEvent& event) const;
    void TellChange();
    void RestartBlinking();
    Routine Blink();

    TextEditor editor;
    bool isPassword = false, isScrolling = false;
    Keyboard keyboard = Keyboard::EXACT;
    Text* label = nullptr;
    TextMarks* marks = nullptr;
    SceneObject* placeholder = nullptr;
    RoutineHandle blinking;
    double usedAt = 0;
};

} // namespace pino
