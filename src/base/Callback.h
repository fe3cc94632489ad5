#pragma once
#include <array>
#include <cstring>
#include <functional>
#include <memory>
#include <type_traits>
#include <typeinfo>

#include "base/Ref.h"

namespace pino {

// A function bound to a receiver. Two callbacks are equal when receiver and function are, so a listener is
// removed by naming it again. Calls to a receiver that is Tracked and gone do nothing.
template <class... Args>
class Callback {
public:
    // `function` is a member of T or any callable; it may take fewer arguments than are handed on: none.
    template <class T, class F>
    Callback(T* receiver, F function) : object(receiver), kind(&typeid(F)) {
        if constexpr (std::is_member_function_pointer_v<F>) {
            static_assert(sizeof(F) <= sizeof(code));
            std::memcpy(code.data(), &function, sizeof(F));
            call = [receiver, function](Args... args) {
                if constexpr (std::is_invocable_v<F, T*, Args...>)
                    (receiver->*function)(args...);
                else
                    (receiver->*function)();
            };
        } else {
            call = [function](Args... args) {
                if constexpr (std::is_invocable_v<const F&, Args...>)
                    function(args...);
                else
                    function();
            };
        }
        if constexpr (std::is_convertible_v<T*, const Tracked*>) {
            if (receiver) {
                life = receiver->Life();
                isTracked = true;
            }
        }
    }

    void operator()(Args... args) const {
        if (!IsGone()) call(args...);
    }
    bool IsGone() const { return isTracked && life.expired(); }
    const void* Receiver() const { return object; }
    friend bool operator==(const Callback& a, const Callback& b) {
        return a.object == b.object && *a.kind == *b.kind && a.code == b.code;
    }

private:
    const void* object;
    const std::type_info* kind;
    std::array<std::byte, 2 * sizeof(void*)> code{};
    std::function<void(Args...)> call;
    std::weak_ptr<const void> life;
    bool isTracked = false;
};

} // namespace pino
