/*
 * Keeps the state of the logged-in player and tells the rest of the program when it changes. Init
 * fills it at each login, mostly through the setters that also serve later changes, so both raise
 * the same events. Some values stand twice, here and in the shared playerInfo, and must be written
 * together. Premium is a span counted down by the clock, whose end WatchPremium tells; AddClan and
 * RemoveClan end in TellClans, which keeps playerInfo->clan in step with MyClan.
 */
#include "connection/user/KavrinUser.h"

#include <limits>
#include <nlohmann/json.hpp>

#include "base/Log.h"
#include "events/AppEvent.h"
#include "events/ClanEvent.h"
#include "events/UserEvent.h"
#include "people/AvatarService.h"
#include "people/PlayerNews.h"
#include "runtime/World.h"
#include "wiring/EventDispatcher.h"

namespace pino {

SubscriptionInfo SubscriptionInfo::Read(const TypedObject& object) {
    return {.uid = object.Get<Int>("uid"),
            .manageUrl = object.GetOr<Utf>("manageUrl", ""),
            .hasSubscription = object.Get<bool>("hasSubscription"),
            .premiumExpiryDate = object.GetOr<Utf>("premiumExpiryDate", ""),
            .paymentType = object.GetOr<Int>("paymentType", 0)};
}

// --- Account

void KavrinUser::Rename(const std::string& newName) {
    name = playerInfo->name = newName;
    world->System<PlayerNews>().Add(*playerInfo);
    dispatcher->Dispatch(AppEvent::USER_CHANGED);
}

void KavrinUser::SetPicture(const std::string& address) {
    playerInfo->avatarUrl = address;
    world->System<PlayerNews>().Add(*playerInfo);
}

void KavrinUser::SetChips(int newChips) {
    chips = newChips;
    dispatcher->Dispatch(UserEvent::CHIPS_CHANGED);
}

void KavrinUser::SetRoundsPlayed(int rounds) {
    playerInfo->roundsPlayed = rounds;
    dispatcher->Dispatch(UserEvent::ROUNDSPLAYED_CHANGED, rounds);
}

int KavrinUser::MaxBet() const {
    // The limit ends as soon as newcomerRounds is reached; from then on the largest int stands for
    // no limit.
    return RoundsPlayed() < newcomerRounds ? newcomerStake : std::numeric_limits<int>::max();
}

int KavrinUser::TrustInPercent() const {
    return PercentOfTrust(trust);
}

double KavrinUser::PremiumLeft() const {
    // With 3600 seconds told at clock 100, 3540 are left at 160; past the end it goes below zero.
    return premium - (world->GetClock().RealTime() - checkInTime);
}

void KavrinUser::SetPremium(double secondsLeft) {
    premium = secondsLeft, checkInTime = world->GetClock().RealTime();
    TellPremium();
}

void KavrinUser::SetSubscription(SubscriptionInfo info) {
    subscription = std::move(info);
    dispatcher->Dispatch(UserEvent::SUBSCRIPTION_CHANGED);
}

void KavrinUser::SetNewData(float newSkill, float newTrust, int newElo) {
    skill = playerInfo->skill = newSkill, trust = playerInfo->trust = newTrust, elo = newElo;
    dispatcher->Dispatch(AppEvent::USER_CHANGED);
}

void KavrinUser::TellPremium() {
    // WatchPremium compares this status with HasPremium: while they agree, there is nothing new to
    // tell.
    playerInfo->status = HasPremium() ? PlayerStatusType::PREMIUM : PlayerStatusType::NONE;
    world->System<PlayerNews>().SetUser(playerInfo);
    dispatcher->Dispatch(UserEvent::PREMIUM_CHANGED);
}

// What it is good for goes when the time is over.
Routine KavrinUser::WatchPremium(Ref<KavrinUser> self) {
    for (;;) {
        co_await UntilDue([self] {
            if (!self) return 0.0;
            const bool isShown = self->playerInfo->status == PlayerStatusType::PREMIUM;
            // Due at once when the status is out of date, else when the premium shown ends;
            // without premium there is no end to wait for.
            return isShown != self->HasPremium() ? 0 : isShown ? self->PremiumLeft() : NEVER;
        });
        if (!self) co_return;
        self->TellPremium();
        if (!self->HasPremium()) self->dispatcher->Dispatch(UserEvent::PREMIUM_RAN_OUT);
    }
}

// --- Login

void KavrinUser::Init(const std::string& aName, std::shared_ptr<PlayerInfo> info, const TypedObject& data,
                      const std::vector<ClanMembershipPtr>& memberships) {
    // Everything is read before anything changes.
    SubscriptionInfo newSubscription;
    if (const auto* found = data.Find<TypedObject>("subscriptionInfo")) {
        // A subscription that cannot be read is logged and leaves the default one; it does not
        // stop the login.
        try {
            newSubscription = SubscriptionInfo::Read(*found);
        } catch (const ProtocolError& error) {
            log::Warning("subscription: {}", error.what());
        }
    }
    const auto rounds = data.Get<Int>("roundsPlayed"), newChips = data.Get<Int>("chips");
    const auto newUid = data.Get<Utf>("dbid");
    const auto secondsLeft = data.Get<Long>("premium");
    auto newFriends = data.GetOr<UtfArray>("friends", {}), newIgnored = data.GetOr<UtfArray>("ignore", {});

    // Another account must not inherit these. At a new login of the same one, the known membership
    // objects stay and are updated.
    if (uid != newUid) {
        seenWelcomePopup = false;
        clans.clear();
    }
    name = aName, uid = newUid;
    playerInfo = std::move(info);
    const auto formerClans = clans;
    const auto formerOwn = MyClan();
    std::erase_if(clans, [&](const auto& known) {
        return std::ranges::none_of(memberships, [&](const auto& told) { return told->clanInfo->cid == known->clanInfo->cid; });
    });
    for (const auto& membership : memberships) InsertClan(membership);
    // The new info needs its clan even when nothing has changed and TellClans is not called.
    playerInfo->clan = MyClan() ? MyClan()->clanInfo : nullptr;
    // The lists compare by pointer and order. When a guest becomes a member of his only clan, the
    // list stays equal, and just MyClan shows the change. The 0 stands for no clan in particular.
    if (clans != formerClans || MyClan() != formerOwn) TellClans(0);
    // Goes over a copy, since a listener may change clans while the loop runs.
    for (const auto& clan : std::vector(clans)) {
        clan->applicationsKnownAt = 0; // nobody hears of an answer that he was waiting for when he logged out
        dispatcher->Dispatch(ClanEvent::DATA_CHANGED, clan); // since the line broke
    }
    trust = playerInfo->trust, skill = playerInfo->skill;
    friends = std::move(newFriends), ignored = std::move(newIgnored);
    SetSubscription(std::move(newSubscription));
    SetRoundsPlayed(rounds);
    SetChips(newChips);
    SetPremium(static_cast<double>(secondsLeft));
    dispatcher->Dispatch(AppEvent::USER_CHANGED);
    world->System<AvatarService>().Load(playerInfo, {this, [] {}}); // so that the lobby shows him with his face from the beginning
    // Init may run again while the watch from an earlier login still runs; that one goes on with
    // the new values.
    if (!RoutineRunner::IsRunning(premiumWatch)) premiumWatch = world->Routines().Start(WatchPremium(this));
}

// --- Clans

ClanMembershipPtr KavrinUser::GetClan(int cid) const {
    for (const auto& clan : clans)
        if (clan->clanInfo->cid == cid) return clan;
    return nullptr;
}

ClanMembershipPtr KavrinUser::MyClan() const {
    // InsertClan puts a membership at the front, so the one inserted last is found should there be
    // several.
    for (const auto& clan : clans)
        if (clan->clanRole != ClanRole::GUEST) return clan;
    return nullptr;
}

void KavrinUser::InsertClan(ClanMembershipPtr membership) {
    // A guest becomes a member, or a login tells of the clan anew: whoever shows it goes on with it.
    if (const auto known = GetClan(membership->clanInfo->cid)) {
        known->Update(*membership);
        // Taken out and put back below, as a new role changes its place: with guest clans 7 and 9,
        // joining 9 gives 9, 7. The known object is kept, so whoever holds a pointer to it sees
        // the new data.
        std::erase(clans, known);
        membership = known;
    }
    if (membership->clanRole == ClanRole::GUEST) {
        clans.push_back(std::move(membership));
    } else {
        clans.insert(clans.begin(), std::move(membership));
    }
}

void KavrinUser::AddClan(ClanMembershipPtr membership) {
    const int cid = membership->clanInfo->cid;
    InsertClan(std::move(membership));
    TellClans(cid);
}

void KavrinUser::RemoveClan(int cid) {
    // A clan that is not in the list raises no event.
    if (!std::erase_if(clans, [&](const auto& clan) { return clan->clanInfo->cid == cid; })) return;
    world->System<PlayerNews>().Forget(cid);
    TellClans(cid);
}

void KavrinUser::TellClans(int cid) {
    const auto own = MyClan();
    playerInfo->clan = own ? own->clanInfo : nullptr;
    world->System<PlayerNews>().SetUser(playerInfo);
    dispatcher->Dispatch(ClanEvent::CLANS_CHANGED, cid);
}

void KavrinUser::SetClanInvitations(const Json& list) {
    invitations.clear();
    for (const Json& element : list) {
        // Each entry is guarded alone, so that one which cannot be read does not cost the others;
        // an empty result is passed over.
        Guarded("a clan's invitation", [&] {
            if (auto invitation = ClanMembership::ReadInvitation(element))
                AddClanInvitation(std::move(invitation));
        });
    }
}

void KavrinUser::AddClanInvitation(ClanMembershipPtr invitation) {
    const int cid = invitation->clanInfo->cid;
    // A second invitation to the same clan is dropped, and the first stays as it is.
    if (std::ranges::none_of(invitations, [&](const auto& known) { return known->clanInfo->cid == cid; }))
        invitations.push_back(std::move(invitation));
}

void KavrinUser::RemoveClanInvitation(int cid) {
    std::erase_if(invitations, [&](const auto& invitation) { return invitation->clanInfo->cid == cid; });
}

} // namespace pino
