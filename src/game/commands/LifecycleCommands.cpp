#include "game/commands/LifecycleCommands.h"

#include "connection/server/IServer.h"
#include "core/assets/Library.h"
#include "core/popups/MessagePopupView.h"
#include "core/scenes/RoomModel.h"
#include "events/ServerEvent.h"
#include "game/table/GameHintModel.h"
#include "game/table/ITournamentNews.h"
#include "game/table/RestartTableModel.h"
#include "integrations/analytics/IAnalyticsService.h"
#include "wiring/BaseContext.h"

namespace pino {

void GameStartCommand::Execute() {
    server->Send(Data<ServerCommandTypes>());
}

// --- Leaving

void LeaveTableCommand::Leave(std::string origin) {
    rooms->hasLeftTable = true;
    dispatcher->Dispatch(ServerEvent::ENTER_LOBBY, EnterLobbyEventData{std::move(origin)});
    dispatcher->Dispatch(GameEvent::CLOSE);
}

bool LeaveGameCommand::MayLeave() const {
    return !rooms->isJoining && rooms->currentRoom != RoomType::LOBBY;
}

void LeaveGameCommand::Execute() {
    static constexpr const char* name = "POPUP_MESSAGE_LEAVE_GAME";
    if (!MayLeave()) return;
    if (table->gameEnd) return Leave("LeaveGameCommand");
    World& world = Context().GetWorld();
    if (world.Find(name)) return; // asked already

    auto& question = Library::Make<MessagePopupView>(TemplateId::POPUP_MESSAGE, world);
    question.Object().SetName(name);
    question.priority = PopupPriority::NOTICE;
    question.isGamePopup = true;
    question.endsAt = {GameEvent::LEAVE_POSSIBLE, ServerCommandTypes::GAME_RESULT}; // it costs nothing any more
    question.SetMode(MessagePopupMode::YES_NO);
    question.SetRisky();
    question.SetIcon(IconType::NEGATIVE);
    question.SetHeadlineTerm("lang/generic/attention");
    question.SetMessageTerm(tournaments->IsMatch() ? "lang/game/quit_table/punish_tournament"
                            : table->input > 0          ? "lang/game/quit_table/punish_stake"
                                                        : "lang/game/quit_table/punish");
    question.onConfirm.AddListener(this, &LeaveGameCommand::OnConfirm);
    analytics->Track(AnalyticsEventType::GAME_TABLE_LEAVE, {{TrackingGenericParameter::REASON, "by_menu"}});
}

void LeaveGameCommand::OnConfirm() {
    if (!MayLeave()) return;
    tournaments->GiveUpMatch();
    Leave("LeaveGameCommand");
}

void GameFinishedCommand::Execute() {
    rooms->isResultOpen = false;
    const bool isCutOff = !server->IsConnected(), isAsked = votes->IsOpen() && !rooms->hasLeftTable;
    if (isAsked && !isCutOff) return dispatcher->Dispatch(ShowEvent::REPLAY_VOTE);
    // A tournament that has yet to answer may take him elsewhere.
    if ((TriggeringEvent().Key() == GameEvent::BACK_TO_LOBBY || isCutOff) && !rooms->isJoining) Leave("GameFinishedCommand");
    if (isAsked) rooms->hasLeftTable = false; // the question may still await him there
}

// --- The result

// The message: whether the game was called off, a name with its chips for each player, the user's experience, which
// is not the table's business.
// Names come to seats here, for nobody else knows the players by them. Computer players have none.
std::map<int, int> GameEndCommand::ReadChips(std::size_t players) const {
    std::map<int, int> chips;
    for (std::size_t i = 0; i < players; ++i) {
        const std::string name = Message().Get<Utf>(1 + 2 * i);
        const int won = Message().Get<Int>(2 + 2 * i);
        const auto& seats = table->serverPlayers;
        const auto found = std::find_if(seats.begin(), seats.end(),
                                        [&](const CardPlayerPtr& player) { return player->info->name == name; });
        if (!name.empty() && found != seats.end())
            chips[(*found)->seat] = won;
        else if (i < seats.size())
            chips.try_emplace(int(i), won);
    }
    return chips;
}

void GameEndCommand::Execute() {
    const std::size_t players = std::max<std::size_t>(Message().Size(), 2) / 2 - 1;
    GameResult result{.players = CopiesOf(table->serverPlayers),
                      .chips = ReadChips(players),
                      .isCanceled = Message().Get<bool>(0)};

    if (!table->roundEnd) { // called off in the middle of a round: nobody is asked for anything any more
        held->TableClosed();
        table->SetPhase(GamePhase::END);
    }
    table->GameEnd();
    hints->Clear();
    for (const CardPlayerPtr& player : result.players) {
        player->rank = RankByPoints(result.players, *player);
        if (player->isMe) result.place = player->rank;
    }
    rooms->isResultOpen = !tournaments->IsMatch(); // the next match waits for nobody
    Retain(Until::TABLE);
    RetainFor(ShowResult(std::move(result)));
}

Routine GameEndCommand::ShowResult(GameResult result) {
    co_await Seconds(0, [this] { return !table->roundEnd || rooms->currentRoom == RoomType::LOBBY; });
    if (rooms->currentRoom == RoomType::LOBBY) co_return;
    analytics->Track(AnalyticsEventType::GAME_TABLE_END, {{TrackingGenericParameter::PAYOUT, std::to_string(table->Jackpot())}});
    analytics->TrackOnce(AnalyticsEventType::LIFETIME_TABLE_FINISH);
    if (Context().GetWorld().Find("POPUP_GAME_END")) co_return;
    table->lastTableData.rankedFirst = result.place == 1;
    table->lastTableData.playedToEnd = true;
    dispatcher->Dispatch(ShowEvent::GAME_RESULT, result);
}

// --- Hints

void ShowGameHintCommand::Execute() {
    hints->AddHint(Data<IGameHint*>());
}
void HideGameHintCommand::Execute() {
    hints->RemoveHint(Data<IGameHint*>());
}

void EndTableCommand::Execute() {
    held->TableClosed();
    hints->Clear();
    table->paused = false; // nobody tells when it ends; whoever comes back hears it if it goes on
}

} // namespace pino
