#pragma once
#include "wiring/Command.h"

namespace pino {

class PopupModel;

// Keep the popup model as the events tell.
class ShowPopupCommand : public Command {
    Inject<PopupModel> model{this};

public:
    void Execute() override;
};

class ClosedPopupCommand : public Command {
    Inject<PopupModel> model{this};

public:
    void Execute() override;
};

// A tap beside the popups.
class ClosePopupCommand : public Command {
    Inject<PopupModel> model{this};

public:
    void Execute() override;
};

} // namespace pino
