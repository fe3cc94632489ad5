/*
 * Connects the slot machine and the lobby page around it with the model, the ads, the popups and
 * the screen changes. The page waits until the model is initialized, then creates the layout that
 * fits the window and scales it. The machine's mediator passes the model to its view, turns the
 * view's signals into events and shows or hides the banner as popups, screens and videos come and
 * go. Listeners are added and removed by the same functions, so both directions use the same list.
 */
#include "shop/slots/SlotmachineMediator.h"

#include "core/assets/Library.h"
#include "core/config/AppConfig.h"
#include "core/popups/IPopup.h"
#include "core/popups/PopupEvent.h"
#include "events/AdEvent.h"
#include "events/AppEvent.h"
#include "events/LobbyButtonEvent.h"
#include "events/RewardEvent.h"
#include "events/ShopEvent.h"
#include "runtime/layout/Screen.h"
#include "shop/rewards/RewardedVideo.h"
#include "ui/Labels.h"

namespace pino {

// --- The machine

void SlotmachineMediator::OnRegister() {
    // Without an initialized model nothing is set up here. The CREATED event calls this method
    // again, and then the view gets its data.
    if (!model->initialized) return;
    // Init comes before the reels and players, which read the model that it stores in the view.
    view->Init(*user, *model, *popups);
    OfferVideo();
    view->ReloadSlots(true);
    view->SetPlayers();
    hasBanner = ads->IsExisting(AdId::SLOTMACHINE);
    ShowBanner();
}

// When the phone is turned, another machine stands here already.
void SlotmachineMediator::OnRemove() {
    if (Object().Parent()->ChildCount() == 0) HideBanner();
}

// The banner makes room for whatever is more than a message.
bool SlotmachineMediator::IsCovered() const {
    // A message alone leaves the banner in place; a message together with another popup counts as
    // covered.
    return std::ranges::any_of(popups->OpenPopups(), [](const IPopup* popup) { return popup->PopupName() != TemplateId::POPUP_MESSAGE; });
}

void SlotmachineMediator::OnPopupsChanged() { IsCovered() ? HideBanner() : ShowBanner(); }

void SlotmachineMediator::OfferVideo() { view->OfferVideo(IsVideoOffered(*shop, *ads, AdId::SLOTMACHINE_VIDEO)); }

// The player may have allowed advertisements just now.
void SlotmachineMediator::OnAdsChanged() {
    OfferVideo();
    // The exchange stores the new answer and returns the old one, so the banner is requested only
    // when the answer turns from no to yes. Later updates that still say yes do nothing here.
    if (!std::exchange(hasBanner, ads->IsExisting(AdId::SLOTMACHINE)) && hasBanner) ShowBanner();
}

void SlotmachineMediator::ShowBanner() {
    const bool isHere = screens->Screen() == AppScreen::SLOTMACHINE;
    // All callers may ask freely, since the conditions are tested here: this screen, nothing
    // covering it, and a banner that is due.
    if (isHere && !IsCovered() && ads->IsDue(AdId::SLOTMACHINE)) ads->ShowBanner({.isTop = true});
}

void SlotmachineMediator::OnScreenChanged() {
    if (screens->Screen() == AppScreen::SLOTMACHINE) return ShowBanner();
    // Leave also reports auto play as switched off, which a mere turn of the phone does not do.
    view->Leave();
    HideBanner(); // the next page would leap once this one has glided away
}

void SlotmachineMediator::UpdateListeners(bool toAdd) {
    using Me = SlotmachineMediator;
    dispatcher->UpdateListener(toAdd, ScreenEvent::SCREEN_CHANGED, this, &Me::OnScreenChanged);
    dispatcher->UpdateListener(toAdd, SlotmachineEvent::FREESPINS_UPDATE, view, &SlotmachineView::OnFreespinsChanged);
    dispatcher->UpdateListener(toAdd, SlotmachineEvent::RESULT_RECEIVED, view, &SlotmachineView::ReceivedScore);
    dispatcher->UpdateListener(toAdd, SlotmachineEvent::ERROR, view, &SlotmachineView::OnSpinFailed);
    dispatcher->UpdateListener(toAdd, SlotmachineEvent::CREATED, this, &Me::OnRegister);
    dispatcher->UpdateListener(toAdd, SlotmachineEvent::AUTO_CHANGED, this, &Me::OnAutoChanged);
    dispatcher->UpdateListener(toAdd, PopupEvent::CHANGE, this, &Me::OnPopupsChanged);
    dispatcher->UpdateListener(toAdd, AdEvent::REWARDED_VIDEO_START_LOADING, this, &Me::HideBanner);
    // Loading a video hides the banner, so each way in which the loading can end asks for it
    // again. EnumValue lets events of different enums share the loop.
    for (const EnumValue end : {EnumValue(AdEvent::REWARDED_VIDEO_STOPPED_LOADING), EnumValue(AdEvent::ERROR_NO_FILL),
                                EnumValue(AdEvent::ERROR_UNKNOWN), EnumValue(AppEvent::APP_FOREGROUND)})
        dispatcher->UpdateListener(toAdd, end, this, &Me::ShowBanner);
    dispatcher->UpdateListener(toAdd, AdEvent::COOLDOWN_UPDATE, this, &Me::OnAdsChanged);
    dispatcher->UpdateListener(toAdd, ShopEvent::INITIALIZED, this, &Me::OfferVideo); // the catalogue may come later than the player
    // From here on the view's own signals are passed on, most of them as events with the same
    // payload. The view therefore needs to know neither dispatcher nor server.
    view->onScoreRequested.UpdateListener(toAdd, this, &Me::Tell<SlotmachineEvent::RESULT_REQUESTED, SlotMachineBetData>);
    view->onUserScores.UpdateListener(toAdd, this, &Me::Tell<SlotmachineEvent::OWN_PLAYER_SCORED, SlotPlayerScoredData>);
    view->onChipsSprayComplete.UpdateListener(toAdd, this, &Me::Tell<RewardEvent::ITEM_RECEIVED, KavrinItemPtr>);
    view->onAutoButtonClicked.UpdateListener(toAdd, this, &Me::Tell<SlotmachineEvent::AUTO_CLICKED, bool>);
    view->onAnimationOver.UpdateListener(toAdd, this, &Me::Tell<SlotmachineEvent::ANIMATION_OVER>);
    view->onReelsStopped.UpdateListener(toAdd, this, &Me::Tell<SlotmachineEvent::REELS_STOPPED>);
    view->onNotEnoughChips.UpdateListener(toAdd, this, &Me::Tell<ServerCommandTypes::NOT_ENOUGH_CHIPS>);
    view->onPaytableButtonClicked.UpdateListener(toAdd, this, &Me::Tell<LobbyButtonEvent::SHOW_SLOTMACHINE_PAYTABLE>);
    view->onBetUp.UpdateListener(toAdd, this, &Me::ChangeBet<1>);
    view->onBetDown.UpdateListener(toAdd, this, &Me::ChangeBet<-1>);
    view->onBonusAnimationLoadUser.UpdateListener(toAdd, this, &Me::OnBonus);
}

// --- The page

void SlotmachineScreenView::OnHidden() {
    if (!currentSlotmachine) return;
    currentSlotmachine->Require<SlotmachineView>().Leave();
    // This has to follow Leave, which may still write a win that was waiting for the reels into
    // wonChips.
    model->wonChips = 0; // else he finds the last win again, until the service has answered
    currentSlotmachine->Destroy();
}

void SlotmachineScreenView::RefreshSoon() {
    // Several resizes in a row leave a single wait, because each call drops the one before. On an
    // object that is not running the old wait is only stopped.
    StopRoutine(waiting);
    if (Object().IsRunning()) waiting = StartRoutine(WaitForModel());
}

Routine SlotmachineScreenView::WaitForModel() {
    // The page can be shown before its mediator has set the model, so the pointer is tested as
    // well.
    co_await Until([this] { return model && model->initialized; });
    co_await EndOfFrame(); // the page has its size
    Refresh();
}

void SlotmachineScreenView::Refresh() {
    World& world = GetWorld();
    SceneObject& place = RequireChild(Object(), "Container_Slotmachine");
    const bool isUpright = world.System<Screen>().IsPortrait() && world.System<AppConfig>().IsMobileFlow();
    const TemplateId fitting = isUpright ? TemplateId::SLOTMACHINE_PORTRAIT : TemplateId::SLOTMACHINE_LANDSCAPE;
    // A machine of the fitting layout is kept and only scaled anew, so a resize does not interrupt
    // its spin.
    if (!currentSlotmachine || currentSlotmachine->Name() != InfoOf(fitting).name) {
        for (SceneObject* old : place.Children()) old->Destroy();
        currentSlotmachine = Library::Instantiate(fitting, place);
    }
    if (!currentSlotmachine) return;
    const Vec2 room = place.Size(), size = currentSlotmachine->Size();
    // The smaller ratio makes the whole machine fit. A room of 600 by 900 and a machine of 400 by
    // 800 give 1.5 and 1.125, so it is drawn at 450 by 900.
    const float scale = std::min(room.x / size.x, room.y / size.y);
    currentSlotmachine->SetScale({scale, scale, 1});
    PlayerUpdate(); // a tall window lists more of them
}

void SlotmachineScreenView::PlayerUpdate() {
    // Player events may arrive while no machine stands on the page; they are then dropped, and
    // Refresh lists the players later.
    if (auto* machine = currentSlotmachine ? currentSlotmachine->Get<SlotmachineView>() : nullptr) machine->SetPlayers();
}

void SlotmachineScreenMediator::OnRegister() { view->model = &*model; }

void SlotmachineScreenMediator::UpdateListeners(bool toAdd) {
    auto& screen = world->System<Screen>();
    dispatcher->UpdateListener(toAdd, SlotmachineEvent::PLAYER_JOINED, view, &SlotmachineScreenView::PlayerUpdate);
    dispatcher->UpdateListener(toAdd, SlotmachineEvent::PLAYER_SCORED, view, &SlotmachineScreenView::PlayerUpdate);
    screen.onResize.UpdateListener(toAdd, view, &SlotmachineScreenView::RefreshSoon);
}

} // namespace pino
