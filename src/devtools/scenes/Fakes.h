#pragma once
#include <functional>
#include <map>
#include <stdexcept>
#include <string>

#include "base/Json.h"
#include "connection/backend/IBackend.h"
#include "connection/preferences/CookieService.h"
#include "connection/server/IServer.h"
#include "integrations/analytics/IAnalyticsService.h"
#include "protocol/GameMessages.h"
#include "wiring/EventDispatcher.h"
#include "wiring/Inject.h"

namespace pino::devtools {

// What no scene has needed yet. Whoever asks for it fails, and the log names him.
[[noreturn]] inline void NotImplemented(const char* what) { throw std::logic_error(std::string(what) + " is not implemented"); }

// The game server of a scene: what is sent ends here, unless the scene answers it, at once. Whoever says something to all
// hears an answer.
class FakeServer : public IServer, public Injectable {
public:
    static constexpr const char* testUser = "verylongNametestUser";
    std::map<ServerCommandTypes, std::function<void(const TypedArray&)>> answers;

    void Send(ServerCommandTypes command) override { Send(command, TypedArray()); }
    void Send(ServerCommandTypes command, TypedArray arguments) override {
        if (const auto found = answers.find(command); found != answers.end()) found->second(arguments);
    }
    void Send(ServerCommandTypes, Record) override { NotImplemented("Sending records"); }
    void Send(const GameRequest& request) override {
        if (!std::holds_alternative<PublicMessageRequest>(request)) return;
        dispatcher->Dispatch(SocketEvent::PUBLIC_MESSAGE, SocketEventData{.user = {.name = testUser}, .message = " test message"});
    }
    bool IsConnected() const override { return true; }
    void SetServerConfigs(std::vector<ServerConfig>) override { NotImplemented("Another server"); }
    void Connect() override {}
    void Disconnect() override {}
    void KillConnection() override {}
    void Retain(bool) override {}
    bool IsRetained() const override { return false; }
    void BufferReset() override { NotImplemented("A buffer"); }
    void ResetMessageCounter() override {}
    std::string MyName() const override { return testUser; }
    std::string RoomName() const override { return {}; }
    int UserCount() const override { NotImplemented("The number of users"); }
    int TableCount() const override { NotImplemented("The number of tables"); }

private:
    Inject<EventDispatcher> dispatcher{this};
};

// The backend of a scene: everything succeeds at once. What the scene doesn't answer gets a word that says nothing.
class FakeBackend : public IBackend {
public:
    std::map<std::string, std::function<Json()>> answers; // by action

    void Send(const BackendRequest& request, std::optional<BackendAnswer> onComplete, std::optional<BackendFailure>,
              BackendErrors) override {
        if (!onComplete) return;
        const auto found = answers.find(request.action.name);
        (*onComplete)(found == answers.end() ? nothing : found->second());
    }
    void SendChangeName(const std::string&, BackendAnswer onComplete, BackendFailure) override { onComplete(nothing); }
    void SendChangeAvatar(const std::string&, std::string, BackendAnswer onComplete, BackendFailure) override { onComplete(nothing); }
    void SendChangeClanAvatar(std::string, BackendAnswer, BackendFailure) override { NotImplemented("A clan's picture"); }
    void SendAvatarAndSettings(const std::string&, const std::string&, const std::string&, BackendAnswer, BackendFailure) override {
        NotImplemented("A player's picture and frame");
    }
    void Log(const std::string&, BackendLogType) override { NotImplemented("The operators' log"); }
    void Log(const std::string&, const Json&, BackendLogType) override { NotImplemented("The operators' log"); }
    const std::string& Gateway() const override { return gateway; }

private:
    const Json nothing = "FakeBackend: onComplete";
    const std::string gateway;
};

// Counts nothing, in no build. Whether the player allows it is remembered all the same.
class DummyAnalyticsService : public NoAnalytics, public Injectable {
public:
    bool IsActive() const override { return cookies->GetBool(CookieType::TRACKING); }
    void SetActive(bool isActive) override { cookies->SetBool(CookieType::TRACKING, isActive); }

private:
    Inject<CookieService> cookies{this};
};

} // namespace pino::devtools
