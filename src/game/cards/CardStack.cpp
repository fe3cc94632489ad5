/*
 * Carries out changes to a pile in fixed steps: alter the list, let Arrange sort it where cards
 * came in or moved, then report with Tell. Cards are found by pointer and not by face, so two
 * copies of one card stay apart.
 */
#include "game/cards/CardStack.h"

#include <algorithm>

#include "wiring/EventDispatcher.h"

namespace pino {

bool CardStack::Contains(const CardPtr& card) const {
    return std::find(cards.begin(), cards.end(), card) != cards.end();
}

void CardStack::Create(Cards newCards, bool toFlip) {
    if (newCards.empty()) return;
    cards.insert(cards.end(), newCards.begin(), newCards.end());
    Arrange();
    Tell(CardEvent::CREATED, std::move(newCards), toFlip);
}

Cards CardStack::CreateFaceDown(int count, bool toFlip) {
    Cards newCards;
    for (int i = 0; i < count; ++i) newCards.push_back(std::make_shared<Card>());
    // Handed over as a copy, since the same cards are still to be returned. A count of 0 or less
    // creates none and tells nothing.
    Create(newCards, toFlip);
    return newCards;
}

void CardStack::Add(const CardPtr& card) {
    cards.push_back(card);
    Arrange();
    Tell(CardEvent::ADDED, {card});
}

void CardStack::Add(const Cards& newCards, int index) {
    // Whoever moves cards has taken them from their pile already: they must arrive somewhere.
    const bool isInside = index >= 0 && index < static_cast<int>(cards.size());
    cards.insert(isInside ? cards.begin() + index : cards.end(), newCards.begin(), newCards.end());
    Arrange();
    Tell(CardEvent::ADDED, cards);
}

// Tells REMOVED even for an empty list, unlike Destroy.
void CardStack::Remove(const Cards& removed) {
    Cards told = removed; // the caller may hand in our own list
    TakeOut(told);
    Tell(CardEvent::REMOVED, std::move(told));
}

void CardStack::Destroy(const Cards& destroyed) {
    if (destroyed.empty()) return;
    Cards told = destroyed;
    TakeOut(told);
    Tell(CardEvent::DESTROYED, std::move(told));
}

void CardStack::Sort(std::shared_ptr<const CardOrder> newOrder, bool isInstant) {
    order = std::move(newOrder);
    Sort(isInstant);
}

void CardStack::Sort(bool isInstant) {
    Arrange();
    Tell(CardEvent::SORTED, cards, isInstant);
}

void CardStack::Reorder(const CardPtr& card, int index) {
    // The reference may point into the pile itself, where TakeOut would shift another card under
    // it.
    const CardPtr moved = card;
    TakeOut({moved});
    // The index counts without the moved card: in a pile of four, moving the first to 2 makes it
    // the third.
    cards.insert(cards.begin() + std::clamp<int>(index, 0, static_cast<int>(cards.size())), moved);
    Sort(false);
}

// Erasing shifts the pile, so the list handed in must not be the pile itself.
void CardStack::TakeOut(const Cards& gone) {
    for (const CardPtr& card : gone) {
        const auto found = std::find(cards.begin(), cards.end(), card);
        if (found != cards.end()) cards.erase(found);
    }
}

void CardStack::Tell(CardEvent event, Cards told, bool value) {
    if (dispatcher) dispatcher->Dispatch(event, CardAction{this, std::move(told), value});
}

// Without an order the cards stay as they were inserted. The stable sort leaves cards that compare
// as 0 in their old sequence.
void CardStack::Arrange() {
    if (!order) return;
    std::stable_sort(cards.begin(), cards.end(),
                     [this](const CardPtr& x, const CardPtr& y) { return order->Compare(*x, *y) < 0; });
}

} // namespace pino
