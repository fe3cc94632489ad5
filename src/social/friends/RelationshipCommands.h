#pragma once
#include "connection/backend/BackendRequestCommand.h"
#include "protocol/Value.h"

namespace pino {

class ChatModel;
class Contacts;
class IServer;
class KavrinUser;
class Questions;
class World;

// For PlayerEvent::ADD_FRIEND, REMOVE_FRIEND, ADD_IGNORE and REMOVE_IGNORE. The user's lists change once the backend has.
class ChangeFriendStatusCommand : public BackendRequestCommand {
public:
    void Execute() override;
    void OnComplete(const Json& answer) override;
    void OnError(int errorCode) override;

private:
    void OnList(const TypedArray& answer);
    void GiveUp();
    bool IsFriendChange() const;
    bool IsAddition() const;
    int& Changes(); // of this player in this list

    Inject<ChatModel> chat{this};
    Inject<Contacts> contacts{this};
    Inject<IServer> server{this};
    Inject<Questions> questions{this};
    Inject<KavrinUser> user{this};
    Inject<World> world{this};
    bool isRepeated = false; // after no answer
    int change = 0;          // which of them this one is
};

} // namespace pino
