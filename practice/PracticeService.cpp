#include "practice/PracticeService.h"

#include <charconv>
#include <sstream>

#include "base/Encoding.h"
#include "base/Log.h"
#include "practice/Standing.h"
#include "practice/TableRoom.h"
#include "protocol/TableRecords.h"

namespace pino {

namespace {

constexpr const char* zone = "pino";

// Why a login to the game server is refused, as the client reads it.
namespace refusals {
constexpr const char* WRONG_ZONE = "1";
constexpr const char* UNKNOWN_SESSION = "2";
constexpr const char* NO_USER_DATA = "3";
} // namespace refusals

TypedObject Subscription(const Player& player) {
    return {{"uid", Int(player.account->uid)},
            {"manageUrl", ""},
            {"hasSubscription", false},
            {"premiumExpiryDate", ""},
            {"paymentType", Int(0)}};
}

Long SecondsOfPremium(const Player& player, const Clock& clock) {
    const auto left = player.account->premiumUntil - clock.Now();
    return std::max<Long>(0, std::chrono::duration_cast<std::chrono::seconds>(left).count());
}

} // namespace

PracticeService::PracticeService(const Clock& aClock, PracticeOptions theOptions)
    : clock(aClock),
      options(std::move(theOptions)),
      accounts(options.accounts),
      sessions(clock),
      backend(clock, options, switches, accounts, sessions),
      lobby(clock, accounts, options.seed, options.computerPlayers) {}

PracticeService::~PracticeService() = default;

void PracticeService::Step() {
    lobby.Step();
}

// --- Connections

void PracticeService::OnConnected(GameSession& session) {
    people[&session] = nullptr;
}

void PracticeService::OnDisconnected(GameSession& session) {
    if (const auto& player = people[&session]) lobby.Forget(*player);
    people.erase(&session);
}

void PracticeService::OnRequest(GameSession& session, const GameRequest& request) {
    if (switches.isGameSilent) return;
    if (const auto* login = std::get_if<LoginRequest>(&request)) return LogIn(session, *login);
    Player* player = people[&session].get();
    if (!player) return session.Close("login required");
    if (const auto* extension = std::get_if<ExtensionRequest>(&request)) {
        int command = 0;
        const std::string& text = extension->command;
        const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), command);
        if (error != std::errc() || end != text.data() + text.size())
            throw ProtocolError("a command that is no number");
        try {
            Handle(*player, ServerCommandTypes(command), extension->parameters);
        } catch (const Refusal& refusal) {
            player->Send(refusal.command, refusal.arguments);
        }
    } else {
        player->SendError(NOT_OFFERED); // chat
    }
}

void PracticeService::LogIn(GameSession& session, const LoginRequest& request) {
    if (!switches.answersLogins) return;
    const auto refuse = [&](const std::string& why) {
        session.Send(SocketEvent::LOGIN_ERROR, {.errorMessage = why, .errorCode = -1});
    };
    if (!switches.nextLoginError.empty()) return refuse(std::exchange(switches.nextLoginError, ""));
    if (request.zone != zone) return refuse(refusals::WRONG_ZONE);
    const auto uid = sessions.Find(request.user);
    if (!uid) return refuse(refusals::UNKNOWN_SESSION);
    const auto account = accounts.Find(*uid);
    if (!account || people[&session]) return refuse(refusals::NO_USER_DATA);

    // Who logs in a second time takes the place of the first.
    for (auto& [other, player] : people) {
        if (!player || player->account != account) continue;
        lobby.Forget(*player);
        player = nullptr;
        other->Close("kick");
    }

    auto player = std::make_unique<Player>();
    player->id = account->uid;
    player->uid = std::to_string(account->uid);
    player->client = FirstCharacters(request.parameters.GetOr<Utf>("client", ""), 16);
    player->account = account;
    player->session = &session;

    TypedObject data{
        {"params", TypedArray{TRIBUTE, DOWNBID, TypedArray()}},
        {"clans", TypedArray()},
        {"tnmnts", TypedArray()},
        {"loginRewardLevel", Short(0)},
        {"subscriptionInfo", Subscription(*player)},
        {"roundsPlayed", Int(account->roundsPlayed)},
        {"chips", Int(account->chips)},
        {"dbid", player->uid},
        {"premium", SecondsOfPremium(*player, clock)},
        {"friends", UtfArray()},
        {"ignore", UtfArray()},
        {"level", TypedArray{Short(account->level), Int(account->experience), Int(0),
                             Int(ExperienceFor(account->level)), Short(MAX_LEVEL)}},
        {"settings", TypedArray{"tbl_2", "cb_1"}},
    };
    session.Send(SocketEvent::LOGIN, {.user = {account->uid, account->name},
                                      .zone = zone,
                                      .roomCount = Int(lobby.Tables().size()),
                                      .data = data});
    lobby.Enter(*player);
    people[&session] = std::move(player);
}

// --- Requests

void PracticeService::Handle(Player& player, ServerCommandTypes command, const TypedObject& parameters) {
    using enum ServerCommandTypes;
    const TypedArray arguments = parameters.GetOr<TypedArray>(params::ARGUMENTS, {});
    const bool isPlaying = player.table && player.table->isPlaying;
    switch (command) {
        case PING:
            if (switches.answersPings) player.Send(PING);
            break;
        case JOIN_MAIN_LOBBY:
            if (isPlaying) lobby.Leave(player);
            player.Send(SocketEvent::ROOM_JOIN, SocketEventData{.room = lobby.MainRoom()});
            break;
        case RELOAD_MY_USER:
            SendUser(player);
            break;
        case GET_PLAYER_PROFILE:
            SendProfile(player, arguments);
            break;
        case TOURNAMENT_LIST_UPCOMING:
            player.Send(command, TypedArray()); // there are none
            break;
        case GAMELIST:
            lobby.Subscribe(player);
            break;
        case GAMELIST_UNSUBSCRIBE:
            lobby.Unsubscribe(player);
            break;
        case GAME_LIST_ADD:
            OpenTable(player, arguments);
            break;
        case JOIN_GAME:
            // -1 leaves a table that still waits; clients also send it to be sure.
            if (arguments.Get<Int>(0) != -1)
                lobby.Join(player, arguments.Get<Int>(0));
            else if (!isPlaying)
                lobby.Leave(player);
            break;
        case QUICK_PLAY_C_JOIN: {
            const auto wish = ReadRecord<QuickPlayRequestData>(parameters.Get<Record>(params::RECORD));
            lobby.QuickPlay(player, wish.quickPlayMaxBet, wish.quickPlayPlayers,
                            wish.quickPlayAllowCustomRules);
            break;
        }
        case PRIVATE_GAME_RESPONSE:
            lobby.AnswerRequest(player, arguments.Get<Int>(0), arguments.Get<bool>(1));
            break;
        default:
            if (!NeedsMessageCounter(command)) throw Refusal(NOT_OFFERED);
            if (!isPlaying) throw Refusal(ServerErrorType::GAME_ENDED);
            player.table->room->OnRequest(player, command, arguments);
    }
}

void PracticeService::OpenTable(Player& player, const TypedArray& arguments) {
    TableTerms terms;
    terms.rounds = arguments.Get<Short>(0);
    terms.requiredSkill = arguments.Get<Short>(1);
    terms.requiredTrust = arguments.Get<Short>(2);
    // "1,6"
    std::istringstream rules(arguments.Get<Utf>(3));
    for (std::string rule; std::getline(rules, rule, ',');) {
        if (rule.size() != 1 || rule[0] < '0' || rule[0] > '9') throw ProtocolError("a rule that is none");
        terms.rules.push_back(rule[0] - '0');
    }
    terms.stake = arguments.Get<Int>(4);
    terms.privacy = TablePrivacy(arguments.Get<Short>(5));
    terms.seats = arguments.Get<Short>(6);
    lobby.Open(player, std::move(terms));
}

void PracticeService::SendUser(Player& player) {
    TypedObject answer{{"freespinNumber", Int(0)}, {"freespinBet", Int(0)}};
    answer.Set(params::ARGUMENTS,
               TypedArray{SecondsOfPremium(player, clock), Int(player.account->roundsPlayed),
                          Int(player.account->chips), nullptr, Subscription(player)});
    player.Send(ServerCommandTypes::RELOAD_MY_USER, std::move(answer));
}

void PracticeService::SendProfile(Player& player, const TypedArray& arguments) {
    if (arguments.Get<Utf>(0) != player.Name()) return player.SendError(NOT_OFFERED);
    const Account& account = *player.account;
    player.Send(ServerCommandTypes::GET_PLAYER_PROFILE,
                TypedArray{EncodeBase64(account.name), nullptr, float(account.skill), float(account.trust),
                           Int(account.leagueScore), Int(account.elo)});
}

// --- Rooms

void PracticeService::PutIntoRoom(Player& player, const std::string& name) {
    const SocketRoom room = name == "lobby" ? lobby.MainRoom() : SocketRoom{++lastRoomId, name, {}};
    player.Send(SocketEvent::ROOM_JOIN, SocketEventData{.room = room});
}

// --- For operators and tests

Player* PracticeService::FindPlayer(std::string_view name) {
    for (const auto& [session, player] : people)
        if (player && player->Name() == name) return player.get();
    return nullptr;
}

} // namespace pino
