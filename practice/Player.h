#pragma once
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "base/Log.h"
#include "net/GameSession.h"
#include "practice/Accounts.h"
#include "protocol/ServerErrors.h"

namespace pino::practice {

struct Table;

// For requests that this service does not offer or the player has no right to: clients show a general text.
constexpr auto NOT_OFFERED = ServerErrorType(29);

// Why a request is not granted: what the client gets instead.
struct Refusal {
    ServerCommandTypes command;
    TypedArray arguments;

    explicit Refusal(ServerCommandTypes aCommand, TypedArray theArguments = {})
        : command(aCommand), arguments(std::move(theArguments)) {}
    explicit Refusal(ServerErrorType error) : Refusal(ServerCommandTypes::ERROR, TypedArray{Short(error)}) {}
};

// Somebody who is there to play: a person, or a computer player.
struct Player {
    int id = 0;
    std::string uid; // "17"; computer players: "npc3"
    std::string client;
    std::shared_ptr<Account> account;
    GameSession* session = nullptr; // none for computer players, and for those who are leaving
    SocketRoom room;                // where the client is; changed by People::Move
    Table* table = nullptr;
    bool seesTableList = false;
    bool hasArrived = false; // asked for the lobby since the login

    bool IsComputer() const { return account->uid < 0; }
    const std::string& Name() const { return account->name; }
    bool IsInLobby() const { return room.name == "lobby"; }
    bool IsPlaying() const; // at a table that has begun
    bool HasPremium(const Clock& clock) const { return account->HasPremium(clock); }
    // As other clients read it.
    TypedArray Info(const Clock& clock) const;
    // Nothing for computer players. What is queued goes first. Whoever tells many is not held up by one who cannot be
    // told: a message that fails is logged and left out.
    template <class... Args>
    void Send(Args&&... args) {
        SendQueued();
        if (session) Guarded("message to a player", [&] { session->Send(std::forward<Args>(args)...); });
    }
    void SendError(ServerErrorType error) { Send(ServerCommandTypes::ERROR, TypedArray{Short(error)}); }

    // News for many at once go out little by little: everybody's next answer would have to wait for them.
    using News = std::shared_ptr<const std::function<void(GameSession&)>>;
    template <class... Args>
    static News MakeNews(Args... args) {
        return std::make_shared<const std::function<void(GameSession&)>>(
            [=](GameSession& session) { session.Send(args...); });
    }
    void Queue(const News& news) {
        if (session) queued.push_back(news);
    }
    // Returns how many there were.
    int SendQueued();

private:
    std::vector<News> queued;
};

} // namespace pino::practice
