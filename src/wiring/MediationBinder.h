/*
 * Keeps, for each view type, a list of functions that make its mediators. Bind creates the list
 * under the view's typeid and returns a small handle, whose To appends one function per mediator
 * and can be chained.
 */
#pragma once
#include <memory>
#include <source_location>
#include <typeindex>
#include <unordered_map>
#include <vector>

#include "wiring/BaseMediator.h"

namespace pino {

using MediatorFactory = MediatorBase* (*)(BaseView&);
using MediatorFactories = std::vector<MediatorFactory>;

[[noreturn]] void ThrowBoundTwice(const std::string& what, std::source_location first, std::source_location second);

template <class View>
class MediationBinding {
public:
    explicit MediationBinding(MediatorFactories& aFactories) : factories(aFactories) {}
    template <class Mediator>
    MediationBinding& To() {
        // Captures nothing, so it converts to the plain function pointer MediatorFactory. The
        // unchecked cast relies on the list being used only for views of exactly the type it was
        // bound for.
        factories.push_back([](BaseView& view) -> MediatorBase* {
            auto* mediator = new Mediator;
            mediator->view = static_cast<View*>(&view);
            return mediator;
        });
        return *this;
    }

private:
    // Points into the binder's map. An unordered_map keeps its elements in place when it grows, so
    // later binds don't disturb this reference.
    MediatorFactories& factories;
};

// Which mediators the views of exactly one type get in a context.
class MediationBinder {
public:
    explicit MediationBinder(BaseContext& aContext) : context(aContext) {}

    // Throws when another feature of the context has bound this view.
    template <class View>
    MediationBinding<View> Bind(std::source_location place = std::source_location::current()) {
        return MediationBinding<View>(Add(typeid(View), place));
    }
    const MediatorFactories* Find(const std::type_info& view) const;

private:
    struct Bound {
        std::source_location place;
        MediatorFactories factories;
    };
    MediatorFactories& Add(const std::type_info& view, std::source_location place);
    BaseContext& context;
    std::unordered_map<std::type_index, Bound> bindings;
};

} // namespace pino
