/*
 * Times the game protocol and the socket server. Write encodes a notice and Read decodes the bytes
 * of one, both with a small message and with a very large one; ReadJson gives a figure to compare
 * with. ServeClients connects many clients to a SocketServer in this process, and its waiting loop
 * is also what keeps the server running.
 */
#include <benchmark/benchmark.h>
#include <nlohmann/json.hpp>
#include <sys/resource.h>

#include "net/EchoService.h"
#include "net/SocketServer.h"
#include "net/WebSocketTransport.h"

namespace pino {
namespace {

GameNotice PlayedCard() {
    return ExtensionResponse{"23", {{"", TypedArray{Short(2), Short(11), Short(0)}}, {"c", 17}}};
}

// The list of live tables, the largest message there is.
GameNotice TableList(int tables) {
    TypedArray list;
    for (int i = 0; i < tables; ++i) {
        TypedArray players;
        for (int k = 0; k < 3; ++k) {
            players.Add(TypedArray{"UGxheWVy", "1234567", "https://example.org/avatar.png", 25, 1500, 0.98,
                                   "2", Short(1), nullptr, Short(12)});
        }
        list.Add(TypedArray{i, Short(12), Short(3), players, 0, 0.0, TypedArray{1, 6}, 500, false, "1234567",
                            true, Short(0)});
    }
    return ExtensionResponse{"1", {{"", list}, {"c", 1}}};
}

// The notice is complete before the loop starts, so building it is not part of the time.
void Write(benchmark::State& state, const GameNotice& notice) {
    for (auto _ : state) benchmark::DoNotOptimize(Encode(notice));
}

void Read(benchmark::State& state, const GameNotice& notice) {
    const std::string bytes = Encode(notice);
    for (auto _ : state) benchmark::DoNotOptimize(DecodeNotice(bytes));
    state.SetBytesProcessed(std::int64_t(state.iterations() * bytes.size()));
}

// The yardstick: a played card as JSON text.
void ReadJson(benchmark::State& state) {
    const std::string text = R"({"cmd":"23","params":{"":[2,11,0],"c":17}})";
    for (auto _ : state) benchmark::DoNotOptimize(nlohmann::json::parse(text));
}

// One request and its response for each of many clients; the CPU time is the server's alone.
void ServeClients(benchmark::State& state) {
    // Both ends of each connection belong to this process, so 1000 clients need more than 2000
    // open files. The soft limit is therefore raised to the hard one.
    rlimit files{};
    getrlimit(RLIMIT_NOFILE, &files);
    files.rlim_cur = files.rlim_max;
    setrlimit(RLIMIT_NOFILE, &files);

    EchoService service;
    SocketServer server;
    const int port = server.ListenGame("127.0.0.1", 0, service);
    WebSocketTransport transport;
    std::vector<std::unique_ptr<IGameConnection>> clients(state.range());
    // Takes one event from each client and runs the server as long as that client has none.
    const auto hearAll = [&] {
        for (const auto& client : clients) {
            while (!client->NextEvent()) server.Run(0);
        }
    };
    for (auto& client : clients) client = transport.Connect("127.0.0.1", port);
    // Takes the event of each new connection. Left in place, it would pass for the first response,
    // and each round would end one answer too early.
    hearAll();
    const std::string request =
        Encode(GameRequest(ExtensionRequest{"23", {{"", TypedArray{Short(2), Short(11)}}}}));
    for (auto _ : state) {
        for (const auto& client : clients) client->Send(request);
        hearAll();
    }
    // Counts one item per client and pass, so the rate is in requests per second.
    state.SetItemsProcessed(state.iterations() * state.range());
}

BENCHMARK(ServeClients)->Arg(1000)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(Write, PlayedCard, PlayedCard());
BENCHMARK_CAPTURE(Read, PlayedCard, PlayedCard());
BENCHMARK(ReadJson);
BENCHMARK_CAPTURE(Write, TableList1000, TableList(1000));
BENCHMARK_CAPTURE(Read, TableList1000, TableList(1000));

} // namespace
} // namespace pino
