/*
 * Binds the screen's state and the black fader as singletons shared across contexts.
 */
#include "core/context/AppContext.h"
#include "core/screens/ScreenModel.h"
#include "core/screens/TransitionService.h"

namespace pino {

void AppContext::MapNavigation() {
    Bind<ScreenModel>().ToSingleton().CrossContext();
    Bind<TransitionService>().ToSingleton().CrossContext();
}

} // namespace pino
