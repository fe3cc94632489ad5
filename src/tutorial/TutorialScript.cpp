/*
 * Tells the tutorial's story as routines that wait for one another. Run deals and then goes
 * through the chapters, from following suit and trumping to counting points, and ends with a popup
 * that offers another run. A trick consists of the three cards, WinningMoves for its winner and a
 * pause to look at it. Nothing here works out who wins: cards, order and winners are written down
 * and must fit the hand that Deal gives the player.
 */
#include "core/assets/Library.h"
#include "core/popups/MessagePopupView.h"
#include "core/views/PopupContainer.h"
#include "events/AppEvent.h"
#include "game/table/GameModel.h"
#include "profile/Settings.h"
#include "runtime/World.h"
#include "runtime/motion/Tweens.h"
#include "tutorial/Tutorial.h"
#include "tutorial/TutorialProgress.h"

namespace pino {

using enum CardSuit;
using CardValue::ACE, CardValue::TEN, CardValue::KING, CardValue::QUEEN, CardValue::JACK;

namespace {

constexpr double look = 3; // at a trick that goes

std::string Words(const char* name) { return std::string("game/tutorial/") + name; }
// Some compilers know no lists in braces where a routine waits.
std::vector<std::string> AllWords(auto... names) { return {Words(names)...}; }

// The suit is captured by value, because the test is kept in accepts after this function has
// returned.
auto AnyOf(CardSuit suit) {
    return [=](CardFace card) { return card.suit == suit; };
}
auto Only(CardSuit suit, CardValue value) {
    return [=](CardFace card) { return card == CardFace{suit, value}; };
}

} // namespace

// Each chapter starts from the cards and the lead that the one before has left, so they cannot be
// swapped or skipped.
Routine Tutorial::Run() {
    co_await Pause(0.5);
    Deal();
    co_await FollowSuit();
    co_await PlayTrumps();
    co_await BeatTheTrick();
    co_await CountPoints();
    co_await Pause(beat);
    OfferAnotherRun();
}

Routine Tutorial::FollowSuit() {
    co_await ShowMessages(AllWords("step1/text1", "step1/text2"));
    const std::array tricks{std::tuple(HEARTS, JACK, QUEEN), std::tuple(SPADES, QUEEN, KING)};
    // These two tricks run without a tap: Ben's ace takes the jack and queen of hearts, then the
    // queen and king of spades.
    for (const auto& [suit, own, last] : tricks) {
        co_await OpponentPlays(ben, suit, ACE);
        co_await Pause(beat);
        PlayOwnCard(suit, own);
        co_await OpponentPlays(anna, suit, last);
        co_await Pause(beat);
        WinningMoves(ben);
        co_await Pause(look);
        co_await ShowMessages(AllWords(suit == HEARTS ? "step3/text1" : "step5/text1"));
    }

    co_await OpponentPlays(ben, CLUBS, ACE);
    co_await Pause(beat);
    ShowHint(Words("step6/text1"));
    co_await Pause(beat);
    co_await WaitForCard(AnyOf(CLUBS), Words("step6/wrong"));
    co_await FinishTrick(CLUBS, JACK, ben);

    co_await ShowRanks(Words("step7/text1"), CLUBS, false);
    // The player has kept either the jack or the king of clubs, depending on his first choice. The
    // ten beats both, so Ben wins either way.
    co_await OpponentPlays(ben, CLUBS, TEN);
    co_await Pause(beat);
    co_await WaitForCard(AnyOf(CLUBS), Words("step8/wrong"));
    co_await FinishTrick(CLUBS, QUEEN, ben);
}

Routine Tutorial::PlayTrumps() {
    for (const char* text : {"step9/text1", "step9/text2"}) {
        ShowHint(Words(text), 5);
        co_await Pause(5);
    }
    PointAtTrump();
    co_await Pause(3.5);
    co_await ShowRanks(Words("step10/text1"), HEARTS, false);

    co_await OpponentPlays(ben, HEARTS, ACE);
    // Jack, queen and king of hearts are left, and the ace beats each of them, so the choice is
    // free.
    co_await WaitForCard(AnyOf(HEARTS), Words("step11/wrong"));
    co_await FinishTrick(HEARTS, TEN, ben);

    co_await ShowMessages(AllWords("step12/text1"));
    co_await OpponentPlays(ben, CLUBS, ACE);
    co_await Pause(beat);
    ShowHint(Words("step13/text1"));
    co_await Pause(beat);
    // Both clubs are gone, so a heart may be played, and as a trump it beats Ben's ace. The player
    // wins and leads the next trick.
    co_await WaitForCard(AnyOf(HEARTS), Words("step13/wrong"));
    co_await FinishTrick(CLUBS, TEN, me);

    // The own ace is lost to a trump.
    ShowHint(Words("step14/text1"), 5);
    co_await Pause(5);
    ShowHint(Words("step14/text2"), 5);
    co_await WaitForCard(Only(DIAMONDS, ACE), Words("step14/wrong"));
    // Anna plays at once here, without the beat that OpponentPlays would add.
    table->SetActivePlayer(anna);
    PlayOpponentCard(anna, DIAMONDS, KING);
    co_await Pause(beat);
    table->SetActivePlayer(ben);
    ShowHint(Words("step14/text3"), 5);
    co_await Pause(5);
    // Ben's cards have no faces until now. That he holds no diamond is a rule of the script, and
    // his later cards keep to it.
    PlayOpponentCard(ben, HEARTS, KING);
    co_await Pause(beat);
    WinningMoves(ben);
    co_await Pause(look);
    co_await ShowMessages(AllWords("step15/text1"));
}

Routine Tutorial::BeatTheTrick() {
    ShowHint(Words("step16/text1"), 5);
    co_await Pause(5);
    // Ben is active already, as he won the last trick.
    PlayOpponentCard(ben, SPADES, QUEEN);
    co_await Pause(beat);
    ShowHint(Words("step16/text2"));
    co_await Pause(beat);
    // King and jack of spades are left. The jack would not beat the queen, so just the king is
    // accepted; Anna's ten then takes the trick.
    co_await WaitForCard(Only(SPADES, KING), Words("step16/wrong"));
    co_await FinishTrick(SPADES, TEN, anna);

    co_await SayQuickly(AllWords("step17/text1", "step17/text2", "step17/text3"));
    co_await OpponentPlays(anna, DIAMONDS, ACE);
    co_await OpponentPlays(ben, CLUBS, KING);
    co_await Pause(beat);
    // The last heart, whose value depends on the earlier choices, hence no fixed card. No hint
    // asks for it: the text appears after a wrong tap.
    co_await WaitForCard(AnyOf(HEARTS), Words("step18/text1"));
    table->SetActivePlayer(ben);
    co_await Pause(beat);
    WinningMoves(me);
    co_await Pause(look);

    // One card is left, so there is no wrong one to explain. The player leads it because he won
    // the trick before.
    co_await WaitForCard(Only(SPADES, JACK), "");
    co_await OpponentPlays(anna, SPADES, JACK);
    // Beats both jacks and ends the tenth trick, with all hands empty.
    co_await OpponentPlays(ben, SPADES, ACE);
    co_await Pause(beat);
    WinningMoves(ben);
    co_await Pause(look);
}

Routine Tutorial::CountPoints() {
    // The ranks were shown before without their values; here the values are the lesson.
    co_await ShowRanks(Words("step20/text1"), HEARTS, true);
    co_await ShowMessages(AllWords("step21/text1", "step21/text2"));
    co_await Pause(2);
    co_await SayQuickly(AllWords("step22/text1", "step22/text2", "step22/text3", "step22/text4"));
}

// Anna's card ends it.
Routine Tutorial::FinishTrick(CardSuit suit, CardValue value, CardPlayerPtr winner) {
    // For tricks in which Ben and the player have already played. The winner is taken as given, so
    // the caller must name the one whose card is highest.
    co_await OpponentPlays(anna, suit, value);
    co_await Pause(beat);
    WinningMoves(winner);
    co_await Pause(look);
}

Routine Tutorial::SayQuickly(std::vector<std::string> terms) {
    for (const std::string& term : terms) {
        // Half a second lies between two texts, and there is no delay before the first: four of
        // them take 18 seconds.
        ShowHint(term, 4);
        co_await Pause(4.5);
    }
}

void Tutorial::PointAtTrump() {
    const SceneObject* seat = Object().FindDeepChild("Player_View_1");
    for (const char* name : {"Game_Type_Icon_BG", "Game_Type_Icon"}) Tweens(*seat->FindDeepChild(name)).Scale(2, 0.5).PingPong(3);
}

void Tutorial::OfferAnotherRun() {
    // Set before the popup opens, so that from here on leaving by any way skips the question.
    progress->isFinalState = true;
    settings->SetHidesTutorialQuestion(true); // he knows it now: the lobby need not offer it at each start
    auto& popup = Library::Make<MessagePopupView>(TemplateId::POPUP_MESSAGE, GetWorld());
    SetPopupParent(popup.Object(), PopupContainer::TUTORIAL); // there are other ways out
    popup.SetMode(MessagePopupMode::YES_NO);
    popup.PreferNo(); // off to the tables
    popup.SetIcon(IconType::POSITIVE);
    // The popup cannot be closed without an answer: yes starts anew, no leaves.
    popup.isClosable = false;
    popup.SetHeadlineTerm(Words("step23/headline"));
    popup.SetMessageTerm(Words("step23/content"));
    popup.SetButtonTerm(Words("step23/again"));
    popup.SetNoButtonTerm(Words("step23/back"));
    popup.SetCloseButtonActive(false);
    popup.onConfirm.AddOnce(this, [this] { dispatcher->Dispatch(AppEvent::RESTART_TUTORIAL); });
    // Names no screen, so LeavingTutorialCommand goes to the menu.
    popup.onDismiss.AddOnce(this, [this] { dispatcher->Dispatch(AppEvent::LEFT_TUTORIAL); });
}

} // namespace pino
