#pragma once
#include <chrono>
#include <functional>
#include <optional>
#include <string>
#include <utility>
#include <vector>

namespace pino {

// The outside service that counts what players do. Its answers may come late, never, or on another thread.
class IAnalyticsSdk {
public:
    virtual ~IAnalyticsSdk() = default;
    virtual void Start(std::function<void(bool isAvailable)> onStarted) = 0;
    virtual void SetCollecting(bool isCollecting) = 0;
    virtual void SetUserProperty(const std::string& name, const std::string& value) = 0;
    virtual void Log(const std::string& event, const std::vector<std::pair<std::string, std::string>>& parameters) = 0;
    // Switches that operators set from afar, to try something with a part of the players.
    virtual std::vector<std::pair<std::string, bool>> RemoteValues() const = 0;
    struct FetchFailure {
        enum Reason { INVALID, THROTTLED, ERROR } reason;
        std::chrono::system_clock::time_point lastSuccess;
    };
    // Why they could not be fetched last time; none when they could.
    virtual std::optional<FetchFailure> LastFetchFailure() const { return {}; }
    // Where the player decides what the outside service keeps of him. False when there is no such page.
    virtual bool RequestPrivacyPage(std::function<void(const std::string& address)> onAddress) { return (void)onAddress, false; }
    // Under which this device gets messages while the game does not run. May be called again with a new one.
    virtual void RequestMessagingToken(std::function<void(const std::string& token)> onToken) = 0;
    // A new one, by which the outside service knows this installation. A secret.
    virtual void RequestInstallationToken(std::function<void(const std::string& token)> onToken) { (void)onToken; }
};

// For builds that count nothing.
class NoAnalyticsSdk : public IAnalyticsSdk {
public:
    void Start(std::function<void(bool)> onStarted) override { onStarted(false); }
    void SetCollecting(bool) override {}
    void SetUserProperty(const std::string&, const std::string&) override {}
    void Log(const std::string&, const std::vector<std::pair<std::string, std::string>>&) override {}
    std::vector<std::pair<std::string, bool>> RemoteValues() const override { return {}; }
    void RequestMessagingToken(std::function<void(const std::string&)>) override {}
};

} // namespace pino
