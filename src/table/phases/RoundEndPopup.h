#pragma once
#include "game/table/GameModel.h"
#include "table/phases/RoundEndItems.h"
#include "table/phases/TablePopup.h"

namespace pino {

// What a team has made in the round, and of what: the template PLAYER_BIG_DATA_VIEW.
class PlayerRoundDataView : public Component {
public:
    void Init(const RoundEndData& round, const RoundEndPlayerData& team, const GameModel& table);

private:
    void ShowPlayers(const RoundEndPlayerData& team);
    void ShowPiles(const RoundEndData& round, bool isDeclarers, const GameModel& table);
    void AddItem(SceneObject& list, const RoundEndItem& item);
};

// The result of a round: first whether the declarer has made it, then all teams, his first.
class RoundEndPopupView : public TablePopupView {
public:
    Signal<> onShare;

    void OnInstantiate() override;
    void Init(const RoundEndData& round, const GameModel& table);

private:
    Signal<> onContinue;
};

class RoundEndPopupMediator : public TablePopupMediator<RoundEndPopupView> {
public:
    void OnInstantiate() override { isFullScreen = true; }
    void OnRegister() override;
    void UpdateListeners(bool toAdd) override;

private:
    void OnClose() { dispatcher->Dispatch(PinoEvent::ROUND_RESULT_REMOVED); }
    void OnShare() { dispatcher->Dispatch(GameEvent::SHARE_ROUND_RESULT); }
    Inject<GameModel> table{this};
};

} // namespace pino
