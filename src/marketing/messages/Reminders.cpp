/*
 * Schedules seven reminders at fixed distances from the moment of the call, in the current
 * language. Each call replaces the reminders of the one before, so a new start moves them all
 * further away. Reminders does this again when the language changes, as the texts are translated
 * at scheduling time.
 */
#include "marketing/messages/Reminders.h"

#include <fmt/format.h>

#include "integrations/notifications/INotificationService.h"
#include "runtime/World.h"
#include "runtime/text/Localisation.h"

namespace pino {

void ScheduleReminders(INotificationService& notifications, World& world, double secondsPerHour) {
    const auto& texts = world.System<Localisation>();
    const auto addChannel = [&](const char* id, const std::string& name) {
        const std::string term = "game/notification_channels/" + name;
        notifications.AddChannel({id, texts.Translate(term + "_title"), texts.Translate(term + "_description")});
    };
    addChannel(notificationChannels::daily, "daily");
    addChannel(notificationChannels::tournament, "tournaments");

    for (const int hours : {24, 48, 96, 168, 240, 288, 312}) { // they are the ids, too
        // The same id as in the last call, so the old reminder goes before the new one is set.
        notifications.RemoveScheduledNotification(hours);
        const std::string message = fmt::format("lang/notifications/daily_bonus/msg_{}", world.GetRandom().Below(7));
        // At 3600 seconds an hour the first comes after 86400 seconds. Shorter hours change only
        // the delay, not the id.
        notifications.ScheduleNotification(hours * secondsPerHour, hours, notificationChannels::daily,
                                            texts.Translate("lang/notifications/daily_bonus/title_0"),
                                            texts.Translate(message));
    }
}

void Reminders::OnInjected() { world->System<Localisation>().onLanguageChanged.AddListener(this, &Reminders::Schedule); }

} // namespace pino
