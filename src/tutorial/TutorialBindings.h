#pragma once
#include "wiring/BaseContext.h"

namespace pino {

class ComponentTypes;

// How the tutorial is left and begun again. For all scenes.
void MapTutorial(BaseContext& context);
void RegisterTutorialTypes(ComponentTypes& types);

// Its scene has a table of its own, which knows nothing of any server.
class TutorialContext : public BaseContext {
public:
    TutorialContext() : BaseContext(ContextType::TUTORIAL) {}

protected:
    void mapBindings() override;
};

class TutorialRoot : public BaseRoot {
    void OnInstantiate() override;
};

} // namespace pino
