#pragma once
#include "connection/backend/BackendRequestCommand.h"
#include "core/popups/PopupMediator.h"
#include "social/support/SupportForms.h"

namespace pino {

class IAnalyticsService;
class ImageUploadService;
class KavrinUser;
class NewsService;
class World;

// For LobbyButtonEvent::USER_REPORTING_POPUP.
class UserReportingPopupCommand : public Command {
public:
    void Execute() override;

private:
    Inject<LoginData> loginData{this};
    Inject<World> world{this};
};

class UserReportingPopupMediator : public PopupMediator<UserReportingPopupView> {
public:
    void OnInstantiate() override { isClosable = false; } // a tap beside it must not lose what was written
    void UpdateListeners(bool toAdd) override;

private:
    void ChooseScreenshot();
    void Send(const UserReportingData& report);
    void TellTooLarge();
    void TellMailInvalid();
    void TellTooShort();
    void Cancel();
    Inject<ImageUploadService> files{this};
};

class CustomerSupportMessagePopupMediator : public PopupMediator<CustomerSupportMessagePopupView> {
public:
    void OnRegister() override;
    void UpdateListeners(bool toAdd) override;

private:
    void Send(const CustomerSupportMessageData& message);
    void TellMailInvalid();
    void TellTooShort();
    void Cancel();
    Inject<KavrinUser> user{this};
    Inject<LoginData> loginData{this};
};

// Thank the player once the service has what he wrote.
class SupportCommand : public BackendRequestCommand {
protected:
    void SendAndTrack(const BackendRequest& request);
    void OnComplete(const Json& answer) override;
    void OnError(int errorCode) override;
    // What could not be sent lies before the player again, with everything that was in it: in the lobby, for he may have
    // sat down at a table meanwhile, or lost the connection.
    virtual void GiveBack() = 0;
    template <class Form, class Letter>
    void Reopen(TemplateId form, const Letter& letter);

private:
    void WatchLogout(bool isOnItsWay);
    Inject<IAnalyticsService> analytics{this};
    Inject<NewsService> news{this};
    Inject<World> world{this};
};
class UserReportingCommand : public SupportCommand {
public:
    void Execute() override;

private:
    void GiveBack() override;
};
class CustomerSupportMessageCommand : public SupportCommand {
public:
    void Execute() override;

private:
    void GiveBack() override;
};

class CancelCustomerSupportCommand : public Command {
public:
    void Execute() override;

private:
    Inject<IAnalyticsService> analytics{this};
};

class MessageTooShortPopupCommand : public Command {
public:
    void Execute() override;

private:
    Inject<World> world{this};
};

class ContactSupportSuccessPopupCommand : public Command {
public:
    void Execute() override;

private:
    Inject<World> world{this};
};

} // namespace pino
