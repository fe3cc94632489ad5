/*
 * Opens the form for a new table, sends the finished choice to the server and explains the first
 * table once. A choice is tracked, checked by IsAllowed, sent, and then awaited behind a progress
 * display. The isOpening flag of the GamelistModel ties the steps together: the wait ends when it
 * falls, and the explanation appears only while it is set.
 */
#include "lobby/create/CreateCommands.h"

#include "connection/preferences/CookieService.h"
#include "connection/preferences/PreferenceStore.h"
#include "connection/server/IServer.h"
#include "connection/user/KavrinUser.h"
#include "core/assets/Library.h"
#include "core/config/AppConfig.h"
#include "core/popups/IProgress.h"
#include "events/AppEvent.h"
#include "events/ClanEvent.h"
#include "events/PremiumTour.h"
#include "game/table/GameModel.h"
#include "game/table/TableTracking.h"
#include "integrations/analytics/IAnalyticsService.h"
#include "lobby/create/TableCreation.h"
#include "lobby/tables/GamelistModel.h"
#include "lobby/tables/JoinCommands.h"
#include "people/ClanMembership.h"
#include "wiring/BaseContext.h"

namespace pino {

void CreateTablePopupCommand::Execute() {
    Library::Instantiate(config->ForFlow(TemplateId::PINO_POPUP_CREATE_TABLE, TemplateId::PINO_POPUP_CREATE_TABLE_DESKTOP), *world);
}

void TableCreateCommand::Execute() {
    const auto& choice = Data<TableData>();
    // Tracked before the check, so refused attempts are counted too.
    analytics->Track(AnalyticsEventType::GAME_TABLE_CREATE, TableParameters(choice, choice.Jackpot(config->chipsTribute)));
    if (!IsAllowed(choice)) return;
    server->Send(ServerCommandTypes::GAME_LIST_ADD, WriteTableChoice(choice));
    // AwaitTable stops as soon as isOpening is false, so the opening has to begin before the
    // routine starts.
    tables->BeginOpening();
    StartRoutine(AwaitTable());
    table->requiredTrust = choice.requiredTrust, table->requiredExp = choice.requiredExp;
    SaveTableChoice(*preferences, choice);
}

// The form is closed: a second press would reach the tables behind it.
Routine TableCreateCommand::AwaitTable() {
    const auto progress = std::make_shared<AnswerProgress>();
    dispatcher->Dispatch<std::shared_ptr<IProgress>>(AppEvent::LOAD_GENERIC, progress);
    // A destroyed context also ends the wait. After it only the shared progress is touched until
    // the context has been tested again.
    co_await Until([this] { return Context().IsDestroyed() || !tables->isOpening; }, 15);
    progress->isDone = true;
    // A flag that is still set means the time ran out. The exchange clears it in the same step, so
    // the opening does not stay pending.
    if (!Context().IsDestroyed() && std::exchange(tables->isOpening, false))
        TellNoAnswer(*world);
}

// Stops at the first obstacle, so the player gets one message at a time. Without premium, a
// required trust of 50 already ends at NeedsPremium, and chips are not looked at.
bool TableCreateCommand::IsAllowed(const TableData& choice) {
    if (Tell(*world, StakeLack(*user, choice.input))) return false;
    if (!choice.rules.empty() && NeedsPremium()) return false;
    if (choice.privacy == GamePrivacy::PRIVATE && NeedsPremium()) return false;
    if (choice.privacy == GamePrivacy::CLAN_INTERNAL && !MayInviteClan()) return false;
    if ((choice.requiredExp > 0 || choice.requiredTrust > 0) && NeedsPremium()) return false;
    if (Tell(*world, SkillOrTrustLack(*user, choice.requiredExp, choice.requiredTrust))) return false;
    if (user->Chips() >= choice.input) return true;
    dispatcher->Dispatch(ServerCommandTypes::NOT_ENOUGH_CHIPS); // last: nobody buys chips for a table that is not for him
    return false;
}

// Asking has an effect: when the answer is true, the tour or a message has already been started.
// Callers therefore test it last in their conditions.
bool TableCreateCommand::NeedsPremium() {
    if (user->HasPremium()) return false;
    if (dispatcher->IsAnswered(AppEvent::PREMIUM_TOUR))
        dispatcher->Dispatch(AppEvent::PREMIUM_TOUR, PremiumTourData{PremiumTriggerType::TABLE_CREATE, PremiumTourType::RULES});
    else
        TellPlayer(*world, IconType::PREMIUM, "lang/generic/attention", "lang/errors/codes/ERROR_PREMIUM_REQUIRED");
    return true;
}

// Clans play among themselves while they take part in the league. Only who may buy the ticket is asked about it.
bool TableCreateCommand::MayInviteClan() {
    const ClanMembershipPtr clan = user->MyClan();
    if (clan && clan->clanData.LeagueRemainingTime(world->GetClock()) > 0) return true;
    // A role may buy when its value is at most roleSetting. Without a clan, the plain message
    // follows.
    if (clan && clan->clanRole <= clan->clanData.roleSetting && dispatcher->IsAnswered(ClanEvent::LEAGUE_SUBSCRIPTION))
        dispatcher->Dispatch(ClanEvent::LEAGUE_SUBSCRIPTION, clan);
    else
        TellPlayer(*world, IconType::POSITIVE, "lang/generic/attention", "lang/lobby/create_table/no_league");
    return false;
}

void FirstTableCommand::Execute() {
    if (!Data<GamelistEntryPtr>() || !tables->isOpening || cookies->GetBool(CookieType::TABLE_CREATE_NO_PREMIUM)) return;
    Library::Instantiate(TemplateId::POPUP_FIRST_TIME_TABLE_CREATION, *world);
    cookies->SetBool(CookieType::TABLE_CREATE_NO_PREMIUM, true);
}

} // namespace pino
