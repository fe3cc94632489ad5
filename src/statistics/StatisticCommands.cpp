/*
 * Asks the backend for statistics and turns the answers into data and popups, or offers premium to
 * those who need it first. A player's pages share one path: Request sends, OnComplete reads, and
 * the virtual OnStatsDataCreated either dispatches the page to the open popup or builds a new
 * popup with it. A table's popup is made before its answer is there, then filled or told of the
 * failure.
 */
#include "statistics/StatisticCommands.h"

#include <nlohmann/json.hpp>

#include "base/Log.h"
#include "connection/user/KavrinUser.h"
#include "core/assets/Library.h"
#include "core/config/AppConfig.h"
#include "core/popups/MessagePopupView.h"
#include "core/screens/ScreenModel.h"
#include "events/AppEvent.h"
#include "events/PremiumTour.h"
#include "events/StatisticEvent.h"
#include "events/TableEvents.h"
#include "statistics/StatisticPopup.h"
#include "statistics/TableStatisticPopup.h"
#include "ui/lists/Waiting.h"

namespace pino {

namespace {

// One that cannot be read is left out.
template <class Item>
std::vector<Item> ReadItems(const Json& answer) {
    std::vector<Item> items;
    for (const Json& each : Member(answer, "content"))
        Guarded("a played round", [&] { items.push_back(Item::FromJson(each)); });
    return items;
}

} // namespace

void StatisticCommand::OfferPremium() {
    dispatcher->Dispatch(AppEvent::PREMIUM_TOUR, PremiumTourData{PremiumTriggerType::STATISTICS, PremiumTourType::STATISTICS});
}

void RequestStatisticCommand::Execute() {
    const auto& wanted = Data<StatisticRequest>();
    // Pages count from 0, so the first is to be had without premium, while page 1 leads to the
    // offer.
    if (user->HasPremium() || wanted.page < 1) Request(wanted);
    else OfferPremium();
}

void RequestStatisticCommand::Request(StatisticRequest wanted) {
    // Kept because the answer is passed on together with its question, by which the popup knows
    // whether it still wants it.
    request = std::move(wanted);
    Send(StatisticParameters{.page = request.page, .uid = request.uid});
}

void RequestStatisticCommand::OnComplete(const Json& answer) {
    // A missing list is a failure; an empty one is a valid answer and goes on to
    // OnStatsDataCreated.
    if (!answer.contains("content")) return RejectAnswer();
    OnStatsDataCreated(std::make_shared<StatisticData>(
        StatisticData{request, ReadInt(answer, "currentPage"), ReadInt(answer, "totalPages"), ReadItems<StatisticItem>(answer)}));
    Release();
}

void RequestStatisticCommand::OnStatsDataCreated(StatisticDataPtr data) {
    dispatcher->Dispatch(StatisticEvent::STATISTIC_RECEIVED, std::move(data));
}

void CreateStatisticPopupCommand::Execute() {
    const auto& player = Data<std::shared_ptr<PlayerInfo>>();
    // One's own statistics open without premium, those of others do not.
    if (!user->HasPremium() && player->uid != user->Uid()) return OfferPremium();
    // Noted before the request goes out, to be compared when the answer arrives.
    askedFrom = screens->Screen();
    Request({.uid = player->uid});
}

void CreateStatisticPopupCommand::OnStatsDataCreated(StatisticDataPtr data) {
    if (screens->Screen() != askedFrom) return; // his table has begun meanwhile
    // The message comes from the command bound to this event; statistics still open close
    // themselves on it too.
    if (data->items.empty()) return dispatcher->Dispatch(StatisticEvent::STATISTIC_NO_DATA);
    const TemplateId id = config->ForFlow(TemplateId::POPUP_STATISTICS, TemplateId::POPUP_STATISTICS_DESKTOP);
    // Searched before the new popup is made, which would answer to the same name.
    if (SceneObject* other = world->Find(InfoOf(id).name)) other->Destroy(); // of whom he has pressed just before
    Library::Make<GenericStatisticPopupView>(id, *world).Init(Data<std::shared_ptr<PlayerInfo>>(), std::move(data));
}

void CreateTableStatisticPopupCommand::Execute() {
    if (!user->HasPremium()) return OfferPremium();
    const int table = Data<int>();
    const TemplateId id = config->ForFlow(TemplateId::POPUP_TABLE_STATISTIC, TemplateId::POPUP_TABLE_STATISTIC_DESKTOP);
    auto& made = Library::Make<TableStatisticPopupView>(id, *world);
    // The popup can be closed while the request is under way, so both OnComplete and OnError test
    // this before they use it.
    popup = &made;
    made.Init(table);
    Send(TableStatisticParameters{.tableId = table});
}

void CreateTableStatisticPopupCommand::OnComplete(const Json& answer) {
    if (!answer.contains("content")) return RejectAnswer();
    if (popup) popup->SetData(ReadItems<TableStatisticItem>(answer));
    Release();
}

void CreateTableStatisticPopupCommand::OnError(int errorCode) {
    // The lambda works on this command long after OnError has returned; self keeps it alive until
    // then. AskAgain dispatches the event that started it, with the same table.
    if (popup) ShowFailure(popup->Object(), [self = shared_from_this(), this] { AskAgain(); });
    StatisticCommand::OnError(errorCode);
}

void NoStatisticsDataPopupCommand::Execute() {
    ShowMessagePopup(*world, MessagePopupMode::OKAY, IconType::NEGATIVE,
                     "lang/generic/attention", "lang/lobby/statistic/no_data")
        .endsAt = {GameEvent::CLOSE}; // he may have asked at a table, to which he comes back
}

} // namespace pino
