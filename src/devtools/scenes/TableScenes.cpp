/*
 * Scripts that put a table into one situation and drive it from there. Many seat made-up players
 * with Sit, then deal through the server's round message or lay cards directly, and set the
 * bidding's winner, the game type or the phase in the models. Cards move in the model at once
 * through Move, and the event sent with the move tells the views. Some scripts run by themselves,
 * some wait for the space key, and others add buttons whose handlers work after the script has
 * ended, so these capture only what outlives it. The list at the end gives the scripts their
 * names.
 */
#include <nlohmann/json.hpp>

#include "base/AssetFiles.h"
#include "connection/user/KavrinUser.h"
#include "core/assets/Library.h"
#include "core/links/KavrinShare.h"
#include "devtools/console/ExecuteConsoleCommand.h"
#include "devtools/scenes/Scene.h"
#include "devtools/scenes/Seats.h"
#include "events/AppEvent.h"
#include "events/ChatEvent.h"
#include "events/HelpSection.h"
#include "events/PlayerEvent.h"
#include "events/ProfileEvent.h"
#include "game/cards/CardCodes.h"
#include "game/commands/SetupCommands.h"
#include "game/commands/ShowEvent.h"
#include "game/round/Anouncing.h"
#include "game/round/Bidding.h"
#include "game/round/Melding.h"
#include "game/round/Playing.h"
#include "game/round/RoundEndData.h"
#include "game/table/GameModel.h"
#include "game/table/RestartTableModel.h"
#include "people/chat/ChatModel.h"
#include "profile/Settings.h"
#include "profile/levels/Leveling.h"
#include "runtime/draw/Image.h"
#include "runtime/draw/Sprites.h"
#include "runtime/text/Localisation.h"
#include "social/invitations/ShareGame.h"
#include "social/tablechat/PublicChat.h"
#include "table/Alignment.h"

namespace pino::devtools {

namespace {

using enum ServerCommandTypes;
using S = CardSuit;
using V = CardValue;

// Who plays with whom, by seats.
void SetTeams(GameModel& table, const std::array<int, 4>& teams) {
    // The index is the seat, not the place seen from the user; with three players the fourth entry
    // goes unused.
    for (const CardPlayerPtr& player : table.serverPlayers) player->team = teams[std::size_t(player->seat)];
}

// --- Cards on the table

// A whole round plays itself: the picture's age chooses the moment.
template <int players, PinoRule... rules>
Routine PlayRound(Stage& stage) {
    // Players and rules are template arguments because a Script takes only the stage; so each form
    // of the table is a function of its own.
    GameModel& table = Sit(stage, TestPlayers(players));
    // After Sit, which clears the rules, and before Deal, which takes the form of the deck from
    // the table.
    table.rules = {int(rules)...};
    table.rulesShown = true;
    co_await Deal(stage);
    // The next one after the user; the loop below starts with him, too.
    const CardPlayerPtr declarer = table.localPlayers[1];
    stage.Get<Bidding>().SetWinner(declarer, 250);
    // Nobody has told the faces of the dabb, so it needs some before it is turned. All its cards
    // get the same one.
    for (const CardPtr& card : table.dabb.GetCards()) card->SetFace({S::HEARTS, V::KING});
    stage.Tell(CardEvent::FLIPPED, CardAction{&table.dabb, table.dabb.GetCards()});
    co_await Seconds(2);
    stage.Tell(CardEvent::MOVED, Move(table.dabb, *declarer->won, table.dabb.GetCards(), true));
    co_await Seconds(2);
    stage.Get<Anouncing>().SetGameType(PinoGameType::HEARTS);
    table.SetPhase(GamePhase::PLAYING);
    auto& playing = stage.Get<Playing>();
    // Goes around the table from the declarer until the user's hand is empty. As a trick has one
    // card of each player, the declarer leads again whoever has won: with three players the places
    // are 1, 2, 0, then 1, 2, 0.
    for (int seat = 1; !table.hands[0].IsEmpty(); ++seat) {
        const CardPlayerPtr& player = table.localPlayers[std::size_t(seat % players)];
        table.SetActivePlayer(player);
        co_await Seconds(0.5);
        // Takes the first card without asking whether the rules allow it; a hidden card becomes
        // the queen of spades.
        const CardPtr card = player->hand->GetCards()[0];
        if (!card->IsKnown()) card->SetFace({S::SPADES, V::QUEEN});
        stage.Tell(CardEvent::PLAYED, std::vector{Move(*player->hand, table.discard, {card}, false, CardMoveType::PLAY)});
        playing.PlayCard(player, card);
        if (int(table.discard.Size()) < players) continue;
        // Winner and cards are fetched before FinishTrick and before the moves empty the discard
        // pile.
        const CardPlayerPtr winner = playing.TrickWinner();
        const Cards trick = table.discard.GetCards();
        playing.FinishTrick();
        // A braced list is evaluated from left to right, so the cards lie in prewon when the
        // second move takes them from there. Both moves go out in one event.
        stage.Tell(CardEvent::WON, std::vector{Move(table.discard, *winner->prewon, trick, true, CardMoveType::PREWON),
                                               Move(*winner->prewon, *winner->won, trick, true, CardMoveType::WON)});
        co_await Seconds(3);
    }
}

// Another key wakes the wait as well and is passed over; the routine returns in the frame in which
// space goes down.
Routine SpaceKey(Stage& stage) {
    do co_await stage.AnyKey();
    while (stage.PressedKey() != Key::SPACE);
}

// Nobody has told what other players hold.
void Reveal(Stage& stage, const Cards& cards) {
    for (const CardPtr& card : cards)
        if (!card->IsKnown()) card->SetFace(SomeFace(stage.GetWorld().GetRandom()));
}

// The space key: the dabb is turned, taken by the last hand, and laid back.
Routine PlayDabb(Stage& stage) {
    static int step = 0; // the next visit goes on
    auto& table = stage.Get<GameModel>();
    // At a table of three this is the hand of the last player, because Sit gives him place 3.
    CardStack& hand = table.hands[3];
    const auto flip = [&] {
        Reveal(stage, table.dabb.GetCards());
        stage.Tell(CardEvent::FLIPPED, CardAction{&table.dabb, table.dabb.GetCards()});
    };
    // The step moves on as soon as an action is done, not at the next key: a scene left after the
    // dabb was turned begins next time with taking it.
    for (;; step = (step + 1) % 3) {
        co_await SpaceKey(stage);
        if (step == 0) {
            flip();
        } else if (step == 1) {
            stage.Tell(CardEvent::MOVED, Move(table.dabb, hand, table.dabb.GetCards(), false));
        } else {
            // Takes the hand's first four cards, whichever they are; those already known keep
            // their faces when Reveal goes over them a second later.
            stage.Tell(CardEvent::MOVED, Move(hand, table.dabb, FirstCards(hand, 4), true));
            co_await Seconds(1);
            flip();
        }
    }
}

// For chips, and one has left already.
GameModel& SitWithoutSecond(Stage& stage) {
    stage.Get<Settings>().SetQuality(QualitySetting::LOW);
    GameModel& table = Sit(stage, TestPlayers(3));
    SetTeams(table, {1, 1, 1, 1});
    table.ChipsGame(TypedArray{Int(1), Int(15)});
    // Only the info is exchanged: the seat keeps its CardPlayer with hand and stacks, so Deal can
    // still give it won cards. PlayerChanged has to follow the exchange.
    table.serverPlayers[1]->info = PlayerInfo::FreeSeat();
    table.PlayerChanged(table.serverPlayers[1]);
    return table;
}

Routine DealAndPlayDabb(Stage& stage) {
    SitWithoutSecond(stage);
    // No patience: the keys work as soon as the user's hand has cards.
    co_await Deal(stage, 0);
    co_await PlayDabb(stage);
}

// The space key plays the next card, too. Who completes a trick gets it, and the next one leads.
Routine PlayTricks(Stage& stage) {
    GameModel& table = Sit(stage, TestPlayers(3));
    SetTeams(table, {0, 1, 0, 1});
    co_await Deal(stage, 0);
    // Runs beside this loop and listens to the same key, so one press can do both: move the dabb
    // and play a card.
    stage.StartRoutine(PlayDabb(stage));
    for (std::size_t turn = 0;; ++turn) {
        co_await SpaceKey(stage);
        // Seats 0, 1 and 2 complete the first trick at turn 2. The extra step below makes the next
        // turn 4, so seat 1 leads the second trick, and seat 2 the third.
        const CardPlayerPtr player = table.serverPlayers[turn % 3];
        // The first empty hand ends this routine; PlayDabb is a routine of its own and goes on.
        if (player->hand->IsEmpty()) co_return;
        const Cards card = FirstCards(*player->hand, 1);
        Reveal(stage, card);
        table.SetActivePlayer(player);
        stage.Tell(CardEvent::PLAYED, std::vector{Move(*player->hand, table.discard, card, false, CardMoveType::PLAY)});
        if (table.discard.Size() < 3) continue;
        ++turn;
        const Cards trick = table.discard.GetCards();
        // Playing is told only of the finished trick, not of its single cards as in PlayRound.
        stage.Get<Playing>().SetLastTrick(trick);
        stage.Tell(CardEvent::WON, std::vector{Move(table.discard, *player->prewon, trick, true, CardMoveType::PREWON),
                                               Move(*player->prewon, *player->won, trick, true, CardMoveType::WON)});
    }
}

// The camera jumps, and the cards come after it; not while players look at melds.
Routine MoveCamera(Stage& stage) {
    GameModel& table = Sit(stage, TestPlayers(4));
    co_await Deal(stage);
    stage.Get<Bidding>().SetWinner(table.localPlayers[1], 250);
    const auto add = [&](const char* button, Vec3 place, float turn) {
        // The press comes after the routine has ended, so place and turn are copied. The rig is
        // looked up once, when the button is made, and has to be there by then.
        stage.AddButton(button, [place, turn, &rig = *stage.GetWorld().Find("Camera_Rig")] {
            rig.SetPosition(place);
            rig.SetRotation({0, 0, turn});
        });
    };
    add("Left", {-3, 0}, 0);
    add("Middle", {}, 0);
    add("Turned", {3, 1}, 20);
    stage.AddButton("Meld", [&table] { table.SetPhase(GamePhase::MELDING); });
    stage.AddButton("Play", [&table] { table.SetPhase(GamePhase::PLAYING); });
}

// The hand where nobody sits at a table of three.
void LayOpenHand(World& world) {
    // Needs the table's interface to be there already. InterfacePlace gives way to an Alignment,
    // so that the values below place the hand, one set for a high screen and one for a wide one.
    SceneObject& hand = *world.Find("Hand_2");
    hand.RemoveComponent(hand.Require<InterfacePlace>());
    auto& place = hand.AddComponent<Alignment>();
    place.portrait = {{0.5f, 0.87f}, 0.45f, {}};
    place.landscape = {{0.5f, 0.84f}, 0.55f, {}};
}

// In place of the game's own deal: two hands that face each other get eleven cards of one pile.
class DealTwoHandsCommand : public RoundCommand {
public:
    // Sets the round's model in the same call, then leaves the visible part to the routine. The
    // command is retained for it, since Deal goes on using its members after Execute has returned.
    void Execute() override {
        // The message's last item is the seat that begins; StartRound sends 2, which
        // SitWithoutSecond leaves occupied.
        const CardPlayerPtr forehand = table->PlayerAt(Message().Get<Byte>(Message().Size() - 1));
        ClearRound(forehand);
        table->SetPhase(GamePhase::BIDDING);
        --table->remainingRounds;
        table->AssignHands(forehand->seat);
        playing->startPlayer = forehand;
        table->SetActivePlayer(forehand);
        RetainFor(Deal(ReadCards(Message().Get<ByteArray>(0))));
    }

private:
    // By value, for the routine outlives the call that hands the cards over.
    Routine Deal(std::vector<CardFace> cards) {
        co_await RealSeconds(0.1);
        dispatcher->Dispatch(AppEvent::ENTERED_LOBBY); // ends what is shown of a table
        dispatcher->Dispatch(ShowEvent::TABLE_INTERFACE);
        dispatcher->Dispatch(ShowEvent::TABLE);
        LayOpenHand(Context().GetWorld());
        co_await NextFrame();
        table->dealer.Create(MakeCards(cards), true);
        // Fills the pile up to 48: StartRound has sent 40 faces, so 8 cards come without one. More
        // than 48 faces would not fit this sum.
        table->dealer.CreateFaceDown(48 - int(cards.size()), true);
        std::vector<CardMove> moves;
        // Three rounds of 4, 4 and 3 make eleven cards for each hand, and 26 of the 48 stay in the
        // pile. The user draws from the front, the other hand from the back and with a flip.
        for (const int count : {4, 4, 3}) {
            moves.push_back(Move(table->dealer, table->hands[0], FirstCards(table->dealer, count), false, CardMoveType::DEAL));
            moves.push_back(Move(table->dealer, table->hands[2], LastCards(table->dealer, count), true, CardMoveType::DEAL));
        }
        // The model is already done with the deal; the six moves go out together for the views to
        // show.
        dispatcher->Dispatch(CardEvent::DEALED, moves);
    }
};

Routine DealTwoHands(Stage& stage) {
    SitWithoutSecond(stage);
    auto& commands = stage.Context()->commandBinder;
    // The game's own command has to go first, or both would answer the start of the round.
    commands.Unbind(ROUND_START);
    commands.Bind(ROUND_START).To<DealTwoHandsCommand>();
    // Drawn without regard to what a deck holds, so a face may come more often than in a real one.
    std::vector<CardFace> cards(40);
    for (CardFace& card : cards) card = SomeFace(stage.GetWorld().GetRandom());
    StartRound(stage, cards);
    co_await PlayDabb(stage);
}

// --- A table that was left in the middle of a round

TypedArray RunningTable(GamePhase phase) {
    // The values have no names in the message, so their order and types are what counts: four
    // players, three single values, a record for each seat, ten cards, two more values, and the
    // phase with a tail of its own.
    TypedArray message{Short(4)};
    for (const char* name : {"Anna", "Ben", "Clara", "David"}) message.Add(WritePlayer(*PlayerInfo::Guest(name, "sa", name)));
    message.Add(Short(1)).Add("").Add(Int(10));
    for (int seat = 0; seat < 4; ++seat) message.Add(TypedArray{Short(10), Int(100), Short(1)});
    message.Add(WriteCards(std::vector<CardFace>{{S::CLUBS, V::ACE}, {S::CLUBS, V::JACK}, {S::CLUBS, V::JACK}, {S::CLUBS, V::TEN},
                                                 {S::CLUBS, V::NINE}, {S::CLUBS, V::EIGHT}, {S::CLUBS, V::KING}, {S::CLUBS, V::KING},
                                                 {S::SPADES, V::JACK}, {S::SPADES, V::JACK}}));
    message.Add(Byte(1)).Add(Int(0)).Add(Byte(phase));
    // The tail depends on the phase. The dabb has three values, bidding has the same and a list
    // after them; playing puts the game type before them and five more items after.
    if (phase == GamePhase::BIDDING) message.Add(Byte(0)).Add(Byte(1)).Add(Short(180)).Add(ByteArray{3});
    else if (phase == GamePhase::DABB) message.Add(Byte(0)).Add(Byte(1)).Add(Short(180));
    else // hearts, before the next trick
        message.Add(Byte(PinoGameType::HEARTS)).Add(Byte(0)).Add(Byte(1)).Add(Short(180)).Add(nullptr).Add(ByteArray{1, 2, 5, 3})
            .Add(ByteArray()).Add(ShortArray{0, 0, 0, 0}).Add(ShortArray{0, 0, 0, 0});
    return message;
}

// Refuses what the way back into a round does not need.
class SynchroniseFakeServer : public FakeServer {
public:
    using FakeServer::Send;
    // This override would hide the other forms of Send, hence the using line above.
    void Send(const GameRequest&) override { NotImplemented("A prepared request"); }
    void Connect() override { NotImplemented("A connection"); }
    void Disconnect() override { NotImplemented("Its end"); }
    void KillConnection() override { NotImplemented("Losing the connection"); }
};

Routine ComeBack(Stage& stage) {
    // Bound before Server is asked for below, so that the answer for the dabb lands in the server
    // that the game then uses.
    stage.Context()->Bind<IServer, FakeServer>().To<SynchroniseFakeServer>().ToSingleton().CrossContext();
    // Name and uid have to be those that RunningTable writes for him.
    LogInAs(stage.Get<KavrinUser>(), PlayerInfo::Guest("Ben", "sa", "Ben")); // the second seat
    auto& table = stage.Get<GameModel>();
    // Sit is not called here, as the message brings the players, so the times are set by hand.
    table.longTime = table.shortTime = 60'000;
    // The dabb, for whoever has won the bidding.
    stage.Server().answers[PINO_REQUEST_DAPP] = [&stage](const TypedArray& arguments) {
        // Only the empty request asks for the dabb; one with arguments gets no answer.
        if (!arguments.IsEmpty()) return;
        const std::vector<CardFace> cards{{S::CLUBS, V::ACE}, {S::CLUBS, V::JACK}, {S::CLUBS, V::JACK}, {S::CLUBS, V::TEN}};
        stage.Tell(PINO_REQUEST_DAPP, TypedArray{WriteCards(cards)});
    };
    // Each button keeps a copy of its phase, since the loop's pair is gone when the button is
    // pressed.
    for (const auto& [button, phase] : {std::pair("Bidding", GamePhase::BIDDING), std::pair("Dabb", GamePhase::DABB),
                                        std::pair("Playing", GamePhase::PLAYING)})
        stage.AddButton(button, [&stage, phase = phase] {
            stage.Tell(GameEvent::CLOSE); // and its dialogs
            stage.Tell(SYNCHRONIZE, RunningTable(phase));
        });
    stage.Tell(SYNCHRONIZE, RunningTable(GamePhase::PLAYING));
    co_return;
}

// --- Melds and calls

// Whatever the user chooses, the best melds are shown as those of somebody else.
Routine Meld(Stage& stage) {
    stage.GetWorld().System<Localisation>().SetLanguage("en");
    GameModel& table = Sit(stage, TestPlayers(3));
    stage.Get<Settings>().SetDeck(CardDeck::QV_PINOCHLE);
    table.rules = {int(PinoRule::AMERICAN)};
    // There is no deal here: the table is shown and set up, and the hand is laid directly further
    // down.
    stage.Tell(ShowEvent::TABLE);
    table.Init();
    co_await Seconds(0.1);
    table.SetActivePlayer(table.myPlayer);
    stage.Get<Bidding>().SetWinner(table.myPlayer, 250);
    stage.Get<Anouncing>().SetGameType(PinoGameType::HEARTS);
    // Thirteen cards with ace, ten, king, queen and jack of hearts and an ace of every suit, so
    // that there is something to meld with hearts as the game.
    constexpr CardFace hand[] = {{S::HEARTS, V::ACE},   {S::HEARTS, V::TEN},   {S::HEARTS, V::KING}, {S::HEARTS, V::KING}, {S::HEARTS, V::QUEEN},
                                 {S::HEARTS, V::QUEEN}, {S::HEARTS, V::JACK},  {S::HEARTS, V::SEVEN}, {S::HEARTS, V::SEVEN}, {S::CLUBS, V::ACE},
                                 {S::SPADES, V::ACE},   {S::SPADES, V::KING}, {S::DIAMONDS, V::ACE}};
    table.hands[0].Create(MakeCards(hand), false);
    // Set before the user can choose, and called when his choice is sent. It drops that choice:
    // the best melds go out under an invented player, who is the active one from then on.
    stage.Server().answers[PINO_MELD] = [&stage, &table](const TypedArray&) {
        auto& melding = stage.Get<Melding>();
        melding.SelectBest();
        table.SetActivePlayer(std::make_shared<CardPlayer>(PlayerInfo::Guest("testName", "", "123"), 1));
        const auto& melds = melding.Selected();
        stage.Tell(ShowEvent::MELDS, ShownMelds{table.activePlayer, melds, table.hands[0].GetCards(), melding.GetPoints(melds)});
    };
    // Follows the hand and the game type, which decide what can be melded, and precedes
    // SelectBest, which picks from what was found.
    stage.Get<Melding>().FindMatches();
    stage.Tell(ShowEvent::CHOOSE_MELDS);
    stage.Get<Melding>().SelectBest();
}

Routine Call(Stage& stage) {
    GameModel& table = Sit(stage, TestPlayers(4));
    table.ChipsGame(TypedArray{Int(1), Int(10000)});
    stage.Tell(ShowEvent::TABLE);
    table.Init();
    co_await Seconds(0.5);
    table.SetActivePlayer(table.myPlayer);
    stage.Get<Bidding>().SetWinner(table.myPlayer, 250);
    co_await Seconds(0.5);
    std::vector<CardFace> clubs;
    // Six values twice make twelve clubs; with the dabb below there is no card of another suit.
    for (int copy = 0; copy < 2; ++copy)
        for (const V value : {V::ACE, V::KING, V::QUEEN, V::JACK, V::TEN, V::SEVEN}) clubs.push_back({S::CLUBS, value});
    table.hands[0].Create(MakeCards(clubs), false);
    table.dabb.dispatcher = nullptr; // he has seen it already
    table.dabb.Create(MakeCards(std::vector<CardFace>{{S::CLUBS, V::KING}, {S::CLUBS, V::QUEEN}, {S::CLUBS, V::QUEEN}}), false);
    stage.Tell(ShowEvent::CALL);
    co_await Seconds(0.5);
    table.SetPhase(GamePhase::CALLING);
}

Routine Announce(Stage& stage) {
    GameModel& table = Sit(stage, TestPlayers(3));
    co_await Deal(stage);
    table.rules = {int(PinoRule::DURCH), int(PinoRule::UNTENDURCH)}; // before the deal they would be explained
    stage.Tell(ShowEvent::ANNOUNCE);
}

// --- Results

constexpr const char* longName = "User1<sprite=1><br><br>=%/§U?=%(§`)!%§`?)§⌂kå$®:▬¯¼∟===========================================";

// One name looks like markup.
Players MarkedPlayers(int count) {
    Players players = TestPlayers(count);
    players[0]->name = "aMan<sprite=1>";
    return players;
}

// One line of the result; its index in the list is the number of the team. Chips are repeated for
// each player of the team, while skill has to bring one value for each of them.
struct TeamResult {
    FloatArray skill; // of each player
    Short chips;
    int score;
};

// Seats the players anew and builds the whole result by hand; nothing is counted from cards. The
// number of results has to fit the teams, and players may be 3 or 4.
void ShowRound(Stage& stage, int players, bool hasTeams, bool isAmerican, const std::vector<TeamResult>& results) {
    using enum MeldingType;
    stage.Get<GameModel>().RoundEnd();
    GameModel& table = Sit(stage, MarkedPlayers(players), 1);
    SetTeams(table, hasTeams ? std::array{0, 1, 0, 1} : std::array{0, 1, 2, 3});
    table.playerNum = 3; // the result alone says how many have played
    if (isAmerican) table.rules = {int(PinoRule::AMERICAN)};
    // The word follows the rules: the nine in the American game, else the seven. It is set before
    // the result is shown.
    stage.GetWorld().System<Localisation>().SetValue("dix", Term{ShortValueTerm(isAmerican ? V::NINE : V::SEVEN)});
    if (SceneObject* former = stage.GetWorld().Find("POPUP_INTERMEDIATE_SCORE")) former->Destroy(); // it waits for the next round
    table.SetPhase(GamePhase::END);
    table.remainingRounds = 1;
    const auto suit = [](S one) { return std::vector<CardFace>{{one, V::ACE}, {one, V::KING}, {one, V::JACK}, {one, V::QUEEN}}; };
    auto data = std::make_shared<RoundEndData>();
    data->originalDabb = suit(S::DIAMONDS);
    data->discardedDabb = suit(S::CLUBS);
    for (std::size_t team = 0; team < results.size(); ++team) {
        RoundEndPlayerData each;
        // Gathers the team's players in the order of seats: with two teams, seats 0 and 2 make the
        // first, 1 and 3 the second.
        for (const CardPlayerPtr& player : table.serverPlayers) {
            if (player->team != int(team)) continue;
            each.players.push_back(player);
            each.chips.push_back(results[team].chips);
        }
        each.skill = results[team].skill;
        each.score = results[team].score;
        // Eight fixed melds for everybody; the American rules add three and the others one, which
        // makes eleven or nine.
        each.melds = {DIX_DOUBLE, MARRIAGE_CLUBS, SAME_EIGHT_QUEEN, SAME_EIGHT_JACK, SAME_EIGHT_KING, MARRIAGE_DOUBLE_DIAMONDS,
                      RUN_DOUBLE_CLUBS, RUN_HEARTS};
        if (isAmerican) each.melds.insert(each.melds.end(), {RUN_KING_CLUBS, RUN_MARRIAGE_HEARTS, RUN_QUEEN_SPADES});
        else each.melds.push_back(SAME_EIGHT_TEN);
        each.trickCards = {{S::CLUBS, V::ACE}, {S::CLUBS, V::ACE}, {S::CLUBS, V::KING}, {S::CLUBS, V::JACK}};
        each.dabbCards = data->discardedDabb;
        // Of four results the last one has the last trick, otherwise the second.
        each.lastTrickWinner = team == (results.size() == 4 ? 3 : 1);
        each.isBiddingWinner = team == 0;
        each.bidValue = team == 0 ? 300 : 0;
        each.gameType = players == 3 ? PinoGameType::SPADES : PinoGameType::ABGEHEN_DIAMONDS;
        each.playerNum = players;
        each.tableRules = table.Form().rules;
        data->playerDataList.push_back(std::move(each));
    }
    // Rows by number of players: 3 takes the first, 4 the second. The first row lacks a fourth
    // value, as there is no seat 3 at that table.
    constexpr int points[2][4] = {{400, 400, -500}, {4000, 4000, -5000, -5000}};
    for (const CardPlayerPtr& player : table.serverPlayers) player->points = points[players - 3][player->seat];
    data->declarer = table.serverPlayers[0];
    // The event below carries no data, so the model has to hold the result before it goes out.
    table.roundEndData = data;
    stage.Tell(ShowEvent::ROUND_RESULT);
}

// Ten cards for each hand, face down.
Routine DealFaceDown(Stage& stage) {
    auto& table = stage.Get<GameModel>();
    auto& random = stage.GetWorld().GetRandom();
    std::vector<CardFace> faces;
    // Numbers are cast straight to the enums, suits 1 to 3 and values 10 to 12, so the same face
    // may come up several times.
    for (int i = 0; i < 40; ++i) faces.push_back({CardSuit(1 + random.Below(3)), CardValue(10 + random.Below(3))});
    table.dealer.Create(MakeCards(faces), true);
    co_await EndOfFrame();
    // Ten from the end of the pile for each of four hands use up the forty cards.
    for (CardStack& hand : table.hands) stage.Tell(CardEvent::MOVED, Move(table.dealer, hand, LastCards(table.dealer, 10), true));
}

Routine EndRound(Stage& stage) {
    Players players = TestPlayers(3);
    for (std::size_t i = 0; i < players.size(); ++i) players[i]->name = "player" + std::to_string(i + 1);
    GameModel& game = Sit(stage, players);
    stage.Tell(ShowEvent::TABLE);
    LayOpenHand(stage.GetWorld());
    game.Init();
    SetPaddings(stage.GetWorld(), {.bottom = 20, .top = 25}); // results keep clear of notches
    // Copied into the buttons that use it, as they outlive this routine.
    const std::vector<TeamResult> three{{{0.1f}, 20, -1000}, {{-0.9636471f}, 10, 2000}, {{-0.9636471f}, 20, -3000}};
    stage.AddButton("3 players", [&stage, three] { ShowRound(stage, 3, false, false, three); });
    stage.AddButton("American", [&stage, three] { ShowRound(stage, 3, false, true, three); });
    stage.AddButton("2 teams", [&stage] {
        ShowRound(stage, 4, true, false, {{{0.1f, 0.2f}, 20, 100}, {{-0.9636471f, -0.9636471f}, 10, 250}});
    });
    stage.AddButton("4 players", [&stage] {
        ShowRound(stage, 4, false, false, {{{0.11f}, 21, 1000}, {{0.12f}, 22, 1000}, {{0.13f}, 23, 1000}, {{-0.9636471f}, 10, 2000}});
    });
    stage.AddButton("Deal", [&stage] { stage.StartRoutine(DealFaceDown(stage)); });
    stage.AddButton("Play a card", [&stage] {
        static std::size_t next = 0; // the next visit goes on
        auto& table = stage.Get<GameModel>();
        // The count goes on even when the hand is empty, so the next press tries the next hand.
        CardStack& hand = table.hands[next++ % 4];
        if (!hand.IsEmpty()) stage.Tell(CardEvent::MOVED, Move(hand, table.discard, FirstCards(hand, 1), false));
    });
    co_return;
}

// Places run from 1 to 4, and the user takes the seat one below: for 3 he sits at 2, where the
// points are 0 and the rank is 3.
void ShowGame(Stage& stage, int place) {
    Players players;
    constexpr std::pair<const char*, const char*> users[] = {{longName, "123"}, {"User2", "456"}, {"User3", "789"}, {"User4", "987"}};
    for (const auto& [name, uid] : users)
        players.push_back(PlayerInfo::Guest(name, "sa", uid));
    GameModel& table = Sit(stage, players, std::size_t(place - 1));
    SetTeams(table, {0, 1, 2, 3}); // partners would share a place
    constexpr int points[] = {500, 100, 0, -300}, chips[] = {50, 10, 0, -30};
    GameResult result{.place = place};
    for (const CardPlayerPtr& player : table.serverPlayers) {
        const auto seat = std::size_t(player->seat);
        player->points = points[seat];
        player->rank = player->seat + 1;
        result.players.push_back(player);
        result.chips[player->seat] = chips[seat];
    }
    auto& leveling = stage.Get<Leveling>();
    // Read anew at each press before the progress is added, so that the display starts from level
    // 98 again and climbs over 99 to 100.
    leveling.ReadLogin({{"level", TypedArray{Short(98), Int(70), Int(0), Int(100), Short(101)}}, {"settings", TypedArray{"", ""}}});
    leveling.AddProgress({.xpBase = 90, .xpVictory = 30, .completion = 1000, .xpTableTotal = 120, .userLevel = 98, .currentXp = 90,
                          .tableBet = 20, .levelUps = {{99, 100, 20, {}}, {100, 100, 20, {}}}});
    stage.Tell(ShowEvent::GAME_RESULT, result);
}

Routine EndGame(Stage& stage) {
    int place = 0;
    // The capture is evaluated as each button is made, so "First" keeps 1 and "Fourth" 4.
    for (const char* button : {"First", "Second", "Third", "Fourth"})
        stage.AddButton(button, [&stage, which = ++place] { ShowGame(stage, which); });
    co_return;
}

// Two others want another game; the user's vote is answered, too.
Routine VoteOnRestart(Stage& stage) {
    GameModel& table = Sit(stage, MarkedPlayers(4));
    SetTeams(table, {0, 1, 2, 3});
    table.gameEnd = true;
    // Copied into both answers below, yet all copies share the one static count.
    const auto vote = [&stage](VoteResultType result) {
        static int votes = 0; // all that were ever given
        stage.Tell(COMMON_S_VOTE_RESTART, WriteRecord(VoteRestartDTO{.roundsLimit = -1,
                                                                     .numberOfYesVotes = ++votes,
                                                                     .numberOfRequiredVotes = 4,
                                                                     .voteResultIndex = int(result)}));
    };
    stage.Server().answers[COMMON_C_VOTE_YES] = [=](const TypedArray&) { vote(VoteResultType::NONE); };
    stage.Server().answers[COMMON_C_VOTE_NO] = [=](const TypedArray&) { vote(VoteResultType::REJECT); };
    stage.Tell(ShowEvent::REPLAY_VOTE);
    // The vote opens with the defaults of the record, before anybody's vote is told.
    stage.Tell(COMMON_S_VOTE_RESTART, WriteRecord(VoteRestartDTO{}));
    for (int i = 0; i < 2; ++i) {
        // Between 1 and 3.99 seconds: a draw of 150 waits 2.5.
        co_await Seconds(1 + stage.GetWorld().GetRandom().Below(300) / 100.0);
        vote(VoteResultType::NONE);
    }
}

// Draws the pictures that players send to others, and shows them instead.
Routine SharePictures(Stage& stage) {
    GameModel& table = Sit(stage, SomePlayers(3));
    for (const CardPlayerPtr& player : table.serverPlayers) player->points = player->seat == 0 ? 50 : 100;
    // A loop of its own, for a rank compares the points of all, which have to be set by then. The
    // user has 50 against 100 of the others.
    for (const CardPlayerPtr& player : table.serverPlayers) player->rank = RankByPoints(table.serverPlayers, *player);
    auto& world = stage.GetWorld();
    // The handler stays with the world's sharing and may be called after the scene is closed. So
    // it holds the world and a Ref to the image instead of the stage, and tests the Ref before
    // use; it returns true in either case.
    world.System<KavrinShare>().onShare = [&world, place = Ref<Image>(&stage.Show("picture").Require<Image>())](const auto& shared) {
        const auto picture = ReadFile(shared.image);
        if (!picture || !place) return true;
        auto& sprites = world.System<Sprites>();
        sprites.AddFile("shared", sprites.Read(*picture));
        place->SetSprite(sprites.Get("shared"));
        return true;
    };
    stage.Context()->commandBinder.Bind(ProfileEvent::SHARE).To<ShareGameCommand>(); // the lobby's
    stage.AddButton("Result", [&stage, &table] { stage.Tell(GameEvent::SHARE_GAME_RESULT, table.serverPlayers); });
    stage.AddButton("Game", [&stage] { stage.Tell(ProfileEvent::SHARE); });
    // The game's picture comes once without a press.
    co_await Seconds(1);
    stage.Tell(ProfileEvent::SHARE);
}

// --- Around the table

// The first letter says who has written it: "s" the system, "m" the user, "i" somebody else.
Routine Chat(Stage& stage) {
    Sit(stage, TestPlayers(4));
    if (SceneObject* seats = stage.GetWorld().Find("Seats")) seats->Destroy();
    auto& commands = stage.Context()->commandBinder;
    commands.Unbind(PlayerEvent::FRIENDS_REQUESTED); // nobody is asked who is ignored
    // The command that would send the text goes, and the listener below returns it at once as a
    // message received.
    commands.Unbind(ChatEvent::SEND_PUBLIC_MESSAGE);
    stage.Context()->dispatcher.AddListener(ChatEvent::SEND_PUBLIC_MESSAGE, &stage, [&stage](const Event& event) {
        const auto& text = event.Data<std::string>();
        // Other first letters, and an empty text, stay with this sender.
        ChatData message{.senderName = "musterman", .message = text};
        if (text.starts_with('s')) message.senderName = "system", message.type = ChatMessageType::SYSTEM_MESSAGE;
        if (text.starts_with('m')) message.senderName = "me", message.type = ChatMessageType::CHAT_MESSAGE_ME;
        if (text.starts_with('i')) message.senderName = "ignored1";
        stage.Tell(ChatEvent::RECEIVED_PUBLIC_MESSAGE, message);
        // It is out, whoever seems to have written it.
        stage.GetWorld().Find("Chat")->Require<PublicChatView>().SetChatData({.type = ChatMessageType::CHAT_MESSAGE_ME});
    });
    co_return;
}

Routine Help(Stage& stage) {
    stage.Tell(GameEvent::HELP, HelpSection::OVERVIEW);
    // A script has to give back a Routine, and co_return makes it a coroutine though nothing is
    // awaited.
    co_return;
}

Routine Reconnect(Stage& stage) {
    stage.Tell(ShowEvent::COMEBACK, 10);
    co_return;
}

} // namespace

std::span<const Scene> TableScenes() {
    // Static, because the returned span only refers to the array. OpenScene takes the first match,
    // so a second scene of the same name could not be opened.
    static constexpr Scene scenes[] = {
        {"table_3", "a round of three plays itself", &PlayRound<3>},
        {"table_4", "a round of four plays itself", &PlayRound<4>},
        {"table_sevens", "the same of three with the largest hands", &PlayRound<3, PinoRule::BIGGER_DECK>},
        {"trick", "the space key plays the next card, and moves the dabb", &PlayTricks},
        {"game", "the space key turns the dabb, moves it into a hand and back", &DealAndPlayDabb},
        {"camera", "the cards come after the table's camera", &MoveCamera},
        {"full_deal", "two hands of eleven cards from one pile", &DealTwoHands},
        {"synchronise", "the way back into a round that others have gone on with", &ComeBack},
        {"rejoin", "the way back to the table counts down", &Reconnect},
        {"calling", "the declarer asks for a card", &Call},
        {"announce", "the declarer says what is trump", &Announce},
        {"meld", "the melds of a hand, and what the others see of them", &Meld},
        {"round_end", "results of a round in all forms of the table; a deal and single cards", &EndRound},
        {"game_end", "the end of a game, from the first place to the last", &EndGame},
        {"restart", "a vote on another game; two others want it", &VoteOnRestart},
        {"sharing", "the pictures of the game and of a result that players send to others", &SharePictures},
        {"chat", "the first letter of a message says who wrote it: s the system, m the user, i somebody else", &Chat},
        {"help", "the four pages of the help", &Help},
    };
    return scenes;
}

} // namespace pino::devtools
