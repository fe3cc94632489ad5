#pragma once
#include "game/rules/Cards.h"
#include "table/GameUserInterface.h"
#include "table/seats/BiddingReachedView.h"

namespace pino {

// What the tutorial says: TemplateId::TUTORIAL_HINT.
class TutorialHintView : public Component {
public:
    void Init(const std::string& term);
    void Hide(); // fades, and is gone
};

// The order of five cards: TemplateId::POPUP_TUTORIAL_CARD_RANKS.
class TutorialShowRankPopupView : public Component {
public:
    void Init(const std::vector<CardFace>& cards, bool showValue);
};

// The table's frame, GAME_UI_TUTORIAL, has only a way out.
class TutorialGameUiMediator : public BaseMediator<GameUserInterfaceView> {
public:
    void OnRegister() override { view->SetButtons(true); }
    void UpdateListeners(bool toAdd) override;

private:
    void OnLeavingTutorial();
};

// Nobody has bid.
class TutorialBiddingReachedMediator : public BaseMediator<BiddingReachedView> {
public:
    void OnRegister() override { Object().SetActive(false); }
};

} // namespace pino
