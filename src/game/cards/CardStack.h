#pragma once
#include "game/cards/CardEvents.h"
#include "game/cards/CardOrder.h"

namespace pino {

class EventDispatcher;

// An ordered pile of cards. With an `order` it is sorted after each insertion. Every change is told through
// the dispatcher, if there is one, once the pile is complete.
class CardStack : public Tracked {
public:
    int id = 0; // a PinoStack at the table
    EventDispatcher* dispatcher = nullptr;
    std::shared_ptr<const CardOrder> order;

    const Cards& GetCards() const { return cards; }
    std::size_t Size() const { return cards.size(); }
    bool IsEmpty() const { return cards.empty(); }
    bool Contains(const CardPtr& card) const;

    // New cards: CREATED with those cards. Nothing happens without any.
    void Create(Cards newCards, bool toFlip);
    Cards CreateFaceDown(int count, bool toFlip);

    // ADDED with the one card, or with the whole pile. An index of -1, or beyond the pile, appends.
    void Add(const CardPtr& card);
    void Add(const Cards& newCards, int index = -1);
    // REMOVED and DESTROYED with the given cards; those that are not here are left out of account.
    void Remove(const Cards& removed);
    void Destroy(const Cards& destroyed);
    // SORTED with the whole pile, also when there is no order.
    void Sort(std::shared_ptr<const CardOrder> newOrder, bool isInstant);
    void Sort(bool isInstant);
    // To this index among the others; tells SORTED. It only stays there when the pile has no order.
    void Reorder(const CardPtr& card, int index);
    void Clear() { cards.clear(); } // without an event

private:
    void TakeOut(const Cards& gone);
    void Tell(CardEvent event, Cards told, bool value = false);
    void Arrange();

    Cards cards;
};

} // namespace pino
