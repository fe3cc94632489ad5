#pragma once

namespace pino {

// What others need to know of the tutorial.
struct TutorialProgress {
    bool isFinalState = false; // leaving needs no question any more
};

} // namespace pino
