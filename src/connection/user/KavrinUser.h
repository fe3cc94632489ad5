#pragma once
#include <string>
#include <vector>

#include "base/Ref.h"
#include "people/ClanMembership.h"
#include "runtime/Routine.h"
#include "wiring/Inject.h"

namespace pino {

class EventDispatcher;
class World;

// The subscription that prolongs the premium time by itself.
struct SubscriptionInfo {
    int uid = 0;
    std::string manageUrl = {}; // where it can be ended
    bool hasSubscription = false;
    std::string premiumExpiryDate = {};
    int paymentType = 0;

    static SubscriptionInfo Read(const TypedObject& object);
};

// The player at this device: one for all contexts and for all logins of a run. Setters tell UserEvent.
class KavrinUser : public Injectable, public Tracked {
public:
    const std::string& Uid() const { return uid; }
    const std::string& Name() const { return name; } // on the game server
    void Rename(const std::string& newName); // the service knows it already. Tells AppEvent::USER_CHANGED
    void SetPicture(const std::string& address);
    bool IsMe(const PlayerInfo& player) const {
        return player.uid.empty() ? player.name == name : player.uid == uid;
    }
    // Never none. The seats of a table have records of their own.
    const std::shared_ptr<PlayerInfo>& Info() const { return playerInfo; }

    int Chips() const { return chips; } // -1 before the first login
    void SetChips(int newChips);
    void SetChipsSilently(int newChips) { chips = newChips; }
    int RoundsPlayed() const { return playerInfo->roundsPlayed; }
    void SetRoundsPlayed(int rounds);
    // The highest stake: newcomers play for little.
    static constexpr int newcomerRounds = 20, newcomerStake = 5;
    int MaxBet() const;

    bool HasPremium() const { return PremiumLeft() > 0; }
    double Premium() const { return premium; } // seconds, when the service told of it last
    double PremiumLeft() const; // ... and now; below 0 when it is over
    void SetPremium(double secondsLeft);
    const SubscriptionInfo& Subscription() const { return subscription; }
    void SetSubscription(SubscriptionInfo info);

    double skill = 0;
    double trust = 0; // 1 is 100 %
    int TrustInPercent() const; // rounded: what tables ask for is compared with this
    int elo = 0;
    float leagueScore = 0;
    // From the profile. Tells AppEvent::USER_CHANGED.
    void SetNewData(float newSkill, float newTrust, int newElo);

    std::vector<std::string> friends, ignored; // uids
    bool seenWelcomePopup = false;             // since he came

    // --- Clans: the own one first, then those he is a guest of. Changes tell ClanEvent::CLANS_CHANGED.
    const std::vector<ClanMembershipPtr>& Clans() const { return clans; }
    ClanMembershipPtr MyClan() const; // or none
    ClanMembershipPtr FirstClan() const { return clans.empty() ? nullptr : clans.front(); }
    ClanMembershipPtr GetClan(int cid) const;
    bool IsMyClan(int cid) const { return MyClan() && GetClan(cid) == MyClan(); }
    void AddClan(ClanMembershipPtr membership);
    void RemoveClan(int cid);

    // At most one for each clan.
    const std::vector<ClanMembershipPtr>& ClanInvitations() const { return invitations; }
    void SetClanInvitations(const Json& list);
    void AddClanInvitation(ClanMembershipPtr invitation);
    void RemoveClanInvitation(int cid);

    // --- For the login: the name on the game server, the public profile, and what LOGIN brought. Does
    // nothing when the data does not fit, which throws a ProtocolError.
    void Init(const std::string& aName, std::shared_ptr<PlayerInfo> info, const TypedObject& data,
              const std::vector<ClanMembershipPtr>& memberships = {});

private:
    void TellPremium();
    void InsertClan(ClanMembershipPtr membership);
    void TellClans(int cid);
    static Routine WatchPremium(Ref<KavrinUser> self);

    Inject<EventDispatcher> dispatcher{this};
    Inject<World> world{this};

    std::string uid, name;
    std::shared_ptr<PlayerInfo> playerInfo = std::make_shared<PlayerInfo>();
    int chips = -1;
    double premium = 0, checkInTime = 0;
    SubscriptionInfo subscription;
    std::vector<ClanMembershipPtr> clans, invitations;
    RoutineHandle premiumWatch;
};

} // namespace pino
