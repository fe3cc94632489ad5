/*
 * Runs the popup with a player's rounds. The view holds one page of data and shares it among its
 * tabs; the mediator turns the arrows into requests. A click goes through onPageButtonClicked to
 * the mediator and out as STATISTIC_REQUESTED, and the answer returns as STATISTIC_RECEIVED into
 * SetData. The first page takes another way: it is handed to Init.
 */
#include "statistics/StatisticPopup.h"

#include "core/views/PopupContainer.h"
#include "events/StatisticEvent.h"
#include "ui/Labels.h"

namespace pino {

void GenericStatisticPopupView::OnInstantiate() {
    TabPopupView::OnInstantiate();
    SetPagePopupParent(Object(), PopupContainer::APP);
    leftButton = &RequireChild(Object(), "Button_Left").Require<Button>();
    rightButton = &RequireChild(Object(), "Button_Right").Require<Button>();
    // Reads the page at the click, so it counts from the one now shown. There is no data before
    // Init, which therefore has to come before any click.
    leftButton->onClick.AddListener(this, [this] { onPageButtonClicked.Dispatch(statisticData->currentPage - 1); });
    rightButton->onClick.AddListener(this, [this] { onPageButtonClicked.Dispatch(statisticData->currentPage + 1); });
}

void GenericStatisticPopupView::Init(std::shared_ptr<PlayerInfo> newPlayer, StatisticDataPtr firstPage) {
    player = std::move(newPlayer);
    // Comes before the tabs are made, because OnPageMade passes statisticData on to each of them.
    SetData(firstPage);
    TabPopupView::Init({TemplateId::STATISTIC_GENERAL, TemplateId::STATISTIC_GAMES, TemplateId::STATISTIC_COLORS,
                        TemplateId::STATISTIC_CARDS});
}

void GenericStatisticPopupView::OnPageMade(int, SceneObject& page) {
    pages.push_back(&page.Require<BaseStatisticView>());
    // The player comes first, so a tab knows whose rounds it gets.
    pages.back()->Init(player);
    pages.back()->SetData(statisticData);
}

void GenericStatisticPopupView::SetData(const StatisticDataPtr& data) {
    statisticData = data;
    // Counted from 0, shown from 1. Of 3 pages, the first has currentPage 0, the label 1 and only
    // the right arrow; at currentPage 2 the right one goes, as 2 is not below 2. With totalPages 0
    // both are hidden.
    SetLabelNumber(Object(), "Text_Page", data->currentPage + 1);
    leftButton->Object().SetActive(data->currentPage > 0);
    rightButton->Object().SetActive(data->currentPage < data->totalPages - 1);
    for (BaseStatisticView* page : pages) page->SetData(data);
}

void GenericStatisticPopupMediator::OnInstantiate() {
    BecomePage();
}

void GenericStatisticPopupMediator::UpdateListeners(bool toAdd) {
    view->onPageButtonClicked.UpdateListener(toAdd, this, &GenericStatisticPopupMediator::OnPage);
    dispatcher->UpdateListener(toAdd, StatisticEvent::STATISTIC_RECEIVED, this, &GenericStatisticPopupMediator::OnData);
    // Another player's take its place when they are there: until then one looks at these.
    dispatcher->UpdateListener(toAdd, StatisticEvent::STATISTIC_NO_DATA, this, &GenericStatisticPopupMediator::End);
}

void GenericStatisticPopupMediator::OnPage(int page) {
    // Set before the dispatch, so that an answer finds it in place. The event gets a copy, which a
    // later click does not change.
    awaited = {view->Player().uid, page};
    dispatcher->Dispatch(StatisticEvent::STATISTIC_REQUESTED, StatisticRequest(awaited));
}

// He may have closed the sign that it is under way, and have turned to another page or player.
void GenericStatisticPopupMediator::OnData(const StatisticDataPtr& data) {
    // Both player and page must match: whoever presses right and then left on page 1 awaits page
    // 0, and the answer for page 2 is dropped.
    if (data->request == awaited) view->SetData(data);
}

} // namespace pino
