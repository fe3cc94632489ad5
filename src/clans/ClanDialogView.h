#pragma once
#include "clans/ClanRules.h"
#include "connection/user/KavrinUser.h"
#include "core/popups/Drafts.h"
#include "core/popups/PopupView.h"
#include "events/ClanEvent.h"
#include "runtime/SceneObject.h"
#include "wiring/BaseView.h"

namespace pino {

// A dialog in which somebody acts for his own clan: it closes when he no longer may.
class ClanDialogView : public BaseView {
public:
    void UpdateListeners(bool toAdd) override {
        for (const ClanEvent event : {ClanEvent::CLANS_CHANGED, ClanEvent::DATA_CHANGED})
            dispatcher->UpdateListener(toAdd, event, this, &ClanDialogView::CheckRights);
    }

protected:
    void Leave() { Object().Destroy(); }
    // What was typed is of no use any more.
    void LeaveForGood() {
        if (auto* draft = Object().Get<DraftView>()) draft->Forget();
        Leave();
    }
    virtual bool MayAct() const { return user->MyClan() && IsOfficerOrLeader(user->MyClan()->clanRole); }
    Inject<KavrinUser> user{this};

private:
    void CheckRights() {
        if (!MayAct()) LeaveForGood();
    }
};

// A chance tap beside a form must not cost the player what he has chosen in it.
inline void HoldChoice(SceneObject& form) { form.Require<PopupView>().isQuestion = true; }

// Sends what was typed. The form stays, to be mended, until the service has accepted it.
template <class T>
void SendForm(BaseView& form, ClanEvent event, T typed) {
    const auto isMeant = [event](const Event& accepted) { return accepted.Data<EnumValue>() == event; };
    if (auto* draft = form.Object().Get<DraftView>()) draft->ForgetAt(ClanEvent::FORM_ACCEPTED, isMeant);
    form.dispatcher->AddListener(ClanEvent::FORM_ACCEPTED, &form, [&form, isMeant](const Event& accepted) {
        if (isMeant(accepted)) form.Object().Destroy();
    });
    form.dispatcher->Dispatch(event, std::move(typed));
}

} // namespace pino
