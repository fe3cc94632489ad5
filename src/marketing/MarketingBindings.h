#pragma once

namespace pino {

class BaseContext;

// Who comes, who stays, and what leads them where. The outside services behind it are named in AppContext.
void MapMarketing(BaseContext& context);

} // namespace pino
