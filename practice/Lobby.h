#pragma once
#include <memory>
#include <unordered_map>
#include <vector>

#include "base/Clock.h"
#include "base/Random.h"
#include "practice/ComputerPlayers.h"
#include "practice/Table.h"

namespace pino {

// Why a request is not granted: what the client gets instead.
struct Refusal {
    ServerCommandTypes command;
    TypedArray arguments;

    explicit Refusal(ServerCommandTypes aCommand, TypedArray theArguments = {})
        : command(aCommand), arguments(std::move(theArguments)) {}
    explicit Refusal(ServerErrorType error) : Refusal(ServerCommandTypes::ERROR, TypedArray{Short(error)}) {}
};

// What the house keeps of the stakes, and of the pot when a bid is missed.
inline constexpr float TRIBUTE = 0.1f, DOWNBID = 0.2f;

// All tables, and the list of the waiting ones that clients see. Whatever is not allowed throws a Refusal.
class Lobby {
public:
    Lobby(const Clock& clock, Accounts& accounts, std::uint64_t seed, int computerPlayers);
    ~Lobby();

    // Whoever is logged in, until Forget.
    void Enter(Player& player) { people.push_back(&player); }
    // Leaves everything; the player is gone afterwards.
    void Forget(Player& player);
    // The room of all who do not play, and how busy the house is.
    SocketRoom MainRoom() const;

    // The whole list now, then every change until Unsubscribe or a game.
    void Subscribe(Player& player);
    void Unsubscribe(Player& player) { player.seesTableList = false; }

    void Open(Player& player, TableTerms terms);
    // Asks the host first when the table is private.
    void Join(Player& player, int tableId);
    void QuickPlay(Player& player, int maxStake, int seats, bool allowsRules);
    void AnswerRequest(Player& host, int askerId, bool isAccepted);
    // The waiting table, the request for one, or the game, where a computer player takes over. Who leaves
    // other people in a game on purpose may not play for a while.
    void Leave(Player& player, bool isOnPurpose = true);

    void Step();

    // None when these terms suit the player.
    std::optional<Refusal> FindRefusal(const Player& player, const TableTerms& terms) const;
    const std::vector<std::unique_ptr<Table>>& Tables() const { return tables; }
    ComputerPlayers& Computers() { return computers; }

private:
    friend class TableRoom;

    Table* Find(int id);
    void CountAll();
    void SendNews();
    TypedArray Entry(const Table& table, bool canEverJoin) const;
    static bool Suits(const Player& player, const TableTerms& terms);
    // To all who see the list and all who sit there.
    void Tell(const Table& table, ServerCommandTypes command, const TypedArray& arguments);
    void Seat(Table& table, Player& player);
    void Withdraw(Player& player);
    void Answer(Table& table, Player& asker, bool isAccepted);
    void Unlist(Table& table);
    void Start(Table& table);
    void StepWaiting(Table& table);
    void CheckTerms(const Player& player, const TableTerms& terms) const;

    const Clock& clock;
    Accounts& accounts;
    Random random;
    ComputerPlayers computers;
    std::vector<std::unique_ptr<Table>> tables;
    std::vector<Player*> people;
    SocketRoom lastMainRoom;
    double nextCount = 0;
    std::size_t nextToHear = 0;
    std::unordered_map<int, double> bans; // by uid, until when
    int lastTableId = 0;
};

} // namespace pino
