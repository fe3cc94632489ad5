#pragma once
#include <vector>

#include "base/Signal.h"

namespace pino {

enum class ContextType { NONE, APP, LOBBY, SERVER, GAME, LOGIN, TOURNAMENT, TUTORIAL, TEST };

// The contexts that have started, in that order. Two of one kind are listed twice.
class ContextModel {
public:
    Signal<> onChange;

    void Add(ContextType type) {
        loaded.push_back(type);
        onChange.Dispatch();
    }
    void Remove(ContextType type) {
        const auto found = std::find(loaded.begin(), loaded.end(), type);
        if (found != loaded.end()) loaded.erase(found);
        onChange.Dispatch();
    }
    bool IsLoaded(ContextType type) const {
        return std::find(loaded.begin(), loaded.end(), type) != loaded.end();
    }
    const std::vector<ContextType>& Loaded() const { return loaded; }

private:
    std::vector<ContextType> loaded;
};

} // namespace pino
