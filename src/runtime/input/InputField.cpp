/*
 * Lets the player write into a box: a TextEditor holds the text, the caret and the selection,
 * while a label with marks over it draws them. Pointer, keys and typed text change the editor
 * first; ShowText then copies its text to the label, and ShowCaret measures there where the caret
 * stands, shifts the label behind its window and tells the marks what to draw. Neither does
 * anything before OnInstantiate has found the label, so settings made earlier are only stored and
 * take effect then. Which element is selected is known to Input alone: the field asks it and keeps
 * no flag of its own.
 */
#include "runtime/input/InputField.h"

#include "base/Machine.h"
#include "runtime/draw/Sprites.h"
#include "runtime/input/Input.h"
#include "runtime/layout/ScrollArea.h"
#include "runtime/text/Glyphs.h"
#include "runtime/text/Text.h"

namespace pino {

// The caret and the selection, over the text. Measured when they are drawn: until then the field may change its size.
class TextMarks : public Graphic {
public:
    // Must be set before the first mesh is built, as BuildMesh uses it unchecked. OnInstantiate
    // does so right after adding the component.
    Text* text = nullptr;
    void Show(std::size_t newBegin, std::size_t newEnd, std::size_t newCaret) {
        begin = newBegin, end = newEnd, caret = newCaret;
        MarkMeshChanged();
    }
    void ShowCaret(bool isShown) {
        isCaretShown = isShown;
        MarkMeshChanged();
    }
    static float Thickness(const Text::Caret& at) { return std::max(1.f, at.height / 14); }

protected:
    // Places come from the label itself, and the marks are stretched over it as its child, so they
    // need no correction when the text is shifted. With begin equal to end no area is drawn.
    void BuildMesh(Mesh& made) override {
        const Sprite& white = *GetWorld().System<Sprites>().Atlas().White();
        const Color color = text->GetColor();
        if (begin != end)
            for (const Rect& area : text->AreasOf(begin, end)) made.AddSprite(white, area, color * Color{1, 1, 1, 0.3f});
        if (!isCaretShown) return;
        const Text::Caret at = text->CaretPosition(caret);
        made.AddSprite(white, {at.place.x, at.place.y, Thickness(at), at.height}, color);
    }

private:
    std::size_t begin = 0, end = 0, caret = 0;
    bool isCaretShown = false;
};

// Where text stands behind its window: what is longer leaves no room unused at its ends.
static float Within(float moved, float window, float textLow, float textHigh) {
    // Places count from the middle of the window. With a window of 100 and a text from -50 to 150,
    // the shift may go from 50 - 150 = -100, where the end is seen, to -50 + 50 = 0, where the
    // beginning is. A text that fits gets 0, which also keeps the lower bound of the clamp from
    // exceeding the upper one.
    return textHigh - textLow <= window ? 0.f : std::clamp(moved, window / 2 - textHigh, -window / 2 - textLow);
}

// --- Life

void InputField::OnInstantiate() {
    SceneObject* shown = Object().FindDeepChild("Text");
    if (!shown) ThrowMissing(Object(), "child \"Text\"");
    label = &shown->Require<Text>();
    placeholder = Object().FindDeepChild("Placeholder");
    // A long text moves behind a window that keeps the place it has in the template.
    SceneObject& window = Object().AddChild("Window");
    // The window takes over rectangle and sibling index while the text still has them; only
    // afterwards is the text moved into it and stretched. In another order the place from the
    // template would be lost.
    window.SetRectangle(shown->Rectangle());
    window.SetSiblingIndex(shown->SiblingIndex());
    window.AddComponent<Clip>();
    shown->SetParent(&window);
    shown->SetRectangle(RectSettings::Stretched());
    // As a child of the text, the marks move along whenever ShowCaret or Scroll shifts it, and the
    // window clips them as well.
    SceneObject& above = shown->AddChild("Marks");
    above.SetRectangle(RectSettings::Stretched());
    marks = &above.AddComponent<TextMarks>();
    marks->text = label;
    label->SetOverflow(TextOverflow::VISIBLE);
    // Looks pointless but is not: a call before the label existed has only set the flag in the
    // editor, and now wrap and alignment follow.
    SetMultiLine(editor.isMultiLine);
    // Other fonts change the widths, so the place of the caret has to be measured again.
    GetWorld().System<Glyphs>().onFontsChanged.AddListener(this, &InputField::ShowCaret);
    ShowText();
}

void InputField::OnShown() {
    Selectable::OnShown();
    ShowCaret();
}

void InputField::OnHidden() {
    if (IsSelected()) GetWorld().System<Input>().Device().StopTextInput(); // also when it is being destroyed
    Selectable::OnHidden();
}

void InputField::Select() {
    Reveal();
    GetWorld().System<Input>().Select(&Object());
}

bool InputField::IsSelected() const {
    return GetWorld().System<Input>().IsSelected(Object());
}

bool InputField::IsInUse() const {
    constexpr double pause = 10; // for thinking
    // RestartBlinking sets usedAt whenever the player types or moves the caret. Used at 100, the
    // field counts as in use until just before 110, as long as it stays selected.
    return IsSelected() && GetWorld().GetClock().RealTime() < usedAt + pause;
}

void InputField::SelectAll() {
    editor.SelectAll();
    ShowCaret();
}

void InputField::SelectWord() {
    if (isPassword)
        editor.SelectAll();
    else
        editor.SelectWordAt(editor.Caret());
    ShowCaret();
}

void InputField::Copy() {
    if (CanCopy()) GetWorld().System<Input>().Device().SetClipboard(editor.Selection());
}

void InputField::Cut() {
    // A field that cannot be used still lets its text be copied, but not cut.
    if (!CanCopy() || !IsInteractable()) return;
    Copy();
    editor.Delete(TextEditor::Step::CHARACTER, true);
    TellChange();
}

// Takes the way of typed text, so the same check for a usable field and the same signals apply.
void InputField::Paste() { OnText(GetWorld().System<Input>().Device().Clipboard()); }

void InputField::OnSelected() {
    Selectable::OnSelected();
    editor.Move(TextEditor::Step::TEXT, true, false);
    ShowKeyboard();
    RestartBlinking();
    ShowCaret();
    // Comes last, so that a listener can still replace the caret set above, for instance by
    // SelectAll. SelectAt respects such a selection.
    onSelected.Dispatch();
}

void InputField::ShowKeyboard() { GetWorld().System<Input>().Device().StartTextInput(ScreenArea()); }

// World units are taken as screen pixels here, just as PlaceCaret does with the position of an
// event.
Rect InputField::ScreenArea() const {
    const Vec3 low = Object().ToWorld().Point(Object().LocalRect().Min());
    const Vec3 size = Object().ToWorld().Direction(Object().Size());
    return {low.x, low.y, size.x, size.y};
}

void InputField::OnDeselected() {
    Selectable::OnDeselected();
    GetWorld().System<Input>().Device().StopTextInput();
    StopRoutine(blinking);
    marks->ShowCaret(false);
    // Setting the caret where it is, without extending, drops the selection and leaves the caret
    // in place.
    editor.SetCaret(editor.Caret(), false);
    ShowCaret();
    onEndEdit.Dispatch(GetText());
}

// Whoever moves the caret must see it.
void InputField::RestartBlinking() {
    // The old routine has to end first, or two of them would switch the same caret on and off. The
    // new one begins with the caret shown, so it stays visible while somebody types.
    StopRoutine(blinking);
    usedAt = GetWorld().GetClock().RealTime();
    if (IsSelected()) blinking = StartRoutine(Blink());
}

// Has no end of its own: half a second shown, half a second hidden, until RestartBlinking or
// OnDeselected stops it.
Routine InputField::Blink() {
    for (bool isShown = true;; isShown = !isShown) {
        marks->ShowCaret(isShown);
        co_await RealSeconds(0.5);
    }
}

// --- Settings

void InputField::SetMultiLine(bool isMultiLine) {
    editor.isMultiLine = isMultiLine;
    if (!label) return;
    for (Text* text : {label, placeholder ? placeholder->Get<Text>() : nullptr}) {
        if (!text) continue;
        text->SetWrap(isMultiLine);
        text->SetVerticalAlign(isMultiLine ? VerticalAlign::TOP : VerticalAlign::MIDDLE);
    }
}

void InputField::SetPassword(bool password) {
    isPassword = password;
    ShowText();
}

// Only sets the rule for the editor; what the field already holds is not looked at here. No
// function means that everything is accepted, which is how TakesLetters reads it, too.
void InputField::SetAccepts(Accepts characters) {
    switch (characters) {
        case Accepts::ALL:
            editor.accepts = nullptr;
            break;
        case Accepts::PLAIN:
            editor.accepts = IsPlainCharacter;
            break;
        case Accepts::DIGITS:
            editor.accepts = [](char32_t c) { return c >= '0' && c <= '9'; };
            break;
    }
}

// --- Text

void InputField::SetText(std::string text) {
    // The result is compared, not the argument, since the editor decides what it keeps. Unlike
    // Write, this also works on a field that cannot be used, and it leaves out onEdited, because
    // the player did not do it.
    const std::string before = GetText();
    editor.SetText(text);
    if (GetText() == before) return;
    ShowText();
    onChanged.Dispatch();
}

void InputField::OnText(const std::string& typed) {
    Write([&] { editor.Insert(typed); });
}

void InputField::Rewrite(const TextEditor::Written& changed) {
    Write([&] { editor.Rewrite(changed); });
}

// The way in for changes that arrive as text. An insertion may leave the text as it was, so the
// texts are compared: no signal goes out for nothing, but the caret is still shown anew, as it may
// have moved.
void InputField::Write(const std::function<void()>& change) {
    if (!IsInteractable()) return;
    const std::string before = GetText();
    change();
    RestartBlinking();
    if (GetText() != before)
        TellChange();
    else
        ShowCaret();
}

void InputField::TellChange() {
    // The label is brought up to date before anyone is told, so listeners find the new text
    // already shown.
    ShowText();
    Reveal();
    onChanged.Dispatch();
    onEdited.Dispatch();
}

void InputField::ShowText() {
    if (!label) return;
    std::string text = GetText();
    if (isPassword) {
        // Counts the bytes that begin a character in UTF-8, skipping those of the form 10xxxxxx:
        // "aé" has three bytes and gets two dots. Dots per byte would put the caret in the wrong
        // place, as its index is used on the label unchanged.
        const std::size_t count = std::ranges::count_if(text, [](char c) { return (c & 0xC0) != 0x80; });
        text.clear();
        for (std::size_t i = 0; i < count; ++i) text += "•";
    }
    label->SetText(std::move(text));
    if (placeholder) placeholder->SetActive(IsEmpty());
    ShowCaret();
}

void InputField::ShowCaret() {
    // Places are only measured while the object runs; OnShown calls this again to catch up.
    if (!label || !Object().IsRunning()) return;
    const std::size_t caret = IsSelected() ? editor.Caret() : 0; // nobody writes: the beginning is shown
    const Text::Caret at = label->CaretPosition(caret);
    const float thickness = TextMarks::Thickness(at);

    // The text moves as little as needed to show the caret.
    SceneObject& shown = label->Object();
    const Vec2 window = shown.Parent()->Size();
    RectSettings settings = shown.Rectangle();
    // Shifts just far enough for the range from low to high to lie in the window, then keeps to
    // the ends of the text. With a window of 100, a text from -50 to 150, a caret from 120 to 122
    // and no shift so far, 50 - 122 gives -72: the caret ends exactly at the right edge, and -72
    // lies within -100 to 0.
    const auto follow = [](float moved, float size, float textLow, float textHigh, float low, float high) {
        return Within(std::min(std::max(moved, -size / 2 - low), size / 2 - high), size, textLow, textHigh);
    };
    if (editor.isMultiLine) {
        // Upwards is positive, so the bottom of the text is the place of the last caret, and its
        // top that of the first one plus its height.
        const Text::Caret first = label->CaretPosition(0), last = label->CaretPosition(std::u32string::npos);
        settings.anchoredPosition.y =
            follow(settings.anchoredPosition.y, window.y, last.place.y, first.place.y + first.height,
                   at.place.y, at.place.y + at.height);
    } else {
        // Starting from the caret gives an empty text a range, too. The areas are searched for
        // both edges, since in text that runs from right to left the first index is not the left
        // one.
        float left = at.place.x, right = at.place.x;
        for (const Rect& area : label->AreasOf(0, std::u32string::npos))
            left = std::min(left, area.x), right = std::max(right, area.Right());
        // The thickness is added on the right, or a caret behind the last letter would be cut off
        // by the window.
        settings.anchoredPosition.x =
            follow(settings.anchoredPosition.x, window.x, left, right + thickness, at.place.x, at.place.x + thickness);
    }
    shown.SetRectangle(settings);

    if (IsSelected()) marks->Show(editor.SelectionStart(), editor.SelectionEnd(), caret);
    else marks->Show(0, 0, 0);
}

// A phone that lies shows only a part of a form.
void InputField::Reveal() {
    if (auto* form = Object().GetInParents<ScrollArea>(); form && form->IsVertical()) ScrollInto(Object());
}

// --- Pointer

void InputField::PlaceCaret(const PointerEvent& event, bool extends) {
    // Converting through the label, not the field, already accounts for how far a long text has
    // been shifted.
    const Vec2 point = label->Object().ToWorld().Inverse().Point(event.position).XY();
    editor.SetCaret(label->IndexAt(point), extends);
    RestartBlinking();
    ShowCaret();
}

void InputField::OnPointerDown(const PointerEvent& event) {
    Selectable::OnPointerDown(event);
    // A finger may be about to scroll: it selects by a click.
    if (event.isTouch || event.button != PointerButton::LEFT || !IsInteractable()) return;
    // Asked before SelectAt selects the field: Shift extends only a selection in a field that was
    // already selected.
    const bool extends = IsSelected() && GetWorld().System<Input>().IsDown(Key::SHIFT);
    SelectAt(event, extends);
    // SelectWord works at the caret, so SelectAt must have put it under the pointer first.
    if (event.clickCount == 2) SelectWord();
    if (event.clickCount > 2) SelectAll();
}

// The mouse was served when the button went down; this is for fingers only.
void InputField::OnPointerClick(const PointerEvent& event) {
    if (!event.isTouch || !IsInteractable()) return;
    SelectAt(event, false);
    Reveal();
    ShowKeyboard(); // which leaves in sight where it stands now
}

// Fields that select their text when they are entered, as those for numbers do, keep it so.
void InputField::SelectAt(const PointerEvent& event, bool extends) {
    const bool isEntered = !IsSelected();
    // Selecting puts the caret at the end and may shift the text. The old rectangle is kept so
    // that the position of the press still meets the letter that was seen there.
    const RectSettings pressed = label->Object().Rectangle();
    isEntered ? GetWorld().System<Input>().Select(&Object()) : ShowKeyboard(); // he may have put it away
    if (isEntered && !editor.Selection().empty()) return;
    label->Object().SetRectangle(pressed); // a long text has moved to its end meanwhile
    PlaceCaret(event, extends);
}

// A finger along the words takes the caret with it, or it would turn the page.
bool InputField::OnBeginDrag(const PointerEvent& event) {
    // A finger that moved by (3, -8) scrolls, one that moved by (8, -3) leads the caret. The
    // choice holds for the whole drag, as OnDrag reads it. Scrolling is only tried here, without
    // moving: where there is no room, or only one line, the drag is refused. Leading the caret
    // needs a selected field.
    isScrolling = event.isTouch && std::abs(event.delta.y) > std::abs(event.delta.x);
    return isScrolling ? Scroll(WayOf(event), false) : IsSelected() && !(event.isTouch && IsEmpty());
}

void InputField::OnDrag(const PointerEvent& event) {
    // The mouse extends the selection from where it was pressed, while a finger only carries the
    // caret along.
    isScrolling ? void(Scroll(WayOf(event))) : PlaceCaret(event, !event.isTouch);
}

float InputField::WayOf(const PointerEvent& event) const { return Object().ToWorld().Inverse().Direction(event.delta).y; }

void InputField::OnPointerWheel(const PointerEvent& event) {
    constexpr float lines = 3; // a notch
    Input& input = GetWorld().System<Input>();
    if (!Scroll(-event.wheel.y * lines * label->CaretPosition(0).height * input.wheelSpeed)) input.PassWheel(Object().Parent(), event);
}

// Tells whether the text can move that way; without toMove it only tests. The caret may leave the
// window by this, until the next ShowCaret brings it back.
bool InputField::Scroll(float up, bool toMove) {
    if (!editor.isMultiLine) return false;
    SceneObject& shown = label->Object();
    const Text::Caret first = label->CaretPosition(0), last = label->CaretPosition(std::u32string::npos);
    RectSettings settings = shown.Rectangle();
    const float before = settings.anchoredPosition.y;
    settings.anchoredPosition.y = Within(before + up, shown.Parent()->Size().y, last.place.y, first.place.y + first.height);
    if (toMove) shown.SetRectangle(settings);
    return settings.anchoredPosition.y != before;
}

// --- Keys

// False: the caret is at the end of the only line, and the key may lead on to what is above or below the field.
bool InputField::MoveLine(bool down, bool extends) {
    const std::size_t before = editor.Caret();
    const Text::Caret at = label->CaretPosition(editor.Caret());
    // Aims at the middle of the neighbouring line, if that is equally high: for a caret at 100
    // with height 20 this is 90 going down and 130 going up.
    const Vec2 target{at.place.x, at.place.y + at.height * (down ? -0.5f : 1.5f)};
    const std::size_t index = label->IndexAt(target);
    const bool isOtherLine = label->CaretPosition(index).place.y != at.place.y;
    // Without a line there, the caret goes to the beginning or end of the text. In a field of one
    // line the first Down thus jumps to the end, and the next one changes nothing and returns
    // false.
    if (editor.isMultiLine && isOtherLine)
        editor.SetCaret(index, extends);
    else
        editor.Move(TextEditor::Step::TEXT, down, extends);
    return editor.isMultiLine || extends || editor.Caret() != before;
}

// To the side that the key names, also in Hebrew and Arabic.
void InputField::MoveAside(bool right, bool extends) {
    const std::size_t start = editor.SelectionStart(), end = editor.SelectionEnd(), from = editor.Caret();
    if (start != end && !extends) { // it collapses to this side
        const Vec2 first = label->CaretPosition(start).place, last = label->CaretPosition(end).place;
        // On one line, a start to the right of the end means text from right to left. With the
        // start at 80 and the end at 20, the right key must choose the start. A selection over
        // several lines counts as not turned.
        const bool isTurned = first.y == last.y && first.x > last.x;
        return editor.SetCaret(right != isTurned ? end : start, false);
    }
    auto next = label->IndexBeside(from, right);
    // Nothing lies beside it on this side, so the order of the text decides, with right meaning
    // forwards.
    if (!next) return editor.Move(TextEditor::Step::CHARACTER, right, extends);
    // The editor may put the caret elsewhere than asked. Then the next index on the same side is
    // tried, until one is accepted, none is left or the same one comes back.
    for (std::size_t last = from; next && *next != last; next = label->IndexBeside(last, right)) {
        last = *next;
        editor.SetCaret(last, extends);
        if (editor.Caret() == last) return; // else it was inside of what a reader calls one character
    }
}

bool InputField::OnSelectedKey(const KeyEvent& event) {
    if (!event.isDown || !IsInteractable()) return false;
    if (event.key == Key::RETURN && !editor.isMultiLine) {
        // A held key is swallowed, so that it neither leaves the field nor submits.
        if (event.isRepeat) return true;
        // Leaving comes before onSubmit, as the header promises; the text is read only after that.
        GetWorld().System<Input>().Select(nullptr);
        onSubmit.Dispatch(GetText());
        return false; // the popup around may answer it as well
    }
    const std::string before = GetText();
    const bool isTaken = Answer(event);
    if (isTaken) RestartBlinking();
    if (GetText() != before)
        TellChange();
    else if (isTaken)
        ShowCaret();
    return isTaken;
}

// What is typed arrives as text; here only what edits. Letters are taken all the same, so that no shortcut of
// the screen hears them.
bool InputField::Answer(const KeyEvent& event) {
    using Step = TextEditor::Step;
    const bool isCommand = event.modifiers.command, extends = event.modifiers.shift;
    // With a command key on the machine, command and an arrow go to the end of the line, elsewhere
    // by a word. Alt goes by a word on both. The same step decides how much Backspace and Delete
    // remove.
    const Step far = ThisMachine().hasCommandKey ? Step::LINE : Step::WORD;
    const Step step = isCommand ? far : event.modifiers.alt ? Step::WORD : Step::CHARACTER;
    switch (event.key) {
        case Key::LEFT:
        case Key::RIGHT:
            if (step == Step::CHARACTER) {
                // The size belongs to the comparison: a selection that collapses to the side where
                // the caret already stands leaves the caret unmoved, yet the key was used. If both
                // stay the same in a field of one line, the key is free to lead out of it.
                const auto before = std::pair(editor.Caret(), editor.Selection().size());
                MoveAside(event.key == Key::RIGHT, extends);
                return editor.isMultiLine || extends || before != std::pair(editor.Caret(), editor.Selection().size());
            }
            return editor.Move(step, event.key == Key::RIGHT, extends), true;
        case Key::UP:
            return MoveLine(false, extends);
        case Key::DOWN:
            return MoveLine(true, extends);
        case Key::HOME:
            return editor.Move(isCommand ? Step::TEXT : Step::LINE, false, extends), true;
        case Key::END:
            return editor.Move(isCommand ? Step::TEXT : Step::LINE, true, extends), true;
        case Key::BACKSPACE:
            return editor.Delete(step, false), true;
        case Key::DELETE:
            return editor.Delete(step, true), true;
        case Key::RETURN:
            // Reached only with many lines, as OnSelectedKey has dealt with Return in a field of
            // one line.
            return editor.Insert("\n"), true;
        case Key::A:
            if (isCommand) editor.SelectAll();
            return true;
        case Key::C:
            if (isCommand) Copy();
            return true;
        case Key::X:
            if (isCommand) Cut();
            return true;
        case Key::V:
            if (isCommand) Paste();
            return true;
        case Key::Z:
            if (isCommand) extends ? editor.Redo() : editor.Undo();
            return true;
        case Key::Y:
            if (isCommand) editor.Redo();
            return true;
        default:
            return event.IsLetter();
    }
}

} // namespace pino
