/*
 * Wires a card table: which models exist, and which command answers which message or event. A step
 * of the game usually has two halves here. The player's wish arrives as an event and starts one
 * command, while the server's message about the same step starts another: BIDDING_REQUEST_CALL
 * leads to RequestBidCommand, PINO_BID to BidCommand. The commands share the models that are bound
 * in the first function, so a context needs both functions.
 */
#include "game/GameBindings.h"

#include "events/AppEvent.h"
#include "events/LoginEvent.h"
#include "events/ServerEvent.h"
#include "events/SettingsEvent.h"
#include "game/commands/AnounceCommands.h"
#include "game/commands/BiddingCommands.h"
#include "game/commands/CallingCommands.h"
#include "game/commands/ComebackCommands.h"
#include "game/commands/DabbCommands.h"
#include "game/commands/LifecycleCommands.h"
#include "game/commands/MeldingCommands.h"
#include "game/commands/PlayCommands.h"
#include "game/commands/RoundEndCommands.h"
#include "game/commands/SeatCommands.h"
#include "game/commands/SetupCommands.h"
#include "game/commands/TradingCommands.h"
#include "game/round/Anouncing.h"
#include "game/round/Bidding.h"
#include "game/round/Calling.h"
#include "game/round/CardSelection.h"
#include "game/round/Melding.h"
#include "game/round/Playing.h"
#include "game/round/TeamScore.h"
#include "game/table/FeatureFlags.h"
#include "game/table/GameConfig.h"
#include "game/table/GameHintModel.h"
#include "game/table/GameModel.h"
#include "game/table/PlayerTime.h"
#include "game/table/RestartTableModel.h"
#include "protocol/GameMessages.h"
#include "wiring/BaseContext.h"
#include "wiring/Command.h"

namespace pino {

void MapTableModels(BaseContext& context) {
    // These six are reachable from other contexts, too. A model that is to be seen outside the
    // table's context has to be bound in this group.
    context.BindCrossContextSingleton<GameConfig>();
    context.BindCrossContextSingleton<PlayerTime>();
    context.Bind<GameHintModel>().ToSingleton().CrossContext();
    context.Bind<GameModel>().ToSingleton().CrossContext();
    context.Bind<RestartTableModel>().ToSingleton().CrossContext();
    context.Bind<PinoFeatureFlags>().ToSingleton().CrossContext();

    // Without CrossContext() these stay inside this context: a view or command of another one
    // can't have them injected. Each is a singleton, so the commands of a phase all work on the
    // same state.
    context.Bind<Anouncing>().ToSingleton();
    context.Bind<Bidding>().ToSingleton();
    context.Bind<Calling>().ToSingleton();
    context.Bind<Dabb>().ToSingleton();
    context.Bind<Melding>().ToSingleton();
    context.Bind<Playing>().ToSingleton();
    context.Bind<TeamScore>().ToSingleton();
    context.Bind<Trading>().ToSingleton();
}

// Names without a qualifier are messages from ServerCommandTypes, the others are events of this
// program. The difference matters where both have the same word: PAUSE is a message and starts
// GamePausedCommand, while GameEvent::PAUSE is an event and starts PauseGameCommand.
void MapTableCommands(BaseContext& context) {
    using enum ServerCommandTypes;
    CommandBinder& commands = context.commandBinder;

    // The table opens
    commands.Bind(LoginEvent::WELCOME_DATA_RECEIVED).To<ReadFeatureFlagsCommand>();
    commands.Bind(GAME_PRE_SETUP).To<GamePreSetupCommand>();
    commands.Bind(GAME_SETUP).To<GameSetupCommand>();
    commands.Bind(START_CHIPS_GAME).To<ChipsGameStartedCommand>();
    commands.Bind(GameEvent::START).To<GameStartCommand>();

    // ... and closes, unless the same players go on
    commands.Bind(GAME_RESULT).To<GameEndCommand>();
    commands.Bind(COMMON_S_VOTE_RESTART).To<RestartTableCommand>();
    commands.Bind(GameEvent::RESTART_VOTED).To<VoteRestartTableCommand>();
    // Both ways out of a finished game share one command; only the event tells them apart.
    commands.Bind(GameEvent::BACK_TO_LOBBY).To<GameFinishedCommand>();
    commands.Bind(GameEvent::BACK_TO_GAME).To<GameFinishedCommand>();
    commands.Bind(GameEvent::LEAVE).To<LeaveGameCommand>();
    // The four triggers come from three enumerations, so each is wrapped in an EnumValue to give
    // the list a single type. Any one of them ends the table, and more than one can come for the
    // same table, for example CLOSE and then ENTERED_LOBBY.
    for (const EnumValue end : {EnumValue(GameEvent::CLOSE), EnumValue(AppEvent::ENTERED_LOBBY), EnumValue(AppEvent::ENTERED_TOURNAMENT),
                                EnumValue(ServerEvent::RECONNECT)})
        commands.Bind(end).To<EndTableCommand>();

    // Back after a lost connection
    commands.Bind(SYNCHRONIZE).To<SynchronizeCommand>();
    // Not to be confused with ServerEvent::RECONNECT above, which ends the table: this one belongs
    // to GameEvent and starts the way back into the game.
    commands.Bind(GameEvent::RECONNECT).To<ReconnectingGameCommand>();
    commands.Bind(ERROR).To<SeatLostCommand>();

    // Who sits there, whose time runs, and breaks
    commands.Bind(SocketEvent::USER_EXIT_ROOM).To<PlayerLeftGameCommand>();
    commands.Bind(PLAYER_JOINED_LATELY).To<PlayerJoinedLatelyCommand>();
    commands.Bind(GameEvent::ACTIVE_PLAYER).To<RestartPlayerTimeCommand>();
    // Both warnings start the same command, so it can't assume a fixed number of seconds.
    for (const auto warning : {TEN_SECONDS_WARNING, FIVE_SECONDS_WARNING}) commands.Bind(warning).To<WarningCommand>();
    commands.Bind(PLAYER_TIME_EXPIRED).To<PlayerTimeExpiredCommand>();
    commands.Bind(GameEvent::PAUSE).To<PauseGameCommand>();
    commands.Bind(GameEvent::CONTINUE).To<ContinueGameCommand>();
    // Two messages stand for a break and two for its end. Each pair leads to one command, so the
    // table reacts alike whichever of them arrives.
    for (const auto notice : {PAUSE, COMMON_S_PAUSE}) commands.Bind(notice).To<GamePausedCommand>();
    for (const auto notice : {CONTINUE, COMMON_S_CONTINUE}) commands.Bind(notice).To<GameContinuedCommand>();

    // Each round
    commands.Bind(ROUND_START).To<RoundStartCommand>().To<DealCardsCommand>().InSequence();
    commands.Bind(END_ROUND).To<RoundEndCommand>();
    commands.Bind(PinoEvent::ROUND_RESULT_REMOVED).To<RoundResultRemovedCommand>();
    commands.Bind(HintEvent::SHOW).To<ShowGameHintCommand>();
    commands.Bind(HintEvent::DESTROY).To<HideGameHintCommand>();

    // ... and its phases, in their order
    commands.Bind(PINO_BID).To<BidCommand>();
    commands.Bind(PINO_PASS).To<PassCommand>();
    // A call and a pass both hand the turn on, so they share the command. Both events carry
    // BidData.
    commands.Bind(PinoEvent::BIDDING_CALL).To<NextBidderCommand>();
    commands.Bind(PinoEvent::BIDDING_PASS).To<NextBidderCommand>();
    commands.Bind(PinoEvent::BIDDING_OVER).To<BiddingOverCommand>();
    commands.Bind(PinoEvent::BIDDING_REQUEST_CALL).To<RequestBidCommand>();
    commands.Bind(PinoEvent::BIDDING_REQUEST_PASS).To<RequestPassCommand>();

    // The messages spell it DAPP, the events and commands DABB. Search for both spellings to find
    // all that belongs to this phase.
    commands.Bind(PINO_REQUEST_DAPP).To<ReceiveDabbCommand>();
    commands.Bind(PINO_SEND_DAPP).To<ReceiveSendDabbCommand>();
    commands.Bind(PinoEvent::DABB_SEND_RETURN).To<ReturnDabbCommand>();

    commands.Bind(PINO_CALLING).To<ReceiveCallingCommand>();
    commands.Bind(PINO_CALLING_TRADE).To<ReceiveCallingTradeCommand>();
    // One command sends either answer. CALLING_REQUEST_CARD brings a CardFace, while
    // CALLING_NO_CARD is listed without a payload.
    commands.Bind(PinoEvent::CALLING_REQUEST_CARD).To<SendCallCommand>();
    commands.Bind(PinoEvent::CALLING_NO_CARD).To<SendCallCommand>();

    commands.Bind(PINO_ANNOUNCEMENT).To<ReceiveAnounceCommand>();
    commands.Bind(PinoEvent::ANOUNCE_SELECTED).To<SelectAnounceCommand>();
    // A request from the settings rather than an event of the round: it can come in any phase, not
    // just while the announcement is chosen.
    commands.Bind(SettingsEvent::CHANGE_SORT).To<SortHandCommand>();
    commands.Bind(PinoEvent::ANOUNCE_SEND).To<SendAnounceCommand>();

    commands.Bind(PINO_TRADING).To<ReceiveTradingCommand>();
    commands.Bind(PINO_GIVE_UP).To<CheckGiveUpCommand>();
    commands.Bind(PinoEvent::GIVE_UP_ANSWERED).To<AnswerGiveUpCommand>();
    commands.Bind(PinoEvent::TRADING_SEND).To<SendTradingCardsCommand>();

    // Nothing is filtered here: the command starts at each change of phase, not only when melding
    // begins. The event carries the GamePhase.
    commands.Bind(PinoEvent::PHASE_CHANGED).To<InitMeldingCommand>();
    commands.Bind(PinoEvent::MELDING_NEXT).To<CheckShowMeldingCommand>();
    commands.Bind(PinoEvent::MELDING_SELECTED).To<SelectMeldingCommand>();
    commands.Bind(PinoEvent::MELDING_UNSELECTED).To<UnselectMeldingCommand>();
    commands.Bind(PinoEvent::MELDING_SELECTED_BEST).To<SelectBestMeldingCommand>();
    commands.Bind(PinoEvent::MELDING_SEND).To<SendMeldingCommand>();
    commands.Bind(PinoEvent::MELDING_SEND_SEEN).To<SendMeldSeenCommand>();
    commands.Bind(PINO_MELD).To<ShowMeldingCommand>();
    commands.Bind(PINO_MELD_SEEN).To<ReceivedMeldSeenCommand>();

    // A tap and a played card are separate: the tap is the player's own input, PLAY_CARD the
    // server's message.
    commands.Bind(CardEvent::TAPPED).To<TappedCardCommand>();
    commands.Bind(PLAY_CARD).To<PlayCardCommand>();
    commands.Bind(GameEvent::SHOW_LAST_TRICK).To<ShowLastTrickCommand>();
    commands.Bind(CHECK_LAST_TRICK).To<ReceivedCheckLastTrickCommand>();
}

} // namespace pino
