/*
 * Plays a fixed hand of cards on a table without a server. OnInjected seats the user and two
 * made-up opponents and starts Run, whose script calls the routines here to play cards, show hints
 * and wait for the player. Cards are played through Play, which moves the card, tells Playing and
 * sends the event. The accepts test links WaitForCard with OnTapped: it is set while a card is
 * asked for, and emptying it lets the story go on. Pauses start over when a popup covers the table
 * at their end.
 */
#include "tutorial/Tutorial.h"

#include "connection/user/KavrinUser.h"
#include "core/assets/Library.h"
#include "core/popups/PopupModel.h"
#include "game/round/Anouncing.h"
#include "game/round/Bidding.h"
#include "game/round/Playing.h"
#include "game/table/GameModel.h"
#include "game/table/TableSurroundings.h"
#include "runtime/World.h"
#include "tutorial/TutorialProgress.h"
#include "tutorial/TutorialViews.h"

namespace pino {

namespace {

constexpr double messageDelay = 1.5, messageDuration = 5; // seconds

// The script uses up all ten: two are played for the player and eight on his taps. A change here
// must be matched there.
constexpr CardFace ownHand[]{{CardSuit::HEARTS, CardValue::JACK}, {CardSuit::HEARTS, CardValue::JACK},
                             {CardSuit::HEARTS, CardValue::KING}, {CardSuit::HEARTS, CardValue::QUEEN},
                             {CardSuit::SPADES, CardValue::KING}, {CardSuit::SPADES, CardValue::JACK},
                             {CardSuit::SPADES, CardValue::QUEEN}, {CardSuit::CLUBS, CardValue::JACK},
                             {CardSuit::CLUBS, CardValue::KING}, {CardSuit::DIAMONDS, CardValue::ACE}};

std::shared_ptr<PlayerInfo> Opponent(std::string name, std::string uid) {
    return std::make_shared<PlayerInfo>(PlayerInfo{.uid = std::move(uid), .name = std::move(name), .client = "test",
                                                   .status = PlayerStatusType::PREMIUM, .skill = 100,
                                                   .roundsPlayed = 120619, .trust = 1, .level = 1});
}

} // namespace

void Tutorial::UpdateListeners(bool toAdd) { dispatcher->UpdateListener(toAdd, CardEvent::TAPPED, this, &Tutorial::OnTapped); }

void Tutorial::OnInjected() {
    // The progress is shared by all contexts and outlives this scene. Left true from an earlier
    // run, it would let the player leave a new one without a question.
    progress->isFinalState = false;
    SeatPlayers();
    StartRoutine(Run());
}

// --- The table

void Tutorial::SeatPlayers() {
    CardPlayers players;
    for (const auto& info : {user->Info(), Opponent("Ben", "bot2"), Opponent("Anna", "bot1")}) {
        const auto& player = players.emplace_back(std::make_shared<CardPlayer>(info, int(players.size())));
        // The size already counts the new player: the user gets place 0, Ben 1 and Anna 3. Place 2
        // stays empty.
        const std::size_t place = players.size() == 3 ? 3 : players.size() - 1;
        player->team = player->seat;
        player->isMe = place == 0;
        player->hand = &table->hands[place];
        player->prewon = &table->prewon[place];
        player->won = &table->won[place];
    }
    me = players[0], ben = players[1], anna = players[2];
    table->serverPlayers = table->localPlayers = players;
    table->myPlayer = me;
    table->playerNum = int(players.size());
    table->Init();
}

void Tutorial::Deal() {
    // There is no auction: winner and game type are set directly, and the phase goes straight to
    // PLAYING.
    bidding->SetWinner(ben, 0);
    anouncing->SetGameType(PinoGameType::HEARTS);
    table->SetPhase(GamePhase::PLAYING);
    table->hands[0].order = HandOrder(PinoGameType::HEARTS, surroundings->SortMode());
    me->hand->Create(MakeCards(ownHand), false);
    // As many as the player holds, so that all three hands run out with the tenth trick.
    for (const CardPlayerPtr& other : {ben, anna}) other->hand->CreateFaceDown(int(std::size(ownHand)), true);
    table->SetActivePlayer(ben);
}

void Tutorial::Play(const CardPlayerPtr& player, const CardPtr& card) {
    const CardMove move{player->hand, &table->discard, {card}, CardMoveType::PLAY};
    move.Execute();
    playing->PlayCard(player, card);
    // While a card is asked for, accepts is still set, so the tapped card goes out as MOVED with a
    // single move. Scripted cards, the player's first two among them, go out as PLAYED with a list
    // of moves.
    if (accepts) dispatcher->Dispatch(CardEvent::MOVED, move);
    else dispatcher->Dispatch(CardEvent::PLAYED, std::vector{move});
}

// Theirs are face down until they are played.
void Tutorial::PlayOpponentCard(const CardPlayerPtr& player, CardSuit suit, CardValue value) {
    // Any card will do, as it gets its face only now. The hand must not be empty.
    const CardPtr card = player->hand->GetCards().front();
    card->SetFace({suit, value});
    Play(player, card);
}

// The player comes by value because the routine goes on after the call that made it has returned.
Routine Tutorial::OpponentPlays(CardPlayerPtr player, CardSuit suit, CardValue value) {
    table->SetActivePlayer(player);
    co_await Pause(beat);
    PlayOpponentCard(player, suit, value);
}

void Tutorial::PlayOwnCard(CardSuit suit, CardValue value) {
    const Cards& hand = me->hand->GetCards();
    // The card must still be in the hand, as the result is used unchecked. Of the two jacks of
    // hearts the first one found is played.
    Play(me, *std::ranges::find(hand, CardFace{suit, value}, [](const CardPtr& card) { return card->Face(); }));
}

void Tutorial::WinningMoves(const CardPlayerPtr& winner) {
    dispatcher->Dispatch(CardEvent::WON, playing->WinTrick(winner));
    if (winner != me) return table->SetActivePlayer(winner);
    dispatcher->Dispatch(GameEvent::ACTIVE_PLAYER, me); // only his ring: his turn begins with what is said to him
}

// Time to look and to read. What lies behind a popup gets it once more.
Routine Tutorial::Pause(double seconds) {
    // The popup is looked for when the time is up. If one is open after 5 seconds and closes at
    // 12, a pause of 5 ends at 17.
    const auto isSeen = [this] { return !popups->FindActiveBlocker(); };
    co_await Seconds(seconds);
    while (!isSeen()) {
        co_await Seconds(0, isSeen);
        co_await Seconds(seconds);
    }
}

// --- Words

void Tutorial::ShowHint(const std::string& term, double seconds) {
    if (hint) hint->Object().Destroy(); // two that fade into each other cannot be read
    SceneObject& container = *Object().FindDeepChild("Tutorial_Hint_Container");
    auto& made = Library::Make<TutorialHintView>(TemplateId::TUTORIAL_HINT, container);
    made.Init(term);
    hint = &made;
    // The timer holds this hint and not the member, so the timer of an older hint cannot hide a
    // newer one.
    if (seconds > 0) StartRoutine(HideLater(&made, seconds));
}

Routine Tutorial::HideLater(Ref<TutorialHintView> shown, double seconds) {
    co_await Pause(seconds);
    if (shown) shown->Hide();
}

void Tutorial::HideHint() {
    if (hint) hint->Hide();
    hint = nullptr;
}

Routine Tutorial::ShowMessages(std::vector<std::string> terms) {
    co_await Pause(messageDelay);
    for (const std::string& term : terms) {
        ShowHint(term, messageDuration);
        // Each text stays for 5 seconds with 1.5 before the next; two of them take 1.5 + 2 * 6.5 =
        // 14.5 seconds.
        co_await Pause(messageDuration + messageDelay);
    }
}

Routine Tutorial::ShowRanks(std::string term, CardSuit suit, bool showValue) {
    ShowHint(term);
    SceneObject& container = *Object().FindDeepChild("Tutorial_Hint_Container");
    auto& ranks = Library::Make<TutorialShowRankPopupView>(TemplateId::POPUP_TUTORIAL_CARD_RANKS, container);
    using enum CardValue;
    // From high to low: here the ten ranks above the king.
    ranks.Init({{suit, ACE}, {suit, TEN}, {suit, KING}, {suit, QUEEN}, {suit, JACK}}, showValue);
    co_await Pause(7);
    ranks.Object().Destroy();
    HideHint();
}

// --- The player's card

Routine Tutorial::WaitForCard(Accepts test, std::string wrongTerm) {
    // Test and hint are in place before the player becomes active. The wait ends when OnTapped
    // empties accepts, and whatever hint is then showing goes.
    accepts = std::move(test);
    wrongHint = std::move(wrongTerm);
    table->SetActivePlayer(me);
    co_await Seconds(0, [this] { return accepts == nullptr; });
    HideHint();
}

void Tutorial::OnTapped(const CardAction& action) {
    if (!accepts || action.cards.empty()) return; // impatient
    const CardPtr& card = action.cards.front();
    if (accepts(card->Face())) {
        // Play comes before the test is cleared, since it looks at accepts to choose the event.
        // Clearing it first would send PLAYED.
        Play(me, card);
        accepts = nullptr;
        return;
    }
    // Without a wrongHint there is no text, but the tap is still reported as ILLEGAL. The test
    // stays set, so the player can try again.
    if (!wrongHint.empty()) ShowHint(wrongHint, messageDuration);
    dispatcher->Dispatch(CardEvent::ILLEGAL);
}

} // namespace pino
