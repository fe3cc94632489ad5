/*
 * Connects the profile's events, commands, views and popups, and holds no logic of its own. An
 * event that is dispatched runs the commands bound to it, a view is served by the mediator bound
 * to its class, and the popup binder opens a template straight from an event. MapProfile binds the
 * shared singletons and the general commands, while the other Map functions add what single
 * contexts need. Some chains cross these functions: an event told by a command bound in one is
 * answered by a binding in another. RegisterProfileTypes is independent of the contexts and gives
 * the view classes their names.
 */
#include "profile/ProfileBindings.h"

#include "core/popups/OpenPopupCommand.h"
#include "core/popups/PopupAction.h"
#include "events/AppEvent.h"
#include "events/InventoryEvent.h"
#include "events/LevelEvent.h"
#include "events/LobbyButtonEvent.h"
#include "events/LoginEvent.h"
#include "events/PlayerEvent.h"
#include "events/ProductCategory.h"
#include "events/ProfileEvent.h"
#include "events/ShopEvent.h"
#include "events/TableEvents.h"
#include "events/UserEvent.h"
#include "game/cards/CardAtlas.h"
#include "profile/LogoutPopup.h"
#include "profile/Settings.h"
#include "profile/TableSurroundings.h"
#include "profile/account/ClaimSelection.h"
#include "profile/account/EditCommands.h"
#include "profile/account/EditPopups.h"
#include "profile/account/TermsCheck.h"
#include "profile/account/Verification.h"
#include "profile/customize/CustomizePages.h"
#include "profile/customize/CustomizePopup.h"
#include "profile/decks/DeckCommands.h"
#include "profile/decks/DecksView.h"
#include "profile/inventory/InventoryCommands.h"
#include "profile/inventory/InventoryPopup.h"
#include "profile/items/ItemCommands.h"
#include "profile/items/ItemPictures.h"
#include "profile/items/LevelItems.h"
#include "profile/levels/LevelBarView.h"
#include "profile/levels/LevelCommands.h"
#include "profile/levels/LevelUp.h"
#include "profile/players/PlayerInfoPopup.h"
#include "profile/players/PlayerView.h"
#include "profile/popup/ProfileContainers.h"
#include "profile/popup/ProfilePopup.h"
#include "protocol/ServerCommandTypes.h"
#include "runtime/templates/ComponentTypes.h"
#include "wiring/BaseContext.h"
#include "wiring/TellCommand.h"

namespace pino {

// Includes MapDecksView, so a context mapped here already has the mediator for the decks.
void MapProfile(BaseContext& context) {
    auto& commands = context.commandBinder;
    auto& mediators = context.mediationBinder;
    context.Bind<Settings>().ToSingleton().CrossContext();
    // Bound under the interface, so users of ITableSurroundings get this class without knowing it.
    context.BindCrossContextSingleton<ITableSurroundings, TableSurroundings>();
    // Told on as the lobby button's event, so that both ways lead to ProfilePopupCommand, which
    // MapOwnProfile binds.
    commands.Bind(PopupAction::MY_PROFILE).To<TellCommand<LobbyButtonEvent::PROFILE>>();

    // Levels, and the items that they unlock
    context.Bind<Leveling>().ToSingleton().CrossContext();
    // The same event is bound once more below, to ReadInventoryCommand: the welcome data serves
    // the selected items as well as the inventory.
    commands.Bind(LoginEvent::WELCOME_DATA_RECEIVED).To<ReadSelectedItemsCommand>();
    commands.Bind(LoginEvent::SERVER_DATA_RECEIVED).To<ReadLevelCommand>();
    // Progress is handled in two steps with an event for each: the game result runs
    // AddProgressCommand, and a change of the restart votes runs ApplyProgressCommand.
    commands.Bind(ServerCommandTypes::GAME_RESULT).To<AddProgressCommand>();
    commands.Bind(GameEvent::RESTART_VOTES_CHANGED).To<ApplyProgressCommand>();
    // The two events belong to different enums, and a braced list needs a single element type, so
    // both are wrapped in EnumValue. Leaving the account and switching the game both reset the
    // level.
    for (const EnumValue logout : {EnumValue(ProfileEvent::LOGOUT), EnumValue(AppEvent::SWITCH_GAME)})
        commands.Bind(logout).To<ResetLevelCommand>();
    // This event is also told by MapItems, whenever the card backs are requested.
    commands.Bind(LevelEvent::LOAD_CARD_BACK).To<LoadCardBackCommand>();
    commands.Bind(LevelEvent::LOAD_TABLE).To<LoadTableCommand>();

    // Decks
    context.BindCrossContextSingleton<DeckInUse>();
    context.GetWorld().System<CardAtlas>(); // from now on texts know how cards are called
    // Shared with the entry into the lobby below, so LoadDeckCommand also runs when no other deck
    // was chosen.
    commands.Bind(AppEvent::DECK_SELECTED).To<LoadDeckCommand>();
    commands.Bind(AppEvent::ENTERED_LOBBY).To<LoadDeckCommand>();
    commands.Bind(AppEvent::LANGUAGE_CHANGED).To<ReloadDeckCommand>();

    // ... which are chosen in the lobby, and seen everywhere
    commands.Bind(LevelEvent::LOAD_ITEM_ATLAS).To<LoadItemAtlasCommand>();
    commands.Bind(LevelEvent::SELECT_ITEM).To<SelectLevelItemCommand>();

    // What he owns
    context.BindCrossContextSingleton<Inventory>();
    commands.Bind(LoginEvent::WELCOME_DATA_RECEIVED).To<ReadInventoryCommand>();
    commands.Bind(UserEvent::ROUNDSPLAYED_CHANGED).To<RoundsPlayedChangedCommand>();
    // Settings::SetDeck dispatches this even if the deck stays the same, so the command must bear
    // repetition. Settings::Read does not dispatch it for a deck that the service sent, but uses
    // onDeckReceived.
    commands.Bind(SettingsEvent::DECK_CHANGED).To<DeckChangedCommand>();
    commands.Bind(InventoryEvent::SELECT_DECK).To<SelectInventoryDeckCommand>();

    MapDecksView(context); // also in popups that are seen everywhere

    // His account. These hang in the application's own place for popups, since tables ask for them, too, and answers may come there.
    commands.Bind(ProfileEvent::NAME_CHANGE_REQUEST)
        .To<TermsConfirmedCheckCommand>()
        .To<OpenPopupCommand<TemplateId::POPUP_CHANGE_NAME>>()
        .InSequence();
    // As for the name above, the order matters: the check of the terms stands before the dialog,
    // and InSequence keeps the two steps in that order.
    commands.Bind(ProfileEvent::AVATAR_CHANGE_REQUEST)
        .To<TermsConfirmedCheckCommand>()
        .To<OpenAvatarImageDialogCommand>()
        .InSequence();
    // No check comes before this popup, so the event can be tied to the template without a
    // command.
    context.popupBinder.Bind(ProfileEvent::EMAIL_BUTTON_CLICKED).To(TemplateId::POPUP_CHANGE_EMAIL);
    commands.Bind(ProfileEvent::EMAIL_CHANGED).To<ChangeEmailCommand>();
    commands.Bind(ProfileEvent::VERIFY).To<VerifyPopupCommand>();
    commands.Bind(ProfileEvent::VERIFY_MAIL).To<VerificationMailCommand>();
    // PASSWORD_CHANGED_SUCCESS is bound here although ChangePasswordCommand is bound in
    // MapOwnProfile, because the answer may come when the player is already at a table. The
    // notices about a short name and differing passwords are bound there.
    for (const ProfileEvent notice : {ProfileEvent::EMAIL_CHANGED_ERROR_DIFFERENT, ProfileEvent::EMAIL_CHANGED_SUCCESS,
                                      ProfileEvent::PASSWORD_CHANGED_SUCCESS})
        commands.Bind(notice).To<AccountNoticeCommand>();
    mediators.Bind<ChangeEmailPopupView>().To<ChangeEmailPopupMediator>();
    mediators.Bind<ClaimAnonymousSelectionPopupView>().To<ClaimAnonymousSelectionPopupMediator>();
    mediators.Bind<GooglePlayPolicyPopupView>().To<GooglePlayPolicyPopupMediator>();
    mediators.Bind<VerifyPopupView>().To<VerifyPopupMediator>();

    // Who is who
    commands.Bind(PlayerEvent::PLAYER_CLICKED).To<PlayerInfoPopupCommand>();
    commands.Bind(ProfileEvent::STAR_RATING).To<StarRatingPopupCommand>();
    mediators.Bind<PlayerInfoPopupView>().To<PlayerInfoPopupMediator>();
    mediators.Bind<PlayerTooltipView>().To<PlayerTooltipMediator>();
}

// Kept apart from MapProfile so that a further context can have the view without binding the
// singletons and commands again.
void MapDecksView(BaseContext& context) {
    context.mediationBinder.Bind<DecksView>().To<DecksMediator>();
}

// Binds the view alone. The Leveling singleton is bound across contexts in MapProfile.
void MapLevelBar(BaseContext& context) {
    context.mediationBinder.Bind<LevelBarView>().To<LevelBarMediator>();
}

void MapLevelUp(BaseContext& context) {
    context.mediationBinder.Bind<LevelupPopupView>().To<LevelupPopupMediator>();
}

// Requests and answers meet through ServerCommandTypes: a REQUEST event asks the server with one
// of its values, and the answer arrives under the same value, where a receiving command is bound.
// A new kind of item needs both halves.
void MapItems(BaseContext& context) {
    using enum ServerCommandTypes;
    auto& commands = context.commandBinder;
    auto& mediators = context.mediationBinder;
    commands.Bind(LevelEvent::REQUEST_ALL).To<AskServerCommand<UNLOCKS_LEVELING_ALL>>();
    commands.Bind(LevelEvent::REQUEST_TABLES).To<AskServerCommand<UNLOCKS_TABLES>>();
    commands.Bind(LevelEvent::REQUEST_AVATARS).To<AskServerCommand<UNLOCKS_AVATARS>>();
    // Besides asking for the list, this tells LOAD_CARD_BACK, which MapProfile binds to
    // LoadCardBackCommand. The chain is not marked InSequence, so loading is not tied to the
    // server's answer.
    commands.Bind(LevelEvent::REQUEST_CARD_BACKS)
        .To<AskServerCommand<UNLOCKS_CARD_BACKS>>()
        .To<TellCommand<LevelEvent::LOAD_CARD_BACK>>();
    // These three answers share one command, which has to tell them apart. Avatars are left out
    // because their answer has a command of its own and a second step.
    for (const ServerCommandTypes answer : {UNLOCKS_LEVELING_ALL, UNLOCKS_TABLES, UNLOCKS_CARD_BACKS})
        commands.Bind(answer).To<ReceiveLevelItemCommand>();
    // In sequence, so the settings of the avatar are requested after the list of avatars has been
    // taken in.
    commands.Bind(UNLOCKS_AVATARS).To<ReceiveLevelAvatarsCommand>().To<RequestAvatarSettingsCommand>().InSequence();
    // Three checks stand before the saving: account, terms and verification. A further check
    // belongs before SaveAvatarSettingsCommand, since whatever follows it comes too late to
    // prevent the saving.
    commands.Bind(LevelEvent::SAVED_AVATAR_SETTINGS)
        .To<AccountCheckCommand>()
        .To<TermsConfirmedCheckCommand>()
        .To<VerificationCheckCommand>()
        .To<SaveAvatarSettingsCommand>()
        .InSequence();

    commands.Bind(ProfileEvent::CUSTOMIZE).To<CustomizePopupCommand>();
    // Two templates are given, the mobile one first and the desktop one second, unlike the popup
    // for the name, which has one for both.
    commands.Bind(ProfileEvent::LEVEL_PROGRESS)
        .To<OpenPopupCommand<TemplateId::POPUP_LEVELPROGRESS_MOBILE, TemplateId::POPUP_LEVELPROGRESS_DESKTOP>>();
    commands.Bind(LobbyButtonEvent::DECK).To<SelectDeckCommand>();
    // There is no purchase here: the button is told on to the shop as a jump to the category of
    // decks.
    commands.Bind(LobbyButtonEvent::DECK_PURCHASE).To<TellCommand<ShopEvent::JUMP_TO_CATEGORY, ProductCategory::DECK>>();
    mediators.Bind<CustomizeAvatarView>().To<CustomizeAvatarMediator>();
    mediators.Bind<CustomizeDeckView>().To<CustomizeDeckMediator>();
    mediators.Bind<CustomizePopupView>().To<CustomizePopupMediator>();
    mediators.Bind<DecksPopupView>().To<DecksPopupMediator>();
    mediators.Bind<LevelItemsView>().To<LevelItemsMediator>();
}

// Relies on MapProfile for part of its work: the check before the name popup and several notices
// about the account are bound there.
void MapOwnProfile(BaseContext& context) {
    auto& commands = context.commandBinder;
    auto& mediators = context.mediationBinder;
    commands.Bind(LobbyButtonEvent::PROFILE).To<ProfilePopupCommand>();
    mediators.Bind<ProfilePopupView>().To<ProfilePopupMediator>();
    // Each section of the page is a view with its own mediator. A new section needs a line here
    // and its name in RegisterProfileTypes.
    mediators.Bind<ProfileContainerBasicView>().To<ProfileContainerBasicMediator>();
    mediators.Bind<ProfileContainerClaimAnonymousView>().To<ProfileContainerClaimAnonymousMediator>();
    mediators.Bind<ProfileContainerClansView>().To<ProfileContainerClansMediator>();
    mediators.Bind<ProfileContainerDetailsView>().To<ProfileContainerDetailsMediator>();
    mediators.Bind<ProfileContainerCustomizeView>().To<ProfileContainerCustomizeMediator>();
    mediators.Bind<ProfileContainerLogoutView>().To<ProfileContainerLogoutMediator>();
    mediators.Bind<ProfileContainerPersonalView>().To<ProfileContainerPersonalMediator>();
    mediators.Bind<ProfileContainerVerifyView>().To<ProfileContainerVerifyMediator>();

    commands.Bind(InventoryEvent::ITEM_CLICKED).To<UseInventoryItemCommand>();
    mediators.Bind<InventoryView>().To<InventoryMediator>();
    mediators.Bind<ProfileContainerInventoryView>().To<ProfileContainerInventoryMediator>();

    // Handles the name that was entered. The request to change it, with the check of the terms, is
    // bound in MapProfile.
    commands.Bind(ProfileEvent::NAME_CHANGED).To<ChangeNameCommand>();
    context.popupBinder.Bind(ProfileEvent::PASSWORD_BUTTON_CLICKED).To(TemplateId::POPUP_CHANGE_PASSWORD);
    commands.Bind(ProfileEvent::PASSWORD_CHANGED).To<ChangePasswordCommand>();
    for (const ProfileEvent notice : {ProfileEvent::NAME_NOT_ENOUGH_CHARACTERS, ProfileEvent::PASSWORD_CHANGED_ERROR_DIFFERENT})
        commands.Bind(notice).To<AccountNoticeCommand>();
    mediators.Bind<ProfilPopupChangeNameView>().To<ProfilPopupChangeNameMediator>();
    mediators.Bind<ProfilPopupChangePasswordView>().To<ProfilPopupChangePasswordMediator>();
    // The button only opens the question. ProfileEvent::LOGOUT follows from the popup's OnOk,
    // behind the transition, and then runs ResetLevelCommand among others.
    context.popupBinder.Bind(ProfileEvent::LOGOUT_BUTTON_CLICKED).To(TemplateId::POPUP_LOGOUT);
    context.mediationBinder.Bind<ProfilPopupLogoutView>().To<ProfilPopupLogoutMediator>();
}

// The texts are independent of the class names: renaming a class leaves its text as it was, and
// whatever refers to a view by name must use exactly this text. Registering does not bind a
// mediator. DeckButtonView and LevelItemView, for example, are registered here but get none in the
// functions above.
void RegisterProfileTypes(ComponentTypes& types) {
    types.Register<ChangeEmailPopupView>("ChangeEmailPopupView");
    types.Register<ClaimAnonymousSelectionPopupView>("ClaimAnonymousSelectionPopupView");
    types.Register<CustomizeAvatarView>("CustomizeAvatarView");
    // An attribute ties a name to a setter, so the number of columns can differ without another
    // view class.
    types.Register<CustomizeDeckView>("CustomizeDeckView").Attribute("columns", &CustomizeDeckView::SetColumns);
    types.Register<CustomizePopupView>("CustomizePopupView");
    types.Register<DeckButtonView>("DeckButtonView");
    types.Register<DeckItemView>("DeckItemView");
    types.Register<DecksPopupView>("DecksPopupView");
    types.Register<DecksView>("DecksView");
    types.Register<GooglePlayPolicyPopupView>("GooglePlayPolicyPopupView");
    types.Register<InventoryItemView>("InventoryItemView");
    types.Register<InventoryView>("InventoryView").Attribute("columns", &InventoryView::SetColumns);
    types.Register<ProfileContainerInventoryView>("ProfileContainerInventoryView");
    types.Register<LevelBarView>("LevelBarView");
    types.Register<LevelItemView>("LevelItemView");
    // Has two attributes: the kind selects what is listed, so that one class can serve several
    // lists.
    types.Register<LevelItemsView>("LevelItemsView")
        .Attribute("kind", &LevelItemsView::SetKind)
        .Attribute("columns", &LevelItemsView::SetColumns);
    types.Register<LevelupPopupView>("LevelupPopupView");
    types.Register<PlayerInfoPopupView>("PlayerInfoPopupView");
    // Here the name is shorter than the class, and PlayerTooltipView below is a different type
    // with a similar name.
    types.Register<PlayerTooltipCreatorView>("PlayerTooltip");
    types.Register<PlayerTooltipView>("PlayerTooltipView");
    types.Register<PlayerView>("PlayerView");
    types.Register<PlayerNameView>("PlayerNameView");
    types.Register<ProfilPopupChangeNameView>("ProfilPopupChangeNameView");
    types.Register<ProfilPopupChangePasswordView>("ProfilPopupChangePasswordView");
    types.Register<ProfilPopupLogoutView>("ProfilPopupLogoutView");
    types.Register<ProfileContainerBasicView>("ProfileContainerBasicView");
    types.Register<ProfileContainerClaimAnonymousView>("ProfileContainerClaimAnonymousView");
    types.Register<ProfileContainerClansView>("ProfileContainerClansView");
    types.Register<ProfileContainerDetailsView>("ProfileContainerDetailsView");
    types.Register<ProfileContainerCustomizeView>("ProfileContainerCustomizeView");
    types.Register<ProfileContainerLogoutView>("ProfileContainerLogoutView");
    types.Register<ProfileContainerPersonalView>("ProfileContainerPersonalView");
    types.Register<ProfileContainerVerifyView>("ProfileContainerVerifyView");
    types.Register<ProfilePopupView>("ProfilePopupView");
    types.Register<VerifyPopupView>("VerifyPopupView");
}

} // namespace pino
