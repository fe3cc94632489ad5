#pragma once

namespace pino {

class BaseContext;
class ComponentTypes;

void MapSettings(BaseContext& context);
// For scenes that show them inside themselves:
void MapLanguageSelector(BaseContext& context);
void MapSettingsViews(BaseContext& context);
void RegisterSettingsTypes(ComponentTypes& types);

} // namespace pino
