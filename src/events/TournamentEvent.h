#pragma once

namespace pino {

// Tournaments: the lists in the lobby and the waiting room. The payload stands beside each.
enum class TournamentEvent {
    DATA_UPDATE,
    DATA_REMOVED,
    RECEIVED_UPCOMING,
    RECEIVED_FINISHED,
    REQUEST_FINISHED,
    REQUEST_UPCOMING,
    ENROLL,  // TournamentDetailData
    ENTER,   // int: the tournament's id
    CANCEL,  // TournamentDetailData
    RESULTS, // TournamentDetailData
    SCHEDULE,
    RULES,
    GAME_RULES, // std::vector<int>: rules
    REQUEST_LOBBY_SYNC,
    RECEIVE_LOBBY_SYNC,
    LEAVE_LOBBY,
    UPCOMING, // TournamentDataPtr: it starts soon
    PLAYERS_CHANGED,
    UPDATE_LOBBY_STATE
};

} // namespace pino
