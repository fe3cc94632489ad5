#pragma once
#include "base/Json.h"
#include "connection/backend/IBackend.h"
#include "net/Http.h"
#include "wiring/Inject.h"

namespace pino {

class AppConfig;
class EventDispatcher;
class World;
struct ClientSetup;
struct LoginData;

// The backend over the HTTP client that the application has bound.
class HttpBackend : public IBackend, public Injectable, public Tracked {
public:
    void Send(const BackendRequest& request, std::optional<BackendAnswer> onComplete,
              std::optional<BackendFailure> onError, BackendErrors errors) override;
    void SendChangeName(const std::string& userName, BackendAnswer onComplete,
                        BackendFailure onError) override;
    void SendChangeAvatar(const std::string& userName, std::string png, BackendAnswer onComplete,
                          BackendFailure onError) override;
    void SendChangeClanAvatar(std::string png, BackendAnswer onComplete, BackendFailure onError) override;
    void SendAvatarAndSettings(const std::string& png, const std::string& shape, const std::string& frame,
                               BackendAnswer onComplete, BackendFailure onError) override;
    void Log(const std::string& message, BackendLogType type) override;
    void Log(const std::string& eventName, const Json& properties, BackendLogType type) override;
    const std::string& Gateway() const override;

private:
    struct Callbacks {
        std::optional<BackendAnswer> onComplete;
        std::optional<BackendFailure> onError;
        BackendErrors errors = BackendErrors::SHOWN;
    };
    void Start(HttpRequest request, double longest, std::function<void(const HttpResponse&)> onDone);
    void Evaluate(const HttpResponse& response, const Callbacks& callbacks);
    void Upload(HttpRequest request, BackendAnswer onComplete, BackendFailure onError);
    void Fail(const Callbacks& callbacks, int code, const std::string& reason);
    std::string UserImageAddress(const std::string& userName) const;

    Inject<AppConfig> config{this};
    Inject<ClientSetup> setup{this};
    Inject<EventDispatcher> dispatcher{this};
    Inject<IHttpClient> http{this};
    Inject<LoginData> loginData{this};
    Inject<World> world{this};
};

} // namespace pino
