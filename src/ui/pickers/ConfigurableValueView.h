#pragma once
#include <functional>
#include <vector>

#include "base/Signal.h"
#include "core/text/Icons.h"
#include "runtime/Component.h"

namespace pino {

class KavrinButton;
class StepperView;

// A number to choose from several, as suits the device: with a stepper, or on phones with a button that opens a wheel.
// The element `number`.
class ConfigurableValueView : public Component {
public:
    Signal<int> onValueChanged; // by the player

    std::function<std::string(int)> valueToString; // set it before the values; else grouped digits
    void SetIcon(TextIcon newIcon); // behind the number
    void SetTag(std::string text) { tag = std::move(text); } // behind those of the wheel

    void SetValues(std::vector<int> allowed);
    void SetValue(int newValue);
    int Value() const { return value; }
    void SetInteractable(bool interactable);

    void OnInstantiate() override;
    void OnHidden() override; // the wheel goes with it

private:
    std::string Write(int number) const;
    void ShowValue();
    void Choose(int newValue);
    void OpenSpinner();

    std::vector<int> values;
    int value = 0;
    std::optional<TextIcon> icon;
    std::string tag;
    StepperView* stepper = nullptr;
    KavrinButton* button = nullptr;
    Ref<SceneObject> spinner;
};

} // namespace pino
