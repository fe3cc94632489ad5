/*
 * Opens a small menu over a text field and closes it as soon as something else happens to the
 * field. The pointer handlers let InputField do its part and then decide whether to call OpenMenu,
 * which borrows OpenOver from the drop-down. TextMenuView shows the buttons that have something to
 * do, and each of them acts on the field and then closes or reopens the menu.
 */
#include "ui/inputs/KavrinInputField.h"

#include "runtime/World.h"
#include "runtime/input/Button.h"
#include "runtime/input/Input.h"
#include "runtime/layout/LayoutSystem.h"
#include "runtime/layout/Screen.h"
#include "ui/Labels.h"
#include "ui/inputs/KavrinDropDown.h"

namespace pino {

// --- When it opens

void KavrinInputField::OnPointerDown(const PointerEvent& event) {
    CloseMenu();
    InputField::OnPointerDown(event);
    if (!IsInteractable()) return;
    // Runs for half a second unless OnPointerUp or OnBeginDrag stops it first.
    if (event.isTouch) holding = StartRoutine(OpenWhenHeld());
    if (event.button != PointerButton::RIGHT) return;
    if (!IsSelected()) Select();
    OpenMenu();
}

Routine KavrinInputField::OpenWhenHeld() {
    co_await Seconds(0.5);
    // Selected before the menu opens, because losing the selection is what closes it again.
    if (!IsSelected()) Select();
    OpenMenu();
}

void KavrinInputField::OnPointerUp(const PointerEvent& event) {
    InputField::OnPointerUp(event);
    StopRoutine(holding);
}

bool KavrinInputField::OnBeginDrag(const PointerEvent& event) {
    StopRoutine(holding);
    return InputField::OnBeginDrag(event);
}

void KavrinInputField::OnPointerClick(const PointerEvent& event) {
    InputField::OnPointerClick(event);
    if (menu || !event.isTouch || event.clickCount != 2 || !IsInteractable()) return; // or it has just opened
    // Comes before OpenMenu, which asks only once what can be copied.
    SelectWord();
    OpenMenu();
}

// --- When it closes

void KavrinInputField::CloseMenu() {
    if (menu) menu->Destroy();
    menu = nullptr;
}

void KavrinInputField::OnHidden() {
    InputField::OnHidden();
    CloseMenu(); // one that is being destroyed is not told that it lost the selection
}

void KavrinInputField::OnDeselected() {
    CloseMenu();
    InputField::OnDeselected();
}

void KavrinInputField::OnText(const std::string& typed) {
    CloseMenu();
    InputField::OnText(typed);
}

void KavrinInputField::Rewrite(const TextEditor::Written& changed) {
    CloseMenu();
    InputField::Rewrite(changed);
}

bool KavrinInputField::OnSelectedKey(const KeyEvent& event) {
    // Has to be asked before CloseMenu, which forgets the menu.
    const bool wasOpen = menu && GetWorld().System<Input>().IsInFront(Object()); // else a message covers it
    if (event.isDown) CloseMenu();
    // An Escape that closed the menu is used up; other keys still reach the field.
    return (wasOpen && event.Pressed(Key::ESCAPE)) || InputField::OnSelectedKey(event);
}

void StayAfterReturn(InputField& field) {
    field.onSubmit.AddListener(&field, [&field] {
        if (field.GetWorld().System<Screen>().IsMobile()) return;
        field.Select();
        field.SelectAll();
    });
}

void MakeSearchField(InputField& field) {
    StayAfterReturn(field);
    field.onSelected.AddListener(&field, &InputField::SelectAll);
}

// --- The menu

void KavrinInputField::OpenMenu() {
    CloseMenu();
    menu = OpenOver(Object(), "elements/Text_Menu");
    if (menu) menu->Require<TextMenuView>().Show(*this);
}

void TextMenuView::Show(KavrinInputField& field) {
    int count = 0;
    const auto offer = [&](const char* name, bool isPossible, void (InputField::*use)(), bool toClose = true) {
        SceneObject& button = RequireChild(Object(), name);
        button.SetActive(isPossible);
        count += isPossible;
        // Select All reopens the menu instead of closing it: the new one finds CanCopy true and
        // offers Cut and Copy in its place.
        button.Require<Button>().onClick.AddListener(&field, [&field, use, toClose] {
            (field.*use)();
            toClose ? field.CloseMenu() : field.OpenMenu(); // now there is something to copy
        });
    };
    offer("Button_Cut", field.CanCopy(), &InputField::Cut);
    offer("Button_Copy", field.CanCopy(), &InputField::Copy);
    offer("Button_Paste", GetWorld().System<Input>().Device().CanPaste(), &InputField::Paste);
    offer("Button_Select_All", !field.IsEmpty() && !field.CanCopy(), &InputField::SelectAll, false);
    // An empty field with nothing to paste has no button to show.
    if (count == 0) return Object().Destroy();
    GetWorld().System<Screen>().onOrientationChanged.AddListener(this, [this] { Object().Destroy(); });

    // Above the field, within the screen.
    GetWorld().System<LayoutSystem>().LayOutNow(Object());
    const SceneObject& canvas = *Object().Parent();
    const Rect place = PlaceIn(canvas, field.Object());
    SceneObject& panel = RequireChild(Object(), "Panel");
    // Read after the layout has run, as hidden buttons take no part in it.
    const Vec2 size = panel.Size();
    // A field centred at 30 with a panel 200 wide would give -70 and gets 4. The inner max keeps
    // the bounds in order when the panel is wider than the canvas.
    const float x = std::clamp(place.Center().x - size.x / 2, 4.0f, std::max(canvas.Size().x - size.x - 4, 4.0f));
    const float above = place.Min().y + place.Size().y + 4;
    // On a canvas 600 high, a field from 540 to 580 leaves no room above for a panel of 40, which
    // then goes below at 540 - 4 - 40 = 496.
    const float y = above + size.y < canvas.Size().y ? above : place.Min().y - 4 - size.y;
    panel.SetRectangle({{0, 0}, {0, 0}, {0, 0}, {x, y}, size});
}

} // namespace pino
