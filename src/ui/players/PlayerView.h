#pragma once
#include "wiring/BaseView.h"

namespace pino {

// Beside an AvatarView and a Button: whoever clicks the player learns more about him. Elements have it as `player`.
class PlayerView : public BaseView {
public:
    void OnInstantiate() override;

private:
    void OnClicked();
};

} // namespace pino
