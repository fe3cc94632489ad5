#pragma once
#include <memory>
#include <typeindex>
#include <unordered_map>
#include <vector>

#include "wiring/BaseMediator.h"

namespace pino {

using MediatorFactory = std::unique_ptr<MediatorBase> (*)(BaseView&);

template <class View>
class MediationBinding {
public:
    explicit MediationBinding(std::vector<MediatorFactory>& aFactories) : factories(aFactories) {}
    template <class Mediator>
    MediationBinding& To() {
        factories.push_back([](BaseView& view) -> std::unique_ptr<MediatorBase> {
            auto mediator = std::make_unique<Mediator>();
            mediator->view = static_cast<View*>(&view);
            return mediator;
        });
        return *this;
    }

private:
    std::vector<MediatorFactory>& factories;
};

// Which mediators the views of exactly one type get in a context.
class MediationBinder {
public:
    // Replaces what was bound to this view in this context.
    template <class View>
    MediationBinding<View> Bind() {
        auto& factories = bindings[typeid(View)];
        factories.clear();
        return MediationBinding<View>(factories);
    }
    const std::vector<MediatorFactory>* Find(const std::type_info& view) const {
        const auto found = bindings.find(view);
        return found == bindings.end() ? nullptr : &found->second;
    }

private:
    std::unordered_map<std::type_index, std::vector<MediatorFactory>> bindings;
};

} // namespace pino
