#pragma once
#include "connection/backend/BackendRequestCommand.h"
#include "events/ScreenEvent.h"
#include "statistics/StatisticData.h"
#include "statistics/StatisticRequests.h"

namespace pino {

class AppConfig;
class KavrinUser;
class ScreenModel;
class TableStatisticPopupView;
class World;

// Most of it is for those who have premium: others see what that would bring them.
class StatisticCommand : public BackendRequestCommand {
protected:
    void OfferPremium();
    Inject<KavrinUser> user{this};
    Inject<World> world{this};
    Inject<AppConfig> config{this};
};

// StatisticEvent::STATISTIC_REQUESTED: another page of the open statistics.
class RequestStatisticCommand : public StatisticCommand {
public:
    void Execute() override;

protected:
    void Request(StatisticRequest wanted);
    void OnComplete(const Json& answer) override;
    virtual void OnStatsDataCreated(StatisticDataPtr data);

private:
    StatisticRequest request;
};

// StatisticEvent::STATISTICS: opens them once the first page is here.
class CreateStatisticPopupCommand : public RequestStatisticCommand {
public:
    void Execute() override;

protected:
    void OnStatsDataCreated(StatisticDataPtr data) override;

private:
    Inject<ScreenModel> screens{this};
    AppScreen askedFrom{};
};

// StatisticEvent::TABLE_STATISTIC_REQUESTED
class CreateTableStatisticPopupCommand : public StatisticCommand {
public:
    void Execute() override;

protected:
    void OnComplete(const Json& answer) override;
    void OnError(int errorCode) override;

private:
    void AskAgain() { dispatcher->Dispatch(TriggeringEvent()); }
    Ref<TableStatisticPopupView> popup;
};

class NoStatisticsDataPopupCommand : public Command {
public:
    void Execute() override;

private:
    Inject<World> world{this};
};

} // namespace pino
