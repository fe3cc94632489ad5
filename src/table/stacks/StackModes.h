#pragma once
#include <map>

#include "game/cards/CardStack.h"
#include "runtime/draw/Drawing.h"
#include "runtime/templates/ComponentTypes.h"
#include "table/cards/CardBehaviours.h"
#include "table/cards/CardViews.h"

namespace pino {

// What a pile does with its cards on the table: a component beside the CardStackView. A pile may have several, such as
// one that lays the cards out and one that lifts them under the pointer.
class IStackMode : public Component {
public:
    virtual void Init(CardStack& newStack) { stack = &newStack; }
    virtual void AddCards(const CardViews& views) = 0;
    virtual void RemoveCards(const CardViews& views) = 0;
    // The order of the pile has changed.
    virtual void Sort(bool /*isInstant*/) {}

protected:
    CardStack* stack = nullptr;
};

// Base of those that lay cards out. Each card lies below a "slot" of its own, which has the card's place, turn and order
// in front of the others. A card keeps its place on the screen when it comes; whoever adds it lets it fly to its slot.
class SlotMode : public IStackMode {
public:
    Layer layer = Layer::TABLE;

    void AddCards(const CardViews& views) override;
    void RemoveCards(const CardViews& views) override;
    void Sort(bool isInstant) override;

protected:
    using Slots = std::vector<SceneObject*>;

    // Gives `slots` their places, at once those that are `fresh`.
    virtual void Arrange(bool isInstant, const Slots& fresh) = 0;
    // The higher is in front of the others.
    virtual int OrderOf(int slot) const { return slot; }
    // Whether new cards take their places in the order of the pile, or come last.
    virtual bool KeepsOrder() const { return true; }

    Slots slots; // in the order of the layout

private:
    // Takes over the order of the pile. What has left it meanwhile, but not yet on the screen, stays where it is.
    void SortSlots();
    void ApplyOrders();
    std::map<const Card*, SceneObject*> slotMap;
};

// On a circle whose top is the pile's place: the first card on the right.
class FanStackMode : public SlotMode {
public:
    float offsetAngle = 0, maxAngle = 0; // degrees: for each card, and of all together
    float radius = 0;
    float zOffset = 0;      // for each card
    float cardRotation = 0; // degrees about the upright axis

protected:
    void Arrange(bool isInstant, const Slots& fresh) override;
    void Place(int slot, int index, float upright);
};

// The same with the first card on the left.
class CurvedFanStackMode : public FanStackMode {
public:
    float curveRadius = 0; // degrees more about the upright axis for each card

protected:
    void Arrange(bool isInstant, const Slots& fresh) override;
};

// In a straight line that gets denser when it is full.
class OffsetStackMode : public SlotMode {
public:
    Vec3 offset{1, 0, 0}; // from card to card
    Vec3 maxOffset{4, 0, 0}, minOffset{0, 0, 0}; // bounds for all together
    float anchor = 0.5f;                         // which part of the line lies at the pile's place
    float animDuration = 0.5f;
    bool useSortingOrder = true;

protected:
    void Arrange(bool isInstant, const Slots& fresh) override;
    int OrderOf(int slot) const override;
    // The pile may be further than the screen: cards that only pass through it have left it already.
    bool KeepsOrder() const override { return stack->order != nullptr; }
};

// In rows as wide as the screen allows.
class RowStackMode : public SlotMode {
public:
    struct OrientationConfig {
        int padding = 100; // percent of the screen's width that a row may take
        int maxCardsPerRow = 8;
    };
    OrientationConfig landscape, portrait;
    int rowOffset = 2;
    float anchor = 0.5f;
    float animDuration = 0.5f;
    // What the player has chosen from these cards: while he does there are as many rows, and nothing moves under his finger.
    const CardStack* chosen = nullptr;

    Vec2 CardSize() const;
    bool IsEmpty() const { return CardCount() == 0; }
    Vec3 TopRow() const; // as it is seen: what stands above the hand goes along with its cards

    void AddCards(const CardViews& views) override;
    void RemoveCards(const CardViews& views) override;

    void OnInstantiate() override;
    // Another screen, or the pile has another size on it.
    void OnFrame() override {
        if (VisibleWidth() != arrangedFor) Arrange(true, {});
        else if (LastRow() != arrangedRow) Arrange(wasChoosing, {}); // the next dialog opens above the cards that he has kept
        else if (IsChoosing() != wasChoosing) Arrange(false, {});
    }

protected:
    void Arrange(bool isInstant, const Slots& fresh) override;
    int OrderOf(int) const override { return 0; } // the depth decides

private:
    const OrientationConfig& Config() const;
    std::size_t CardCount() const; // also those that are still on their way here
    int LastRow() const;
    bool IsChoosing() const { return chosen && !chosen->IsEmpty(); }
    float VisibleWidth() const; // of the table, in the pile's own units
    float Spacing(int cards, int percent) const;
    std::vector<int> Rows();
    void Slide(SceneObject& slot, Vec3 place, int row);
    float arrangedFor = 0;
    int arrangedRow = 0;
    bool wasChoosing = false;
    double closesAt = 0; // the hand, after a card has gone and none has come for it
};

// The trick: each card towards whom it came from, turned to him, not quite straight.
class TrickStackMode : public SlotMode {
public:
    float offset = 1.5f;
    // Below 1 for seats that are not quite beside or above the trick: how much the rest counts.
    float flatness = 1;

    void AddCards(const CardViews& views) override;
    void Sort(bool) override {}

protected:
    void Arrange(bool isInstant, const Slots& fresh) override;
    bool KeepsOrder() const override { return false; }

private:
    Vec3 source;
};

// Gives each card of the pile a component of type T.
template <class T>
class CardBehaviourMode : public IStackMode {
public:
    void AddCards(const CardViews& views) override {
        for (ICardView* view : views) Register(*view);
    }
    // Its own components only: the next pile may have added some already.
    void RemoveCards(const CardViews& views) override {
        for (ICardView* view : views) {
            const auto found = added.find(view);
            if (found == added.end()) continue;
            if (T* behaviour = found->second.Get()) behaviour->Object().RemoveComponent(*behaviour);
            added.erase(found);
        }
    }

protected:
    virtual void Configure(T&) {}

private:
    void Register(ICardView& view) {
        if (!stack->Contains(view.GetCard()) || added.contains(&view)) return;
        T& behaviour = view.Object().template AddComponent<T>();
        Configure(behaviour);
        added[&view] = &behaviour;
    }
    std::map<const ICardView*, Ref<T>> added;
};

class HoverStackMode : public CardBehaviourMode<CardHoverView> {
public:
    bool animates = true;

    void RemoveCards(const CardViews& views) override;

protected:
    void Configure(CardHoverView& view) override {
        view.animates = animates;
        view.slot = view.Object().Parent();
    }
};

class SelectStackMode : public CardBehaviourMode<CardSelectView> {};

void RegisterStackModeTypes(ComponentTypes& types);

} // namespace pino
