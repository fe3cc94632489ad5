/*
 * Invites friends or sends them gifts through the social network, and shows the popups that go
 * with it. A request command fills in its texts and calls Send; when the service reports SENT,
 * OnSent dispatches the event for that kind of request. The popup about a missing permission
 * dispatches PERMISSION_REQUESTED once it is confirmed. The two button views adapt to whether the
 * service is there.
 */
#include "social/invitations/Invitations.h"

#include "connection/user/WelcomeData.h"
#include "core/links/WebService.h"
#include "core/popups/MessagePopupView.h"
#include "core/popups/PopupAction.h"
#include "events/FacebookEvent.h"
#include "events/PlayerEvent.h"
#include "ui/Labels.h"
#include "ui/OnClick.h"

namespace pino {

namespace {

// Returns the popup so that a caller can still attach to it, as the one about the permission does
// with onConfirm.
MessagePopupView& TellOfFriends(World& world, const char* headline, const char* message) {
    return ShowMessagePopup(world, MessagePopupMode::OKAY, IconType::FBLIKE, headline, message);
}

} // namespace

void SuggestFriendInviteCommand::Execute() {
    // Nobody is asked while nothing would answer INVITE_FRIENDS.
    if (!dispatcher->IsAnswered(PlayerEvent::INVITE_FRIENDS)) return;
    auto& popup = ShowMessagePopup(*world, MessagePopupMode::YES_NO, IconType::FRIENDS,
                                   "lang/lobby/suggest_share/headline", "lang/lobby/suggest_share/subline");
    popup.SetAction(PopupAction::INVITE);
}

// --- Requests

void FacebookRequestCommand::Send(const char* data, std::string title, std::string message) {
    if (!facebook) return;
    // The payload is optional: without one the request goes out with an empty list of recipients.
    facebook->SendRequest({HasData() ? Data<std::vector<std::string>>() : std::vector<std::string>(), std::move(title),
                           std::move(message), data},
                          {this, &FacebookRequestCommand::OnResult});
}

void FacebookRequestCommand::OnResult(IFacebookService::RequestResult result) {
    // Any other result ends here without an event.
    if (result == IFacebookService::RequestResult::SENT) OnSent();
}

void FacebookSendFriendsInviteCommand::Execute() {
    const auto& texts = world->System<Localisation>();
    Send("reward_type=0", texts.Translate("game/popups/message/invite_title"),
         texts.Translate("game/popups/message/invite_friends", {Term{"game/title"}}));
}
void FacebookSendFriendsInviteCommand::OnSent() { dispatcher->Dispatch(FacebookEvent::INVITABLE_FRIENDS_INVITED); }

void FacebookSendGiftsCommand::Execute() {
    const auto& texts = world->System<Localisation>();
    Send("reward_type=1", texts.Translate("lang/lobby/send_gifts/gift_title"), texts.Translate("lang/lobby/send_gifts/gift_message"));
}
void FacebookSendGiftsCommand::OnSent() { dispatcher->Dispatch(FacebookEvent::PLAYING_FRIENDS_INVITED); }

void FacebookFriendInviteSuccessPopupCommand::Execute() {
    TellOfFriends(*world, "lang/lobby/invitable_friends/invite", "lang/lobby/invitable_friends/success");
}
void FacebookSendGiftsSuccessPopupCommand::Execute() {
    TellOfFriends(*world, "lang/lobby/send_gifts/headline", "lang/lobby/send_gifts/success");
}
void FacebookShareSuccessPopupCommand::Execute() {
    TellOfFriends(*world, "lang/message/misc/wallpost_complete", "lang/facebook/share_success");
}
void FacebookShareErrorPopupCommand::Execute() {
    ShowMessagePopup(*world, MessagePopupMode::OKAY, IconType::NEGATIVE, "lang/generic/attention", "lang/login/login_popup/error_facebook");
}
void FacebookPermissionRequiredPopupCommand::Execute() {
    TellOfFriends(*world, "lang/generic/attention", "lang/lobby/invitable_friends/user_friends_premission_required")
        .onConfirm.AddOnce(this, [this] { dispatcher->Dispatch(FacebookEvent::PERMISSION_REQUESTED); });
}
void FacebookRequestPermissionCommand::Execute() {
    if (facebook) facebook->RequestPermissions({"public_profile", "email", "user_friends"});
}

// --- The row

void InviteFacebookButtonView::OnInjected() {
    // Only the button depends on the network; the text about the reward depends on the welcome
    // data alone.
    RequireChild(Object(), "Button_Facebook").SetActive(bool(facebook));
    // Without welcome data the reward counts as 0, which hides the text below.
    const int reward = welcome ? welcome->friends.invitationReward : 0;
    SetLabelTerm(Object(), "Text_Reward", "lang/lobby/invitable_friends/details", {reward});
    RequireChild(Object(), "Text_Reward").SetActive(reward > 0);
}

void FacebookPageButtonView::OnInstantiate() {
    OnClick(*this, "Button_Facebook", [this] {
        // The address is a localised text, looked up at each click, so it can differ by language.
        GetWorld().System<WebService>().OpenUrl(GetWorld().System<Localisation>().Translate("game/links/fb_fanpage"));
    });
}

void FacebookPageButtonView::OnInjected() {
    // Here the whole object goes, not just its button as in InviteFacebookButtonView.
    if (!facebook) Object().Destroy();
}

} // namespace pino
