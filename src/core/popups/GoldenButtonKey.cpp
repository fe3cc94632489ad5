/*
 * Makes Return click the first golden button below this object that can be pressed, unless the key
 * belongs to somebody's writing.
 */
#include "core/popups/GoldenButtonKey.h"

#include <algorithm>
#include <utility>

#include "runtime/World.h"
#include "runtime/input/Input.h"
#include "runtime/input/InputField.h"
#include "ui/KavrinButton.h"

namespace pino {

bool GoldenButtonKey::OnKey(const KeyEvent& event) {
    Input& input = GetWorld().System<Input>();
    // Letters typed into a selected object clear the mark again.
    if (event.isDown && event.IsLetter() && event.key != Key::SPACE) isWriting = !input.Selected(); // a space alone is no text
    if (!event.Pressed(Key::RETURN)) return false;
    if (std::exchange(isWriting, false)) return true;
    const SceneObject* selected = input.Selected();
    const auto* line = selected ? selected->Get<InputField>() : nullptr;
    // A filled field outside the popup keeps its Return; an empty one, or one inside the popup,
    // leaves it to the button.
    if (line && !line->IsEmpty() && !selected->IsInside(Object())) return false;
    const auto buttons = Object().GetAllInChildren<KavrinButton>(false);
    const auto golden = std::ranges::find_if(buttons, [&](const KavrinButton* button) {
        return button->isGolden && button->IsRunning() && button->IsInteractable() && input.IsReachable(button->Object());
    });
    if (golden == buttons.end()) return false;
    input.Click((*golden)->Object());
    return true;
}

} // namespace pino
