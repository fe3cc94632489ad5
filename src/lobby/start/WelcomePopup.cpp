/*
 * Greets the player, offers the tutorial and keeps his answer. The command makes the popup unless
 * one is there or the greeting is settled; the mediator then sets up the view and listens to its
 * signals. Closing, starting the tutorial and moving to another screen go through Remember, which
 * marks the user as greeted and carries the checkbox into the settings. The rules only open the
 * help and leave the popup standing.
 */
#include "lobby/start/WelcomePopup.h"

#include "connection/user/KavrinUser.h"
#include "core/assets/Library.h"
#include "core/scenes/SceneLoader.h"
#include "core/screens/ScreenModel.h"
#include "core/views/PopupContainer.h"
#include "events/AppEvent.h"
#include "events/HelpSection.h"
#include "events/ScreenEvent.h"
#include "events/TableEvents.h"
#include "game/table/GameConfig.h"
#include "profile/Settings.h"
#include "runtime/input/Toggle.h"
#include "ui/KavrinButton.h"
#include "ui/Labels.h"
#include "ui/OnClick.h"

namespace pino {

void WelcomePopupView::OnInstantiate() {
    BasePopupView::OnInstantiate();
    SetPopupParent(Object(), PopupContainer::LOBBY);
    checkbox = &RequireChild(Object(), "Button_Checkbox_Show").Require<Toggle>();
    OnClick(*this, "Button_Tutorial", onTutorialClicked);
    RequireChild(Object(), "Button_Rules").Require<KavrinButton>().onLinkClick.AddListener(this, [this] { onRulesClicked.Dispatch(); });
}

// A newcomer gets neither the headline for returning players nor the checkbox. Exactly one of the
// two message containers is active, and the tutorial's button goes with the regular one.
void WelcomePopupView::Init(bool hasPlayed, bool hasTutorial) {
    if (hasPlayed) SetLabelTerm(Object(), "Text_Popup_Headline", "lang/lobby/tutorial/popup_headline_returned");
    checkbox->Object().SetActive(hasPlayed);
    RequireChild(Object(), "Container_Regular_Message").SetActive(hasTutorial);
    RequireChild(Object(), "Button_Tutorial").SetActive(hasTutorial);
    RequireChild(Object(), "Container_No_Tutorial_Available_Message").SetActive(!hasTutorial);
}

bool WelcomePopupView::HidesNextTime() const { return checkbox->IsOn(); }

void WelcomePopupMediator::OnRegister() {
    // Both are needed: a game may offer a tutorial whose scene cannot be loaded here, and the
    // button would lead nowhere.
    view->Init(user->RoundsPlayed() > 0, config->tutorialAvailable && scenes->CanLoad(Scenes::TUTORIAL_SCENE));
}

void WelcomePopupMediator::UpdateListeners(bool toAdd) {
    view->onTutorialClicked.UpdateListener(toAdd, this, &WelcomePopupMediator::OnTutorial);
    view->onRulesClicked.UpdateListener(toAdd, this, &WelcomePopupMediator::OnRules);
    view->onClose.UpdateListener(toAdd, this, &WelcomePopupMediator::Remember);
    dispatcher->UpdateListener(toAdd, ScreenEvent::SCREEN_CHANGED, this, &WelcomePopupMediator::OnScreenChanged);
}

// A link or a table has led him on; a new login begins where he was.
void WelcomePopupMediator::OnScreenChanged() {
    // A change to LOGIN, or one that ends on the same screen, is no answer: the popup goes, but
    // seenWelcomePopup stays as it was and the command can bring it again.
    if (screens->Screen() != AppScreen::LOGIN && screens->Screen() != screens->PreviousScreen()) Remember();
    Go().Destroy();
}

void WelcomePopupMediator::Remember() {
    user->seenWelcomePopup = true; // a lost connection is no answer
    // Written only when the checkbox differs from the settings, so closing without a change leaves
    // them alone.
    if (settings->HidesTutorialQuestion() != view->HidesNextTime()) settings->SetHidesTutorialQuestion(view->HidesNextTime());
}

void WelcomePopupMediator::OnTutorial() {
    // Must come before Destroy, because it reads the checkbox of the view that goes with the
    // popup.
    Remember();
    Go().Destroy();
    dispatcher->Dispatch(AppEvent::LOAD_SCENE, Scenes::TUTORIAL_SCENE);
}

void WelcomePopupMediator::OnRules() { dispatcher->Dispatch(GameEvent::HELP, HelpSection::OVERVIEW); }

void WelcomePopupCommand::Execute() {
    if (world->Find("POPUP_WELCOME")) return; // it waited while he secured his account, which has logged him in anew
    if (!user->seenWelcomePopup && !settings->HidesTutorialQuestion()) Library::Instantiate(TemplateId::POPUP_WELCOME, *world);
}

} // namespace pino
