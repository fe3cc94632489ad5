/*
 * Plays a scripted round on the real table model and views, stopping at a chosen moment. TableDemo
 * creates a separate root whose DemoRoot seats players, builds a deck, deals, reveals the dabb and
 * plays up to three tricks as a routine with pauses. The model is set up and the views are created
 * before the first card moves. Whatever the moment, the routine then goes on to open the dialog,
 * if one is named.
 */
#include "devtools/TableDemo.h"

#include "core/assets/Library.h"
#include "devtools/DialogDemo.h"
#include "devtools/Seats.h"
#include "devtools/scenes/Stage.h"
#include "game/round/Anouncing.h"
#include "game/round/Bidding.h"
#include "game/round/Playing.h"
#include "game/round/TeamScore.h"
#include "game/table/GameModel.h"
#include "runtime/World.h"
#include "runtime/draw/Canvas.h"
#include "table/GameView.h"

namespace pino {

// The words a template can write for the moment attribute.
template <>
inline constexpr EnumName<devtools::TableDemo::Moment> enumNames<devtools::TableDemo::Moment>[] = {
    {"dealing", devtools::TableDemo::Moment::DEALING},
    {"bidding", devtools::TableDemo::Moment::BIDDING},
    {"dabb", devtools::TableDemo::Moment::DABB},
    {"trick", devtools::TableDemo::Moment::TRICK},
    {"won", devtools::TableDemo::Moment::WON}};

} // namespace pino

namespace pino::devtools {

namespace {

class DemoRoot : public Stage {
public:
    explicit DemoRoot(const TableDemo& settings) : Stage(Place::TABLE), demo(settings) {}
    void OnFirstShown() override { StartRoutine(Show()); }

private:
    Routine Show();
    Routine Play();
    void CreateDeck();
    std::vector<CardMove> Deal();

    // A reference to the component that made this root, read until the routine ends, so that
    // component must live as long.
    const TableDemo& demo;
    GameModel* model = nullptr;
    GameView* view = nullptr;
};

// Two copies of six values in four suits make 48 cards. The first demo.cards of the shuffled faces
// become the user's; the rest are created without a face, so demo.cards must lie between 0 and 48.
void DemoRoot::CreateDeck() {
    std::vector<CardFace> faces;
    for (int copy = 0; copy < 2; ++copy)
        for (const CardValue value : {CardValue::ACE, CardValue::TEN, CardValue::KING, CardValue::QUEEN, CardValue::JACK,
                                      CardValue::SEVEN})
            for (const CardSuit suit : {CardSuit::HEARTS, CardSuit::CLUBS, CardSuit::DIAMONDS, CardSuit::SPADES})
                faces.push_back({suit, value});
    std::shuffle(faces.begin(), faces.end(), GetWorld().GetRandom().Engine());
    const std::vector<CardFace> own(faces.begin(), faces.begin() + demo.cards);
    Cards cards = MakeCards(own);
    model->hands[0].order = HandOrder(PinoGameType::HEARTS, CardSortMode::ALTERNATE_COLORS);
    // The known cards are created before the unknown ones. Deal relies on this: it takes the
    // user's cards with FirstCards and all others with LastCards.
    model->dealer.Create(cards, true);
    model->dealer.CreateFaceDown(48 - demo.cards, true);
}

// Deals in passes of up to four cards a player, with two for the dabb while more than eight are
// left to give. For 11 cards the passes are 4, 4 and 3, and the dabb gets its two after the first.
// Four players then hold 44 of the 48 cards.
std::vector<CardMove> DemoRoot::Deal() {
    std::vector<CardMove> moves;
    const auto give = [&](CardStack& to, int count) {
        const bool isOwn = &to == &model->hands[0];
        const Cards cards = isOwn ? FirstCards(model->dealer, count) : LastCards(model->dealer, count);
        if (!cards.empty()) moves.push_back(Move(model->dealer, to, cards, !isOwn, CardMoveType::DEAL));
    };
    for (int left = demo.cards; left > 0; left -= 4) {
        // Starts at player 1, and the remainder brings the user, index 0, last in each pass.
        for (int i = 1; i <= demo.players; ++i) give(*model->localPlayers[i % demo.players]->hand, std::min(left, 4));
        if (left > 8) give(model->dabb, 2);
    }
    give(model->dabb, 4);
    return moves;
}

// Play returns early at the chosen moment, so this line is reached from each of its exits.
Routine DemoRoot::Show() {
    co_await Play();
    if (!demo.dialog.empty()) ShowDialog(*Context(), demo.dialog);
}

Routine DemoRoot::Play() {
    using enum TableDemo::Moment;
    model = Context()->GetInstance<GameModel>().get();
    // Has to come before anything that uses localPlayers or the hands, which are empty pointers
    // until the players are seated.
    SeatPlayers(*model, SomePlayers(demo.players));
    model->input = 250;
    model->longTime = model->shortTime = 20'000;
    SceneObject* interface = Library::Instantiate(TemplateId::GAME_UI, GetWorld());
    interface->FindDeepChild("Chat_Container")->DestroyNow(); // nobody talks here
    view = &Library::Make<GameView>(TemplateId::GAME_VIEW, GetWorld());
    model->Init();
    co_await NextFrame(); // the views have their mediators now
    model->SetActivePlayer(model->localPlayers[1]);
    CreateDeck();
    view->DealCards(Deal());
    // Returns without a pause, so a dialog can open while the cards are still on their way.
    if (demo.moment == DEALING) co_return;
    co_await Seconds(3);
    if (demo.moment == BIDDING) co_return;
    view->FlipCards({&model->dabb, model->dabb.GetCards(), true});
    // These cards were created without a face. They all become the king of hearts, between the two
    // flips.
    for (const CardPtr& card : model->dabb.GetCards()) card->SetFace({CardSuit::HEARTS, CardValue::KING});
    view->FlipCards({&model->dabb, model->dabb.GetCards(), false});
    if (demo.moment == DABB) co_return;
    co_await Seconds(2);
    // The same stack that SeatPlayers gave to player 1, who wins the bidding below.
    view->MoveCards(Move(model->dabb, model->won[1], model->dabb.GetCards(), true));
    co_await Seconds(2);
    auto& bidding = *Context()->GetInstance<Bidding>();
    bidding.SetWinner(model->localPlayers[1], 250);
    Context()->GetInstance<Anouncing>()->SetGameType(PinoGameType::HEARTS);
    Context()->GetInstance<TeamScore>()->AddTrick(85, false);
    model->SetPhase(GamePhase::PLAYING);
    auto& playing = *Context()->GetInstance<Playing>();
    // Player 1 leads each trick, whoever won the last one, and the user plays last.
    for (int round = 0; round < 3; ++round) {
        for (int i = 1; i <= demo.players; ++i) {
            const CardPlayerPtr& player = model->localPlayers[i % demo.players];
            model->SetActivePlayer(player);
            co_await Seconds(0.5);
            // Stops in the third trick with the user to move and the cards of all the others on
            // the table.
            if (round == 2 && player->isMe && demo.moment == TRICK) co_return;
            // Picks index 0, 2, then 4. The remainder keeps the index inside a short hand, but the
            // hand must not be empty.
            const CardPtr card = player->hand->GetCards()[round * 2 % player->hand->Size()];
            // The others hold cards without a face, so one is set before the card is shown: a king
            // for player 1, queens for the rest. The user's cards keep theirs.
            if (!card->IsKnown()) card->SetFace({CardSuit::SPADES, i == 1 ? CardValue::KING : CardValue::QUEEN});
            Tell(CardEvent::PLAYED, std::vector{Move(*player->hand, model->discard, {card}, false, CardMoveType::PLAY)});
            playing.PlayCard(player, card);
        }
        // The winner and a copy of the trick are taken before FinishTrick and the moves below
        // change the state they are read from.
        const CardPlayerPtr winner = playing.TrickWinner();
        const Cards trick = model->discard.GetCards();
        model->SetActivePlayer(winner);
        playing.FinishTrick();
        // Two moves in order: the second starts from the stack where the first ends.
        Tell(CardEvent::WON, std::vector{Move(model->discard, *winner->prewon, trick, true, CardMoveType::PREWON),
                                         Move(*winner->prewon, *winner->won, trick, true, CardMoveType::WON)});
        co_await Seconds(round == 2 ? 1 : 4);
    }
}

} // namespace

void TableDemo::OnInstantiate() {
    // What shows templates puts them on a canvas of its own, in front of the cards.
    if (auto* canvas = Object().GetInParents<Canvas>()) canvas->Object().SetActive(false);
    // The table is a root of its own, not a child of this object, so it has to be destroyed by
    // hand in OnDestroyed. That also ends the use of the settings it refers to.
    table = &GetWorld().CreateRoot("GameRoot");
    table->AddComponent<DemoRoot>(*this);
}

void TableDemo::OnDestroyed() {
    if (table) table->Destroy();
}

void RegisterTableDemo(ComponentTypes& types) {
    types.Register<TableDemo>("TableDemo")
        .Attribute("players", &TableDemo::players)
        .Attribute("cards", &TableDemo::cards)
        .Attribute("moment", &TableDemo::moment)
        .Attribute("dialog", &TableDemo::dialog);
}

} // namespace pino::devtools
