#pragma once
#include <deque>
#include <functional>
#include <string>

#include "base/Ref.h"
#include "runtime/Routine.h"
#include "wiring/Inject.h"

namespace pino {

class PopupModel;
class SceneObject;
class ScreenModel;
class World;
struct MessagePopupConfig;
struct RoomModel;

// Tells the player what has happened, where he can read it: in the lobby, one after the other. What he was called away from,
// by a table, the tutorial or a lost connection, he finds when he is back. Whoever writes is left alone until he has paused.
class NewsService : public Injectable, public Tracked {
public:
    using Teller = std::function<SceneObject*()>; // opens the popup, or none

    // Of the same topic only the latest counts.
    void Tell(Teller tell, const std::string& topic = "");
    void Tell(MessagePopupConfig message);
    // Messages that `answer` opens wait, too: he has asked in the lobby and sits at a table by now.
    void Delay(const std::function<void()>& answer);
    bool IsInLobby() const;
    bool IsWriting() const; // what came now would take the keys from him, or the click
    bool IsAskedInLobby() const { return isDelaying || IsInLobby(); } // also what an answer asks for that came too late
    void Forget() { unread.clear(); } // somebody else has logged in
    bool HasMore() const { return !unread.empty(); }
    // He reads nothing, nor is there more to come: what opened between two messages would lie unseen below the second.
    bool HasTime() const;

private:
    struct Item {
        Teller tell;
        std::string topic;
    };
    static Routine TellAll(Ref<NewsService> self, bool isAtOnce);

    Inject<PopupModel> popups{this};
    Inject<RoomModel> rooms{this};
    Inject<ScreenModel> screens{this};
    Inject<World> world{this};
    std::deque<Item> unread;
    RoutineHandle telling;
    bool isDelaying = false;
};

} // namespace pino
