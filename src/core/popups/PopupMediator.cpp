#include "core/popups/PopupMediator.h"

#include "core/popups/GoldenButtonKey.h"
#include "ui/Appear.h"

namespace pino {

void JoinPopups(IPopup& popup, EventDispatcher& dispatcher) {
    SceneObject& object = popup.Go();
    if (!object.IsActive()) return; // it waits until it is told: see NewsService::Delay
    if (auto* view = object.Get<BasePopupView>()) view->Configure(popup.isFullScreen);
    TimeShown::Of(object);
    if (!IsAtTable(object)) object.AddComponent<GoldenButtonKey>();
    dispatcher.Dispatch<IPopup*>(PopupEvent::SHOW, &popup);
    object.MoveToFront();
    // What lies behind a page is already hidden, and between two dialogs the screen behind them would flash.
    if (IsPage(object) || popup.hasReplaced) return;
    if (popup.isFullScreen) Appear(object, 1); // growing, it would show its edges, and its logo beside the one behind it
    else Appear(object);
}

void LeavePopups(IPopup& popup, EventDispatcher& dispatcher) {
    dispatcher.Dispatch<IPopup*>(PopupEvent::CLOSED, &popup);
}

} // namespace pino
