#include "core/popups/GoldenButtonKey.h"

#include <algorithm>

#include "runtime/World.h"
#include "runtime/input/Input.h"
#include "ui/KavrinButton.h"

namespace pino {

bool GoldenButtonKey::OnKey(const KeyEvent& event) {
    if (!event.Pressed(Key::RETURN)) return false;
    Input& input = GetWorld().System<Input>();
    const auto buttons = Object().GetAllInChildren<KavrinButton>(false);
    const auto golden = std::ranges::find_if(buttons, [&](const KavrinButton* button) {
        return button->isGolden && button->IsRunning() && button->IsInteractable() && input.IsReachable(button->Object());
    });
    if (golden == buttons.end()) return false;
    input.Click((*golden)->Object());
    return true;
}

} // namespace pino
