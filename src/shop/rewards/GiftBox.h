#pragma once
#include "shop/rewards/ChestView.h"
#include "wiring/BaseMediator.h"

namespace pino {

// The gift box opens again and again after a while. The time goes on while nobody looks.
struct GiftModel {
    double remainingTime = 0; // seconds, from the start
    double startTime = 0;     // frame time
};

class RequestGiftTimerCommand : public Command {
public:
    static constexpr double pause = 5;
    void Execute() override;

private:
    Inject<GiftModel> model{this};
    Inject<World> world{this};
};

// Fills the box that the player has touched, and waits until it is empty.
class OpenGiftCommand : public Command {
public:
    void Execute() override;

private:
    void OnDone();
    Inject<World> world{this};
};

class OpenGiftView : public ChestView {
public:
    Signal<> onGiftClicked, onGiftReady, onAnimationComplete;
    Signal<const KavrinItemPtr&> onGiftOpened;
    Signal<bool> onBlockInteraction;

    void OnInstantiate() override;
    void Init(double time, double start);
    void OpenTheChest(const KavrinItemPtr& gift);
    void OnShown() override;
    void OnHidden() override;

private:
    void OnChestClicked() override;
    void GiftOpened() override;
    void AnimationComplete() override;
    Routine CountDown();

    std::optional<double> startTime; // none until Init
    double baseTime = 1;
    bool giftReady = false, opening = false;
    KavrinItemPtr kavrinItemData;
    RoutineHandle countdown;
};

class OpenGiftMediator : public BaseMediator<OpenGiftView> {
public:
    void OnRegister() override { OnTime(); }
    void UpdateListeners(bool toAdd) override;

private:
    void OnTime() { view->Init(model->remainingTime, model->startTime); }
    template <auto event, class... Payload>
    void Tell(Payload... payload) {
        dispatcher->Dispatch(event, payload...);
    }
    Inject<GiftModel> model{this};
};

} // namespace pino
