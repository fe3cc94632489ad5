#pragma once

namespace pino {

// What was played. The payload stands beside each.
enum class StatisticEvent {
    STATISTIC_REQUESTED,       // StatisticRequest: a page of the open statistics
    STATISTIC_RECEIVED,        // StatisticData
    STATISTIC_NO_DATA,
    TABLE_STATISTIC_REQUESTED, // int: the table
    TABLE_STATISTIC_RECEIVED,
    REPLAY_REQUESTED,          // int: the round
    STATISTICS,                // std::shared_ptr<PlayerInfo>: whose statistics open
    SHARE_REPLAY               // std::string: the address of the picture
};

} // namespace pino
