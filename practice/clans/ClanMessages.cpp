// What clans hear from the game server.
#include "base/Dates.h"
#include "base/Encoding.h"
#include "practice/House.h"
#include "practice/clans/Clans.h"
#include "practice/lobby/Table.h"

namespace pino::practice {

namespace {

std::string Digits(std::int64_t number) { return std::to_string(number); }
// Whole seconds; what is left of a second is cut off.
std::int64_t Unix(Clock::WallTime time) {
    return std::chrono::duration_cast<std::chrono::seconds>(time.time_since_epoch()).count();
}

// What he plays, for the lists of others: the house's game and his table.
TypedArray WriteStatus(const Player* player) {
    // Three forms: only -1 for somebody who isn't here, only the game for somebody without a
    // table, and the game with table number and rounds for somebody who sits at one.
    constexpr Short thisGame = 8, away = -1;
    if (!player) return {away};
    if (!player->table) return {thisGame};
    return {thisGame, TypedArray{Int(player->table->id), Short(player->table->terms.rounds)}};
}

// Clients know absent members by this in place of the premium time.
TypedArray MarkAway(const TypedArray& player) {
    constexpr std::size_t premium = 7;
    TypedArray marked;
    // The size so far is the index of the value at hand, so the eighth is replaced and the rest
    // copied. A shorter array comes back unchanged.
    for (const Value& each : player) marked.Add(marked.Size() == premium ? Value(Short(-1)) : each);
    return marked;
}

} // namespace

// Changes are made by the gateway actions in the other half of the class; afterwards the client
// reports them here. These handlers write nothing to the book. They read what it holds, or ask
// `Take` for what an action has left with `Await`, and pass the news on to whoever is here.
void Clans::AddMessages() {
    using enum ServerCommandTypes;
    Desk& desk = house.desk;
    desk.OnMessage(CLAN_CREATE_CLAN, this, &Clans::OnCreated);
    desk.OnMessage(CLAN_DATA_CHANGED, this, &Clans::OnChanged);
    desk.OnMessage(CLAN_MEMBERS, this, &Clans::OnMembers);
    desk.OnMessage(CLAN_INVITE_PLAYER, this, &Clans::OnInvited);
    desk.OnMessage(CLAN_INVITATION_RESPONSE, this, &Clans::OnInvitationAnswered);
    desk.OnMessage(CLAN_MEMBER_STATUS_CHANGED, this, &Clans::OnRoleChanged);
    desk.OnMessage(CLAN_KICK_MEMBER, this, &Clans::OnKicked);
    desk.OnMessage(CLAN_LEAVE_CLAN, this, &Clans::OnLeftClan);
    desk.OnMessage(CLAN_CHAT, this, &Clans::OnChat);
    desk.OnMessage(CLAN_REQUEST_DETAILS, this, &Clans::OnDetails);
    desk.OnMessage(CLAN_PLAYER_APPLICATION, this, &Clans::OnApplied);
    desk.OnMessage(CLAN_PLAYER_APPLICATION_RESPONSE, this, &Clans::OnApplicationAnswered);
}

// Numbers as texts: that is how clients read them.
TypedObject Clans::Write(const ClanBook::Clan& clan) const {
    // `league_ticket` is the time left in seconds, not a date: with the end at 5000 it is 600 at
    // 4400, and 0 rather than -600 at 5600. Names and status texts travel in Base64, the tag as it
    // is.
    const ClanData& data = clan.data;
    TypedObject object{{"cid", Digits(clan.info.cid)},
                       {"display_name", EncodeBase64(clan.info.name)},
                       {"tag", clan.info.tag},
                       {"image_url", clan.info.avatarUrl},
                       {"focus", Digits(int(data.focus))},
                       {"biography", EncodeBase64(data.biography)},
                       {"role_settings", Digits(int(data.roleSetting))},
                       {"role_inv_members", Digits(int(data.roleInviteMembers))},
                       {"role_inv_guests", Digits(int(data.roleInviteGuests))},
                       {"role_inv_officers", Digits(int(data.rolePromoteOfficers))},
                       {"members", Int(data.members)},
                       {"member_slots", Digits(data.memberSlots)},
                       {"chips", Digits(data.chips)},
                       {"status", EncodeBase64(data.status)},
                       {"num_applications", Int(data.numApplications)},
                       {"league_ticket", Int(std::max<std::int64_t>(0, std::int64_t(data.leagueEnd) - Unix(house.clock.Now())))},
                       {"league_subscription", data.isLeagueSubscriptionActive ? "1" : "0"}};
    // Date and author stand or fall together: without a date both are sent as empty values,
    // whatever name is stored.
    object.Set("status_date", data.statusDate ? Value(WriteDate(*data.statusDate)) : Value());
    object.Set("status_user", data.statusDate ? Value(TypedObject{{"displayName", EncodeBase64(data.statusPlayerName)}}) : Value());
    // Stays empty when there is no monthly donation, but the key is sent all the same. One that
    // has never come round gets the start of Unix time as its last date.
    Value monthly;
    if (const auto& donation = data.recurringDonation)
        monthly = TypedObject{{"last_occurrence", WriteDate(donation->lastOccurrence.value_or(Clock::WallTime()))},
                              {"amount", Digits(donation->amount)},
                              {"message", donation->message},
                              {"compulsory", donation->compulsory ? "1" : "0"},
                              {"id", donation->requestId}};
    return std::move(object.Set("recurring_donation", std::move(monthly)));
}

// --- News

void Clans::TellChange(int cid) {
    const auto clan = book.Find(cid);
    // Callers may come here after the last member has left and the clan is gone; then there is
    // nobody to tell.
    if (!clan) return;
    // Written once for all, guests included, and read from the book just now: call this after the
    // change is stored, not before.
    const TypedArray news{Value(Write(*clan))};
    for (const auto& member : book.MembersOf(cid))
        if (Player* player = house.people.Find(member.uid)) player->Send(ServerCommandTypes::CLAN_DATA_CHANGED, news);
}

void Clans::TellApplications(int cid) {
    const auto clan = book.Find(cid);
    if (!clan) return;
    for (const auto& member : book.MembersOf(cid)) {
        // A lower role is a stronger one. If officers may invite, the leader and the officers hear
        // of applications, members and guests don't.
        Player* player = member.role <= clan->data.roleInviteMembers ? house.people.Find(member.uid) : nullptr;
        if (player)
            player->Send(ServerCommandTypes::CLAN_PLAYER_APPLICATION, TypedArray{Int(cid), Short(clan->data.numApplications)});
    }
}

void Clans::TellInvitation(int cid, const std::string& from, const std::string& to) {
    Player* player = house.people.Find(to);
    const auto host = house.people.AccountOf(from);
    const auto clan = book.Find(cid);
    if (!host || !clan) return;
    // Kept until he arrives, when `Greet` comes back here with it. For each clan the last host
    // counts.
    if (!player) return void(missed[to][cid] = from);
    // The book is asked again because the role stands in the letter, and because a missed
    // invitation may have been answered meanwhile; then nothing is sent.
    for (const auto& letter : book.InvitationsOf(to))
        if (letter.cid == cid)
            player->Send(ServerCommandTypes::CLAN_INVITE_PLAYER,
                         TypedArray{house.people.Info(*host),
                                    TypedArray{Int(cid), EncodeBase64(clan->info.name), clan->info.tag, clan->info.avatarUrl},
                                    Short(letter.role)});
}

// Calls `textFor` for each reader, so that everybody can get his own language. The speaker hears
// himself too if he is in the clan. Whether he may speak there is for the caller to check.
void Clans::Say(int cid, const Account& speaker, const std::function<std::string(const Account&)>& textFor) {
    for (const auto& member : book.MembersOf(cid)) {
        Player* player = house.people.Find(member.uid);
        if (player && !player->IsComputer())
            player->Send(ServerCommandTypes::CLAN_CHAT, TypedArray{Int(cid), textFor(*player->account), speaker.name});
    }
}

// --- What clients say

void Clans::OnChat(Player& player, const TypedArray& arguments) {
    const int cid = arguments.Get<Int>(0);
    if (!book.RoleOf(cid, player.uid)) return;
    // Cut, not refused, when it is longer.
    const std::string text(FirstUtf16(arguments.Get<Utf>(1), 500));
    Say(cid, *player.account, [&](const Account&) { return text; });
    const auto mayAnswer = [&](const ClanBook::Member& member) {
        const Player* other = house.people.Find(member.uid);
        return other && other != &player && !other->IsComputer();
    };
    // If no other person is here to answer, a computer player will, four seconds later at the
    // earliest. Another line within that time moves the moment on: spoken at 100 and 102, the clan
    // gets one answer from 106 on.
    if (std::ranges::none_of(book.MembersOf(cid), mayAnswer)) waitingForAnswer[cid] = house.clock.RealTime() + 4;
}

void Clans::OnCreated(Player& player, const TypedArray& arguments) {
    const int cid = arguments.Get<Int>(0);
    // Goes on only if `Create` has announced this very clan for this very player, so nobody can
    // claim a clan he hasn't founded.
    if (!Take(ServerCommandTypes::CLAN_CREATE_CLAN, cid, player.uid)) return;
    const auto clan = book.Find(cid);
    const auto role = book.RoleOf(cid, player.uid);
    if (clan && role) player.Send(ServerCommandTypes::CLAN_CREATE_CLAN, TypedArray{Write(*clan), Short(*role)});
}

void Clans::OnChanged(Player& player, const TypedArray& arguments) {
    const int cid = arguments.Get<Int>(0);
    // The message only sets off the news. What is sent comes from the book, not from the client.
    if (book.RoleOf(cid, player.uid)) TellChange(cid);
}

void Clans::OnMembers(Player& player, const TypedArray& arguments) {
    // Here the clan is the second argument, not the first.
    const int cid = arguments.Get<Int>(1);
    if (!book.RoleOf(cid, player.uid)) { // who has dismissed him may not know that it worked
        // The same entry that `OnKicked` would take. Whichever message comes first, that of the
        // dismissed or that of the one who dismissed him, brings the news.
        if (!Take(ServerCommandTypes::CLAN_KICK_MEMBER, cid, player.uid)) return;
        player.Send(ServerCommandTypes::CLAN_KICK_MEMBER, TypedArray{Int(cid)});
        return TellChange(cid);
    }
    TypedArray answer{Int(cid)};
    for (const auto& member : book.MembersOf(cid)) {
        const auto account = house.people.AccountOf(member.uid);
        if (!account) continue; // a computer player who doesn't play today
        const Player* other = house.people.Find(member.uid);
        // Whoever is here counts as active now; for the others the book knows when they were last
        // seen.
        const std::int64_t active = other ? Unix(house.clock.Now()) : member.active;
        const TypedArray info = house.people.Info(*account);
        // Three values for each member follow the clan's number: who he is, what he plays, and his
        // role with the time.
        answer.Add(other ? info : MarkAway(info)).Add(WriteStatus(other)).Add(TypedArray{Short(member.role), Int(active)});
    }
    player.Send(ServerCommandTypes::CLAN_MEMBERS, std::move(answer));
}

void Clans::OnInvited(Player& player, const TypedArray& arguments) {
    const std::string& uid = arguments.Get<Utf>(0);
    const auto own = book.OwnClanOf(player.uid);
    // The client names only the player. The clan is the sender's own, as in `InvitePlayer`, so a
    // guest can't speak for the clan he visits.
    if (!own || !Take(ServerCommandTypes::CLAN_INVITE_PLAYER, own->cid, uid)) return;
    TellInvitation(own->cid, player.uid, uid);
}

void Clans::OnInvitationAnswered(Player& player, const TypedArray& arguments) {
    const int cid = arguments.Get<Int>(0);
    // Whoever joins loses his application there, so the count has changed. After a refusal he has
    // no role and nothing is sent.
    if (book.RoleOf(cid, player.uid)) TellApplications(cid);
}

void Clans::OnRoleChanged(Player& player, const TypedArray& arguments) {
    const std::string& uid = arguments.Get<Utf>(0);
    const auto own = book.OwnClanOf(player.uid);
    if (!own || !Take(ServerCommandTypes::CLAN_MEMBER_STATUS_CHANGED, own->cid, uid)) return;
    const auto role = book.RoleOf(own->cid, uid);
    Player* other = house.people.Find(uid);
    if (other && role) other->Send(ServerCommandTypes::CLAN_MEMBER_STATUS_CHANGED, TypedArray{Int(own->cid), Short(*role)});
}

void Clans::OnKicked(Player& player, const TypedArray& arguments) {
    const std::string& uid = arguments.Get<Utf>(0);
    const auto own = book.OwnClanOf(player.uid);
    if (!own || !Take(ServerCommandTypes::CLAN_KICK_MEMBER, own->cid, uid)) return;
    if (Player* other = house.people.Find(uid)) return other->Send(ServerCommandTypes::CLAN_KICK_MEMBER, TypedArray{Int(own->cid)});
    const auto account = house.people.AccountOf(uid);
    // `Kick` has already removed him here. If he still has a clan of his own, it is another one,
    // and he was a guest in this one.
    const bool wasGuest = book.OwnClanOf(uid).has_value(); // the letter names no clan: he would take it for his own
    if (account && !wasGuest) campaigns.WriteTo(*account, "CLAN_KICKED", 0, Json::object());
}

void Clans::OnLeftClan(Player& player, const TypedArray& arguments) {
    const int cid = arguments.Get<Int>(0);
    // If he was the last, the clan is dissolved by now and `TellChange` does nothing.
    if (Take(ServerCommandTypes::CLAN_LEAVE_CLAN, cid, player.uid)) TellChange(cid);
}

// Everybody may look.
void Clans::OnDetails(Player& player, const TypedArray& arguments) {
    const int cid = arguments.Get<Int>(0);
    const auto found = book.Find(cid);
    // An unknown clan gets an answer too, with the default values and 0 as its date.
    const ClanData data = found ? found->data : ClanData{};
    player.Send(ServerCommandTypes::CLAN_REQUEST_DETAILS,
                TypedArray{Int(cid), Short(data.focus), EncodeBase64(data.biography), Short(data.members),
                           Long(Unix(data.foundationDate.value_or(Clock::WallTime())))});
}

void Clans::OnApplied(Player& player, const TypedArray& arguments) {
    const int cid = arguments.Get<Int>(0);
    // Applying leaves nothing for `Take`; the application itself in the book is the proof.
    if (book.HasApplied(cid, player.uid)) TellApplications(cid);
}

void Clans::OnApplicationAnswered(Player& player, const TypedArray& arguments) {
    const int cid = arguments.Get<Int>(0);
    const std::string& uid = arguments.Get<Utf>(1);
    if (!book.RoleOf(cid, player.uid) || !Take(ServerCommandTypes::CLAN_PLAYER_APPLICATION_RESPONSE, cid, uid)) return;
    TellApplications(cid);
    // The third argument says whether he was accepted. An accepted applicant hears of it through
    // his invitation.
    if (!arguments.Get<bool>(2)) TellRefusal(uid);
}

void Clans::TellRefusal(const std::string& applicant) {
    // One name for both ways: a popup for somebody who is here, a letter for somebody who isn't.
    // Without an account there is neither.
    constexpr const char* message = "CLAN_APPLICATION_DENIED";
    if (Player* player = house.people.Find(applicant)) player->Send(ServerCommandTypes::MESSAGE_POPUP, TypedArray{message, Short(0), ""});
    else if (const auto account = house.people.AccountOf(applicant)) campaigns.WriteTo(*account, message, 0, Json::object());
}

} // namespace pino::practice
