#pragma once
#include "connection/backend/BackendRequest.h"

namespace pino {

struct AvatarSettingsParameters {
    static constexpr BackendAction action{"user/image_settings_get"};
    void Fields(auto&&) const {}
};

struct SettingsUpdateParameters {
    static constexpr BackendAction action{"user/settings_update"};
    JsonText setting_data = {"{}"};
    void Fields(auto&& field) const { field("setting_data", setting_data); }
};

struct StatisticParameters {
    static constexpr BackendAction action{"stats/get_user_page"};
    int page = 0, itemsPerPage = 100;
    std::string uid = {};
    void Fields(auto&& field) const {
        field("page", page), field("itemsPerPage", itemsPerPage), field("uid", uid);
    }
};

struct TableStatisticParameters {
    static constexpr BackendAction action{"stats/get_table"};
    int tableId = 0;
    void Fields(auto&& field) const { field("tableId", tableId); }
};

struct GetBuddiesParameters {
    static constexpr BackendAction action{"buddy/get"};
    std::string list = {};
    bool validateFriends = false;
    void Fields(auto&& field) const { field("list", list), field("validateFriends", validateFriends); }
};

} // namespace pino
