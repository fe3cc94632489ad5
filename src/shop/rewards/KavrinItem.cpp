/*
 * Makes the pictures of a reward one after another and moves them to their target. The command
 * reloads the user, then spawns views that share one KavrinItemData. A view either flies, reports
 * its arrival and fades away, or piles up in a container and stays there.
 */
#include "shop/rewards/KavrinItem.h"

#include "core/assets/Library.h"
#include "core/views/PopupContainer.h"
#include "runtime/World.h"
#include "runtime/draw/Image.h"
#include "runtime/layout/Screen.h"
#include "runtime/motion/Animator.h"
#include "runtime/motion/Tweens.h"
#include "ui/Labels.h"

namespace pino {

void KavrinItemView::Init(KavrinItemPtr data) {
    SceneObject* parent = data->isLevelUpReward ? data->container.Get() : FindPopupContainer(GetWorld(), PopupContainer::LOBBY_PAGE);
    // Without a parent it goes before its routine starts, so onReachedTarget is not raised.
    if (!parent) return Object().Destroy();
    Object().SetParent(parent);
    if (!data->isLevelUpReward) Object().SetSiblingIndex(0); // whatever he opens meanwhile covers it, as it covers the target
    Object().SetWorldPosition(data->giftPosition);
    Object().SetRotation({0, 0, data->rotation});
    RequireChild(Object(), "Image").Require<Image>().SetSprite(data->iconSprite);
    StartRoutine(Live(std::move(data)));
}

Routine KavrinItemView::Live(KavrinItemPtr data) {
    auto& animator = Object().Require<Animator>();
    if (data->useHighlightAnim) {
        animator.Play("Kavrin_Item_Highlight_Animation");
        co_await Seconds(1);
    }
    // The animator would go on writing the scale and place that are set from here on.
    animator.SetEnabled(false);
    Object().SetScale(data->size);
    if (data->isLevelUpReward) co_await PileUp(data);
    else co_await Fly(data);
}

Routine KavrinItemView::Fly(KavrinItemPtr data) {
    SceneObject& image = RequireChild(Object(), "Image");
    if (data->target) Tweens(Object()).MoveTo(*data->target, data->speed).With(Ease::IN_OUT_QUAD);
    const auto isTargetGone = [&] { return data->target && !data->target->IsRunning(); }; // phones show tabs there on some pages
    // Ends with the lifeTime, or earlier if the target vanishes.
    co_await Until(isTargetGone, data->lifeTime);
    // Told even if the target is gone, because a counter may be waiting for it.
    data->onReachedTarget.Dispatch();
    Tweens(image).Fade(0, isTargetGone() ? 0.2 : 0.7);
    co_await Seconds(data->fadeoutTime);
    Object().Destroy();
}

Routine KavrinItemView::PileUp(KavrinItemPtr data) {
    // Ends without Destroy: the picture remains in its container.
    auto& animator = Object().Require<Animator>();
    animator.SetEnabled(true);
    co_await EndOfFrame();
    animator.Play("Kavrin_Item_Tilt_Animation");
    co_await Seconds(1.5);
    if (data->target) Tweens(Object()).MoveTo(*data->target, data->speed).With(Ease::IN_OUT_QUAD);
    Tweens(Object()).Rotate({0, 0, 0}, 1);
    animator.SetEnabled(false);
    Object().SetScale(data->size);
}

void KavrinItemCommand::Execute() {
    server->Send(ServerCommandTypes::RELOAD_MY_USER);
    // The command must outlive Execute until the last picture is made.
    RetainFor(Spawn(Data<KavrinItemPtr>()));
}

Routine KavrinItemCommand::Spawn(KavrinItemPtr data) {
    const Vec3 start = data->giftPosition;
    const Vec2 before = world->System<Screen>().Size();
    for (int i = 0; i < data->giftAmount; ++i) {
        if (!FindPopupContainer(*world, PopupContainer::LOBBY_PAGE)) co_return; // nobody would see it
        const Vec2 now = world->System<Screen>().Size();
        // Scaled from the first start, not the previous one, so errors do not add up. A start at x
        // 400 on a width of 800 becomes 300 when the width is 600. Init reads the position at
        // once, so overwriting the shared value does not move earlier pictures.
        data->giftPosition = {start.x * now.x / before.x, start.y * now.y / before.y, start.z};
        Library::Make<KavrinItemView>(TemplateId::KAVRIN_ITEM, *world).Init(data);
        co_await Seconds(data->interval);
    }
}

} // namespace pino
