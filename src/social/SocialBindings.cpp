/*
 * Wires up the social part of the app: it ties events to commands, views to mediators, and type
 * names to component classes. Events come from popups, from the server and from other commands,
 * and a command often dispatches the next one, so a feature is best followed from binding to
 * binding. Where something has to be checked before it happens, several commands are bound to one
 * event in sequence. The models for chat, contacts and recent players are shared across contexts,
 * while the talk at a table is bound in its own context.
 */
#include "social/SocialBindings.h"

#include "connection/user/Contacts.h"
#include "connection/user/KavrinUser.h"
#include "core/popups/PopupAction.h"
#include "events/AppEvent.h"
#include "events/ChatEvent.h"
#include "events/ClanEvent.h"
#include "events/FacebookEvent.h"
#include "events/LobbyButtonEvent.h"
#include "events/LobbyEvent.h"
#include "events/LoginEvent.h"
#include "events/PlayerEvent.h"
#include "events/ProfileEvent.h"
#include "game/table/RecentPlayersModel.h"
#include "people/chat/ChatModel.h"
#include "profile/account/TermsCheck.h"
#include "profile/account/Verification.h"
#include "protocol/GameMessages.h"
#include "runtime/templates/ComponentTypes.h"
#include "social/chat/ChatButtons.h"
#include "social/chat/ChatCommands.h"
#include "social/chat/ChatPartnersPopup.h"
#include "social/chat/ChatPopup.h"
#include "social/chat/ClanConversationView.h"
#include "social/chat/ForgetPeopleCommand.h"
#include "social/chat/MessageList.h"
#include "social/friends/FriendView.h"
#include "social/friends/FriendsPage.h"
#include "social/friends/FriendsScreen.h"
#include "social/friends/FriendsSearch.h"
#include "social/friends/PlayerRequests.h"
#include "social/friends/RelationshipCommands.h"
#include "social/invitations/Invitations.h"
#include "social/invitations/ShareGame.h"
#include "social/reports/PlayerReports.h"
#include "social/support/SupportCommands.h"
#include "social/tablechat/ChatHistory.h"
#include "social/tablechat/PublicChat.h"
#include "social/tablechat/QuickChat.h"
#include "social/tablechat/TableChatCommands.h"
#include "wiring/BaseContext.h"
#include "wiring/TellCommand.h"

namespace pino {

namespace {

// A TellCommand carries its event in its type and has no place for data. APPLICATIONS needs the
// user's clan with it, which is read when the command runs, not when it is bound.
class ShowApplicationsCommand : public Command {
    void Execute() override { dispatcher->Dispatch(ClanEvent::APPLICATIONS, user->MyClan()); }
    Inject<KavrinUser> user{this};
};

} // namespace

void MapSocial(BaseContext& context) {
    auto& commands = context.commandBinder;
    auto& mediators = context.mediationBinder;
    // The first step of a longer way: INVITE becomes PlayerEvent::INVITE_FRIENDS, which MapFriends
    // turns into ProfileEvent::SHARE, and that runs ShareGameCommand.
    commands.Bind(PopupAction::INVITE).To<TellCommand<PlayerEvent::INVITE_FRIENDS>>();
    commands.Bind(PopupAction::SHOW_CLAN_INVITATIONS).To<TellCommand<ClanEvent::INBOX>>();
    // Two commands answer this one action: the first sends the clan with APPLICATIONS, the second
    // asks for the inbox. They are not bound InSequence, unlike the chains of checks below.
    commands.Bind(PopupAction::SHOW_CLAN_APPLICATIONS).To<ShowApplicationsCommand>().To<TellCommand<ClanEvent::INBOX>>();

    // Chat
    context.BindCrossContextSingleton<ChatModel>();
    // The order matters: a command that calls Fail keeps those behind it from running, so the
    // window comes last. For example, a user without premium who picks a stranger gets the premium
    // tour from the first command, and neither the terms nor the window follow. The status request
    // stands behind the checks, so that nothing is asked for a chat that is refused.
    commands.Bind(ChatEvent::CHAT)
        .To<ChatPremiumCheckCommand>()
        .To<VerificationCheckCommand>() // leads away from a ranking
        .To<ChatAccountCheckCommand>()
        .To<TermsConfirmedCheckCommand>()
        .To<RequestChatPartnerStatusCommand>()
        .To<ChatPopupCommand>()
        .InSequence();
    commands.Bind(ChatEvent::CHAT_MESSAGE_SEND).To<SendPrivateMessageCommand>();
    commands.Bind(ChatEvent::CLEAR_UNREAD_CALLED).To<ChatClearUnreadCommand>();
    // ReceivedPrivateMessageCommand dispatches this when it has no player for the sender. The
    // command asks the server who that is, then adds him as a partner or clears his unread count.
    commands.Bind(ChatEvent::UNKNOWN_CHAT_PARTNER).To<RequestChatPartnerCommand>();
    // Private and clan messages have commands of their own, because their data is laid out
    // differently, but both end in ReceiveChatCommand::Receive.
    commands.Bind(ServerCommandTypes::PRIVATE_MESSAGE).To<ReceivedPrivateMessageCommand>();
    commands.Bind(ServerCommandTypes::CLAN_CHAT).To<ClanChatMessageReceivedCommand>();
    // SendPrivateMessageCommand dispatches the first of these after a message to a player, not
    // after one to a clan. The status command takes no data from either event: it works out by
    // itself whom to ask about.
    for (const EnumValue event : {EnumValue(ChatEvent::SEND_PRIVATE_MESSAGE), EnumValue(ChatEvent::CHAT_PARTNERS_ADDED)})
        commands.Bind(event).To<RequestChatPartnerStatusCommand>();
    for (const SocketEvent event : {SocketEvent::ADMIN_MESSAGE, SocketEvent::MODERATOR_MESSAGE}) commands.Bind(event).To<AdminMessageCommand>();
    // Nothing but the popup is needed here, so the event is bound straight to a template and not
    // to a command.
    context.popupBinder.Bind(ChatEvent::CHAT_PARTNERS).To(TemplateId::POPUP_CHAT_PARTNERS);
    // View and mediator are bound as a pair. A view whose signals or events are handled by its
    // mediator needs its line here as well as its registration in RegisterSocialTypes.
    mediators.Bind<ChatPopupView>().To<ChatPopupMediator>();
    mediators.Bind<ChatPartnersPopupView>().To<ChatPartnersPopupMediator>();

    // Who is whose friend, and what they are doing
    context.BindCrossContextSingleton<Contacts>();
    context.BindCrossContextSingleton<RecentPlayersModel>();
    commands.Bind(LobbyEvent::BUDDIES_REQUESTED).To<RequestBuddiesCommand>();
    commands.Bind(PlayerEvent::FRIENDS_REQUESTED).To<RequestPlayersCommand>();
    // ChatPartnersPopupMediator asks in this way for its friends, with the list of player types as
    // the data of the event.
    commands.Bind(PlayerEvent::PLAYER_STATUS_REQUESTED).To<RequestPlayerStatusCommand>();
    // Adding and removing, for friends and for ignored players, share one command; the four events
    // are what tells the cases apart.
    for (const auto event : {PlayerEvent::ADD_FRIEND, PlayerEvent::REMOVE_FRIEND, PlayerEvent::ADD_IGNORE, PlayerEvent::REMOVE_IGNORE})
        commands.Bind(event).To<ChangeFriendStatusCommand>();
    commands.Bind(LoginEvent::SERVER_DATA_RECEIVED).To<ForgetPeopleCommand>();
    commands.Bind(ClanEvent::CLANS_CHANGED).To<ForgetLeftClansCommand>();

    // Complaints about players, and letters to those who run the service
    commands.Bind(PlayerEvent::PLAYER_REPORT_POPUP_REQUESTED).To<ReportPlayerPopupCommand>();
    // Reporting a player is split over three events, for the popup, the report and its completion,
    // so each step can be started on its own.
    commands.Bind(PlayerEvent::PLAYER_REPORTED).To<ReportPlayerCommand>();
    commands.Bind(PlayerEvent::PLAYER_REPORT_COMPLETE).To<PlayerReportedPopupCommand>();
    commands.Bind(LobbyButtonEvent::USER_REPORTING_POPUP).To<UserReportingPopupCommand>();
    commands.Bind(LobbyButtonEvent::USER_REPORTING_MESSAGE).To<UserReportingCommand>();
    commands.Bind(LobbyButtonEvent::CUSTOMER_SUPPORT_MESSAGE).To<CustomerSupportMessageCommand>();
    commands.Bind(LobbyButtonEvent::CUSTOMER_SUPPORT_CANCEL).To<CancelCustomerSupportCommand>();
    commands.Bind(AppEvent::MESSAGE_TOO_SHORT).To<MessageTooShortPopupCommand>();
    commands.Bind(AppEvent::CONTACT_SUPPORT_SUCCESS).To<ContactSupportSuccessPopupCommand>();
    mediators.Bind<ReportPlayerPopupView>().To<ReportPlayerPopupMediator>();
    mediators.Bind<UserReportingPopupView>().To<UserReportingPopupMediator>();
    mediators.Bind<CustomerSupportMessagePopupView>().To<CustomerSupportMessagePopupMediator>();
}

void MapFriends(BaseContext& context) {
    auto& mediators = context.mediationBinder;
    auto& commands = context.commandBinder;
    commands.Bind(LobbyButtonEvent::INVITE_FRIENDS).To<SuggestFriendInviteCommand>();
    // The middle of the chain that begins with PopupAction::INVITE in MapSocial. Whatever
    // dispatches INVITE_FRIENDS directly joins it at this point and ends at ShareGameCommand, too.
    commands.Bind(PlayerEvent::INVITE_FRIENDS).To<TellCommand<ProfileEvent::SHARE>>();
    commands.Bind(ProfileEvent::SHARE).To<ShareGameCommand>();
    commands.Bind(PlayerEvent::INVITE_FACEBOOK_FRIENDS).To<FacebookSendFriendsInviteCommand>();
    // Asking for the friends who can be invited and inviting them run the same command, so a
    // change to it touches both events.
    commands.Bind(FacebookEvent::INVITABLE_FRIENDS_REQUESTED).To<FacebookSendFriendsInviteCommand>();
    commands.Bind(FacebookEvent::INVITABLE_FRIENDS_INVITED).To<FacebookFriendInviteSuccessPopupCommand>();
    commands.Bind(FacebookEvent::GIFTS).To<FacebookSendGiftsCommand>();
    commands.Bind(FacebookEvent::PLAYING_FRIENDS_INVITED).To<FacebookSendGiftsSuccessPopupCommand>();
    commands.Bind(FacebookEvent::SHARE_SUCCESSFULL).To<FacebookShareSuccessPopupCommand>();
    commands.Bind(FacebookEvent::SHARE_ERROR).To<FacebookShareErrorPopupCommand>();
    commands.Bind(FacebookEvent::PERMISSION_REQUIRED).To<FacebookPermissionRequiredPopupCommand>();
    commands.Bind(FacebookEvent::PERMISSION_REQUESTED).To<FacebookRequestPermissionCommand>();
    mediators.Bind<FriendsScreenView>().To<FriendsScreenMediator>();
    mediators.Bind<FriendsPageView>().To<FriendsPageMediator>();
    mediators.Bind<FriendsSearchView>().To<FriendsSearchMediator>();
}

void MapTableChat(BaseContext& context) {
    auto& commands = context.commandBinder;
    auto& mediators = context.mediationBinder;
    // Bound in this context, unlike ChatModel and Contacts, which MapSocial shares across
    // contexts.
    context.Bind<TableTalk>().ToSingleton();
    // Sending stands last, so a message goes out only when neither check has failed. Here the
    // terms come before the verification, the other way round than for ChatEvent::CHAT, and there
    // is no check for premium or the account.
    commands.Bind(ChatEvent::SEND_PUBLIC_MESSAGE)
        .To<TermsConfirmedCheckCommand>()
        .To<VerificationCheckCommand>()
        .To<SendPublicMessageCommand>()
        .InSequence();
    commands.Bind(SocketEvent::PUBLIC_MESSAGE).To<ReceivePublicMessageCommand>();
    // Bound directly, without the sequence that SEND_PUBLIC_MESSAGE goes through.
    commands.Bind(ChatEvent::SEND_CLICK_CHAT).To<SendClickChatCommand>();
    commands.Bind(ServerCommandTypes::COMMON_S_QUICK_CHAT).To<ReceivedQuickChatCommand>();
    mediators.Bind<PublicChatView>().To<PublicChatMediator>();
    mediators.Bind<PublicChatHistoryView>().To<PublicChatHistoryMediator>();
    mediators.Bind<ClickChatView>().To<ClickChatMediator>();
}

// The string is the key of a type and does not follow the C++ name: whoever renames a class has to
// decide whether its key, and whatever refers to it, changes as well.
void RegisterSocialTypes(ComponentTypes& types) {
    types.Register<ChatPopupView>("ChatPopupView");
    types.Register<ChatPartnersPopupView>("ChatPartnersPopupView");
    types.Register<ChatPartnersView>("ChatPartnersView");
    types.Register<ChatUnreadInfoView>("ChatUnreadInfoView");
    types.Register<ClanConversationView>("ClanConversationView");
    types.Register<FacebookPageButtonView>("FacebookPageButtonView");
    // This type and the next one also take an attribute, which ties a name to a member of the
    // class; the other types here are registered by name alone.
    types.Register<FriendSearchbar>("FriendSearchbar").Attribute("live", &FriendSearchbar::enableLiveSearch);
    types.Register<FriendsPageView>("FriendsPageView").Attribute("lists", &FriendsPageView::SetLists);
    types.Register<FriendsScreenView>("FriendsScreenView");
    types.Register<FriendsSearchView>("FriendsSearchView");
    types.Register<FriendView>("FriendView");
    types.Register<MessageList>("MessageList");
    types.Register<ClickChatView>("ClickChatView");
    types.Register<PublicChatHistoryView>("PublicChatHistoryView");
    types.Register<PublicChatView>("PublicChatView");
    types.Register<InviteFacebookButtonView>("InviteFacebookButtonView");
    types.Register<CustomerSupportMessagePopupView>("CustomerSupportMessagePopupView");
    types.Register<ReportPlayerPopupView>("ReportPlayerPopupView");
    types.Register<UserReportingPopupView>("UserReportingPopupView");
    types.Register<TableMessageList>("TableMessageList");
}

} // namespace pino
