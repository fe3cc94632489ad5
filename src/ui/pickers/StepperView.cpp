/*
 * Moves a number through a list of permitted ones by clicks, held buttons or typing. Buttons go
 * through Step, typed text through TakeTyped and outside calls through SetValue, and all of them
 * end in Take, which alone changes the value, shows it and then tells the listeners. Until
 * SetValues has brought a list, no value is taken. One routine, started at each showing, watches
 * the held buttons; another marks for a while that a number was corrected, which
 * HasCorrectedNumber reads for a whole form.
 */
#include "ui/pickers/StepperView.h"

#include <algorithm>
#include <cmath>
#include <numeric>

#include "core/text/Numbers.h"
#include "runtime/World.h"
#include "runtime/input/Input.h"
#include "runtime/input/InputField.h"
#include "runtime/text/Localisation.h"
#include "ui/Appear.h"
#include "ui/KavrinButton.h"
#include "ui/Labels.h"

namespace pino {

void StepperView::OnInstantiate() {
    const auto find = [this](std::string_view name) {
        SceneObject* found = Object().FindDeepChild(name);
        return found ? found->Get<KavrinButton>() : nullptr;
    };
    upButton = find("Button_Up");
    downButton = find("Button_Down");
    if (upButton) upButton->onClick.AddListener(this, &StepperView::OnUp);
    if (downButton) downButton->onClick.AddListener(this, &StepperView::OnDown);
    valueText = Object().FindDeepChild("Text_Value");
    input = Object().GetInChildren<InputField>();
    if (input) {
        input->onSelected.AddListener(this, &StepperView::BeginTyping);
        input->onEdited.AddListener(this, &StepperView::LimitTyped);
        input->onEndEdit.AddListener(this, [this] { TakeTyped(); });
    }
    // How the digits are grouped depends on the language, so the number is written anew.
    GetWorld().System<Localisation>().onLanguageChanged.AddListener(this, &StepperView::ShowValue);
}

// Whatever hid it has ended its routines.
void StepperView::OnShown() {
    // The routine that would have cleared this mark may have ended with the hiding.
    isCorrected = false;
    StartRoutine(RepeatWhileHeld());
}

// Hides the buttons instead of disabling them: ShowValue sets their interactable state at every
// change and would undo it.
void StepperView::SetInteractable(bool interactable) {
    for (KavrinButton* button : {upButton, downButton})
        if (button) button->Object().SetActive(interactable);
    if (input) input->SetInteractable(interactable);
}

// --- Values

void StepperView::SetValues(std::vector<int> allowed) {
    // The value stays even if the new list lacks it; the index is then -1, and the next single
    // step leads to the first entry.
    values = std::move(allowed);
    const auto found = std::ranges::find(values, value);
    index = found == values.end() ? -1 : int(found - values.begin());
    // Texts of valueToString may hold any characters. It has to be set before the values, since
    // the choice is made here.
    if (input) input->SetAccepts(valueToString ? Accepts::ALL : Accepts::DIGITS);
    ShowValue();
}

void StepperView::CreateValueList(int first, int last) {
    // Counted in 64 bits, as the span of two ints may not fit into one. From 3 to 6 makes 4
    // numbers; a first above the last makes an empty list.
    std::vector<int> all(first > last ? 0 : std::size_t(std::int64_t(last) - first + 1));
    std::iota(all.begin(), all.end(), first);
    SetValues(std::move(all));
}

void StepperView::SetValue(int newValue) {
    const int before = value;
    Take(newValue);
    // A press that leaves another field may have changed this one, too.
    const auto& pressed = GetWorld().System<Input>();
    const bool isByPress = pressed.WentDown(PointerButton::LEFT) || pressed.WentDown(Key::RETURN);
    // Only a change in the frame of a press counts as a correction.
    if (value != before && isByPress && input && IsRunning()) StartRoutine(TellCorrection());
}

void StepperView::Take(int newValue) {
    if (values.empty() || newValue == value) return;
    // Value, index and labels agree before the signal goes out, so a listener that asks back finds
    // the new state.
    value = newValue;
    const auto found = std::ranges::find(values, value);
    index = found == values.end() ? -1 : int(found - values.begin());
    ShowValue();
    onValueChanged.Dispatch(value);
}

// Whoever lets go of a held button has the number that he waited for.
void StepperView::StepOnce(int places) {
    if (!hasRepeated) Step(places);
}

void StepperView::Step(int places) {
    if (values.empty()) return;
    // Places count entries, not units: in 5, 10, 20 one step up from 10 gives 20. Beyond an end it
    // stays at the outermost entry.
    Take(values[std::size_t(std::clamp(index + places, 0, int(values.size()) - 1))]);
}

std::string StepperView::Write(int number) const {
    return valueToString ? valueToString(number) : GetWorld().System<Localisation>().GetCulture().Number(number);
}

void StepperView::ShowValue() {
    if (values.empty()) return;
    const std::string text = Write(value);
    if (input) input->SetText(text);
    if (valueText) SetLabelText(*valueText, text);
    // At index -1 both buttons remain usable, so that a value outside the list can be left.
    if (downButton) downButton->SetInteractable(index != 0);
    if (upButton) upButton->SetInteractable(index + 1 < int(values.size()));
}

// --- Typing

// Without the marks that group the digits.
std::string StepperView::WriteToEdit(int number) const { return valueToString ? Write(number) : std::to_string(number); }

void StepperView::BeginTyping() {
    if (!values.empty()) input->SetText(WriteToEdit(value));
    input->SelectAll();
}

// Too much is seen at once. Too little may be the beginning of more.
void StepperView::LimitTyped() {
    const auto typed = GetWorld().System<Localisation>().GetCulture().ReadNumber(input->GetText());
    // Takes the last entry for the greatest, so the list has to ascend. With 1 to 50, typing 507
    // becomes 50 at once.
    if (typed && !values.empty() && *typed > values.back()) input->SetText(WriteToEdit(values.back()));
}

void StepperView::TakeTyped() {
    if (values.empty()) return;
    // The written forms are compared first, so a text that valueToString made is recognised even
    // if it is no number.
    const auto same = std::ranges::find(values, input->GetText(), [this](int each) { return Write(each); });
    const auto typed = same != values.end() ? *same : GetWorld().System<Localisation>().GetCulture().ReadNumber(input->GetText());
    if (typed) Take(NearestOf(values, *typed));
    ShowValue(); // also when that changed nothing
    // An unreadable text leaves `typed` empty, which also differs from the value and counts as
    // corrected.
    if (typed != value) StartRoutine(TellCorrection());
}

Routine StepperView::TellCorrection() {
    isCorrected = true;
    Appear(input->Object());
    // The mark lasts at least until the next frame, and on while the left button is down.
    do co_await NextFrame();
    while (GetWorld().System<Input>().IsDown(PointerButton::LEFT));
    isCorrected = false;
}

bool HasCorrectedNumber(const SceneObject& form) {
    return std::ranges::any_of(form.GetAllInChildren<StepperView>(), &StepperView::IsCorrected);
}

// --- Held buttons

Routine StepperView::RepeatWhileHeld() {
    constexpr double pause = 0.05;
    const Clock& clock = GetWorld().GetClock();
    const auto isHeld = [](const KavrinButton* button) { return button && button->IsHolding(); };
    const auto isBusy = [=, this] { return hasRepeated || isHeld(upButton) || isHeld(downButton); };
    for (double next = clock.FrameTime() + pause;; co_await Seconds(0, isBusy)) {
        if (clock.FrameTime() < next) continue;
        // The pace doesn't depend on the frames; but nothing is caught up after a long one.
        next = std::max(next + pause, clock.FrameTime());
        // Equal holds of both buttons cancel out. Held up for 2.5 seconds, this gives 10 places
        // about every 0.05 seconds.
        const int steps = HeldSteps(upButton) - HeldSteps(downButton);
        hasRepeated = steps != 0;
        if (!hasRepeated) continue;
        if (input && input->IsSelected()) TakeTyped(); // a finger leaves it only when it lets go
        Step(steps);
    }
}

int StepperView::HeldSteps(const KavrinButton* button) const {
    if (!button || !button->IsHolding()) return 0;
    // Whole seconds since the press: 0.9 gives no step, 1.7 one, 2.4 ten, and from 3 on a hundred.
    const double seconds = std::floor(GetWorld().GetClock().FrameTime() - button->PressTime());
    return seconds < 1 ? 0 : seconds < 2 ? 1 : seconds < 3 ? 10 : 100;
}

} // namespace pino
