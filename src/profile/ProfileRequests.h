/*
 * Describes three background requests as data, each with its BackendAction and a Fields method
 * that hands names and values to a visitor.
 */
#pragma once
#include "connection/backend/BackendRequest.h"

namespace pino {

struct AvatarSettingsParameters {
    static constexpr BackendAction action{.name = "user/image_settings_get", .kind = BackendAction::BACKGROUND};
    void Fields(auto&&) const {}
};

struct SettingsUpdateParameters {
    static constexpr BackendAction action{.name = "user/settings_update", .kind = BackendAction::BACKGROUND};
    // Unset, this is an empty JSON object, so the text is valid JSON in any case.
    JsonText setting_data = {"{}"};
    void Fields(auto&& field) const { field("setting_data", setting_data); }
};

struct GetBuddiesParameters {
    static constexpr BackendAction action{.name = "buddy/get", .kind = BackendAction::BACKGROUND};
    std::string list = {};
    bool validateFriends = false;
    // The flag is handed over even when it is false.
    void Fields(auto&& field) const { field("list", list), field("validateFriends", validateFriends); }
};

} // namespace pino
