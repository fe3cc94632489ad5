#pragma once

namespace pino {

class BaseContext;

void MapTournaments(BaseContext& context);

} // namespace pino
