#pragma once
#include <map>
#include <vector>

#include "base/Signal.h"
#include "people/PlayerInfo.h"

namespace pino {

// What a player is doing. All lists that he is in may share the object: whoever shows him hears of a change.
struct PlayerStatus {
    static constexpr int THIS_GAME = 8; // among the games of the house

    bool isKnown = true; // else nobody has told it yet
    bool isOnline = false, isInGame = false;
    int gameId = THIS_GAME;
    int tableId = -1, tableRoundsLeft = -1;
    Signal<> onChanged;

    void SetOnline(bool online);
    void Apply(const PlayerStatus& other);
    static std::shared_ptr<PlayerStatus> Read(const TypedArray& array);
};

// Another player in a list, with what he is doing.
struct RequestedPlayer {
    std::shared_ptr<PlayerInfo> playerInfo;
    std::shared_ptr<PlayerStatus> status = std::make_shared<PlayerStatus>(); // never none

    bool IsOnline() const { return status->isOnline; }
    const std::string& Uid() const { return playerInfo->uid; }

    // What a newer list, by uid, says of him; who is missing there is offline.
    void Update(const std::map<std::string, RequestedPlayer>& known);
    void Update(const RequestedPlayer& known);

    static RequestedPlayer Present(std::shared_ptr<PlayerInfo> info); // at the user's table
    // Each player is followed by his status. Who cannot be read is left out.
    static std::vector<RequestedPlayer> ReadAll(const TypedArray& pairs);
    // What the backend has stored: nobody is online.
    static std::vector<RequestedPlayer> ReadAll(const Json& players);
};

} // namespace pino
