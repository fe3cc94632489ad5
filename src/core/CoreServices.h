#pragma once

namespace pino {

class BaseContext;

// Makes the services of this folder and the runtime's known to all contexts, and lets popup binders open
// templates. The first context calls it in mapBindings. Afterwards: Inject<AppConfig>, Inject<SoundService>,
// Inject<Localisation>, Inject<Sprites>, Inject<Screen>.
void BindCoreServices(BaseContext& context);

} // namespace pino
