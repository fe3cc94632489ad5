/*
 * Shows the league tables of clans and lets a clan buy or end its league ticket. The view offers
 * the tables that fit the user's membership, and SetMembership chooses again when the clan
 * changes. Both ticket commands take the user's clan in Execute, ask, pay in OnConfirm and report
 * in OnComplete. Buying checks the ticket and price once more after the question, because the
 * clan's data can change while it is open.
 */
#include "tournaments/leagues/ClanLeague.h"

#include "connection/user/KavrinUser.h"
#include "connection/user/WelcomeData.h"
#include "core/popups/ClanQuestion.h"
#include "core/text/Times.h"
#include "events/ClanEvent.h"
#include "runtime/text/Localisation.h"
#include "tournaments/TournamentRequests.h"
#include "ui/Labels.h"
#include "ui/players/ShowPlayer.h"

namespace pino {

using enum LeagueMode;

namespace {

// One row for each table: mode, toggle, title, a subline or null, and two column titles. The
// toggle's name also serves to find its twin ending in "_Disabled".
constexpr LeagueKind clanLeagues[] = {
    {CLAN_LEAGUE, "Toggle_Clan_League", "lang/clan/league/league", nullptr, "lang/lobby/league/score", "lang/lobby/league/rank"},
    {CLAN_LEAGUE_MEMBERS, "Toggle_Clan_League_Members", "lang/clan/league/league_members", nullptr, "lang/lobby/league/score",
     "lang/lobby/league/rank"},
    {CLAN_INTERNAL, "Toggle_Clan_Internal", "lang/clan/league/internal", "lang/clan/league/internal_subline",
     "lang/lobby/league/score", "lang/lobby/league/rank"},
    {CLAN_LEAGUE_HOF, "Toggle_Clan_League_Hof", "lang/clan/league/league_hof", "lang/clan/league/league_hof_subline",
     "lang/lobby/league/score", "lang/lobby/league/month"},
    {CLAN_INTERNAL_HOF, "Toggle_Clan_Internal_Hof", "lang/clan/league/internal_hof", "lang/clan/league/internal_hof_subline",
     "lang/lobby/league/score", "lang/lobby/league/quarter"}};

} // namespace

std::span<const LeagueKind> ClanLeagueView::Kinds() const { return clanLeagues; }

void ClanLeagueView::SetMembership(ClanMembershipPtr newMembership) {
    // Taken before the membership is replaced, to compare the old clan with the new one below.
    const int before = Cid();
    const bool hadClan = membership != nullptr;
    membership = std::move(newMembership);
    const bool hasClan = membership != nullptr;
    RequireChild(Object(), "Container_Clan").SetActive(hasClan);
    RequireChild(Object(), "Text_No_Clan").SetActive(!hasClan);
    if (hasClan) ShowClan(RequireChild(Object(), "Container_Clan"), "Text_Clan", membership->clanInfo);
    for (const char* button : {"Button_My_Rank", "Button_Share"}) RequireChild(Object(), button).SetActive(hasClan);
    std::vector<const LeagueKind*> offers;
    for (const LeagueKind& kind : clanLeagues) {
        // Without a clan only CLAN_LEAGUE and CLAN_LEAGUE_HOF remain, two of the five tables. The
        // other three need a clan of one's own.
        const bool isOffered = hasClan || kind.mode == CLAN_LEAGUE || kind.mode == CLAN_LEAGUE_HOF;
        if (isOffered) offers.push_back(&kind);
        // Either object may be absent from the layout and is then passed over. Where both exist,
        // exactly one of them is active.
        if (SceneObject* toggle = Object().FindDeepChild(kind.toggle)) toggle->SetActive(isOffered);
        if (SceneObject* disabled = Object().FindDeepChild(std::string(kind.toggle) + "_Disabled")) disabled->SetActive(!isOffered);
    }
    // An update of the same clan leaves the offers as they are. They are made anew when the user
    // gains or loses a clan, or when no table is chosen yet.
    if (hadClan != hasClan || Mode() == NONE) Offer(std::move(offers));
    // Another clan's rows do not stay below this one's name.
    if (Mode() != NONE && before != Cid()) ChooseAgain();
}

void ClanLeagueView::SetData(std::shared_ptr<const LeagueData> page) {
    // The service need not repeat whose members they are.
    if (membership && page->request.cid == Cid() && (page->request.mode == CLAN_LEAGUE_MEMBERS || page->request.mode == CLAN_INTERNAL))
        for (const LeagueItem& item : page->items)
            if (item.player) item.player->clan = membership->clanInfo;
    LeagueView::SetData(std::move(page));
}

// --- The ticket

void ClanLeagueSubscriptionCommand::Execute() {
    clan = user->MyClan();
    if (!clan) return;
    // Kept as the price that the user is shown, so that OnConfirm can tell whether it still holds.
    cost = Cost();
    AskAboutClan(*world, clan->clanInfo->cid, IconType::CHIP, {"lang/clan/message/league_no_ticket", {welcome->clans.leagueCostPerSlot, cost}})
        .onConfirm.AddOnce(this, &ClanLeagueSubscriptionCommand::OnConfirm);
}

// Grows with the places, not with the members: 50 chips per slot and 20 slots make 1000, even if
// only 12 are taken.
int ClanLeagueSubscriptionCommand::Cost() const { return welcome->clans.leagueCostPerSlot * clan->clanData.memberSlots; }

// Somebody else may have bought it since, or places that need a ticket, too.
void ClanLeagueSubscriptionCommand::OnConfirm() {
    const ClanData& data = clan->clanData;
    // With a ticket still running nothing is paid, and the user gets the same message as after a
    // purchase.
    if (data.isLeagueSubscriptionActive && data.LeagueRemainingTime(world->GetClock()) > 0) return OnComplete({});
    // If the slots rose from 20 to 25 at 50 chips each, 1250 no longer equals the 1000 he agreed
    // to, so he is asked again with the new price.
    if (cost != Cost()) return Execute();
    // The clan's own chips count here, not the user's.
    if (data.chips < cost) return dispatcher->Dispatch(ClanEvent::NOT_ENOUGH_CHIPS, ClanShortage{clan, cost});
    Pay(ClanLeagueSubscriptionParameters{}, clan->clanInfo->cid);
}

void ClanLeagueSubscriptionCommand::OnComplete(const Json&) {
    TellOfClan(*world, IconType::POSITIVE, {"lang/clan/message/purchase_success"});
    Release();
}

Term ClanLeagueUnsubscriptionCommand::TimeLeftText() const {
    // Worked out at each call, so the final message gives the time left at that moment, not the
    // one from the question.
    return ToTimeLeft(clan->clanData.LeagueRemainingTime(world->GetClock()));
}

void ClanLeagueUnsubscriptionCommand::Execute() {
    clan = user->MyClan();
    if (!clan) return;
    AskAboutClan(*world, clan->clanInfo->cid, IconType::CHIP, {"lang/clan/message/league_subscription_end_confirm", {TimeLeftText()}})
        .onConfirm.AddOnce(this, &ClanLeagueUnsubscriptionCommand::OnConfirm);
}

void ClanLeagueUnsubscriptionCommand::OnConfirm() { Pay(ClanLeagueUnsubscriptionParameters{}, clan->clanInfo->cid); }

void ClanLeagueUnsubscriptionCommand::OnComplete(const Json&) {
    TellOfClan(*world, IconType::POSITIVE, {"lang/clan/message/league_subscription_ended", {TimeLeftText()}});
    Release();
}

} // namespace pino
