#pragma once
#include "runtime/Geometry.h"
#include "runtime/SceneObject.h"
#include "wiring/BaseMediator.h"
#include "wiring/BaseView.h"

namespace pino {

class GameModel;
class Image;
class PlayerTime;

// A ring around who has to act. It empties with his time, and changes its colour when little is left.
class ActiveIndicatorView : public BaseView {
public:
    Color hurryTint, pausedTint;

    void Init(const PlayerTime& newTime) { time = &newTime; }
    void Refresh();
    void SetVisible(bool isVisible);
    void SetPaused(bool paused);

    void OnInstantiate() override;
    void OnShown() override { StartRoutine(RefreshEachSecond()); }

private:
    Routine RefreshEachSecond();
    Image* ring = nullptr;
    Color usualTint;
    const PlayerTime* time = nullptr;
    bool isPaused = false;
};

class ActiveIndicatorMediator : public BaseMediator<ActiveIndicatorView> {
public:
    void OnRegister() override;
    void UpdateListeners(bool toAdd) override;

private:
    void OnPhaseChanged();
    void OnPauseChanged();
    void OnRoundStart() { view->SetVisible(true); }
    void OnRoundEnd() { view->SetVisible(false); }

    Inject<PlayerTime> playerTime{this};
    Inject<GameModel> gameModel{this};
};

} // namespace pino
