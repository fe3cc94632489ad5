#include <benchmark/benchmark.h>

#include "connection/user/KavrinUser.h"
#include "lobby/tables/GamelistView.h"
#include "protocol/GameMessages.h"
#include "runtime/draw/Drawing.h"
#include "runtime/layout/Screen.h"
#include "support/ClientDriver.h"

namespace pino {
namespace {

// The lobby with 500 tables, of which ten a second change: somebody joins or leaves, one opens, one starts.
struct BusyLobby {
    explicit BusyLobby(bool isMobile) : driver({}, {.computerPlayers = 0}) {
        World& world = driver.client.GetWorld();
        world.System<Screen>().SetMobile(isMobile);
        world.System<Screen>().SetSize(isMobile ? Vec2{390, 844} : Vec2{1280, 800});
        driver.Click("POPUP_ASK_FOR_PROFILE/Button_Cancel", 10);
        driver.WaitFor("Button_Quickjoin", 20);
        driver.Run(1);
        if (isMobile) driver.Click("Footer/Button_Gamelist");
        TypedArray tables;
        while (lastId < 500) tables.Add(Table());
        driver.Dispatch(ServerCommandTypes::GAMELIST, tables);
        driver.Run(1);
        area = driver.WaitFor("List").GetInChildren<ScrollArea>();
    }
    TypedArray Table() {
        return {Int(++lastId), Short(3), Short(3), Short(1), Somebody(lastId), Short(0), Short(0), Utf("[]"),
                Int(5), false, Utf("host"), true, Short(0)};
    }
    static TypedArray Somebody(int number) {
        return {Utf("QW5uYQ=="), std::to_string(number), Utf(), Int(3), Int(50), 1.0, Utf("desktop"), Short(0), nullptr,
                Short(2)};
    }
    void Change() {
        const int id = lastId - changes * 37 % 400;
        switch (changes++ % 4) {
        case 0: return driver.Dispatch(ServerCommandTypes::PLAYER_JOINED, TypedArray{Int(id), Somebody(9000 + id)});
        case 1: return driver.Dispatch(ServerCommandTypes::PLAYER_LEFT, TypedArray{Int(id), Utf("Anna")});
        case 2: return driver.Dispatch(ServerCommandTypes::GAME_LIST_ADD, TypedArray{Table()});
        default: return driver.Dispatch(ServerCommandTypes::GAME_LIST_UPDATE, TypedArray{Int(id), Short(-1)});
        }
    }
    void Frame() {
        if (frames++ % 6 == 0) Change();
        driver.client.Step(1 / 60.0);
        benchmark::DoNotOptimize(driver.client.GetWorld().System<Drawing>().Picture().vertices.data());
    }
    ClientDriver driver;
    ScrollArea* area = nullptr;
    int lastId = 0, changes = 0, frames = 0;
};

void LobbyOf500Tables(benchmark::State& state) {
    BusyLobby lobby(state.range(0) != 0);
    const float speed = static_cast<float>(state.range(1));
    float at = 0;
    for (auto _ : state) {
        at += speed;
        if (speed > 0) lobby.area->SetScrolled({0, std::fmod(at, lobby.area->Range().y)});
        lobby.Frame();
    }
}
// Phone or desktop; standing, or scrolled by some units each frame.
BENCHMARK(LobbyOf500Tables)->ArgNames({"phone", "scroll"})->ArgsProduct({{0, 1}, {0, 20}})->Unit(benchmark::kMicrosecond);

} // namespace
} // namespace pino
