#pragma once
#include "core/popups/PopupMediator.h"
#include "people/PlayerInfo.h"

namespace pino {

class ComponentTypes;

// Who that is: TemplateId::POPUP_PLAYER_INFO. Opens when somebody clicks a player.
class PlayerInfoPopupView : public BasePopupView {
public:
    Signal<> onStarsClicked; // the user's own

    void Init(const std::shared_ptr<PlayerInfo>& player, bool hasPremium, bool isMe);
};

class PlayerInfoPopupMediator : public PopupMediator<PlayerInfoPopupView> {
public:
    void UpdateListeners(bool toAdd) override;

private:
    void Leave() { Object().Destroy(); }
    void ExplainStars();
};

void RegisterPlayerInfoTypes(ComponentTypes& types);

} // namespace pino
