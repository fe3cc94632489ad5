/*
 * Adds or removes a friend or an ignored player, first in the backend, then on the game server and
 * in the user's own lists. The event's key tells which of the four changes is meant, and its
 * payload is the uid. If the backend gives no answer, a removal is sent once more, while an
 * addition is looked up in the game server's list before the command gives up.
 */
#include "social/friends/RelationshipCommands.h"

#include "connection/server/IServer.h"
#include "connection/server/Questions.h"
#include "connection/user/Contacts.h"
#include "connection/user/KavrinUser.h"
#include "core/popups/ErrorPopup.h"
#include "people/chat/ChatModel.h"
#include "social/friends/PlayerRequests.h"

namespace pino {

bool ChangeFriendStatusCommand::IsFriendChange() const {
    return TriggeringEvent().Key() == PlayerEvent::ADD_FRIEND || TriggeringEvent().Key() == PlayerEvent::REMOVE_FRIEND;
}

bool ChangeFriendStatusCommand::IsAddition() const {
    return TriggeringEvent().Key() == PlayerEvent::ADD_FRIEND || TriggeringEvent().Key() == PlayerEvent::ADD_IGNORE;
}

int& ChangeFriendStatusCommand::Changes() {
    return (IsFriendChange() ? contacts->friendChanges : contacts->ignoreChanges)[Data<std::string>()];
}

void ChangeFriendStatusCommand::Execute() {
    const auto& uid = Data<std::string>();
    if (uid.empty()) return;
    // A repeat is still the same change and keeps its number.
    if (!isRepeated) change = ++Changes();
    if (IsAddition())
        Send(AddBuddyParameters{uid, IsFriendChange()}, BackendErrors::SHOWN_UNLESS_UNANSWERED);
    else
        Send(RemoveBuddyParameters{uid, IsFriendChange()}, BackendErrors::SHOWN_UNLESS_UNANSWERED);
}

void ChangeFriendStatusCommand::OnComplete(const Json& answer) {
    server->Send(ServerCommandTypes::USER_RELATIONSHIP, {IsFriendChange(), IsAddition(), Data<std::string>()});
    auto& list = IsFriendChange() ? user->friends : user->ignored;
    // Erasing first keeps the uid from standing in the list twice when it is added again.
    std::erase(list, Data<std::string>());
    if (IsAddition()) {
        std::erase(IsFriendChange() ? user->ignored : user->friends, Data<std::string>()); // nobody is both
        list.push_back(Data<std::string>());
    }
    if (IsFriendChange() && !IsAddition()) chat->RemoveChatPartner(Data<std::string>());
    dispatcher->Dispatch(PlayerEvent::PLAYER_STATUS_REQUESTED,
                         std::vector{IsFriendChange() ? PlayerType::FRIENDS : PlayerType::IGNORE});
    BackendRequestCommand::OnComplete(answer);
}

// It may have happened all the same. Who is removed twice is gone as after once; an addition shows in the game server's list.
void ChangeFriendStatusCommand::OnError(int errorCode) {
    // If a removal took number 3 and the player was added again as 4, the removal is not repeated,
    // since that would undo the newer wish.
    const bool isOutdated = change != Changes(); // he has thought better of it meanwhile
    if (errorCode != -1 || isOutdated) return BackendRequestCommand::OnError(errorCode);
    // The first time, exchange yields false and the removal is sent again; the second time it
    // yields true and the command gives up.
    if (!IsAddition()) return std::exchange(isRepeated, true) ? GiveUp() : Execute();
    const auto list = IsFriendChange() ? PlayerType::FRIENDS : PlayerType::IGNORE;
    questions->Ask(ServerCommandTypes::REQUEST_USERS, {Int(list)}, {this, &ChangeFriendStatusCommand::OnList},
                   {this, &ChangeFriendStatusCommand::GiveUp});
}

void ChangeFriendStatusCommand::OnList(const TypedArray& answer) {
    const auto players = RequestedPlayer::ReadAll(answer);
    const bool isDone = std::ranges::find(players, Data<std::string>(), &RequestedPlayer::Uid) != players.end();
    // An addition found in the list is completed as if the backend had confirmed it, so the user's
    // lists are updated as well.
    isDone ? OnComplete({}) : GiveUp();
}

void ChangeFriendStatusCommand::GiveUp() {
    ShowError(*world, "lang/generic/no_answer");
    BackendRequestCommand::OnError(-1);
}

} // namespace pino
