#include "practice/PracticeService.h"

#include <charconv>

#include "base/Encoding.h"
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

ServerCommandTypes ToCommand(const std::string& text) {
    int command = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), command);
    if (error != std::errc() || end != text.data() + text.size()) throw ProtocolError("a command that is no number");
    return ServerCommandTypes(command);
}

} // namespace

PracticeService::PracticeService(const Clock& clock, PracticeOptions options)
    : house(std::make_unique<practice::House>(clock, std::move(options))),
      features(new practice::Features{*house}),
      switches(house->switches) {}

PracticeService::~PracticeService() = default;

void PracticeService::Step() {
    house->desk.Step();
}

std::optional<HttpResponse> PracticeService::OnHttp(const HttpRequest& request) {
    if (switches.isBackendSilent && request.Path() != "/entry_points/version.php") return {};
    return house->desk.Answer(request);
}

// --- Connections

void PracticeService::OnConnected(GameSession& session) {
    people[&session] = nullptr;
}

void PracticeService::OnDisconnected(GameSession& session) {
    Forget(people[&session]);
    people.erase(&session);
}

void PracticeService::Forget(std::unique_ptr<Player>& player) {
    if (!player) return;
    house->people.Leave(*player);
    house->desk.Leave(*player);
    player = nullptr;
}

void PracticeService::OnRequest(GameSession& session, const GameRequest& request) {
    if (switches.isGameSilent) return;
    if (const auto* login = std::get_if<LoginRequest>(&request)) return LogIn(session, *login);
    Player* player = people[&session].get();
    if (!player) return session.Close("login required");
    try {
        if (const auto* extension = std::get_if<ExtensionRequest>(&request))
            house->desk.Hear(*player, ToCommand(extension->command), extension->parameters);
        else
            house->desk.Hear(*player, std::get<PublicMessageRequest>(request).message);
    } catch (const Refusal& refusal) {
        player->Send(refusal.command, refusal.arguments);
    }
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
    if (!account || people[&session]) return refuse(refusals::NO_USER_DATA);

    // Who logs in a second time takes the place of the first.
    for (auto& [other, player] : people) {
        if (!player || player->account != account) continue;
        Forget(player);
        other->Close("kick");
    }

    auto player = std::make_unique<Player>();
    player->id = account->uid;
    player->uid = account->Uid();
    player->client = FirstCharacters(request.parameters.GetOr<Utf>("client", ""), 16);
    player->account = account;
    player->session = &session;
    session.Send(SocketEvent::LOGIN, {.user = {account->uid, account->name},
                                      .zone = zone,
                                      .roomCount = Int(Lobby().Tables().size()),
                                      .data = house->desk.Login(*player)});
    house->people.Enter(*player);
    people[&session] = std::move(player);
}

// --- For operators and tests

pino::Lobby& PracticeService::Lobby() {
    return features->lobby;
}

Player* PracticeService::FindPlayer(std::string_view name) {
    return house->people.FindByName(name);
}

void PracticeService::PutIntoRoom(Player& player, const std::string& name) {
    house->people.Move(player, name == "lobby" ? Lobby().MainRoom() : house->people.NewRoom(name));
}

} // namespace pino
