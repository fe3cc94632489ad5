/*
 * Offers the last trick for another look. The button starts hidden, comes with a won trick and
 * goes when a round starts or ends; after a synchronization the round's own record of the last
 * trick decides. A click only dispatches an event, and the popup reads its cards from that same
 * record when it is registered.
 */
#include "table/phases/LastTrick.h"

#include "core/assets/Library.h"
#include "game/cards/CardEvents.h"
#include "protocol/ServerCommandTypes.h"
#include "runtime/layout/LayoutElement.h"
#include "table/cards/CardViews.h"
#include "ui/Labels.h"

namespace pino {

void ShowLastTrickButtonView::OnInstantiate() {
    Object().Require<Button>().onClick.AddListener(&onClicked, &Signal<>::Dispatch);
    SetVisibility(false);
}

void ShowLastTrickButtonMediator::UpdateListeners(bool toAdd) {
    using Self = ShowLastTrickButtonMediator;
    view->onClicked.UpdateListener(toAdd, this, &Self::OnClicked);
    dispatcher->UpdateListener(toAdd, CardEvent::WON, this, &Self::OnWon);
    dispatcher->UpdateListener(toAdd, CardEvent::SYNCHRONIZED, this, &Self::OnSynchronized);
    // SYNCHRONIZE merely hides the button; OnSynchronized brings it back if there is a trick to
    // show.
    for (const auto message : {ServerCommandTypes::ROUND_START, ServerCommandTypes::SYNCHRONIZE, ServerCommandTypes::END_ROUND})
        dispatcher->UpdateListener(toAdd, message, this, &Self::OnNewRound);
}

void ShowLastTrickButtonMediator::OnClicked() { dispatcher->Dispatch(GameEvent::SHOW_LAST_TRICK); }

void ShowLastTrickPopupView::Init(const Cards& lastTrick) {
    SceneObject& list = RequireChild(Object(), "Cards");
    for (const CardPtr& card : lastTrick) {
        SceneObject& place = list.AddChild("Place");
        place.AddComponent<LayoutElement>().SetPreferred({58, 93});
        auto& view = Library::Make<CardView>(TemplateId::CARD, place);
        // The card fills its place, so the size preferred for the place decides how large it is.
        view.Object().SetRectangle(RectSettings::Stretched());
        view.Init(card);
        // These cards are only to be looked at, and must not catch presses.
        view.Object().Require<Graphic>().SetTakesPointer(false);
    }
}

// Where the line was slow for long, the next round begins before the result of this one is shown.
void ShowLastTrickPopupMediator::UpdateListeners(bool toAdd) {
    LookupPopupMediator::UpdateListeners(toAdd);
    dispatcher->UpdateListener(toAdd, ServerCommandTypes::ROUND_START, this, &ShowLastTrickPopupMediator::End);
}

} // namespace pino
