#pragma once

namespace pino {

class BaseContext;
class ComponentTypes;

void MapPopups(BaseContext& context); // who of them is seen; messages, loading, errors
void RegisterPopupTypes(ComponentTypes& types);

} // namespace pino
