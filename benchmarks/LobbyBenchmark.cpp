/*
 * Times the client's frames in a crowded lobby. BusyLobby starts a client, gets past the profile
 * popup and fills the table list by dispatching a server message; on a desktop it also scrolls
 * through the whole list once. After that, Change dispatches further server messages, and Frame
 * steps the clock and the world directly instead of going through driver.Run. The benchmarks
 * scroll, mix in news, rewrite a text, or build parts of the lobby anew from templates.
 */
#include <benchmark/benchmark.h>

#include "connection/user/KavrinUser.h"
#include "core/assets/Library.h"
#include "lobby/tables/GamelistView.h"
#include "protocol/GameMessages.h"
#include "runtime/draw/Drawing.h"
#include "runtime/layout/Screen.h"
#include "runtime/templates/Templates.h"
#include "runtime/text/Text.h"
#include "support/ClientDriver.h"

namespace pino {
namespace {

// The lobby with 500 tables, whose players' pictures have all arrived: only the client's own frames are measured. Phones
// show their menu, for the tables are a popup there.
struct BusyLobby {
    explicit BusyLobby(bool isPhone) : driver({}, {.computerPlayers = 0}), world(driver.client.GetWorld()) {
        world.System<Screen>().SetMobile(isPhone);
        world.System<Screen>().SetSize(isPhone ? Vec2{390, 844} : Vec2{1280, 800});
        driver.Click("POPUP_ASK_FOR_PROFILE/Button_Cancel", 10);
        driver.WaitFor("Button_Quickjoin", 20);
        driver.Run(1);
        TypedArray tables;
        while (lastId < 500) tables.Add(Table());
        driver.Dispatch(ServerCommandTypes::GAMELIST, tables);
        driver.Run(1);
        // The area stays null on a phone, so only benchmarks with the desktop lobby may scroll.
        if (isPhone) return;
        area = driver.WaitFor("List").GetInChildren<ScrollArea>();
        // Brings the rows into view bit by bit and gives each stop a tenth of a second, so that
        // what they load on being shown does not fall into the measured frames.
        for (float at = 0; at < area->Range().y; at += 200) {
            area->SetScrolled({0, at});
            driver.Run(0.1);
        }
        area->SetScrolled({});
        driver.Run(2);
    }
    // Raises lastId itself, which is what ends the filling loop in the constructor; the ids run
    // from 1 to 500 there, and later tables continue the count.
    TypedArray Table() {
        return {Int(++lastId), Short(3), Short(3), Short(1), Somebody(lastId), Short(0), Short(0), Utf("[]"),
                Int(5), false, Utf("host"), true, Short(0)};
    }
    // The remainder leaves 50 different ids, so that the 500 tables share their players: number
    // 9123 becomes "23".
    static TypedArray Somebody(int number) {
        return {Utf("QW5uYQ=="), std::to_string(number % 50), Utf(), Int(3), Int(50), 1.0, Utf("desktop"), Short(0),
                nullptr, Short(2)};
    }
    // Somebody joins or leaves, a table opens or starts.
    void Change() {
        // Picks one of the latest 400 ids, in leaps of 37. At the second change that is 500 - 37 =
        // 463. It is worked out before the switch raises the count, so the same number chooses
        // both the table and the kind of news.
        const int id = lastId - changes * 37 % 400;
        switch (changes++ % 4) {
        case 0: return driver.Dispatch(ServerCommandTypes::PLAYER_JOINED, TypedArray{Int(id), Somebody(9000 + id)});
        case 1: return driver.Dispatch(ServerCommandTypes::PLAYER_LEFT, TypedArray{Int(id), Utf("Anna")});
        case 2: return driver.Dispatch(ServerCommandTypes::GAME_LIST_ADD, TypedArray{Value(Table())});
        default: return driver.Dispatch(ServerCommandTypes::GAME_LIST_UPDATE, TypedArray{Int(id), Short(-1)});
        }
    }
    void Frame() {
        driver.client.GetClock().Step(1 / 60.0);
        world.RunFrame();
        benchmark::DoNotOptimize(world.System<Drawing>().Picture().vertices.data());
    }
    ClientDriver driver;
    // Refers into the driver's client, so driver must be declared before it.
    World& world;
    ScrollArea* area = nullptr;
    int lastId = 0, changes = 0;
};

void LobbyScrolled(benchmark::State& state) {
    BusyLobby lobby(false);
    float at = 0;
    for (auto _ : state) {
        at += 20;
        // Starts again at the top after the end: with a range of 4000, the 201st frame asks for
        // 4020 and lands at 20. The range must not be 0, or the remainder is not a number.
        lobby.area->SetScrolled({0, std::fmod(at, lobby.area->Range().y)});
        lobby.Frame();
    }
}
BENCHMARK(LobbyScrolled)->Unit(benchmark::kMicrosecond);

// Ten news a second.
void LobbyWithNews(benchmark::State& state) {
    BusyLobby lobby(state.range(0) != 0);
    int frames = 0;
    for (auto _ : state) {
        if (frames++ % 6 == 0) lobby.Change();
        lobby.Frame();
    }
}
BENCHMARK(LobbyWithNews)->ArgName("phone")->Arg(0)->Arg(1)->Unit(benchmark::kMicrosecond);

// One text of a form over the lobby changes with each frame, as while somebody writes.
void FormTextChanged(benchmark::State& state) {
    BusyLobby lobby(state.range(0) != 0);
    SceneObject* form = lobby.world.System<Templates>().Instantiate("test/proof_form", lobby.world.Find("Canvas_Main"));
    auto& text = *form->GetInChildren<Text>();
    // A hundred frames, about 1.7 seconds of the game, let the new form come to rest before the
    // timing.
    for (int i = 0; i < 100; ++i) lobby.Frame();
    for (int number = 0; auto _ : state) {
        // Counts 1 to 59 and then 0, so that no two frames in a row have the same text.
        text.SetText(std::to_string(++number % 60));
        lobby.Frame();
    }
}
BENCHMARK(FormTextChanged)->ArgName("phone")->Arg(0)->Arg(1)->Unit(benchmark::kMicrosecond);

// From their templates to the first picture: what surrounds the lobby's pages, and the one with the tables.
void LobbyMade(benchmark::State& state) {
    BusyLobby lobby(false);
    // Climbs from a button known to be in the lobby to its root, so that both canvases are looked
    // up in this scene and not under another root.
    const SceneObject* scene = lobby.world.Find("Button_Quickjoin");
    while (scene->Parent()) scene = scene->Parent();
    SceneObject &frames = *scene->FindDeepChild("Canvas_Frame"), &pages = *scene->FindDeepChild("Canvas_Main");
    for (auto _ : state) {
        SceneObject* frame = Library::Instantiate(TemplateId::LOBBY_DESKTOP_FRAME, frames);
        SceneObject* page = Library::Instantiate(TemplateId::DESKTOP_GAMELIST_SCREEN, pages);
        lobby.Frame();
        // Neither the destruction nor the frame that follows it is timed; that frame takes up the
        // work the removal causes, which would otherwise count towards the next pass.
        state.PauseTiming();
        frame->DestroyNow();
        page->DestroyNow();
        lobby.Frame();
        state.ResumeTiming();
    }
}
BENCHMARK(LobbyMade)->Unit(benchmark::kMicrosecond);

} // namespace
} // namespace pino
