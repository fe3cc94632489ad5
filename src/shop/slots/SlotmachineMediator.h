/*
 * Declares the mediator of the slot machine, the lobby page that holds the machine, and the
 * mediator of that page. The page's mediator hands over the model, and the page creates or
 * replaces the machine once that model is ready. Both mediators work on an injected
 * SlotMachineModel, through which a new machine can take up the state of the one before.
 */
#pragma once
#include "connection/server/IServer.h"
#include "connection/user/KavrinUser.h"
#include "core/popups/PopupModel.h"
#include "core/screens/ScreenModel.h"
#include "events/SlotmachineEvent.h"
#include "integrations/ads/IAdService.h"
#include "shop/catalogue/ShopService.h"
#include "shop/slots/SlotMachineModel.h"
#include "shop/slots/SlotmachineView.h"
#include "wiring/BaseMediator.h"

namespace pino {

class SlotmachineMediator : public BaseMediator<SlotmachineView> {
public:
    void OnRegister() override;
    void OnRemove() override;
    void UpdateListeners(bool toAdd) override;

private:
    // The event is a template argument, so each instance is a plain member function that a signal
    // can call, with its payload passed on unchanged.
    template <auto event, class... Payload>
    void Tell(Payload... payload) {
        dispatcher->Dispatch(event, payload...);
    }
    // The step is the signed direction of the change, 1 for up and -1 for down.
    template <int step>
    void ChangeBet() {
        dispatcher->Dispatch(SlotmachineEvent::BET_CHANGED, step);
    }
    // A bonus is not added up here: the server is asked for the user's data again.
    void OnBonus() { server->Send(ServerCommandTypes::RELOAD_MY_USER); }
    bool IsCovered() const;
    void OnPopupsChanged();
    void OfferVideo();
    void OnAdsChanged();
    void ShowBanner();
    void HideBanner() { ads->HideBanner(); }
    void OnScreenChanged();
    void OnAutoChanged() { view->SetAutoToggle(model->AutoPlay()); }

    bool hasBanner = false; // there is one for this player

    Inject<KavrinUser> user{this};
    Inject<SlotMachineModel> model{this};
    Inject<PopupModel> popups{this};
    Inject<ScreenModel> screens{this};
    Inject<IServer> server{this};
    Inject<IAdService> ads{this};
    Inject<ShopService> shop{this};
};

// The lobby's page with the machine. There is one for upright phones and one for all others; it is as large as the page.
class SlotmachineScreenView : public BaseView {
public:
    void OnShown() override { RefreshSoon(); }
    void OnHidden() override;
    void RefreshSoon();
    void PlayerUpdate();

    // Null until SlotmachineScreenMediator::OnRegister has set it; WaitForModel allows for that.
    SlotMachineModel* model = nullptr;

private:
    Routine WaitForModel();
    void Refresh();
    Ref<SceneObject> currentSlotmachine;
    // Kept so that RefreshSoon can stop a wait that has not finished.
    RoutineHandle waiting;
};

class SlotmachineScreenMediator : public BaseMediator<SlotmachineScreenView> {
public:
    void OnRegister() override;
    void UpdateListeners(bool toAdd) override;

private:
    Inject<SlotMachineModel> model{this};
    Inject<World> world{this};
};

} // namespace pino
