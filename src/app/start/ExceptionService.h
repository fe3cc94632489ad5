#pragma once
#include "base/Log.h"
#include "base/Ref.h"
#include "wiring/Inject.h"

namespace pino {

class IBackend;
class World;

// Reports every error in the log to the operators, each text once a run.
class ExceptionService : public Injectable, public Tracked {
public:
    ~ExceptionService() override;
    void Start();

private:
    static constexpr std::size_t mostReports = 100; // a client that goes wrong all the time has said enough by then

    void Report(LogLevel level, const std::string& text, const std::string& trace);

    Inject<IBackend> backend{this};
    Inject<World> world{this};
    std::vector<std::string> reported;
    bool isStarted = false;
};

} // namespace pino
