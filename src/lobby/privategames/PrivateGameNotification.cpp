#include "lobby/privategames/PrivateGameNotification.h"

#include "core/assets/Library.h"
#include "people/PlayerInfo.h"
#include "runtime/input/Button.h"
#include "ui/Appear.h"
#include "ui/Labels.h"
#include "ui/players/ShowPlayer.h"

namespace pino {

void PrivateGameNotificationView::AddRequest(const PrivateGameRequest& request) {
    // Whoever asks again has left in between.
    Remove(request.playerId);
    if (request.playerInfo) queue.push_back(request);
    ShowNext();
}

void PrivateGameNotificationView::Clear() {
    queue.clear();
    while (!shown.empty()) Remove(shown.back().playerId);
    ShowNext();
}

void PrivateGameNotificationView::Remove(int playerId) {
    std::erase_if(queue, [&](const PrivateGameRequest& request) { return request.playerId == playerId; });
    std::erase_if(shown, [&](const Shown& one) {
        if (one.playerId != playerId) return false;
        one.object->Destroy();
        return true;
    });
}

void PrivateGameNotificationView::ShowNext() {
    while (shown.size() < mostShown && !queue.empty()) {
        const PrivateGameRequest request = std::move(queue.front());
        queue.pop_front();
        SceneObject* made = Library::Instantiate(TemplateId::GAMELIST_PRIVATE_GAME_REQUEST, Object());
        if (!made) return;
        const int id = request.playerId;
        shown.push_back({id, made});
        ShowPlayer(*made, request.playerInfo);
        SetLabelText(*made, "Text_Stars", std::to_string(request.playerInfo->Stars()));
        RequireChild(*made, "Button_Yes").Require<Button>().onClick.AddListener(this, [this, id] { Answer(id, true); });
        RequireChild(*made, "Button_No").Require<Button>().onClick.AddListener(this, [this, id] { Answer(id, false); });
        Appear(*made);
    }
}

void PrivateGameNotificationView::Answer(int playerId, bool isAccepted) {
    onResponse.Dispatch({playerId, isAccepted});
    Remove(playerId);
    ShowNext();
}

void PrivateGameNotificationMediator::UpdateListeners(bool toAdd) {
    view->onResponse.UpdateListener(toAdd, this, &PrivateGameNotificationMediator::OnResponse);
    dispatcher->UpdateListener(toAdd, GamelistEvent::PRIVATE_REQUEST, view, &PrivateGameNotificationView::AddRequest);
    dispatcher->UpdateListener(toAdd, GamelistEvent::MY_ENTRY_CHANGED, this,
                               &PrivateGameNotificationMediator::OnMyEntryChanged);
}

void PrivateGameNotificationMediator::OnMyEntryChanged(const GamelistEntryPtr& entry) {
    const int id = entry ? entry->id : -1; // it is also told when the same table comes with a fresh list
    if (std::exchange(tableId, id) != id) view->Clear();
}

} // namespace pino
