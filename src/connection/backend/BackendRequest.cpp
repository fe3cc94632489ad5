/*
 * Writes a request as JSON text: the action and the proof first, then the fields. The library
 * sorts the names, so equal requests give equal texts, which HttpBackend uses as keys.
 */
#include "connection/backend/BackendRequest.h"

#include <nlohmann/json.hpp>

namespace pino {

namespace {

using Json = nlohmann::json;

Json ToValue(const BackendRequest::Value& value) {
    return std::visit(
        [](const auto& held) -> Json {
            // Parsed, so that it is nested as a value and not quoted as a string. Malformed text
            // throws here.
            if constexpr (std::is_same_v<std::remove_cvref_t<decltype(held)>, JsonText>)
                return Json::parse(held.text);
            else
                return held;
        },
        value);
}

} // namespace

std::string BackendRequest::ToJson(const char* proofName, const Value& proof) const {
    Json json = {{"action", action.name}, {proofName, ToValue(proof)}};
    for (const auto& [name, value] : fields) json[name] = ToValue(value);
    // Texts of players may hold anything: what is no UTF-8 is replaced.
    return json.dump(-1, ' ', false, Json::error_handler_t::replace);
}

} // namespace pino
