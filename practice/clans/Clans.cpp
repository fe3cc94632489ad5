/*
 * Answers what clients ask of clans over the gateway and keeps the rules for it. An action reads
 * its arguments, finds the asker's clan and role, checks his rights and the limits, and then
 * changes the book, with payment and change in one transaction. Refusals are thrown as
 * `BackendErrorType`. Where other players must hear of a change, the action often leaves an entry
 * with `Await`, and the client's message to the game server takes it up. `Found`, `Invite`,
 * `Join`, `Apply` and `Donate` work without a request, which lets the computer players keep to the
 * same rules.
 */
#include "practice/clans/Clans.h"

#include <nlohmann/json.hpp>

#include "base/Crypto.h"
#include "base/Dates.h"
#include "base/Encoding.h"
#include "clans/ClanRules.h"
#include "practice/House.h"

namespace pino::practice {

using enum BackendErrorType;

namespace {

constexpr int mostSlots = 50, mostGuestClans = 10, mostDonation = 9999, mostAsked = 500;
// The texts are measured in characters, the picture in bytes: 262144.
constexpr std::size_t longestStatus = 200, longestBiography = 1000, longestPurpose = 200, largestPicture = 256 << 10;
constexpr int pageSize = 100;

// A text that the client encoded.
std::string Decoded(const GatewayRequest& request, const char* name, std::size_t most) {
    // Eight bytes for each character are enough: UTF-8 needs at most four, and Base64 adds a
    // third. 200 characters take up to 1068 bytes of the 1600 allowed. A longer text is cut to
    // `most`; one that isn't Base64 is refused.
    try {
        return std::string(FirstCharacters(DecodeBase64Text(request.Text(name, 8 * most)), most));
    } catch (const std::invalid_argument&) {
        throw ERROR_UNKNOWN;
    }
}

void CheckNames(const std::string& name, const std::string& tag) {
    // Callers decode up to 101 characters of a name, one more than is allowed, so that a name too
    // long is refused here instead of being shortened unnoticed.
    if (!IsClanName(name) || !IsClanTag(tag) || CountCharacters(name) > 100) throw ERROR_UNKNOWN;
}

int Whole(const GatewayRequest& request, const char* name) {
    const auto number = request.Number(name);
    // Asks whether there is a number at all; 0 is a valid one.
    if (!number) throw ERROR_UNKNOWN;
    return *number;
}

std::string DateOf(std::int64_t seconds) { return WriteDate(Clock::WallTime(std::chrono::seconds(seconds))); }

} // namespace

ClanConfig Clans::Config() {
    // The one source of prices: `Welcome` sends them to the clients and the actions book by them,
    // so both sides reckon alike. A step is a pair of slot number and price.
    return {.creationCost = 1000,
            .renameCostBase = 500,
            .renameCostPerSlot = 10,
            .memberSlotsDefault = leastClanSlots,
            .memberSlotsCostBase = 100,
            .leagueCostPerSlot = 10,
            .leagueInternalCostPerSlot = 5,
            .inviteMemberCost = 20,
            .memberSlotsCostSteps = {{13, 50}, {20, 100}},
            .memberSlotsReturnSteps = {{13, 25}, {20, 50}}};
}

Clans::Clans(House& aHouse, Campaigns& someCampaigns) : house(aHouse), campaigns(someCampaigns), book(house) {
    AddGateway();
    AddMessages();
    house.desk.OnWelcome(this, &Clans::Welcome);
    house.desk.OnLogin(this, &Clans::LogIn);
    house.desk.OnArrive(this, &Clans::Greet);
    house.desk.OnLeave(this, &Clans::OnLeft);
    house.desk.OnForget(this, &Clans::Forget);
}

void Clans::AddGateway() {
    Desk& desk = house.desk;
    desk.OnAction("clan/clan_create", this, &Clans::Create);
    desk.OnAction("clan/clan_rename", this, &Clans::Rename);
    desk.OnAction("clan/clan_edit_profile", this, &Clans::EditProfile);
    desk.OnAction("clan/clan_change_status", this, &Clans::ChangeStatus);
    desk.OnAction("clan/clan_settings_update", this, &Clans::UpdateSettings);
    desk.OnAction("clan/clan_leave_clan", this, &Clans::Leave);
    desk.OnAction("clan/get_clan_page", this, &Clans::ListClans);
    desk.OnAction("clan/clan_player_assign_role", this, &Clans::AssignRole);
    desk.OnAction("clan/clan_invite_player", this, &Clans::InvitePlayer);
    desk.OnAction("clan/clan_kick_player", this, &Clans::Kick);
    desk.OnAction("clan/clan_buy_member_slot", this, &Clans::BuySlot);
    desk.OnAction("clan/clan_sell_member_slot", this, &Clans::SellSlot);
    desk.OnAction("stats/get_clan_transactions_page", this, &Clans::ListBookings);
    desk.OnAction("clan/clan_donate", this, &Clans::TakeDonation);
    desk.OnAction("clan/clan_donation_request_create", this, &Clans::AskForDonation);
    desk.OnAction("clan/clan_donation_request_remove", this, &Clans::RefuseDonation);
    desk.OnAction("clan/clan_donation_end_recurring", this, &Clans::EndMonthlyDonation);
    desk.OnAction("clan/clan_player_application_send", this, &Clans::SendApplication);
    desk.OnAction("clan/clan_player_application_list", this, &Clans::ListApplications);
    desk.OnAction("clan/clan_player_application_remove", this, &Clans::RemoveApplication);
    desk.OnAction("clan/clan_invitation_response", this, &Clans::AnswerInvitation);
    desk.OnAction("league/get_clan_league_history", this, &Clans::ListResults);
    // The allowance is 4096 above the picture itself, for what a form wraps around it.
    // `UploadPicture` measures the picture again.
    desk.OnAddress("/entry_points/image_upload_clan.php", this, &Clans::UploadPicture, largestPicture + 4096);
    desk.OnAddress("/clan_pictures/", this, &Clans::Picture);
}

void Clans::Welcome(const Account& account, Json& answer) {
    const ClanConfig config = Config();
    // Pairs become arrays of two, as in [[13,50],[20,100]].
    const auto steps = [](const std::vector<ClanConfig::Step>& list) {
        Json json = Json::array();
        for (const auto& [first, price] : list) json.push_back({first, price});
        return json;
    };
    answer["config"]["clans"] = {{"enabled", 1},
                                 {"create_cost", config.creationCost},
                                 {"rename_cost_base", config.renameCostBase},
                                 {"rename_cost_per_slot", config.renameCostPerSlot},
                                 {"member_slots_default", config.memberSlotsDefault},
                                 {"member_slots_cost_base", config.memberSlotsCostBase},
                                 {"member_slots_cost_inc", 0},
                                 {"league_cost_per_slot", config.leagueCostPerSlot},
                                 {"league_internal_cost_per_slot", config.leagueInternalCostPerSlot},
                                 {"invite_cost", config.inviteMemberCost},
                                 {"member_slots_cost_steps", steps(config.memberSlotsCostSteps)},
                                 {"member_slots_return_steps", steps(config.memberSlotsReturnSteps)}};

    // The answer below lists all open invitations. Without this `Greet` would send the missed ones
    // a second time.
    missed.erase(account.Uid());
    answer["clan_invitations"] = InvitationsFor(account);
    answer["clan_donation_requests"] = DonationRequestsFor(account);
}

Clans::Json Clans::InvitationsFor(const Account& account) const {
    Json invitations = Json::array();
    for (const auto& letter : book.InvitationsOf(account.Uid())) {
        const ClanBook::Clan clan = Get(letter.cid);
        Json invitation = WriteJson(clan);
        invitation["role"] = int(letter.role);
        invitation["biography"] = clan.data.biography;
        // The day the clan was founded, not that of the letter.
        invitation["created"] = WriteDate(*clan.data.foundationDate);
        invitations.push_back(std::move(invitation));
    }
    return invitations;
}

Clans::Json Clans::DonationRequestsFor(const Account& account) {
    Json requests = Json::array();
    // Comes before the requests are read, so that a monthly one that has fallen due is already
    // among them.
    for (const auto& place : book.PlacesOf(account.Uid())) book.Renew(place.cid);
    for (const auto& request : book.RequestsFor(account.Uid())) {
        const auto asker = house.people.AccountOf(request.asker);
        // Somebody whose account is gone can't be shown as asker, so his request is left out.
        if (!asker) continue;
        const ClanInfo clan = Get(request.cid).info;
        Json json = house.people.Json(*asker);
        json["clan_name"] = EncodeBase64(clan.name);
        json["cid"] = clan.cid;
        json["clan_tag"] = clan.tag;
        json["clan_image_url"] = clan.avatarUrl;
        json["amount"] = request.amount;
        json["message"] = EncodeBase64(request.message);
        json["compulsory"] = request.isCompulsory ? "1" : "0";
        json["id"] = std::to_string(request.id);
        requests.push_back(std::move(json));
    }
    return requests;
}

void Clans::LogIn(Player& player, TypedObject& answer) {
    TypedArray clans;
    // Clan and role by turns, his own clan first.
    for (const auto& [cid, role] : book.PlacesOf(player.uid)) clans.Add(Write(Get(cid))).Add(Short(role));
    answer.Set("clans", std::move(clans));
    book.Touch(player.uid);
}

// What has come since his welcome.
void Clans::Greet(Player& player) {
    // Taken out of `missed` before the loop, because `TellInvitation` may write to it again if the
    // player can't be found.
    if (const auto found = missed.extract(player.uid))
        for (const auto& [cid, host] : found.mapped()) TellInvitation(cid, host, player.uid);
}

void Clans::OnLeft(Player& player) { book.Touch(player.uid); }

// --- Who may do what

ClanBook::Clan Clans::Get(int cid) const {
    auto clan = book.Find(cid);
    if (!clan) throw ERROR_USER_WITHOUT_CLAN;
    return *std::move(clan);
}

// Looks only at the clan he belongs to, not at those he visits. What comes back is a copy: changes
// to it count only after `Save`.
Clans::Own Clans::OwnClan(const std::string& uid) const {
    const auto place = book.OwnClanOf(uid);
    if (!place) throw ERROR_USER_WITHOUT_CLAN;
    return {Get(place->cid), place->role};
}

Clans::Own Clans::OwnClanAsOfficer(const std::string& uid) const {
    Own own = OwnClan(uid);
    if (!IsOfficerOrLeader(own.role)) throw ERROR_CLAN_NO_PERMISSION;
    return own;
}

void Clans::Check(const Own& own, Action action, const std::string& target) const {
    const auto account = house.people.AccountOf(target);
    if (!account) throw ERROR_USER_NOT_FOUND;
    // The rules work on a membership and a member, so both are put together here: the one who acts
    // with his clan, data and role, and the target with his role in that clan. Who has none there
    // counts as a guest, which lets invitations be checked the same way.
    auto membership = ClanMembership::Of(std::make_shared<ClanInfo>(own.clan.info));
    membership->clanData = own.clan.data;
    membership->clanRole = own.role;
    // Whether he has a clan of his own is no matter of rights.
    const auto member = ClanMember::Make(std::make_shared<PlayerInfo>(), book.RoleOf(own.Cid(), target).value_or(ClanRole::GUEST));
    // `ToFinalAction` gives back the same action when it is allowed. Anything else is a refusal.
    if (ToFinalAction({member, action, membership}) != action) throw ERROR_CLAN_NO_PERMISSION;
}

void Clans::Pay(int cid, const std::string& who, int price, ClanBooking reason) {
    // The price is what leaves the bank: 20 is booked as -20. `SellSlot` hands over a negative
    // one, so that -25 brings 25 in. Call it within a transaction, together with what is paid for.
    if (!book.Book(Ledger::NewKey("clan"), cid, who, -price, reason)) throw ERROR_CLAN_NOT_ENOUGH_CHIPS;
}

// --- The clan itself

int Clans::Found(const Account& founder, const std::string& name, const std::string& tag) {
    const std::string uid = founder.Uid();
    if (book.OwnClanOf(uid)) throw ERROR_CLAN_USER_ALREADY_HAS_MAIN_CLAN;
    CheckNames(name, tag);
    int cid = 0;
    house.database.Transact([&] {
        cid = book.Found(name, tag, Config().memberSlotsDefault);
        // The founder pays himself, since the new clan owns nothing yet. The clan is entered first
        // because the booking needs its number; if he is too poor, throwing out of the transaction
        // has to take the clan back.
        if (!house.ledger.Book("clan founded " + std::to_string(cid), {{uid, goods::CHIPS, -Config().creationCost}}))
            throw ERROR_NOT_ENOUGH_CHIPS;
        book.SetRole(cid, uid, ClanRole::LEADER);
    });
    return cid;
}

void Clans::Create(const GatewayRequest& request, Json& answer) {
    if (!request.account->isVerified) throw ERROR_USER_VERIFICATION_REQUIRED;
    const int cid = Found(*request.account, Decoded(request, "clanname", 101), Decoded(request, "tag", 10));
    // Reached only when the founding has worked. `OnCreated` takes this and sends the clan to its
    // founder.
    Await(ServerCommandTypes::CLAN_CREATE_CLAN, cid, request.account->Uid());
    answer["cid"] = cid;
}

void Clans::Rename(const GatewayRequest& request, Json&) {
    const Own own = OwnClanAsOfficer(request.account->Uid());
    const std::string name = Decoded(request, "clanname", 101), tag = Decoded(request, "tag", 10);
    CheckNames(name, tag);
    // If the payment or the new name fails, neither may stay: nobody pays for a name he doesn't
    // get.
    house.database.Transact([&] {
        Pay(own.Cid(), request.account->Uid(), RenameCosts(Config(), own.clan.data.memberSlots), ClanBooking::RENAMING);
        book.Rename(own.Cid(), name, tag);
    });
}

void Clans::EditProfile(const GatewayRequest& request, Json&) {
    ClanBook::Clan clan = OwnClanAsOfficer(request.account->Uid()).clan;
    const int focus = Whole(request, "focus");
    // Checked before the cast, which would accept any number.
    if (focus < 0 || focus >= CLAN_FOCUS_COUNT) throw ERROR_UNKNOWN;
    clan.data.focus = ClanFocus(focus);
    clan.data.biography = Decoded(request, "biography", longestBiography);
    book.Save(clan);
}

void Clans::ChangeStatus(const GatewayRequest& request, Json&) {
    ClanBook::Clan clan = OwnClanAsOfficer(request.account->Uid()).clan;
    clan.data.status = Decoded(request, "status", longestStatus);
    // The name is stored, not the uid. `Forget` compares by it when an account is deleted.
    clan.data.statusPlayerName = request.account->name;
    clan.data.statusDate = house.clock.Now();
    book.Save(clan);
}

void Clans::UpdateSettings(const GatewayRequest& request, Json&) {
    Own own = OwnClan(request.account->Uid());
    ClanData& data = own.clan.data;
    // Greater means weaker: with officers allowed, members and guests are turned away.
    if (own.role > data.roleSetting) throw ERROR_CLAN_NO_PERMISSION;
    // Accepts everything from the leader down to `weakest`, so guests can never be given one of
    // these rights.
    const auto role = [&](const char* name, ClanRole weakest) {
        const int number = Whole(request, name);
        if (number < 0 || number > int(weakest)) throw ERROR_UNKNOWN;
        return ClanRole(number);
    };
    const ClanRole setting = role("role_settings", ClanRole::OFFICER);
    // Only the leader decides who may change the settings. An officer has to send this one
    // unchanged.
    if (setting != data.roleSetting && own.role != ClanRole::LEADER) throw ERROR_CLAN_NO_PERMISSION;
    // From here on the copy is changed. If a later value is wrong, the throw comes before `Save`
    // and none of them is kept.
    data.roleSetting = setting;
    data.roleInviteMembers = role("role_inv_members", ClanRole::MEMBER);
    data.roleInviteGuests = role("role_inv_guests", ClanRole::MEMBER);
    data.rolePromoteOfficers = role("role_inv_officers", ClanRole::OFFICER);
    book.Save(own.clan);
}

void Clans::ListClans(const GatewayRequest& request, Json& answer) {
    const int page = std::max(0, request.Number("page").value_or(0));
    answer["content"] = Json::array();
    answer["currentPage"] = page;
    // The first page, number 0, holds all there is to see; later ones are empty but not an error.
    if (page > 0) return; // nobody reads more than a hundred
    for (const int cid : book.Search(Decoded(request, "query", 100), pageSize)) answer["content"].push_back(WriteJson(Get(cid)));
}

Clans::Json Clans::WriteJson(const ClanBook::Clan& clan) const {
    return {{"display_name", EncodeBase64(clan.info.name)},
            {"cid", clan.info.cid},
            {"tag", clan.info.tag},
            {"image_url", clan.info.avatarUrl},
            {"focus", int(clan.data.focus)}};
}

void Clans::ListResults(const GatewayRequest& request, Json& answer) {
    answer["content"] = Json::array();
    for (const auto& result : book.Results(Whole(request, "cid"), pageSize))
        answer["content"].push_back({{"rank", std::to_string(result.rank)},
                                     {"roundsPlayed", std::to_string(result.rounds)},
                                     {"score", std::to_string(result.score)},
                                     {"date", DateOf(result.date)}});
}

// --- Its people

void Clans::Leave(const GatewayRequest& request, Json&) {
    const std::string uid = request.account->Uid();
    const int cid = Whole(request, "cid");
    const auto role = book.RoleOf(cid, uid);
    if (!role) throw ERROR_CLAN_USER_NOT_A_MEMBER;
    RemoveMember({Get(cid), *role}, uid);
}

// The last member takes the clan with him.
void Clans::RemoveMember(const Own& own, const std::string& uid) {
    const int cid = own.Cid();
    // `members` was read before the removal, so 1 means the leader alone. As long as there are
    // others he must first hand over the clan with `AssignRole`.
    if (own.role == ClanRole::LEADER && own.clan.data.members > 1) throw ERROR_CLAN_NO_PERMISSION;
    house.database.Transact([&] {
        book.Remove(cid, uid);
        if (own.role == ClanRole::LEADER) Dissolve(cid);
    });
    // Serves both ways out, `Leave` and a refused compulsory donation.
    Await(ServerCommandTypes::CLAN_LEAVE_CLAN, cid, uid);
}

void Clans::Dissolve(int cid) {
    // Tells them before the book forgets who they were. Whoever has just left is no longer on the
    // list and gets no dismissal.
    for (const auto& guest : book.MembersOf(cid))
        if (Player* player = house.people.Find(guest.uid)) player->Send(ServerCommandTypes::CLAN_KICK_MEMBER, TypedArray{Int(cid)});
    book.Dissolve(cid);
}

// His account is deleted: whoever comes next leads the clan.
void Clans::Forget(const std::string& uid) {
    // Needed below to recognise his status text. If there is no account any more, the text stays.
    const auto account = house.people.AccountOf(uid);
    for (const auto& [cid, role] : book.PlacesOf(uid)) {
        book.Remove(cid, uid);
        if (role == ClanRole::LEADER) {
            const auto rest = book.MembersOf(cid);
            // The strongest comes first, so a guest at the front means that nobody but guests is
            // left, and a guest can't inherit.
            if (rest.empty() || rest.front().role == ClanRole::GUEST) {
                Dissolve(cid);
                // There is no clan left to read: `Get` below would throw and his other places
                // would be skipped.
                continue;
            }
            // An officer comes before a member.
            book.SetRole(cid, rest.front().uid, ClanRole::LEADER);
            if (Player* heir = house.people.Find(rest.front().uid))
                heir->Send(ServerCommandTypes::CLAN_MEMBER_STATUS_CHANGED, TypedArray{Int(cid), Short(ClanRole::LEADER)});
        }
        ClanBook::Clan clan = Get(cid);
        if (account && clan.data.statusPlayerName == account->name) { // what he wrote goes with him
            clan.data.status = clan.data.statusPlayerName = "";
            clan.data.statusDate = {};
            book.Save(clan);
        }
        TellChange(cid);
    }
}

void Clans::AssignRole(const GatewayRequest& request, Json&) {
    const std::string uid = request.Text("uid"), own = request.account->Uid();
    const Own clan = OwnClan(own);
    const auto before = book.RoleOf(clan.Cid(), uid);
    if (!before) throw ERROR_CLAN_USER_NOT_A_MEMBER;
    const int role = Whole(request, "role");
    // The index is the number of the role that is given, so this order has to match `ClanRole`.
    // Guest lies outside and is refused.
    static constexpr Action actions[]{Action::PROMOTE_TO_CHAIRMAN, Action::PROMOTE_TO_OFFICER, Action::DEGRADE_TO_MEMBER};
    if (role < 0 || role >= int(std::size(actions))) throw ERROR_UNKNOWN;
    if (before == ClanRole(role)) return; // somebody else was quicker
    Check(clan, actions[role], uid);
    house.database.Transact([&] {
        // The old leader steps down first, and both steps share a transaction, so the clan never
        // has two leaders or none.
        if (ClanRole(role) == ClanRole::LEADER) book.SetRole(clan.Cid(), own, ClanRole::OFFICER);
        book.SetRole(clan.Cid(), uid, ClanRole(role));
    });
    Await(ServerCommandTypes::CLAN_MEMBER_STATUS_CHANGED, clan.Cid(), uid);
}

void Clans::Invite(const std::string& who, const std::string& whom, ClanRole role) {
    if (role != ClanRole::MEMBER && role != ClanRole::GUEST) throw ERROR_UNKNOWN;
    const Own own = OwnClan(who);
    const int cid = own.Cid();
    Check(own, role == ClanRole::GUEST ? Action::INVITE_GUEST : Action::INVITE_MEMBER, whom);
    const auto present = book.RoleOf(cid, whom);
    // A guest may be invited to become a member. A member can't be invited at all, nor a guest as
    // a guest again.
    if (present && (*present != ClanRole::GUEST || role == ClanRole::GUEST)) throw ERROR_CLAN_USER_ALREADY_MEMBER;
    if (role == ClanRole::MEMBER && book.OwnClanOf(whom)) throw ERROR_CLAN_USER_ALREADY_HAS_MAIN_CLAN;
    // Guests take no slot, so a full clan can still invite them.
    if (role == ClanRole::MEMBER && own.clan.data.members >= own.clan.data.memberSlots) throw ERROR_CLAN_MEMBER_LIMIT_REACHED;
    for (const auto& letter : book.InvitationsOf(whom))
        if (letter.cid == cid) throw ERROR_CLAN_USER_ALREADY_INVITED;
    // All refusals come before this, so the fee is only booked for an invitation that is really
    // written.
    house.database.Transact([&] {
        Pay(cid, who, Config().inviteMemberCost, ClanBooking::INVITATION);
        book.Invite(cid, whom, role);
    });
}

void Clans::InvitePlayer(const GatewayRequest& request, Json&) {
    const std::string who = request.account->Uid(), whom = request.Text("uid");
    // The cast may yield any number; `Invite` lets only member and guest through.
    Invite(who, whom, ClanRole(Whole(request, "role")));
    Await(ServerCommandTypes::CLAN_INVITE_PLAYER, OwnClan(who).Cid(), whom);
}

void Clans::Join(const std::string& who, int cid) {
    const auto letters = book.InvitationsOf(who);
    // Points into `letters`, which therefore has to live until the end.
    const auto letter = std::ranges::find(letters, cid, &ClanBook::Letter::cid);
    if (letter == letters.end()) throw ERROR_CLAN_NO_INVITATION;
    const ClanBook::Clan clan = Get(cid);
    if (letter->role == ClanRole::GUEST) {
        if (book.PlacesOf(who).size() >= mostGuestClans) throw ERROR_CLAN_USER_TOO_MAY_GUEST_CLANS;
    } else {
        if (book.OwnClanOf(who)) throw ERROR_CLAN_USER_ALREADY_HAS_MAIN_CLAN;
        // Asked again although `Invite` has checked it: with one slot free, several invitations
        // may be open, and only the first to answer gets in.
        if (clan.data.members >= clan.data.memberSlots) throw ERROR_CLAN_MEMBER_LIMIT_REACHED;
    }
    house.database.Transact([&] {
        // The role comes from the letter, not from the client. Invitation and application are
        // cleared with it, so nothing stays open for a place he has.
        book.SetRole(cid, who, letter->role);
        book.CloseInvitation(cid, who);
        book.DropApplication(cid, who);
    });
}

void Clans::AnswerInvitation(const GatewayRequest& request, Json&) {
    const std::string uid = request.account->Uid();
    const int cid = Whole(request, "cid");
    // Anything but 1 is a refusal. It comes before the check below, so that a player who isn't
    // verified can still decline.
    if (Whole(request, "response") != 1) return book.CloseInvitation(cid, uid);
    if (!request.account->isVerified) throw ERROR_USER_VERIFICATION_REQUIRED;
    Join(uid, cid);
}

void Clans::Kick(const GatewayRequest& request, Json&) {
    const std::string uid = request.Text("uid");
    const Own own = OwnClan(request.account->Uid());
    const auto role = book.RoleOf(own.Cid(), uid);
    if (!role) throw ERROR_CLAN_USER_NOT_A_MEMBER;
    // Guests and members fall under different rights, so his present role decides which one is
    // asked for.
    Check(own, *role == ClanRole::GUEST ? Action::KICK_GUEST : Action::KICK_MEMBER, uid);
    book.Remove(own.Cid(), uid);
    // Taken by `OnKicked` or, if the dismissed player asks for the list first, by `OnMembers`.
    Await(ServerCommandTypes::CLAN_KICK_MEMBER, own.Cid(), uid);
}

// --- Applications

void Clans::Apply(const std::string& who, int cid) {
    // Called only for its throw: there must be such a clan.
    Get(cid);
    if (book.RoleOf(cid, who)) throw ERROR_CLAN_USER_ALREADY_MEMBER;
    if (book.HasApplied(cid, who)) throw ERROR_CLAN_APPLICATION_ALREADY_EXISTS;
    // Whoever has been invited should answer that instead of applying.
    for (const auto& letter : book.InvitationsOf(who))
        if (letter.cid == cid) throw ERROR_CLAN_APPLICATION_ALREADY_INVITED;
    book.Apply(cid, who);
}

void Clans::SendApplication(const GatewayRequest& request, Json&) { Apply(request.account->Uid(), Whole(request, "cid")); }

void Clans::ListApplications(const GatewayRequest& request, Json& answer) {
    const Own own = OwnClan(request.account->Uid());
    // The same limit as in `TellApplications`: who is told of applications may also read them.
    if (own.role > own.clan.data.roleInviteMembers) throw ERROR_CLAN_NO_PERMISSION;
    answer["applicants"] = Json::array();
    for (const auto& letter : book.ApplicationsTo(own.Cid())) {
        if (answer["applicants"].size() == pageSize) break;
        // Applicants without an account are passed over and don't count towards the hundred.
        if (const auto account = house.people.AccountOf(letter.uid)) answer["applicants"].push_back(house.people.Json(*account));
    }
}

void Clans::RemoveApplication(const GatewayRequest& request, Json&) {
    const std::string uid = request.Text("uid");
    const Own own = OwnClan(request.account->Uid());
    if (own.role > own.clan.data.roleInviteMembers) throw ERROR_CLAN_NO_PERMISSION;
    // If two officers answer the same application, only the first finds it, and the applicant is
    // refused once.
    if (book.DropApplication(own.Cid(), uid)) Await(ServerCommandTypes::CLAN_PLAYER_APPLICATION_RESPONSE, own.Cid(), uid);
}

// --- The bank

void Clans::BuySlot(const GatewayRequest& request, Json&) {
    ClanBook::Clan clan = OwnClanAsOfficer(request.account->Uid()).clan;
    // The number of the new slot, which also sets its price. With 50 slots it would be 51 and is
    // refused.
    const int slot = clan.data.memberSlots + 1;
    if (slot > mostSlots) throw ERROR_CLAN_MEMBER_SLOTS_LIMIT_REACHED;
    house.database.Transact([&] {
        Pay(clan.info.cid, request.account->Uid(), SlotBuyCosts(Config(), slot), ClanBooking::NEW_SLOT);
        clan.data.memberSlots = slot;
        // `clan` was read before the payment, but its `chips` are counted and never stored, so
        // saving it doesn't bring back the old balance.
        book.Save(clan);
    });
}

void Clans::SellSlot(const GatewayRequest& request, Json&) {
    ClanBook::Clan clan = OwnClanAsOfficer(request.account->Uid()).clan;
    const int slot = clan.data.memberSlots;
    if (slot <= leastClanSlots) throw ERROR_CLAN_SLOT_NOT_FOR_SALE;
    // The last slot must be empty: of 15 slots one can be sold with 14 members, but not with 15.
    if (clan.data.members >= slot) throw ERROR_CLAN_SLOT_FULL_CANT_BE_SOLD;
    house.database.Transact([&] {
        Pay(clan.info.cid, request.account->Uid(), -SlotSellCosts(Config(), slot), ClanBooking::SLOT_SOLD);
        clan.data.memberSlots = slot - 1;
        book.Save(clan);
    });
}

void Clans::ListBookings(const GatewayRequest& request, Json& answer) {
    // The upper bound keeps the offset below, (page - 1) * 100, well within an int.
    const int cid = Whole(request, "cid"), page = std::clamp(Whole(request, "page"), 1, 1 << 20); // whoever asks for 0 gets the first
    if (!book.RoleOf(cid, request.account->Uid())) throw ERROR_CLAN_NO_PERMISSION;
    answer["currentPage"] = page;
    // Rounded up: 250 bookings make 3 pages, 200 make 2, none make 0.
    answer["totalPages"] = (book.BookingCount(cid) + pageSize - 1) / pageSize;
    answer["content"] = Json::array();
    for (const auto& entry : book.Bookings(cid, (page - 1) * pageSize, pageSize)) {
        const auto account = house.people.AccountOf(entry.uid);
        // A booking outlives the account that made it and is listed without a name.
        Json json = account ? house.people.Json(*account) : Json{{"uid", entry.uid}, {"displayName", ""}};
        json["created"] = WriteDate(entry.time);
        json["delta"] = entry.change;
        json["type"] = int(entry.reason);
        json["total"] = entry.total;
        answer["content"].push_back(std::move(json));
    }
}

void Clans::Donate(const Account& who, int cid, int amount, int request) {
    const std::string uid = who.Uid();
    if (!book.RoleOf(cid, uid)) throw ERROR_CLAN_USER_NOT_A_MEMBER;
    if (amount < 1 || amount > mostDonation) throw ERROR_UNKNOWN;
    // 0 stands for a gift nobody asked for, and each gets a new key. An answer to a request has a
    // fixed key for this request and player.
    const std::string key = request ? fmt::format("clan request {} {}", request, uid) : Ledger::NewKey("clan donation");
    house.database.Transact([&] {
        // Fails when the request no longer waits for him, so he can't pay twice. If he then has
        // too few chips, the transaction has to open the request again.
        if (request && !book.Answer(request, uid)) throw ERROR_UNKNOWN;
        // The last argument takes the same amount from the player that the clan receives.
        if (!book.Book(key, cid, uid, amount, request ? ClanBooking::DONATION_REQUEST : ClanBooking::DONATION, true))
            throw ERROR_NOT_ENOUGH_CHIPS;
    });
}

void Clans::TakeDonation(const GatewayRequest& request, Json&) {
    const int cid = Whole(request, "cid"), amount = Whole(request, "amount");
    const int id = request.Text("requestId").empty() ? 0 : Whole(request, "requestId");
    if (id) {
        const auto requests = book.RequestsFor(request.account->Uid());
        const auto asked = std::ranges::find(requests, id, &ClanBook::Request::id);
        // Without this, chips for one clan could settle the request of another.
        if (asked == requests.end() || asked->cid != cid) throw ERROR_UNKNOWN;
        // Of 50 compulsory chips 40 are refused and 60 accepted. A voluntary request may be met
        // with less.
        if (asked->isCompulsory && amount < asked->amount) throw ERROR_UNKNOWN;
    }
    Donate(*request.account, cid, amount, id);
}

void Clans::AskForDonation(const GatewayRequest& request, Json&) {
    const Own own = OwnClanAsOfficer(request.account->Uid());
    const ClanDonationData donation{.amount = Whole(request, "amount"),
                                    .message = Decoded(request, "message", longestPurpose),
                                    .recurring = request.Text("recurring") == "1",
                                    .compulsory = request.Text("compulsory") == "1"};
    if (donation.amount < 1 || donation.amount > mostAsked) throw ERROR_UNKNOWN;
    // One monthly request at a time; `EndMonthlyDonation` makes room for the next.
    if (donation.recurring && own.clan.data.recurringDonation) throw ERROR_CLAN_RECURRING_DONATION_TOO_EARLY;
    book.Ask(own.Cid(), request.account->Uid(), donation);
}

// Whoever refuses what everybody has to give leaves.
void Clans::RefuseDonation(const GatewayRequest& request, Json&) {
    const std::string uid = request.account->Uid();
    const auto requests = book.RequestsFor(uid);
    const auto asked = std::ranges::find(requests, Whole(request, "requestId"), &ClanBook::Request::id);
    if (asked == requests.end()) throw ERROR_UNKNOWN;
    // A voluntary request is simply marked as answered and costs him nothing.
    if (!asked->isCompulsory) return void(book.Answer(asked->id, uid));
    const auto role = book.RoleOf(asked->cid, uid);
    if (!role) throw ERROR_CLAN_USER_NOT_A_MEMBER;
    // The leader's rule holds here too: while others are in the clan he can't leave, so he gets an
    // error instead.
    RemoveMember({Get(asked->cid), *role}, uid);
}

void Clans::EndMonthlyDonation(const GatewayRequest& request, Json&) {
    Own own = OwnClan(request.account->Uid());
    if (own.role > own.clan.data.roleSetting) throw ERROR_CLAN_NO_PERMISSION;
    own.clan.data.recurringDonation = {};
    book.Save(own.clan);
}

// --- Its picture

Desk::Http Clans::UploadPicture(const HttpRequest& request) {
    // This address is no gateway action, so errors, including those thrown below, are turned into
    // the answer here. Success is sent in the same field, as `NO_ERROR`.
    const auto answer = [](BackendErrorType error) { return ToResponse({{"error", std::to_string(int(error))}}); };
    const auto uid = house.sessions.Find(request.Query("session"));
    const auto account = uid ? house.accounts.Find(*uid) : nullptr;
    if (!account) return answer(ERROR_LOGIN_REQUIRED);
    // Looks at the eight bytes every PNG begins with and at the size; the picture itself isn't
    // decoded.
    if (!request.file || !request.file->data.starts_with("\x89PNG\r\n\x1a\n") || request.file->data.size() > largestPicture)
        return answer(ERROR_IMAGE_INVALID);
    try {
        ClanBook::Clan clan = OwnClanAsOfficer(account->Uid()).clan;
        // A new address: clients keep what they have loaded.
        const std::string name = fmt::format("{}_{}.png", clan.info.cid, SecureRandom::Letters(8));
        // Picture and address change together, so the clan never points to a picture that wasn't
        // stored.
        house.database.Transact([&] {
            book.SetPicture(clan.info.cid, name, request.file->data);
            clan.info.avatarUrl = house.options.webAddress + "clan_pictures/" + name;
            book.Save(clan);
        });
    } catch (const BackendErrorType error) {
        return answer(error);
    }
    return answer(NO_ERROR);
}

Desk::Http Clans::Picture(const HttpRequest& request) {
    const std::string path = request.Path();
    // What follows the last slash. Without one `rfind` gives `npos`, which plus 1 is 0, and the
    // whole path is taken as the name.
    const std::string picture = book.Picture(path.substr(path.rfind('/') + 1));
    if (picture.empty()) return HttpResponse{404};
    return HttpResponse{.status = 200, .body = picture, .contentType = "image/png"};
}

} // namespace pino::practice
