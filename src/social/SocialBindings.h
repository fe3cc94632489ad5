#pragma once

namespace pino {

class BaseContext;

// Friends, clans and chat.
void MapSocial(BaseContext& context);

} // namespace pino
