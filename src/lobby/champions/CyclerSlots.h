#pragma once
#include <memory>
#include <vector>

#include "protocol/Value.h"
#include "wiring/Inject.h"

namespace pino {

class EventDispatcher;
class KavrinUser;
class World;
struct ClanInfo;
struct PlayerInfo;

// The champions come with the login, the rest whenever it changes: the position in the message is the type.
enum class CyclerSlotType { DAILY, MONTHLY, QUATERLY, CLAN, BLOG = 100, NEWEST, ROUND, WINS, SCORE };

struct BlogInfo {
    std::string title, details, imageUrl, blogUrl;
};

// Somebody or something worth a look.
struct CyclerSlot {
    CyclerSlotType type{};
    std::shared_ptr<PlayerInfo> player = {}; // or none
    std::shared_ptr<ClanInfo> clan = {};     // of CLAN
    BlogInfo blog = {};                      // of BLOG
    int score = 0;                           // or victories
    int rounds = 0;                          // or the kind of a solo round
};

// Who and what the lobby's carousel shows, in its order; at most one of each type. For all logins of a run.
class CyclerSlots : public Injectable {
public:
    const std::vector<CyclerSlot>& Entries() const { return entries; }
    bool IsReady() const { return championsLoaded && liveAwardsLoaded; }

    // Both tell AppEvent::CHAMPIONS_LOADED once the other is there, too.
    void CreateChampions(const TypedArray& data);
    void CreateLiveAwards(const TypedArray& data);
    void Refresh(); // in another language

private:
    void Create(const TypedArray& nodes, int offset);
    void CheckReady();

    Inject<EventDispatcher> dispatcher{this};
    Inject<KavrinUser> user{this};
    Inject<World> world{this};
    std::vector<CyclerSlot> entries;
    TypedArray championsData, liveAwardsData;
    bool championsLoaded = false, liveAwardsLoaded = false;
};

} // namespace pino
