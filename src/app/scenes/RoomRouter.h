#pragma once
#include "base/Ref.h"
#include "core/scenes/RoomModel.h"
#include "runtime/Routine.h"
#include "wiring/Command.h"

namespace pino {

class AppConfig;
class GameModel;
class IServer;
class SceneLoader;
class ScreenModel;
class TransitionService;
class World;
enum class Scenes;
struct WelcomeData;

// Shows the scene that belongs to the room into which the game server has put the player.
class RoomRouter : public Injectable, public Tracked {
public:
    static constexpr double lobbyTimeout = 10;

    void Enter(RoomType room);

private:
    void EnterLobby(bool hasMissedEnd); // of the game that he was cut off from
    // A new room stops the way to the one before.
    void Start(Routine way);
    Routine ShowLobby(bool hasMissedEnd);
    Routine ShowTable();
    void NoteWish();
    Routine ShowTournamentLobby();
    void Unload(Scenes scene);

    Inject<EventDispatcher> dispatcher{this};
    Inject<World> world{this};
    Inject<AppConfig> config{this};
    Inject<GameModel> table{this};
    Inject<RoomModel> rooms{this};
    Inject<SceneLoader> scenes{this};
    Inject<ScreenModel> screens{this};
    Inject<TransitionService> transition{this};
    Inject<IServer> server{this};
    Inject<WelcomeData> welcome{this};

    RoutineHandle way;
    bool isOnWayToLobby = false;
    std::optional<EnumValue> leftFor; // he gave up his seat for it as the table began, which may let him go yet
    double calledAt = 0;              // to the table, in frame time
};

// For SocketEvent::ROOM_JOIN.
class RoomJoinedCommand : public Command {
public:
    void Execute() override;

private:
    Inject<RoomRouter> router{this};
};

} // namespace pino
