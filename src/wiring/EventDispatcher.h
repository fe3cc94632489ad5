#pragma once
#include <memory>
#include <unordered_map>
#include <vector>

#include "base/Signal.h"
#include "wiring/Event.h"

namespace pino {

class BaseContext;

// Reacts to every event of a dispatcher, before its listeners.
class Triggerable {
public:
    virtual void Trigger(const Event& event) = 0;
    virtual bool IsBound(EnumValue key) const = 0;

protected:
    ~Triggerable() = default;
};

// Tells events at once: first the commands bound to them, then the listeners; shared events then in all other
// contexts. An exception ends one receiver and is logged with the event's name.
class EventDispatcher {
public:
    EventDispatcher() = default;
    explicit EventDispatcher(BaseContext& aContext) : context(&aContext) {}
    EventDispatcher(const EventDispatcher&) = delete;

    void Dispatch(EnumValue key) { Dispatch(Event(key)); }
    // Listeners must name exactly the payload's type; where it would differ, give it: Dispatch<IPopup*>(key, this).
    template <class T>
    void Dispatch(EnumValue key, T payload) {
        Dispatch(Event(key, std::move(payload)));
    }
    void Dispatch(const Event& event);

    // `function` takes nothing, the payload, or the event: void OnMoved(), (const CardMove&), (const Event&).
    // Listeners that are added or removed meanwhile count from the next event on.
    template <class T, class F>
    void AddListener(EnumValue key, T* receiver, F function) {
        listeners[key].Add(MakeListener(receiver, function));
    }
    template <class T, class F>
    void RemoveListener(EnumValue key, T* receiver, F function) {
        listeners[key].RemoveLast(MakeListener(receiver, function));
    }
    template <class T, class F>
    void UpdateListener(bool toAdd, EnumValue key, T* receiver, F function) {
        if (toAdd)
            AddListener(key, receiver, function);
        else
            RemoveListener(key, receiver, function);
    }

    // Whether a command or a popup of any context answers the event; listeners don't count.
    bool IsAnswered(EnumValue key) const;

    void AddTriggerable(Triggerable& triggerable) { triggerables.push_back(&triggerable); }

private:
    friend class SharedWiring;
    friend class BaseContext;
    using Listener = Callback<const Event&>;

    template <class T, class F>
    static Listener MakeListener(T* receiver, F function) {
        return {receiver, function};
    }
    template <class T, class C, class P>
    static Listener MakeListener(T* receiver, void (C::*function)(P)) {
        using Data = std::remove_cvref_t<P>;
        if constexpr (std::is_same_v<Data, Event>)
            return {receiver, function};
        else
            return {receiver, function,
                    [=](const Event& event) { (receiver->*function)(event.Data<Data>()); }};
    }
    void DispatchHere(const Event& event, bool toCommandsOnly = false);

    BaseContext* context = nullptr;
    std::vector<Triggerable*> triggerables;
    std::unordered_map<EnumValue, CallbackList<const Event&>> listeners;
};

} // namespace pino
