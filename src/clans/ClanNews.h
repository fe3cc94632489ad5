#pragma once
#include "clans/ClanRecords.h"
#include "clans/ClanTexts.h"
#include "runtime/Routine.h"
#include "wiring/Command.h"

namespace pino {

class IServer;
class KavrinUser;
class ScreenModel;
class World;
struct ClanReminders;

// Keeps the lists of members fresh, in every scene.
class ClanUpdateService : public Injectable, public Tracked {
public:
    void Init(); // after each login
    void RequestUpdate(int cid);

private:
    static Routine Refresh(Ref<ClanUpdateService> self);
    Inject<IServer> server{this};
    Inject<KavrinUser> user{this};
    Inject<World> world{this};
    RoutineHandle running;
};

class StartClanUpdatesCommand : public Command {
    void Execute() override { updates->Init(); }
    Inject<ClanUpdateService> updates{this};
};

// --- What the game server tells of the user's clans. It counts in every scene; whoever plays reads of it in the lobby.

class ClanNewsCommand : public Command {
protected:
    bool LearnsFromMessages() const; // what waits in his inbox
    void Tell(IconType icon, ClanText text);
    Wait WhileWriting() const;
    Inject<KavrinUser> user{this};
    Inject<World> world{this};
    Inject<ScreenModel> screens{this};

private:
    Inject<class NewsService> newsService{this};
};

class ClanCreatedClanCommand : public ClanNewsCommand {
    void Execute() override;
};
class ClanDataChangedCommand : public ClanNewsCommand {
    void Execute() override;
    Inject<ClanUpdateService> updates{this};
};
class ClanMembersReceivedCommand : public ClanNewsCommand {
    void Execute() override;
};
class ClanMemberStatusChangedCommand : public ClanNewsCommand {
    void Execute() override;
    Inject<ClanUpdateService> updates{this};
};
class ClanKickMemberCommand : public ClanNewsCommand {
    void Execute() override;
};
class ClanReceivedApplicationsCommand : public ClanNewsCommand {
    void Execute() override;
    Routine TellOf(int count);
    void Show();
    ClanMembershipPtr membership;
};
class ClanInvitationReceivedCommand : public ClanNewsCommand {
    void Execute() override;
    Routine TellOf(ClanText invitation);
    void Show();
    Inject<ClanReminders> reminders{this};
};

} // namespace pino
