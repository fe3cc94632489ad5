/*
 * Carries a complaint about another player from the choice of a reason to the server's reply. The
 * popup is given the uid of the player in question, and a press on a reason sends both through its
 * mediator as PLAYER_REPORTED. ReportPlayerCommand puts such a report to the server and shares one
 * AnswerProgress with the loading event, which either ending marks as done. An answer is announced
 * as PLAYER_REPORT_COMPLETE; giving up shows an error instead.
 */
#include "social/reports/PlayerReports.h"

#include "connection/server/Questions.h"
#include "core/assets/Library.h"
#include "core/popups/ErrorPopup.h"
#include "core/popups/MessagePopupView.h"
#include "core/views/PopupContainer.h"
#include "events/AppEvent.h"
#include "events/TableEvents.h"
#include "integrations/analytics/IAnalyticsService.h"
#include "ui/Labels.h"

namespace pino {

void ReportPlayerPopupView::OnInstantiate() {
    BasePopupView::OnInstantiate();
    SetPopupParent(Object(), PopupContainer::APP);
    const auto buttons = RequireChild(Object(), "Container_Buttons").Children();
    // Reason 1 takes child 1, as child 0 is no button. PROFILE has to stay the highest number, or
    // later reasons get no listener.
    for (int reason = 1; reason <= int(ReportPlayerType::PROFILE); ++reason)
        buttons.at(std::size_t(reason))->Require<Button>().onClick.AddListener(this, [=, this] {
            // The uid is read at the press, since the command sets it only once Make has returned.
            onReasonSelected.Dispatch({uid, ReportPlayerType(reason)});
            Object().Destroy();
        });
}

// A question of the table may have covered it, and the player looks at somebody else now.
void ReportPlayerPopupMediator::UpdateListeners(bool toAdd) {
    dispatcher->UpdateListener(toAdd, PlayerEvent::PLAYER_CLICKED, this, &ReportPlayerPopupMediator::Leave);
    view->onReasonSelected.UpdateListener(toAdd, this, &ReportPlayerPopupMediator::Report);
}

void ReportPlayerPopupCommand::Execute() {
    Library::Make<ReportPlayerPopupView>(TemplateId::POPUP_REPORT_PLAYER, *world).uid = Data<std::string>();
}

void ReportPlayerCommand::Execute() {
    const auto& [uid, reason] = Data<ReportPlayerData>();
    questions->Ask(ServerCommandTypes::REPORT_USER, {uid, Short(reason)}, {this, &ReportPlayerCommand::OnAnswer},
                   {this, &ReportPlayerCommand::GiveUp});
    dispatcher->Dispatch<std::shared_ptr<IProgress>>(AppEvent::LOAD_GENERIC, answer);
    analytics->Track(AnalyticsEventType::UI_INGAME_REPORT, {{TrackingGenericParameter::ITEM_NAME, std::to_string(int(reason))}});
}

void ReportPlayerCommand::OnAnswer() {
    answer->isDone = true;
    dispatcher->Dispatch(PlayerEvent::PLAYER_REPORT_COMPLETE);
}

void ReportPlayerCommand::GiveUp() {
    answer->isDone = true;
    ShowError(*world, "lang/generic/no_answer");
}

void PlayerReportedPopupCommand::Execute() {
    ShowMessagePopup(*world, MessagePopupMode::OKAY, IconType::POSITIVE,
                     "lang/lobby/report_user/headline", "lang/lobby/report_user/success")
        .endsAt = {GameEvent::CLOSE}; // he may have done so at a table, to which he comes back
}

} // namespace pino
