#pragma once
#include "clans/ClanDialogView.h"
#include "clans/ClanRecords.h"
#include "connection/backend/BackendRequestCommand.h"
#include "connection/backend/MembershipCommand.h"
#include "core/popups/PopupView.h"

namespace pino {

class AppConfig;
class CookieService;
class IServer;
class KavrinUser;
class NewsService;
class ScreenModel;
struct ClanReminders;

// What clans ask of the user, and he has neither given nor refused since the login.
struct ClanDonationRequests {
    std::vector<ClanDonationRequest> requests;
};

// Chips for a clan's bank: TemplateId::POPUP_CLAN_DONATION.
class ClanDonationPopupView : public PopupView {
public:
    void Init(ClanDonationRequest newRequest);
    void UpdateListeners(bool toAdd) override;

protected:
    ClanDonationRequest request; // without an id: nobody has asked

private:
    void Send();
    void ShowOwned();
    void Leave() { Object().Destroy(); }
    void OnSettled(const std::string& requestId);
    void OnClansChanged();
    Inject<KavrinUser> user{this};
};

// Asks the members for something: TemplateId::POPUP_CLAN_DONATION_PLEA.
class ClanDonationPleaPopupView : public ClanDialogView {
public:
    void Init(const std::string& message);
    void UpdateListeners(bool toAdd) override;

private:
    void OnCompulsory(bool on);
    void ConfirmCompulsory();
    void Send();
    bool compulsoryConfirmed = false;
};

// A member is asked: TemplateId::POPUP_CLAN_DONATION_REQUESTED. What everybody has to give cannot just be closed.
class ClanDonationRequestedPopupView : public ClanDonationPopupView {
public:
    ClanDonationRequestedPopupView() { place = PopupContainer::LOBBY; }
    void Init(const ClanDonationRequest& newRequest);
    void OnClickClose() override;
};

// --- Commands

class ReadClanWelcomeCommand : public Command {
    void Execute() override;
    Inject<AppConfig> config{this};
    Inject<ClanDonationRequests> pending{this};
};

class ClanCreateDonationPopupCommand : public Command {
    void Execute() override;
    Inject<KavrinUser> user{this};
    Inject<World> world{this};
};

class ClanDonationCommand : public BackendRequestCommand {
    void Execute() override;
    void OnComplete(const Json& answer) override;
    void OnError(int errorCode) override;
    Inject<IServer> server{this};
    Inject<KavrinUser> user{this};
    Inject<World> world{this};
};

class ClanDonationPleaPopupCommand : public Command {
    void Execute() override;
    Inject<CookieService> cookies{this};
    Inject<World> world{this};
};

class ClanCompulsorySelectedCommand : public Command {
    void Execute() override;
    void Confirm();
    Inject<KavrinUser> user{this};
    Inject<World> world{this};
};

class ClanDonationRequestCommand : public BackendRequestCommand {
    void Execute() override;
    void OnComplete(const Json& answer) override;
    Inject<CookieService> cookies{this};
    Inject<KavrinUser> user{this};
    Inject<World> world{this};
};

// Back in the lobby: what the clans want of the user.
class ClanDonationRequestedCommand : public Command {
    void Execute() override;
    void Show();
    Inject<ClanDonationRequests> pending{this};
    Inject<ClanReminders> reminders{this};
    Inject<KavrinUser> user{this};
    Inject<NewsService> news{this};
    Inject<ScreenModel> screens{this};
    Inject<World> world{this};
};

class ClanDonationSettledCommand : public Command {
    void Execute() override;
    Inject<ClanDonationRequests> pending{this};
};

// Who refuses what everybody has to give leaves the clan.
class ClanDonationDeniedPopupCommand : public MembershipCommand {
    void Execute() override;
    void Refuse();
    void PutOff();
    void OnComplete(const Json& answer) override;
    void OnError(int errorCode) override;
    int Cid() const { return Data<ClanDonationRequest>().clanInfo->cid; }
    Inject<IServer> server{this};
    Inject<KavrinUser> user{this};
};

// No more each month.
class ClanDonationEndCommand : public BackendRequestCommand {
    void Execute() override;
    void End();
    void OnComplete(const Json& answer) override;
    Inject<KavrinUser> user{this};
    Inject<World> world{this};
};

// The clan's bank has too little.
class ClanNotEnoughChipsCommand : public Command {
    void Execute() override;
    void Donate();
    Inject<KavrinUser> user{this};
    Inject<World> world{this};
};

} // namespace pino
