#pragma once
#include "core/popups/PopupModel.h"
#include "game/table/GameModel.h"
#include "runtime/input/Keys.h"
#include "table/moves/BaseGameView.h"

namespace pino {

class Alignment;

// The cards of one round, in the template GAME_VIEW. There is a new one for each round. Its piles are the objects "Hand_0"
// to "Hand_3", "Won_0" ..., "Prewon_0" ..., "Dabb", "Dealer", "Discard" and "Invisible"; number 0 is the user's, and
// with three players number 2 stays empty.
class GameView : public BaseGameView, public IKeyHandler {
public:
    Signal<const CardAction&> onCardTapped; // in the own hand

    void Init(GameModel& model);

    // Whether a card of the own hand can be tapped: whoever hears a tap says it anew. It shines while one is asked for.
    void SetTakesCards(bool doesTake, bool isAsked = true);
    // The user looks at the trick like everybody else, and then at what is led, before playing the next card.
    void WonCards(const std::vector<CardMove>& moves) override;

    // Dims those cards of the own hand that may not be played now, and no others.
    void ShowForbidden(const Cards& cards);
    // The card that wins the trick stands out until the trick is taken.
    void ShowWinning(const CardPtr& card, const Cards& trick);
    // BLANK while there is none.
    void ShowTrump(CardSuit suit);

    void FlipCards(const CardAction& action) override;
    void MoveCards(const CardMove& move) override;

    // Until his turn, too, arrow keys lead from card to card: they would lead away from the hand, and Return elsewhere.
    bool OnKey(const KeyEvent& event) override;

    void OnInstantiate() override;
    void OnFrame() override;

private:
    Inject<PopupModel> popups{this};
    void ActivateHand();
    void OnCardTapped(ICardView& card, ActiveStackView& hand);
    Routine Highlight(CardPtr card, Cards trick);
    void SpreadDabb();
    void LayDabb(float step); // from card to card
    void MoveDabb(Vec3 offset, double seconds, std::function<void()> then);

    GameModel* model = nullptr;
    ActiveStackView* hand = nullptr;
    SceneObject* turnLight = nullptr;
    CardStackView* dabb = nullptr;
    Alignment* dabbPlace = nullptr;
    bool takesCards = false, shines = false;
    bool isLocked = false; // until the trick is gone
};

} // namespace pino
