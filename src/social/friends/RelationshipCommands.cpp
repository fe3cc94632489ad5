#include "social/friends/RelationshipCommands.h"

#include "connection/server/IServer.h"
#include "connection/user/KavrinUser.h"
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

} // namespace pino
