#include "lobby/quickplay/QuickPlayCommands.h"

#include "connection/server/IServer.h"
#include "connection/user/KavrinUser.h"
#include "core/assets/Library.h"
#include "core/popups/MessagePopupView.h"
#include "core/settings/Settings.h"
#include "lobby/LobbyButtonEvent.h"
#include "lobby/LobbyContext.h"
#include "lobby/LobbyEvent.h"
#include "lobby/quickplay/QuickJoinPopup.h"
#include "lobby/tables/GamelistModel.h"
#include "protocol/TableRecords.h"

namespace pino {

void LobbyContext::MapQuickPlay() {
    mediationBinder.Bind<QuickJoinPopupView>().To<QuickJoinPopupMediator>();
    commandBinder.Bind(LobbyButtonEvent::QUICKJOIN).To<CheckQuickJoinCommand>();
    commandBinder.Bind(LobbyEvent::QUICK_JOIN_VISIBLE).To<QuickPlaySubscribeCommand>();
}

void CheckQuickJoinCommand::Execute() {
    if (user->Chips() >= leastChips) {
        Library::Instantiate(TemplateId::POPUP_QUICKJOIN, *world);
        return;
    }
    auto& popup = Library::Make<MessagePopupView>(TemplateId::POPUP_MESSAGE, *world);
    popup.SetMode(MessagePopupMode::OKAY);
    popup.SetIcon(IconType::CHIP);
    popup.SetHeadlineTerm("lang/message/misc/not_enough_chips_headline");
    popup.SetMessageTerm("lang/lobby/quickjoin/not_enough_chips");
}

void QuickPlaySubscribeCommand::Execute() {
    if (model->MyEntry()) server->Send(ServerCommandTypes::JOIN_GAME, TypedArray{Int(-1)});
    server->Send(ServerCommandTypes::QUICK_PLAY_C_JOIN,
                 WriteRecord(QuickPlayRequestData{
                     .quickPlayMaxBet = Int(std::min(user->MaxBet(), settings->QuickPlayMaxBet())),
                     .quickPlayPlayers = Short(settings->QuickPlayPlayers()),
                     .quickPlayAllowCustomRules = settings->QuickPlayAllowsCustomRules()}));
}

} // namespace pino
