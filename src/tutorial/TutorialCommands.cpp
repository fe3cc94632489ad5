/*
 * Takes the user into the tutorial, out of it and back to its start by sending events that load
 * and unload scenes. The commands first check whether the tutorial scene is loaded, as their
 * events can come at other times too. Leaving goes on after Execute as a routine that fades to
 * black, swaps the scenes, waits for the lobby and uncovers it.
 */
#include "tutorial/TutorialCommands.h"

#include "core/assets/Library.h"
#include "core/links/IDeeplinkService.h"
#include "core/popups/MessagePopupView.h"
#include "core/views/PopupContainer.h"
#include "events/AppEvent.h"
#include "events/ProductCategory.h"
#include "events/ShopEvent.h"
#include "tutorial/TutorialProgress.h"

namespace pino {

void TutorialCommand::Unload() { dispatcher->Dispatch(AppEvent::UNLOAD_SCENE, Scenes::TUTORIAL_SCENE); }

void OpenTutorialCommand::Execute() {
    if (IsRunning()) return;
    if (screenModel->isLobbyReady) return dispatcher->Dispatch(AppEvent::LOAD_SCENE, Scenes::TUTORIAL_SCENE);
    links->DispatchDeeplink("dl://?action=goto&scene=tutorial");
}

void LeavingTutorialCommand::Execute() {
    if (!IsRunning()) return;
    if (const auto* screen = FindData<AppScreen>()) targetScreen = *screen;
    // An event that names a screen has decided already, and after the last trick nothing is left
    // to miss. Otherwise the player is asked, and the target stays MENU.
    if (HasData() || progress->isFinalState) return OnClick();
    static constexpr const char* name = "POPUP_MESSAGE_LEAVE_TUTORIAL";
    if (world->Find(name)) return; // asked already
    auto& popup = Library::Make<MessagePopupView>(TemplateId::POPUP_MESSAGE, *world);
    // The name is what the check above looks for, so a second event while the question is open
    // adds no second popup.
    popup.Object().SetName(name);
    SetPopupParent(popup.Object(), PopupContainer::TUTORIAL); // and ends with it
    popup.SetMode(MessagePopupMode::YES_NO);
    popup.priority = PopupPriority::NOTICE;
    popup.SetIcon(IconType::POSITIVE);
    popup.SetHeadlineTerm("lang/generic/info");
    popup.SetMessageTerm("lang/lobby/tutorial/quit");
    popup.onConfirm.AddOnce(this, &LeavingTutorialCommand::OnClick);
}

Routine LeavingTutorialCommand::SwitchToLobby() {
    transition->FadeIn();
    co_await Seconds(TransitionService::fadeSeconds);
    if (!IsRunning()) co_return transition->FadeOut(); // the connection was lost meanwhile
    // Set before the wait below, which reads the screen to tell whether a table has taken over.
    screenModel->SetScreen(targetScreen);
    Unload();
    dispatcher->Dispatch(AppEvent::LOAD_SCENE, Scenes::LOBBY_SCENE);
    // A table that begins meanwhile comes first.
    co_await Until([this] { return screenModel->isLobbyReady || !IsLobbyScreen(screenModel->Screen()); }, 10);
    // The wait may also end through its limit or a table. The lobby is then not announced, but the
    // fade still runs, so the screen does not stay black.
    if (screenModel->isLobbyReady) dispatcher->Dispatch(AppEvent::ENTERED_LOBBY);
    transition->FadeOut();
}

void InstantLeaveTutorialCommand::Execute() {
    if (!IsRunning()) return;
    // Naming the shop makes LeavingTutorialCommand skip its question.
    dispatcher->Dispatch(AppEvent::LEFT_TUTORIAL, AppScreen::SHOP);
    RetainFor(GoToShelf());
}

Routine InstantLeaveTutorialCommand::GoToShelf() {
    co_await Until([this] { return screenModel->isLobbyReady; }, 10);
    // The player may have landed elsewhere, or the lobby may not be ready in time; the jump is
    // then dropped.
    if (screenModel->isLobbyReady && screenModel->Screen() == AppScreen::SHOP)
        dispatcher->Dispatch(ShopEvent::JUMP_TO_CATEGORY, Data<ProductCategory>());
}

void RestartTutorialCommand::Execute() {
    if (!IsRunning()) return;
    transition->InstantBlack();
    Unload();
    dispatcher->Dispatch(AppEvent::LOAD_SCENE, Scenes::TUTORIAL_SCENE);
}

} // namespace pino
