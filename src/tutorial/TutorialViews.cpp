/*
 * Fades in the hint and the card popup of the tutorial, and passes the closing of its table on as
 * an app event. Both views go from alpha 0 to 1 in 0.3 seconds. The hint stays until it is told to
 * hide; the mediator links the view's onClose to LEFT_TUTORIAL while its listeners are added.
 */
#include "tutorial/TutorialViews.h"

#include "events/AppEvent.h"
#include "game/cards/CardAtlas.h"
#include "runtime/World.h"
#include "runtime/draw/Canvas.h"
#include "runtime/draw/Image.h"
#include "runtime/layout/LayoutElement.h"
#include "runtime/layout/Screen.h"
#include "runtime/motion/Tweens.h"
#include "ui/Labels.h"

namespace pino {

void TutorialHintView::Init(const std::string& term) {
    SetLabelTerm(Object(), "Text_Message", term);
    Object().Require<Group>().SetAlpha(0);
    Tweens(Object()).Fade(1, 0.3);
}

void TutorialHintView::Hide() {
    // A fade-in that is still running would pull the alpha the other way.
    Tweens(Object()).Cancel();
    Tweens(Object()).Fade(0, 0.3);
    Object().Destroy(0.3);
}

void TutorialShowRankPopupView::Init(const std::vector<CardFace>& cards, bool showValue) {
    const auto& atlas = GetWorld().System<CardAtlas>();
    const bool isMobile = GetWorld().System<Screen>().IsMobile();
    auto card = cards.begin();
    // The places end this loop, not the cards: there must be at least one card for each place, and
    // further cards are ignored.
    for (SceneObject* place : Object().Children().front()->Children()) {
        SceneObject& picture = RequireChild(*place, "Card");
        picture.Require<Image>().SetSprite(atlas.GetCard(*card));
        if (!isMobile) picture.Require<LayoutElement>().SetPreferred({65, 104});
        SetLabelText(*place, "Text_Value", std::to_string(rules::CardPoints(card->value, {})));
        RequireChild(*place, "Text_Value").SetActive(showValue);
        ++card;
    }
    Object().AddComponent<Group>().SetAlpha(0);
    Tweens(Object()).Fade(1, 0.3);
}

void TutorialGameUiMediator::UpdateListeners(bool toAdd) {
    view->onClose.UpdateListener(toAdd, this, &TutorialGameUiMediator::OnLeavingTutorial);
}

void TutorialGameUiMediator::OnLeavingTutorial() { dispatcher->Dispatch(AppEvent::LEFT_TUTORIAL); }

} // namespace pino
