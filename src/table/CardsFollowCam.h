#pragma once
#include "runtime/SceneObject.h"
#include "wiring/BaseMediator.h"
#include "wiring/BaseView.h"

namespace pino {

class GameModel;

// The layer that carries all cards. When the table's camera moves, the cards are drawn after it softly; while players
// look at melds, trade or read results, they stay where they are.
class CardsFollowCamView : public BaseView {
public:
    void Init(const GameModel* newModel); // without one it always follows
    // Where something lies now that is to lie here once the layer has arrived.
    Vec3 Trail(Vec3 place) const;

private:
    Routine Following();
    bool FindHolder();
    bool FollowsCamera() const;
    bool HasArrived() const;
    void Follow();

    const GameModel* model = nullptr;
    Ref<SceneObject> cardHolder; // "Camera_Target", which moves with the camera
};

class CardsFollowCamMediator : public BaseMediator<CardsFollowCamView> {
public:
    void OnRegister() override { view->Init(gameModel.Get()); }

private:
    Inject<GameModel> gameModel{this};
};

} // namespace pino
