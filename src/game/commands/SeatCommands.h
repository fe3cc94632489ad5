#pragma once
#include "game/commands/LifecycleCommands.h"

namespace pino {

class IAnalyticsService;
class IServer;
class PlayerTime;

// --- Pauses: the player asks, the server grants and tells everybody

class PauseGameCommand : public TableCommand {
    Inject<IServer> server{this};

public:
    void Execute() override;
};
class ContinueGameCommand : public TableCommand {
    Inject<IServer> server{this};

public:
    void Execute() override;
};

class GamePausedCommand : public TableCommand {
    Inject<PlayerTime> playerTime{this};

public:
    void Execute() override;
    static void RemoveNotice(World& world);
};
class GameContinuedCommand : public TableCommand {
    Inject<PlayerTime> playerTime{this};

public:
    void Execute() override;
};

// --- Who sits there

// Somebody has left a room: perhaps this table.
class PlayerLeftGameCommand : public TableCommand {
public:
    void Execute() override;
};
// Somebody has taken over a seat.
class PlayerJoinedLatelyCommand : public TableCommand {
public:
    void Execute() override;
};
// Somebody has let his time pass. If it is the user, the server has put him out, and he may come back.
class PlayerTimeExpiredCommand : public LeaveTableCommand {
    Inject<IAnalyticsService> analytics{this};
    Inject<Clock> clock{this};

public:
    static constexpr const char* question = "POPUP_MESSAGE_TIME_EXPIRED";
    void Execute() override;

private:
    void OnYes() { dispatcher->Dispatch(GameEvent::RECONNECT, true); }
    void OnNo() { dispatcher->Dispatch(GameEvent::RECONNECT, false); }
};

// The user's time is nearly over: ten seconds are left, or five.
class WarningCommand : public TableCommand {
public:
    void Execute() override;

private:
    Inject<PlayerTime> playerTime{this};
};

// Somebody looks at the last trick again.
class ReceivedCheckLastTrickCommand : public TableCommand {
public:
    void Execute() override;
};

} // namespace pino
