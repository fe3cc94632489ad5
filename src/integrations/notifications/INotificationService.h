#pragma once
#include <string>

namespace pino {

// Players can silence each kind by itself in their system's settings, which show its name and description.
struct NotificationChannel {
    std::string id, name, description;
};

namespace notificationChannels {
inline constexpr const char *daily = "DAILY_CHANNEL_ID", *tournament = "TOURNAMENT_CHANNEL_ID";
}
// Daily reminders have ids below this; those of tournaments are this and the tournament's id.
inline constexpr int firstTournamentNotification = 1000;

// Reminders that the system shows while the game does not run. One that it refuses is lost, and no error: nothing throws.
class INotificationService {
public:
    virtual ~INotificationService() = default;
    virtual void AddChannel(const NotificationChannel& channel) = 0;
    // Replaces the one of the same id.
    virtual void ScheduleNotification(double seconds, int id, const std::string& channelId, const std::string& title,
                                      const std::string& message) = 0;
    // Whether it still waits or is on the screen.
    virtual void RemoveScheduledNotification(int id) = 0;
};

// For systems that show none.
class NoNotifications : public INotificationService {
public:
    void AddChannel(const NotificationChannel&) override {}
    void ScheduleNotification(double, int, const std::string&, const std::string&, const std::string&) override {}
    void RemoveScheduledNotification(int) override {}
};

} // namespace pino
