/*
 * Sends requests to the backend over HTTP, judges the responses and passes them to callbacks or on
 * as error events. Questions go straight to Start. Changes, openings and uploads take the way
 * through StartChange, which covers the screen; of these, equal changes and openings share one
 * request while it is under way. Each response that is still wanted becomes a Verdict, which
 * Evaluate hands to the success callback or to Fail. A restart gives up every open wait, so that
 * no late answer reaches the next player.
 */
#include "connection/backend/HttpBackend.h"

#include <nlohmann/json.hpp>

#include "base/Crypto.h"
#include "base/Encoding.h"
#include "base/Json.h"
#include "base/Log.h"
#include "connection/backend/BackendErrorType.h"
#include "connection/backend/BackendResponseEvent.h"
#include "connection/backend/TrackingRequests.h"
#include "connection/user/LoginData.h"
#include "core/config/AppConfig.h"
#include "core/config/AppVersions.h"
#include "core/config/ClientSetup.h"
#include "core/popups/LoadingPopup.h"
#include "core/popups/NewsService.h"
#include "events/AppEvent.h"
#include "runtime/World.h"
#include "wiring/EventDispatcher.h"

namespace pino {

// Covers the screen until the answer is there, or the player gives it up.
struct HttpBackend::Wait : AnswerProgress {
    // Weak, because the callback of the transfer holds this wait: a strong pointer back could keep
    // both alive for good.
    std::weak_ptr<HttpTransfer> transfer;
    void GiveUp() {
        // Set before the abort, so that a response which still arrives finds the wait done and is
        // dropped in StartChange.
        isDone = true;
        if (const auto underWay = transfer.lock()) underWay->Abort();
    }
};

// What the answer says of itself: no code is success, -1 no answer of the backend.
struct HttpBackend::Verdict {
    Json answer;
    int code = 0;
};

namespace {

constexpr double longestRequest = 30, longestUpload = 120; // seconds

// Pictures take their time on slow lines.
double LongestFor(const HttpRequest& request) {
    // File and form values count together, as they are sent. A picture of 15000 bytes in Base64
    // counts 20000, which is over 16384, and gets 120 seconds; a short text gets 30.
    constexpr std::size_t largestText = 16 << 10;
    std::size_t size = request.file ? request.file->data.size() : 0;
    for (const auto& [name, value] : request.form) size += value.size();
    return size > largestText ? longestUpload : longestRequest;
}

// A REPORT is quiet whatever the caller wants. For LIST and BACKGROUND only the default SHOWN is
// weakened, to leave out missing answers; a caller's other choice stands.
BackendErrors ErrorsOf(const BackendAction& action, BackendErrors wanted) {
    if (action.kind == BackendAction::REPORT) return BackendErrors::QUIET;
    const bool isAwaited = action.kind == BackendAction::QUESTION || action.IsCovered();
    return isAwaited || wanted != BackendErrors::SHOWN ? wanted : BackendErrors::SHOWN_UNLESS_UNANSWERED;
}

bool IsShown(int code, BackendErrors errors) {
    switch (errors) {
        case BackendErrors::SHOWN: return true;
        case BackendErrors::SHOWN_UNLESS_REFUSED: return code != int(BackendErrorType::ERROR_LOGIN_FAILED);
        case BackendErrors::SHOWN_UNLESS_UNANSWERED: return code != -1;
        case BackendErrors::QUIET: return false;
    }
    return false;
}

} // namespace

// Goes from the coarse to the fine: first whether anything usable came at all, then the HTTP
// status, then whether the text is JSON, and only then the error that the JSON names.
HttpBackend::Verdict HttpBackend::Judge(const HttpResponse& response) {
    const std::string& text = response.body;
    const std::size_t start = text.find_first_not_of(" \t\r\n");
    // A web page is what broken servers answer.
    if (!response.error.empty() || start == text.npos || text[start] == '<') return {{}, -1};
    Json answer = ParseJson(text);
    // A status of 403 with {"error": 5} is judged by its 5, but a status of 500 with the same text
    // is no answer.
    const bool isRefusal = response.status / 100 == 4 && ReadInt(answer, "error") != 0; // some write it as a status, too
    if (!response.IsOk() && !isRefusal) return {{}, -1};
    if (answer.is_discarded()) {
        // What begins like JSON but can't be parsed is a broken answer, not a plain word.
        if (text[start] == '{' || text[start] == '[' || text.find("No request arguments") != text.npos) return {{}, -1};
        return {text, 0}; // a plain word is success
    }
    const Json& error = Member(answer, "error");
    const std::string code = ToText(error);
    // Both a missing error and a 0 mean success, whether the service writes it as a number or as
    // text.
    if (code.empty() || code == "0") return {std::move(answer), 0};
    const int number = ToInt(error);
    if (number == 1 && ReadInt(answer, "consume") == 1)
        return {{}, int(BackendErrorType::ERROR_PURCHASE_TRANSACTION_ALREADY_USED)};
    // An error that yields no number becomes DEFAULT, because Evaluate would take a 0 for success.
    return {{}, number == 0 ? int(BackendErrorType::DEFAULT) : number};
}

// To a change whose first answer was lost, that it was made before is a success.
HttpBackend::Verdict HttpBackend::JudgeChange(const HttpResponse& response, const std::string& change, BackendErrorType doneBefore) {
    Verdict verdict = Judge(response);
    if (doneBefore == BackendErrorType::NO_ERROR) return verdict;
    // Say a change gets no answer: its key is kept and the player sees an error. He tries again
    // and the service says doneBefore: now the key is found and he gets a success. Without the
    // lost answer before it, the same code stays an error. The erase comes first in the condition,
    // so that any real answer forgets the key, whatever its code.
    if (verdict.code == -1) unanswered.insert(change);
    else if (unanswered.erase(change) && verdict.code == int(doneBefore)) return {Json{{"doneBefore", true}}};
    return verdict;
}

void HttpBackend::OnInjected() { dispatcher->AddListener(AppEvent::RESTARTED, this, &HttpBackend::GiveUpChanges); }

bool HttpBackend::IsLoggedIn() const { return !loginData->session.empty(); }

const std::string& HttpBackend::Gateway() const {
    return setup->webAddress;
}

// --- Requests

void HttpBackend::Send(const BackendRequest& request, std::optional<BackendAnswer> onComplete,
                       std::optional<BackendFailure> onError, BackendErrors errors) {
    const bool isWithSession = request.action.proof == BackendAction::SESSION;
    // The proof is part of the text, and the text is the key of a change: equal requests of
    // different sessions are not taken for one.
    const std::string json = isWithSession ? request.ToJson("session", loginData->session)
                                           : request.ToJson("gameId", std::int64_t(AppConfig::gameId));
    Callbacks callbacks{std::move(onComplete), std::move(onError), ErrorsOf(request.action, errors), request.action.kind};
    // Covered actions leave here. Their time limits are set in StartChange, and the longestSilence
    // of the request is not used for them.
    if (request.action.IsCovered()) return Change(json, request.action.doneBefore, std::move(callbacks));
    HttpRequest question = Post(json);
    question.longestSilence = request.longestSilence.value_or(question.longestSilence);
    Start(std::move(question), longestRequest, [this, callbacks = std::move(callbacks)](const HttpResponse& response) {
        Evaluate(Judge(response), response.error, callbacks);
    });
}

HttpRequest HttpBackend::Post(const std::string& json) const {
    return {.url = Gateway() + "gateway_js.php", .form = {{"json", json}}};
}

void HttpBackend::Change(const std::string& json, BackendErrorType doneBefore, Callbacks callbacks) {
    // Creates an empty entry for the first who asks. An empty wait therefore means that nothing
    // has been sent yet.
    auto& [wait, receivers] = changes[json];
    if (wait) callbacks.errors = BackendErrors::QUIET; // one popup is enough
    receivers.push_back(std::move(callbacks));
    // Whoever asks again gets the same cover and his own callbacks, but no second request: two
    // presses send one, and its answer goes to both.
    if (wait) return Cover(wait);
    const bool isForLobby = receivers.front().kind == BackendAction::OPENING && news && news->IsAskedInLobby();
    // Whether there was a session is noted at the time of sending, since that may have changed
    // when the answer comes.
    wait = StartChange(Post(json), [=, this, isFromLogin = !IsLoggedIn()](const HttpResponse& response) {
        if (isForLobby && !news->IsInLobby()) return GiveUpOpening(json); // it would lie over his cards
        const Verdict verdict = JudgeChange(response, json, doneBefore);
        // Taken out before the callbacks run, so that one of them can ask for the same again and
        // really send it. The extracted node keeps the receivers alive for the loop.
        const auto answered = changes.extract(json);
        // Who registers, waits no longer and logs in as somebody else, such as a guest, stays that one.
        if (isFromLogin && (IsLoggedIn() || IsConnecting(*world))) return;
        for (const Callbacks& each : answered.mapped().receivers) Evaluate(verdict, response.error, each);
    });
    // Only an OPENING ends when its cover is closed. A CHANGE goes on, as it may already have been
    // made.
    if (receivers.front().kind == BackendAction::OPENING) wait->onStopped.AddListener(this, [=, this] { GiveUpOpening(json); });
}

void HttpBackend::Cover(const std::shared_ptr<Wait>& wait) {
    dispatcher->Dispatch<std::shared_ptr<IProgress>>(AppEvent::LOAD_GENERIC, wait);
}

// Whoever has closed the cover, or was called to a table, does something else by now: nothing opens over that.
void HttpBackend::GiveUpOpening(const std::string& json) {
    // Finds nothing if the answer has come or somebody has given it up before; then nothing is
    // left to do.
    const auto unwanted = changes.extract(json);
    if (!unwanted) return;
    unwanted.mapped().wait->GiveUp();
    for (Callbacks& each : unwanted.mapped().receivers) {
        // The receivers still hear of a failure, so that a command waiting for the answer ends,
        // but no popup tells of it.
        each.errors = BackendErrors::QUIET;
        Fail(each, -1, {});
    }
}

// What has become of it does not come over the cards of whoever has sat down at a table since.
std::shared_ptr<HttpBackend::Wait> HttpBackend::StartChange(HttpRequest request, std::function<void(const HttpResponse&)> onDone) {
    const double longest = LongestFor(request);
    // Silence may last as long as the whole request, so a slow answer is not cut off before the
    // total limit.
    request.longestSilence = longest;
    request.needsFreshConnection = true;
    // Noted at the time of asking: what was asked for at a table is handed on at once, even there.
    const bool isFromLobby = news && news->IsAskedInLobby();
    const auto wait = std::make_shared<Wait>();
    wait->transfer = Start(std::move(request), longest, [=, this](const HttpResponse& response) {
        // Given up in the meantime, by a closed cover or a restart: the answer reaches nobody.
        if (wait->isDone) return;
        if (isFromLobby && !news->IsInLobby()) news->Delay([&] { onDone(response); });
        else onDone(response);
        wait->isDone = true; // what follows from the answer covers, too: there is no gap to press through
    });
    // Finished waits are removed only when the next one starts, so the list may hold some that are
    // done.
    std::erase_if(waits, [](const auto& each) { return each->isDone; });
    waits.push_back(wait);
    Cover(wait);
    return wait;
}

// Whoever is back at the login waits for none of them, and hears of none. Their answers must not change the account of the
// next player.
void HttpBackend::GiveUpChanges() {
    // Cleared first, so no receiver hears of the end, unlike in GiveUpOpening. The list of waits
    // is emptied before the loop, which thus runs over its own copy. The keys in unanswered stay.
    changes.clear();
    for (const auto& wait : std::exchange(waits, {})) wait->GiveUp();
}

std::shared_ptr<HttpTransfer> HttpBackend::Start(HttpRequest request, double longest, std::function<void(const HttpResponse&)> onDone) {
    // On the heap, because the callback needs the handle of the timer before the timer exists: the
    // transfer has to be there first.
    const auto watch = std::make_shared<RoutineHandle>();
    const auto transfer =
        http->Send(std::move(request), [self = Ref<HttpBackend>(this), watch, onDone](const HttpResponse& response) {
            // The response may come after this object is gone, so the callback asks the Ref before
            // it touches anything.
            if (!self) return;
            // Otherwise the timer would run on and abort a transfer that is already finished.
            self->world->Routines().Stop(*watch);
            onDone(response);
        });
    *watch = world->Routines().Start([](std::shared_ptr<HttpTransfer> late, double seconds) -> Routine {
        co_await Seconds(seconds);
        late->Abort();
    }(transfer, longest));
    return transfer;
}

void HttpBackend::Evaluate(const Verdict& verdict, const std::string& reason, const Callbacks& callbacks) {
    if (verdict.code) return Fail(callbacks, verdict.code, reason);
    if (callbacks.onComplete)
        Guarded("an answer of the backend", [&] { (*callbacks.onComplete)(verdict.answer); });
    // Comes after the callback, so listeners find what it has done. It is sent even if nobody has
    // asked for the answer.
    dispatcher->Dispatch(BackendResponseEvent::COMPLETE);
}

void HttpBackend::Fail(const Callbacks& callbacks, int code, const std::string& reason) {
    // Leaves before the event too, so no popup appears. A request without a failure callback goes
    // on and can still show its error.
    if (callbacks.onError && callbacks.onError->IsGone()) return; // the player has turned back
    // What he knows nothing of does not come over his cards, nor after a refusal that he has just read. Nor does another list of
    // the same page, which says itself that it is missing.
    const bool isUnknown = callbacks.kind == BackendAction::BACKGROUND, isList = callbacks.kind == BackendAction::LIST;
    // The name is the one that BackendErrorPopupCommand gives its popup; if only one of them
    // changed, further errors would no longer be held back while it is open.
    const bool isIntruding = (isUnknown && news && !news->IsInLobby()) ||
                             ((isUnknown || isList) && world->Find("POPUP_MESSAGE_BACKEND_ERROR"));
    if (!isIntruding && IsShown(code, callbacks.errors)) {
        // The type of the data tells the popup what happened: a number is a refusal, a text a
        // reason for the silence. A -1 is not sent as a number, as it would be taken for a code of
        // the backend.
        if (code != -1)
            dispatcher->Dispatch(BackendResponseEvent::ERROR, code);
        else if (reason.empty())
            dispatcher->Dispatch(BackendResponseEvent::ERROR);
        else
            dispatcher->Dispatch(BackendResponseEvent::ERROR, reason);
    }
    // Reached for hidden errors as well: being quiet concerns the popup, not the caller.
    if (!callbacks.onError) return;
    Guarded("an error of the backend", [&] { (*callbacks.onError)(code); });
}

// --- Pictures and the name

std::string HttpBackend::UserImageAddress(const std::string& userName) const {
    // Base64 may contain plus signs, slashes and equals signs, which mean something else in a
    // query, so the encoded name is escaped again.
    return Gateway() + "entry_points/image_upload_user.php?session=" + EscapeUrl(loginData->session) +
           "&nick=" + EscapeUrl(EncodeBase64(userName));
}

void HttpBackend::SendChangeName(const std::string& userName, BackendAnswer onComplete, BackendFailure onError) {
    Upload({.url = UserImageAddress(userName)}, BackendErrorType::ERROR_USER_NAME_CHANGED_RECENTLY, std::move(onComplete), std::move(onError));
}

void HttpBackend::SendChangeAvatar(const std::string& userName, std::string png, BackendAnswer onComplete,
                                   BackendFailure onError) {
    Upload({.url = UserImageAddress(userName),
            .file = HttpFile{"Filedata", "image.png", "image/png", std::move(png)}},
           BackendErrorType::ERROR_USER_AVATAR_CHANGED_RECENTLY, std::move(onComplete), std::move(onError));
}

void HttpBackend::SendChangeClanAvatar(std::string png, BackendAnswer onComplete, BackendFailure onError) {
    // With NO_ERROR nothing is remembered about a lost answer: a second try is judged like a
    // first.
    Upload({.url = Gateway() + "entry_points/image_upload_clan.php?session=" + EscapeUrl(loginData->session),
            .file = HttpFile{"Filedata", "image.png", "image/png", std::move(png)}},
           BackendErrorType::NO_ERROR, std::move(onComplete), std::move(onError));
}

void HttpBackend::SendAvatarAndSettings(const std::string& png, const std::string& shape,
                                        const std::string& frame, BackendAnswer onComplete,
                                        BackendFailure onError) {
    HttpRequest request{.url = Gateway() + "entry_points/account/account_image_upload.php?session=" +
                               EscapeUrl(loginData->session),
                        .form = {{"shape", shape}, {"frame", frame}}};
    // Without a picture only shape and frame are sent, and the service sees no image field at all.
    if (!png.empty()) request.form.emplace_back("image", EncodeBase64(png));
    Upload(std::move(request), BackendErrorType::ERROR_USER_AVATAR_CHANGED_RECENTLY, std::move(onComplete), std::move(onError));
}

// Uploads are not merged as changes are: each call sends its own request. The key only serves to
// recognise a repeated try, and is made of address, file and form values, before the request is
// moved away.
void HttpBackend::Upload(HttpRequest request, BackendErrorType doneBefore, BackendAnswer onComplete, BackendFailure onError) {
    const bool isPicture = request.IsPost(); // else a name
    std::string content = request.url + (request.file ? request.file->data : "");
    for (const auto& [name, value] : request.form) content += value;
    const std::string change = Sha256(content); // pictures are large
    const Callbacks callbacks{std::move(onComplete), std::move(onError)};
    StartChange(std::move(request), [=, this](const HttpResponse& response) {
        // An HTML page in answer to a picture means that the picture was turned down. Judge would
        // take a leading angle bracket for no answer, so this is asked first; for a change of name
        // it stays no answer.
        const bool isRefused = isPicture && response.body.find("<html") != std::string::npos;
        const Verdict verdict = isRefused ? Verdict{{}, int(BackendErrorType::ERROR_IMAGE_INVALID)} : JudgeChange(response, change, doneBefore);
        // Without a transport error the body serves as the reason, which only matters if the
        // verdict is -1.
        Evaluate(verdict, response.error.empty() ? response.body : response.error, callbacks);
    });
}

// --- Reports

void HttpBackend::Log(const std::string& message, BackendLogType type) {
    Log("Log_Event", Json{{"message", message}}, type);
}

void HttpBackend::Log(const std::string& eventName, const Json& properties, BackendLogType type) {
    const Json trace = {{"eventName", eventName}, {"properties", properties}};
    // The trace travels as text within the request, not as a nested object. QUIET outlasts
    // ErrorsOf for every kind of action, so a failed log raises no error event.
    Send(LogParameters{.trace = trace.dump(-1, ' ', false, Json::error_handler_t::replace),
                       .client = std::string(ClientCode(config->client)),
                       .category = int(type),
                       .gameId = int(AppConfig::gameId),
                       .gv = Version::OfThisProgram().ToString()},
         {}, {}, BackendErrors::QUIET);
}

} // namespace pino
