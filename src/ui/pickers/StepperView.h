#pragma once
#include <functional>
#include <string>
#include <vector>

#include "base/Signal.h"
#include "runtime/Component.h"

namespace pino {

class InputField;
class KavrinButton;

// Picks one of several numbers by two buttons, which run faster the longer they are held. An InputField below takes
// what is typed. Children: "Button_Up", "Button_Down", and "Text_Value" or an input field.
class StepperView : public Component {
public:
    Signal<int> onValueChanged;
    std::function<std::string(int)> valueToString; // grouped digits unless set

    const std::vector<int>& Values() const { return values; }
    void SetValues(std::vector<int> allowed);
    void CreateValueList(int first, int last); // every number from the first to the last

    int Value() const { return value; }
    void SetValue(int newValue); // nothing before there are values to choose from
    // The press that is just answered has left a field, and another number stands here than was typed or shown.
    bool IsCorrected() const { return isCorrected; }

    void SetInteractable(bool interactable);

    void OnInstantiate() override;
    void OnShown() override;

private:
    void OnUp() { StepOnce(1); }
    void OnDown() { StepOnce(-1); }
    void StepOnce(int places);
    void Step(int places);
    void Take(int newValue);
    Routine RepeatWhileHeld();
    int HeldSteps(const KavrinButton* button) const;
    void BeginTyping();
    void LimitTyped();
    void TakeTyped();
    Routine TellCorrection();
    std::string Write(int number) const;
    std::string WriteToEdit(int number) const;
    void ShowValue();

    std::vector<int> values;
    int value = 0;
    int index = -1; // of the value among the others; -1: none of them
    bool isCorrected = false;
    bool hasRepeated = false; // a button is held, and has changed the value already
    KavrinButton* upButton = nullptr;
    KavrinButton* downButton = nullptr;
    InputField* input = nullptr;
    Ref<SceneObject> valueText;
};

// Whoever sends a form asks this first: with this press nobody has agreed to a number that he has not seen.
bool HasCorrectedNumber(const SceneObject& form);

} // namespace pino
