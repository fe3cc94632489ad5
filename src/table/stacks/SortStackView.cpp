/*
 * Turns drags along a hand into a new order, and tells them from taps and throws. OnCardDragged
 * lifts a card and starts the sorting, and OnFrame then follows the pointer, reordering the model
 * as it goes. The drag ends in one of three ways: the card is led out upwards, the gesture counts
 * as a tap and goes to Take, or onSorted reports the final index. A card that disappears meanwhile
 * ends it silently.
 */
#include "table/stacks/SortStackView.h"

#include "game/cards/CardAtlas.h"
#include "runtime/World.h"
#include "runtime/draw/Camera.h"
#include "runtime/input/Input.h"

namespace pino {

namespace {

// In units of the table, unlike the thresholds of the input, which are in pixels.
constexpr float dragOutHeight = 2;
constexpr double doubleTapSeconds = 0.5;

} // namespace

Vec3 SortStackView::OnTable(Vec2 screenPoint) const {
    const Camera* camera = GetWorld().System<Drawing>().MainCamera();
    return camera ? camera->ToWorld(screenPoint) : Vec3();
}

Vec3 SortStackView::Pointer() const { return OnTable(GetWorld().System<Input>().PointerPosition()); }

void SortStackView::OnCardTapped(ICardView& card) {
    // A tap without the button going up has no press that could tell which card was meant, so the
    // tapped card counts as it is.
    const bool isByKey = !GetWorld().System<Input>().WentUp(PointerButton::LEFT);
    if (!isSorting) Take(isByKey ? &card : MeantBy(card));
}

void SortStackView::Take(ICardView* card) {
    if (!card) return;
    // Noted before the tap is passed on, because a listener may remove the card at once, and
    // MeantBy recognises a double tap by that. The base method is called, since the own one would
    // ask MeantBy again.
    taken = {card->GetCard(), GetWorld().System<Input>().PressPosition(), GetWorld().GetClock().FrameTime()};
    ActiveStackView::OnCardTapped(*card);
}

ICardView* SortStackView::MeantBy(ICardView& tapped) const {
    const Input& input = GetWorld().System<Input>();
    const bool isGone = taken.card && !Stack()->Contains(taken.card);
    const bool isSamePlace = (input.PressPosition() - taken.press).Length() <= 1.5f * input.dragThreshold;
    // After a first tap has removed a card, its neighbour slides under the pointer, and the second
    // tap must not take that as well. A tap 0.3 seconds later at the same place gives none, one
    // after 0.6 seconds counts anew.
    if (isGone && isSamePlace && GetWorld().GetClock().FrameTime() - taken.time < doubleTapSeconds) return nullptr;

    // Half the size in units: a card 200 pixels wide spans 2 units, so it reaches 1 to either
    // side.
    const Vec2 half = GetWorld().System<CardAtlas>().CardSize() * 0.005f; // of 100 pixels to the unit
    const Vec3 pointer = Object().ToWorld().Inverse().Point(OnTable(input.PressPosition()));
    ICardView* meant = &tapped;
    float depth = std::numeric_limits<float>::max();
    for (ICardView* view : GetCardViews()) {
        const auto* slide = view->Object().Parent()->Get<SlideView>();
        if (!slide || view->isFlying) continue;
        const Vec3 place = slide->Seen();
        const Vec2 way = (pointer - place).XY();
        // Where cards overlap, the one with the smallest z under the press wins. When none is hit,
        // the tapped card stays the answer.
        if (place.z > depth || std::abs(way.x) > half.x || std::abs(way.y) > half.y) continue;
        meant = view;
        depth = place.z;
    }
    return meant;
}

void SortStackView::OnCardDragged(ICardView& card) {
    // Measured from the press, so the way covered before the drag was noticed counts, too.
    dragStart = OnTable(GetWorld().System<Input>().PressPosition());
    dragTime = GetWorld().GetClock().FrameTime();
    reach = 0;
    meantCard = MeantBy(card); // before the others make room for it
    // Another card that is still being sorted goes down first, since from here on only the new one
    // is tracked.
    if (isSorting && sortingCard && sortingCard != &card) MoveCard(0);
    sortingCard = &card;
    CardHoverView::LowerAll(Object());
    MoveCard(sortingCardHeight);
    if (isSorting) return;
    isSorting = true;
    onStartSorting.Dispatch();
    closestCard = ClosestCard();
    PlaceDraggedCard();
}

void SortStackView::OnFrame() {
    if (!isSorting) return;
    // Compares the views as well: if the card is here with another view, the dragged one is no
    // longer valid.
    if (!sortingCard || GetCardView(sortingCard->GetCard()) != sortingCard.Get()) { // it was taken away
        isSorting = false;
        return;
    }
    const Input& input = GetWorld().System<Input>();
    const bool isReleased = input.WentUp(PointerButton::LEFT); // nobody hears of it once the window has lost the focus
    const bool isLed = input.IsDown(PointerButton::LEFT) || isReleased; // else the phone may have been turned
    if (isLed && Pointer().y - dragStart.y > dragOutHeight) {
        // Ended before the signal, so that a listener that takes the card away finds no sorting
        // under way.
        EndSorting();
        if (Stack()->Contains(sortingCard->GetCard())) onCardDraggedOut.Dispatch(*sortingCard, *this);
        return;
    }
    // Keeps the greatest distance, so that going far away and coming back is no tap.
    reach = std::max(reach, (input.PointerPosition() - input.PressPosition()).Length());
    if (isLed) FollowPointer();
    if (input.IsDown(PointerButton::LEFT)) return;
    EndSorting();
    // The meant card is none after a double tap. Take then does nothing, and no new order is
    // reported either.
    if (isReleased && IsTapOrThrow()) return Take(meantCard.Get());
    const SceneObject* under = isReleased ? input.ObjectUnderPointer() : nullptr;
    // The start of the drag has lowered all hovered cards, so the one now under the pointer has to
    // rise again.
    if (auto* hovered = under ? under->GetInParents<CardHoverView>() : nullptr) hovered->Rise();
    onSorted.Dispatch(sortingCard->GetCard(), IndexOf(*sortingCard));
}

// A finger, or mouse, trembles while it taps; a quick one slides more, and throws a card without leading it all the way.
bool SortStackView::IsTapOrThrow() const {
    constexpr double haste = 0.25; // seconds
    const Input& input = GetWorld().System<Input>();
    if (reach < 2 * input.dragThreshold) return true;
    const Vec2 way = input.PointerPosition() - input.PressPosition();
    // A way of 50 pixels sideways and 30 up is a throw, as 60 is more than 50. With 20 up it is
    // not.
    const bool isThrow = 2 * way.y > std::abs(way.x); // thumbs move in an arc
    return GetWorld().GetClock().FrameTime() - dragTime < haste && (isThrow || way.Length() < input.SweepLength());
}

void SortStackView::FollowPointer() {
    ICardView* closest = ClosestCard();
    if (!closest) return;
    const bool isNowLeft = Pointer().x < closest->Object().WorldPosition().x;
    // Reorders only when the neighbour or the side changes, not in every frame.
    if (closestCard == closest && isNowLeft == isLeft) return;
    closestCard = closest;
    isLeft = isNowLeft;
    PlaceDraggedCard();
}

ICardView* SortStackView::ClosestCard() const {
    const float x = Pointer().x;
    ICardView* closest = nullptr;
    float least = 0;
    for (ICardView* view : GetCardViews()) {
        const float distance = std::abs(view->Object().WorldPosition().x - x);
        // The dragged card is no neighbour of itself, so there is none in a hand of one card. At
        // equal distance the earlier one stays.
        if (sortingCard == view || (closest && distance >= least)) continue;
        closest = view;
        least = distance;
    }
    return closest;
}

int SortStackView::IndexOf(const ICardView& card) const {
    const Cards& cards = Stack()->GetCards();
    return static_cast<int>(std::find(cards.begin(), cards.end(), card.GetCard()) - cards.begin());
}

void SortStackView::PlaceDraggedCard() {
    if (!closestCard || !Stack()->Contains(sortingCard->GetCard())) return;
    const int index = IndexOf(*closestCard), own = IndexOf(*sortingCard);
    // The index counts without the dragged card, so one that lay before the neighbour shifts it
    // down by one. From 0 to the right of 2 gives 2 - 1 + 1 = 2, and from 3 to the left of 1 gives
    // 1 - 0 + 0 = 1.
    Stack()->Reorder(sortingCard->GetCard(), index - (own < index) + !isLeft);
}

void SortStackView::MoveCard(float height) {
    // Kept in a member so that OnDestroyed can cancel a movement still running.
    lift = Tweens(sortingCard->Object()).MoveY(height, 0.5).With(Ease::OUT_CUBIC);
}

// Leaves sortingCard set, because OnFrame still reports it afterwards.
void SortStackView::EndSorting() {
    isSorting = false;
    MoveCard(0);
}

} // namespace pino
