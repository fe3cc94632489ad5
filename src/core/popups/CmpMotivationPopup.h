#pragma once
#include "core/popups/PopupMediator.h"
#include "events/AppEvent.h"
#include "events/ProfileEvent.h"

namespace pino {

// Explains the form about advertisements that follows; TemplateId::POPUP_CMP_MOTIVATION.
class CmpMotivationPopupView : public BasePopupView {
public:
    Signal<> onContinue;
    void OnInstantiate() override;

private:
    void Continue();
};

class CmpMotivationPopupMediator : public PopupMediator<CmpMotivationPopupView> {
public:
    void OnInstantiate() override {
        isClosable = false;
        priority = PopupPriority::URGENT; // as the message that leads to it: whatever is open waits
    }
    void UpdateListeners(bool toAdd) override {
        for (const EnumValue end : {EnumValue(ProfileEvent::LOGOUT), EnumValue(AppEvent::ENTERED_GAME), EnumValue(AppEvent::ENTERED_TOURNAMENT)})
            dispatcher->UpdateListener(toAdd, end, this, &CmpMotivationPopupMediator::Leave);
    }
};

} // namespace pino
