#pragma once
#include "core/assets/Library.h"
#include "wiring/Command.h"

namespace pino {

// For events that do nothing but open a popup:
//
//     commandBinder.Bind(LoginEvent::REGISTER_POPUP_CALLED).To<OpenPopupCommand<TemplateId::POPUP_REGISTER>>();
template <TemplateId id>
class OpenPopupCommand : public Command {
public:
    void Execute() override { Library::Instantiate(id, *world); }

private:
    Inject<World> world{this};
};

} // namespace pino
