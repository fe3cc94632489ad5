#pragma once
#include "core/assets/Library.h"
#include "wiring/Command.h"

namespace pino {

// Makes a template that needs nothing else: its mediator fills it.
template <TemplateId id>
class ShowTemplateCommand : public Command {
public:
    void Execute() override { Library::Instantiate(id, *world); }

private:
    Inject<World> world{this};
};

} // namespace pino
