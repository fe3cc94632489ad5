/*
 * Handles "Play now" and the search for a seat. The first command opens the popup if the player
 * has enough chips, or else tells him that he has too few and, where there is a shop, offers the
 * way to it. The second sends the server a request made from the player's settings and his own
 * limit.
 */
#include "lobby/quickplay/QuickPlayCommands.h"

#include "connection/server/IServer.h"
#include "connection/user/KavrinUser.h"
#include "core/assets/Library.h"
#include "core/popups/IPopup.h"
#include "core/popups/MessagePopupView.h"
#include "core/popups/PopupModel.h"
#include "events/ProductCategory.h"
#include "events/ShopEvent.h"
#include "lobby/screens/LobbyPages.h"
#include "lobby/tables/GamelistModel.h"
#include "lobby/tables/JoinCommands.h"
#include "profile/Settings.h"
#include "protocol/TableRecords.h"

namespace pino {

void CheckQuickJoinCommand::Execute() {
    if (world->Find("POPUP_QUICKJOIN")) return; // a link or a message has called him where he is
    popups->Close([](const IPopup& open) { return open.priority == PopupPriority::READING; }); // it would hide what comes now
    // The limit itself is enough: 3 chips open the popup, 2 lead to the message.
    if (user->Chips() >= leastChips) {
        Library::Instantiate(TemplateId::POPUP_QUICKJOIN, *world);
        return;
    }
    // Without a shop page a button to buy would lead nowhere, so he only gets the message.
    if (!HasPage(*world, AppScreen::SHOP))
        return TellPlayer(*world, IconType::POSITIVE, "lang/message/misc/not_enough_chips_headline",
                          "lang/errors/server/NOT_ENOUGH_CHIPS");
    auto& popup = ShowMessagePopup(*world, MessagePopupMode::OKAY_X, IconType::POSITIVE,
                                   "lang/message/misc/not_enough_chips_headline", "lang/errors/server/NOT_ENOUGH_CHIPS");
    popup.isClosable = false;
    popup.destroyOnGameEntered = true;
    popup.SetButtonTerm("lang/lobby/quickjoin/buy");
    popup.onConfirm.AddListener(
        this, [this] { dispatcher->Dispatch(ShopEvent::JUMP_TO_CATEGORY, ProductCategory::CHIP); });
}

void QuickPlaySubscribeCommand::Execute() {
    model->EndJoining();
    if (model->MyEntry()) server->Send(ServerCommandTypes::JOIN_GAME, TypedArray{Int(-1)});
    // The lower of the two limits counts: a MaxBet of 50 and a setting of 200 ask for 50.
    // QuickJoinPopupMediator works out the sum in the same way for its popup, so a change here
    // belongs there too.
    server->Send(ServerCommandTypes::QUICK_PLAY_C_JOIN,
                 WriteRecord(QuickPlayRequestData{
                     .quickPlayMaxBet = Int(std::min(user->MaxBet(), settings->QuickPlayMaxBet())),
                     .quickPlayPlayers = Short(settings->QuickPlayPlayers()),
                     .quickPlayAllowCustomRules = settings->QuickPlayAllowsCustomRules()}));
}

} // namespace pino
