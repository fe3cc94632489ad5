/*
 * Builds the tutorial's scene and ties its parts together. TutorialContext binds table and round
 * models of its own and gives the views their mediators. TutorialRoot creates the scene, starts
 * that context, adds the Tutorial and the views, and then announces the new screen and unloads the
 * lobby. MapTutorial binds the commands for opening, leaving and restarting into the context it is
 * given, so they do not depend on the tutorial's own.
 */
#include "tutorial/TutorialBindings.h"

#include "core/assets/Library.h"
#include "core/popups/MessagePopupMediator.h"
#include "core/popups/PopupAction.h"
#include "core/screens/TransitionService.h"
#include "events/AppEvent.h"
#include "events/LevelEvent.h"
#include "events/ProfileEvent.h"
#include "events/ScreenEvent.h"
#include "events/ShopEvent.h"
#include "game/round/Anouncing.h"
#include "game/round/Bidding.h"
#include "game/round/Calling.h"
#include "game/round/Playing.h"
#include "game/table/GameModel.h"
#include "game/table/PlayerTime.h"
#include "protocol/GameMessages.h"
#include "runtime/World.h"
#include "runtime/templates/ComponentTypes.h"
#include "runtime/templates/Templates.h"
#include "table/GameMediator.h"
#include "table/seats/ActiveIndicatorView.h"
#include "table/seats/BubbleView.h"
#include "table/seats/PlayersView.h"
#include "tutorial/Tutorial.h"
#include "tutorial/TutorialCommands.h"
#include "tutorial/TutorialProgress.h"
#include "tutorial/TutorialViews.h"
#include "ui/Labels.h"

namespace pino {

void TutorialContext::mapBindings() {
    // One of each for this context, so that the Tutorial and the mediators work on the same table
    // and round.
    Bind<GameModel>().ToSingleton();
    Bind<PlayerTime>().ToSingleton();
    Bind<Anouncing>().ToSingleton();
    Bind<Bidding>().ToSingleton();
    Bind<Calling>().ToSingleton();
    Bind<Playing>().ToSingleton();

    mediationBinder.Bind<GameView>().To<GameMediator>();
    mediationBinder.Bind<MessagePopupView>().To<MessagePopupMediator>();
    mediationBinder.Bind<GameUserInterfaceView>().To<TutorialGameUiMediator>();
    mediationBinder.Bind<PlayersView>().To<PlayersMediator>();
    mediationBinder.Bind<ActiveIndicatorView>().To<ActiveIndicatorMediator>();
    mediationBinder.Bind<BiddingReachedView>().To<TutorialBiddingReachedMediator>();
    mediationBinder.Bind<BubbleView>().To<BubbleMediator>();
}

void TutorialRoot::OnInstantiate() {
    World& world = GetWorld();
    SceneObject& scene = *world.System<Templates>().Instantiate("Game_Templates/Tutorial/Tutorial_Scene", &Object(), "TutorialRoot");
    // Started before the Tutorial and the game views are added, because they rely on its bindings.
    auto& context = StartContext<TutorialContext>(*this);
    scene.AddComponent<Tutorial>();
    Library::Instantiate(TemplateId::GAME_UI_TUTORIAL, RequireChild(scene, "Canvas_Main"));
    Library::Instantiate(TemplateId::GAME_VIEW, scene);
    context.dispatcher.Dispatch(ScreenEvent::SCREEN_REQUEST, AppScreen::TUTORIAL);
    context.dispatcher.Dispatch(AppEvent::ENTERED_TUTORIAL);
    context.dispatcher.Dispatch(LevelEvent::LOAD_CARD_BACK, AppScreen::TUTORIAL);
    context.dispatcher.Dispatch(AppEvent::UNLOAD_SCENE, Scenes::LOBBY_SCENE);
    TransitionService& transition = *context.GetInstance<TransitionService>();
    // A restart has made the screen black already, but opening from the lobby has not. Black comes
    // first so that the fade uncovers a finished scene.
    transition.InstantBlack(); // from the lobby, too
    transition.FadeOut();
}

void MapTutorial(BaseContext& context) {
    // The Tutorial writes this in its own context and LeavingTutorialCommand reads it in this one,
    // so both must get the same object.
    context.BindCrossContextSingleton<TutorialProgress>();
    auto& commands = context.commandBinder;
    commands.Bind(PopupAction::TUTORIAL).To<OpenTutorialCommand>();
    commands.Bind(AppEvent::LEFT_TUTORIAL).To<LeavingTutorialCommand>();
    // Its command sends this same event again once the shop is there. It returns at once unless
    // the tutorial scene is loaded, which keeps the second event from starting it all over.
    commands.Bind(ShopEvent::JUMP_TO_CATEGORY).To<InstantLeaveTutorialCommand>();
    commands.Bind(AppEvent::RESTART_TUTORIAL).To<RestartTutorialCommand>();
    // A lost connection and a logout end the tutorial without a question and without loading the
    // lobby here.
    commands.Bind(SocketEvent::CONNECTION_LOST).To<ErrorAbortTutorialCommand>();
    commands.Bind(ProfileEvent::LOGOUT).To<ErrorAbortTutorialCommand>();
}

void RegisterTutorialTypes(ComponentTypes& types) {
    types.Register<TutorialHintView>("TutorialHintView");
    types.Register<TutorialShowRankPopupView>("TutorialShowRankPopupView");
}

} // namespace pino
