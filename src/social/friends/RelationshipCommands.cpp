#include "social/friends/RelationshipCommands.h"

#include "connection/server/IServer.h"
#include "connection/user/KavrinUser.h"
#include "core/popups/MessagePopupView.h"
#include "people/chat/ChatModel.h"
#include "social/friends/PlayerRequests.h"

namespace pino {

bool ChangeFriendStatusCommand::IsFriendChange() const {
    return TriggeringEvent().Key() == PlayerEvent::ADD_FRIEND || TriggeringEvent().Key() == PlayerEvent::REMOVE_FRIEND;
}

bool ChangeFriendStatusCommand::IsAddition() const {
    return TriggeringEvent().Key() == PlayerEvent::ADD_FRIEND || TriggeringEvent().Key() == PlayerEvent::ADD_IGNORE;
}

void ChangeFriendStatusCommand::Execute() {
    const auto& uid = Data<std::string>();
    if (uid.empty()) return;
    server->Send(ServerCommandTypes::USER_RELATIONSHIP, {IsFriendChange(), IsAddition(), uid});
    if (IsAddition())
        Send(AddBuddyParameters{uid, IsFriendChange()});
    else
        Send(RemoveBuddyParameters{uid, IsFriendChange()});
}

void ChangeFriendStatusCommand::OnComplete(const Json& answer) {
    auto& list = IsFriendChange() ? user->friends : user->ignored;
    std::erase(list, Data<std::string>());
    if (IsAddition()) list.push_back(Data<std::string>());
    if (IsFriendChange() && !IsAddition()) chat->RemoveChatPartner(Data<std::string>());
    dispatcher->Dispatch(PlayerEvent::PLAYER_STATUS_REQUESTED,
                         std::vector{IsFriendChange() ? PlayerType::FRIENDS : PlayerType::IGNORE});
    BackendRequestCommand::OnComplete(answer);
}

void ReceiveUserRelationshipCommand::Execute() {
    const auto& data = Data<TypedArray>();
    const bool isOffered = data.Get<bool>(0);
    const Int tableId = isOffered ? data.Get<Int>(1) : 0;
    auto& popup = ShowMessagePopup(*world, isOffered ? MessagePopupMode::YES_NO : MessagePopupMode::OKAY, IconType::POSITIVE,
                                   "lang/generic/attention", isOffered ? "lang/message/misc/join_ignored" : "lang/message/misc/premium_ignores");
    if (isOffered)
        popup.onConfirm.AddOnce(this, [=, this] { server->Send(ServerCommandTypes::JOIN_GAME, {tableId, true}); });
}

} // namespace pino
