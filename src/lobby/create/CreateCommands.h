#pragma once
#include "wiring/Command.h"

namespace pino {

class AppConfig;
class CookieService;
class GameModel;
class GamelistModel;
class IAnalyticsService;
class IPreferenceStore;
class IServer;
class KavrinUser;
class World;
struct TableData;

class CreateTablePopupCommand : public Command {
public:
    void Execute() override;

private:
    Inject<AppConfig> config{this};
    Inject<World> world{this};
};

// Opens the table, or says what is in its way; the server checks again. Only a choice that was sent is remembered.
class TableCreateCommand : public Command {
public:
    void Execute() override;

private:
    Routine AwaitTable();
    bool IsAllowed(const TableData& choice);
    bool NeedsPremium();
    bool MayInviteClan();

    Inject<AppConfig> config{this};
    Inject<IAnalyticsService> analytics{this};
    Inject<GameModel> table{this};
    Inject<GamelistModel> tables{this};
    Inject<IPreferenceStore> preferences{this};
    Inject<IServer> server{this};
    Inject<KavrinUser> user{this};
    Inject<World> world{this};
};

// Explains once what happens next, when the first table of one's own is open.
class FirstTableCommand : public Command {
public:
    void Execute() override;

private:
    Inject<CookieService> cookies{this};
    Inject<GamelistModel> tables{this};
    Inject<World> world{this};
};

} // namespace pino
