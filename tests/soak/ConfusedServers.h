#pragma once
#include "base/Random.h"
#include "support/ClientDriver.h"

namespace pino {

// A practice service that now and then sends nonsense: in some message or answer one value is missing, empty, enormous
// or of another kind.
class ConfusedServers {
public:
    explicit ConfusedServers(std::uint64_t seed) : random(seed) {}
    OtherServers Connect();

    double share = 0; // of what is sent

private:
    class Service;
    class Connection;

    bool IsNext() { return random.Unit() < share; }
    std::string Confuse(const std::string& message); // of the game server
    std::string ConfuseJson(const std::string& answer);

    Random random;
};

} // namespace pino
