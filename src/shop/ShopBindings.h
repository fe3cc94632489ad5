#pragma once

namespace pino {

class BaseContext;

void MapShop(BaseContext& context);

} // namespace pino
