#pragma once
#include <deque>
#include <string>

namespace pino {

class Clock;
class SceneObject;

// What a random player did last, to understand a failure.
class History {
public:
    explicit History(const Clock& aClock) : clock(aClock) {}
    void Note(const std::string& what);
    void Note(const std::string& what, const SceneObject& object);
    std::string Text() const;

private:
    const Clock& clock;
    std::deque<std::string> lines;
};

} // namespace pino
