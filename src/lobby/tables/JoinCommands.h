#pragma once
#include "core/popups/MessagePopupConfig.h"
#include "lobby/tables/GamelistEntry.h"
#include "protocol/Value.h"
#include "runtime/text/Localisation.h"
#include "wiring/Command.h"

namespace pino {

class GameModel;
class GamelistModel;
class IAnalyticsService;
class IServer;
class ITournamentNews;
class KavrinUser;
class World;
struct RoomModel;

// A notice that ends by itself when the game begins.
void TellPlayer(World& world, IconType icon, const std::string& headline, const std::string& message,
                const TextValues& values = {});

void TellNoAnswer(World& world); // until he has his seat after all

// What a table asks for and the player lacks.
struct Lack {
    const char *headline, *message; // terms
    TextValues values = {};
};
std::optional<Lack> StakeLack(const KavrinUser& user, int stake); // newcomers play for little
std::optional<Lack> SkillOrTrustLack(const KavrinUser& user, int skill, int trust);
std::optional<Lack> LackFor(const KavrinUser& user, const GamelistEntry& entry);
bool Tell(World& world, const std::optional<Lack>& lack); // whether there is one

// Asks for a seat. Until the answer is there the table's row says so.
class SeatCommand : public Command {
protected:
    void AskForSeat(const GamelistEntryPtr& entry, TypedArray question); // without an entry nothing shows it
    Inject<GamelistModel> model{this};
    Inject<IServer> server{this};
    Inject<World> world{this};

private:
    Routine GiveUp(int id, int attempt);
};

// A tap on a table. Says why when the player may not join; the server checks again.
class JoinRequestCommand : public SeatCommand {
public:
    void Execute() override;

private:
    void Join();
    Inject<GameModel> table{this};
    Inject<ITournamentNews> tournaments{this};
    Inject<KavrinUser> user{this};
};

// At the table that the player wants to join sits somebody whom he ignores, which is his choice, or who ignores him.
class ReceiveUserRelationshipCommand : public SeatCommand {
public:
    void Execute() override;
};

class EndJoiningCommand : public Command {
public:
    void Execute() override;

protected:
    Inject<GamelistModel> model{this};
};

// Leaves the table at which the player waits, and takes back that he asked for a seat. With a payload: because "play now"
// was cancelled.
class LeaveWaitingTableCommand : public EndJoiningCommand {
public:
    void Execute() override;

private:
    Inject<class IAdService> ads{this};
    Inject<IAnalyticsService> analytics{this};
    Inject<IServer> server{this};
};

// Too few chips for a seat, another game or whatever he wants to buy. The shop has more, where there is one.
class NotEnoughChipsPopupCommand : public Command {
public:
    void Execute() override;

private:
    Inject<IAnalyticsService> analytics{this};
    Inject<IServer> server{this};
    Inject<RoomModel> rooms{this};
    Inject<World> world{this};
};

// The server does not let the player join: too little skill or trust.
class RefusedCommand : public EndJoiningCommand {
public:
    void Execute() override;

private:
    Inject<World> world{this};
};

// ... or he has left another one too early.
class BannedFromNewGameCommand : public EndJoiningCommand {
public:
    void Execute() override;

private:
    Inject<World> world{this};
};

} // namespace pino
