#pragma once
#include "core/popups/PopupMediator.h"
#include "events/ScreenEvent.h"
#include "wiring/Command.h"

namespace pino {

class World;
struct RoomModel;

// The tables on phones: TemplateId::POPUP_GAMELIST.
class GamelistPopupView : public BasePopupView {
public:
    void OnInstantiate() override;
};

// It goes with whatever else the player turns to.
class GamelistPopupMediator : public PopupMediator<GamelistPopupView> {
public:
    void OnInstantiate() override;
    void UpdateListeners(bool toAdd) override;

private:
    void OnScreenRequested(AppScreen screen);
};

class GamelistPopupCommand : public Command {
public:
    void Execute() override { RetainFor(Open()); }

private:
    Routine Open();
    Inject<RoomModel> rooms{this};
    Inject<World> world{this};
};

} // namespace pino
