#pragma once
#include <set>

#include "lobby/tables/GamelistEntry.h"
#include "lobby/tables/GamelistEvent.h"
#include "wiring/EventDispatcher.h"
#include "wiring/Inject.h"

namespace pino {

class KavrinUser;
struct RoomModel;

// The live list of open tables, in the order of its rows. Tells GamelistEvent.
class GamelistModel : public Injectable {
public:
    void OnInjected() override;

    // Throws a ProtocolError.
    GamelistEntryPtr Read(const TypedArray& array) const;

    const std::vector<GamelistEntryPtr>& Entries() const { return entries; }
    // The table at which the player sits, or none.
    const GamelistEntryPtr& MyEntry() const { return myEntry; }
    // None for holes.
    GamelistEntryPtr Find(int id) const;

    void SetGamelist(std::vector<GamelistEntryPtr> list);
    void AddEntry(const GamelistEntryPtr& entry);
    void RemoveEntry(const GamelistEntryPtr& entry);
    void PlayerJoined(int id, const std::shared_ptr<PlayerInfo>& player);
    void PlayerLeft(int id, std::string name); // a copy: it may be the player's own
    void PlayerChanged(const PlayerInfo& newest); // his name: by that he leaves
    int BeginJoining(GamelistEntry& entry); // the number of this attempt
    void EndJoining();
    void BeginOpening();
    bool isOpening = false; // a table of his own was asked for
    bool IsJoining() const; // one seat at a time; but who waits for a host may look elsewhere

    // Who asks for a seat at the own private table, in the order of their requests. They end with the table.
    const std::vector<PrivateGameRequest>& Requests() const { return requests; }
    void AddRequest(const PrivateGameRequest& request);
    void RemoveRequest(int playerId);

    // Who needs to hear what happens at the tables. True for the first and after the last one: the game server has to know.
    bool SetFollower(const void* who, bool isFollowing);

    VisibleRows visibleRows;

private:
    void SetMyEntry(GamelistEntryPtr entry);
    GamelistEntryPtr* FindHole(bool isJoinable); // none: null

    Inject<EventDispatcher> dispatcher{this};
    Inject<KavrinUser> user{this};
    Inject<GameConfig> config{this};
    Inject<Clock> clock{this};
    Inject<RoomModel> rooms{this};
    std::vector<GamelistEntryPtr> entries;
    GamelistEntryPtr myEntry;
    int myTable = -1; // its id, which outlives the entry
    std::vector<PrivateGameRequest> requests;
    std::set<const void*> followers;
    int attempts = 0;
};

} // namespace pino
