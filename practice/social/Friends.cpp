/*
 * Tells clients about other players and stores whom they befriend or ignore. Changes come in as
 * gateway actions, are checked against the known accounts and end up in house.relations, from
 * which the login answer and the lists are read again. What goes out over desk messages pairs each
 * player's info with what Status makes of him, while Get answers the gateway in JSON. When a
 * computer player is asked for friendship, Talk carries his reply a little later.
 */
#include "practice/social/Friends.h"

#include <nlohmann/json.hpp>
#include <sstream>

#include "practice/House.h"
#include "practice/lobby/TableRoom.h"
#include "practice/social/Talk.h"
#include "runtime/text/Culture.h"

namespace pino::practice {

namespace {

// Counted in players. The list in OnUsers holds two entries for each, so it is full at 100
// entries.
constexpr std::size_t mostFound = 50;
constexpr Short thisGame = 8, away = -1;

} // namespace

Friends::Friends(House& aHouse, Talk& theTalk) : house(aHouse), talk(theTalk) {
    Desk& desk = house.desk;
    desk.OnLogin(this, &Friends::LogIn);
    desk.OnAction("buddy/add", this, &Friends::Add);
    desk.OnAction("buddy/remove", this, &Friends::Remove);
    // Twice the 32 << 10 that Get passes for its list, which leaves room for the other fields.
    desk.OnAction("buddy/get", this, &Friends::Get, {.maxSize = 64 << 10});
    desk.OnMessage(ServerCommandTypes::USER_RELATIONSHIP, this, &Friends::OnRelationship);
    desk.OnMessage(ServerCommandTypes::REQUEST_USERS, this, &Friends::OnUsers);
    desk.OnMessage(ServerCommandTypes::REQUEST_USERS_BY_UID, this, &Friends::OnUsersByUid);
    desk.OnMessage(ServerCommandTypes::REQUEST_USER, this, &Friends::OnUser);
}

void Friends::LogIn(Player& player, TypedObject& answer) {
    answer.Set("friends", UtfArray(house.relations.Of(player.uid, Relations::FRIEND)))
        .Set("ignore", UtfArray(house.relations.Of(player.uid, Relations::IGNORED)));
}

// --- Changes

void Friends::Add(const GatewayRequest& request, nlohmann::json&) {
    const std::string other = request.Text("uid");
    // Thrown before anything is stored: nobody is related to himself or to a uid without an
    // account.
    if (other == request.account->Uid() || !house.people.AccountOf(other)) throw BackendErrorType::ERROR_UNKNOWN;
    // A request without "friend" counts as ignoring. A pair has one kind at a time, so ignoring a
    // friend also ends the friendship.
    house.relations.Set(request.account->Uid(), other,
                        request.json.value("friend", false) ? Relations::FRIEND : Relations::IGNORED);
    // Runs even if the relation stood before, so who asks twice is answered twice. Being ignored
    // gets no answer.
    if (other.starts_with(Account::COMPUTER) && request.json.value("friend", false)) Answer(other, *request.account);
}

// Most computer players are glad, and count him as their friend, too.
void Friends::Answer(const std::string& computer, const Account& asker) {
    // Hangs on the last character of the uid alone, so the same computer player gives the same
    // answer each time.
    const bool isGlad = computer.back() != '7';
    // Relations have a direction: Add stored the asker's side, this is the way back.
    if (isGlad) house.relations.Set(computer, asker.Uid(), Relations::FRIEND);
    if (asker.language == "de")
        talk.Write(computer, asker.Uid(), isGlad ? "Das freut mich! Ich habe dich auch als Freund aufgenommen." : "Danke! Lass uns erst einmal ein paar Partien spielen.");
    else
        talk.Write(computer, asker.Uid(), isGlad ? "How nice! You are my friend now, too." : "Thank you! Let us play a few games first.");
}

void Friends::Remove(const GatewayRequest& request, nlohmann::json&) {
    // Deletes only the kind that the request names. If the two have the other kind, or none,
    // nothing changes.
    house.relations.Remove(request.account->Uid(), request.Text("uid"),
                           request.json.value("friend", false) ? Relations::FRIEND : Relations::IGNORED);
}

// --- Lists

void Friends::Get(const GatewayRequest& request, nlohmann::json& answer) {
    const bool mustBeFriends = request.json.value("validateFriends", false);
    auto content = nlohmann::json::array();
    // "a;b;" gives a and b, without an empty one at the end; in "a;;b" the empty uid between is
    // looked up like the others.
    std::istringstream list(request.Text("list", 32 << 10));
    for (std::string uid; std::getline(list, uid, ';');) {
        // Asks the other way round than the login list does: does the listed player count the
        // asker as his friend?
        if (mustBeFriends && !house.relations.Has(uid, request.account->Uid(), Relations::FRIEND)) continue;
        const auto account = house.people.AccountOf(uid);
        if (!account) continue;
        auto& entry = content.emplace_back(house.people.Json(*account));
        entry["rounds"] = account->leagueRounds;
        // The average of a round: 450 points in 4 rounds make 112.5. Who has played none gets 0
        // instead of a division by zero.
        entry["score"] = account->leagueRounds ? double(account->leagueScore) / account->leagueRounds : 0;
    }
    answer["content"] = std::move(content);
    // The whole list goes out at once, so there is always exactly this one page.
    answer["currentPage"] = 0;
    answer["totalPages"] = 1;
}

TypedArray Friends::Status(const Player* player) const {
    if (!player) return {away};
    // A table counts only while he is playing; otherwise he is shown as being here, without a
    // table.
    const Table* table = player->IsPlaying() ? player->table : nullptr;
    if (!table) return {thisGame};
    // As long as the table has no room yet, no game runs that could be asked, and the agreed
    // number of rounds stands in.
    const int rounds = table->room ? table->room->Game().RoundsLeft() : table->terms.rounds;
    return {thisGame, TypedArray{Int(table->id), Short(rounds)}};
}

void Friends::OnUsers(Player& player, const TypedArray& arguments) {
    // The numbers come from the client. Any other type matches no branch below and gets an empty
    // list.
    enum Type { FRIENDS, LOBBY, SEARCH, IGNORED = 5 };
    const Int type = arguments.Get<Int>(0);
    const Culture culture;
    const std::string wanted = culture.Lower(arguments.GetOr<Utf>(1, ""));
    TypedArray found;
    const auto add = [&](const Player* other) {
        // Friends whom Find does not know arrive as null and are left out, as is the player who
        // asks.
        if (!other || other == &player || found.Size() >= 2 * mostFound) return;
        // Both sides are in lower case, and a part of the name is enough. The filter works for
        // friends and ignored players, too.
        if (!wanted.empty() && culture.Lower(other->Name()).find(wanted) == wanted.npos) return;
        found.Add(other->Info(house.clock)).Add(Status(other));
    };
    if (type == FRIENDS || type == IGNORED) {
        for (const std::string& uid : house.relations.Of(player.uid, type == FRIENDS ? Relations::FRIEND : Relations::IGNORED))
            add(house.people.Find(uid));
    } else if (type == LOBBY || (type == SEARCH && !wanted.empty())) {
        // Online players come first, so when the list fills up it is computer players who are
        // missing. A search without a text does not get here and finds nobody.
        for (const auto* people : {&house.people.Online(), &house.people.Computers()})
            for (const Player* other : *people) add(other);
    }
    player.Send(ServerCommandTypes::REQUEST_USERS, std::move(found));
}

void Friends::OnUsersByUid(Player& player, const TypedArray& arguments) {
    TypedArray found;
    const auto& uids = arguments.Get<UtfArray>(0);
    // At most 2000 uids, as many as a full list of friends and a full one of ignored players
    // together. Who is not found is skipped, so the answer can be shorter than the question and
    // its positions do not match the uids asked for.
    for (const std::string& uid : std::span(uids).first(std::min(uids.size(), 2 * Relations::most)))
        if (const Player* other = house.people.Find(uid)) found.Add(other->Info(house.clock)).Add(Status(other));
    player.Send(ServerCommandTypes::REQUEST_USERS_BY_UID, std::move(found));
}

void Friends::OnUser(Player& player, const TypedArray& arguments) {
    const std::string& uid = arguments.Get<Utf>(0);
    // Asks for the account first, so that somebody who is away is described as well: Find then
    // gives null, and Status turns that into away.
    const auto account = house.people.AccountOf(uid);
    player.Send(ServerCommandTypes::REQUEST_USER,
                account ? TypedArray{true, house.people.Info(*account), Status(house.people.Find(uid))} : TypedArray{false});
}

} // namespace pino::practice
