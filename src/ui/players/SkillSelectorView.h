#pragma once
#include <vector>

#include "base/Signal.h"
#include "ui/players/SkillRatingView.h"

namespace pino {

class Button;

// How well somebody has to play: a click on a star chooses all up to it, and the mouse shows before what a click would do.
// The element `star-picker`.
class SkillSelectorView : public SkillRatingView {
public:
    Signal<int> onValueChanged; // by the player

    void SetValue(int stars);
    int Value() const { return value; }
    void SetInteractable(bool interactable);
    void OnInstantiate() override;

private:
    void ShowChosen() { SetStars(value); }
    std::vector<Button*> buttons;
    int value = 0;
};

} // namespace pino
