/*
 * Runs a wheel of texts from which one is chosen. Init pads the texts with empty rows and jumps to
 * the start value; from then on `topRow` is the index of the chosen value, counted without the
 * padding, and scrolling, keys and taps change it. When rolling stops, OnScrollingChanged glides
 * the wheel to the nearest row. Choose sends the text by onOkay and destroys the popup, so it
 * answers once. SpinnerElement scales and fades each row by its distance from the middle.
 */
#include "ui/pickers/SpinnerView.h"

#include <cmath>

#include "core/assets/AssetIds.h"
#include "core/popups/TimeShown.h"
#include "runtime/World.h"
#include "runtime/draw/Graphic.h"
#include "runtime/input/Button.h"
#include "runtime/input/Input.h"
#include "runtime/layout/Screen.h"
#include "runtime/text/Localisation.h"
#include "ui/Labels.h"
#include "ui/OnClick.h"

namespace pino {

// --- Start

void SpinnerView::Init(const std::vector<int>& values, int startValue) {
    const auto write = [&](int value) {
        return valueToString ? valueToString(value) : GetWorld().System<Localisation>().GetCulture().Number(value);
    };
    std::vector<std::string> written;
    for (const int value : values) written.push_back(write(value));
    // The start value is written the same way as the others, because JumpToValue compares texts.
    Init(written, write(startValue));
}

void SpinnerView::Init(const std::vector<std::string>& values, const std::string& startValue) {
    // Without the padding the first and last values could not come to the middle of the view,
    // which is five cells high.
    texts.assign(emptyRows, "");
    texts.insert(texts.end(), values.begin(), values.end());
    texts.insert(texts.end(), emptyRows, "");
    Object().SetRectangle(RectSettings::Stretched());
    // A second Init only replaces the texts; connecting again would double the listeners.
    if (!scroller) Connect();
    scroller->Reload();
    JumpToValue(startValue);
}

void SpinnerView::Connect() {
    Object().AddComponent<TimeShown>(); // a second tap on the field that opens it is not meant for it
    OnClick(*this, "Button_Okay", [this] { Choose(CurrentSelection()); });
    OnClick(*this, "Button_Popup_Close", &SpinnerView::Close);
    OnClick(*this, "Button_Blocker", &SpinnerView::Close);
    scroller = &RequireChild(Object(), "scroller").Require<RecyclingList>();
    scroller->SetSource(*this);
    if (GetWorld().System<Screen>().IsMobile()) RequireChild(scroller->Object(), "Scrollbar").Destroy(); // fingers roll the wheel
    ScrollArea& area = scroller->Area();
    area.onScrolled.AddListener(this, &SpinnerView::OnScrolled);
    area.onScrollingChanged.AddListener(this, &SpinnerView::OnScrollingChanged);
}

// --- The wheel

float SpinnerView::CellSize(int) { return scroller->Area().ViewSize().y / 5; }

std::string SpinnerView::CellTemplate(int) { return std::string(InfoOf(TemplateId::SPINNER_OPTION).path); }

void SpinnerView::FillCell(SceneObject& cell, int index) {
    const std::string& text = texts[std::size_t(index)];
    auto& row = cell.Require<SpinnerElement>();
    // Cells are used again for other rows, and without this a row would report its click more than
    // once.
    row.onClicked.RemoveListener(this, &SpinnerView::OnRowClicked);
    row.onClicked.AddListener(this, &SpinnerView::OnRowClicked);
    row.Init(*scroller, index, text.empty() ? Markup() : Markup::Literal(text + addTag) + (icon ? " " + Icon(*icon) : Markup()));
}

std::string SpinnerView::CurrentSelection() const {
    return texts.empty() ? "" : texts[std::size_t(topRow + emptyRows)];
}

void SpinnerView::JumpToValue(const std::string& value) {
    const auto found = std::find(texts.begin() + emptyRows, texts.end() - emptyRows, value);
    if (found == texts.end() - emptyRows) return;
    topRow = int(found - texts.begin()) - emptyRows;
    scroller->JumpTo(topRow);
}

void SpinnerView::OnScrolled() {
    const int last = CellCount() - 2 * emptyRows - 1;
    // Half a cell more makes it the nearest row: at a cell height of 40, position 70 becomes 90,
    // which lies in row 2.
    topRow = std::clamp(scroller->CellAt(scroller->Position() + CellSize(0) / 2), 0, std::max(last, 0));
    ScrollArea& area = scroller->Area();
    // The last bit of a fling takes long and leads nowhere.
    if (!area.IsDragging() && !scroller->IsGliding() && std::abs(area.Velocity().y) < 50) area.SetVelocity({});
}

void SpinnerView::OnScrollingChanged(bool isScrolling) {
    // While a glide is on its way the wheel already has a goal, and a second one would cut in.
    if (!isScrolling && !scroller->IsGliding()) GoTo(topRow, 0.1);
}

void SpinnerView::GoTo(int row, double seconds) {
    // Keys may ask for rows beyond the ends, as END does with CellCount(); the clamp brings ten
    // values to row 9 at most, and none at all to 0.
    topRow = std::clamp(row, 0, std::max(CellCount() - 2 * emptyRows - 1, 0));
    const float way = std::abs(scroller->Position() - float(topRow) * CellSize(0));
    if (way < 0.5f) return; // it stands there
    // The new value is told when the glide has arrived; a wheel that stands there already tells
    // nothing.
    scroller->GlideTo(topRow, seconds).With(Ease::OUT_CUBIC).Then(this, [this] { onValueChanged.Dispatch(CurrentSelection()); });
}

// --- The choice

// On phones a tap may be the end of a roll: it only brings the value to the middle. The empty rows are no values.
void SpinnerView::OnRowClicked(int index) {
    const std::string text = texts[std::size_t(index)];
    if (text.empty()) return;
    if (GetWorld().System<Screen>().IsMobile()) return GoTo(index - emptyRows, 0.2);
    // A number goes out as plain digits, so 1,000 with a grouping comma becomes 1000; other texts
    // go out as they stand.
    const auto number = GetWorld().System<Localisation>().GetCulture().ReadNumber(text);
    Choose(number ? std::to_string(*number) : text);
}

void SpinnerView::Choose(const std::string& text) {
    // Close destroys the object, and a second press before it is gone must not answer again.
    if (Object().IsDying() || text.empty()) return;
    onOkay.Dispatch(text);
    Close();
}

void SpinnerView::Close() { Object().Destroy(); }

bool SpinnerView::OnKey(const KeyEvent& event) {
    if (!event.isDown || !scroller || !GetWorld().System<Input>().IsInFront(Object())) return false; // a message may cover it
    switch (event.key) {
        case Key::UP: return GoTo(topRow - 1, 0.1), true;
        case Key::DOWN: return GoTo(topRow + 1, 0.1), true;
        case Key::PAGE_UP: return GoTo(topRow - 5, 0.2), true;
        case Key::PAGE_DOWN: return GoTo(topRow + 5, 0.2), true;
        case Key::HOME: return GoTo(0, 0.2), true;
        case Key::END: return GoTo(CellCount(), 0.2), true;
        case Key::RETURN: return Choose(CurrentSelection()), true;
        case Key::ESCAPE: return Close(), true;
        default: return false;
    }
}

// --- SpinnerElement

void SpinnerElement::OnInstantiate() {
    label = &RequireChild(Object(), "Text_Spinner_Option");
    Object().Require<Button>().onClick.AddListener(this, [this] { onClicked.Dispatch(index); });
}

void SpinnerElement::Init(RecyclingList& newList, int newIndex, const Markup& text) {
    list = &newList;
    index = newIndex;
    // Below zero means that nothing is shown yet, so OnFrame takes the full weight at once instead
    // of easing towards it.
    shown = -1;
    SetLabelText(*label, text);
    OnFrame(); // a row is never seen at the size of the one before
}

void SpinnerElement::OnFrame() {
    const float height = Object().Size().y;
    if (!list || height <= 0) return;
    const float middle = list->Position() + list->Area().ViewSize().y / 2;
    const float distance = std::abs((float(index) + 0.5f) * height - middle) / height;
    // Full size in the middle, two thirds one row away, and one third from two rows on.
    const float weight = (3 - std::min(distance, 2.0f)) / 3;
    // Makes the easing independent of the frame rate: one frame at 60 a second covers 0.2 of the
    // way, one at 30 covers 0.36, as much as two of the short ones.
    const float follow = 1 - std::pow(0.8f, float(GetWorld().GetClock().FrameDelta()) * 60);
    const float now = shown < 0 ? weight : shown + (weight - shown) * follow;
    if (std::abs(now - shown) < 0.002f) return;
    shown = now;
    label->SetScale({now, now, 1});
    label->Require<Graphic>().SetAlpha(now);
}

} // namespace pino
