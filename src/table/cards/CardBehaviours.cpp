/*
 * Moves and marks cards in answer to the pointer, the arrow keys and the selection. Hovering goes
 * through Rise, Fall and MoveTo, which share one tween, and leaves cards in flight alone.
 * SlideView works out where a sliding place was a moment ago, for taps that aimed at it there.
 */
#include "table/cards/CardBehaviours.h"

#include "game/cards/CardNames.h"
#include "runtime/World.h"
#include "runtime/draw/SpriteRenderer.h"
#include "runtime/input/Input.h"
#include "runtime/text/LocalizedText.h"
#include "table/cards/CardViews.h"
#include "table/stacks/CardStackView.h"

namespace pino {

bool CardHoverView::IsInteractable() const { return Object().Require<ICardView>().IsActive(); }

// Its upper left corner, where it lies when it is not lifted: the next card covers the rest, or the lower row.
Rect CardHoverView::Area() const {
    const Rect card = Object().GetInChildren<SpriteRenderer>()->Area();
    // Taking off the card's own height undoes the lift: a card 10 high with its top at 6, lifted
    // by 1, gives 6 - 2 - 1 = 3, the same as at rest with its top at 5.
    return {card.x, card.Top() - 0.2f * card.height - Object().Position().y, 0.2f * card.width, 0.05f * card.height};
}

// Only one is lifted: the drawn one, which leaves the hand, or that of the keys, though the mouse may rest on another.
void CardHoverView::OnPointerEnter(const PointerEvent& event) {
    if (!event.isDragging) Rise();
}

void CardHoverView::Rise() {
    const SceneObject* selected = GetWorld().System<Input>().Selected();
    if (selected && selected->Get<CardHoverView>()) return;
    const auto& view = Object().Require<ICardView>();
    if (animates && view.IsActive() && !view.isFlying) MoveTo(lift);
}

void CardHoverView::OnPointerExit(const PointerEvent& event) {
    if (!event.isDragging && !GetWorld().System<Input>().IsSelected(Object())) Fall();
}

void CardHoverView::OnSelected() {
    // The mouse may have lifted another card before the keys came here. This one is lowered too,
    // but MoveTo replaces that tween at once.
    LowerAll(Object().GetInParents<CardStackView>()->Object());
    if (animates && !Object().Require<ICardView>().isFlying) MoveTo(lift);
}

void CardHoverView::LowerAll(const SceneObject& pile) {
    for (CardHoverView* card : pile.GetAllInChildren<CardHoverView>()) card->Fall();
}

void CardHoverView::Fall() {
    // A flight moves the same object, so a second tween would pull the card off its way.
    if (animates && !Object().Require<ICardView>().isFlying) MoveTo(0);
}

void CardHoverView::MoveTo(float height) {
    tween.Cancel();
    tween = Tweens(Object()).MoveY(height, 0.5).With(Ease::OUT_CUBIC);
}

Vec3 SlideView::Seen() const {
    constexpr double reaction = 0.25;
    const double passed = GetWorld().GetClock().FrameTime() - begin;
    const auto way = [this](double time) { return float(std::clamp(time / seconds, 0.0, 1.0)); };
    // For an even slide this needs no target: from 0 to 10 in 0.5 s, after 0.35 s the place is at
    // 7, and 7 * 0.2 / 0.7 = 2 is where it was 0.25 s earlier. Up to then it is the start.
    return passed > 0 ? Lerp(start, Object().Position(), way(passed - reaction) / way(passed)) : start;
}

void CardSelectView::OnInstantiate() {
    // The card must be set before this runs: without one nothing is listened to, and Refresh
    // relies on a card.
    if (const CardPtr& card = Object().Require<ICardView>().GetCard())
        card->onSelected.AddListener(this, &CardSelectView::Refresh);
}

void CardSelectView::Refresh() {
    auto& view = Object().Require<ICardView>();
    view.Highlight(view.GetCard()->IsSelected());
}

void CardValueView::Init(CardValue newValue) {
    value = newValue;
    if (auto* label = Object().GetInChildren<LocalizedText>()) label->SetTerm(ShortValueTerm(value));
}

} // namespace pino
