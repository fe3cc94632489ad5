#pragma once
#include <map>

#include "game/rules/Melds.h"
#include "game/table/CardPlayer.h"

namespace pino {

// What the player has to see or to decide now. Who makes the view binds a command here that creates it and fills it
// from the payload:
//
//     commandBinder.Bind(ShowEvent::BID).To<ShowBidCommand>();
//
// The view answers by the events behind the arrow. They may come late or twice.
enum class ShowEvent {
    TABLE_INTERFACE, // the client has a seat: all but the cards
    TABLE,           // the cards of a new round; the last round's view goes by itself
    YOUR_TURN,       // a hint
    BID,             // BidData -> PinoEvent::BIDDING_REQUEST_CALL, BIDDING_REQUEST_PASS
    LAY_AWAY,        // -> CardEvent::TAPPED for each card, then DABB_SEND_RETURN
    CALL,            // -> CALLING_REQUEST_CARD, CALLING_NO_CARD
    GIVE_BACK,       // a hint: a card for the called one -> CardEvent::TAPPED
    ANNOUNCE,        // -> ANOUNCE_SELECTED, ANOUNCE_SEND
    TRADE,           // -> CardEvent::TAPPED for each card, then TRADING_SEND
    TRADE_OF_OTHERS, // bool: by opponents
    CHOOSE_MELDS,    // Melding::FindMatches -> MELDING_SELECTED, MELDING_UNSELECTED, MELDING_SELECTED_BEST, MELDING_SEND
    MELDS,           // ShownMelds -> MELDING_SEND_SEEN; not by the player whose melds they are
    GIVE_UP,         // now that the melds are known? -> GIVE_UP_ANSWERED
    LAST_TRICK,      // Playing::LastTrick
    ROUND_RESULT,    // GameModel::roundEndData -> ROUND_RESULT_REMOVED
    SCORE,           // between two rounds
    REPLAY_VOTE,     // RestartTableModel -> GameEvent::RESTART_VOTED, LEAVE
    COMEBACK,        // int, the seconds until then -> GameEvent::RECONNECT
    GAME_RESULT,     // GameResult -> GameEvent::BACK_TO_LOBBY, BACK_TO_GAME
};

struct ShownMelds {
    CardPlayerPtr player;
    std::vector<MeldingType> melds;
    Cards cards; // that make them up, sorted
    int points = 0;
};

struct GameResult {
    CardPlayers players = {}; // in the server's order, with their places in `rank`; they may have left since
    int place = 0;       // of the user
    std::map<int, int> chips = {}; // won or lost, by seat: whoever has left it has no name any more
    bool isCanceled = false;
};

} // namespace pino
