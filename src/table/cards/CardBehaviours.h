#pragma once
#include "game/rules/Cards.h"
#include "runtime/Component.h"
#include "runtime/SceneObject.h"
#include "runtime/input/Selectable.h"
#include "runtime/motion/Tweens.h"

namespace pino {

// Lifts a card while the pointer is over it, or the arrow keys have led to it. HoverStackMode adds it.
class CardHoverView : public Selectable {
public:
    static constexpr float lift = 1; // in units of the pile

    bool animates = true; // off: only the cursor changes
    Ref<SceneObject> slot; // where it lies when it is not lifted

    void Rise();
    static void LowerAll(const SceneObject& pile);

    bool IsInteractable() const override;
    Rect Area() const override;
    void OnRegister() override {} // its face takes the pointer
    void OnHidden() override {}   // laid away: HoverStackMode leads on from it
    void OnPointerEnter(const PointerEvent&) override;
    void OnPointerExit(const PointerEvent&) override;
    void OnSelected() override;
    void OnDeselected() override { Fall(); }
    void OnDestroyed() override { tween.Cancel(); }

protected:
    bool IsDisabledLook() const override { return false; } // the round tells which cards are forbidden

private:
    void Fall();
    void MoveTo(float height);
    Tween tween;
};

// On the place of a card, which slides when others come or go.
struct SlideView : Component {
    Vec3 start;
    double begin = 0, seconds = 0;
    int row = 0;

    Vec3 Seen() const; // where it lay when the player aimed at what he taps now
};

// Highlights a card while it is selected. SelectStackMode adds it.
class CardSelectView : public Component {
public:
    void OnInstantiate() override;

private:
    void Refresh();
};

// The short name of a card's value, written into the text below it.
class CardValueView : public Component {
public:
    CardValue value = CardValue::BLANK; // of the template

    void Init(CardValue newValue);
    void OnInstantiate() override { Init(value); }
};

} // namespace pino
