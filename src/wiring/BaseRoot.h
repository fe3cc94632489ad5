#pragma once
#include <memory>

#include "runtime/Component.h"
#include "wiring/Inject.h"

namespace pino {

// The root of a scene: owns the context for everything below. Derive from it, call StartContext in
// OnInstantiate. Destroying it destroys the context.
class BaseRoot : public Component, public Injectable {
public:
    BaseRoot();
    ~BaseRoot() override;
    const std::shared_ptr<BaseContext>& Context() const { return ownContext; }

private:
    friend BaseContext;
    void OnUnregister() final;
    std::shared_ptr<BaseContext> ownContext;
};

} // namespace pino
