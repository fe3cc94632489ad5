#pragma once
#include "wiring/Command.h"

namespace pino {

class Clock;
class IAnalyticsService;
class IServer;
class Pinger;
class PopupModel;
class ScreenModel;
class World;
enum class ServerErrorType : int;
struct RoomModel;

class StartPingerCommand : public Command {
public:
    void Execute() override;

private:
    Inject<Pinger> pinger{this};
};

class StopPingerCommand : public Command {
public:
    void Execute() override;

private:
    Inject<Pinger> pinger{this};
};

// The way back begins. A connection that did not answer is given up: what it says later would come between.
class DisconnectCommand : public Command {
public:
    static constexpr double patience = 300; // seconds
    void Execute() override;

private:
    Inject<Clock> clock{this};
    Inject<IServer> server{this};
    Inject<RoomModel> rooms{this};
};

// The connection is gone. At a table the client comes back by itself, three times in a row before the player hears
// of it, and not before he has read a game's result; elsewhere he does at once, and goes to the login.
class ReconnectCommand : public Command {
public:
    void Execute() override;

private:
    void GiveUp();
    void OnConfirm();

    Inject<IAnalyticsService> analytics{this};
    Inject<IServer> server{this};
    Inject<Pinger> pinger{this};
    Inject<RoomModel> rooms{this};
    Inject<ScreenModel> screens{this};
    Inject<World> world{this};
};

// Asks the game server for another room: once, and with a sign of it when the answer takes its time.
class RoomRequestCommand : public Command {
public:
    static constexpr double timeout = 15;
    static constexpr double reconnectAfter = 8; // by itself, before the sign offers to cancel, which logs out

protected:
    // From now on; nobody asks for another one meanwhile. Who has left nothing goes on where he is if no answer comes.
    void AwaitRoom(bool hasLeft);
    Inject<IServer> server{this};
    Inject<RoomModel> rooms{this};

private:
    Routine Wait(bool hasLeft);
    bool IsPassing() const;
    class SceneObject* ShowSign(bool hasLeft);
    Inject<ScreenModel> screens{this};
    Inject<World> world{this};
};

// The game server refused the room that the client waits for.
class RoomJoinErrorCommand : public Command {
public:
    void Execute() override;

private:
    Inject<RoomModel> rooms{this};
    Inject<World> world{this};
};

// What the game server refused. Others derive from it for messages of their own.
class ServerErrorPopupCommand : public Command {
public:
    void Execute() override;

protected:
    void HandleError(ServerErrorType error);

private:
    bool IsTold(const std::string& message) const;

    Inject<PopupModel> popups{this};
    Inject<RoomModel> rooms{this};
    Inject<World> world{this};
};

class CreateBadConnectionPopupCommand : public Command {
public:
    void Execute() override;

private:
    Inject<World> world{this};
};

// The game server does not answer, whoever has noticed it. At a table, and on the way back there, its line is cut, for
// `ReconnectCommand` to replace it; elsewhere the player is told.
class LoginNoConnectionCommand : public Command {
public:
    void Execute() override;

private:
    Inject<IServer> server{this};
    Inject<RoomModel> rooms{this};
    Inject<World> world{this};
};

} // namespace pino
