#include "profile/ProfileBindings.h"

#include "core/popups/PopupAction.h"
#include "events/AppEvent.h"
#include "events/LevelEvent.h"
#include "events/TableEvents.h"
#include "events/LobbyButtonEvent.h"
#include "events/LoginEvent.h"
#include "events/PlayerEvent.h"
#include "events/ProfileEvent.h"
#include "game/cards/CardAtlas.h"
#include "profile/LogoutPopup.h"
#include "profile/Settings.h"
#include "profile/TableSurroundings.h"
#include "profile/decks/DeckCommands.h"
#include "profile/items/ItemPictures.h"
#include "profile/levels/LevelBarView.h"
#include "profile/levels/LevelCommands.h"
#include "profile/levels/LevelUp.h"
#include "profile/players/PlayerInfoPopup.h"
#include "profile/players/PlayerView.h"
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
    context.commandBinder.Bind(AppEvent::ENTERED_LOBBY).To<LevelUpCommand>();
    context.mediationBinder.Bind<LevelupPopupView>().To<LevelupPopupMediator>();
}

void MapLogout(BaseContext& context) {
    context.popupBinder.Bind(ProfileEvent::LOGOUT_BUTTON_CLICKED).To(TemplateId::POPUP_LOGOUT);
    context.mediationBinder.Bind<ProfilPopupLogoutView>().To<ProfilPopupLogoutMediator>();
}

void RegisterProfileTypes(ComponentTypes& types) {
    types.Register<LevelBarView>("LevelBarView");
    types.Register<LevelupPopupView>("LevelupPopupView");
    types.Register<PlayerInfoPopupView>("PlayerInfoPopupView");
    types.Register<PlayerTooltipCreatorView>("PlayerTooltip");
    types.Register<PlayerTooltipView>("PlayerTooltipView");
    types.Register<PlayerView>("PlayerView");
    types.Register<ProfilPopupLogoutView>("ProfilPopupLogoutView");
}

} // namespace pino
