#pragma once
#include "lobby/tables/GamelistEvent.h"
#include "wiring/BaseMediator.h"
#include "wiring/BaseView.h"

namespace pino {

class GamelistModel;
class PopupModel;

// Who would like to join the private table at which the user is the host. Up to three are seen, the others wait.
class PrivateGameNotificationView : public BaseView {
public:
    void OnInstantiate() override;
    void OnShown() override { onRoom.Dispatch(); }
    void OnHidden() override;
    void Show(const std::vector<PrivateGameRequest>& requests);
    Signal<PrivateGameResponse> onResponse;
    Signal<> onRoom; // for the next one

private:
    struct Slot {
        SceneObject& place;
        SceneObject* shown = nullptr;
        PrivateGameRequest request = {};
        bool isLeaving = false; // it was answered
    };
    SceneObject* Make(Slot& slot);
    Routine Leave(Slot& slot);
    void Clear(Slot& slot);
    std::vector<Slot> slots; // the first one to fill comes first
};

class PrivateGameNotificationMediator : public BaseMediator<PrivateGameNotificationView> {
public:
    void UpdateListeners(bool toAdd) override;
    void OnRegister() override { Refresh(); }

private:
    void Refresh();
    void OnResponse(PrivateGameResponse response) {
        dispatcher->Dispatch(GamelistEvent::PRIVATE_REQUEST_RESPONSE, response);
    }
    Inject<GamelistModel> model{this};
};

// The same on desktops, beside their dialogs; and before the pages that hide a phone's lobby, but for the list of tables, which
// has its own.
class RequestsOverPagesView : public BaseView {
public:
    void UpdateListeners(bool toAdd) override;

private:
    void Refresh();
    Inject<PopupModel> popups{this};
};

} // namespace pino
