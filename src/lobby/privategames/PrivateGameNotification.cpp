/*
 * Shows the requests to join a private table as cards in three slots and hands on the user's
 * answers. The mediator passes the model's list to Show at each event that may change it, and a
 * tap goes back through onResponse. An answered card slides out first; then onRoom makes the
 * mediator refresh, so that a waiting request takes the free slot. RequestsOverPagesView stands
 * apart from this: it decides by the open popups which of two containers is active.
 */
#include "lobby/privategames/PrivateGameNotification.h"

#include "core/assets/Library.h"
#include "core/popups/IPopup.h"
#include "core/popups/PopupEvent.h"
#include "core/popups/PopupModel.h"
#include "core/popups/TimeShown.h"
#include "lobby/tables/GamelistModel.h"
#include "runtime/draw/Canvas.h"
#include "runtime/input/Button.h"
#include "runtime/layout/Screen.h"
#include "runtime/motion/Tweens.h"
#include "ui/Appear.h"
#include "ui/Labels.h"
#include "ui/SlidingPanel.h"
#include "ui/players/ShowPlayer.h"

namespace pino {

namespace {

constexpr double slideTime = 0.3;

} // namespace

void PrivateGameNotificationView::OnInstantiate() {
    // No slot is added after this: the buttons' handlers and Leave hold references into the
    // vector, which growth would break.
    for (const char* name : {"Container_1", "Container_2", "Container_3"}) slots.push_back({RequireChild(Object(), name)});
}

void PrivateGameNotificationView::Show(const std::vector<PrivateGameRequest>& requests) {
    // Removes cards whose request is no longer in the list. A leaving card is spared, because
    // Leave still fades it and clears the slot itself.
    for (Slot& slot : slots)
        if (slot.shown && !slot.isLeaving && std::ranges::find(requests, slot.request) == requests.end())
            std::exchange(slot.shown, nullptr)->Destroy();
    for (const PrivateGameRequest& request : requests) {
        // A leaving card counts as well, so a request that is still listed is not shown twice.
        if (std::ranges::any_of(slots, [&](const Slot& slot) { return slot.shown && slot.request == request; })) continue;
        // A slot is free while its shown is null. With three cards a fourth request finds none and
        // waits; if the second card goes, it takes Container_2, and the others stay where they
        // are.
        const auto free = std::ranges::find(slots, nullptr, &Slot::shown);
        if (free == slots.end()) return;
        free->request = request;
        free->shown = Make(*free);
    }
}

SceneObject* PrivateGameNotificationView::Make(Slot& slot) {
    SceneObject* made = Library::Instantiate(TemplateId::GAMELIST_PRIVATE_GAME_REQUEST, slot.place);
    // The slot then stays free, and the next Show tries again.
    if (!made) return nullptr;
    ShowPlayer(*made, slot.request.playerInfo);
    SetLabelText(*made, "Text_Stars", std::to_string(slot.request.playerInfo->Stars()));
    for (const auto& [name, isYes] : {std::pair("Button_Yes", true), std::pair("Button_No", false)}) {
        SceneObject& button = RequireChild(*made, name);
        TimeShown::GiveTimeToRead(button); // it comes when it likes, perhaps under his finger
        button.Require<Button>().onClick.AddListener(
            this, [this, &slot, isYes] {
                // Has to come before the answer: that sets off a Refresh, and Show would destroy
                // the card at once if its slot were not yet marked as leaving.
                StartRoutine(Leave(slot));
                onResponse.Dispatch({slot.request.playerId, isYes});
            });
    }
    Appear(*made);
    made->GetInChildren<SlidingPanel>()->Show(slideTime);
    return made;
}

// The next one comes when this one is gone: a second tap is not meant for him.
Routine PrivateGameNotificationView::Leave(Slot& slot) {
    slot.isLeaving = true;
    // No second answer can come from this card while it fades.
    slot.shown->Require<Group>().SetInteractable(false);
    Tweens(*slot.shown).Fade(0, slideTime);
    slot.shown->GetInChildren<SlidingPanel>()->Hide(slideTime);
    co_await Seconds(slideTime);
    Clear(slot);
    onRoom.Dispatch();
}

void PrivateGameNotificationView::Clear(Slot& slot) {
    std::exchange(slot.shown, nullptr)->Destroy();
    slot.isLeaving = false;
}

// Whoever was answered right before has left. Others take his place when somebody sees it.
void PrivateGameNotificationView::OnHidden() {
    for (Slot& slot : slots)
        if (slot.isLeaving) Clear(slot);
}

void PrivateGameNotificationMediator::UpdateListeners(bool toAdd) {
    view->onResponse.UpdateListener(toAdd, this, &PrivateGameNotificationMediator::OnResponse);
    view->onRoom.UpdateListener(toAdd, this, &PrivateGameNotificationMediator::Refresh);
    for (const GamelistEvent event :
         {GamelistEvent::PRIVATE_REQUEST, GamelistEvent::PRIVATE_REQUEST_RESPONSE, GamelistEvent::MY_ENTRY_CHANGED})
        dispatcher->UpdateListener(toAdd, event, this, &PrivateGameNotificationMediator::Refresh);
}

void PrivateGameNotificationMediator::Refresh() { view->Show(model->Requests()); }

// --- Before pages

void RequestsOverPagesView::UpdateListeners(bool toAdd) {
    dispatcher->UpdateListener(toAdd, PopupEvent::CHANGE, this, &RequestsOverPagesView::Refresh);
    if (toAdd) Refresh();
}

void RequestsOverPagesView::Refresh() {
    TemplateId page = TemplateId::POPUP_GAMELIST;
    // Each match replaces the one before, so the highest running full-screen popup decides.
    // Without any, the list of tables stands in, which counts as not covered: then a phone hides
    // "Requests" and a desktop shows it.
    for (const IPopup* popup : popups->OpenPopups()) // the highest comes last
        if (popup->isFullScreen && popup->Go().IsRunning()) page = popup->PopupName();
    const bool isCovered = page != TemplateId::POPUP_GAMELIST && page != TemplateId::POPUP_CHAT;
    const bool isLeaving = page == TemplateId::POPUP_QUICKJOIN; // for another table
    RequireChild(Object(), "Requests").SetActive(!isLeaving && (isCovered || !GetWorld().System<Screen>().IsMobile()));
    RequireChild(Object(), "Requests_In_Chat").SetActive(page == TemplateId::POPUP_CHAT);
}

} // namespace pino
