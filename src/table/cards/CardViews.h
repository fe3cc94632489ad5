#pragma once
#include "base/Signal.h"
#include "game/cards/Card.h"
#include "runtime/Component.h"
#include "runtime/draw/SpriteRenderer.h"
#include "runtime/input/PointerEvents.h"
#include "runtime/templates/ComponentTypes.h"

namespace pino {

class Image;

// Shows one card and tells what the player does with it.
class ICardView : public Component {
public:
    Signal<ICardView&> onStartDrag, onTap, onDoubleTap;

    // Shows a card from now on, and follows its changes.
    virtual void Init(CardPtr newCard) = 0;
    const CardPtr& GetCard() const { return card; }

    virtual void SetMaterial(CardMaterial) {}
    void Highlight(bool value) { SetMaterial(value ? CardMaterial::HIGHLIGHT : CardMaterial::NORMAL); }
    virtual void Flip(bool toBack) { isFlipped = toBack; }
    bool IsFlipped() const { return isFlipped; } // face down
    // Off: the pointer goes through it.
    virtual void SetActive(bool active) { isActive = active; }
    bool IsActive() const { return isActive; }

    bool isFlying = false; // on its way to another pile; whoever is quick may tap it already

protected:
    CardPtr card;
    bool isFlipped = false, isActive = true;
};

using CardViews = std::vector<ICardView*>;

// A card on the table, in the template CARD3D. Its child "front" shows the face or the back.
class CardView3D : public ICardView, public IPointerClick, public IDragHandler {
public:
    float doubleTapThreshold = 0.3f; // seconds

    void Init(CardPtr newCard) override;
    void SetMaterial(CardMaterial material) override;
    void Flip(bool toBack) override;
    void SetActive(bool active) override;

    void OnPointerClick(const PointerEvent& event) override;
    bool OnBeginDrag(const PointerEvent& event) override;
    void OnDrag(const PointerEvent&) override {}
    void OnEndDrag(const PointerEvent&) override {}
    void OnInstantiate() override;

private:
    void Draw();

    SpriteRenderer* front = nullptr;
    double lastTapTime = -1;
};

// A card in a dialog, as an image: the template CARD. With a Button on it, that is off while the card is unknown.
class CardView : public ICardView, public IPointerClick, public IDragHandler {
public:
    void Init(CardPtr newCard) override;
    void OnInstantiate() override;

    void OnPointerClick(const PointerEvent& event) override;
    bool OnBeginDrag(const PointerEvent& event) override;
    void OnDrag(const PointerEvent&) override {}
    void OnEndDrag(const PointerEvent&) override {}

protected:
    virtual SpritePtr Picture() const;

private:
    void Draw();
    Image* image = nullptr;
};

// The same with the small picture, for lists: the template CARD_SMALL.
class CardViewSmall : public CardView {
protected:
    SpritePtr Picture() const override;
};

void RegisterCardTypes(ComponentTypes& types);

} // namespace pino
