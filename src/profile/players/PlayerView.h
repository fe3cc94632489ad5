#pragma once
#include "ui/tooltips/Tooltips.h"
#include "wiring/BaseMediator.h"
#include "wiring/BaseView.h"

namespace pino {

class AvatarView;
class KavrinUser;
struct PlayerInfo;

// Beside an AvatarView and a Button: whoever clicks the player learns more about him. The element `player`.
class PlayerView : public BaseView {
public:
    void OnInstantiate() override;

private:
    void OnClicked();
};

// Near a `player` or `clan`: a click on the name leads there, too.
class PlayerNameView : public BaseView {
public:
    void OnInstantiate() override;
};

// While the mouse rests on him, the desktop tells the most important.
class PlayerTooltipCreatorView : public TooltipCreatorView {
public:
    void OnInstantiate() override;
    void OnPointerEnter(const PointerEvent& event) override;

protected:
    void Fill(SceneObject& made) override;
};

class PlayerTooltipView : public BaseView {
public:
    Ref<AvatarView> place; // where the mouse rests
};

class PlayerTooltipMediator : public BaseMediator<PlayerTooltipView> {
public:
    void OnRegister() override;

private:
    Routine Follow();
    Inject<KavrinUser> user{this};
};

// Fills what tells about a player wherever it stands below `place`: avatar, name, stars and facts. Some of it is only
// for readers who have premium, but for what they are themselves.
void ShowPlayerInfo(const SceneObject& place, const std::shared_ptr<PlayerInfo>& player, const KavrinUser& reader);

} // namespace pino
