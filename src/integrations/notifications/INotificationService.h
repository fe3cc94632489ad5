#pragma once
#include <string>

namespace pino {

// What the device tells the player while he does something else.
struct LocalNotification {
    int id = 0; // a second one with this id replaces the first
    double seconds = 0; // from now; below 0: it is too late for it
    std::string title = {}, text = {};
    std::string icon = {}, largeIcon = {};
};

class INotificationService {
public:
    virtual ~INotificationService() = default;
    virtual void Schedule(const LocalNotification& notification) = 0;
    virtual void Withdraw(int id) = 0;
};

class NoNotifications : public INotificationService {
    void Schedule(const LocalNotification&) override {}
    void Withdraw(int) override {}
};

} // namespace pino
