#include "table/cards/CardViews.h"

#include "game/cards/CardAtlas.h"
#include "runtime/World.h"
#include "runtime/draw/Image.h"
#include "runtime/draw/LayerNames.h"
#include "runtime/input/Button.h"
#include "runtime/motion/Tweens.h"
#include "table/cards/CardBehaviours.h"
#include "table/cards/CardIconView.h"
#include "ui/Labels.h"

namespace pino {

namespace {

constexpr double tapPause = 0.5; // one tap, then for so long at most a double tap

// A card that was lifted still takes the pointer where it lay, or it would fall and rise without end. So does one that
// makes room for others: the pile decides which of them was meant.
class CardFaceRenderer : public SpriteRenderer {
public:
    bool Contains(Vec2 point) const override {
        Rect area = Area();
        const SceneObject* card = Object().Parent();
        const SceneObject* place = card ? card->Parent() : nullptr;
        const auto* slide = place ? place->Get<SlideView>() : nullptr;
        const float lift = card ? std::clamp(card->Position().y, 0.0f, CardHoverView::lift) : 0;
        area.y -= lift, area.height += lift;
        return area.Contains(point) || (slide && area.Contains(point + (place->Position() - slide->Seen()).XY()));
    }
};

} // namespace

// --- On the table

void CardView3D::OnInstantiate() {
    front = &RequireChild(Object(), "front").Require<SpriteRenderer>();
    // Cards that overlap stand out by a soft shadow.
    constexpr Color shadow{0.04f, 0.03f, 0.02f, 0.4f};
    front->SetLookStyle(SpriteLook::NORMAL, {{}, shadow});
    front->SetLookStyle(SpriteLook::LOWLIGHT, {{0.56f, 0.58f, 0.56f, 1}, shadow});
    // Among cards that are as bright, a glow alone is not seen.
    front->SetLookStyle(SpriteLook::HIGHLIGHT, {{1, 0.9f, 0.62f, 1}, {1, 0.74f, 0.25f, 1}, 0.22f});
}

void CardView3D::Init(CardPtr newCard) {
    card = std::move(newCard);
    card->onChanged.AddListener(this, &CardView3D::Draw);
    auto& atlas = GetWorld().System<CardAtlas>();
    atlas.onBackChanged.AddListener(this, &CardView3D::Draw);
    atlas.onDeckChanged.AddListener(this, &CardView3D::Draw);
    Draw();
}

void CardView3D::Draw() {
    const auto& atlas = GetWorld().System<CardAtlas>();
    front->SetSprite(isFlipped ? atlas.GetBack() : atlas.GetCard(card->Face()));
}

void CardView3D::SetMaterial(CardMaterial material) {
    switch (material) {
        case CardMaterial::NORMAL: return front->SetLook(SpriteLook::NORMAL);
        case CardMaterial::HIGHLIGHT: return front->SetLook(SpriteLook::HIGHLIGHT);
        case CardMaterial::LOWLIGHT: return front->SetLook(SpriteLook::LOWLIGHT);
    }
}

void CardView3D::Flip(bool toBack) {
    isFlipped = toBack;
    Draw();
}

void CardView3D::SetActive(bool active) {
    isActive = active;
    front->SetTakesPointer(active);
}

void CardView3D::OnPointerClick(const PointerEvent& event) {
    if (event.button != PointerButton::LEFT) return;
    const double now = GetWorld().GetClock().FrameTime();
    if (lastTapTime < 0 || now - lastTapTime >= tapPause) {
        lastTapTime = now;
        onTap.Dispatch(*this);
    } else if (now - lastTapTime < doubleTapThreshold) {
        onDoubleTap.Dispatch(*this);
    }
}

bool CardView3D::OnBeginDrag(const PointerEvent&) {
    onStartDrag.Dispatch(*this);
    return true;
}

// --- In dialogs

void CardView::OnInstantiate() { GetWorld().System<CardAtlas>().onDeckChanged.AddListener(this, &CardView::Draw); }

void CardView::Init(CardPtr newCard) {
    if (card) card->onChanged.RemoveListener(this, &CardView::Draw);
    card = std::move(newCard);
    if (!image) image = Object().GetInChildren<Image>();
    if (auto* button = Object().Get<Button>()) button->SetInteractable(card->Value() != CardValue::BLANK);
    card->onChanged.AddListener(this, &CardView::Draw);
    Draw();
}

void CardView::Draw() {
    if (image) image->SetSprite(Picture());
}

void CardView::OnPointerClick(const PointerEvent& event) {
    if (event.button == PointerButton::LEFT) onTap.Dispatch(*this);
}

// It stays where it is: the list around it scrolls.
bool CardView::OnBeginDrag(const PointerEvent&) {
    onStartDrag.Dispatch(*this);
    return false;
}

SpritePtr CardView::Picture() const { return GetWorld().System<CardAtlas>().GetCard(card->Face()); }
SpritePtr CardViewSmall::Picture() const { return GetWorld().System<CardAtlas>().GetSmallCard(card->Face()); }

// ---

void RegisterCardTypes(ComponentTypes& types) {
    types.Register<CardView3D>("CardView3D").Attribute("doubleTapThreshold", &CardView3D::doubleTapThreshold);
    types.Register<CardFaceRenderer>("CardFace").Attribute("layer", &SpriteRenderer::SetLayer);
    types.Register<CardView>("CardView");
    types.Register<CardViewSmall>("CardViewSmall");
    types.Register<CardValueView>("CardValueView").Attribute("value", &CardValueView::value);
}

} // namespace pino
