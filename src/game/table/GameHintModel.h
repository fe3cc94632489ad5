#pragma once
#include <memory>
#include <vector>

#include "base/Ref.h"

namespace pino {

// A hint over the table.
class IGameHint {
public:
    virtual int Priority() const = 0;
    virtual void Show() = 0;
    virtual void Hide() = 0;
    virtual void Destroy() = 0;
    virtual const Tracked& AsTracked() const = 0; // return *this;

protected:
    ~IGameHint() = default;
};

// Of all hints that are wanted, the one with the highest priority is shown.
class GameHintModel {
public:
    // A hint that is gone no longer counts.
    void AddHint(IGameHint* hint);
    void RemoveHint(const IGameHint* hint);
    void ShowNext();
    void Clear(); // destroys them all

private:
    struct Entry {
        IGameHint* hint;
        std::weak_ptr<const void> life;
    };
    void DropGone();
    std::vector<Entry> hints;
};

} // namespace pino
