#include "table/phases/OptionsPopup.h"

#include "protocol/ServerCommandTypes.h"
#include "ui/Labels.h"

namespace pino {

void OptionsPopupView::OnInstantiate() {
    TablePopupView::OnInstantiate();
    Connect("Button_Info", onInfo);
    Connect("Button_Help", onHelp);
    Connect("Button_Settings", onSettings);
    Connect("Button_Chat", onChat);
    TimeShown::Of(Connect("Button_Pause", onPause).Object()); // each comes in the other's place when somebody else is earlier
    TimeShown::Of(Connect("Button_Continue", onContinue).Object());
    Connect("Button_Leave", onLeave);
}

void OptionsPopupView::ShowPauses(bool isPaused, int pausesLeft) {
    SceneObject& pause = RequireChild(Object(), "Button_Pause");
    pause.SetActive(!isPaused);
    pause.Require<Button>().SetInteractable(pausesLeft > 0);
    SetLabelTerm(pause, "game/popups/options/pause", TextValues{pausesLeft});
    RequireChild(Object(), "Button_Continue").SetActive(isPaused);
}

void OptionsPopupMediator::OnRegister() {
    Refresh();
    RequireChild(Object(), "Button_Help").Require<Button>().SetInteractable(config->helpAvailable);
}

void OptionsPopupMediator::UpdateListeners(bool toAdd) {
    LookupPopupMediator::UpdateListeners(toAdd);
    for (const auto notice : {ServerCommandTypes::PAUSE, ServerCommandTypes::CONTINUE, ServerCommandTypes::COMMON_S_PAUSE,
                              ServerCommandTypes::COMMON_S_CONTINUE})
        dispatcher->UpdateListener(toAdd, notice, this, &OptionsPopupMediator::Refresh);
    dispatcher->UpdateListener(toAdd, ShowEvent::MELDS, this, &OptionsPopupMediator::End); // nobody shows them a second time
    view->onInfo.UpdateListener(toAdd, this, &OptionsPopupMediator::OnInfo);
    view->onHelp.UpdateListener(toAdd, this, &OptionsPopupMediator::OnHelp);
    view->onSettings.UpdateListener(toAdd, this, &OptionsPopupMediator::OnSettings);
    view->onChat.UpdateListener(toAdd, this, &OptionsPopupMediator::OnChat);
    view->onPause.UpdateListener(toAdd, this, &OptionsPopupMediator::OnPause);
    view->onContinue.UpdateListener(toAdd, this, &OptionsPopupMediator::OnContinue);
    view->onLeave.UpdateListener(toAdd, this, &OptionsPopupMediator::OnLeave);
}

// The menu goes first: what is opened now would stay hidden behind it.
void OptionsPopupMediator::Choose(EnumValue event) {
    End();
    dispatcher->Dispatch(event);
}

// A question of the table may have come behind the menu: its time runs, and he has not seen it yet. One that leaves the table
// free may also have been there before.
void OptionsPopupMediator::Open(EnumValue popup) {
    const auto asks = [this](const IPopup* each) {
        return each != this && (each->hasBlocker || (each->isQuestion && each->id > id)) && IsAtTable(each->Go());
    };
    if (!table->paused && std::ranges::any_of(popups->OpenPopups(), asks)) End();
    else Choose(popup);
}

} // namespace pino
