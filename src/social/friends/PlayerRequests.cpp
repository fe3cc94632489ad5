/*
 * Asks the game server and the backend about players and joins what they answer. PlayersCommand
 * keeps each answer until the other is there, then Finish passes both to OnPlayers; a subclass
 * must therefore either ask the backend or call SkipBackend. After a failure, later answers are
 * ignored. RequestPlayersCommand asks for one kind of list, while RequestPlayerStatusCommand
 * gathers uids from what the client already holds and hands the joined players back to those
 * models.
 */
#include "social/friends/PlayerRequests.h"

#include <fmt/ranges.h>
#include <nlohmann/json.hpp>
#include <set>

#include "connection/server/Questions.h"
#include "connection/user/Contacts.h"
#include "connection/user/KavrinUser.h"
#include "events/AppEvent.h"
#include "events/LobbyEvent.h"
#include "events/PremiumTour.h"
#include "game/table/RecentPlayersModel.h"
#include "people/chat/ChatModel.h"
#include "profile/ProfileRequests.h"
#include "runtime/text/Culture.h"

namespace pino {

// --- Both services

void PlayersCommand::AskServer(ServerCommandTypes question, TypedArray arguments) {
    questions->Ask(question, std::move(arguments), {this, &PlayersCommand::OnServerAnswer}, {this, &PlayersCommand::OnFailure});
}

void PlayersCommand::AskBackend(const std::vector<std::string>& uids, bool onlyTrueFriends) {
    // When the question to the server has failed by now, the failure has been reported and the
    // backend need not be asked.
    if (hasFailed) return;
    backend->Send(GetBuddiesParameters{.list = fmt::format("{}", fmt::join(uids, ";")), .validateFriends = onlyTrueFriends},
                  BackendAnswer{this, &PlayersCommand::OnBackendAnswer}, BackendFailure{this, &PlayersCommand::OnFailure});
}

void PlayersCommand::OnServerAnswer(const TypedArray& answer) {
    serverPlayers = RequestedPlayer::ReadAll(answer);
    Finish();
}

void PlayersCommand::OnBackendAnswer(const Json& answer) {
    backendPlayers = RequestedPlayer::ReadAll(Member(answer, "content"));
    Finish();
}

void PlayersCommand::OnFailure() {
    // Both services may fail, but only the first failure ends the command and is dispatched.
    if (std::exchange(hasFailed, true)) return;
    Fail();
    dispatcher->Dispatch(PlayerEvent::PLAYER_REQUEST_FAILED);
}

void PlayersCommand::Finish() {
    // An empty list counts as an answer, an unset optional does not. SkipBackend relies on this
    // when it stores an empty list.
    if (!serverPlayers || !backendPlayers || hasFailed) return;
    OnPlayers(*serverPlayers, *backendPlayers);
    Release();
}

// --- Lists

void RequestBuddiesCommand::Execute() {
    Send(GetBuddiesParameters{.list = fmt::format("{}", fmt::join(user->friends, ";")), .validateFriends = false});
}

void RequestBuddiesCommand::OnComplete(const Json& answer) {
    std::vector<std::shared_ptr<PlayerInfo>> friends;
    for (const auto& player : RequestedPlayer::ReadAll(Member(answer, "content"))) friends.push_back(player.playerInfo);
    dispatcher->Dispatch(LobbyEvent::BUDDIES_RECEIVED, friends);
    Release();
}

void RequestPlayersCommand::Execute() {
    const auto& data = Data<RequestPlayerData>();
    const auto type = data.playerType;
    // Leaves before Retain, so there is nothing to release for these types.
    if (type == PlayerType::CLAN || type == PlayerType::CHAT || type == PlayerType::FOR_A_FRIEND) return;
    if (type == PlayerType::SEARCH && !data.clan && !user->HasPremium())
        return dispatcher->Dispatch(AppEvent::PREMIUM_TOUR, PremiumTourData{PremiumTriggerType::CHAT, PremiumTourType::SOCIAL_AREA});
    Retain();
    // Numbers the searches so that only the latest is shown. If one takes 4 and the next takes 5,
    // the answer to the first finds LastSearch() at 5 and is dropped in OnPlayers. Clan searches
    // have their own counter and don't outdate the others.
    if (type == PlayerType::SEARCH || type == PlayerType::LOBBY) search = ++LastSearch();
    TypedArray question{Int(type)};
    if (!data.searchString.empty()) question.Add(Culture().Lower(data.searchString));
    // Has to come before the server's answer: SkipBackend doesn't call Finish, so if it came later
    // nothing would complete the command.
    if (type != PlayerType::FRIENDS && type != PlayerType::IGNORE) SkipBackend();
    AskServer(ServerCommandTypes::REQUEST_USERS, std::move(question));
    if (type == PlayerType::FRIENDS || type == PlayerType::IGNORE)
        AskBackend(type == PlayerType::FRIENDS ? user->friends : user->ignored);
}

int& RequestPlayersCommand::LastSearch() const {
    return Data<RequestPlayerData>().clan ? contacts->lastClanSearch : contacts->lastSearch;
}

void RequestPlayersCommand::OnPlayers(const Players& server, const Players& others) {
    const auto& data = Data<RequestPlayerData>();
    if (data.playerType != PlayerType::SEARCH || search != LastSearch()) return; // nobody shows them
    Players found = server;
    std::set<std::string> known;
    for (const auto& player : server) known.insert(player.Uid());
    for (const auto& player : others)
        if (known.insert(player.Uid()).second) found.push_back(player);
    dispatcher->Dispatch(data.clan ? PlayerEvent::CLAN_PLAYERS_RECEIVED : PlayerEvent::SEARCH_PLAYERS_RECEIVED, found);
}

// --- What they are doing

void RequestPlayerStatusCommand::Request(std::vector<PlayerType> types) {
    playerTypes = std::move(types);
    // Kept because OnPlayers passes it on with the players, which lets the uids that nobody
    // answered for be told from those never asked about.
    asked = UidsOf(playerTypes);
    AskServer(ServerCommandTypes::REQUEST_USERS_BY_UID, {UtfArray(asked)});
    AskBackend(asked, IsForAFriendOnly());
    if (asked.empty()) OnPlayers({}, {}); // the lists need not wait for an answer about nobody
}

std::vector<std::string> RequestPlayerStatusCommand::UidsOf(const std::vector<PlayerType>& types) const {
    std::vector<std::string> uids;
    std::set<std::string> known;
    const auto add = [&](const std::string& uid) {
        // Keeps the order of first appearance. Friends A and B with recent players B and C give A,
        // B, C.
        if (known.insert(uid).second) uids.push_back(uid);
    };
    for (const PlayerType type : types) {
        switch (type) {
        case PlayerType::FRIENDS:
        case PlayerType::FOR_A_FRIEND: std::ranges::for_each(user->friends, add); break;
        case PlayerType::IGNORE: std::ranges::for_each(user->ignored, add); break;
        case PlayerType::RECENT:
            for (const auto& player : recentPlayers->GetPlayers()) add(player.Uid());
            break;
        case PlayerType::CHAT:
            for (const auto& conversation : chat->Conversations()) add(conversation->chatId);
            break;
        case PlayerType::LOBBY:
        case PlayerType::SEARCH:
        case PlayerType::CLAN: break;
        }
    }
    return uids;
}

void RequestPlayerStatusCommand::OnPlayers(const Players& server, const Players& others) {
    std::map<std::string, RequestedPlayer> trueFriends, players;
    for (const auto& player : others) trueFriends.emplace(player.Uid(), player);
    // When only FOR_A_FRIEND is wanted, the backend was asked to validate the friends, so its
    // answer decides who counts: a player whom the server knows but the backend left out is
    // dropped.
    for (const auto& player : server)
        if (!IsForAFriendOnly() || trueFriends.contains(player.Uid())) players.emplace(player.Uid(), player);
    // Only uids missing from players are moved over. If the server knows A and the backend knows A
    // and B, the result is the server's A and the backend's B.
    players.merge(trueFriends); // whom the game server knows stays as he is
    const auto isWanted = [&](PlayerType type) { return std::ranges::find(playerTypes, type) != playerTypes.end(); };
    if (isWanted(PlayerType::CHAT)) chat->UpdatePlayers(asked, players);
    if (isWanted(PlayerType::RECENT)) recentPlayers->UpdatePlayers(players);
    if (isWanted(PlayerType::FRIENDS)) contacts->UpdateFriends(asked, players);
    if (isWanted(PlayerType::IGNORE)) contacts->UpdateIgnored(asked, players);
    if (isWanted(PlayerType::FOR_A_FRIEND)) contacts->UpdateFriends(asked, players);
}

} // namespace pino
