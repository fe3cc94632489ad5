/*
 * Describes the two statistics requests: each has its values, the backend action it is for, and
 * Fields, which hands every parameter with its name to the visitor.
 */
#pragma once
#include "connection/backend/BackendRequest.h"

namespace pino {

struct StatisticParameters {
    static constexpr BackendAction action{.name = "stats/get_user_page", .kind = BackendAction::OPENING};
    // Pages count from 0, so the defaults ask for the first 100 rounds.
    int page = 0, itemsPerPage = 100;
    std::string uid = {};
    void Fields(auto&& field) const {
        field("page", page), field("itemsPerPage", itemsPerPage), field("uid", uid);
    }
};

struct TableStatisticParameters {
    static constexpr BackendAction action{.name = "stats/get_table", .kind = BackendAction::LIST};
    int tableId = 0;
    void Fields(auto&& field) const { field("tableId", tableId); }
};

} // namespace pino
