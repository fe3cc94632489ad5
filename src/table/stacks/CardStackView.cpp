/*
 * Keeps the card views of one pile and tells the stack modes on the same object about every
 * change, so that they can lay the cards out. Init has to come first, because it collects the
 * modes, and they are not told of cards added earlier. ActiveStackView adds touch: it listens to
 * its cards and passes their taps and drags on, together with itself, while it is active.
 */
#include "table/stacks/CardStackView.h"

#include "runtime/motion/Tweens.h"
#include "table/stacks/SortStackView.h"

namespace pino {

void CardStackView::Init(CardStack& newStack) {
    // The old cards leave while the old modes are still listed, so that these hear of it. The copy
    // is needed because RemoveCards erases from the very list it would otherwise walk through.
    if (stack) RemoveCards(CardViews(views));
    stack = &newStack;
    modes.clear();
    for (const auto& component : Object().Components())
        if (auto* mode = dynamic_cast<IStackMode*>(component.get())) modes.push_back(mode);
    for (IStackMode* mode : modes) mode->Init(newStack);
}

ICardView* CardStackView::GetCardView(const CardPtr& card) const {
    const auto found = cardMap.find(card.get());
    return found == cardMap.end() ? nullptr : found->second;
}

CardViews CardStackView::GetCardViews(const Cards& cards) const {
    CardViews found;
    for (const CardPtr& card : cards)
        if (ICardView* view = GetCardView(card)) found.push_back(view);
    return found;
}

void CardStackView::AddCards(const CardViews& added) {
    CardViews fresh;
    // A card that already has a view here keeps it, and the second is dropped. If A is here and A
    // and B are added, the modes only hear of B.
    for (ICardView* view : added)
        if (cardMap.emplace(view->GetCard().get(), view).second) fresh.push_back(view);
    views.insert(views.end(), fresh.begin(), fresh.end());
    for (IStackMode* mode : modes) mode->AddCards(fresh);
}

void CardStackView::RemoveCards(const CardViews& removed) {
    for (ICardView* view : removed) {
        cardMap.erase(view->GetCard().get());
        std::erase(views, view);
    }
    // The modes get the whole list, even cards that were not in this pile.
    for (IStackMode* mode : modes) mode->RemoveCards(removed);
}

void CardStackView::CreateCards(const CardViews& created) {
    AddCards(created);
    for (const ICardView* view : created) {
        // Reset after AddCards, so that nothing a mode has set on the card while adding it
        // remains.
        view->Object().SetPosition({});
        view->Object().SetRotation({});
        view->Object().SetScale({1, 1, 1});
    }
}

void CardStackView::DestroyCards(const CardViews& destroyed) {
    // The caller may pass GetCardViews() itself, which RemoveCards empties. Without the copy no
    // view would be left to destroy.
    const CardViews gone = destroyed;
    RemoveCards(gone);
    for (const ICardView* view : gone) view->Object().Destroy();
}

void CardStackView::Sort(bool isInstant) {
    for (IStackMode* mode : modes) mode->Sort(isInstant);
}

// --- Touched by the player

void ActiveStackView::SetActive(bool active) {
    isActive = active;
    for (ICardView* view : GetCardViews()) view->SetActive(active);
}

void ActiveStackView::AddCards(const CardViews& added) {
    CardStackView::AddCards(added);
    for (ICardView* card : added) {
        card->onTap.AddListener(this, &ActiveStackView::OnCardTapped);
        card->onDoubleTap.AddListener(this, &ActiveStackView::OnCardDoubleTapped);
        card->onStartDrag.AddListener(this, &ActiveStackView::OnCardDragged);
        // The card may come from a pile in another state, and takes on that of this one.
        card->SetActive(isActive);
    }
}

void ActiveStackView::RemoveCards(const CardViews& removed) {
    for (ICardView* card : removed) {
        // Takes away only the listeners of this pile. A moved card already has those of its new
        // pile, which has also set whether it is active, so that is not touched here.
        card->onTap.RemoveListener(this, &ActiveStackView::OnCardTapped);
        card->onDoubleTap.RemoveListener(this, &ActiveStackView::OnCardDoubleTapped);
        card->onStartDrag.RemoveListener(this, &ActiveStackView::OnCardDragged);
    }
    CardStackView::RemoveCards(removed);
}

void ActiveStackView::OnCardTapped(ICardView& card) {
    if (isActive) onCardTapped.Dispatch(card, *this);
}
void ActiveStackView::OnCardDoubleTapped(ICardView& card) {
    if (isActive) onCardDoubleTapped.Dispatch(card, *this);
}
void ActiveStackView::OnCardDragged(ICardView& card) {
    // A drag also needs the card to be in the model still, as the view can stay a little longer.
    // Taps are passed on without this check.
    if (isActive && Stack()->Contains(card.GetCard())) onCardDragged.Dispatch(card, *this);
}

void RegisterStackTypes(ComponentTypes& types) {
    types.Register<CardStackView>("CardStackView");
    types.Register<ActiveStackView>("ActiveStackView");
    types.Register<SortStackView>("SortStackView")
        .Attribute("sortingCardHeight", &SortStackView::sortingCardHeight);
}

} // namespace pino
