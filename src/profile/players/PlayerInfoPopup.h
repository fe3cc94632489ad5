#pragma once
#include "core/popups/PopupMediator.h"
#include "people/PlayerInfo.h"
#include "wiring/Command.h"

namespace pino {

class KavrinUser;

// Who that is: TemplateId::POPUP_PLAYER_INFO. Opens when somebody clicks a player.
class PlayerInfoPopupView : public BasePopupView {
public:
    Signal<> onStarsClicked; // the user's own
    Signal<const std::shared_ptr<PlayerInfo>&> onChatButtonClicked;

    void Init(const std::shared_ptr<PlayerInfo>& player, bool hasPremium, bool isMe);
};

class PlayerInfoPopupMediator : public PopupMediator<PlayerInfoPopupView> {
public:
    void UpdateListeners(bool toAdd) override;

private:
    void Leave() { Object().Destroy(); }
    void ExplainStars();
    void Chat(const std::shared_ptr<PlayerInfo>& player);
};

class PlayerInfoPopupCommand : public Command {
    Inject<KavrinUser> user{this};
    Inject<World> world{this};

public:
    void Execute() override;
};

// The stars are few; the number behind them is exact.
class StarRatingPopupCommand : public Command {
    Inject<KavrinUser> user{this};
    Inject<World> world{this};

public:
    void Execute() override;
};

} // namespace pino
