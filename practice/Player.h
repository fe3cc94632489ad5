#pragma once
#include <memory>
#include <string>

#include "net/GameSession.h"
#include "practice/Accounts.h"
#include "protocol/ServerErrors.h"

namespace pino {

struct Table;

// For requests that this service does not offer or the player has no right to: clients show a general text.
constexpr auto NOT_OFFERED = ServerErrorType(29);

// Somebody who is there to play: a person, or a computer player.
struct Player {
    int id = 0;
    std::string uid; // computer players have "bot" in it
    std::string client;
    std::shared_ptr<Account> account;
    GameSession* session = nullptr; // none for computer players
    Table* table = nullptr;
    bool seesTableList = false;

    bool IsComputer() const { return !session; }
    const std::string& Name() const { return account->name; }
    bool HasPremium(const Clock& clock) const { return account->premiumUntil > clock.Now(); }
    // As other clients read it.
    TypedArray Info(const Clock& clock) const;
    // Nothing for computer players.
    template <class... Args>
    void Send(Args&&... args) const {
        if (session) session->Send(std::forward<Args>(args)...);
    }
    void SendError(ServerErrorType error) const { Send(ServerCommandTypes::ERROR, TypedArray{Short(error)}); }
};

} // namespace pino
