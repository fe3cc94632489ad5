#include "lobby/privategames/PrivateGameNotification.h"

#include "core/assets/Library.h"
#include "lobby/tables/GamelistModel.h"
#include "runtime/input/Button.h"
#include "ui/Appear.h"
#include "ui/Labels.h"
#include "ui/players/ShowPlayer.h"

namespace pino {

void PrivateGameNotificationView::Show(const std::vector<PrivateGameRequest>& requests) {
    const std::size_t count = std::min(requests.size(), mostShown);
    std::vector<Shown> kept;
    for (std::size_t i = 0; i < count; ++i) {
        const auto before = std::ranges::find(shown, requests[i], &Shown::request);
        if (before != shown.end()) {
            kept.push_back(*before);
            shown.erase(before);
        } else if (SceneObject* made = Make(requests[i])) {
            kept.push_back({requests[i], made});
        }
    }
    for (const Shown& answered : shown) answered.object->Destroy();
    shown = std::move(kept);
}

SceneObject* PrivateGameNotificationView::Make(const PrivateGameRequest& request) {
    SceneObject* made = Library::Instantiate(TemplateId::GAMELIST_PRIVATE_GAME_REQUEST, Object());
    if (!made) return nullptr;
    ShowPlayer(*made, request.playerInfo);
    SetLabelText(*made, "Text_Stars", std::to_string(request.playerInfo->Stars()));
    for (const auto& [name, isYes] : {std::pair("Button_Yes", true), std::pair("Button_No", false)})
        RequireChild(*made, name).Require<Button>().onClick.AddListener(
            this, [this, id = request.playerId, isYes] { onResponse.Dispatch({id, isYes}); });
    Appear(*made);
    return made;
}

void PrivateGameNotificationMediator::UpdateListeners(bool toAdd) {
    view->onResponse.UpdateListener(toAdd, this, &PrivateGameNotificationMediator::OnResponse);
    for (const GamelistEvent event :
         {GamelistEvent::PRIVATE_REQUEST, GamelistEvent::PRIVATE_REQUEST_RESPONSE, GamelistEvent::MY_ENTRY_CHANGED})
        dispatcher->UpdateListener(toAdd, event, this, &PrivateGameNotificationMediator::Refresh);
}

void PrivateGameNotificationMediator::Refresh() { view->Show(model->Requests()); }

} // namespace pino
