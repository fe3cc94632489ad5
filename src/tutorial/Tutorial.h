#pragma once
#include "game/cards/CardMove.h"
#include "game/table/CardPlayer.h"
#include "wiring/BaseView.h"

namespace pino {

class Anouncing;
class Bidding;
class GameModel;
class KavrinUser;
class Playing;
class PopupModel;
class Settings;
class TutorialHintView;
class ITableSurroundings;
struct TutorialProgress;

// Leads a newcomer through one hand, without any server: the cards and what the others play are always the same.
// TutorialScript.cpp tells the story.
class Tutorial : public BaseView {
public:
    static constexpr double beat = 1; // seconds between two moves

    void UpdateListeners(bool toAdd) override;
    void OnInjected() override;

private:
    // --- The table
    void SeatPlayers();
    void Deal();
    void Play(const CardPlayerPtr& player, const CardPtr& card);
    void PlayOpponentCard(const CardPlayerPtr& player, CardSuit suit, CardValue value);
    // After a moment with his clock.
    Routine OpponentPlays(CardPlayerPtr player, CardSuit suit, CardValue value);
    void PlayOwnCard(CardSuit suit, CardValue value);
    void WinningMoves(const CardPlayerPtr& winner);
    Routine Pause(double seconds);

    // --- Words
    // Seconds; -1: until the next one.
    void ShowHint(const std::string& term, double seconds = -1);
    Routine HideLater(Ref<TutorialHintView> shown, double seconds);
    void HideHint();
    Routine ShowMessages(std::vector<std::string> terms);
    Routine ShowRanks(std::string term, CardSuit suit, bool showValue);

    // --- The player's card
    using Accepts = std::function<bool(CardFace)>;
    Routine WaitForCard(Accepts test, std::string wrongTerm);
    void OnTapped(const CardAction& action);

    // --- The story
    Routine Run();
    Routine FollowSuit();
    Routine PlayTrumps();
    Routine BeatTheTrick();
    Routine CountPoints();
    Routine FinishTrick(CardSuit suit, CardValue value, CardPlayerPtr winner);
    Routine SayQuickly(std::vector<std::string> terms);
    void PointAtTrump();
    void OfferAnotherRun();

    Inject<GameModel> table{this};
    Inject<Playing> playing{this};
    Inject<Anouncing> anouncing{this};
    Inject<Bidding> bidding{this};
    Inject<KavrinUser> user{this};
    Inject<PopupModel> popups{this};
    Inject<TutorialProgress> progress{this};
    Inject<Settings> settings{this};
    Inject<ITableSurroundings> surroundings{this};

    CardPlayerPtr me, ben, anna; // ben declares, and plays before the player
    Accepts accepts;             // none while no card is asked for
    std::string wrongHint;
    Ref<TutorialHintView> hint;
};

} // namespace pino
