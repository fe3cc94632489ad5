#pragma once
#include "base/Signal.h"

namespace pino {

enum class ProgressType {
    NORMAL,    // measured
    FAKE,      // nothing can be measured: a count that slows down is shown
    INVISIBLE, // no count at all
    UNSEEN     // only keeps off presses: another sign follows at once
};

// Something that takes a while: AppEvent::LOAD_GENERIC covers the screen until it is done.
class IProgress {
public:
    virtual ~IProgress() = default;
    virtual void Stop() = 0; // gives up, and raises onStopped
    virtual float Progress() const = 0; // 0 to 1
    virtual ProgressType Type() const = 0;
    Signal<> onStopped;
};

// An answer that is waited for: nobody knows how long it takes.
//
//     progress = std::make_shared<AnswerProgress>();
//     dispatcher->Dispatch<std::shared_ptr<IProgress>>(AppEvent::LOAD_GENERIC, progress);
class AnswerProgress : public IProgress {
public:
    bool isDone = false;
    void Stop() override { onStopped.Dispatch(); } // the cover goes; what was asked for goes on unless a listener ends it
    float Progress() const override { return isDone ? 1 : 0; }
    ProgressType Type() const override { return ProgressType::FAKE; }
};

} // namespace pino
