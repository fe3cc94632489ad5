/*
 * Lets a command check that its link has a parameter before using it; a missing one is logged
 * together with the whole link.
 */
#include "connection/backend/DeeplinkCommand.h"

#include <nlohmann/json.hpp>

namespace pino {

bool DeeplinkCommand::Needs(const char* parameter) {
    if (Link().Has(parameter)) return true;
    backend->Log("Deeplink_Format_Error",
                 {{"deeplink", Link().originalLink},
                  {"error", std::string("parameter ") + parameter + " not defined in deeplink"}},
                 BackendLogType::ERROR);
    return false;
}

} // namespace pino
