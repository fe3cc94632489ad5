/*
 * Asks the backend for one page of a ranking and tells the rest of the client how it went. Execute
 * sends the request that fits the mode and starts a timer beside it; the answer becomes a
 * LeagueData and is dispatched, while an error or a long silence is dispatched as a failure. The
 * flag isSettled is shared by these paths. A second command shows the popup for someone who is not
 * ranked.
 */
#include "tournaments/leagues/LeagueRequests.h"

#include <algorithm>
#include <nlohmann/json.hpp>
#include <utility>

#include "base/Log.h"
#include "connection/user/KavrinUser.h"
#include "core/popups/MessagePopupView.h"
#include "profile/ProfileRequests.h"
#include "tournaments/TournamentRequests.h"
#include "ui/lists/Waiting.h"

namespace pino {

using enum LeagueMode;

namespace {

constexpr int rowsPerPage = 20;

// Members and friends are few: the backend sends them all, in any order.
void RankByScore(std::vector<LeagueItem>& items) {
    // Equal scores keep the order in which they came and still get different ranks: 30, 30, 10
    // become 1, 2, 3.
    std::ranges::stable_sort(items, std::ranges::greater(), &LeagueItem::score);
    int rank = 0;
    for (LeagueItem& item : items) item.rank = ++rank;
}

} // namespace

void LeagueRequestCommand::Execute() {
    request = Data<LeagueRequestData>();
    if (request.mode == NONE) return;
    Send(MakeRequest());
    StartRoutine(WaitForAnswer());
}

// What comes later still counts.
Routine LeagueRequestCommand::WaitForAnswer() {
    co_await Seconds(longestListWait);
    TellFailure();
}

void LeagueRequestCommand::TellFailure() {
    // The timer and OnError both end here. Whichever is first sets the flag, so a failure is told
    // once, and not after an answer.
    if (!std::exchange(isSettled, true)) dispatcher->Dispatch(LeagueEvent::LEAGUE_DATA_ERROR, request);
}

BackendRequest LeagueRequestCommand::MakeRequest() {
    const auto& [mode, page, cid] = request;
    // This comes before the switch because myPage is -1 and must not be sent as a page number.
    if (page == LeagueRequestData::myPage)
        return LeagueMyPageParameters{int(mode), rowsPerPage, IsClanLeague(mode) ? cid : 0};
    switch (mode) {
        case FRIENDS:
            return GetBuddiesParameters{.list = FriendsAndMe(), .validateFriends = false};
        case HOF_LEAGUE:
        case HOF_CHIPS:
            // The backend counts these from 0, so HOF_LEAGUE becomes 0. The sum relies on the
            // order of the enum, as does the one for the clan members below.
            return LeagueHallOfFameParameters{.mode = int(mode) - int(HOF_LEAGUE), .page = page};
        case CLAN_LEAGUE_HOF:
            return LeagueHallOfFameParameters{.mode = 3, .page = page};
        case CLAN_INTERNAL_HOF:
            return LeagueHallOfFameParameters{.mode = 4, .page = page, .cid = cid};
        case CLAN_LEAGUE_MEMBERS:
        case CLAN_INTERNAL:
            return LeagueClanMembersParameters{int(mode) - int(CLAN_LEAGUE_MEMBERS), cid};
        default:
            return LeaguePageParameters{int(mode), page, rowsPerPage};
    }
}

std::string LeagueRequestCommand::FriendsAndMe() const {
    std::string list;
    // Friends a and b give "a;b;me"; without friends the list is just the user's own id.
    for (const std::string& uid : user->friends) list += uid + ";";
    return list + user->Uid();
}

void LeagueRequestCommand::OnComplete(const Json& answer) {
    isSettled = true;
    auto page = std::make_shared<LeagueData>();
    page->request = request;
    page->currentPage = ReadInt(answer, "currentPage");
    page->totalPages = ReadInt(answer, "totalPages");
    const auto read = [&](const Json& row) {
        LeagueItem item = LeagueItem::Read(row, request.mode);
        if (!item.player && !item.clan) return; // nobody stands there any more
        // In the league of clans a row is his if he belongs to that clan; elsewhere the player's
        // id decides.
        item.isMe = request.mode == CLAN_LEAGUE ? item.clan && user->GetClan(item.clan->cid)
                                                : item.player && item.player->uid == user->Uid();
        page->items.push_back(std::move(item));
    };
    for (const Json& row : Member(answer, "content")) Guarded("a place in a ranking", [&] { read(row); });
    // Ranks are given after reading, so rows that were dropped leave no gaps.
    if (request.mode == FRIENDS || request.mode == CLAN_LEAGUE_MEMBERS || request.mode == CLAN_INTERNAL ||
        request.mode == CLAN_INTERNAL_HOF)
        RankByScore(page->items);
    dispatcher->Dispatch<std::shared_ptr<const LeagueData>>(LeagueEvent::LEAGUE_DATA_RECEIVED, page);
    Release();
}

void LeagueRequestCommand::OnError(int errorCode) {
    BackendRequestCommand::OnError(errorCode);
    TellFailure();
}

void LeagueNotRankedCommand::Execute() {
    const auto* mode = FindData<LeagueMode>(); // none for a clan
    auto& popup = ShowMessagePopup(*world, MessagePopupMode::OKAY, IconType::POSITIVE,
                                   mode ? TitleTermOf(*mode) : "lang/clan/league/league", mode ? "lang/lobby/league/not_ranked" : "lang/lobby/league/not_ranked_club");
    popup.isClosable = false;
    popup.destroyOnGameEntered = true;
}

} // namespace pino
