#pragma once
#include "events/ClanEvent.h"
#include "protocol/ServerCommandTypes.h"
#include "runtime/SceneObject.h"
#include "wiring/BaseView.h"

namespace pino {

// A dialog in which somebody acts for a clan: it closes when he is dismissed.
class ClanDialogView : public BaseView {
public:
    void UpdateListeners(bool toAdd) override {
        dispatcher->UpdateListener(toAdd, ServerCommandTypes::CLAN_KICK_MEMBER, this, &ClanDialogView::Leave);
    }

protected:
    void Leave() { Object().Destroy(); }
};

// Sends what was typed. The form stays, to be mended, until the service has accepted it.
template <class T>
void SendForm(BaseView& form, ClanEvent event, T typed) {
    form.dispatcher->AddListener(ClanEvent::FORM_ACCEPTED, &form, [&form, event](const Event& accepted) {
        if (accepted.Data<EnumValue>() == event) form.Object().Destroy();
    });
    form.dispatcher->Dispatch(event, std::move(typed));
}

} // namespace pino
