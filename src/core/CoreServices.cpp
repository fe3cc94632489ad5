/*
 * Makes systems of the World, and a content service that the context creates, injectable in all
 * contexts.
 */
#include "core/CoreServices.h"

#include "core/assets/ContentService.h"
#include "core/assets/Library.h"
#include "core/config/AppConfig.h"
#include "core/links/KavrinShare.h"
#include "core/links/WebService.h"
#include "core/sound/SoundService.h"
#include "runtime/draw/Sprites.h"
#include "runtime/text/Localisation.h"
#include "wiring/BaseContext.h"
#include "wiring/SharedWiring.h"

namespace pino {

void BindCoreServices(BaseContext& context) {
    World& world = context.GetWorld();
    // Expands to one binding for each type listed. They cannot be deduced from arguments, hence
    // the call by operator() with the types written out.
    const auto bind = [&]<class... S>() {
        (context.Bind<S>().ToValue(world.System<S>()).CrossContext(), ...);
    };
    bind.operator()<AppConfig, SoundService, WebService, KavrinShare, Localisation, Sprites, Screen>();

    context.Bind<ContentService>().ToSingleton().CrossContext();
    ConnectPopupBinders(context);
}

void ConnectPopupBinders(BaseContext& context) {
    // Holds the World by reference, so it must not be called after the World has gone.
    context.Shared()->openPopup = [&world = context.GetWorld()](EnumValue id) {
        if (const auto templateId = id.As<TemplateId>()) Library::Instantiate(*templateId, world);
    };
}

} // namespace pino
