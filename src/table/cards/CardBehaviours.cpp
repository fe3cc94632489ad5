#include "table/cards/CardBehaviours.h"

#include "game/cards/CardNames.h"
#include "runtime/text/LocalizedText.h"
#include "table/cards/CardViews.h"

namespace pino {

void CardHoverView::OnPointerEnter(const PointerEvent&) {
    const auto& view = Object().Require<ICardView>();
    if (animates && view.IsActive() && !view.isFlying) MoveTo(lift);
}

void CardHoverView::OnPointerExit(const PointerEvent&) {
    if (animates && !Object().Require<ICardView>().isFlying) MoveTo(0);
}

void CardHoverView::MoveTo(float height) {
    tween.Cancel();
    tween = Tweens(Object()).MoveY(height, 0.5).With(Ease::OUT_CUBIC);
}

void CardSelectView::OnInstantiate() {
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
