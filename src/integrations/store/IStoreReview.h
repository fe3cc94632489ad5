#pragma once
#include "base/Callback.h"

namespace pino {

// The store's own dialog, in which the game is rated without being left. What comes of it is not told.
class IStoreReview {
public:
    virtual ~IStoreReview() = default;
    virtual void Prepare(Callback<bool> onReady) = 0;
    virtual void Show() = 0;
};

class NoStoreReview : public IStoreReview {
public:
    void Prepare(Callback<bool> onReady) override { onReady(false); }
    void Show() override {}
};

} // namespace pino
