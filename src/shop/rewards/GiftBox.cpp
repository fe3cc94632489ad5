/*
 * Runs the gift box through its round: a countdown, a touch, the opening and the flight of its
 * content. The model holds the time, the view plays the animation and the mediator links both to
 * dispatcher events. OpenGiftCommand supplies the gift and stays alive until the view reports the
 * end of the animation. The flags giftReady and opening keep the steps in order.
 */
#include "shop/rewards/GiftBox.h"

#include <fmt/format.h>

#include "events/AppEvent.h"
#include "events/RewardEvent.h"
#include "runtime/World.h"
#include "runtime/draw/Sprites.h"
#include "runtime/input/Button.h"
#include "runtime/motion/Animator.h"
#include "ui/Labels.h"
#include "ui/LobbyUIReferences.h"

namespace pino {

// Starts a new wait of 5 seconds from the current frame; the event makes the mediator call Init
// with these values.
void RequestGiftTimerCommand::Execute() {
    *model = {pause, world->GetClock().FrameTime()};
    dispatcher->Dispatch(RewardEvent::GIFT_TIME_RECEIVED);
}

void OpenGiftCommand::Execute() {
    // Keeps the command alive beyond Execute, as OnDone is called later; the Release there is its
    // counterpart.
    Retain();
    // Listens before the gift is announced, so that an early end is not missed.
    dispatcher->AddListener(RewardEvent::GIFT_ANIMATION_DONE, this, &OpenGiftCommand::OnDone);
    auto gift = std::make_shared<KavrinItemData>();
    gift->iconSprite = world->System<Sprites>().Get("icons/icn_chip_64x64");
    dispatcher->Dispatch(RewardEvent::GIFT_RECEIVED, gift);
}

void OpenGiftCommand::OnDone() {
    // Otherwise the end of the next opening would call this command again.
    dispatcher->RemoveListener(RewardEvent::GIFT_ANIMATION_DONE, this, &OpenGiftCommand::OnDone);
    dispatcher->Dispatch(RewardEvent::GIFT_RECEIVAL_COMPLETED);
    Release();
}

// --- The box

void OpenGiftView::OnInstantiate() {
    ChestView::OnInstantiate();
    Object().Require<Button>().onClick.AddListener(this, &OpenGiftView::OnChestClicked); // all around the box
}

void OpenGiftView::Init(double time, double start) {
    baseTime = time;
    startTime = start;
    giftReady = false;
    giftButton->SetInteractable(true);
    animator->Play("Shop_Gift_Closed_Animation");
    OnShown();
}

void OpenGiftView::OnShown() {
    // Init and a return to the page both lead here, and two countdowns must not run side by side.
    StopRoutine(countdown);
    if (startTime && !opening) countdown = StartRoutine(CountDown());
}

Routine OpenGiftView::CountDown() {
    for (;; co_await Seconds(1)) {
        // Measured from the clock and not by counting ticks, so time spent elsewhere counts. Of 5
        // seconds with 2.7 gone, 5 - 2 = 3 remain, shown as 00:00:03.
        const int left = static_cast<int>(baseTime) - static_cast<int>(GetWorld().GetClock().FrameTime() - *startTime);
        if (left <= 0) break;
        SetLabelText(Object(), "Text_Timer", fmt::format("{:02}:{:02}:{:02}", left / 3600, left / 60 % 60, left % 60));
    }
    giftReady = true;
    SetLabelTerm(Object(), "Text_Timer", "lang/lobby/gift/open");
    animator->Play("Shop_Gift_Ready_Anim");
    onGiftReady.Dispatch();
}

void OpenGiftView::OnChestClicked() {
    // Two buttons lead here. The first touch uses up giftReady, so an early or second one does
    // nothing.
    if (!std::exchange(giftReady, false)) return;
    opening = true;
    giftButton->SetInteractable(false);
    onBlockInteraction.Dispatch(true);
    onGiftClicked.Dispatch();
}

void OpenGiftView::OpenTheChest(const KavrinItemPtr& gift) {
    // The gift must be stored before the animation reaches GiftOpened, which sends it on.
    kavrinItemData = gift;
    animator->Play("Shop_Gift_Open_Animation");
}

void OpenGiftView::GiftOpened() {
    // The animation may still call this after OnHidden has ended the opening; then nothing flies.
    if (!opening || !kavrinItemData) return;
    kavrinItemData->giftPosition = chestItem->WorldPosition();
    kavrinItemData->target = GetWorld().System<LobbyUIReferences>().Find("mainMenuNavIcon");
    onGiftOpened.Dispatch(kavrinItemData);
}

void OpenGiftView::AnimationComplete() {
    // Comes from the animation or from OnHidden. Whichever is first lifts the block, and the other
    // finds opening false.
    if (!std::exchange(opening, false)) return;
    onBlockInteraction.Dispatch(false);
    onAnimationComplete.Dispatch();
}

// The player has gone while it opened: whoever waits for its end goes on, and so does he.
void OpenGiftView::OnHidden() { AnimationComplete(); }

void OpenGiftMediator::UpdateListeners(bool toAdd) {
    using enum RewardEvent;
    using Me = OpenGiftMediator;
    dispatcher->UpdateListener(toAdd, GIFT_RECEIVED, view, &OpenGiftView::OpenTheChest);
    dispatcher->UpdateListener(toAdd, GIFT_TIME_RECEIVED, this, &Me::OnTime);
    view->onGiftReady.UpdateListener(toAdd, this, &Me::Tell<GIFT_READY>);
    view->onGiftClicked.UpdateListener(toAdd, this, &Me::Tell<GIFT_OPEN_CLICKED>);
    view->onGiftOpened.UpdateListener(toAdd, this, &Me::Tell<GIFT_OPENED, KavrinItemPtr>);
    view->onAnimationComplete.UpdateListener(toAdd, this, &Me::Tell<GIFT_ANIMATION_DONE>);
    view->onBlockInteraction.UpdateListener(toAdd, this, &Me::Tell<AppEvent::INTERACTION_BLOCKED, bool>);
}

} // namespace pino
