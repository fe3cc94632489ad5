#pragma once
#include "wiring/Command.h"

namespace pino {

class INotificationService;
class World;

// Invites players who stay away for some days, at most seven times. Developers let their hours pass faster.
void ScheduleReminders(INotificationService& notifications, World& world, double secondsPerHour = 3600);

// In the language that the player speaks now.
class Reminders : public Injectable {
public:
    void OnInjected() override;
    void Schedule() { ScheduleReminders(*notifications, *world); }

private:
    Inject<INotificationService> notifications{this};
    Inject<World> world{this};
};

// At each start.
class CheckGenericNotificationsCommand : public Command {
public:
    void Execute() override { reminders->Schedule(); }

private:
    Inject<Reminders> reminders{this};
};

} // namespace pino
