#pragma once

namespace pino {

class BaseContext;

// For builds that have none of them: each does nothing, and says so.
void BindNoOutsideServices(BaseContext& context);

} // namespace pino
