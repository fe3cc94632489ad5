#pragma once
#include "connection/backend/BackendRequestCommand.h"
#include "connection/backend/MembershipCommand.h"
#include "core/views/IClanView.h"
#include "events/ClanEvent.h"
#include "people/ClanMembership.h"
#include "wiring/BaseView.h"

namespace pino {

class IServer;
class KavrinUser;

// The first page of the clan area: how the clan stands and all that one can do for it. Without a clan it leads to one.
class ClanHouseView : public BaseView, public IClanView {
public:
    Signal<> onPreviousClan, onNextClan;

    void OnInstantiate() override;
    void UpdateListeners(bool toAdd) override;
    void SetMembership(ClanMembershipPtr newMembership) override;

private:
    void Connect(const char* button, ClanEvent event);
    void Refresh();
    void ShowStatus(const ClanData& data);
    void ChangeStatus();
    void OnClansChanged();

    ClanMembershipPtr membership;
    Inject<KavrinUser> user{this};
};

class ClanLeaveCommand : public MembershipCommand {
    void Execute() override;
    void Leave();
    void OnComplete(const Json& answer) override;
    Inject<IServer> server{this};
    Inject<KavrinUser> user{this};
};

} // namespace pino
