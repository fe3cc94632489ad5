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

struct GetBuddiesParameters {
    static constexpr BackendAction action{"buddy/get"};
    std::string list = {};
    bool validateFriends = false;
    void Fields(auto&& field) const { field("list", list), field("validateFriends", validateFriends); }
};

} // namespace pino
