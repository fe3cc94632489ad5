#pragma once
#include <map>
#include <set>

#include "people/ClanMembership.h"
#include "practice/Desk.h"
#include "practice/campaigns/Campaigns.h"
#include "practice/clans/ClanBook.h"

namespace pino::practice {

// Clans: the gateway changes them, and the game server tells the others once the client says that it has done so. Nothing is
// told that has not happened.
class Clans {
public:
    Clans(House& house, Campaigns& campaigns);

    ClanBook& Book() { return book; }
    static ClanConfig Config();

    // --- For whoever is responsible: people and computer players alike. What is not allowed throws a BackendErrorType.
    int Found(const Account& founder, const std::string& name, const std::string& tag);
    void Invite(const std::string& who, const std::string& whom, ClanRole role);
    void Join(const std::string& who, int cid);
    void Apply(const std::string& who, int cid);
    void Donate(const Account& who, int cid, int amount, int request); // request 0: freely

    // --- News for those who are here
    void TellChange(int cid); // to all of the clan
    void TellApplications(int cid);
    // What somebody writes to his clan, as each of them reads it.
    void Say(int cid, const Account& speaker, const std::function<std::string(const Account&)>& textFor);
    std::map<int, double> waitingForAnswer; // clans in which a person has written: when somebody answers
    void TellInvitation(int cid, const std::string& from, const std::string& to);
    void TellRefusal(const std::string& applicant); // at his next login when he is not here

private:
    using Json = nlohmann::json;
    using Action = ClanMemberAction;

    void AddGateway();
    void AddMessages();
    void Welcome(const Account& account, Json& answer);
    Json InvitationsFor(const Account& account) const;
    Json DonationRequestsFor(const Account& account);
    void LogIn(Player& player, TypedObject& answer);
    void Greet(Player& player);
    void OnLeft(Player& player);
    void Forget(const std::string& uid);

    // --- The gateway
    void Create(const GatewayRequest& request, Json& answer);
    void Rename(const GatewayRequest& request, Json& answer);
    void EditProfile(const GatewayRequest& request, Json& answer);
    void ChangeStatus(const GatewayRequest& request, Json& answer);
    void UpdateSettings(const GatewayRequest& request, Json& answer);
    void Leave(const GatewayRequest& request, Json& answer);
    void ListClans(const GatewayRequest& request, Json& answer);
    void AssignRole(const GatewayRequest& request, Json& answer);
    void InvitePlayer(const GatewayRequest& request, Json& answer);
    void Kick(const GatewayRequest& request, Json& answer);
    void BuySlot(const GatewayRequest& request, Json& answer);
    void SellSlot(const GatewayRequest& request, Json& answer);
    void ListBookings(const GatewayRequest& request, Json& answer);
    void TakeDonation(const GatewayRequest& request, Json& answer);
    void AskForDonation(const GatewayRequest& request, Json& answer);
    void RefuseDonation(const GatewayRequest& request, Json& answer);
    void EndMonthlyDonation(const GatewayRequest& request, Json& answer);
    void SendApplication(const GatewayRequest& request, Json& answer);
    void ListApplications(const GatewayRequest& request, Json& answer);
    void RemoveApplication(const GatewayRequest& request, Json& answer);
    void AnswerInvitation(const GatewayRequest& request, Json& answer);
    void ListResults(const GatewayRequest& request, Json& answer);
    Desk::Http UploadPicture(const HttpRequest& request);
    Desk::Http Picture(const HttpRequest& request);

    // --- What clients tell the game server
    void OnCreated(Player& player, const TypedArray& arguments);
    void OnChanged(Player& player, const TypedArray& arguments);
    void OnMembers(Player& player, const TypedArray& arguments);
    void OnInvited(Player& player, const TypedArray& arguments);
    void OnInvitationAnswered(Player& player, const TypedArray& arguments);
    void OnRoleChanged(Player& player, const TypedArray& arguments);
    void OnKicked(Player& player, const TypedArray& arguments);
    void OnLeftClan(Player& player, const TypedArray& arguments);
    void OnChat(Player& player, const TypedArray& arguments);
    void OnDetails(Player& player, const TypedArray& arguments);
    void OnApplied(Player& player, const TypedArray& arguments);
    void OnApplicationAnswered(Player& player, const TypedArray& arguments);

    // --- Who may do what
    struct Own {
        ClanBook::Clan clan;
        ClanRole role;
        int Cid() const { return clan.info.cid; }
    };
    Own OwnClan(const std::string& uid) const;
    Own OwnClanAsOfficer(const std::string& uid) const;
    ClanBook::Clan Get(int cid) const;
    // Throws unless this role may do that with this person, who need not be of the clan.
    void Check(const Own& own, Action action, const std::string& target) const;
    // Takes it from the clan's bank.
    void Pay(int cid, const std::string& who, int price, ClanBooking reason);
    void RemoveMember(const Own& own, const std::string& uid);
    void Dissolve(int cid);

    TypedObject Write(const ClanBook::Clan& clan) const;
    Json WriteJson(const ClanBook::Clan& clan) const;

    // What has happened at the gateway and was not told yet.
    using News = std::tuple<ServerCommandTypes, int, std::string>;
    void Await(ServerCommandTypes command, int cid, const std::string& uid) { untold.insert({command, cid, uid}); }
    bool Take(ServerCommandTypes command, int cid, const std::string& uid) { return untold.erase({command, cid, uid}) > 0; }

    House& house;
    Campaigns& campaigns;
    ClanBook book;
    std::set<News> untold;
    // Invitations of those who were not here, until their next welcome tells them: by uid and clan who has invited.
    std::map<std::string, std::map<int, std::string>> missed;
};

} // namespace pino::practice
