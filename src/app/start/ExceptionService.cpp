/*
 * Passes errors from the log on to the backend, by way of the world's queue, so that a log call
 * itself sends nothing.
 */
#include "app/start/ExceptionService.h"

#include "base/Machine.h"
#include "connection/backend/IBackend.h"
#include "runtime/World.h"

namespace pino {

ExceptionService::~ExceptionService() {
    if (isStarted) log::SetListener({}, this);
}

void ExceptionService::Start() {
    isStarted = true;
    // The text is copied and the trace taken now, as neither can be had once the queue runs. By
    // then the service may be gone, hence the Ref.
    log::SetListener([self = Ref(this), &queue = world->Queue()](LogLevel level, std::string_view text) {
        if (level < LogLevel::ERROR) return;
        queue.Post([self, level, line = std::string(text), trace = CallTrace()] {
            if (self) self->Report(level, line, trace);
        });
    }, this);
}

void ExceptionService::Report(LogLevel level, const std::string& text, const std::string& trace) {
    // The text alone counts, not level or trace; after 100 different texts the 101st is dropped.
    if (reported.size() >= mostReports || std::find(reported.begin(), reported.end(), text) != reported.end()) return;
    reported.push_back(text);
    const bool isException = level == LogLevel::EXCEPTION;
    backend->Log(fmt::format("[{}] ExceptionService: condition: {}, stackTrack: {}", isException ? "Exception" : "Error", text,
                             trace),
                 isException ? BackendLogType::CRITICAL : BackendLogType::ERROR);
}

} // namespace pino
