#pragma once
#include <memory>
#include <string>
#include <string_view>

#include "wiring/TypeKey.h"

namespace pino {

// A context has made its bindings and knows its views. Heard by that context only.
enum class ContextEvent { START };

// A member of an enumeration with, perhaps, a payload of any type.
class Event {
public:
    explicit Event(EnumValue aKey) : key(aKey) {}
    template <class T>
    Event(EnumValue aKey, T payload) : key(aKey), data(new BoxOf<Stored<T>>(std::move(payload))) {}

    // Compares with a member: event.Key() == GameEvent::START.
    EnumValue Key() const { return key; }
    bool HasData() const { return data != nullptr; }
    // The payload. Throws when there is none or one of another type: both sides name exactly the same type.
    template <class T>
    const T& Data() const {
        if (const T* found = FindData<T>()) return *found;
        ThrowWrongData(TypeKey::Of<T>());
    }
    // For events with several payload types, or perhaps without one.
    template <class T>
    const T* FindData() const {
        const bool fits = data && data->type == TypeKey::Of<T>();
        return fits ? &static_cast<const BoxOf<T>&>(*data).value : nullptr;
    }

private:
    struct Box {
        explicit Box(TypeKey aType) : type(aType) {}
        virtual ~Box() = default;
        const TypeKey type;
    };
    template <class T>
    struct BoxOf : Box {
        template <class V>
        explicit BoxOf(V&& aValue) : Box(TypeKey::Of<T>()), value(std::forward<V>(aValue)) {}
        const T value;
    };
    // Texts arrive as std::string, however they were written.
    template <class T>
    using Stored = std::conditional_t<std::is_convertible_v<T, std::string_view>, std::string, T>;
    [[noreturn]] void ThrowWrongData(TypeKey wanted) const;

    EnumValue key;
    std::shared_ptr<const Box> data;
};

} // namespace pino
