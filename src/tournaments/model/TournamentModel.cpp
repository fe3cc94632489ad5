#include "tournaments/model/TournamentModel.h"

#include <algorithm>
#include <cmath>
#include <nlohmann/json.hpp>

#include "base/Dates.h"
#include "base/Log.h"
#include "core/scenes/RoomModel.h"
#include "core/screens/ScreenModel.h"
#include "events/LobbyEvent.h"
#include "events/TournamentEvent.h"
#include "runtime/SceneObject.h"
#include "runtime/World.h"

namespace pino {

using namespace tournament_times;

namespace {

Clock::WallTime ToTime(Int seconds) { return Clock::WallTime(std::chrono::seconds(seconds)); }

// The next first.
template <class Pointer>
void SortByStart(std::vector<Pointer>& tournaments) {
    std::ranges::sort(tournaments, {}, [](const auto& each) { return std::pair(each->startsAt, each->id); });
}

TournamentDataPtr First(const std::vector<TournamentDataPtr>& tournaments, auto&& isWanted) {
    const auto found = std::ranges::find_if(tournaments, isWanted);
    return found == tournaments.end() ? nullptr : *found;
}

// What cannot be read is left out.
template <class Item, class Rows>
void ReadAll(const Rows& rows, std::vector<std::shared_ptr<Item>>& list, auto&& toRow) {
    for (const auto& row : rows) Guarded("a tournament", [&] { list.push_back(Item::Read(toRow(row))); });
}

const TypedArray& ToArray(const Value& value) {
    const auto* row = value.As<TypedArray>();
    if (!row) throw ProtocolError("a tournament is no array");
    return *row;
}

} // namespace

// --- Records

TournamentDataPtr TournamentData::Read(const TypedArray& row) {
    return std::make_shared<TournamentData>(TournamentData{.id = row.Get<Int>(0),
                                                           .duration = double(row.Get<Int>(2)),
                                                           .numMatches = row.Get<Byte>(3),
                                                           .startsAt = ToTime(row.Get<Int>(1)),
                                                           .titleTerm = TournamentTitle::Read(row.Get<Utf>(4)).term,
                                                           .bet = row.Get<Int>(5),
                                                           .tribute = float(row.Get<Short>(6)) / 1000,
                                                           .bonus = row.Get<Int>(7),
                                                           .maxPlayers = row.Get<Int>(8)});
}

int TournamentData::CurrentMatch(Clock::WallTime now) const {
    return duration > 0 ? int(std::floor(-TimeToStart(now) / MatchDuration())) : 0;
}

double TournamentData::MatchStartedSince(Clock::WallTime now) const {
    return -TimeToStart(now) - MatchDuration() * CurrentMatch(now);
}

TournamentPreviewStatus TournamentData::Status(Clock::WallTime now) const {
    using enum TournamentPreviewStatus;
    const double running = -TimeToStart(now);
    if (!iAmRegistered) return DEFAULT;
    if (running < 0) return -running < LOBBY_OPEN ? SOON : DEFAULT;
    if (running >= duration) return running > duration + VISIBLE_AFTER_END ? CLOSED : RESULTS;
    if (MatchStartedSince(now) < JOIN_GRACE) return CurrentMatch(now) == 0 ? START : NEXT_MATCH_NOW;
    return MATCH_RUNNING;
}

std::shared_ptr<TournamentDetailData> TournamentDetailData::Read(const TypedArray& row) {
    auto tournament = std::make_shared<TournamentDetailData>();
    tournament->id = row.Get<Int>(0);
    tournament->title = TournamentTitle::Read(row.Get<Utf>(1));
    tournament->imageId = row.Get<Byte>(2);
    tournament->chips = row.Get<Int>(3);
    tournament->tribute = float(row.Get<Short>(4)) / 1000;
    tournament->bonus = row.Get<Int>(5);
    tournament->startsAt = ToTime(row.Get<Int>(7));
    tournament->rules = ToRuleSet(row.Get<IntArray>(8));
    tournament->numMatches = row.Get<Byte>(12);
    tournament->numRounds = row.Get<Int>(13);
    tournament->maxPlayers = row.Get<Int>(14);
    tournament->numPlayers = row.Get<Int>(15);
    tournament->playersPerTable = row.Get<Short>(16);
    tournament->imageUrl = row.GetOr<Utf>(17, "");
    return tournament;
}

std::shared_ptr<TournamentDetailData> TournamentDetailData::Read(const Json& finished) {
    auto tournament = std::make_shared<TournamentDetailData>();
    tournament->id = ReadInt(finished, "id");
    tournament->title = TournamentTitle::Read(ReadText(finished, "title"));
    tournament->imageId = ReadInt(finished, "icon");
    tournament->chips = ReadInt(finished, "bet");
    tournament->tribute = float(ReadNumber(finished, "tribute"));
    tournament->bonus = ReadInt(finished, "bonus");
    tournament->startsAt = ReadDate(ReadText(finished, "start")).value_or(Clock::WallTime::min());
    tournament->rules = ToRuleSet(ReadText(finished, "rules"));
    tournament->numMatches = ReadInt(finished, "matches");
    tournament->numRounds = ReadInt(finished, "roundsPerMatch");
    tournament->maxPlayers = ReadInt(finished, "maxPlayers");
    tournament->numPlayers = ReadInt(finished, "numPlayers");
    tournament->playersPerTable = ReadInt(finished, "playersPerTable");
    tournament->imageUrl = ReadText(finished, "imageUrl");
    tournament->iAmRegistered = tournament->isOver = true;
    return tournament;
}

// --- The lists

void TournamentModel::Reset() {
    previews.clear();
    upcoming.clear();
    finished.clear();
    isRetrievingResults = false; // nobody waits for them any more
}

void TournamentModel::AddRegisteredTournaments(const Json& ids) {
    registered.clear();
    for (const Json& id : ids) registered.insert(ToInt(id));
}

void TournamentModel::AddConfig(const Json& config) { cancelRefund = float(ReadNumber(config, "cancel_refund")); }

void TournamentModel::AddTournaments(const TypedArray& rows) {
    ReadAll<TournamentData>(rows, previews, ToArray);
    for (const TournamentDataPtr& each : previews) each->iAmRegistered = AmIRegistered(each->id);
    SortByStart(previews);
    dispatcher->Dispatch(TournamentEvent::DATA_UPDATE);
}

void TournamentModel::AddUpcommingTournaments(const TypedArray* rows) {
    if (rows) {
        upcoming.clear();
        ReadAll<TournamentDetailData>(*rows, upcoming, ToArray);
        for (const auto& each : upcoming) {
            each->iAmRegistered = AmIRegistered(each->id);
            AddPreview(*each);
        }
        SortByStart(upcoming);
        SortByStart(previews);
    }
    dispatcher->Dispatch(TournamentEvent::RECEIVED_UPCOMING);
}

// The login tells only of the next hours, and somebody may stay for days. The list does not say how long they take.
void TournamentModel::AddPreview(const TournamentDetailData& tournament) {
    const auto isIt = [&](const TournamentDataPtr& each) { return each->id == tournament.id; };
    const auto isLikeIt = [&](const TournamentDataPtr& each) {
        return each->titleTerm == tournament.title.term && each->numMatches == tournament.numMatches;
    };
    if (std::ranges::any_of(previews, isIt)) return;
    auto like = previews.end();
    for (auto each = previews.begin(); each != previews.end(); ++each) // one of them may have ended early
        if (isLikeIt(*each) && (like == previews.end() || (*each)->duration > (*like)->duration)) like = each;
    constexpr double usualRound = 300;
    const double duration = like == previews.end() ? usualRound * tournament.numMatches * tournament.numRounds : (*like)->duration;
    previews.push_back(std::make_shared<TournamentData>(TournamentData{.id = tournament.id,
                                                                       .duration = duration,
                                                                       .isGuess = like == previews.end() || (*like)->isGuess,
                                                                       .numMatches = tournament.numMatches,
                                                                       .startsAt = tournament.startsAt,
                                                                       .iAmRegistered = tournament.iAmRegistered,
                                                                       .titleTerm = tournament.title.term,
                                                                       .bet = tournament.chips,
                                                                       .tribute = tournament.tribute,
                                                                       .bonus = tournament.bonus,
                                                                       .maxPlayers = tournament.maxPlayers}));
}

void TournamentModel::AddFinishedTournaments(const Json& rows) {
    finished.clear();
    ReadAll<TournamentDetailData>(rows, finished, [](const Json& row) -> const Json& { return row; });
    std::ranges::reverse(finished);
    dispatcher->Dispatch(TournamentEvent::RECEIVED_FINISHED);
}

void TournamentModel::RemoveTournament(int id) {
    const auto isIt = [=](const auto& each) { return each->id == id; };
    registered.erase(id);
    SetNotice(id, nullptr); // whoever would still say yes leaves his table for nothing
    if (std::erase_if(previews, isIt)) dispatcher->Dispatch(TournamentEvent::DATA_REMOVED);
    if (std::erase_if(upcoming, isIt)) dispatcher->Dispatch(TournamentEvent::RECEIVED_UPCOMING);
}

void TournamentModel::SetNotice(int id, SceneObject* popup) {
    if (const auto last = std::exchange(notices[id], popup)) last->Destroy();
}

bool TournamentModel::HasNotice(int id) const {
    const auto notice = notices.find(id);
    return notice != notices.end() && notice->second;
}

void TournamentModel::SetRegistered(int id, bool isRegistered) {
    for (const TournamentDataPtr& each : previews) {
        if (each->id != id) continue;
        each->iAmRegistered = isRegistered;
        if (each->TimeToStart(Now()) < WARNING) each->warned = true; // he knows
    }
    for (const auto& each : upcoming) {
        if (each->id != id) continue;
        each->iAmRegistered = isRegistered;
        each->numPlayers += isRegistered ? 1 : -1;
        each->onChanged.Dispatch();
    }
    if (isRegistered)
        registered.insert(id);
    else
        registered.erase(id);
}

void TournamentModel::SetOver(int id) {
    for (const TournamentDataPtr& each : previews)
        if (each->id == id) each->duration = std::clamp(-each->TimeToStart(Now()), 0.0, each->duration);
}

bool TournamentModel::IsOver(int id) const {
    return std::ranges::any_of(previews, [=, now = Now()](const TournamentDataPtr& each) {
        return each->id == id && !each->isGuess && -each->TimeToStart(now) >= each->duration;
    });
}

TournamentDataPtr TournamentModel::GetNextPreviewTournament() const {
    const auto isNext = [now = Now()](const TournamentDataPtr& each) {
        const double left = each->TimeToStart(now);
        return left < VISIBLE_BEFORE_START && (left >= 0 || (each->iAmRegistered && -left < each->duration + VISIBLE_AFTER_END));
    };
    return First(previews, isNext);
}

TournamentDataPtr TournamentModel::GetMyCurrentPreviewTournament() const {
    const auto isCurrent = [now = Now()](const TournamentDataPtr& each) {
        const double left = each->TimeToStart(now);
        return each->iAmRegistered && left < JOIN_GRACE && -left <= each->duration + VISIBLE_AFTER_END;
    };
    // One may begin as the other ends.
    const auto chosen = First(previews, [&](const auto& each) { return each->id == wanted && isCurrent(each); });
    return chosen ? chosen : First(previews, isCurrent);
}

TournamentDataPtr TournamentModel::GetMySoonTournament() const {
    const auto isSoon = [now = Now()](const TournamentDataPtr& each) {
        const double left = each->TimeToStart(now);
        return each->iAmRegistered && left > 0 && left < LOBBY_OPEN;
    };
    return First(previews, isSoon);
}

// --- Reminders

Clock::WallTime TournamentModel::Now() const { return world->GetClock().Now(); }

void TournamentModel::OnInjected() { world->Routines().Start(CheckForUpcomming(this)); }

Routine TournamentModel::CheckForUpcomming(Ref<TournamentModel> self) {
    for (;; co_await Seconds(1)) {
        co_await UntilDue([self] { return self ? self->SecondsToCheck() : 0; });
        if (!self) co_return;
        self->Check();
    }
}

// Elsewhere nobody would hear of it: it waits until he comes. The slot machine is one of the lobby's screens.
bool TournamentModel::IsInLobby() const {
    return (rooms->currentRoom == RoomType::LOBBY || rooms->currentRoom == RoomType::SLOTS) && screens->isLobbyReady;
}

double TournamentModel::SecondsToCheck() const {
    if (!IsInLobby()) return NEVER;
    double next = NEVER;
    bool isFirst = rooms->currentRoom == RoomType::LOBBY;
    for (const TournamentDataPtr& each : previews) {
        const double left = each->TimeToStart(Now());
        if (left <= 0) continue;
        if (std::exchange(isFirst, false)) next = std::min(next, each->informed ? left : left - VISIBLE_BEFORE_START);
        if (each->iAmRegistered && !each->warned) next = std::min(next, left - WARNING);
    }
    return next;
}

void TournamentModel::Check() {
    if (!IsInLobby()) return;
    const auto startsWithin = [now = Now()](const TournamentDataPtr& each, double seconds) {
        const double left = each->TimeToStart(now);
        return left > 0 && left < seconds;
    };
    // Any tournament is announced on the lobby's frame, once.
    const auto next = First(previews, [&](const auto& each) { return startsWithin(each, VISIBLE_BEFORE_START); });
    if (next && !next->informed && rooms->currentRoom == RoomType::LOBBY) {
        next->informed = true;
        if (screens->Screen() != AppScreen::COMPETITION)
            dispatcher->Dispatch(LobbyEvent::INFO_MESSAGE_RECEIVED,
                                 UnreadMessageData{.screen = AppScreen::COMPETITION, .exclamation = true});
    }
    // Whoever has enrolled is told a quarter of an hour before. One at a time.
    const auto soon = First(previews, [&](const auto& each) { return each->iAmRegistered && !each->warned && startsWithin(each, WARNING); });
    if (!soon) return;
    soon->warned = true;
    dispatcher->Dispatch(TournamentEvent::UPCOMING, soon);
}

} // namespace pino
