#pragma once
#include "practice/Lobby.h"
#include "practice/table/GameTable.h"

namespace pino {

// A table at which people play: brings them together with the game and settles what it was about.
class TableRoom : public ITableHost {
public:
    TableRoom(Lobby& lobby, Table& table);
    ~TableRoom() override;

    void OnRequest(Player& player, ServerCommandTypes command, const TypedArray& arguments);
    // A computer player takes the seat.
    void Leave(Player& player, bool isOnPurpose);
    void Step();
    int SeatOf(const Player& player) const;
    const GameTable& Game() const { return *game; }

    void Send(int seat, ServerCommandTypes command, TypedArray arguments) override;
    void Send(int seat, ServerCommandTypes command, TypedObject parameters) override;
    void OnTimeExpired(int seat) override;
    void OnGameOver(const TableResult& result) override;
    void OnClosed() override { isClosed = true; }

private:
    template <class T>
    void SendTo(int seat, ServerCommandTypes command, const T& content);

    Lobby& lobby;
    Table& table;
    std::unique_ptr<GameTable> game;
    bool isGameOver = false; // leaving is free
    bool isClosed = false;
};

} // namespace pino
