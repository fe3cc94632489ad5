#pragma once
#include "core/popups/MessagePopupView.h"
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

// A question or a notice, with what fills its gaps.
struct ClanText {
    std::string term;
    TextValues values = {};
};

// A message with one button, and a question; set up the rest on what they return. What has a negative icon is headed
// "attention".
inline MessagePopupView& TellOfClan(World& world, IconType icon, const ClanText& text) {
    return ShowMessagePopup(world, MessagePopupMode::OKAY, icon,
                            icon == IconType::NEGATIVE ? "lang/generic/attention" : "lang/generic/info", text.term, text.values);
}
inline MessagePopupView& AskAboutClan(World& world, int cid, IconType icon, const ClanText& text) {
    auto& popup = TellOfClan(world, icon, text);
    popup.SetMode(MessagePopupMode::YES_NO);
    popup.Object().AddComponent<ClanQuestion>().cid = cid;
    return popup;
}

} // namespace pino
