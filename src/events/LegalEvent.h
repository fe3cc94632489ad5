#pragma once

namespace pino {

// The player asks for a page of the service's rules and rights, or about his data. For all contexts.
enum class LegalEvent {
    EULA,
    PRIVACY,
    IMPRINT,
    TRACKING_SETTING,
    LOAD_DATA,
    LOAD_DATA_SEND, // std::string: the mail address
    CLEAR_DATA,
    PRIVACY_SETTINGS,
    UMP_ADS_CONSENT,
    LOAD_DATA_ACCEPTED // the copy is on its way
};

} // namespace pino
