#pragma once
#include "clans/ClanDialogView.h"
#include "clans/ClanRecords.h"
#include "connection/backend/BackendRequestCommand.h"
#include "ui/lists/ItemOf.h"

namespace pino {

class ClanUpdateService;
class IServer;
class KavrinUser;
class Questions;
struct WelcomeData;

// Whom is a change of roles about?
class ClanRoleDialogView : public ClanDialogView {
protected:
    bool MayAct() const override;
    ClanRoleChangeData change;
};

// Members for whom something is planned: TemplateId::POPUP_CLAN_PROMOTE.
class ClanPromotePopupView : public ClanRoleDialogView {
public:
    void Init(const ClanRoleChangeData& newChange);
    void UpdateListeners(bool toAdd) override;

private:
    void Ask();
    void OnMembers(const std::vector<ClanMemberPtr>& members);
};

// Looks for people whom the clan could invite: TemplateId::POPUP_CLAN_INVITE.
class ClanInvitePopupView : public ClanRoleDialogView {
public:
    void Init(const ClanRoleChangeData& newChange);
    void UpdateListeners(bool toAdd) override;

private:
    void Search(const std::string& text);
    void OnPlayers(const std::vector<RequestedPlayer>& players);
};

class ClanMemberItemView : public RowOf<ClanMemberRoleData> {
public:
    void OnInstantiate() override;

private:
    void Show(const ClanMemberRoleData& data) override;
};

// --- Commands

// A button beside a role was pressed: whom is it about?
class ClanRoleChangePopupCommand : public Command {
    void Execute() override;
    Inject<World> world{this};
};

// The members who are in question for an action, or people to invite.
class ClanRequestPlayersCommand : public Command {
    void Execute() override;
    void AskForMembers();
    void Listen(bool toAdd);
    void StopListening() { Listen(false); }
    void OnMembers();
    void Search();
    void OnPlayers(const std::vector<RequestedPlayer>& players);
    bool IsCandidate(const ClanMember& member) const;
    const ClanSearchData& Wish() const { return Data<ClanSearchData>(); }
    Inject<ClanUpdateService> updates{this};
    Inject<KavrinUser> user{this};
};

// Asks, and then invites, dismisses, promotes or degrades somebody.
class ClanChangeRoleCommand : public BackendRequestCommand {
    void Execute() override;
    void Change();
    void OnComplete(const Json& answer) override;
    void OnError(int errorCode) override;
    void TellTheOthers();

    ClanMemberRoleData change;
    Inject<Questions> questions{this};
    Inject<IServer> server{this};
    Inject<KavrinUser> user{this};
    Inject<WelcomeData> welcome{this};
    Inject<World> world{this};
};

} // namespace pino
