#pragma once
#include "practice/lobby/Lobby.h"
#include "practice/lobby/Standing.h"
#include "practice/table/GameTable.h"

namespace pino::practice {

// A table at which people play: brings them together with the game and settles what it was about.
class TableRoom : public ITableHost {
public:
    TableRoom(Lobby& lobby, Table& table);
    // A table that Save has described in another run of the service. It sleeps until the first of its people is back.
    TableRoom(Lobby& lobby, Table& table, const nlohmann::json& saved);
    ~TableRoom() override;

    // All that clients at a table may ask for.
    static constexpr std::array REQUESTS{
        ServerCommandTypes::PINO_BID,          ServerCommandTypes::PINO_PASS,         ServerCommandTypes::PINO_REQUEST_DAPP,
        ServerCommandTypes::PINO_SEND_DAPP,    ServerCommandTypes::PINO_CALLING,      ServerCommandTypes::PINO_CALLING_TRADE,
        ServerCommandTypes::PINO_ANNOUNCEMENT, ServerCommandTypes::PINO_TRADING,      ServerCommandTypes::PINO_MELD,
        ServerCommandTypes::PINO_MELD_SEEN,    ServerCommandTypes::PINO_GIVE_UP,      ServerCommandTypes::PLAY_CARD,
        ServerCommandTypes::CHECK_LAST_TRICK,  ServerCommandTypes::COMMON_C_PAUSE,    ServerCommandTypes::COMMON_C_CONTINUE,
        ServerCommandTypes::COMMON_C_VOTE_YES, ServerCommandTypes::COMMON_C_VOTE_NO};
    static SocketRoom RoomOf(const Table& table);

    void OnRequest(Player& player, ServerCommandTypes command, const TypedArray& arguments);
    // A computer player takes the seat.
    void Leave(Player& player, bool isOnPurpose);
    // Who has left the waiting table, or the tournament's waiting room, when the game had just begun does not know that yet,
    // and loses nothing. False: it is too late for that.
    bool LetGo(Player& player);
    // Nobody is asked so soon whether he really wants to leave: he has left the slot machine, and doesn't know of it yet.
    bool HasJustBegun() const { return !isGameOver && lobby.clock.RealTime() - start < 1; }

    // Whoever loses the connection, or lets the time run out, can come back until the game is over.
    void KeepSeat(Player& player);
    bool Return(Player& player); // false: there is no seat for this player
    void GiveUpSeat(const Player& player);
    bool IsAwaited() const { return !absent.empty(); }
    // From the last round on, until everybody has agreed to another game.
    bool IsGameOver() const { return isGameOver; }

    // Whose connection is cut comes back to a running game, and to another one that he has said yes to.
    bool IsExpectedBack(const Player& player) const { return !IsGameOver() || game->WantsAnotherGame(SeatOf(player)); }

    // When a game begins: nobody shall spend what he plays for. Repeated it takes nothing more.
    void TakeStakes();
    // The game will never be over: whoever has not left it has his stake again.
    void GiveStakesBack() { GiveStakesBack(lobby.house, table.id, gameKey, SavePeople()); }
    static void GiveStakesBack(House& house, int tableId, const std::string& gameKey, const nlohmann::json& people);
    // The time is over: everybody has what he has.
    void CallOff();

    void Step();
    nlohmann::json Save() const;
    // Something has happened since the last call.
    bool TakeChange() { return std::exchange(isChanged, false) && !isGameOver && !isClosed; }
    int SeatOf(const Player& player) const;
    const GameTable& Game() const { return *game; }

    void Send(int seat, ServerCommandTypes command, TypedArray arguments) override;
    void Send(int seat, ServerCommandTypes command, TypedObject parameters) override;
    void OnTimeExpired(int seat) override;
    void OnGameOver(const TableResult& result) override;
    void OnAnotherGame() override;
    void OnClosed() override;

private:
    struct Absent {
        std::shared_ptr<Account> account;
        int seat;
        std::unique_ptr<Player> standIn; // none once a computer player has taken over
    };

    std::vector<Absent>::iterator FindAbsent(const Player& player);
    TableOptions Options() const;
    TypedArray PreSetup() const;
    TypedArray Setup() const;
    void TakeOver(int seat);
    void ForgetAbsent();
    void AwaitMissing(double passed);
    void TellLeft(const Player& player);
    void TellJoined(int seat); // all others
    void SendAway(Player& player);
    void Abandon(const std::shared_ptr<Account>& account);
    nlohmann::json SavePeople() const;
    void TellRound(const TableRound* round, const std::shared_ptr<Account>& gone = nullptr);
    void PayOut(const PlayedGame& played, const std::vector<Progress>& progress);
    template <class T>
    void SendTo(int seat, ServerCommandTypes command, const T& content);

    Lobby& lobby;
    Table& table;
    std::unique_ptr<GameTable> game;
    std::string gameKey; // of the ledger
    double start = lobby.clock.RealTime();
    std::vector<Absent> absent;
    double lastStep = lobby.clock.FrameTime();
    double missedFor = 0; // seconds that others have waited for them
    bool isPatient = true;
    bool isGameOver = false; // leaving is free
    bool isClosed = false;
    bool isAsleep = false;
    bool isChanged = true;
};

} // namespace pino::practice
