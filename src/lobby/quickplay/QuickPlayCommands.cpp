#include "lobby/quickplay/QuickPlayCommands.h"

#include "connection/server/IServer.h"
#include "connection/user/KavrinUser.h"
#include "core/assets/Library.h"
#include "events/LobbyButtonEvent.h"
#include "events/LobbyEvent.h"
#include "lobby/tables/GamelistModel.h"
#include "lobby/tables/JoinCommands.h"
#include "profile/Settings.h"
#include "protocol/TableRecords.h"

namespace pino {

void CheckQuickJoinCommand::Execute() {
    if (user->Chips() >= leastChips) {
        Library::Instantiate(TemplateId::POPUP_QUICKJOIN, *world);
        return;
    }
    TellPlayer(*world, IconType::CHIP, "lang/message/misc/not_enough_chips_headline",
               "lang/lobby/quickjoin/not_enough_chips");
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
