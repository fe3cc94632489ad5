/*
 * Connects the slot machine to the rest of the program: events to the commands that answer them,
 * views to their mediators, and type names to view classes. The bindings come in two groups,
 * because a lost connection, a lack of chips or reloaded free spins must reach the model even
 * where the lobby's bindings do not exist. The commands of both groups work on the one shared
 * model.
 */
#include "shop/slots/SlotBindings.h"

#include "events/LobbyButtonEvent.h"
#include "events/LobbyEvent.h"
#include "events/ServerEvent.h"
#include "runtime/templates/ComponentTypes.h"
#include "shop/slots/PaytablePopup.h"
#include "shop/slots/SlotCommands.h"
#include "shop/slots/SlotReelView.h"
#include "shop/slots/SlotmachineMediator.h"
#include "shop/slots/SlotmachinePlayerView.h"
#include "wiring/BaseContext.h"
#include "wiring/TellCommand.h"

namespace pino {

void MapSlotMachineModel(BaseContext& context) {
    auto& commands = context.commandBinder;
    // The singleton crosses contexts, so a spin that is still open keeps its state when the player
    // changes the screen and comes back.
    context.BindCrossContextSingleton<SlotMachineModel>();
    commands.Bind(SlotmachineEvent::FREESPINS_RELOADED).To<UpdateFreespinsCommand>();
    commands.Bind(ServerCommandTypes::NOT_ENOUGH_CHIPS).To<StopAutoPlayCommand>();
    // Both events may come for one broken connection. The second run changes nothing more:
    // AbandonSpin returns when no spin is running, and the initialized flag is merely cleared
    // again.
    commands.Bind(SocketEvent::CONNECTION_LOST).To<AbandonMachineCommand>();
    commands.Bind(ServerEvent::DISCONNECT).To<AbandonMachineCommand>();
}

void MapSlotMachine(BaseContext& context) {
    auto& commands = context.commandBinder;
    auto& mediators = context.mediationBinder;
    commands.Bind(LobbyButtonEvent::SLOTMACHINE).To<TellCommand<ScreenEvent::SCREEN_REQUEST, AppScreen::SLOTMACHINE>>();

    // What the service tells
    commands.Bind(LobbyEvent::SLOTMACHINE_INIT).To<InitSlotmachineCommand>();
    commands.Bind(ServerCommandTypes::MINISLOTS_PLAYER_JOIN).To<SlotmachinePlayerJoinedCommand>();
    commands.Bind(ServerCommandTypes::MINISLOTS_PLAYER_SCORES).To<SlotmachinePlayerScoredCommand>();
    // InitSlotmachineCommand dispatches this event too, with or without a reason as its data, and
    // an open spin listens to it as a refusal.
    commands.Bind(ServerCommandTypes::MINISLOTS_UNAVAILABLE).To<SlotmachineUnavailablePopupCommand>();

    // What the player does
    commands.Bind(SlotmachineEvent::RESULT_REQUESTED).To<PlaySlotmachineCommand>();
    commands.Bind(SlotmachineEvent::AUTO_CLICKED).To<SlotmachineAutoClickedCommand>();
    commands.Bind(SlotmachineEvent::BET_CHANGED).To<SlotmachineBetChangedCommand>();
    commands.Bind(SlotmachineEvent::OWN_PLAYER_SCORED).To<SlotmachineOwnPlayerScoredCommand>();
    commands.Bind(SlotmachineEvent::NOT_ENOUGH_ROUNDS).To<SlotmachineRestrictedCommand>();
    commands.Bind(SlotmachineEvent::REELS_STOPPED).To<DifferentFreespinsPopupCommand>();

    // The popup is bound to a template, not to a command; its view gets its mediator through the
    // next binding.
    context.popupBinder.Bind(LobbyButtonEvent::SHOW_SLOTMACHINE_PAYTABLE).To(TemplateId::POPUP_PAYTABLE);
    mediators.Bind<PaytablePopupView>().To<PaytablePopupMediator>();
    mediators.Bind<SlotmachineView>().To<SlotmachineMediator>();
    mediators.Bind<SlotmachineScreenView>().To<SlotmachineScreenMediator>();
    mediators.Bind<SlotmachinePlayerView>().To<SlotmachinePlayerMediator>();
}

void RegisterSlotTypes(ComponentTypes& types) {
    types.Register<PaytablePopupView>("PaytablePopupView");
    types.Register<SlotReelView>("SlotReelView").Attribute("factor", &SlotReelView::factor);
    types.Register<SlotmachineView>("SlotmachineView");
    types.Register<SlotmachineScreenView>("SlotmachineScreenView");
    types.Register<SlotmachinePlayerView>("SlotmachinePlayerView");
}

} // namespace pino
