/*
 * Prepares the table and each round on it. Seat messages fill the GameModel and set off the
 * loading and the interface. RoundStartCommand then clears all that is left of the last round, and
 * DealCardsCommand, on the same message, builds the pile and deals it out a moment later. On each
 * change of turn the clock restarts, and the user may get a hint that he is to act.
 */
#include "game/commands/SetupCommands.h"

#include "connection/user/WelcomeData.h"
#include "core/scenes/RoomModel.h"
#include "events/LevelEvent.h"
#include "game/cards/CardCodes.h"
#include "game/cards/CardNames.h"
#include "game/commands/ShowEvent.h"
#include "game/round/Anouncing.h"
#include "game/round/Bidding.h"
#include "game/round/Calling.h"
#include "game/round/CardSelection.h"
#include "game/round/Melding.h"
#include "game/round/Playing.h"
#include "game/round/TeamScore.h"
#include "game/table/FeatureFlags.h"
#include "game/table/PlayerTime.h"
#include "game/table/RestartTableModel.h"
#include "game/table/TableTracking.h"
#include "wiring/BaseContext.h"

namespace pino {

void ReadFeatureFlagsCommand::Execute() { features->FromJson(Data<WelcomeAnswer>().Root()); }

void GamePreSetupCommand::Execute() {
    table->PreSetup(Message());
    dispatcher->Dispatch(LevelEvent::LOAD_TABLE);
    dispatcher->Dispatch(LevelEvent::LOAD_CARD_BACK);
}

void GameSetupCommand::Execute() {
    table->Setup(Message());
    dispatcher->Dispatch(ShowEvent::TABLE_INTERFACE);
    // The entry fee is tracked as money spent, hence the minus: an input of 100 is reported as
    // -100.
    analytics->Track(AnalyticsEventType::VIRTUAL_CASHFLOW_SPEND, Cashflow("TABLES", -table->input, "ENTRY_FEE"));
    analytics->Track(AnalyticsEventType::GAME_TABLE_START, TableParameters(*table, table->Jackpot()));
    analytics->TrackOnce(AnalyticsEventType::LIFETIME_TABLE_START);
    analytics->TrackOnce(AnalyticsEventType::LIFETIME_START_ANYTHING);
}

// --- A round

// The message: the own cards first, the seat of the forehand last.
static std::vector<CardFace> ReadOwnCards(const TypedArray& message, const GameModel& table) {
    std::vector<CardFace> cards = ReadCards(message.Get<ByteArray>(0));
    // The plan for this table's form says how many cards a hand has; any other count means that
    // message and table do not fit together.
    if (static_cast<int>(cards.size()) != rules::PlanDeal(table.Form()).HandSize())
        throw ProtocolError("another number of cards than this table deals");
    return cards;
}

void RoundCommand::ClearRound(const CardPlayerPtr& forehand) {
    melding->Init();
    bidding->Init(forehand);
    table->Init();
    dabb->Reset();
    trading->Reset();
    playing->Reset();
    teamScore->Reset();
    calling->Reset();
    anouncing->Reset();
    // Which card is the dix depends on the table's rules. Its short name is stored as a value for
    // the texts, so it is set anew for each round.
    const CardFace dix = rules::MeldCards(MeldingType::DIX, {.table = table->Form().rules})[0];
    Context().GetWorld().System<Localisation>().SetValue("dix", Term{ShortValueTerm(dix.value)});
}

void RoundStartCommand::Execute() {
    // The cards are not used here. The call only checks the message, so that a wrong one throws
    // before the last round is cleared.
    ReadOwnCards(Message(), *table);
    // The seat is read from the end: in a message of 3 entries it is entry 2.
    const CardPlayerPtr forehand = table->PlayerAt(Message().Get<Byte>(Message().Size() - 1));

    dispatcher->Dispatch(ShowEvent::TABLE);
    ClearRound(forehand);
    table->SetPhase(GamePhase::BIDDING);
    // Counted down at the start, so during the last round the number is already 0, which
    // RoundEndCommand relies on.
    --table->remainingRounds;
    table->roundEnd = table->gameEnd = false;
    restartVote->Reset();
    table->AssignHands(forehand->seat);
    playing->startPlayer = forehand;
    table->SetActivePlayer(forehand); // not who took the last trick of the round before
}

void DealCardsCommand::Execute() {
    Retain(Until::TABLE);
    // The cards are read before the routine starts, so a bad message throws here. Deal takes them
    // by value because it goes on after Execute has returned.
    RetainFor(Deal(ReadOwnCards(Message(), *table)));
}

Routine DealCardsCommand::Deal(std::vector<CardFace> ownCards) {
    co_await RealSeconds(0.1); // the new view takes its place
    const rules::DealPlan plan = rules::PlanDeal(table->Form());
    table->dabbSize = plan.DabbSize();
    table->dealer.Create(MakeCards(ownCards), true);
    // All cards but the user's own. With three players, 15 cards each and a dabb of 3, that is 15
    // * 2 + 3 = 33, which with his 15 makes 48.
    table->dealer.CreateFaceDown(plan.HandSize() * (table->playerNum - 1) + plan.DabbSize(), true);
    dispatcher->Dispatch(CardEvent::DEALED, DealOut());
    if (bidding->Value() == 0) ShowRules(); // above the cards that are on their way
}

// The own cards lie at the front of the pile, and nobody else's are known.
std::vector<CardMove> DealCardsCommand::DealOut() {
    std::vector<CardMove> moves;
    const auto deal = [&](CardStack& to, int count) {
        if (count == 0) return;
        const bool isMine = &to == &table->hands[0];
        // The user's cards are taken from the front and all others from the back, so no known face
        // ends up in another hand or in the dabb.
        const Cards cards = isMine ? FirstCards(table->dealer, count) : LastCards(table->dealer, count);
        moves.push_back(CardMove{&table->dealer, &to, cards, CardMoveType::DEAL, !isMine}.Execute());
    };
    const rules::DealPlan plan = rules::PlanDeal(table->Form());
    for (std::size_t pass = 0; pass < plan.toPlayers.size(); ++pass) {
        // With four players i runs from 1 to 4, and the remainder gives the places 1, 2, 3, 0;
        // place 0 is the user.
        for (int i = 1; i <= table->playerNum; ++i) // the user comes last
            deal(*table->localPlayers[i % table->playerNum]->hand, plan.toPlayers[pass]);
        // The dabb may get cards in fewer passes than the players do.
        if (pass < plan.toDabb.size()) deal(table->dabb, plan.toDabb[pass]);
    }
    return moves;
}

// The forehand's first bid is made for him: nobody can do anything before.
void RestartPlayerTimeCommand::Execute() {
    playerTime->Restart();
    // A bidding value of 0 means that no bid has been made yet, so the hint would come too early.
    const bool isDealing = table->Phase() == GamePhase::BIDDING && bidding->Value() == 0;
    if (IsMe(table->activePlayer) && IsGameRoom(rooms->currentRoom) && table->Phase() != GamePhase::END && !isDealing)
        dispatcher->Dispatch(ShowEvent::YOUR_TURN);
}

} // namespace pino
