/*
 * Declares the HTTP client of the backend and the state it keeps between requests. Three stores
 * work together for what changes something: one finds requests under way by their text, one holds
 * the covers on the screen, and one remembers what was never answered. OnInjected adds the
 * listener that empties the first two at a restart.
 */
#pragma once
#include <set>

#include "base/Json.h"
#include "connection/backend/IBackend.h"
#include "net/Http.h"
#include "wiring/Inject.h"

namespace pino {

class AppConfig;
class EventDispatcher;
class NewsService;
class World;
struct ClientSetup;
struct LoginData;

// The backend over the HTTP client that the application has bound.
class HttpBackend : public IBackend, public Injectable, public Tracked {
public:
    void OnInjected() override;
    // Both callbacks may be left out. After a restart neither is called for a covered request that
    // was still open.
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
    // Complete only in the source file; the shared pointers below need no more than the names.
    struct Verdict;
    struct Wait;
    struct Callbacks {
        std::optional<BackendAnswer> onComplete;
        std::optional<BackendFailure> onError;
        // The defaults are meant for uploads, which fill in the two callbacks only; Send sets all
        // four.
        BackendErrors errors = BackendErrors::SHOWN;
        BackendAction::Kind kind = BackendAction::CHANGE;
    };
    struct Asked {
        // Empty only until the first request has been started, by which Change tells the first
        // asker from later ones.
        std::shared_ptr<Wait> wait;
        std::vector<Callbacks> receivers; // whoever asks for the same again, too
    };
    void Change(const std::string& json, BackendErrorType doneBefore, Callbacks callbacks);
    void Cover(const std::shared_ptr<Wait>& wait);
    void GiveUpOpening(const std::string& json);
    void GiveUpChanges();
    bool IsLoggedIn() const;
    HttpRequest Post(const std::string& json) const;
    std::shared_ptr<HttpTransfer> Start(HttpRequest request, double longest, std::function<void(const HttpResponse&)> onDone);
    std::shared_ptr<Wait> StartChange(HttpRequest request, std::function<void(const HttpResponse&)> onDone);
    static Verdict Judge(const HttpResponse& response);
    Verdict JudgeChange(const HttpResponse& response, const std::string& change, BackendErrorType doneBefore);
    void Evaluate(const Verdict& verdict, const std::string& reason, const Callbacks& callbacks);
    void Upload(HttpRequest request, BackendErrorType doneBefore, BackendAnswer onComplete, BackendFailure onError);
    void Fail(const Callbacks& callbacks, int code, const std::string& reason);
    std::string UserImageAddress(const std::string& userName) const;

    Inject<AppConfig> config{this};
    Inject<ClientSetup> setup{this};
    Inject<EventDispatcher> dispatcher{this};
    Inject<IHttpClient> http{this};
    Inject<LoginData> loginData{this};
    // May be missing: it is tested before use, or used behind a flag that is only true if it was
    // there.
    Inject<NewsService> news{this};
    Inject<World> world{this};

    // The key is the whole JSON text, proof included. Uploads do not appear here.
    std::map<std::string, Asked> changes; // what has no answer yet
    // GiveUpChanges needs this list to reach the uploads, which have no entry in changes.
    std::vector<std::shared_ptr<Wait>> waits; // for these, and for uploads
    // Holds the JSON text of a request or the SHA-256 of an upload, and only for actions that name
    // a doneBefore code. The next real answer to the same key removes it.
    std::set<std::string> unanswered; // changes of which nobody knows whether they were made
};

} // namespace pino
