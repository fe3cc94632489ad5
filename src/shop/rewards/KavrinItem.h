#pragma once
#include "base/Signal.h"
#include "connection/server/IServer.h"
#include "runtime/SceneObject.h"
#include "runtime/draw/SpritePtr.h"
#include "wiring/BaseView.h"
#include "wiring/Command.h"

namespace pino {

// Something that the player has received: small pictures fly from where it lay to what counts it in the lobby's frame.
// All pictures of one flight share this. Its start is in pixels of the screen.
//
//     dispatcher->Dispatch(RewardEvent::ITEM_RECEIVED, item);
struct KavrinItemData {
    Signal<> onReachedTarget; // for each picture

    SpritePtr iconSprite;
    int giftAmount = 1;  // how many pictures
    double interval = 0.05; // seconds between two of them
    double speed = 1;       // seconds on the way
    Vec3 giftPosition;
    Ref<const SceneObject> target; // also when the phone is turned meanwhile
    Vec3 size{1, 1, 1};
    double lifeTime = 1.1, fadeoutTime = 1.7; // from the start to its arrival; from there until it is gone
    bool useHighlightAnim = false;            // shows itself before it flies

    // What comes with a new level piles up in a container instead.
    bool isLevelUpReward = false;
    Ref<SceneObject> container;
    float rotation = 0; // degrees
};
using KavrinItemPtr = std::shared_ptr<KavrinItemData>;

// One flying picture: TemplateId::KAVRIN_ITEM.
class KavrinItemView : public BaseView {
public:
    // On its way at once. Without a lobby it goes again.
    void Init(KavrinItemPtr data);
    void OnHidden() override { Object().Destroy(); } // it would stay where it was

private:
    Routine Live(KavrinItemPtr data);
    Routine Fly(KavrinItemPtr data);
    Routine PileUp(KavrinItemPtr data);
};

// Lets a reward fly, and asks for the balance that it announces.
class KavrinItemCommand : public Command {
public:
    void Execute() override;

private:
    Routine Spawn(KavrinItemPtr data);
    Inject<IServer> server{this};
    Inject<World> world{this};
};

} // namespace pino
