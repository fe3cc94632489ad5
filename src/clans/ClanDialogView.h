#pragma once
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

} // namespace pino
