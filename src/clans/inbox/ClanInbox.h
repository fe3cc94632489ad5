#pragma once
#include "clans/ClanRecords.h"
#include "connection/backend/BackendRequestCommand.h"
#include "connection/backend/MembershipCommand.h"
#include "core/views/IClanView.h"
#include "profile/account/Verification.h"
#include "ui/lists/FoldOutPage.h"
#include "ui/lists/ItemOf.h"

namespace pino {

class IServer;
class KavrinUser;
class NewsService;
class Questions;
class ScreenModel;

// What waits for the user: who wants to join his clan, and who invites him. On phones in sections, on desktops in two
// lists side by side.
class ClanInboxView : public BaseView, public IClanView {
public:
    void UpdateListeners(bool toAdd) override;
    void SetMembership(ClanMembershipPtr newMembership) override;
    void OnShown() override;

protected:
    void AskAgain();
    const char* EmptyTerm() const { return isAnswered ? "lang/clan/menu/applicants" : "lang/generic/loading"; } // in place of applications
    bool isAnswered = false;

private:
    void SetApplications(const std::vector<ClanApplicationPtr>& list);
    void RemoveApplication(const ClanApplicationPtr& application);
    void OnPlayerInvited(const std::string& uid);
    void ShowInvitations();
    void AskForApplications();
    void OnFailure(const EnumValue& asked);
    Routine LookAgain();
    virtual void ShowNoAnswer() {} // with a button that asks again
    // The sections of phones, or the two lists.
    virtual void Show(const std::vector<ClanApplicationPtr>& list) = 0;
    virtual void Show(const std::vector<ClanMembershipPtr>& list) = 0;

    ClanMembershipPtr membership;
    std::vector<ClanApplicationPtr> applications;
    bool isRegistered = false;
    Inject<KavrinUser> user{this};
};

enum class ClanInboxType { APPLICATION, INVITATION };

class ClanInboxFoldOutView : public FoldOutPage {
public:
    std::function<void()> askAgain;
    void FillCell(SceneObject& cell, int index) override;
    void OnInstantiate() override {
        keepsPosition = true; // whoever answers one goes on with the next
        Init({ClanInboxType::APPLICATION, ClanInboxType::INVITATION});
    }

private:
    void AskAgain() { askAgain(); }
};

class ClanInboxMobileView : public ClanInboxView {
    void ShowNoAnswer() override;
    void Show(const std::vector<ClanApplicationPtr>& list) override;
    void Show(const std::vector<ClanMembershipPtr>& list) override;
};

class ClanInboxDesktopView : public ClanInboxView {
    void OnInstantiate() override;
    void UpdateListeners(bool toAdd) override;
    void ShowNoAnswer() override;
    void Show(const std::vector<ClanApplicationPtr>& list) override;
    void Show(const std::vector<ClanMembershipPtr>& list) override;
};

// Only who wants to join: TemplateId::POPUP_CLAN_APPLICATIONS.
class ClanApplicationsPopupView : public ClanInboxView {
    void Show(const std::vector<ClanApplicationPtr>& list) override;
    void Show(const std::vector<ClanMembershipPtr>&) override {}
};

class ClanApplicationItemView : public RowOf<ClanApplicationPtr> {
public:
    void OnInstantiate() override;

private:
    void Show(const ClanApplicationPtr& application) override;
};

class ClanInvitationItemView : public RowOf<ClanMembershipPtr> {
public:
    void OnInstantiate() override;

private:
    void Show(const ClanMembershipPtr& invitation) override;
};

// --- Applications

class ClanRequestApplicationsCommand : public BackendRequestCommand {
    void Execute() override;
    void OnComplete(const Json& answer) override;
    void CorrectBadge(int count);
    Inject<Clock> clock{this};
    Inject<KavrinUser> user{this};
    double askedAt = 0;
};

// Opens them alone. The game itself shows them in the inbox.
class ClanApplicationsPopupCommand : public Command {
    void Execute() override;
    Inject<KavrinUser> user{this};
    Inject<World> world{this};
};

// Invites the applicant, once the user has agreed.
class ClanApplicationResponseSendCommand : public Command {
    void Execute() override;
    Inject<World> world{this};
};

class ClanRemoveApplicationCommand : public BackendRequestCommand {
    void Execute() override;
    void OnComplete(const Json& answer) override;
    void OnError(int errorCode) override;
    double& KnownAt() const { return Data<ClanApplicationPtr>()->membership->applicationsKnownAt; }
    Inject<Clock> clock{this};
    Inject<IServer> server{this};
};

// --- Invitations

// Whoever joins a clan needs a confirmed mail address.
class VerifyInvitedCommand : public VerificationCheckCommand {
    void Execute() override {
        if (Data<ClanInvitationAnswer>().answer) VerificationCheckCommand::Execute();
    }
};

class ClanInvitationAnswerCommand : public MembershipCommand {
    void Execute() override;
    void OnComplete(const Json& answer) override;
    void OnError(int errorCode) override;
    void Join();
    Inject<NewsService> news{this};
    Inject<Questions> questions{this};
    Inject<IServer> server{this};
    Inject<KavrinUser> user{this};
};

// Whoever looks at it need not be reminded of what waits there.
bool IsInboxShown(const ScreenModel& screens, World& world);

// Back in the lobby he is reminded of applications, then of invitations: both wait in the inbox.
struct ClanReminders {
    bool hasSeenInbox = false; // on this visit
};

class BeginClanRemindersCommand : public Command {
    void Execute() override { reminders->hasSeenInbox = IsInboxShown(*screens, *world); }
    Inject<ClanReminders> reminders{this};
    Inject<ScreenModel> screens{this};
    Inject<World> world{this};
};

// Back in the lobby: invitations are still open.
class ClanInvitationsNewCommand : public Command {
    void Execute() override;
    void Show();
    Inject<ClanReminders> reminders{this};
    Inject<KavrinUser> user{this};
    Inject<ScreenModel> screens{this};
    Inject<World> world{this};
};

} // namespace pino
