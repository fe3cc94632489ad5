#pragma once
#include <memory>
#include <span>
#include <tuple>
#include <type_traits>
#include <unordered_map>
#include <vector>

#include "base/Ref.h"
#include "wiring/Inject.h"

namespace pino {

// How a context provides the types that share one binding. Little is left to templates: there are hundreds of bindings.
class Binding {
public:
    // One object for all, made when it is first needed.
    Binding& ToSingleton() { return isSingleton = true, *this; }
    // For all contexts.
    Binding& CrossContext();

private:
    friend BaseContext;
    template <class... Keys>
    friend class BindingBuilder;

    struct Made {
        void* object;
        void (*destroy)(void*);
        Injectable* injectable; // or none
    };
    struct Key {
        TypeKey type;
        void* (*convert)(void*); // from the implementation: one object has several addresses
    };
    void SetValue(void* value, const Tracked* tracked);

    std::span<const Key> keys;
    Made (*create)() = nullptr;
    bool isSingleton = false;
    void* object = nullptr; // once there is one
    std::weak_ptr<const void> life;
    std::shared_ptr<void> token;              // the life of a value that knows none itself
    BaseContext* context = nullptr;           // made the binding, creates and owns the singleton
    std::shared_ptr<BaseContext> lastingHome; // for a shared binding that outlasts its context
};

// The bindings of each type. The last one holds; when it goes, the one before holds again.
using BindingTable = std::unordered_map<TypeKey, std::vector<std::shared_ptr<Binding>>>;

// What Bind<...>() returns. Without To or ToValue the first type itself is made, a new object for each injection.
template <class... Keys>
class BindingBuilder {
public:
    explicit BindingBuilder(Binding& aBinding) : binding(aBinding) {
        using First = std::tuple_element_t<0, std::tuple<Keys...>>;
        if constexpr (std::is_default_constructible_v<First> && (std::is_convertible_v<First*, Keys*> && ...))
            To<First>();
    }
    template <class T>
    Binding& To() {
        SetKeys<T>();
        binding.create = [] {
            T* made = new T;
            Injectable* injectable = nullptr;
            if constexpr (std::is_base_of_v<Injectable, T>) injectable = made;
            return Binding::Made{made, [](void* gone) { delete static_cast<T*>(gone); }, injectable};
        };
        return binding;
    }
    // The object belongs to the caller and outlives the context, or is Tracked.
    template <class T>
    Binding& ToValue(T& value) {
        SetKeys<T>();
        if constexpr (std::is_convertible_v<T*, const Tracked*>)
            binding.SetValue(&value, &value);
        else
            binding.SetValue(&value, nullptr);
        return binding;
    }
    Binding& ToSingleton() { return binding.ToSingleton(); }
    Binding& CrossContext() { return binding.CrossContext(); }

private:
    template <class T>
    void SetKeys() {
        static constexpr Binding::Key keys[] = {{TypeKey::Of<Keys>(), [](void* made) -> void* {
                                                     return static_cast<Keys*>(static_cast<T*>(made));
                                                 }}...};
        binding.keys = keys;
    }
    Binding& binding;
};

} // namespace pino
