#pragma once
#include "runtime/SceneObject.h"
#include "wiring/BaseMediator.h"
#include "wiring/BaseView.h"

namespace pino {

class GameModel;
struct RoomModel;

// What is at stake, in chips. Hidden while nothing is.
class BetTextView : public BaseView {
public:
    void Init(int bet, bool isAtTable);
    void OnInstantiate() override { Object().SetActive(false); }
};

class BetTextMediator : public BaseMediator<BetTextView> {
public:
    void OnRegister() override { Refresh(); }
    void UpdateListeners(bool toAdd) override;

private:
    void Refresh();
    Inject<GameModel> gameModel{this};
    Inject<RoomModel> roomModel{this};
};

} // namespace pino
