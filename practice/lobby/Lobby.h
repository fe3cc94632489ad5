#pragma once
#include <memory>
#include <nlohmann/json_fwd.hpp>
#include <unordered_map>
#include <vector>

#include "base/Clock.h"
#include "base/Random.h"
#include "practice/lobby/ComputerPlayers.h"
#include "practice/lobby/Table.h"

namespace pino::practice {

struct House;

// The house's share of the stakes, and what a missed bid costs besides its points: no chips.
inline constexpr float TRIBUTE = 0.1f, DOWNBID = 0;

// All tables, and the list of the waiting ones that clients see. Whatever is not allowed throws a Refusal.
class Lobby {
public:
    explicit Lobby(House& house);
    ~Lobby();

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
    bool HasAsked(const Player& player) const; // a host, who has not answered yet
    // The waiting table, the request for one, or the game, where a computer player takes over. Who leaves
    // other people in a game on purpose may not play for a while.
    void Leave(Player& player, bool isOnPurpose = true);

    void Step();

    // None when these terms suit the player.
    std::optional<Refusal> FindRefusal(const Player& player, const TableTerms& terms) const;
    // A table for exactly these, at once.
    void StartMatch(const TableTerms& terms, const std::vector<Player*>& players, IMatch& match);
    // A game of players whom nobody watches, which counts as any other. Points by seat.
    QuickGame StartUnseen(const TableTerms& terms);
    void CountUnseen(const TableTerms& terms, const std::vector<Player*>& players, const std::vector<int>& points);
    const std::vector<std::unique_ptr<Table>>& Tables() const { return tables; }
    ComputerPlayers& Computers() { return computers; }

private:
    Lobby(House& house, std::uint64_t seedOfPeople);
    friend class TableRoom;

    // --- What clients ask for

    void OnMainLobby(Player& player, const TypedArray& arguments);
    void OnAutoReconnect(Player& player, const TypedArray& arguments);
    bool ReturnToTable(Player& player);
    void OnGameList(Player& player, const TypedArray& arguments);
    void OnUnsubscribe(Player& player, const TypedArray& arguments);
    void OnOpen(Player& player, const TypedArray& arguments);
    void OnJoin(Player& player, const TypedArray& arguments);
    void CheckCompany(const Player& player, int tableId);
    bool IsGoodCompany(const Player& player, const Table& table) const;
    void OnTraining(Player& player, const TypedArray& arguments);
    void OnQuickPlay(Player& player, const TypedObject& parameters);
    void OnRequestAnswer(Player& player, const TypedArray& arguments);
    void OnRoomLeft(Player& player, const SocketRoom& room);
    void Forget(Player& player);

    Table* Find(int id);
    void CountAll();
    void SendNews();
    TypedArray Entry(const Table& table, bool canEverJoin) const;
    static bool Suits(const Player& player, const TableTerms& terms);
    // To all who follow the list.
    void Tell(ServerCommandTypes command, const TypedArray& arguments);
    void Seat(Table& table, Player& player);
    void SitDown(Table& table, Player& player); // nobody hears of it
    // What he has asked for, except for the table that he asks for again.
    void Withdraw(Player& player, const Table* wanted = nullptr);
    void Answer(Table& table, Player& asker, bool isAccepted);
    void Unlist(Table& table);
    // For a table at which something went wrong: it ends, and its people return to the lobby.
    void Abort(Table& table);
    bool SendPoorAway(Table& table);
    void Start(Table& table);
    void StepWaiting(Table& table);
    void RemoveEnded();
    // Tables at which people play outlast the program.
    void Store(const Table& table);
    static void ForgetTable(House& house, int tableId);
    void RestoreTables();
    void Restore(int id, const nlohmann::json& saved);
    void CheckTerms(const Player& player, const TableTerms& terms) const;

    House& house;
    const Clock& clock;
    Random random, unseenSeeds; // games that nobody sees change nothing for those that are seen
    ComputerPlayers computers;
    std::vector<std::unique_ptr<Table>> tables;
    SocketRoom lastMainRoom;
    double nextCount = 0;
    std::size_t nextToHear = 0;
    std::unordered_map<int, double> bans; // by uid, until when
    int lastTableId = 0;
};

} // namespace pino::practice
