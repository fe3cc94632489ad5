#pragma once

namespace pino {

class BaseContext;
class ComponentTypes;

void MapSlotMachineModel(BaseContext& context); // for all contexts
void MapSlotMachine(BaseContext& context);      // for the lobby's
void RegisterSlotTypes(ComponentTypes& types);

} // namespace pino
