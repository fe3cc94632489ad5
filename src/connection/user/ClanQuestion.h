#pragma once
#include "events/ClanEvent.h"
#include "runtime/SceneObject.h"
#include "wiring/BaseView.h"

namespace pino {

// On a question about a clan: nobody is asked any more about one that has dismissed him.
class ClanQuestion : public BaseView {
public:
    int cid = 0; // 0 is one yet to be founded
    void UpdateListeners(bool toAdd) override {
        dispatcher->UpdateListener(toAdd, ClanEvent::CLANS_CHANGED, this, &ClanQuestion::OnClansChanged);
    }

private:
    void OnClansChanged(int changed) {
        if (changed == 0 || changed == cid) Object().Destroy();
    }
};

} // namespace pino
