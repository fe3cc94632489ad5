#pragma once
#include <deque>
#include <map>
#include <memory>
#include <set>
#include <utility>

#include "protocol/ServerCommandTypes.h"
#include "protocol/Value.h"
#include "runtime/Routine.h"
#include "wiring/EventDispatcher.h"
#include "wiring/Inject.h"

namespace pino {

class IServer;
class World;
struct RoomModel;

// For questions whose answers do not say what was asked: the game server answers those of one kind in their order. Each
// answer goes to whoever asked for it:
//
//     questions->Ask(ServerCommandTypes::REQUEST_USER, {uid}, {this, &LookUpCommand::OnPlayer}, {this, &LookUpCommand::GiveUp});
//
// Either the answer or the silence is told, once. It is silence when there is no connection, when it is lost, and when the
// server has not answered in time: an answer that comes a little later is nobody else's.
class Questions : public Injectable, public Tracked {
public:
    using Answer = Callback<const TypedArray&>;
    using Silence = Callback<>;

    void Ask(ServerCommandTypes command, TypedArray arguments, Answer onAnswer, Silence onSilence);
    void Ask(ServerCommandTypes command, TypedArray arguments, Answer onAnswer) {
        Ask(command, std::move(arguments), std::move(onAnswer), {this, [] {}});
    }
    // Asks how something stands that the player has just changed. In the lobby he waits for the answer: he does not go on
    // from what was before.
    void AwaitNews(ServerCommandTypes command, TypedArray arguments);
    void OnInjected() override;

private:
    struct Question {
        Answer onAnswer;
        Silence onSilence;
        bool isGivenUp = false;
        void GiveUp() {
            if (!std::exchange(isGivenUp, true)) onSilence();
        }
    };
    void Hear(ServerCommandTypes command, const TypedArray& answer);
    static Routine LimitWaiting(Ref<Questions> questions, ServerCommandTypes command, std::weak_ptr<Question> open);
    void GiveUpAll();

    Inject<EventDispatcher> dispatcher{this};
    Inject<RoomModel> rooms{this};
    Inject<IServer> server{this};
    Inject<World> world{this};
    std::set<ServerCommandTypes> heard;
    std::map<ServerCommandTypes, std::deque<std::shared_ptr<Question>>> waiting;
};

} // namespace pino
