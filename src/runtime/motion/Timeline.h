#pragma once
#include <span>
#include <vector>

#include "base/Callback.h"
#include "runtime/Component.h"

namespace pino {

// A track of clips on which a component of the same object shows something. Each frame it hears how much
// every clip counts; where two overlap, one blends into the next.
class Timeline : public Component {
public:
    struct Clip {
        double start = 0, duration = 1;
    };
    struct Input {
        double weight, time, duration; // weight 0: not now; `time` into the clip
    };

    void SetClips(std::vector<Clip> newClips); // in the order of their starts
    template <class T, class F>
    void SetReceiver(T* owner, F function) {
        receiver.emplace(owner, function);
    }

    // From its beginning, also when it is playing. Hidden it goes on without showing; a last call after the
    // end, with all weights 0, leaves everything at rest.
    void Play();
    void Stop() { isPlaying = false; }
    bool IsPlaying() const { return isPlaying; }
    double Duration() const;

    void OnFrame() override;

private:
    void Show(double time);
    std::vector<Clip> clips;
    std::optional<Callback<std::span<const Input>>> receiver;
    double begin = 0;
    bool isPlaying = false;
};

} // namespace pino
