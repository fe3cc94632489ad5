#pragma once

namespace pino {

// The running table. The payload stands beside each.
enum class GameEvent {
    SETUP,
    PRE_SETUP,
    ACTIVE_PLAYER, // CardPlayerPtr
    SETTINGS,
    PAUSE,
    CONTINUE,
    INFO,
    LEAVE,
    HELP, // HelpSection, or none
    HELP_RULE,
    START,
    CLOSE,
    SHARE_GAME_RESULT, // CardPlayers
    SHARE_ROUND_RESULT,
    RESTART_VOTED,
    RESTART_VOTES_CHANGED,
    RECONNECT,
    PLAYER_CHANGED, // CardPlayerPtr
    BACK_TO_LOBBY,
    BACK_TO_GAME,
    INTERFACE,
    OTHER_GAME,
    MORE_GAMES_REQUESTED,
    MORE_GAMES_RECEIVED,
    HELP_SPECIAL_RULE, // int: the rule
    RULE_SELECTED,
    RULE_DESELECTED,
    RULE_SELECTED_ILLEGAL,
    RULE_ADJUSTED,
    PLAYER_NUM_CHANGED,
    SHOW_LAST_TRICK,
    COUNTDOWN, // TableCountdown
    LEAVE_POSSIBLE
};

// Seconds left for a missing player, or for the match of a tournament; 0 ends it.
struct TableCountdown {
    double seconds = 0;
    bool isMatchEnd = false;
};

// The course of a round.
enum class PinoEvent {
    PHASE_CHANGED, // GamePhase
    ACTIVE_PLAYER,
    ROUND_RESULT_REMOVED,
    TRICK_WINNER,
    BIDDING_PASS, // BidData
    BIDDING_CALL, // BidData
    BIDDING_REQUEST_PASS,
    BIDDING_REQUEST_CALL, // int: the bid
    BIDDING_OVER,         // BidData
    DABB_RECEIVE,
    DABB_VALID,
    DABB_SELECTION,
    DABB_SEND_RETURN,
    ANOUNCE_SEND,     // PinoGameType
    ANOUNCE_SELECTED, // PinoGameType
    ANOUNCE_RECEIVE,
    MELDING_SELECTED, // MeldingType
    MELDING_SELECTED_BEST,
    MELDING_UNSELECTED, // MeldingType
    MELDINGS_CHANGED,   // std::vector<MeldingType>
    MELDING_SEND,
    MELDING_SEND_SEEN,
    MELDING_NEXT,
    CALLING_NO_CARD,
    CALLING_REQUEST_CARD, // CardFace
    CALLING_SELECTION,
    TRADING_SELECTION,
    TRADING_SEND,
    GIVE_UP_ANSWERED, // bool
    TEAMSCORE_CHANGED,
    GAME_END_CONTINUE,
    GAME_END_CLOSE,
    ASSIGNED_HAND_TYPES,
    CALLING_EARLY_CLICK
};

// Hints over the table: IGameHint*
enum class HintEvent { SHOW, HIDE, DESTROY };

// The piles of the table and their ids. HAND_0 is the own hand; the others follow in the local order.
enum class PinoStack {
    DEALER,
    DISCARD, // the trick
    DRAG,
    HAND_0,
    HAND_1,
    HAND_2,
    HAND_3,
    WON_0,
    WON_1,
    WON_2,
    WON_3,
    PREWON_0, // a trick on its way to the won pile
    PREWON_1,
    PREWON_2,
    PREWON_3,
    DABB,
    INVISIBLE // chosen in a dialog
};

} // namespace pino
