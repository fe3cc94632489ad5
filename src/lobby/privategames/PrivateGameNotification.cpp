#include "lobby/privategames/PrivateGameNotification.h"

#include "core/assets/Library.h"
#include "lobby/tables/GamelistModel.h"
#include "runtime/input/Button.h"
#include "ui/Appear.h"
#include "ui/Labels.h"
#include "ui/players/ShowPlayer.h"

namespace pino {

void PrivateGameNotificationView::OnInstantiate() {
    for (const char* name : {"Container_1", "Container_2", "Container_3"}) slots.push_back({RequireChild(Object(), name)});
}

void PrivateGameNotificationView::Show(const std::vector<PrivateGameRequest>& requests) {
    for (Slot& slot : slots)
        if (slot.shown && std::ranges::find(requests, slot.request) == requests.end()) std::exchange(slot.shown, nullptr)->Destroy();
    for (const PrivateGameRequest& request : requests) {
        if (std::ranges::any_of(slots, [&](const Slot& slot) { return slot.shown && slot.request == request; })) continue;
        const auto free = std::ranges::find(slots, nullptr, &Slot::shown);
        if (free == slots.end()) return;
        free->shown = Make(request, free->place);
        free->request = request;
    }
}

SceneObject* PrivateGameNotificationView::Make(const PrivateGameRequest& request, SceneObject& place) {
    SceneObject* made = Library::Instantiate(TemplateId::GAMELIST_PRIVATE_GAME_REQUEST, place);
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
