#pragma once

namespace pino {

class BaseContext;
class ComponentTypes;

void MapLegal(BaseContext& context);   // the pages, wherever the player is
void MapLegalPopup(BaseContext& context); // for each context that shows it
void MapPrivacy(BaseContext& context); // what he decides about his data, in the lobby
void RegisterLegalTypes(ComponentTypes& types);

} // namespace pino
