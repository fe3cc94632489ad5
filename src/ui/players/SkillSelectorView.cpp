/*
 * Turns a row of star buttons into a choice. Hovering only repaints the stars, while `value` keeps
 * the choice, to which leaving a star returns. A click stores the new value before it sends the
 * signal; SetValue from outside sends none.
 */
#include "ui/players/SkillSelectorView.h"

#include "runtime/SceneObject.h"
#include "runtime/input/Button.h"
#include "ui/tooltips/Tooltips.h"

namespace pino {

void SkillSelectorView::OnInstantiate() {
    SkillRatingView::OnInstantiate();
    buttons = Object().GetAllInChildren<Button>();
    for (int i = 0; i < int(buttons.size()); ++i) {
        Button& button = *buttons[std::size_t(i)];
        // The first button stands for one star. Clicking the present choice again tells nobody.
        button.onClick.AddListener(this, [this, stars = i + 1] {
            if (stars == value) return;
            SetValue(stars);
            onValueChanged.Dispatch(stars);
        });
        auto& trigger = button.Object().Require<TooltipTriggerView>();
        trigger.onEnter.AddListener(this, [this, &button, stars = i + 1] {
            if (button.IsInteractable() && HasMouseGoneOn(GetWorld())) SetStars(stars); // a list may have closed over them
        });
        trigger.onExit.AddListener(this, &SkillSelectorView::ShowChosen);
    }
}

void SkillSelectorView::SetValue(int stars) {
    value = stars;
    ShowChosen();
}

void SkillSelectorView::SetInteractable(bool interactable) {
    // Works on the buttons gathered in OnInstantiate; before that it has no effect.
    for (Button* button : buttons) button->SetInteractable(interactable);
}

} // namespace pino
