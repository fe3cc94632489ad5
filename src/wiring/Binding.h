#pragma once
#include <memory>
#include <tuple>
#include <type_traits>
#include <unordered_map>
#include <vector>

#include "base/Ref.h"
#include "wiring/Inject.h"

namespace pino {

// How a context provides the types of one binding.
struct Binding {
    struct Made {
        std::shared_ptr<void> object;
        Injectable* injectable; // or none
    };
    struct Key {
        TypeKey type;
        void* (*convert)(void*); // from the implementation: one object has several addresses
    };
    std::vector<Key> keys;
    Made (*create)() = nullptr;
    bool isSingleton = false;
    void* object = nullptr; // once there is one
    std::weak_ptr<const void> life;
    std::shared_ptr<void> token;              // the life of a value that knows none itself
    BaseContext* context = nullptr;           // made the binding, creates and owns the singleton
    std::shared_ptr<BaseContext> lastingHome; // for a shared binding that outlasts its context

    template <class T, class... Types>
    void SetKeys() {
        keys = {{TypeKey::Of<Types>(),
                 [](void* made) -> void* { return static_cast<Types*>(static_cast<T*>(made)); }}...};
    }
    template <class T>
    void MakeBy() {
        create = [] {
            T* made = new T;
            Injectable* injectable = nullptr;
            if constexpr (std::is_base_of_v<Injectable, T>) injectable = made;
            return Made{{static_cast<void*>(made), [](void* gone) { delete static_cast<T*>(gone); }},
                        injectable};
        };
    }
};

// The bindings of each type. The last one holds; when it goes, the one before holds again.
using BindingTable = std::unordered_map<TypeKey, std::vector<std::shared_ptr<Binding>>>;

void ShareBinding(BaseContext& context, const std::shared_ptr<Binding>& binding);

// What Bind<...>() returns. Without To or ToValue the first type itself is made, a new object for each
// injection.
template <class... Keys>
class BindingBuilder {
public:
    BindingBuilder(BaseContext& aContext, std::shared_ptr<Binding> aBinding)
        : context(aContext), binding(std::move(aBinding)) {
        using First = std::tuple_element_t<0, std::tuple<Keys...>>;
        if constexpr (std::is_default_constructible_v<First> && (std::is_convertible_v<First*, Keys*> && ...))
            To<First>();
    }

    template <class T>
    BindingBuilder& To() {
        binding->SetKeys<T, Keys...>();
        binding->template MakeBy<T>();
        return *this;
    }
    // The object belongs to the caller and outlives the context, or is Tracked.
    template <class T>
    BindingBuilder& ToValue(T& value) {
        binding->SetKeys<T, Keys...>();
        binding->isSingleton = true;
        binding->object = &value;
        if constexpr (std::is_convertible_v<T*, const Tracked*>)
            binding->life = value.Life();
        else
            binding->life = binding->token = std::make_shared<char>();
        return *this;
    }
    // One object for all, made when it is first needed.
    BindingBuilder& ToSingleton() {
        binding->isSingleton = true;
        return *this;
    }
    // For all contexts.
    BindingBuilder& CrossContext() {
        ShareBinding(context, binding);
        return *this;
    }

private:
    BaseContext& context;
    std::shared_ptr<Binding> binding;
};

} // namespace pino
