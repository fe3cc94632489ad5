#pragma once
#include <nlohmann/json_fwd.hpp>
#include <optional>
#include <string>

#include "base/Callback.h"
#include "connection/backend/BackendRequest.h"

namespace pino {

using Json = nlohmann::json;

// The answer, or an error code of the backend (BackendErrorType); -1 when no usable answer came.
using BackendAnswer = Callback<const Json&>;
using BackendFailure = Callback<int>;

enum class BackendLogType { CRITICAL, ERROR, WARNING, INFO };

// Errors are told to the player by one popup; for requests that he knows nothing of they can be quiet.
enum class BackendErrors {
    SHOWN,
    SHOWN_UNLESS_REFUSED,    // that the service knows no such login is for the sender to settle
    SHOWN_UNLESS_UNANSWERED, // that no answer came is: always for lists and in the background, see BackendAction
    QUIET
};

// The web side of the service. Exactly one of the two callbacks runs for each request, at the latest after 30
// seconds. Commands that do nothing else derive from BackendRequestCommand.
class IBackend {
public:
    virtual ~IBackend() = default;
    virtual void Send(const BackendRequest& request, std::optional<BackendAnswer> onComplete = {},
                      std::optional<BackendFailure> onError = {},
                      BackendErrors errors = BackendErrors::SHOWN) = 0;
    // Pictures are PNG files.
    virtual void SendChangeName(const std::string& userName, BackendAnswer onComplete,
                                BackendFailure onError) = 0;
    virtual void SendChangeAvatar(const std::string& userName, std::string png, BackendAnswer onComplete,
                                  BackendFailure onError) = 0;
    virtual void SendChangeClanAvatar(std::string png, BackendAnswer onComplete, BackendFailure onError) = 0;
    // Without a picture only shape and frame change.
    virtual void SendAvatarAndSettings(const std::string& png, const std::string& shape,
                                       const std::string& frame, BackendAnswer onComplete,
                                       BackendFailure onError) = 0;

    // Reports to the operators. Never say here what is secret.
    virtual void Log(const std::string& message, BackendLogType type) = 0;
    virtual void Log(const std::string& eventName, const Json& properties, BackendLogType type) = 0;

    virtual const std::string& Gateway() const = 0; // the base address, which ends in "/"
};

} // namespace pino
