#pragma once

namespace pino {

class BaseContext;
class ComponentTypes;

void MapSettings(BaseContext& context);
void RegisterSettingsTypes(ComponentTypes& types);

} // namespace pino
