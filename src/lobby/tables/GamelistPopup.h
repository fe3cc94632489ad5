#pragma once
#include "core/popups/PopupMediator.h"
#include "events/ScreenEvent.h"
#include "wiring/Command.h"

namespace pino {

class IAdService;
class PopupModel;
class World;
struct RoomModel;

// The tables on phones: TemplateId::POPUP_GAMELIST.
class GamelistPopupView : public BasePopupView {
public:
    void OnInstantiate() override;
    void OnRectChanged() override { MakeRoom(); }
    // Room for an advertisement below the tables; phones that lie have none to spare, and show none.
    void SetBannerHeight(float pixels);
    void TakeBannerRoom() { SetBannerHeight(0); }

private:
    void MakeRoom();
    float bannerHeight = 0;
};

// It goes with whatever else the player turns to.
class GamelistPopupMediator : public PopupMediator<GamelistPopupView> {
public:
    void OnInstantiate() override;
    void UpdateListeners(bool toAdd) override;

    void OnRemove() override;

private:
    void OnScreenRequested(AppScreen screen);
    void OnPopupsChanged();
    Inject<IAdService> ads{this};
    Inject<PopupModel> popups{this};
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
