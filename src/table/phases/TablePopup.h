#pragma once
#include "core/context/AppEvent.h"
#include "core/popups/PopupMediator.h"
#include "connection/server/ServerEvent.h"
#include "game/table/TableEvents.h"

namespace pino {

class Text;

// Base of the dialogs of a game: in the table's own place for popups.
class TablePopupView : public BasePopupView {
public:
    void OnInstantiate() override;

protected:
    Text& Label(const char* name);
    // The button of this name; its clicks go to a signal.
    Button& Connect(const char* name, Signal<>& signal);
};

// They end with their table.
template <class View>
class TablePopupMediator : public PopupMediator<View> {
public:
    // The player needs to see his cards while he decides.
    void OnInstantiate() override { this->isClosable = this->hasBlocker = false; }
    void UpdateListeners(bool toAdd) override {
        this->dispatcher->UpdateListener(toAdd, GameEvent::CLOSE, this, &TablePopupMediator::End);
        this->dispatcher->UpdateListener(toAdd, ServerEvent::RECONNECT, this, &TablePopupMediator::End);
        this->dispatcher->UpdateListener(toAdd, AppEvent::ENTERED_GAME, this, &TablePopupMediator::End);
        this->dispatcher->UpdateListener(toAdd, AppEvent::ENTERED_LOBBY, this, &TablePopupMediator::End);
    }
    void End() { this->Object().Destroy(); }
};

} // namespace pino
