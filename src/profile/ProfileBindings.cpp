#include "profile/ProfileBindings.h"

#include "core/popups/OpenPopupCommand.h"
#include "core/popups/PopupAction.h"
#include "events/AppEvent.h"
#include "events/InventoryEvent.h"
#include "events/LevelEvent.h"
#include "events/TableEvents.h"
#include "events/LobbyButtonEvent.h"
#include "events/LoginEvent.h"
#include "events/PlayerEvent.h"
#include "events/ProfileEvent.h"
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
#include "profile/decks/DeckCommands.h"
#include "profile/inventory/InventoryCommands.h"
#include "profile/items/ItemPictures.h"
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

void MapProfile(BaseContext& context) {
    auto& commands = context.commandBinder;
    auto& mediators = context.mediationBinder;
    context.Bind<Settings>().ToSingleton().CrossContext();
    context.BindCrossContextSingleton<ITableSurroundings, TableSurroundings>();
    commands.Bind(PopupAction::MY_PROFILE).To<TellCommand<LobbyButtonEvent::PROFILE>>();

    // Levels, and the items that they unlock
    context.Bind<Leveling>().ToSingleton().CrossContext();
    commands.Bind(LoginEvent::WELCOME_DATA_RECEIVED).To<ReadSelectedItemsCommand>();
    commands.Bind(LoginEvent::SERVER_DATA_RECEIVED).To<ReadLevelCommand>();
    commands.Bind(ServerCommandTypes::GAME_RESULT).To<AddProgressCommand>();
    commands.Bind(GameEvent::RESTART_VOTES_CHANGED).To<ApplyProgressCommand>();
    for (const EnumValue logout : {EnumValue(ProfileEvent::LOGOUT), EnumValue(AppEvent::SWITCH_GAME)})
        commands.Bind(logout).To<ResetLevelCommand>();
    commands.Bind(LevelEvent::LOAD_CARD_BACK).To<LoadCardBackCommand>();
    commands.Bind(LevelEvent::LOAD_TABLE).To<LoadTableCommand>();

    // Decks
    context.BindCrossContextSingleton<DeckInUse>();
    context.GetWorld().System<CardAtlas>(); // from now on texts know how cards are called
    commands.Bind(AppEvent::DECK_SELECTED).To<LoadDeckCommand>();
    commands.Bind(AppEvent::LANGUAGE_CHANGED).To<ReloadDeckCommand>();

    // What he owns
    context.BindCrossContextSingleton<Inventory>();
    commands.Bind(LoginEvent::WELCOME_DATA_RECEIVED).To<ReadInventoryCommand>();
    commands.Bind(UserEvent::ROUNDSPLAYED_CHANGED).To<RoundsPlayedChangedCommand>();
    commands.Bind(InventoryEvent::SELECT_DECK).To<SelectInventoryDeckCommand>();

    // His account. These hang in the application's own place for popups, since tables ask for them, too.
    commands.Bind(ProfileEvent::NAME_CHANGE_REQUEST)
        .To<TermsConfirmedCheckCommand>()
        .To<OpenPopupCommand<TemplateId::POPUP_CHANGE_NAME>>()
        .InSequence();
    context.popupBinder.Bind(ProfileEvent::EMAIL_BUTTON_CLICKED).To(TemplateId::POPUP_CHANGE_EMAIL);
    commands.Bind(ProfileEvent::EMAIL_CHANGED).To<ChangeEmailCommand>();
    commands.Bind(ProfileEvent::VERIFY).To<VerifyPopupCommand>();
    commands.Bind(ProfileEvent::VERIFY_MAIL).To<VerificationMailCommand>();
    for (const ProfileEvent notice : {ProfileEvent::EMAIL_CHANGED_ERROR_DIFFERENT, ProfileEvent::EMAIL_CHANGED_SUCCESS})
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

void MapLevelBar(BaseContext& context) {
    context.mediationBinder.Bind<LevelBarView>().To<LevelBarMediator>();
}

void MapLevelUp(BaseContext& context) {
    context.mediationBinder.Bind<LevelupPopupView>().To<LevelupPopupMediator>();
}

void MapOwnProfile(BaseContext& context) {
    auto& commands = context.commandBinder;
    auto& mediators = context.mediationBinder;
    commands.Bind(LobbyButtonEvent::PROFILE).To<ProfilePopupCommand>();
    mediators.Bind<ProfilePopupView>().To<ProfilePopupMediator>();
    mediators.Bind<ProfileContainerBasicView>().To<ProfileContainerBasicMediator>();
    mediators.Bind<ProfileContainerClaimAnonymousView>().To<ProfileContainerClaimAnonymousMediator>();
    mediators.Bind<ProfileContainerPersonalView>().To<ProfileContainerPersonalMediator>();
    mediators.Bind<ProfileContainerVerifyView>().To<ProfileContainerVerifyMediator>();

    commands.Bind(ProfileEvent::NAME_CHANGED).To<ChangeNameCommand>();
    context.popupBinder.Bind(ProfileEvent::PASSWORD_BUTTON_CLICKED).To(TemplateId::POPUP_CHANGE_PASSWORD);
    commands.Bind(ProfileEvent::PASSWORD_CHANGED).To<ChangePasswordCommand>();
    for (const ProfileEvent notice : {ProfileEvent::NAME_NOT_ENOUGH_CHARACTERS, ProfileEvent::PASSWORD_CHANGED_ERROR_DIFFERENT,
                                      ProfileEvent::PASSWORD_CHANGED_SUCCESS})
        commands.Bind(notice).To<AccountNoticeCommand>();
    mediators.Bind<ProfilPopupChangeNameView>().To<ProfilPopupChangeNameMediator>();
    mediators.Bind<ProfilPopupChangePasswordView>().To<ProfilPopupChangePasswordMediator>();
    context.popupBinder.Bind(ProfileEvent::LOGOUT_BUTTON_CLICKED).To(TemplateId::POPUP_LOGOUT);
    context.mediationBinder.Bind<ProfilPopupLogoutView>().To<ProfilPopupLogoutMediator>();
}

void RegisterProfileTypes(ComponentTypes& types) {
    types.Register<ChangeEmailPopupView>("ChangeEmailPopupView");
    types.Register<ClaimAnonymousSelectionPopupView>("ClaimAnonymousSelectionPopupView");
    types.Register<GooglePlayPolicyPopupView>("GooglePlayPolicyPopupView");
    types.Register<LevelBarView>("LevelBarView");
    types.Register<LevelupPopupView>("LevelupPopupView");
    types.Register<PlayerInfoPopupView>("PlayerInfoPopupView");
    types.Register<PlayerTooltipCreatorView>("PlayerTooltip");
    types.Register<PlayerTooltipView>("PlayerTooltipView");
    types.Register<PlayerView>("PlayerView");
    types.Register<ProfilPopupChangeNameView>("ProfilPopupChangeNameView");
    types.Register<ProfilPopupChangePasswordView>("ProfilPopupChangePasswordView");
    types.Register<ProfilPopupLogoutView>("ProfilPopupLogoutView");
    types.Register<ProfileContainerBasicView>("ProfileContainerBasicView");
    types.Register<ProfileContainerClaimAnonymousView>("ProfileContainerClaimAnonymousView");
    types.Register<ProfileContainerPersonalView>("ProfileContainerPersonalView");
    types.Register<ProfileContainerVerifyView>("ProfileContainerVerifyView");
    types.Register<ProfilePopupView>("ProfilePopupView");
    types.Register<VerifyPopupView>("VerifyPopupView");
}

} // namespace pino
