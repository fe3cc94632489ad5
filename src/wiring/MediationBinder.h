#pragma once
#include <memory>
#include <typeindex>
#include <unordered_map>
#include <vector>

#include "wiring/BaseMediator.h"

namespace pino {

using MediatorFactory = MediatorBase* (*)(BaseView&);
using MediatorFactories = std::vector<MediatorFactory>;

template <class View>
class MediationBinding {
public:
    explicit MediationBinding(MediatorFactories& aFactories) : factories(aFactories) {}
    template <class Mediator>
    MediationBinding& To() {
        factories.push_back([](BaseView& view) -> MediatorBase* {
            auto* mediator = new Mediator;
            mediator->view = static_cast<View*>(&view);
            return mediator;
        });
        return *this;
    }

private:
    MediatorFactories& factories;
};

// Which mediators the views of exactly one type get in a context.
class MediationBinder {
public:
    // Replaces what was bound to this view in this context.
    template <class View>
    MediationBinding<View> Bind() {
        return MediationBinding<View>(Renew(typeid(View)));
    }
    const MediatorFactories* Find(const std::type_info& view) const;

private:
    MediatorFactories& Renew(const std::type_info& view);
    std::unordered_map<std::type_index, MediatorFactories> bindings;
};

} // namespace pino
