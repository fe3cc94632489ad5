#pragma once
#include "core/assets/Library.h"
#include "wiring/Command.h"

namespace pino {

// For sequences that end with a popup; else the popup binder is enough.
template <TemplateId popup>
class OpenPopupCommand : public Command {
public:
    void Execute() override { Library::Instantiate(popup, *world); }

private:
    Inject<World> world{this};
};

} // namespace pino
