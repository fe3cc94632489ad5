#pragma once
#include "table/stacks/StackModes.h"

namespace pino {

// Shows a pile of the table's model. The modes beside it decide where its cards lie; who moves cards adds them to the
// new pile before removing them from the old one, so that they always lie somewhere.
class CardStackView : public Component {
public:
    void Init(CardStack& newStack);
    CardStack* Stack() const { return stack; }

    // None when the card is not here.
    ICardView* GetCardView(const CardPtr& card) const;
    CardViews GetCardViews(const Cards& cards) const;
    const CardViews& GetCardViews() const { return views; } // in the order of their coming

    virtual void AddCards(const CardViews& added);
    virtual void RemoveCards(const CardViews& removed);
    // New ones: they appear in their places.
    void CreateCards(const CardViews& created);
    void DestroyCards(const CardViews& destroyed);
    void Sort(bool isInstant);

private:
    CardStack* stack = nullptr;
    std::vector<IStackMode*> modes;
    std::map<const Card*, ICardView*> cardMap;
    CardViews views;
};

// A pile that the player can touch.
class ActiveStackView : public CardStackView {
public:
    Signal<ICardView&, ActiveStackView&> onCardTapped, onCardDragged, onCardDoubleTapped;

    void SetActive(bool active); // all its cards, also those that come later
    bool IsActive() const { return isActive; }

    void AddCards(const CardViews& added) override;
    void RemoveCards(const CardViews& removed) override;

protected:
    virtual void OnCardTapped(ICardView& card);
    virtual void OnCardDoubleTapped(ICardView& card);
    virtual void OnCardDragged(ICardView& card);

private:
    bool isActive = true;
};

void RegisterStackTypes(ComponentTypes& types);

} // namespace pino
