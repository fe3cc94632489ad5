/*
 * Keeps the functions that features register and passes requests, messages and events on to them.
 * What is looked up by name, command or path has a single answerer, and registering a second one
 * throws. Events go through lists instead, in the order of registration, where each feature's call
 * is guarded by itself, except when an account is deleted. Welcome and login answers are built up
 * step by step, each feature adding to what the earlier ones have left.
 */
#include "practice/Desk.h"

#include <nlohmann/json.hpp>

#include "base/Encoding.h"
#include "base/Log.h"

namespace pino::practice {

namespace {

// An entry that is already there stays untouched by emplace, so a second feature for the same key
// ends in a logic_error instead of quietly replacing the first.
template <class Map, class Value>
void AddOnce(Map& map, const typename Map::key_type& key, Value value, const std::string& what) {
    if (!map.emplace(key, std::move(value)).second) throw std::logic_error("two features answer " + what);
}

} // namespace

// The limit counts bytes, not characters: 200 letters "ä" are 400 bytes and too long for the usual
// 256. Such a text becomes empty as a whole, it is not cut.
std::string GatewayRequest::Text(const char* name, std::size_t maxSize) const {
    const auto found = json.find(name);
    if (found == json.end() || !found->is_string()) return "";
    const auto& text = found->get_ref<const std::string&>();
    return text.size() <= maxSize ? text : "";
}

std::optional<int> GatewayRequest::Number(const char* name) const {
    const auto found = json.find(name);
    if (found == json.end()) return {};
    // Integers are turned into text first, so that ToWhole judges both spellings alike. Twelve
    // bytes are enough for "-2147483648", which has eleven. A JSON number such as 3.5 is neither
    // integer nor text and arrives there as "".
    return ToWhole(found->is_number_integer() ? found->dump() : Text(name, 12));
}

HttpResponse ToResponse(const nlohmann::json& answer) {
    // With "replace", bytes that are not valid UTF-8 become a replacement character. The default
    // would throw and lose the whole answer for one damaged text.
    return {200, answer.dump(-1, ' ', false, nlohmann::json::error_handler_t::replace)};
}

// --- Registering

void Desk::AddAction(const std::string& name, Action action) {
    AddOnce(actions, name, std::move(action), name);
}
void Desk::OnMessage(ServerCommandTypes command, Message answer) {
    AddOnce(messages, command, std::move(answer), "message " + std::to_string(int(command)));
}
void Desk::AddRoomMessage(std::function<void(Player&, const std::string&)> hear) {
    if (roomMessage) throw std::logic_error("two features answer messages to a room");
    roomMessage = std::move(hear);
}
void Desk::AddAddress(const std::string& path, Address address) {
    AddOnce(addresses, path, std::move(address), path);
}

// --- Answering

const Desk::Action* Desk::FindAction(const std::string& name) const {
    const auto found = actions.find(name);
    return found == actions.end() ? nullptr : &found->second;
}

const Desk::Address* Desk::FindAddress(const std::string& path) const {
    // The exact path wins, then the longest registered folder: "/media/a/b.png" tries "/media/a/"
    // and then "/media/". Stopping at end 0 keeps end - 1 from wrapping around; it also means that
    // "/" answers for itself alone.
    if (const auto found = addresses.find(path); found != addresses.end()) return &found->second;
    for (auto end = path.rfind('/'); end != path.npos && end > 0; end = path.rfind('/', end - 1))
        if (const auto found = addresses.find(path.substr(0, end + 1)); found != addresses.end()) return &found->second;
    return nullptr;
}

Desk::Http Desk::Answer(const HttpRequest& request) const {
    const Address* address = FindAddress(request.Path());
    return address ? address->answer(request) : HttpResponse{404};
}

// The action is named in the body, which is not read yet, so the most generous action sets the
// limit for all of them. One that allows 1048576 bytes lets 1310720 through here; Gateway::Answer
// checks the decoded text against the action's own limit later.
std::size_t Desk::LargestBody(const HttpRequest& request) const {
    constexpr std::size_t usual = 256 << 10;
    std::size_t largest = usual;
    if (request.Path() == "/gateway_js.php") // a form writes some characters as three; what is large is mostly pictures
        for (const auto& [name, action] : actions) largest = std::max(largest, action.rules.maxSize * 5 / 4);
    if (const Address* address = FindAddress(request.Path())) largest = std::max(largest, address->maxBody);
    return largest;
}

void Desk::Hear(Player& player, ServerCommandTypes command, const TypedObject& parameters) const {
    const auto found = messages.find(command);
    if (found == messages.end()) throw Refusal(NOT_OFFERED);
    found->second(player, parameters);
}

void Desk::Hear(Player& player, const std::string& text) const {
    if (!roomMessage) throw Refusal(NOT_OFFERED);
    roomMessage(player, text);
}

// A feature that fails is left out: the others' share is enough to play.
void Desk::Welcome(const Account& account, Json& answer) const {
    for (const auto& add : welcomes) {
        // The feature writes into a copy, which is taken over only on success. Otherwise a feature
        // that throws halfway would leave half of its share in the answer.
        Json more = answer;
        if (Guarded("welcome", [&] { add(account, more); })) answer = std::move(more);
    }
}

TypedObject Desk::Login(Player& player) const {
    TypedObject answer;
    for (const auto& add : logins) {
        TypedObject more = answer;
        if (Guarded("game login", [&] { add(player, more); })) answer = std::move(more);
    }
    return answer;
}

void Desk::Step() const {
    for (const auto& step : steps) Guarded("service", step);
}

void Desk::Arrive(Player& player) const {
    for (const auto& greet : arrivals) Guarded("player arrived", [&] { greet(player); });
}

void Desk::Leave(Player& player) const {
    for (const auto& leave : leaves) Guarded("player left", [&] { leave(player); });
}

void Desk::Forget(const std::string& uid) const {
    // Not guarded, unlike the other lists: this runs inside the transaction that deletes the
    // account, so a failure has to reach the caller instead of letting the deletion go on without
    // this feature's part.
    for (const auto& forget : forgets) forget(uid);
}

void Desk::RoomLeft(Player& player, const SocketRoom& room) const {
    for (const auto& leave : roomsLeft) Guarded("room left", [&] { leave(player, room); });
}

void Desk::GamePlayed(const PlayedGame& game) const {
    for (const auto& hear : gamesPlayed) Guarded("game played", [&] { hear(game); });
}

void Desk::RoundPlayed(const PlayedRound& round) const {
    for (const auto& hear : roundsPlayed) Guarded("round played", [&] { hear(round); });
}

} // namespace pino::practice
