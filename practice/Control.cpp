#include "practice/Control.h"

#include <nlohmann/json.hpp>

#include "base/Encoding.h"
#include "practice/Features.h"

namespace pino::practice {

namespace {

int ToNumber(const std::string& text) { return ToWhole(text).value_or(0); }

std::string ReadValue(const HttpRequest& request, const char* name) {
    return request.IsPost() ? request.Form(name) : request.Query(name);
}

bool Set(PracticeService& service, const HttpRequest& request) {
    PracticeSwitches& switches = service.switches;
    static constexpr const char* versions[]{"current", "maintenance", "outdated",
                                            "broken",  "failing",     "silent"};
    bool isKnown = false;
    const auto with = [&](const char* name, auto use) {
        const std::string value = ReadValue(request, name);
        if (value.empty()) return;
        isKnown = true;
        use(value);
    };
    with("version", [&](const std::string& value) {
        const auto found = std::ranges::find(versions, value);
        isKnown = found != std::end(versions);
        if (isKnown) switches.version = PracticeSwitches::Version(found - versions);
    });
    with("assets", [&](const std::string& value) { switches.hasAssets = value == "on"; });
    with("ads", [&](const std::string& value) { switches.hasAds = value == "on"; });
    with("chipsOnly", [&](const std::string& value) { service.Features().shop.switches.chipsOnly = value == "on"; });
    with("videoPause", [&](const std::string& value) { switches.videoPause = ToNumber(value); });
    with("game", [&](const std::string& value) { switches.isGameSilent = value != "on"; });
    with("pings", [&](const std::string& value) { switches.answersPings = value == "on"; });
    with("logins", [&](const std::string& value) { switches.answersLogins = value == "on"; });
    with("backend", [&](const std::string& value) { switches.isBackendSilent = value != "on"; });
    using Fault = PracticeSwitches::Fault;
    with("loseRequest", [&](const std::string& value) { switches.nextFault = {value, Fault::REQUEST_LOST}; });
    with("loseAnswer", [&](const std::string& value) { switches.nextFault = {value, Fault::ANSWER_LOST}; });
    with("emptyAnswer", [&](const std::string& value) { switches.nextFault = {value, Fault::ANSWER_EMPTY}; });
    with("delayAnswer", [&](const std::string& value) { switches.nextFault = {value, Fault::ANSWER_LATE}; });
    with("confirmsFirst", [&](const std::string& value) { switches.confirmsFirst = value == "on"; });
    with("html", [&](const std::string& value) { switches.hasHtmlAnswer = value == "on"; });
    with("backendError", [&](const std::string& value) { switches.nextBackendError = ToNumber(value); });
    with("loginError", [&](const std::string& value) { switches.nextLoginError = value; });
    return isKnown;
}

// All of them, or a picture of the last one.
HttpResponse ShowLetters(PracticeService& service, const HttpRequest& request) {
    const auto& reports = service.Features().reports;
    const auto picture = std::size_t(ToNumber(ReadValue(request, "picture")));
    if (!ReadValue(request, "picture").empty())
        return picture < reports.LastPictures().size() ? HttpResponse{200, reports.LastPictures()[picture]} : HttpResponse{404};
    nlohmann::json letters = nlohmann::json::array();
    for (const auto& letter : reports.Complaints())
        letters.push_back({{"from", letter.from}, {"about", letter.about}, {"text", letter.text}, {"mail", letter.mail}, {"pictures", letter.pictures}});
    return ToResponse(letters);
}

HttpResponse OpenTable(Player& player, PracticeService& service, const HttpRequest& request) {
    Player* other = service.FindPlayer(ReadValue(request, "with"));
    if (!other && !ReadValue(request, "with").empty()) return {404};
    const auto choice = [&](const char* name, int usual) { return ReadValue(request, name).empty() ? usual : ToNumber(ReadValue(request, name)); };
    TableTerms terms{.rounds = choice("rounds", 1), .seats = choice("seats", 3), .stake = choice("stake", 0)};
    try {
        terms.ReadRules(ReadValue(request, "rules"));
        service.Lobby().Open(player, std::move(terms));
        if (other) service.Lobby().Join(*other, player.table->id);
    } catch (const ProtocolError&) {
        return {400};
    } catch (const Refusal&) {
        return {409};
    }
    return {200};
}

HttpResponse AnswerAbout(Player& player, PracticeService& service, const HttpRequest& request) {
    const std::string path = request.Path();
    if (path == "/cards") return ToResponse(service.Features().campaigns.FatesOfCards(*player.account));
    if (path == "/settings") return {200, player.account->settings};
    if (path == "/table") return OpenTable(player, service, request);
    if (path == "/message") {
        player.Send(ServerCommandTypes::MESSAGE_POPUP,
                    TypedArray{ReadValue(request, "type"), Short(ToNumber(ReadValue(request, "action"))), ReadValue(request, "json")});
    } else if (path == "/news") {
        const auto text = [&](const char* name) { return EncodeBase64(ReadValue(request, name)); };
        player.Send(ServerCommandTypes::MESSAGE_OF_THE_DAY,
                    TypedObject{{"*", TypedArray{Short(ToNumber(ReadValue(request, "action"))), text("text"), text("button"), text("link"),
                                                 text("image"), Int(ToNumber(ReadValue(request, "id")))}}});
    } else if (path == "/admin") {
        player.Send(SocketEvent::ADMIN_MESSAGE, SocketEventData{.user = {0, "Admin"}, .message = ReadValue(request, "text")});
    } else if (path == "/appoint") {
        service.Features().admin.Appoint(*player.account);
    } else if (path == "/card") {
        service.Features().campaigns.ShowCard(*player.account, {.imageUrl = ReadValue(request, "image"),
                                                                .action = ToNumber(ReadValue(request, "action")),
                                                                .seconds = ToNumber(ReadValue(request, "seconds")),
                                                                .priority = ToNumber(ReadValue(request, "priority")),
                                                                .hasTimer = ReadValue(request, "timer") != "off"});
    } else if (path == "/room") {
        service.PutIntoRoom(player, ReadValue(request, "name"));
    } else if (path == "/cut") {
        player.session->Close(ReadValue(request, "reason"));
    } else {
        return {404};
    }
    return {200};
}

} // namespace

HttpResponse Operate(PracticeService& service, const std::string& command) {
    const auto mark = std::min(command.find('?'), command.size());
    return AnswerOperator(service, {command.substr(0, mark), ReadForm(std::string_view(command).substr(std::min(mark + 1, command.size())))});
}

HttpResponse AnswerOperator(PracticeService& service, const HttpRequest& request) {
    static constexpr std::string_view readings[]{"/people", "/log", "/notes", "/mails", "/letters", "/cards", "/settings"};
    const std::string path = request.Path();
    if (!request.IsPost() && std::ranges::find(readings, path) == std::end(readings)) return {405};
    if (path == "/set") return {Set(service, request) ? 200 : 400};
    if (path == "/people") {
        nlohmann::json people = nlohmann::json::array();
        for (const Player* player : service.House().people.Online())
            people.push_back({{"name", player->Name()}, {"uid", player->uid}, {"room", player->room.name}});
        return ToResponse(people);
    }
    if (path == "/log") {
        nlohmann::json lines = nlohmann::json::array();
        for (const auto& [category, trace] : service.Features().reports.Log())
            lines.push_back({{"category", category}, {"trace", trace}});
        return ToResponse(lines);
    }
    if (path == "/notes") return ToResponse(service.Features().reports.Notes());
    if (path == "/mails") {
        std::string all;
        for (const auto& [letter, mail] : service.House().outbox.Mails()) all += mail + "\n";
        return {200, all};
    }
    if (path == "/letters") return ShowLetters(service, request);
    if (path == "/reward") {
        service.Features().campaigns.OfferReward(ReadValue(request, "token"), ReadValue(request, "item"));
        return {200};
    }
    if (path == "/postbox" || path == "/gift") {
        const auto account = service.House().people.AccountOf(ReadValue(request, "uid"));
        if (!account) return {404};
        const std::string text = ReadValue(request, "json");
        const auto settings = text.empty() ? nlohmann::json::object() : nlohmann::json::parse(text, nullptr, false);
        if (!settings.is_object()) return {400};
        auto& campaigns = service.Features().campaigns;
        if (path == "/gift") campaigns.Give(*account, ToNumber(ReadValue(request, "chips")));
        else campaigns.WriteTo(*account, ReadValue(request, "type"), ToNumber(ReadValue(request, "action")), settings);
        return {200};
    }
    Player* player = service.FindPlayer(ReadValue(request, "user"));
    return player ? AnswerAbout(*player, service, request) : HttpResponse{404};
}

} // namespace pino::practice
