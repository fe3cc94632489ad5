#pragma once
#include <deque>

#include "lobby/tables/GamelistEntry.h"
#include "lobby/tables/GamelistEvent.h"
#include "wiring/BaseMediator.h"
#include "wiring/BaseView.h"

namespace pino {

// Who would like to join the private table at which the user is the host. Up to three are seen, the others wait.
class PrivateGameNotificationView : public BaseView {
public:
    static constexpr std::size_t mostShown = 3;

    void OnInstantiate() override { ShowNext(); }
    // Without a player: he has changed his mind.
    void AddRequest(const PrivateGameRequest& request);
    void Clear(); // the table has begun, or is gone

    Signal<PrivateGameResponse> onResponse;

private:
    void ShowNext();
    void Answer(int playerId, bool isAccepted);
    void Remove(int playerId);

    struct Shown {
        int playerId;
        SceneObject* object;
    };
    std::vector<Shown> shown;
    std::deque<PrivateGameRequest> queue;
};

class PrivateGameNotificationMediator : public BaseMediator<PrivateGameNotificationView> {
public:
    void UpdateListeners(bool toAdd) override;

private:
    void OnMyEntryChanged(const GamelistEntryPtr& entry);
    void OnResponse(PrivateGameResponse response) {
        dispatcher->Dispatch(GamelistEvent::PRIVATE_REQUEST_RESPONSE, response);
    }
    int tableId = -1;
};

} // namespace pino
