#include "practice/Control.h"

#include <charconv>
#include <nlohmann/json.hpp>

#include "base/Encoding.h"
#include "practice/Features.h"

namespace pino::practice {

namespace {

int ToNumber(const std::string& text) {
    int number = 0;
    std::from_chars(text.data(), text.data() + text.size(), number);
    return number;
}

bool Set(PracticeSwitches& switches, const HttpRequest& request) {
    static constexpr const char* versions[]{"current", "maintenance", "outdated",
                                            "broken",  "failing",     "silent"};
    bool isKnown = false;
    const auto with = [&](const char* name, auto use) {
        const std::string value = request.Query(name);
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

} // namespace

HttpResponse AnswerOperator(PracticeService& service, const HttpRequest& request) {
    const std::string path = request.Path();
    if (path == "/set") return {Set(service.switches, request) ? 200 : 400};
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
    if (path == "/letters") {
        const auto& reports = service.Features().reports;
        const auto picture = std::size_t(ToNumber(request.Query("picture")));
        if (!request.Query("picture").empty())
            return picture < reports.LastPictures().size() ? HttpResponse{200, reports.LastPictures()[picture]} : HttpResponse{404};
        nlohmann::json letters = nlohmann::json::array();
        for (const auto& letter : reports.Complaints())
            letters.push_back({{"from", letter.from}, {"about", letter.about}, {"text", letter.text}, {"mail", letter.mail}, {"pictures", letter.pictures}});
        return ToResponse(letters);
    }
    if (path == "/reward") {
        service.Features().campaigns.OfferReward(request.Query("token"), request.Query("item"));
        return {200};
    }
    if (path == "/postbox" || path == "/gift") {
        const auto account = service.House().people.AccountOf(request.Query("uid"));
        if (!account) return {404};
        const std::string text = request.Query("json");
        const auto settings = text.empty() ? nlohmann::json::object() : nlohmann::json::parse(text, nullptr, false);
        if (!settings.is_object()) return {400};
        auto& campaigns = service.Features().campaigns;
        if (path == "/gift") campaigns.Give(*account, ToNumber(request.Query("chips")));
        else campaigns.WriteTo(*account, request.Query("type"), ToNumber(request.Query("action")), settings);
        return {200};
    }
    Player* player = service.FindPlayer(request.Query("user"));
    if (!player) return {404};
    if (path == "/message") {
        player->Send(ServerCommandTypes::MESSAGE_POPUP,
                     TypedArray{request.Query("type"), Short(ToNumber(request.Query("action"))),
                                request.Query("json")});
    } else if (path == "/news") {
        const auto text = [&](const char* name) { return EncodeBase64(request.Query(name)); };
        player->Send(ServerCommandTypes::MESSAGE_OF_THE_DAY,
                     TypedObject{{"*", TypedArray{Short(ToNumber(request.Query("action"))), text("text"), text("button"), text("link"),
                                                  text("image"), Int(ToNumber(request.Query("id")))}}});
    } else if (path == "/admin") {
        player->Send(SocketEvent::ADMIN_MESSAGE, SocketEventData{.user = {0, "Admin"}, .message = request.Query("text")});
    } else if (path == "/appoint") {
        service.Features().admin.Appoint(*player->account);
    } else if (path == "/card") {
        service.Features().campaigns.ShowCard(*player->account, {.imageUrl = request.Query("image"),
                                                                 .action = ToNumber(request.Query("action")),
                                                                 .seconds = ToNumber(request.Query("seconds")),
                                                                 .priority = ToNumber(request.Query("priority")),
                                                                 .hasTimer = request.Query("timer") != "off"});
    } else if (path == "/cards") {
        return ToResponse(service.Features().campaigns.FatesOfCards(*player->account));
    } else if (path == "/room") {
        service.PutIntoRoom(*player, request.Query("name"));
    } else if (path == "/table") {
        Player* other = service.FindPlayer(request.Query("with"));
        if (!other && !request.Query("with").empty()) return {404};
        const auto choice = [&](const char* name, int usual) { return request.Query(name).empty() ? usual : ToNumber(request.Query(name)); };
        try {
            service.Lobby().Open(*player, {.rounds = choice("rounds", 1), .seats = choice("seats", 3)});
            if (other) service.Lobby().Join(*other, player->table->id);
        } catch (const Refusal&) {
            return {409};
        }
    } else if (path == "/cut") {
        player->session->Close(request.Query("reason"));
    } else if (path == "/settings") {
        return {200, player->account->settings};
    } else {
        return {404};
    }
    return {200};
}

} // namespace pino::practice
