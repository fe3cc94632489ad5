#pragma once
#include "integrations/social/IFacebookService.h"
#include "wiring/BaseMediator.h"
#include "wiring/BaseView.h"
#include "wiring/Command.h"

namespace pino {

class World;
struct WelcomeData;

// For LobbyButtonEvent::INVITE_FRIENDS: asks whether the player would like to.
class SuggestFriendInviteCommand : public Command {
public:
    void Execute() override;

private:
    Inject<World> world{this};
};

// A request to friends in the social network, who are the event's payload. Without the network nothing happens.
class FacebookRequestCommand : public Command {
protected:
    void Send(const char* data, std::string title, std::string message);
    virtual void OnSent() = 0;
    Inject<World> world{this};

private:
    void OnResult(IFacebookService::RequestResult result);
    Inject<IFacebookService> facebook{this};
};
class FacebookSendFriendsInviteCommand : public FacebookRequestCommand {
public:
    void Execute() override;

private:
    void OnSent() override;
};
class FacebookSendGiftsCommand : public FacebookRequestCommand {
public:
    void Execute() override;

private:
    void OnSent() override;
};

class FacebookFriendInviteSuccessPopupCommand : public Command {
public:
    void Execute() override;

private:
    Inject<World> world{this};
};
class FacebookSendGiftsSuccessPopupCommand : public Command {
public:
    void Execute() override;

private:
    Inject<World> world{this};
};
class FacebookShareSuccessPopupCommand : public Command {
public:
    void Execute() override;

private:
    Inject<World> world{this};
};
class FacebookShareErrorPopupCommand : public Command {
public:
    void Execute() override;

private:
    Inject<World> world{this};
};
class FacebookPermissionRequiredPopupCommand : public Command {
public:
    void Execute() override;

private:
    Inject<World> world{this};
};
class FacebookRequestPermissionCommand : public Command {
public:
    void Execute() override;

private:
    Inject<IFacebookService> facebook{this};
};

// What an invitation of friends in the network brings; not there without it. TemplateId::FRIENDS_BROWSER_FB_INVITE_ITEM
class InviteFacebookButtonView : public BaseView {
public:
    void OnInjected() override;

private:
    Inject<IFacebookService> facebook{this}; // or none
    Inject<WelcomeData> welcome{this};
};

// Opens the game's page in the network; not there without it. TemplateId::FRIENDS_BROWSER_FBPAGE_ITEM
class FacebookPageButtonView : public BaseView {
public:
    void OnInjected() override;
    void OnInstantiate() override;

private:
    Inject<IFacebookService> facebook{this}; // or none
};

} // namespace pino
