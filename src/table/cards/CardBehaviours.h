#pragma once
#include "game/rules/Cards.h"
#include "runtime/Component.h"
#include "runtime/SceneObject.h"
#include "runtime/input/PointerEvents.h"
#include "runtime/motion/Tweens.h"

namespace pino {

class ICardView;

// Lifts a card while the pointer is over it. HoverStackMode adds it.
class CardHoverView : public Component, public IPointerEnter, public IPointerExit, public IPointerCursor {
public:
    static constexpr float lift = 1; // in units of the pile

    bool animates = true; // off: only the cursor changes

    void OnPointerEnter(const PointerEvent&) override;
    void OnPointerExit(const PointerEvent&) override;
    Cursor PointerCursor() const override { return Cursor::HAND; }
    void OnDestroyed() override { tween.Cancel(); }

private:
    void MoveTo(float height);
    Tween tween;
};

// On the place of a card while that slides to where it belongs.
struct SlideView : Component {
    Vec3 start;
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
