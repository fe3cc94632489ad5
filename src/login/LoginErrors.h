#pragma once
#include <memory>
#include <string>

#include "core/popups/PopupMediator.h"

namespace pino {

class CookieService;
class MessagePopupView;
class World;
struct PlayerInfo;

// The login failed: the next one waits for the player.
MessagePopupView& ShowLoginError(World& world, CookieService& cookies, const std::string& messageTerm);
// `player` may be none.
void ShowBan(World& world, const std::shared_ptr<PlayerInfo>& player, const std::string& reasonTerm,
             int secondsLeft);

// The account may not play for a while: why, for how long, and whom to ask.
class BannedPopupView : public BasePopupView {
public:
    Signal<> onLogout, onContact;

    void OnInstantiate() override;
    void OnShown() override;
    void OnClickClose() override; // also by the back key: leads to the login
    void Init(const std::shared_ptr<PlayerInfo>& player, const std::string& reasonTerm, int secondsLeft);

private:
    Routine CountDown();
    void OnContact();
    double end = 0; // of the ban
};

class BannedPopupMediator : public PopupMediator<BannedPopupView> {
public:
    void OnInstantiate() override { priority = PopupPriority::CONNECTION; }
    void UpdateListeners(bool toAdd) override;

private:
    void OnLogout();
    void OnContact();
};

} // namespace pino
