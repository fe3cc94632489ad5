/*
 * Measures what a frame costs while a long list of friends or chat messages scrolls, and while
 * messages come into an open chat. Each benchmark sets up a Listener, gives it people or messages,
 * opens the screen and only then enters the timed loop. A timed pass makes one change and draws
 * one frame of a sixtieth of a second. The arguments pair a short list with a long one, so that
 * their times can be compared.
 */
#include <benchmark/benchmark.h>

#include "events/ChatEvent.h"
#include "events/ScreenEvent.h"
#include "people/chat/ChatModel.h"
#include "runtime/draw/Drawing.h"
#include "runtime/layout/RecyclingList.h"
#include "social/Talker.h"

// Long lists of people and messages cost as much as short ones.

namespace pino {
namespace {

struct Listener : Talker {
    explicit Listener(int computers) : Talker({.computerPlayers = computers}) {}
    void Frame() {
        client.GetClock().Step(1 / 60.0);
        client.GetWorld().RunFrame();
        benchmark::DoNotOptimize(client.GetWorld().System<Drawing>().Picture().vertices.data());
    }
    // The benchmark's first argument is taken for the number of rows, so it must match the length
    // of the list. Steps of seven rows bring new rows into view: with 50 rows the targets are 7,
    // 14 and so on up to 49, then 6.
    void Scroll(benchmark::State& state, RecyclingList& list) {
        const int rows = int(state.range(0));
        int row = 0;
        for (auto _ : state) {
            list.JumpTo(++row * 7 % rows);
            Frame();
        }
    }
    SceneObject& OpenChat(int messages) {
        const practice::Player& computer = *People().Computers().front();
        auto& chat = Shared<ChatModel>();
        // The messages are in the model before the window opens, so the list is built at its full
        // length and not row by row.
        for (int i = 0; i < messages; ++i) chat.ReceiveChat({.id = computer.uid, .senderName = "Anna", .message = "Line " + std::to_string(i)});
        Dispatch(ChatEvent::CHAT, Info(computer));
        SceneObject& popup = WaitFor("POPUP_CHAT");
        Run(1);
        return popup;
    }
};

void FriendsScrolled(benchmark::State& state) {
    Listener listener(int(state.range(0)));
    for (const practice::Player* player : listener.People().Computers()) {
        // The friendship is entered twice, once in the practice service and once in the client's
        // own user, so that both sides agree.
        listener.Service().House().relations.Set(listener.Me().uid, player->uid, practice::Relations::FRIEND);
        listener.Shared<KavrinUser>().friends.push_back(player->uid);
    }
    listener.Dispatch(ScreenEvent::SCREEN_REQUEST, AppScreen::FRIEND);
    listener.Run(1);
    listener.Click("Button_Friend");
    listener.Run(2);
    listener.Scroll(state, *listener.WaitFor("Container_Online").GetInChildren<RecyclingList>());
}
BENCHMARK(FriendsScrolled)->Arg(50)->Arg(1000)->Unit(benchmark::kMicrosecond);

void MessagesScrolled(benchmark::State& state) {
    Listener listener(10);
    listener.Scroll(state, *listener.OpenChat(int(state.range(0))).GetInChildren<RecyclingList>());
}
BENCHMARK(MessagesScrolled)->Arg(100)->Arg(10000)->Unit(benchmark::kMicrosecond);

// Into the open window.
void MessageReceived(benchmark::State& state) {
    Listener listener(10);
    listener.OpenChat(int(state.range(0)));
    const std::string uid = listener.People().Computers().front()->uid;
    for (auto _ : state) {
        listener.Dispatch(ServerCommandTypes::PRIVATE_MESSAGE, TypedArray{uid, "Anna", "Hi"});
        listener.Frame();
    }
}
// Each pass sends one more message to the same chat. A fixed number of passes bounds this: 200
// messages on top of the first 100 or 10,000.
BENCHMARK(MessageReceived)->Arg(100)->Arg(10000)->Iterations(200)->Unit(benchmark::kMicrosecond);

} // namespace
} // namespace pino
