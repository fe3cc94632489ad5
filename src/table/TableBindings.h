#pragma once

namespace pino {

class BaseContext;
class ComponentTypes;

void MapTableViews(BaseContext& context);  // cards, seats and what surrounds them
void MapComeback(BaseContext& context);    // what is left of a table after it has closed
void MapTablePopups(BaseContext& context); // bids, melds and the other dialogs, hints, results
void RegisterTableTypes(ComponentTypes& types);

} // namespace pino
