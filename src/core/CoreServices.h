#pragma once

namespace pino {

class BaseContext;

// Makes the services of this folder and the runtime's known to all contexts, and lets popup binders open
// templates. The application's context calls it; tests with a context of their own can, too. Afterwards
// everybody can inject AppConfig, SoundService, WebService, ContentService, Localisation, Sprites and Screen.
void BindCoreServices(BaseContext& context);
// Popup binders know no templates by themselves.
void ConnectPopupBinders(BaseContext& context);

} // namespace pino
