#pragma once
#include <functional>

namespace pino {

// Some systems let nobody recognise a player elsewhere before they have asked him by a dialog of their own.
class ITrackingPermission {
public:
    virtual ~ITrackingPermission() = default;
    virtual bool MustAsk() const = 0; // he has not answered yet
    virtual void Ask(std::function<void(bool isAllowed)> onAnswer) = 0;
};

// For systems that ask nothing.
class NoTrackingPermission : public ITrackingPermission {
public:
    bool MustAsk() const override { return false; }
    void Ask(std::function<void(bool)>) override {}
};

} // namespace pino
