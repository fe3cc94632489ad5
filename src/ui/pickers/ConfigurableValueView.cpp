/*
 * Holds one number and keeps a stepper and a button in step with it, of which one is visible,
 * depending on the device. A choice from the stepper or the wheel goes through Choose, which
 * stores it, updates both and dispatches onValueChanged; SetValue does the same without the
 * signal. OnInstantiate has to come first, since the setters use the stepper and button it finds.
 */
#include "ui/pickers/ConfigurableValueView.h"

#include "core/assets/Library.h"
#include "runtime/draw/Canvas.h"
#include "runtime/layout/Screen.h"
#include "runtime/text/Localisation.h"
#include "ui/KavrinButton.h"
#include "ui/Labels.h"
#include "ui/pickers/SpinnerView.h"
#include "ui/pickers/StepperView.h"

namespace pino {

void ConfigurableValueView::OnInstantiate() {
    stepper = &RequireChild(Object(), "Container_Stepper").Require<StepperView>();
    button = &RequireChild(Object(), "Button_Spinner_Trigger").Require<KavrinButton>();
    const bool isMobile = GetWorld().System<Screen>().IsMobile();
    stepper->Object().SetActive(!isMobile);
    button->Object().SetActive(isMobile);
    stepper->onValueChanged.AddListener(this, &ConfigurableValueView::Choose);
    button->onClick.AddListener(this, &ConfigurableValueView::OpenSpinner);
    GetWorld().System<Localisation>().onLanguageChanged.AddListener(this, &ConfigurableValueView::ShowValue);
}

void ConfigurableValueView::OnHidden() {
    if (spinner) spinner->Destroy();
}

void ConfigurableValueView::SetIcon(TextIcon newIcon) {
    icon = newIcon;
    SetLabelText(RequireChild(stepper->Object(), "Text_Icon"), Icon(newIcon));
}

void ConfigurableValueView::SetValues(std::vector<int> allowed) {
    values = std::move(allowed);
    stepper->valueToString = valueToString;
    stepper->SetValues(values);
}

void ConfigurableValueView::SetValue(int newValue) {
    value = newValue;
    stepper->SetValue(value);
    ShowValue();
}

void ConfigurableValueView::SetInteractable(bool interactable) {
    stepper->SetInteractable(interactable);
    button->SetInteractable(interactable);
}

std::string ConfigurableValueView::Write(int number) const {
    return valueToString ? valueToString(number) : GetWorld().System<Localisation>().GetCulture().Number(number);
}

void ConfigurableValueView::ShowValue() {
    SetLabelText(button->Object(), Markup::Literal(Write(value)) + (icon ? " " + Icon(*icon) : Markup()));
}

void ConfigurableValueView::Choose(int newValue) {
    // SetValue stores the number before it moves the stepper, so a report of that same number ends
    // here and isn't dispatched twice.
    if (newValue == value) return; // the stepper follows
    SetValue(newValue);
    onValueChanged.Dispatch(newValue);
}

void ConfigurableValueView::OpenSpinner() {
    const auto* canvas = Object().GetInParents<Canvas>();
    if (spinner || values.empty() || !canvas) return;
    auto& wheel = Library::Make<SpinnerView>(TemplateId::SUBPOPUP_SPINNER, canvas->Object()); // in front of all dialogs
    spinner = &wheel.Object();
    // Must be set before Init, which writes the values by it and looks up the start value among
    // these texts.
    wheel.valueToString = [this](int number) { return Write(number); };
    if (icon) wheel.SetIcon(*icon);
    wheel.SetTag(tag);
    wheel.Init(values, value);
    wheel.onOkay.AddListener(this, [this](const std::string& text) {
        // The wheel answers with text, so the value is found by writing each one again. Of two
        // that are written alike the first is taken, and a text that fits none changes nothing.
        const auto chosen = std::ranges::find(values, text, [this](int each) { return Write(each); });
        if (chosen != values.end()) Choose(*chosen);
    });
}

} // namespace pino
