/*
 * Holds the client's card table against the service's and tells in words where they differ. Step
 * takes a list of numbers from both sides in each frame; a change restarts the wait, and once the
 * step's showing time has passed without one, Compare looks at everything, once for that quiet
 * stretch. Both answer with a text, and an empty one means that nothing differs. The time of the
 * last change outlives the call, because the caller also reads it to judge whether a player is
 * stuck.
 */
#include "soak/TableComparison.h"

#include "app/scenes/SceneContexts.h"
#include "game/round/Anouncing.h"
#include "game/round/Bidding.h"
#include "game/round/TeamScore.h"
#include "game/table/GameModel.h"
#include "game/table/PlayerTime.h"
#include "practice/table/GameTable.h"
#include "runtime/draw/Camera.h"
#include "runtime/draw/Drawing.h"
#include "runtime/layout/Screen.h"
#include "table/cards/CardViews.h"

namespace pino {

namespace {

using practice::GameTable;
using practice::RoundStep;

// How long the client shows what led to this step.
double ShowingTime(RoundStep step) {
    // Compare uses this time again as leeway for the clock, so a longer value here makes that
    // check milder, too.
    switch (step) {
        case RoundStep::LAY_AWAY:
            return 7;
        case RoundStep::GIVE_BACK:
            return 17;
        case RoundStep::ANNOUNCE:
            return 5;
        default:
            return 0.7;
    }
}

// The text serves both for comparing and for the message: suit 1 value 3 and suit 0 value 9 give
// "0.9 1.3 " when sorted. The cards come by value, so sorting leaves the caller's order alone.
std::string Names(std::vector<CardFace> cards, bool isSorted) {
    if (isSorted) std::ranges::sort(cards, {}, [](CardFace card) { return std::pair(card.suit, card.value); });
    std::string names;
    for (const CardFace card : cards) names += fmt::format("{}.{} ", int(card.suit), int(card.value));
    return names;
}

} // namespace

// Of the own ones: whoever has turned his phone must find them all.
static bool HasCardsOffScreen(ClientDriver& driver) {
    World& world = driver.client.GetWorld();
    const SceneObject* hand = driver.FindShown("Hand_0");
    const Camera* camera = world.System<Drawing>().MainCamera();
    if (!hand || !camera) return false;
    const float width = world.System<Screen>().Size().x;
    return std::ranges::any_of(hand->GetAllInChildren<ICardView>(false), [&](const ICardView* card) {
        // Just the card's position counts, not its width, and just to the left and right.
        const float x = camera->ToScreen(card->Object().WorldPosition()).x;
        return x < 0 || x > width;
    });
}

std::string TableComparison::Step(const GameTable& table, int ownSeat) {
    const practice::TableRound* round = table.Round();
    const auto& client = driver.Shared<GameModel>();
    // The use of serverPlayers[0] below relies on this.
    if (!round || client.serverPlayers.empty()) return {};
    const practice::OpenRound& open = round->Open();
    std::vector<int> now{int(open.step), open.turn, open.bidding.Value(), int(open.trick.size()), table.RoundsLeft(),
                         int(client.Phase())};
    now.insert(now.end(), open.handSizes.begin(), open.handSizes.end());
    for (const CardPlayerPtr& player : client.serverPlayers) now.push_back(int(player->hand->Size()));
    const double time = driver.client.GetClock().FrameTime();
    // Judged before the wait for quiet, so it also holds while the table keeps changing.
    if (!HasCardsOffScreen(driver)) allInSight = time;
    if (time - allInSight > 2) return "some of the own cards lie off the screen";
    // A table set up anew may show the same numbers; its different first player still restarts the
    // wait.
    if (now != state || firstPlayer != client.serverPlayers[0]) {
        state = now;
        firstPlayer = client.serverPlayers[0];
        quietSince = time;
        isCompared = false;
    }
    // An announcement that began at 100 s is compared in the first frame from 105 s on, and then
    // not again until something changes.
    if (isCompared || time - quietSince < ShowingTime(open.step)) return {};
    isCompared = true;
    ++compared;
    const std::string difference = Compare(table, ownSeat);
    return difference.empty() ? difference : fmt::format("step {}: {}", int(open.step), difference);
}

std::string TableComparison::Compare(const GameTable& table, int ownSeat) {
    const practice::OpenRound& open = table.Round()->Open();
    auto& client = driver.Shared<GameModel>();
    BaseContext& context = *driver.client.GetWorld().Find("GameRoot")->GetInParents<GameRoot>()->Context();
    const auto& bidding = *context.GetInstance<Bidding>();
    if (open.step == RoundStep::OVER && !bidding.Winner()) return {}; // he came back after the round: nobody tells how it was
    std::string all;
    // Differences are gathered, not cut short at the first, so that one message shows the whole
    // state. Enums go in as int, since both values must be comparable and printable.
    const auto expect = [&](const std::string& what, const auto& own, const auto& real) {
        if (own != real) all += fmt::format("{} is [{}] and should be [{}]; ", what, own, real);
    };

    expect("rounds left", client.remainingRounds, table.RoundsLeft());
    std::vector<CardFace> hand = FacesOf(client.hands[0].GetCards());
    // Chosen cards have left the visible hand, but the service still counts them there.
    for (const CardPtr& chosen : client.invisible.GetCards()) hand.push_back(chosen->Face());
    expect("the own hand", Names(hand, true), Names(table.Round()->SeenBy(ownSeat).hand, true));
    for (const CardPlayerPtr& player : client.serverPlayers) {
        expect(fmt::format("the score of seat {}", player->seat), player->points, table.Points(player->seat));
        if (!player->isMe)
            expect(fmt::format("the hand of seat {}", player->seat), int(player->hand->Size()), open.handSizes[player->seat]);
    }
    // Unsorted, because the order in which the cards were played matters.
    expect("the trick", Names(FacesOf(client.discard.GetCards()), false), Names(open.trick, false));

    expect("the bid", bidding.Value(), open.bidding.Value());
    // Without a winner on the client, the service must have -1 as well.
    expect("the declarer", bidding.Winner() ? bidding.Winner()->seat : -1, open.declarer);
    if (open.step == RoundStep::OVER) return all;
    if (client.activePlayer) expect("the turn", client.activePlayer->seat, open.turn);
    // A clock stands still once the own melds are chosen, and may begin before the service has shown what led here.
    if (open.step != RoundStep::CONFIRM) {
        const int turn = open.step == RoundStep::PLAY ? GameTable::SHORT_TURN : GameTable::LONG_TURN;
        // GetRemaining is a share of the turn: 0.75 left of 20000 ms are 5 s used. If the service
        // has used 10 s in PLAY, 8 to 13.7 s pass.
        const double used = (1 - driver.Shared<PlayerTime>().GetRemaining()) * turn / 1000, real = table.UsedTime() / 1000.0;
        if (used < real - 2 || used > real + ShowingTime(open.step) + 3)
            all += fmt::format("the clock shows {:.1f} s and should show {:.1f}; ", used, real);
    }
    // Relies on the order of RoundStep: what follows needs a declarer and a contract.
    if (open.step < RoundStep::MELD) return all;

    // Only the declarer knows that giving up is still possible.
    if (open.step != RoundStep::GIVE_UP)
        expect("the phase", int(client.Phase()), int(open.step == RoundStep::PLAY ? GamePhase::PLAYING : GamePhase::MELDING));
    expect("the game", int(context.GetInstance<Anouncing>()->GameType()), int(open.contract.game));
    const rules::TeamHaul& own = context.GetInstance<TeamScore>()->Haul();
    // Hauls are kept by team, so the declarer's seat is turned into his team first.
    const rules::TeamHaul& real = open.hauls[open.form.Team(open.declarer)];
    expect("tricks of the declarer", own.tricks, real.tricks);
    expect("points of the declarer", own.trickPoints, real.trickPoints);
    expect("melds of the declarer", own.meldPoints, real.meldPoints);
    return all;
}

} // namespace pino
