#pragma once
#include <memory>
#include <vector>

#include "runtime/Component.h"
#include "wiring/EventDispatcher.h"
#include "wiring/Inject.h"

namespace pino {

class MediatorBase;

// Base of the views: shows things and raises signals. When it registers, which is once after its creation, it
// joins the context of the nearest BaseRoot above (without one: the first context), in this order: its
// members are filled, OnInjected, UpdateListeners(true), then its mediators. When it is destroyed the
// mediators leave first, then UpdateListeners(false), then OnDestroyed.
class BaseView : public Component, public Injectable {
public:
    BaseView();
    ~BaseView() override;

    virtual void UpdateListeners(bool toAdd) { (void)toAdd; }

    Inject<EventDispatcher> dispatcher{this};

private:
    friend class BaseContext;
    void OnRegister() final;
    void OnUnregister() final;

    struct Registration {
        std::shared_ptr<BaseContext> context;
        std::vector<std::unique_ptr<MediatorBase>> mediators;
        bool isDone = false;
    } registration;
};

} // namespace pino
