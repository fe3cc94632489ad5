#include "app/start/ExceptionService.h"

#include "connection/backend/IBackend.h"
#include "runtime/World.h"

#if __has_include(<execinfo.h>)
#include <execinfo.h>
#endif

namespace pino {

namespace {

// Where this was called from, as places in the program that its symbols translate: "+0x1f2a +0x8c01".
std::string Trace() {
    std::string trace;
#if __has_include(<execinfo.h>)
    void* calls[24];
    const int count = backtrace(calls, int(std::size(calls)));
    char** const lines = backtrace_symbols(calls, count);
    for (int i = 2; lines && i < count; ++i) { // behind this and the log
        // "/home/anna/pinochle(+0x1f2a) [0x55d0c8]": the folder is nobody's business.
        const std::string_view line = lines[i];
        const std::size_t start = std::min(line.find('('), line.size()), end = std::min(line.find(')'), line.size());
        if (end <= start + 1) continue;
        if (!trace.empty()) trace += ' ';
        trace += line.substr(start + 1, end - start - 1);
    }
    std::free(lines);
#endif
    return trace;
}

} // namespace

ExceptionService::~ExceptionService() {
    if (isStarted) log::SetListener({}, this);
}

void ExceptionService::Start() {
    isStarted = true;
    log::SetListener([self = Ref(this), &queue = world->Queue()](LogLevel level, std::string_view text) {
        if (level < LogLevel::ERROR) return;
        queue.Post([self, level, line = std::string(text), trace = Trace()] {
            if (self) self->Report(level, line, trace);
        });
    }, this);
}

void ExceptionService::Report(LogLevel level, const std::string& text, const std::string& trace) {
    if (reported.size() >= mostReports || std::find(reported.begin(), reported.end(), text) != reported.end()) return;
    reported.push_back(text);
    const bool isException = level == LogLevel::EXCEPTION;
    backend->Log(fmt::format("[{}] ExceptionService: condition: {}, stackTrack: {}", isException ? "Exception" : "Error", text,
                             trace),
                 isException ? BackendLogType::CRITICAL : BackendLogType::ERROR);
}

} // namespace pino
