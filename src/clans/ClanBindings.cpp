/*
 * Wires the clan feature into the program: which command answers which event or server message,
 * which popup template an event opens, and under which names the views are registered. MapClans
 * also binds the services that scenes share. The two maps work together: popups raised by commands
 * from MapClans lead on to INBOX and APPLICATIONS, which are bound in MapLobbyClans.
 * RegisterClanTypes touches no context and fills only the type registry.
 */
#include "clans/ClanBindings.h"

#include "clans/ClanNews.h"
#include "clans/bank/ClanBank.h"
#include "clans/bank/ClanDonations.h"
#include "clans/house/ClanHouse.h"
#include "clans/house/ClanMain.h"
#include "clans/house/ClanTile.h"
#include "clans/inbox/ClanBadges.h"
#include "clans/inbox/ClanInbox.h"
#include "clans/info/ClanInfoPopup.h"
#include "clans/members/ClanMembers.h"
#include "clans/members/ClanRoles.h"
#include "clans/profile/ClanFounding.h"
#include "clans/profile/ClanProfile.h"
#include "clans/profile/ClanSettings.h"
#include "clans/search/ClanSearch.h"
#include "events/ClanEvent.h"
#include "events/CompetitionEvent.h"
#include "events/LoginEvent.h"
#include "profile/account/TermsCheck.h"
#include "protocol/ServerCommandTypes.h"
#include "runtime/templates/ComponentTypes.h"
#include "wiring/BaseContext.h"

namespace pino {

void MapClans(BaseContext& context) {
    auto& commands = context.commandBinder;
    // The service holds the handle of its refresh loop, and Init looks at that handle alone. A
    // second instance in another context would therefore start a second loop and double the
    // requests.
    context.BindCrossContextSingleton<ClanUpdateService>();
    context.BindCrossContextSingleton<ClanDonationRequests>();
    // ClanInvitationReceivedCommand notes here that the inbox has been told of, so the note has to
    // outlast the scene in which it was made.
    context.BindCrossContextSingleton<ClanReminders>();
    commands.Bind(LoginEvent::WELCOME_DATA_RECEIVED).To<ReadClanWelcomeCommand>();
    commands.Bind(LoginEvent::LOGIN_SUCCESS).To<StartClanUpdatesCommand>();

    // What the game server tells
    commands.Bind(ServerCommandTypes::CLAN_CREATE_CLAN).To<ClanCreatedClanCommand>();
    // Besides updating the clan, this command requests the list of members, whose answer arrives
    // as CLAN_MEMBERS.
    commands.Bind(ServerCommandTypes::CLAN_DATA_CHANGED).To<ClanDataChangedCommand>();
    // ClanUpdateService sends its request under this same type, and the answer comes back here.
    commands.Bind(ServerCommandTypes::CLAN_MEMBERS).To<ClanMembersReceivedCommand>();
    // This has two sources: the server, and ClanMembersReceivedCommand, which raises it when the
    // list of members shows that the user's rank has dropped. Both must carry the clan's id first
    // and the role second.
    commands.Bind(ServerCommandTypes::CLAN_MEMBER_STATUS_CHANGED).To<ClanMemberStatusChangedCommand>();
    commands.Bind(ServerCommandTypes::CLAN_KICK_MEMBER).To<ClanKickMemberCommand>();
    // The message carries the number of open applications, not the single new one, so the command
    // can also learn from it that some have been dealt with.
    commands.Bind(ServerCommandTypes::CLAN_PLAYER_APPLICATION).To<ClanReceivedApplicationsCommand>();
    // The popup for an invitation raises INBOX when confirmed. That event is bound in
    // MapLobbyClans, and the command shows the popup only on a lobby screen.
    commands.Bind(ServerCommandTypes::CLAN_INVITE_PLAYER).To<ClanInvitationReceivedCommand>();

    // Any clan, seen from anywhere
    commands.Bind(ClanEvent::INFO).To<ClanInfoPopupCommand>();
    commands.Bind(ClanEvent::REQUEST_DETAILS).To<ClanRequestDetailsCommand>();
    commands.Bind(ClanEvent::HISTORY).To<ClanHistoryPopupCommand>();
    commands.Bind(ClanEvent::HISTORY_REQUESTED).To<ClanRequestHistoryCommand>();
    commands.Bind(ClanEvent::APPLY).To<ClanSendApplicationCommand>();

    // Not to be confused with MEMBER_ROLE_CHANGE_REQUEST, a separate event that is bound for the
    // clan area.
    commands.Bind(ClanEvent::MEMBER_ROLE_CHANGE).To<ClanChangeRoleCommand>();
    commands.Bind(ClanEvent::APPLICATION_REMOVE).To<ClanRemoveApplicationCommand>(); // he may be at a table when the other has worked
    commands.Bind(ClanEvent::DONATION).To<ClanCreateDonationPopupCommand>();
    commands.Bind(ClanEvent::DONATION_SEND).To<ClanDonationCommand>();
    commands.Bind(ClanEvent::DONATION_SETTLED).To<ClanDonationSettledCommand>();
    commands.Bind(ClanEvent::NOT_ENOUGH_CHIPS).To<ClanNotEnoughChipsCommand>();
}

void MapLobbyClans(BaseContext& context) {
    auto& commands = context.commandBinder;
    commands.Bind(CompetitionEvent::CLANS).To<ClanScreenCommand>();
    // The news popups for applications and invitations raise this on confirmation.
    commands.Bind(ClanEvent::INBOX).To<ClanInboxCommand>();
    context.mediationBinder.Bind<ClanMainPopupView>().To<ClanMainPopupMediator>();
    commands.Bind(ClanEvent::LEAVE).To<ClanLeaveCommand>();

    // Finding and founding one
    commands.Bind(ClanEvent::REQUEST_CLANS).To<ClanSearchCommand>();
    // These three events open a template directly, with no command in between. What has to be
    // checked or fetched first needs a command binding instead, as CREATION_REQUEST has.
    context.popupBinder.Bind(ClanEvent::SEARCH).To(TemplateId::POPUP_CLAN_SEARCH);
    context.popupBinder.Bind(ClanEvent::CREATE).To(TemplateId::POPUP_CLAN_CREATION);
    context.popupBinder.Bind(ClanEvent::RENAME_REQUEST).To(TemplateId::POPUP_CLAN_RENAME);
    // The order of the To calls is the order of the steps, and InSequence closes the chain.
    // ClanCreationCommand has to stay last, so a further check goes in above it.
    commands.Bind(ClanEvent::CREATION_REQUEST)
        .To<AccountCheckCommand>()
        .To<TermsConfirmedCheckCommand>()
        .To<VerificationCheckCommand>()
        .To<ClanCreationCommand>()
        .InSequence();
    // RENAME_REQUEST opens the popup and RENAME runs the command: two events, so that opening the
    // form changes nothing yet.
    commands.Bind(ClanEvent::RENAME).To<ClanRenameCommand>();

    // Its people
    commands.Bind(ClanEvent::MEMBERS).To<ClanMembersPopupCommand>();
    commands.Bind(ClanEvent::MEMBER_ROLE_CHANGE_REQUEST).To<ClanRoleChangePopupCommand>();
    commands.Bind(ClanEvent::REQUEST_PLAYERS).To<ClanRequestPlayersCommand>();
    // ClanReceivedApplicationsCommand raises this with the membership as its data, directly before
    // INBOX.
    commands.Bind(ClanEvent::APPLICATIONS).To<ClanRequestApplicationsCommand>();
    commands.Bind(ClanEvent::APPLICATION_RESPONSE).To<ClanApplicationResponseSendCommand>();
    commands.Bind(ClanEvent::INVITATION_ANSWER).To<VerifyInvitedCommand>().To<ClanInvitationAnswerCommand>().InSequence();

    // What it shows and what it allows
    commands.Bind(ClanEvent::STATUS).To<ClanChangeStatusPopupCommand>();
    // Changes of status and of profile pass the same TermsConfirmedCheckCommand as the founding of
    // a clan, and here too it stands before the command that acts.
    commands.Bind(ClanEvent::STATUS_CHANGE_REQUEST).To<TermsConfirmedCheckCommand>().To<ClanChangeStatusCommand>().InSequence();
    commands.Bind(ClanEvent::PROFILE).To<ClanProfilePopupCommand>();
    commands.Bind(ClanEvent::SAVE_PROFILE).To<TermsConfirmedCheckCommand>().To<ClanProfilSaveCommand>().InSequence();
    commands.Bind(ClanEvent::SETTINGS).To<ClanSettingsPopupCommand>();
    commands.Bind(ClanEvent::SETTINGS_CHANGED).To<ClanSettingsChangedCommand>();

    // The bank
    commands.Bind(ClanEvent::BANKING).To<ClanBankingPopupCommand>();
    commands.Bind(ClanEvent::TRANSACTIONS_REQUESTED).To<ClanTransactionsRequestCommand>();
    commands.Bind(ClanEvent::MEMBER_SLOT_BUY).To<ClanBuyMemberSlotCommand>();
    commands.Bind(ClanEvent::MEMBER_SLOT_SELL).To<ClanSellMemberSlotCommand>();
    commands.Bind(ClanEvent::DONATION_PLEA).To<ClanDonationPleaPopupCommand>();
    commands.Bind(ClanEvent::DONATION_REQUEST_SEND).To<ClanDonationRequestCommand>();
    commands.Bind(ClanEvent::COMPULSORY_SELECTED).To<ClanCompulsorySelectedCommand>();
    commands.Bind(ClanEvent::DONATION_DENIED).To<ClanDonationDeniedPopupCommand>();
    commands.Bind(ClanEvent::DONATION_END).To<ClanDonationEndCommand>();
}

// Each view is registered under a string equal to its class name. The compiler does not compare
// the two: after a class is renamed, the old string still compiles, and whoever looks the view up
// must use the string as it stands here.
void RegisterClanTypes(ComponentTypes& types) {
    types.Register<ClanApplicationItemView>("ClanApplicationItemView");
    types.Register<ClanApplicationsPopupView>("ClanApplicationsPopupView");
    types.Register<ClanBankingPopupView>("ClanBankingPopupView");
    types.Register<ClanChangeStatusPopupView>("ClanChangeStatusPopupView");
    // The attribute and the member it sets have different names: "renames" goes to isRenaming.
    // This lets one view class serve in two roles, chosen by the attribute and not by a second
    // class.
    types.Register<ClanCreationPopupView>("ClanCreationPopupView").Attribute("renames", &ClanCreationPopupView::isRenaming);
    types.Register<ClanDonationPopupView>("ClanDonationPopupView");
    types.Register<ClanDonationPleaPopupView>("ClanDonationPleaPopupView");
    types.Register<ClanDonationRequestedPopupView>("ClanDonationRequestedPopupView");
    types.Register<ClanFriendView>("ClanFriendView");
    types.Register<ClanFriendsFoldoutView>("ClanFriendsFoldoutView");
    types.Register<ClanHistoryItemView>("ClanHistoryItemView");
    types.Register<ClanHistoryPopupView>("ClanHistoryPopupView");
    types.Register<ClanHouseView>("ClanHouseView");
    types.Register<ClanInboxCounterView>("ClanInboxCounterView");
    types.Register<ClanInboxDesktopView>("ClanInboxDesktopView");
    types.Register<ClanInboxFoldOutView>("ClanInboxFoldOutView");
    types.Register<ClanInboxMobileView>("ClanInboxMobileView");
    types.Register<ClanInfoPopupView>("ClanInfoPopupView");
    types.Register<ClanInvitationItemView>("ClanInvitationItemView");
    types.Register<ClanInvitePopupView>("ClanInvitePopupView");
    types.Register<ClanItemView>("ClanItemView");
    types.Register<ClanMainPopupView>("ClanMainPopupView");
    types.Register<ClanMainView>("ClanMainView");
    types.Register<ClanMemberItemView>("ClanMemberItemView");
    types.Register<ClanMemberSlotsView>("ClanMemberSlotsView");
    types.Register<ClanMembersView>("ClanMembersView");
    types.Register<ClanNewMessageInfoView>("ClanNewMessageInfoView");
    types.Register<ClanProfilePopupView>("ClanProfilePopupView");
    types.Register<ClanPromotePopupView>("ClanPromotePopupView");
    // Here the attribute has the same name as the member. The member pointer is checked by the
    // compiler, the string is not.
    types.Register<ClanSearchView>("ClanSearchView").Attribute("slots", &ClanSearchView::slots);
    types.Register<ClanSettingsPopupView>("ClanSettingsPopupView");
    types.Register<ClanTransactionItemView>("ClanTransactionItemView");
    types.Register<CompetitionClansView>("CompetitionClansView");
}

} // namespace pino
