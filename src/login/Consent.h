#pragma once
#include "wiring/Command.h"

namespace pino {

class IAdService;
class IAnalyticsService;
class World;

// Part of each login: asks for the consent that advertisements need, where one is required.
class CheckConsentFlowCommand : public Command {
public:
    static constexpr double longestWait = 10; // for the framework's answer; then the next login asks
    static constexpr double longestAnswer = 60; // whoever still reads then finds the lobby below the form
    void Execute() override;

private:
    Routine Ask();
    void End() { isAnswered = true; }

    Inject<IAdService> ads{this};
    Inject<IAnalyticsService> analytics{this};
    Inject<World> world{this};
    bool isExplained = false, isAnswered = false;
};

} // namespace pino
