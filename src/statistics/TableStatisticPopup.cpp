/*
 * Shows the rounds of one table in a list that asks for its cells. Init writes the headline at
 * once; SetData follows when the answer is there, ends the waiting sign and makes the view the
 * list's source. The mediator leads back to the user's own statistics and closes the popup when a
 * table is asked for anew.
 */
#include "statistics/TableStatisticPopup.h"

#include "connection/user/KavrinUser.h"
#include "core/assets/Library.h"
#include "core/config/AppConfig.h"
#include "core/text/PlayerNames.h"
#include "core/views/PopupContainer.h"
#include "events/StatisticEvent.h"
#include "runtime/text/Localisation.h"
#include "runtime/text/Text.h"
#include "statistics/RoundViews.h"
#include "ui/AvatarView.h"
#include "ui/Labels.h"
#include "ui/lists/DataItem.h"
#include "ui/lists/Waiting.h"

namespace pino {

void TableStatisticPopupView::OnInstantiate() {
    BasePopupView::OnInstantiate();
    SetPagePopupParent(Object(), PopupContainer::APP);
    // SetData uses the list without a test, so the template has to contain one.
    scroller = Object().GetInChildren<RecyclingList>();
    // Optional: a template without this button simply gets no listener.
    if (SceneObject* back = Object().FindDeepChild("Button_Back"))
        back->Require<Button>().onClick.AddListener(this, [this] {
            // Signalled before the popup is destroyed, while its mediator still listens.
            onBackClicked.Dispatch();
            Object().Destroy();
        });
}

void TableStatisticPopupView::Init(int tableId) {
    const auto& localisation = GetWorld().System<Localisation>();
    const Culture& culture = localisation.GetCulture();
    SetLabelText(Object(), "Text_Popup_Headline",
                 culture.Upper(localisation.Translate("lang/generic/table") + " " + culture.Number(tableId)));
}

void TableStatisticPopupView::SetData(std::vector<TableStatisticItem> rows) {
    // The rows must be in place before SetSource and Reload, since CellCount and FillCell read
    // them.
    items = std::move(rows);
    HideLoading(Object());
    RequireChild(Object(), "Text_No_Data").SetActive(items.empty());
    scroller->SetSource(*this);
    scroller->Reload();
}

float TableStatisticPopupView::CellSize(int) { return config->IsMobileFlow() ? 60 : 70; }

std::string TableStatisticPopupView::CellTemplate(int) { return PathOf(TemplateId::TABLE_STATISTIC_ITEM); }

void TableStatisticPopupView::FillCell(SceneObject& cell, int index) {
    // Not checked: index has to be below CellCount().
    const TableStatisticItem& item = items[std::size_t(index)];
    ShowRound(cell, item);
    SetLabelNumber(cell, "Text_Round_Id", item.roundId);
    RequireChild(cell, "FullImage").Require<AvatarView>().Init(item.player);
    ShowName(RequireChild(cell, "Text_Player_Name").Require<Text>(), *item.player);
}

void TableStatisticPopupMediator::OnInstantiate() {
    BecomePage();
}

void TableStatisticPopupMediator::UpdateListeners(bool toAdd) {
    view->onBackClicked.UpdateListener(toAdd, this, &TableStatisticPopupMediator::OnBack);
    // Asking again after a failure sends this event too, so the failed popup goes and the command
    // makes another.
    dispatcher->UpdateListener(toAdd, StatisticEvent::TABLE_STATISTIC_REQUESTED, this, &TableStatisticPopupMediator::End);
}

// Info() is the user's own, so the command that opens the statistics does not ask for premium.
void TableStatisticPopupMediator::OnBack() { dispatcher->Dispatch(StatisticEvent::STATISTICS, user->Info()); }

} // namespace pino
