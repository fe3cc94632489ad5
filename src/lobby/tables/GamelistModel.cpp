#include "lobby/tables/GamelistModel.h"

#include "connection/user/KavrinUser.h"
#include "core/scenes/RoomModel.h"

namespace pino {

void GamelistModel::OnInjected() { rooms->hasSeat = false; } // the last lobby's table has begun

GamelistEntryPtr GamelistModel::Read(const TypedArray& array) const {
    auto entry = std::make_shared<GamelistEntry>(*clock, user->Uid());
    entry->Read(array, *config);
    return entry;
}

GamelistEntryPtr GamelistModel::Find(int id) const {
    const auto found = std::ranges::find_if(entries, [&](const auto& e) { return !e->closed && e->id == id; });
    return found == entries.end() ? nullptr : *found;
}

void GamelistModel::SetMyEntry(GamelistEntryPtr entry) {
    myEntry = std::move(entry);
    rooms->hasSeat = bool(myEntry);
    // It is also told when the same table comes with a fresh list.
    const int table = myEntry ? myEntry->id : -1;
    const bool isOther = std::exchange(myTable, table) != table;
    if (isOther) requests.clear();
    dispatcher->Dispatch(GamelistEvent::MY_ENTRY_CHANGED, myEntry);
    if (isOther && myEntry) EndJoining(); // he has what he asked for
}

void GamelistModel::SetGamelist(std::vector<GamelistEntryPtr> list) {
    visibleRows = {};
    for (auto& entry : list) { // whoever looks at a table goes on with the news of it
        const auto known = Find(entry->id);
        if (!known) continue;
        known->Apply(*entry);
        entry = known;
    }
    std::swap(entries, list);
    for (const auto& former : list)
        if (!former->closed && !Find(former->id)) former->Close();
    std::ranges::stable_sort(entries, [](const auto& a, const auto& b) { return GamelistEntry::ComesBefore(*a, *b); });
    // The own table must be the one that hears who joins. After a lost connection there may be none any more.
    const auto mine = std::ranges::find_if(entries, &GamelistEntry::IsPlayersGame, &GamelistEntryPtr::operator*);
    if (myEntry || mine != entries.end()) SetMyEntry(mine == entries.end() ? nullptr : *mine);
    dispatcher->Dispatch(GamelistEvent::NEW_LIST);
}

// A hole where the new table belongs: among those that can be joined, or behind them. Rows on the screen go first.
GamelistEntryPtr* GamelistModel::FindHole(bool isJoinable) {
    const int count = static_cast<int>(entries.size());
    int last = count - 1;
    while (last >= 0 && !entries[last]->IsJoinable()) --last;
    const int first = isJoinable ? 0 : last, end = isJoinable ? last : count - 1;
    if (first < 0) return nullptr;
    for (int i = first; i <= end; ++i)
        if (entries[i]->IsRecyclable() && entries[i]->visible) return &entries[i];
    for (int i = first; i < end; ++i)
        if (entries[i]->IsRecyclable()) return &entries[i];
    return nullptr;
}

void GamelistModel::AddEntry(const GamelistEntryPtr& entry) {
    if (const auto known = Find(entry->id)) { // from the time when the list was followed
        known->Apply(*entry);
    } else if (GamelistEntryPtr* hole = FindHole(entry->IsJoinable())) {
        *hole = entry; // whoever still looks at the old table must not sit down at this one
    } else {
        auto place = entries.end();
        if (entry->IsJoinable()) place = std::ranges::find_if(entries, [](const auto& e) { return !e->IsJoinable(); });
        entries.insert(place, entry);
    }
    // His own may be announced with him.
    if (const auto listed = Find(entry->id); listed && listed != myEntry && listed->IsPlayersGame()) SetMyEntry(listed);
    dispatcher->Dispatch(GamelistEvent::ENTRY_ADDED);
}

void GamelistModel::RemoveEntry(const GamelistEntryPtr& entry) {
    if (entry == myEntry) SetMyEntry(nullptr);
    const auto found = std::ranges::find(entries, entry);
    if (found != entries.end() && found - entries.begin() > visibleRows.last) entries.erase(found);
    entry->Close();
    if (std::ranges::all_of(entries, [](const auto& each) { return each->closed; })) entries.clear(); // nothing could slip under a finger
    dispatcher->Dispatch(GamelistEvent::ENTRY_REMOVED);
}

void GamelistModel::PlayerJoined(int id, const std::shared_ptr<PlayerInfo>& player) {
    const auto entry = Find(id);
    if (!entry) return;
    entry->PlayerJoined(player);
    if (player->uid == user->Uid()) SetMyEntry(entry);
}

void GamelistModel::PlayerLeft(int id, std::string name) {
    const auto entry = Find(id);
    if (!entry) return;
    const bool wasJoinable = entry->IsJoinable();
    entry->PlayerLeft(name);
    if (entry == myEntry && !entry->IsPlayersGame()) SetMyEntry(nullptr);
    if (!wasJoinable && entry->IsJoinable()) {
        std::erase(entries, entry);
        AddEntry(entry);
    }
}

void GamelistModel::PlayerChanged(const PlayerInfo& newest) {
    for (const auto& entry : entries)
        for (const auto& player : entry->players)
            if (player->uid == newest.uid) player->name = newest.name;
}

void GamelistModel::AddRequest(const PrivateGameRequest& request) {
    RemoveRequest(request.playerId); // whoever asks again has left in between
    if (request.playerInfo) requests.push_back(request);
}

void GamelistModel::RemoveRequest(int playerId) {
    std::erase_if(requests, [&](const PrivateGameRequest& request) { return request.playerId == playerId; });
}

bool GamelistModel::SetFollower(const void* who, bool isFollowing) {
    if (!isFollowing) return followers.erase(who) && followers.empty();
    return followers.insert(who).second && followers.size() == 1;
}

int GamelistModel::BeginJoining(GamelistEntry& entry) {
    EndJoining(); // whoever asks here no longer waits elsewhere
    entry.attempt = ++attempts;
    entry.isRefused = false;
    entry.SetJoining(true);
    dispatcher->Dispatch(GamelistEvent::SEAT_WANTED);
    return entry.attempt;
}

void GamelistModel::BeginOpening() {
    isOpening = true;
    dispatcher->Dispatch(GamelistEvent::SEAT_WANTED);
}

void GamelistModel::EndJoining() {
    isOpening = false;
    for (const auto& entry : entries)
        if (entry->isJoining) entry->SetJoining(false);
}

bool GamelistModel::IsJoining() const {
    return std::ranges::any_of(entries, [](const auto& entry) { return entry->isJoining && entry->privacy != GamePrivacy::PRIVATE; });
}

} // namespace pino
