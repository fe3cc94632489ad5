#include "table/phases/TablePopup.h"

#include "core/views/PopupContainer.h"
#include "runtime/text/Text.h"
#include "table/seats/PlayersView.h"
#include "ui/Labels.h"

namespace pino {

void TablePopupView::OnInstantiate() {
    BasePopupView::OnInstantiate();
    SetPopupParent(Object(), PopupContainer::GAME);
}

Text& TablePopupView::Label(const char* name) { return Object().FindDeepChild(name)->Require<Text>(); }

void TablePopupView::ShowPlayer(const CardPlayer& player) {
    Object().GetInChildren<SeatPlayerView>()->SetPlayer(*player.info);
    SetLabelTerm(Object(), "Player_Hand", HandTypeTerm(player.handType));
}

Button& TablePopupView::Connect(const char* name, Signal<>& signal) {
    Button& button = Object().FindDeepChild(name)->Require<Button>();
    button.onClick.AddListener(this, [&signal] { signal.Dispatch(); });
    return button;
}

} // namespace pino
