#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <utility>
#include <variant>
#include <vector>

#include "connection/backend/BackendErrorType.h"

namespace pino {

// Names an operation of the backend, what a request for it proves itself with, and what the player sees of it.
struct BackendAction {
    enum Proof { SESSION, GAME_ID }; // before the login there is no session: those requests name the game
    enum Kind {
        QUESTION,   // he waits for the answer: errors are told
        CHANGE,     // he has asked for something to be done: until the answer is there he can't ask for it again
        OPENING,    // ... or to see something, which he no longer wants once he has closed the cover
        LIST,       // whoever shows it says itself that no answer came, and lets him try again: see ShowFailure
        BACKGROUND, // he knows nothing of it: only a refusal is told, and only in the lobby
        REPORT      // ... nor even that
    };
    const char* name;
    Proof proof = SESSION;
    Kind kind = QUESTION;
    // What the service says to a CHANGE that it has made before. To a request whose first answer was lost that is a success,
    // whose answer holds "doneBefore" and nothing else.
    BackendErrorType doneBefore = BackendErrorType::NO_ERROR;

    bool IsCovered() const { return kind == CHANGE || kind == OPENING; }
};

// A field that is a list or an object: written as it is.
struct JsonText {
    std::string text;
};

// What goes to the backend. Made from a record of the feature that asks, such as in shop/ShopRequests.h:
//
//     backend->Send(ClanCreationParameters{.clanname = name, .tag = tag});
class BackendRequest {
public:
    using Value = std::variant<std::string, bool, std::int64_t, double, JsonText>;

    template <class T>
    requires requires { T::action; }
    BackendRequest(const T& record) : action(T::action) {
        record.Fields([&](const char* name, const auto& value) { Add(name, value); });
    }
    BackendAction action;
    std::vector<std::pair<const char*, Value>> fields;
    std::optional<double> longestSilence = {}; // for a QUESTION that cannot wait as long as others: see HttpRequest

    std::string ToJson(const char* proofName, const Value& proof) const;

private:
    void Add(const char* name, std::string value) { fields.emplace_back(name, std::move(value)); }
    void Add(const char* name, JsonText value) { fields.emplace_back(name, std::move(value)); }
    void Add(const char* name, bool value) { fields.emplace_back(name, value); }
    void Add(const char* name, int value) { fields.emplace_back(name, std::int64_t(value)); }
    void Add(const char* name, std::int64_t value) { fields.emplace_back(name, value); }
    void Add(const char* name, double value) { fields.emplace_back(name, value); }
};

} // namespace pino
