#pragma once
#include <utility>
#include <vector>

#include "base/Signal.h"

namespace pino {

// For what may happen before anybody listens: the first listener gets all that came until then, in order.
template <class T>
class DeferredSignal {
public:
    template <class R, class F>
    void AddListener(R* receiver, F function) {
        signal.AddListener(receiver, function);
        isHeard = true;
        for (const T& value : std::exchange(waiting, {})) signal.Dispatch(value);
    }
    template <class R, class F>
    void RemoveListener(R* receiver, F function) {
        signal.RemoveListener(receiver, function);
    }
    void Dispatch(const T& value) {
        if (isHeard)
            signal.Dispatch(value);
        else
            waiting.push_back(value);
    }

private:
    Signal<const T&> signal;
    std::vector<T> waiting;
    bool isHeard = false;
};

} // namespace pino
