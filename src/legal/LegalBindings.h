#pragma once

namespace pino {

class BaseContext;
class ComponentTypes;

void MapLegal(BaseContext& context);
void RegisterLegalTypes(ComponentTypes& types);

} // namespace pino
