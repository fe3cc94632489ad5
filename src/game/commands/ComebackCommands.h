#pragma once
#include "connection/server/ConnectionCommands.h"
#include "game/commands/SetupCommands.h"

namespace pino {

class CardSelection;
class IServer;
class PlayerTime;
class RestartTableModel;

// The client comes back to a table whose round is under way: one message instead of all that it has missed.
class SynchronizeCommand : public RoundCommand {
    Inject<IServer> server{this};
    Inject<PlayerTime> playerTime{this};
    Inject<RestartTableModel> votes{this};
    Inject<RoomModel> rooms{this};

public:
    void Execute() override;

private:
    Routine TakeUp(std::size_t position);
    void ShowHands(std::size_t& position);
    void TakeUpPhase(GamePhase phase, std::size_t position);
    bool IsFirstRound() const; // it may also be still to come

    void TakeUpBidding(std::size_t position);
    void TakeUpDabb(std::size_t position);
    void TakeUpCalling(std::size_t position);
    void TakeUpAnnouncing(std::size_t position);
    void TakeUpMelding(std::size_t position);
    void TakeUpPlaying(std::size_t position);
    void TakeUpTrading(std::size_t position);
    void TakeUpVote();

    CardPlayerPtr ReadSeat(std::size_t position) const { return table->PlayerAt(Message().Get<Byte>(position)); }
    void SetDeclarer(const CardPlayerPtr& declarer, int bid);
    void SetGame(std::size_t position);
    void LayAway(const CardPlayerPtr& declarer, std::optional<std::size_t> position = {});
    void AddMeldPoints(std::size_t position);
    bool HasSameHand(std::vector<CardFace> chosen = {}) const;
    void ChooseAgain(CardSelection& selection, const std::vector<CardFace>& chosen);
    std::vector<CardMove> TakeUpTrick(const std::vector<CardFace>& faces);

    std::vector<CardFace> handBefore, laidAwayBefore, tradedBefore; // before the cut
    PinoGameType gameBefore{};
    int bidBefore = 0;
    CardFace callBefore;
    std::optional<std::vector<MeldingType>> meldsBefore;
    bool owesResult = false; // of the round: the player has not closed it
    std::optional<bool> lostVote; // perhaps: nobody has answered it
};

// The own time ran out, and the user has said whether he goes on. The server takes him back ten seconds later at the
// earliest.
class ReconnectingGameCommand : public RoomRequestCommand {
    Inject<Clock> clock{this};
    Inject<GameModel> table{this};

public:
    static constexpr int patience = 10;
    void Execute() override;
};

// His game has ended without him: nobody asks any more whether he goes back, nor counts down to it.
class SeatLostCommand : public Command {
public:
    void Execute() override;
};

// What greets the player in the lobby waits until he has said whether he goes back to his table, and is left for the next
// visit if he does.
class AwaitComebackCommand : public Command {
public:
    void Execute() override;

private:
    Routine Wait();
    Inject<RoomModel> rooms{this};
};

// --- Another game with the same people

class VoteRestartTableCommand : public Command {
    Inject<IServer> server{this};
    Inject<RestartTableModel> votes{this};

public:
    void Execute() override;
};

class RestartTableCommand : public TableCommand {
    Inject<RestartTableModel> votes{this};

public:
    void Execute() override;
};

} // namespace pino
