#pragma once
#include <deque>
#include <map>
#include <set>

#include "protocol/ServerCommandTypes.h"
#include "protocol/Value.h"
#include "wiring/EventDispatcher.h"
#include "wiring/Inject.h"

namespace pino {

class IServer;

// For questions whose answers do not say what was asked: the game server answers those of one kind in their order. Each
// answer goes to whoever asked for it:
//
//     questions->Ask(ServerCommandTypes::REQUEST_USER, {uid}, {this, &LookUpCommand::OnPlayer});
//
// What is still open when the connection is lost is never answered: retain a command that waits with Until::CONNECTION. Nor is
// what the server has not answered in time: the next answer belongs to the next question.
class Questions : public Injectable, public Tracked {
public:
    using Answer = Callback<const TypedArray&>;

    // False: there is no connection, nobody was asked.
    bool Ask(ServerCommandTypes command, TypedArray arguments, Answer onAnswer);
    void OnInjected() override;
    void Forget() { waiting.clear(); } // nobody will answer any more

private:
    void Hear(ServerCommandTypes command, const TypedArray& answer);

    struct Question {
        Answer onAnswer;
        double end; // real time
    };
    Inject<Clock> clock{this};
    Inject<EventDispatcher> dispatcher{this};
    Inject<IServer> server{this};
    std::set<ServerCommandTypes> heard;
    std::map<ServerCommandTypes, std::deque<Question>> waiting;
};

} // namespace pino
