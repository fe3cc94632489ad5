#pragma once
#include "core/views/IClanView.h"
#include "people/ClanMembership.h"
#include "tournaments/leagues/LeagueView.h"

namespace pino {

struct Term;
struct WelcomeData;

// Clans against clans, and the members of one. Who has no clan sees only the clans.
class ClanLeagueView : public LeagueView, public IClanView {
public:
    void SetMembership(ClanMembershipPtr newMembership) override;
    void SetData(std::shared_ptr<const LeagueData> page) override;

protected:
    std::span<const LeagueKind> Kinds() const override;
    int Cid() const override { return membership ? membership->clanInfo->cid : 0; }

private:
    ClanMembershipPtr membership; // or none
};

// --- The ticket for the league, paid by the clan's bank

class ClanLeagueSubscriptionCommand : public BackendRequestCommand {
    void Execute() override;
    void OnConfirm();
    void OnComplete(const Json& answer) override;
    int Cost() const;

    Inject<KavrinUser> user{this};
    Inject<WelcomeData> welcome{this};
    Inject<World> world{this};
    ClanMembershipPtr clan;
    int cost = 0;
};

class ClanLeagueUnsubscriptionCommand : public BackendRequestCommand {
    void Execute() override;
    void OnConfirm();
    void OnComplete(const Json& answer) override;
    Term TimeLeftText() const;

    Inject<KavrinUser> user{this};
    Inject<World> world{this};
    ClanMembershipPtr clan;
};

} // namespace pino
