/*
 * Holds one chosen index into a vector of texts, and opens a list over the field to change it.
 * Open puts a template on the field's canvas and hands it to DropDownList::Show, which answers the
 * recycling list's questions from the options of its owner. A chosen row goes back through
 * DropDownList::Choose to the field, which closes the list and sets the value. The selection stays
 * with the field all the while, so keys arrive there and move the mark in the list, and losing the
 * selection closes it.
 */
#include "ui/inputs/KavrinDropDown.h"

#include "core/popups/TimeShown.h"
#include "core/sound/SoundService.h"
#include "core/views/SafeArea.h"
#include "runtime/World.h"
#include "runtime/input/Input.h"
#include "runtime/layout/Screen.h"
#include "runtime/templates/Templates.h"
#include "runtime/text/LocalizedText.h"
#include "ui/Labels.h"

namespace pino {

// --- Options

void KavrinDropDown::SetOptions(std::vector<std::string> newOptions) {
    // The rows of an open list index into the options that are about to be replaced.
    Close();
    options = std::move(newOptions);
    // A value of 5 becomes 2 when three options are left. The inner max keeps the upper bound at 0
    // when there are none. Listeners are not told of such a change.
    value = std::clamp(value, 0, std::max(0, int(options.size()) - 1));
    ShowText();
}

void KavrinDropDown::SetOptionList(const std::string& texts) {
    std::vector<std::string> made(1);
    // Empty parts count: "a|b|" makes three options, the last one empty.
    for (const char c : texts) c == '|' ? void(made.emplace_back()) : made.back().push_back(c);
    SetOptions(std::move(made));
}

void KavrinDropDown::ShowValue(int index) {
    if (index < 0 || index >= int(options.size())) return;
    value = index;
    ShowText();
}

void KavrinDropDown::SetValue(int index) {
    const int before = value;
    ShowValue(index);
    // An index out of range leaves the value as it was, so it is not announced, and neither is the
    // one already chosen.
    if (value != before) onValueChanged.Dispatch(value);
}

void KavrinDropDown::ShowText() {
    if (!IsAttached() || !Object().FindDeepChild("Text")) return; // the template is being read
    // Label indexes into the options, so an empty list must not reach it.
    options.empty() ? SetLabelText(Object(), "") : Label(Object(), value);
}

void KavrinDropDown::Label(SceneObject& labelled, int index) const {
    SetLabelTerm(labelled, options[std::size_t(index)]);
    if (auto* term = RequireChild(labelled, "Text").Get<LocalizedText>()) term->SetUpperCase(isUpperCase);
}

// --- The list

void KavrinDropDown::Open() {
    if (IsOpen() || options.empty() || !IsInteractable()) return;
    GetWorld().System<Input>().Select(&Object());
    SceneObject* made = OpenOver(Object(), "elements/Dropdown_List");
    if (!made) return;
    list = &made->Require<DropDownList>();
    list->Show(*this);
}

void KavrinDropDown::Close() {
    if (list) list->Object().Destroy();
    list = nullptr;
}

void KavrinDropDown::Choose(int index) {
    // The list goes first, so that listeners of onValueChanged find the field closed and may give
    // it new options.
    Close();
    SetValue(index);
}

// --- Pointer and keys

void KavrinDropDown::OnHidden() {
    Selectable::OnHidden();
    Close();
}

void KavrinDropDown::OnPointerEnter(const PointerEvent& event) {
    Selectable::OnPointerEnter(event);
    if (IsInteractable() && !event.isTouch) GetWorld().System<SoundService>().Play(Sounds::MOUSE_OVER);
}

void KavrinDropDown::OnPointerDown(const PointerEvent& event) {
    Selectable::OnPointerDown(event);
    if (IsInteractable()) GetWorld().System<SoundService>().Play(Sounds::CLICK);
}

void KavrinDropDown::OnPointerClick(const PointerEvent& event) {
    if (event.button == PointerButton::LEFT) Open();
}

void KavrinDropDown::OnDeselected() {
    Selectable::OnDeselected();
    Close();
}

bool KavrinDropDown::OnSelectedKey(const KeyEvent& event) {
    if (!event.isDown || !IsInteractable() || options.empty()) return false;
    if (list && !GetWorld().System<Input>().IsInFront(list->Object())) return false; // a message covers it
    // Relies on the arrow keys being neighbours in Key, from LEFT to DOWN.
    const bool isArrow = event.key >= Key::LEFT && event.key <= Key::DOWN;
    if (isArrow && !list) return false; // it leads on
    const int last = int(options.size()) - 1, now = list ? list->Marked() : value;
    int target = now;
    switch (event.key) {
        case Key::UP: target = now - 1; break;
        case Key::DOWN: target = now + 1; break;
        case Key::PAGE_UP: target = now - 6; break;
        case Key::PAGE_DOWN: target = now + 6; break;
        case Key::HOME: target = 0; break;
        case Key::END: target = last; break;
        case Key::SPACE:
        case Key::RETURN:
            // A held key repeats. Only its first press acts, or it would open the list and choose
            // at once; the repeats are still used up here.
            if (!event.isRepeat) list ? Choose(now) : Open();
            return true;
        case Key::ESCAPE:
            // With no list open Escape is left for others to answer.
            if (!list) return false;
            return Close(), true;
        case Key::TAB: return Close(), false; // on to the next field, which the list covers
        case Key::LEFT:
        case Key::RIGHT: return true;
        default: return event.IsLetter();
    }
    // Paging, Home and End only open a closed list; their target is dropped.
    if (!list) return Open(), true;
    // With ten options and the mark on 7, Page Down asks for 13 and gets 9.
    list->Mark(std::clamp(target, 0, last));
    return true;
}

// --- DropDownList

void DropDownList::Show(KavrinDropDown& newOwner) {
    Object().AddComponent<TimeShown>().patience = 0; // only a second press on the field that opens it is not meant for it
    // Has to be set before the source and the place: without an owner CellCount says 0, and Place
    // measures the owner's field.
    owner = &newOwner;
    marked = owner->Value();
    rows = &RequireChild(Object(), "Options").Require<RecyclingList>();
    rows->SetSource(*this);
    // Gives the panel its height before the rows are filled and the marked one is brought to the
    // middle of the view.
    Place();
    rows->Reload();
    rows->JumpTo(marked, {0.5f, 0.5f});
    // The place is worked out only once, so a new screen size closes the list instead of moving
    // it.
    GetWorld().System<Screen>().onResize.AddListener(this, [this] {
        if (owner) owner->Close();
    });
}

Rect PlaceIn(const SceneObject& around, const SceneObject& object) {
    const Matrix toAround = around.ToWorld().Inverse() * object.ToWorld();
    // The corner is moved as a point, but the size as a direction, which takes on scale and no
    // offset.
    const Vec2 low = toAround.Point(object.LocalRect().Min()).XY() - around.LocalRect().Min();
    const Vec2 size = toAround.Direction(object.Size()).XY();
    return {low.x, low.y, size.x, size.y};
}

SceneObject* OpenOver(const SceneObject& field, const char* path) {
    World& world = field.GetWorld();
    const auto* canvas = field.GetInParents<Canvas>();
    SceneObject* made = canvas ? world.System<Templates>().Instantiate(path, &canvas->Object()) : nullptr;
    if (!made) return nullptr;
    auto& front = made->AddComponent<Canvas>();
    front.SetLayer(canvas->GetLayer());
    // One above the field's own canvas, in the same layer, so that it covers what the field stands
    // among.
    front.SetOrder(canvas->Order() + 1);
    world.System<Input>().KeepSelectionOn(*made);
    return made;
}

// Below the field, or above it where there is more room.
void DropDownList::Place() {
    constexpr float gap = 4, border = 4, leastWidth = 150; // small fields may have long options
    const SceneObject& canvas = *Object().Parent();
    const Rect field = PlaceIn(canvas, owner->Object());
    const Vec2 low = field.Min(), high = field.Min() + field.Size();
    // Ten options at 34 each want 7 * 34 + 8 = 246; the rest is reached by scrolling.
    const float wanted = float(std::min(CellCount(), mostRows)) * CellSize(0) + 2 * border;
    const Border safe = SafePadding(canvas);
    const float below = low.y - 2 * gap - safe.bottom, above = canvas.Size().y - high.y - 2 * gap - safe.top;
    // Wanting 246 with 100 below and 300 above, it opens above in full. With 100 below and 80
    // above it stays below and shrinks to 100.
    const bool isBelow = below >= wanted || below >= above;
    const float height = std::min(wanted, isBelow ? below : above);
    const float bottom = isBelow ? low.y - gap - height : high.y + gap;
    SceneObject& panel = RequireChild(Object(), "Panel");
    // A field at 700 on a canvas 800 wide, with a list of 150, gets left = 646, so that the list
    // ends 4 before the edge.
    const float width = std::max(high.x - low.x, leastWidth), left = std::min(low.x, canvas.Size().x - width - gap);
    panel.SetRectangle({{0, 0}, {0, 0}, {0, 0}, {left, bottom}, {width, height}});
}

int DropDownList::CellCount() { return owner ? int(owner->Options().size()) : 0; }

void DropDownList::FillCell(SceneObject& cell, int index) {
    cell.Require<DropDownOption>().Bind(*this, index);
    owner->Label(cell, index);
    RequireChild(cell, "Marked").SetActive(index == marked);
    RequireChild(cell, "Chosen").SetActive(index == owner->Value() && !owner->isMenu);
}

void DropDownList::Mark(int index, bool toReveal) {
    marked = index;
    // The mark is drawn in FillCell, so the cells must be filled again to show it.
    rows->RefreshCells();
    if (!toReveal) return;
    const float height = CellSize(index), top = float(index) * height, view = rows->Area().ViewSize().y;
    // Moves no further than needed. With rows of 34 and a view of 238, row 9 allows positions from
    // 102 to 306: from 0 the list goes to 102, from 200 it stays.
    rows->SetPosition(std::clamp(rows->Position(), top + height - view, top));
}

// Whoever chooses by a press presses no keys here next: Return goes to the form again.
void DropDownList::Choose(int index) {
    if (!owner) return;
    GetWorld().System<SoundService>().Play(Sounds::CLICK);
    GetWorld().System<Input>().Select(nullptr);
    owner->Choose(index);
}

void DropDownList::OnPointerDown(const PointerEvent&) {
    GetWorld().System<Input>().Select(nullptr); // which closes it
}

void DropDownOption::OnPointerEnter(const PointerEvent& event) {
    Selectable::OnPointerEnter(event);
    // Does not reveal the row: scrolling here would pull the list away under the pointer.
    if (list && !event.isTouch) list->Mark(index, false);
}

void DropDownOption::OnPointerClick(const PointerEvent& event) {
    if (event.button == PointerButton::LEFT && list) list->Choose(index);
}

} // namespace pino
