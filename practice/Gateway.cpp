/*
 * Reads the JSON text in the form field "json", finds the action it names at the desk, and turns
 * the result or the exception into an HTTP response. Size, session and login are checked before
 * the action is called. A fault set in the house's switches can spoil one matching request: it is
 * lost, or its answer is emptied, dropped or held back in "late" until it is due.
 */
#include "practice/Gateway.h"

#include <nlohmann/json.hpp>

#include "base/Json.h"
#include "base/Log.h"
#include "practice/House.h"

namespace pino::practice {

using Json = nlohmann::json;

namespace {
constexpr std::size_t mostFromStrangers = 256 << 10;
} // namespace

Gateway::Gateway(House& aHouse) : house(aHouse) {
    house.desk.OnAddress("/gateway_js.php", this, &Gateway::Answer);
    house.desk.OnAction("welcome", this, &Gateway::Welcome);
}

Desk::Http Gateway::Answer(const HttpRequest& request) {
    Json answer{{"error", "0"}};
    // Replaces the whole answer, so nothing that an action wrote before it threw is sent along
    // with the error.
    const auto refuse = [&](BackendErrorType error) { answer = {{"error", std::to_string(int(error))}}; };
    PracticeSwitches::Fault fault;
    // A client gets a late answer by sending the very same text again. The action does not run a
    // second time, and extract removes the entry, so the next equal request is handled afresh.
    if (const auto found = late.find(request.Form("json")); found != late.end()) {
        if (house.clock.RealTime() < found->second.first) return HttpResponse{HttpResponse::ASK_AGAIN};
        return late.extract(found).mapped().second;
    }
    try {
        const std::string text = request.Form("json");
        // Checked before parsing, so that a long text costs little unless it names a known
        // session.
        if (text.size() > mostFromStrangers && !NamesSession(text)) throw BackendErrorType::ERROR_LOGIN_REQUIRED;
        const Json json = ParseJson(text);
        if (!json.is_object()) return HttpResponse{200, "No request arguments"};
        GatewayRequest question{json, nullptr};
        // A request without an action has the name "", which would match a fault that is not set;
        // hence the first test. The exchange clears the switch, so that the fault meets one
        // request.
        if (!house.switches.nextFault.action.empty() && question.Text("action") == house.switches.nextFault.action)
            fault = std::exchange(house.switches.nextFault, {});
        // Lost before the action runs, so nothing has changed in the house. With the other kinds
        // the action has already done its work and only the answer suffers.
        if (!fault.action.empty() && fault.kind == fault.REQUEST_LOST) return {};
        const Desk::Action* action = house.desk.FindAction(question.Text("action"));
        if (!action || text.size() > action->rules.maxSize) throw BackendErrorType::ERROR_UNKNOWN;
        // Also done for actions that need no login: they get the account when the session is
        // known, and none otherwise.
        if (const auto uid = house.sessions.Find(question.Text("session"))) question.account = house.accounts.Find(*uid);
        if (action->rules.needsLogin && !question.account) throw BackendErrorType::ERROR_LOGIN_REQUIRED;
        action->answer(question, answer);
    } catch (const BackendErrorType error) {
        refuse(error);
    } catch (const Json::exception&) { // a value of the wrong type
        refuse(BackendErrorType::ERROR_UNKNOWN);
    } catch (const std::invalid_argument&) { // or one that cannot be decoded
        refuse(BackendErrorType::ERROR_UNKNOWN);
    } catch (NotReady) {
        if (!fault.action.empty()) house.switches.nextFault = fault; // for when it is
        return HttpResponse{HttpResponse::ASK_AGAIN};
    } catch (const DatabaseError& error) {
        log::Error("gateway: {}", error.what());
        refuse(BackendErrorType::ERROR_DATABASE);
    }
    if (fault.action.empty()) return ToResponse(answer);
    if (fault.kind == fault.ANSWER_EMPTY) return ToResponse({{"error", "0"}});
    // With 5 seconds at real time 100, the same request hears ASK_AGAIN until 105 and then gets
    // the stored answer, even if that is a refusal.
    if (fault.kind == fault.ANSWER_LATE) late[request.Form("json")] = {house.clock.RealTime() + fault.seconds, ToResponse(answer)};
    return fault.kind == fault.ANSWER_LATE ? Desk::Http(HttpResponse{HttpResponse::ASK_AGAIN}) : std::nullopt;
}

// Looked up before the text is read: that takes a while.
bool Gateway::NamesSession(const std::string& text) const {
    constexpr std::string_view start = "\"session\":\"";
    const auto found = text.rfind(start);
    if (found == text.npos) return false;
    // Without a closing quote the length would be huge; the 64 limits it. This only decides
    // whether a long text is parsed at all: the account comes from the parsed "session".
    const std::size_t begin = found + start.size();
    return house.sessions.Find(text.substr(begin, std::min<std::size_t>(text.find('"', begin) - begin, 64))).has_value();
}

void Gateway::Welcome(const GatewayRequest& request, Json& answer) {
    // The account can be used unchecked, because "welcome" is registered with the usual rules,
    // which need a login.
    house.desk.Welcome(*request.account, answer);
}

} // namespace pino::practice
