#pragma once
#include "runtime/input/PointerEvents.h"
#include "runtime/motion/Tweens.h"
#include "table/stacks/CardStackView.h"

namespace pino {

// A hand that the player puts in order by dragging cards sideways. A card dragged upwards leaves it. The order only
// holds in a pile that does not sort itself.
class SortStackView : public ActiveStackView, public IPressJudge {
public:
    Signal<ICardView&, SortStackView&> onCardDraggedOut;
    Signal<const CardPtr&, int> onSorted; // the card and its new index
    Signal<> onStartSorting;

    float sortingCardHeight = 0.6f; // how far the dragged card is lifted

    void OnFrame() override;
    void OnDestroyed() override { lift.Cancel(); }

protected:
    void OnCardTapped(ICardView& card) override;
    void OnCardDragged(ICardView& card) override;

private:
    Vec3 Pointer() const;
    Vec3 OnTable(Vec2 screenPoint) const;
    // While cards still slide, the player has aimed at the one that lay there before. None if a double tap has taken it
    // already.
    ICardView* MeantBy(ICardView& tapped) const;
    void Take(ICardView* card);
    ICardView* ClosestCard() const;
    int IndexOf(const ICardView& card) const;
    void FollowPointer();
    void PlaceDraggedCard();
    void MoveCard(float height);
    void EndSorting();
    bool IsTapOrThrow() const; // what looked like a drag along the hand

    Ref<ICardView> sortingCard, closestCard;
    Ref<ICardView> meantCard; // if it was no drag after all
    bool isSorting = false, isLeft = false; // the pointer is left of the closest card
    Vec3 dragStart;
    double dragTime = 0;
    float reach = 0; // how far the pointer has been from where it was pressed, in pixels
    Tween lift;
    struct {
        CardPtr card;
        Vec2 press;
        double time = 0;
    } taken; // by the last tap
};

} // namespace pino
