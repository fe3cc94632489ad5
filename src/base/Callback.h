#pragma once
#include <array>
#include <cstring>
#include <functional>
#include <memory>
#include <type_traits>
#include <typeinfo>

#include "base/Ref.h"

namespace pino {

// A receiver that its callbacks keep alive, and that hears when one of them throws.
class CallbackKeeper : public Tracked {
public:
    virtual std::shared_ptr<CallbackKeeper> Keep() = 0;
    virtual void OnCallbackError() = 0; // inside the catch block

protected:
    ~CallbackKeeper() = default;
};

// A function bound to a receiver. Two callbacks are equal when receiver and function are, so a listener is
// removed by naming it again. Calls to a receiver that is Tracked and gone do nothing.
template <class... Args>
class Callback {
public:
    // `function` is a member of T or any callable; it may take fewer arguments than are handed on: none.
    template <class T, class F>
    Callback(T* receiver, F function) : Callback(receiver, function, [receiver, function](Args... args) {
        if constexpr (std::is_member_function_pointer_v<F>) {
            if constexpr (std::is_invocable_v<F, T*, Args...>) (receiver->*function)(args...);
            else (receiver->*function)();
        } else {
            if constexpr (std::is_invocable_v<const F&, Args...>) function(args...);
            else function();
        }
    }) {}
    // Known by `function`, but run through `howToCall`.
    template <class T, class F>
    Callback(T* receiver, F function, std::function<void(Args...)> howToCall)
        : object(receiver), kind(&typeid(F)), call(std::move(howToCall)) {
        if constexpr (std::is_member_function_pointer_v<F>) {
            static_assert(sizeof(F) <= sizeof(code));
            std::memcpy(code.data(), &function, sizeof(F));
        }
        if constexpr (std::is_convertible_v<T*, const Tracked*>) {
            if (receiver) {
                life = receiver->Life();
                isTracked = true;
            }
        }
        if constexpr (std::is_convertible_v<T*, CallbackKeeper*>)
            if (receiver) keeper = static_cast<CallbackKeeper*>(receiver)->Keep();
    }

    void operator()(Args... args) const {
        if (IsGone()) return;
        if (!keeper) return call(args...);
        try {
            call(args...);
        } catch (...) {
            keeper->OnCallbackError();
        }
    }
    bool KeepsReceiver() const { return keeper != nullptr; }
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
    std::shared_ptr<CallbackKeeper> keeper;
    bool isTracked = false;
};

} // namespace pino
