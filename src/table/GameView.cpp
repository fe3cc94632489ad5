/*
 * Shows the piles of one round and decides when the own hand can be tapped. Init ties each pile of
 * the template to its stack in the model and has to come before the other calls, which use what it
 * finds. The hand is open only while SetTakesCards allows it and no won trick is still being
 * cleared; a tap closes it until it is allowed anew. The dabb moves as a whole by shifting the
 * offset of its Alignment, and what is to happen with its cards afterwards waits for the end of
 * that tween.
 */
#include "table/GameView.h"

#include "runtime/World.h"
#include "runtime/input/Input.h"
#include "runtime/motion/Tweens.h"
#include "table/Alignment.h"
#include "table/cards/CardBehaviours.h"
#include "table/cards/CardIconView.h"
#include "table/stacks/SortStackView.h"

namespace pino {

void GameView::OnInstantiate() {
    if (Object().Parent()) return; // the tutorial's
    if (SceneObject* layer = GetWorld().Find("Card_Layer")) Object().SetParent(layer);
}

void GameView::Init(GameModel& aModel) {
    model = &aModel;
    hand = &MapStack<ActiveStackView>("Hand_0", model->hands[0]);
    // Points into the model and is no copy, so the rows see what the pile holds at the time.
    if (auto* rows = hand->Object().Get<RowStackMode>()) rows->chosen = &model->invisible;
    for (int i = 1; i < 4; ++i) MapStack<CardStackView>("Hand_" + std::to_string(i), model->hands[i]);
    for (int i = 0; i < 4; ++i) MapStack<CardStackView>("Won_" + std::to_string(i), model->won[i]);
    for (int i = 0; i < 4; ++i) MapStack<CardStackView>("Prewon_" + std::to_string(i), model->prewon[i]);
    dabb = &MapStack<CardStackView>("Dabb", model->dabb);
    dabbPlace = &dabb->Object().Require<Alignment>();
    MapStack<CardStackView>("Dealer", model->dealer);
    MapStack<CardStackView>("Discard", model->discard);
    MapStack<CardStackView>("Invisible", model->invisible);
    turnLight = Object().FindDeepChild("Turn_Light");
    hand->onCardTapped.AddListener(this, &GameView::OnCardTapped);
    // Drawing a card to the table is as good as a tap.
    if (auto* sorted = hand->Object().Get<SortStackView>())
        sorted->onCardDraggedOut.AddListener(this, &GameView::OnCardTapped);
    // takesCards is false at first, so the hand starts closed.
    ActivateHand();
}

// --- The own hand

void GameView::SetTakesCards(bool doesTake, bool isAsked) {
    takesCards = doesTake;
    shines = isAsked;
    ActivateHand();
}

void GameView::ActivateHand() {
    // Permission and lock are kept apart: a permission that arrives during the lock is not lost
    // but takes effect when OnFrame lifts it.
    const bool isActive = takesCards && !isLocked;
    hand->SetActive(isActive);
    if (turnLight) turnLight->SetActive(isActive && shines);
}

void GameView::WonCards(const std::vector<CardMove>& moves) {
    BaseGameView::WonCards(moves);
    isLocked = true;
    ActivateHand();
}

void GameView::OnFrame() {
    if (!isLocked || !IsQueueEmpty()) return;
    isLocked = false;
    ActivateHand();
}

void GameView::OnCardTapped(ICardView& card, ActiveStackView&) {
    if (!hand->IsActive()) return; // the turn ended while the card was drawn
    if (!hand->Stack()->Contains(card.GetCard())) return; // it is leaving: nobody would answer
    SetTakesCards(false);                                 // one card at a time
    // Comes after the hand is closed, because a listener may open it again during the dispatch;
    // closing it afterwards would undo that.
    onCardTapped.Dispatch(CardAction{hand->Stack(), {card.GetCard()}});
}

bool GameView::OnKey(const KeyEvent& event) {
    // Both keys together cancel out to 0.
    const int step = int(event.Pressed(Key::RIGHT)) - int(event.Pressed(Key::LEFT));
    const bool isAcross = event.Pressed(Key::UP) || event.Pressed(Key::DOWN); // stays on the card
    if ((step == 0 && !isAcross) || hand->IsActive() || model->Phase() != GamePhase::PLAYING || popups->Top()) return false;
    Input& input = GetWorld().System<Input>();
    const auto cards = hand->Object().GetAllInChildren<CardHoverView>();
    const auto selected = std::ranges::find_if(cards, [&](const CardHoverView* card) { return input.IsSelected(card->Object()); });
    // Leaves the key alone if something outside the hand is selected. The check for no cards also
    // keeps the upper bound of the clamp below from becoming -1.
    if (cards.empty() || (input.Selected() && selected == cards.end())) return false;
    // With five cards and the third selected, RIGHT leads from index 2 to 3; from 4 it would be 5
    // and is held at 4. If nothing is selected, any of the arrows leads to the first card.
    const int next = selected == cards.end() ? 0 : int(selected - cards.begin()) + step;
    input.LeadTo(&cards[std::size_t(std::clamp(next, 0, int(cards.size()) - 1))]->Object());
    return true;
}

void GameView::ShowForbidden(const Cards& cards) {
    for (ICardView* view : hand->GetCardViews()) {
        const bool isForbidden = std::ranges::find(cards, view->GetCard()) != cards.end();
        // Selected cards keep the material they have; of the others, those not in the list go back
        // to normal, so an empty list ends the dimming.
        if (!view->GetCard()->IsSelected()) view->SetMaterial(isForbidden ? CardMaterial::LOWLIGHT : CardMaterial::NORMAL);
    }
}

// --- The middle of the table

void GameView::ShowWinning(const CardPtr& card, const Cards& trick) { StartRoutine(Highlight(card, trick)); }

// Card and trick are taken by value: the routine runs on after ShowWinning has returned, when
// references to its arguments might no longer hold.
Routine GameView::Highlight(CardPtr card, Cards trick) {
    const CardStackView& place = *FindStack(&model->discard);
    const auto hasLanded = [&](const CardPtr& each) {
        const ICardView* view = place.GetCardView(each);
        return view && !view->isFlying;
    };
    // The last card may still be in the air when the trick is won. An empty queue ends the wait,
    // as cards that are not there by then will not land any more.
    while (!std::ranges::all_of(trick, hasLanded)) {
        if (IsQueueEmpty()) co_return; // the trick is gone already
        co_await NextFrame();
    }
    for (ICardView* view : place.GetCardViews(trick))
        view->SetMaterial(view->GetCard() == card ? CardMaterial::HIGHLIGHT : CardMaterial::LOWLIGHT);
}

void GameView::ShowTrump(CardSuit suit) {
    SceneObject* marks = Object().FindDeepChild("Trump");
    if (!marks) return;
    marks->SetActive(suit != CardSuit::BLANK);
    for (CardIconView* mark : marks->GetAllInChildren<CardIconView>()) mark->Init(suit);
}

// --- The dabb

void GameView::FlipCards(const CardAction& action) {
    if (action.stack == &model->dabb) SpreadDabb();
    BaseGameView::FlipCards(action);
}

void GameView::SpreadDabb() {
    // In its usual place the dabb is spread at once; if it was moved away, it first slides back
    // for 0.3 seconds and is spread on arrival.
    if (dabbPlace->offset == Vec3()) return LayDabb(-1);
    MoveDabb({}, 0.3, [this] { LayDabb(-1); });
    dabb->Sort(true);
}

void GameView::MoveCards(const CardMove& move) {
    if (move.target == &model->dabb) LayDabb(0);
    // Cards that leave the dabb wait until the pile has risen by 3 units in half a second. The
    // move is captured by value, since it is carried out long after this call.
    if (move.source != &model->dabb) return BaseGameView::MoveCards(move);
    // Everybody sees where the cards come from.
    MoveDabb(dabbPlace->offset + Vec3(0, 3), 0.5, [this, move] { BaseGameView::MoveCards(move); });
}

void GameView::LayDabb(float step) {
    // The step is the distance along x from one card to the next: 0 lays them on top of each
    // other, -1 puts each a unit further left.
    dabb->Object().Require<OffsetStackMode>().offset = {step, 0, 0};
    dabb->Sort(true);
}

void GameView::MoveDabb(Vec3 offset, double seconds, std::function<void()> then) {
    // Read once, before the tween changes it: from 0 to 3, a share of 0.5 gives 1.5. Starting from
    // the current offset in each frame would let the steps build on each other.
    const Vec3 from = dabbPlace->offset;
    Tweens(dabb->Object())
        .Value(0, 1, seconds, dabbPlace, [this, from, offset](float share) { dabbPlace->offset = Lerp(from, offset, share); })
        .Then(this, std::move(then));
}

} // namespace pino
