#pragma once
#include "wiring/BaseContext.h"

namespace pino {

// Lives while the lobby scene is loaded: a new one for each visit, with an empty table list.
class LobbyContext : public BaseContext {
public:
    LobbyContext() : BaseContext(ContextType::LOBBY) {}

protected:
    void mapBindings() override;

private:
    void MapEntry();         // lobby/entry: from the room to the first screen
    void MapScreens();       // lobby/screens: side by side
    void MapGamelist();      // lobby/tables: the list, joining and leaving
    void MapQuickPlay();     // lobby/quickplay: "Play now"
    void MapTableCreation(); // lobby/create: tables of one's own
    void MapPrivateGames();  // lobby/privategames: the host decides who sits down
    void MapFrame();         // lobby/frame: what surrounds the screens
};

class LobbyRoot : public BaseRoot {
public:
    void OnInstantiate() override;
};

} // namespace pino
