#pragma once
#include <algorithm>
#include <cstddef>

namespace pino {

// What comes from outside is bounded where it enters, and what it makes others wait for, too. Behind that nobody needs to
// ask again.

// Counts while something is read: a few bytes must not ask for much memory, nor for a deep stack.
class ReadingLimit {
public:
    constexpr ReadingLimit(int aMostDepth, std::size_t theMostValues) : mostDepth(aMostDepth), mostValues(theMostValues) {}
    // Both are false when it is too much.
    constexpr bool Enter() { return ++depth <= mostDepth; }
    constexpr bool Count() { return ++values <= mostValues; }
    constexpr void Leave() { --depth; }

private:
    int mostDepth, depth = 0;
    std::size_t mostValues, values = 0;
};

// Counts the bytes that wait for one peer, and through `total` those of all its like. Nobody may keep more than is left for
// the others, so that many who do not read leave room for those who do.
class WaitingLimit {
public:
    explicit WaitingLimit(std::size_t theMost, WaitingLimit* aTotal = nullptr) : most(theMost), total(aTotal) {}
    ~WaitingLimit() { Remove(waiting); }
    WaitingLimit(const WaitingLimit&) = delete;

    // False when it is too much; counted all the same, until it is removed.
    bool Add(std::size_t bytes) {
        waiting += bytes;
        if (total) total->Add(bytes);
        return waiting <= std::min(most, total ? total->Left() : most);
    }
    void Remove(std::size_t bytes) {
        waiting -= bytes;
        if (total) total->Remove(bytes);
    }
    void RemoveAll() { Remove(waiting); }
    std::size_t Left() const { return most - std::min(most, waiting); }

private:
    const std::size_t most;
    WaitingLimit* const total;
    std::size_t waiting = 0;
};

} // namespace pino
