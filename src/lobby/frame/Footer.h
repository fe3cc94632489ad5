#pragma once
#include <map>

#include "events/LobbyEvent.h"
#include "wiring/BaseMediator.h"
#include "wiring/BaseView.h"

namespace pino {

class Button;
class KavrinUser;
class PopupModel;
class ScreenModel;
class Toggle;

// A button for each screen of the lobby that there is, with a badge for what is new there. A single one stays away.
class LobbyFooterView : public BaseView {
public:
    void OnInstantiate() override;
    void SetScreen(AppScreen screen); // lights its button, and nothing is new there any more
    void SetUnread(const UnreadMessageData& data);
    Signal<AppScreen> onScreenButtonClicked;

private:
    struct Tab {
        Toggle* toggle;
        SceneObject* badge; // the text in it
    };
    std::map<AppScreen, Tab> tabs;
};

// What the badges tell, until the player has looked there: the footer itself is built anew after each table.
struct ScreenNews : Injectable {
    std::string owner; // the uid of whom it is for
    std::map<AppScreen, UnreadMessageData> unseen;
};

class LobbyFooterMediator : public BaseMediator<LobbyFooterView> {
public:
    void UpdateListeners(bool toAdd) override;
    void OnRegister() override;

private:
    void OnScreenChanged();
    void OnPopupsChanged();
    void OnMessage(const UnreadMessageData& data);
    void OnClicked(AppScreen screen) { dispatcher->Dispatch(ScreenEvent::SCREEN_REQUEST, screen); }
    Inject<PopupModel> popups{this};
    Inject<ScreenModel> screens{this};
    Inject<ScreenNews> news{this};
    Inject<KavrinUser> user{this};
};

// An arrow at the side of the desktop's screens, to the next one. None where the screens end.
class LobbyFrameNavButtonView : public BaseView {
public:
    Direction side = Direction::LEFT;
    void SetSide(const std::string& name);
    void OnInstantiate() override;
    void SetScreen(AppScreen screen);
    Signal<Direction> onClick;

private:
    Button* button = nullptr;
};

class LobbyFrameNavButtonMediator : public BaseMediator<LobbyFrameNavButtonView> {
public:
    void UpdateListeners(bool toAdd) override;
    void OnRegister() override { OnScreenChanged(); }

private:
    void OnScreenChanged();
    void OnClicked(Direction side) { dispatcher->Dispatch(ScreenEvent::SCREEN_LEFT_RIGHT, side); }
    Inject<ScreenModel> screens{this};
};

} // namespace pino
