#pragma once

namespace pino {

// For all contexts.
enum class BackendResponseEvent {
    ERROR,   // int: a BackendErrorType; std::string: why no answer came; or none
    COMPLETE // none
};

} // namespace pino
