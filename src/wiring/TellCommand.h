#pragma once
#include "wiring/Command.h"

namespace pino {

// For events that lead to another one, which may take a constant along:
//
//     commandBinder.Bind(PopupAction::CHIPS).To<TellCommand<ShopEvent::JUMP_TO_CATEGORY, ProductCategory::CHIP>>();
template <auto event, auto... payload>
class TellCommand : public Command {
public:
    void Execute() override { dispatcher->Dispatch(event, payload...); }
};

} // namespace pino
