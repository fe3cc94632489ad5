/*
 * Answers an operator's requests by changing the running service's switches, acting on one player,
 * or reporting what the service knows. AnswerOperator looks the path up in two tables, checks that
 * a changing page came as a POST, and calls the function beside the path. For the second table it
 * first finds the player that "user" names, so those functions get a Player that exists. Operate
 * turns a line of text into a request for the same way. What the functions change lives in the
 * service, its features and its players; nothing is kept here between requests.
 */
#include "practice/Control.h"

#include <nlohmann/json.hpp>

#include "base/Encoding.h"
#include "practice/Features.h"

namespace pino::practice {

namespace {

// What ToWhole cannot read counts as 0, so callers that must tell a missing number from a zero
// look at the text first.
int ToNumber(const std::string& text) { return ToWhole(text).value_or(0); }

std::string ReadValue(const HttpRequest& request, const char* name) {
    // A POST is asked for its form fields and anything else for its query, with no falling back
    // from one to the other.
    return request.IsPost() ? request.Form(name) : request.Query(name);
}

// Goes through the known switches one after another, so one request may set several, for example
// assets=off&ads=off. Those it does not name keep their state. Unknown names are passed over, and
// the answer is 400 when nothing was recognised.
HttpResponse Set(PracticeService& service, const HttpRequest& request) {
    PracticeSwitches& switches = service.switches;
    // The position is the value: "maintenance" at 1 becomes Version(1), so the order here must be
    // that of the enumeration.
    static constexpr const char* versions[]{"current", "maintenance", "outdated",
                                            "broken",  "failing",     "silent"};
    bool isKnown = false;
    // An empty value counts as not given and leaves the switch alone. isKnown is set before use
    // runs, so that the version's function can take it back for a word that is not in the list.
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
    // Stored the other way round: game=on clears isGameSilent and another word sets it. The same
    // goes for backend.
    with("game", [&](const std::string& value) { switches.isGameSilent = value != "on"; });
    with("pings", [&](const std::string& value) { switches.answersPings = value == "on"; });
    with("logins", [&](const std::string& value) { switches.answersLogins = value == "on"; });
    with("backend", [&](const std::string& value) { switches.isBackendSilent = value != "on"; });
    using Fault = PracticeSwitches::Fault;
    // The value names the action to be hit. These four share nextFault, so the last in this order
    // wins: loseRequest=a&emptyAnswer=b leaves b with ANSWER_EMPTY.
    with("loseRequest", [&](const std::string& value) { switches.nextFault = {value, Fault::REQUEST_LOST}; });
    with("loseAnswer", [&](const std::string& value) { switches.nextFault = {value, Fault::ANSWER_LOST}; });
    with("emptyAnswer", [&](const std::string& value) { switches.nextFault = {value, Fault::ANSWER_EMPTY}; });
    with("delayAnswer", [&](const std::string& value) { switches.nextFault = {value, Fault::ANSWER_LATE}; });
    with("confirmsFirst", [&](const std::string& value) { switches.confirmsFirst = value == "on"; });
    with("html", [&](const std::string& value) { switches.hasHtmlAnswer = value == "on"; });
    with("backendError", [&](const std::string& value) { switches.nextBackendError = ToNumber(value); });
    with("loginError", [&](const std::string& value) { switches.nextLoginError = value; });
    return {isKnown ? 200 : 400};
}

// --- What happens to one player

HttpResponse OpenTable(Player& player, PracticeService& service, const HttpRequest& request) {
    Player* other = service.FindPlayer(ReadValue(request, "with"));
    // A missing partner is an error only when a name was given; otherwise the table is opened for
    // one.
    if (!other && !ReadValue(request, "with").empty()) return {404};
    // The usual number stands in only for an empty or missing value: without "seats" there are 3,
    // while a text that is no number gives 0.
    const auto choice = [&](const char* name, int usual) { return ReadValue(request, name).empty() ? usual : ToNumber(ReadValue(request, name)); };
    TableTerms terms{.rounds = choice("rounds", 1), .seats = choice("seats", 3), .stake = choice("stake", 0)};
    try {
        terms.ReadRules(ReadValue(request, "rules"));
        // Open comes before Join, which needs the id of the table where the player then sits. The
        // terms are moved away here and must not be used afterwards.
        service.Lobby().Open(player, std::move(terms));
        if (other) service.Lobby().Join(*other, player.table->id);
    } catch (const ProtocolError&) {
        return {400};
    } catch (const Refusal&) {
        return {409};
    }
    return {200};
}

// The json goes out as the text it came as, whereas WriteTo parses it first.
HttpResponse ShowMessage(Player& player, PracticeService&, const HttpRequest& request) {
    player.Send(ServerCommandTypes::MESSAGE_POPUP,
                TypedArray{ReadValue(request, "type"), Short(ToNumber(ReadValue(request, "action"))), ReadValue(request, "json")});
    return {200};
}

HttpResponse ShowNews(Player& player, PracticeService&, const HttpRequest& request) {
    // The four texts go out in Base64, unlike the two numbers. What the request leaves out is sent
    // as an empty text or 0.
    const auto text = [&](const char* name) { return EncodeBase64(ReadValue(request, name)); };
    player.Send(ServerCommandTypes::MESSAGE_OF_THE_DAY,
                TypedObject{{"*", TypedArray{Short(ToNumber(ReadValue(request, "action"))), text("text"), text("button"), text("link"),
                                             text("image"), Int(ToNumber(ReadValue(request, "id")))}}});
    return {200};
}

HttpResponse SayAsAdmin(Player& player, PracticeService&, const HttpRequest& request) {
    // The sender is fixed as user 0 named "Admin"; the player is the one who receives the words.
    player.Send(SocketEvent::ADMIN_MESSAGE, SocketEventData{.user = {0, "Admin"}, .message = ReadValue(request, "text")});
    return {200};
}

// Numbers left out become 0. The timer is on unless the value is exactly "off", whereas the
// switches of Set need an "on".
HttpResponse ShowCard(Player& player, PracticeService& service, const HttpRequest& request) {
    service.Features().campaigns.ShowCard(*player.account, {.imageUrl = ReadValue(request, "image"),
                                                            .action = ToNumber(ReadValue(request, "action")),
                                                            .seconds = ToNumber(ReadValue(request, "seconds")),
                                                            .priority = ToNumber(ReadValue(request, "priority")),
                                                            .hasTimer = ReadValue(request, "timer") != "off"});
    return {200};
}

HttpResponse ShowFatesOfCards(Player& player, PracticeService& service, const HttpRequest&) {
    return ToResponse(service.Features().campaigns.FatesOfCards(*player.account));
}

HttpResponse ShowSettings(Player& player, PracticeService&, const HttpRequest&) { return {200, player.account->settings}; }

HttpResponse Appoint(Player& player, PracticeService& service, const HttpRequest&) {
    service.Features().admin.Appoint(*player.account);
    return {200};
}

HttpResponse PutIntoRoom(Player& player, PracticeService& service, const HttpRequest& request) {
    service.PutIntoRoom(player, ReadValue(request, "name"));
    return {200};
}

HttpResponse Cut(Player& player, PracticeService&, const HttpRequest& request) {
    player.session->Close(ReadValue(request, "reason"));
    return {200};
}

// --- What concerns all, or somebody who need not be here

HttpResponse ShowPeople(PracticeService& service, const HttpRequest&) {
    // Made an array from the start, because a default json is null: with nobody online the answer
    // is still a list.
    nlohmann::json people = nlohmann::json::array();
    for (const Player* player : service.House().people.Online())
        people.push_back({{"name", player->Name()}, {"uid", player->uid}, {"room", player->room.name}});
    return ToResponse(people);
}

HttpResponse ShowLog(PracticeService& service, const HttpRequest&) {
    nlohmann::json lines = nlohmann::json::array();
    for (const auto& [category, trace] : service.Features().reports.Log())
        lines.push_back({{"category", category}, {"trace", trace}});
    return ToResponse(lines);
}

HttpResponse ShowNotes(PracticeService& service, const HttpRequest&) { return ToResponse(service.Features().reports.Notes()); }

HttpResponse ShowMails(PracticeService& service, const HttpRequest&) {
    std::string all;
    // Plain text and not JSON, with a line break after each mail.
    for (const auto& [letter, mail] : service.House().outbox.Mails()) all += mail + "\n";
    return {200, all};
}

// All of them, or a picture of the last one.
HttpResponse ShowLetters(PracticeService& service, const HttpRequest& request) {
    const auto& reports = service.Features().reports;
    // A negative number turns into a huge size_t and so ends in the 404 below. With two pictures,
    // 0 and 1 are found and 2 is not.
    const auto picture = std::size_t(ToNumber(ReadValue(request, "picture")));
    // The text decides whether a picture was asked for, since 0 is a valid position and also what
    // a missing number gives.
    if (!ReadValue(request, "picture").empty())
        return picture < reports.LastPictures().size() ? HttpResponse{200, reports.LastPictures()[picture]} : HttpResponse{404};
    nlohmann::json letters = nlohmann::json::array();
    for (const auto& letter : reports.Complaints())
        letters.push_back({{"from", letter.from}, {"about", letter.about}, {"text", letter.text}, {"mail", letter.mail}, {"pictures", letter.pictures}});
    return ToResponse(letters);
}

HttpResponse OfferReward(PracticeService& service, const HttpRequest& request) {
    service.Features().campaigns.OfferReward(ReadValue(request, "token"), ReadValue(request, "item"));
    return {200};
}

HttpResponse WriteTo(PracticeService& service, const HttpRequest& request) {
    const auto account = service.House().people.AccountOf(ReadValue(request, "uid"));
    if (!account) return {404};
    const std::string text = ReadValue(request, "json");
    // The false makes parse return a discarded value instead of throwing. That is no object
    // either, so broken JSON and a well-formed [1] both end in 400, while no text at all counts as
    // {}.
    const auto settings = text.empty() ? nlohmann::json::object() : nlohmann::json::parse(text, nullptr, false);
    if (!settings.is_object()) return {400};
    service.Features().campaigns.WriteTo(*account, ReadValue(request, "type"), ToNumber(ReadValue(request, "action")), settings);
    return {200};
}

HttpResponse Give(PracticeService& service, const HttpRequest& request) {
    const auto account = service.House().people.AccountOf(ReadValue(request, "uid"));
    if (!account) return {404};
    service.Features().campaigns.Give(*account, ToNumber(ReadValue(request, "chips")));
    return {200};
}

// --- The pages. Those that only show something need no POST.

enum class Asks { TO_SEE, TO_CHANGE };

// Ties a path to its function and says whether a GET will do. The path has to match exactly.
struct Page {
    std::string_view path;
    Asks asks;
    HttpResponse (*answer)(PracticeService&, const HttpRequest&);
};
// Searched before playerPages, so a path that stood in both would lead here.
constexpr Page pages[]{{"/set", Asks::TO_CHANGE, &Set},
                       {"/people", Asks::TO_SEE, &ShowPeople},
                       {"/log", Asks::TO_SEE, &ShowLog},
                       {"/notes", Asks::TO_SEE, &ShowNotes},
                       {"/mails", Asks::TO_SEE, &ShowMails},
                       {"/letters", Asks::TO_SEE, &ShowLetters},
                       {"/reward", Asks::TO_CHANGE, &OfferReward},
                       {"/postbox", Asks::TO_CHANGE, &WriteTo},
                       {"/gift", Asks::TO_CHANGE, &Give}};

// Apart from Page because its functions take a Player as well, which AnswerOperator finds for
// them; they need no check of their own.
struct PlayerPage { // about the one whom "user" names
    std::string_view path;
    Asks asks;
    HttpResponse (*answer)(Player&, PracticeService&, const HttpRequest&);
};
constexpr PlayerPage playerPages[]{{"/cards", Asks::TO_SEE, &ShowFatesOfCards},
                                   {"/settings", Asks::TO_SEE, &ShowSettings},
                                   {"/table", Asks::TO_CHANGE, &OpenTable},
                                   {"/message", Asks::TO_CHANGE, &ShowMessage},
                                   {"/news", Asks::TO_CHANGE, &ShowNews},
                                   {"/admin", Asks::TO_CHANGE, &SayAsAdmin},
                                   {"/appoint", Asks::TO_CHANGE, &Appoint},
                                   {"/card", Asks::TO_CHANGE, &ShowCard},
                                   {"/room", Asks::TO_CHANGE, &PutIntoRoom},
                                   {"/cut", Asks::TO_CHANGE, &Cut}};

} // namespace

// Splits at the first question mark: in "/gift?uid=17&chips=500" it is at 5, so the path is
// "/gift" and the form starts at 6. Without one, both positions are held to the length, as substr
// throws beyond it: the whole command is the path and the form is empty.
HttpResponse Operate(PracticeService& service, const std::string& command) {
    const auto mark = std::min(command.find('?'), command.size());
    return AnswerOperator(service, {command.substr(0, mark), ReadForm(std::string_view(command).substr(std::min(mark + 1, command.size())))});
}

// Checks path, method and player in this order. So a GET of /cut gives 405 even when its user is
// unknown, and 404 stands both for an unknown path and for a player who was not found.
HttpResponse AnswerOperator(PracticeService& service, const HttpRequest& request) {
    const std::string path = request.Path();
    const auto mayAnswer = [&](const auto& page) { return page.asks == Asks::TO_SEE || request.IsPost(); };
    if (const auto* page = std::ranges::find(pages, path, &Page::path); page != std::end(pages))
        return mayAnswer(*page) ? page->answer(service, request) : HttpResponse{405};
    const auto* page = std::ranges::find(playerPages, path, &PlayerPage::path);
    if (page == std::end(playerPages)) return {404};
    if (!mayAnswer(*page)) return {405};
    Player* player = service.FindPlayer(ReadValue(request, "user"));
    return player ? page->answer(*player, service, request) : HttpResponse{404};
}

} // namespace pino::practice
