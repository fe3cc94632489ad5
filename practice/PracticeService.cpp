/*
 * Connects game sessions and web requests to the features. A connection starts without a player; a
 * login with a session from the web side creates one, and from then on its requests go to the
 * desk, whose refusals and failures are turned into answers here. Web requests go to the desk as
 * well, after the switches have had their chance to spoil them. Step must be called regularly,
 * since it drives the desk and repeats database writes that are still waiting.
 */
#include "practice/PracticeService.h"

#include <algorithm>

#include "base/Encoding.h"
#include "base/Log.h"
#include "practice/Features.h"

namespace pino {

namespace {

constexpr const char* zone = "pino";

// Why a login to the game server is refused, as the client reads it.
namespace refusals {
constexpr const char* WRONG_ZONE = "1";
constexpr const char* UNKNOWN_SESSION = "2";
constexpr const char* NO_USER_DATA = "3";
} // namespace refusals

// Only checks that the text is a number; whether such a command exists is left to the desk.
ServerCommandTypes ToCommand(const std::string& text) {
    if (const auto command = ToWhole(text)) return ServerCommandTypes(*command);
    throw ProtocolError("a command that is no number");
}

} // namespace

// The features refer to the house and `switches` is a part of it, so the house has to be declared
// first: it is then built first and destroyed last.
PracticeService::PracticeService(const Clock& clock, PracticeOptions options)
    : house(std::make_unique<practice::House>(clock, std::move(options))),
      features(new practice::Features{*house}),
      switches(house->switches) {}

PracticeService::~PracticeService() {
    house->database.WriteWaiting();
}

void PracticeService::Step() {
    house->desk.Step();
    // What could not be written before.
    if (house->clock.RealTime() >= nextCatchUp) {
        // At most one attempt a second, however often Step is called.
        nextCatchUp = house->clock.RealTime() + 1;
        house->database.WriteWaiting();
    }
}

// At a table one sees when somebody takes his time; in the lobby nobody does.
double PracticeService::Rest() const {
    return std::ranges::any_of(house->people.Online(), &practice::Player::table) ? 0.08 : 0.5;
}

std::optional<HttpResponse> PracticeService::OnHttp(const HttpRequest& request) {
    const std::string path = request.Path();
    const bool isVersion = path == "/entry_points/version.php";
    // No answer at all, which differs from an error; the version is still told, so a client can
    // get past its first question.
    if (switches.isBackendSilent && !isVersion) return {};
    const std::string json = request.Form("json");
    // Compares the beginning of the raw text, so the action has to come first and without spaces.
    // Reports pass by the faults below without using them up.
    const bool isReport = json.starts_with(R"({"action":"log")") || json.starts_with(R"({"action":"survey/)"); // nobody would notice
    if (!isVersion && !isReport && (path == "/gateway_js.php" || path.starts_with("/entry_points/"))) {
        // Both faults work once. If both are set, the first request gets the web page and the next
        // one the error.
        if (std::exchange(switches.hasHtmlAnswer, false)) return HttpResponse{200, "<html><body>Bad gateway</body></html>"};
        if (const int error = std::exchange(switches.nextBackendError, 0)) return practice::ToResponse({{"error", std::to_string(error)}});
    }
    std::optional<HttpResponse> answer;
    if (!Guarded("web request", [&] { answer = house->desk.Answer(request); })) answer = HttpResponse{500};
    return answer;
}

std::size_t PracticeService::LargestBody(const HttpRequest& request) const { return house->desk.LargestBody(request); }

// --- Connections

void PracticeService::OnConnected(GameSession& session) {
    people[&session] = nullptr;
}

void PracticeService::OnDisconnected(GameSession& session) {
    // Taken out of the map before anybody is told, so the features no longer meet this connection
    // there.
    const auto ended = people.extract(&session);
    if (ended) Forget(std::move(ended.mapped()));
}

// First he is gone, then everybody hears of it.
void PracticeService::Forget(std::unique_ptr<practice::Player> player) {
    // Null when nobody had logged in, or when a second login has already taken his place.
    if (!player) return;
    // Without a session, whatever is sent to him while he leaves is dropped. The object itself
    // lives until the desk is done with him.
    player->session = nullptr;
    house->people.Leave(*player);
    house->desk.Leave(*player);
}

void PracticeService::OnRequest(GameSession& session, const GameRequest& request) {
    if (switches.isGameSilent) return;
    // The only request that is heard without a player; a login that fails unexpectedly closes the
    // connection.
    if (const auto* login = std::get_if<LoginRequest>(&request)) {
        if (!Guarded("game login", [&] { LogIn(session, *login); })) session.Close("error");
        return;
    }
    const auto found = people.find(&session);
    if (found == people.end() || !found->second) return session.Close("login required");
    practice::Player& player = *found->second;
    // The handler for all other exceptions has to stay last: it closes the connection, while a
    // refusal or a database error only gets an answer.
    try {
        Hear(player, request);
    } catch (const practice::Refusal& refusal) {
        player.Send(refusal.command, refusal.arguments);
    } catch (const practice::DatabaseError& error) {
        log::Error("game request: {}", error.what());
        player.SendError(practice::NOT_OFFERED);
    } catch (const ProtocolError&) {
        throw; // the client's fault, and nothing has been done
    } catch (const std::exception& error) {
        log::Write(LogLevel::EXCEPTION, fmt::format("game request: {}; client disconnected", error.what()));
        session.Close("error"); // the client returns, and starts from what is true
    }
}

void PracticeService::Hear(practice::Player& player, const GameRequest& request) {
    if (const auto* extension = std::get_if<ExtensionRequest>(&request))
        house->desk.Hear(player, ToCommand(extension->command), extension->parameters);
    else
        house->desk.Hear(player, std::get<PublicMessageRequest>(request).message);
}

void PracticeService::LogIn(GameSession& session, const LoginRequest& request) {
    if (!switches.answersLogins) return;
    const auto refuse = [&](const std::string& why) {
        session.Send(SocketEvent::LOGIN_ERROR, {.errorMessage = why, .errorCode = -1});
    };
    if (!switches.nextLoginError.empty()) return refuse(std::exchange(switches.nextLoginError, ""));
    if (request.zone != zone) return refuse(refusals::WRONG_ZONE);
    const auto uid = house->sessions.Find(request.user);
    if (!uid) return refuse(refusals::UNKNOWN_SESSION);
    const auto account = house->accounts.Find(*uid);
    const auto place = people.find(&session);
    // The last condition turns down a second login on the same connection, which already has its
    // player.
    if (!account || place == people.end() || place->second) return refuse(refusals::NO_USER_DATA);

    // Who logs in a second time takes the place of the first.
    for (auto& [other, player] : people) {
        // This connection has no player yet and is passed over. Forget empties the pointer but
        // leaves the entry, so `place` stays valid and the later disconnection finds nobody to
        // forget.
        if (!player || player->account != account) continue;
        Forget(std::move(player));
        other->Close("kick");
    }

    auto player = std::make_unique<practice::Player>();
    player->id = account->uid;
    player->uid = account->Uid();
    player->client = FirstCharacters(request.parameters.GetOr<Utf>("client", ""), 16);
    player->account = account;
    player->session = &session;
    // People keeps the bare address, which stays the same when the owning pointer moves into the
    // map.
    house->people.Enter(*player);
    place->second = std::move(player);
    // The desk's Login runs while the arguments are built, so anything it sends to the player goes
    // out before this answer.
    place->second->Send(SocketEvent::LOGIN, SocketEventData{.user = {account->uid, account->name},
                                                            .zone = zone,
                                                            .roomCount = Int(Lobby().Tables().size()),
                                                            .data = house->desk.Login(*place->second)});
}

// --- For operators and tests

practice::Lobby& PracticeService::Lobby() {
    return features->lobby;
}

practice::Player* PracticeService::FindPlayer(std::string_view name) {
    return house->people.FindByName(name);
}

void PracticeService::PutIntoRoom(practice::Player& player, const std::string& name) {
    // The lobby is one shared room. Any other name makes a new room each time: two calls with
    // "slots" give two rooms with different ids.
    house->people.Move(player, name == "lobby" ? Lobby().MainRoom() : house->people.NewRoom(name));
}

} // namespace pino
