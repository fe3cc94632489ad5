#pragma once
#include "core/popups/PopupMediator.h"
#include "core/scenes/RoomModel.h"
#include "events/AppEvent.h"
#include "events/ServerEvent.h"
#include "events/TableEvents.h"

namespace pino {

struct CardPlayer;
class Text;

// Base of the dialogs of a game: in the table's own place for popups.
class TablePopupView : public BasePopupView {
public:
    void OnInstantiate() override;

protected:
    Text& Label(const char* name);
    // Who somebody is, in the template Player_Sign.
    void ShowPlayer(const CardPlayer& player);
    // The button of this name; its clicks go to a signal.
    Button& Connect(const char* name, Signal<>& signal);
};

// In the colour of its sign.
void ShowSignedNumber(SceneObject& label, int number, bool hasPlus = false);

void ShowRoundsLeft(SceneObject& label, int rounds);

// They end with their table, and do not even begin where there is none.
template <class View>
class TablePopupMediator : public PopupMediator<View> {
public:
    void UpdateListeners(bool toAdd) override {
        for (const EnumValue event :
             {EnumValue(ServerEvent::RECONNECT), EnumValue(GameEvent::CLOSE), EnumValue(AppEvent::RESTARTED_AUTO_LOGIN),
              EnumValue(AppEvent::ENTERED_TOURNAMENT), EnumValue(AppEvent::ENTERED_LOBBY)})
            this->dispatcher->UpdateListener(toAdd, event, this, &TablePopupMediator::End);
        if (toAdd && !IsGameRoom(room->currentRoom)) End();
    }
    void End() { this->Object().Destroy(); }

private:
    Inject<RoomModel> room{this};
};

} // namespace pino
