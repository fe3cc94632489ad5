#include <chrono>
#include <csignal>
#include <cstdio>
#include <string_view>

#include "base/Encoding.h"
#include "base/Log.h"
#include "net/SocketServer.h"
#include "practice/Control.h"
#include "practice/WebFolder.h"

namespace {

volatile std::sig_atomic_t isAsked = 0;

constexpr const char* usage = R"(practice-server: a game service for several clients

  --accounts FILE      keeps the accounts there; without it they end with the program
  --address ADDRESS    listens there; 127.0.0.1, where only this machine can reach it, unless given
  --host NAME          how clients reach it; the address unless given, this machine for 0.0.0.0
  --game-port PORT     9933 unless given
  --web-port PORT      8080 unless given
  --certificate FILE   with --key: encrypts; clients on other machines demand it
  --key FILE
  --page FOLDER        also serves the browser edition, which tools/web builds
  --control-port PORT  lets an operator on this machine in; practice/Control.h tells what can be asked
  --replay-salt TEXT   what clients sign links to replays with
  --voucher-key TEXT   ... and prove vouchers with
  --delay SECONDS      a far network: what clients say and hear takes up to so long, each way
  --computers COUNT    computer players, 40 unless given
)";

int ToNumber(std::string_view text) { return pino::ToWhole(text).value_or(0); }

int Serve(int argc, char** argv) {
    pino::PracticeOptions options;
    options.offersTutorial = true;
    pino::SocketServer::Encryption encryption;
    std::string address = "127.0.0.1", host;
    int webPort = 8080, controlPort = 0;
    double delay = 0;
    std::optional<pino::practice::WebFolder> page;
    for (int i = 1; i < argc; i += 2) {
        const std::string_view name = argv[i];
        if (i + 1 == argc) return std::fputs(usage, stderr), 2;
        const char* value = argv[i + 1];
        if (name == "--accounts")
            options.accounts = value;
        else if (name == "--address")
            address = value;
        else if (name == "--host")
            host = value;
        else if (name == "--game-port")
            options.gamePort = ToNumber(value);
        else if (name == "--web-port")
            webPort = ToNumber(value);
        else if (name == "--control-port")
            controlPort = ToNumber(value);
        else if (name == "--certificate")
            encryption.certificateChain = value;
        else if (name == "--key")
            encryption.privateKey = value;
        else if (name == "--page")
            page.emplace(value);
        else if (name == "--replay-salt")
            options.replaySalt = value;
        else if (name == "--voucher-key")
            options.voucherKey = value;
        else if (name == "--delay")
            delay = std::atof(value);
        else if (name == "--computers")
            options.computerPlayers = ToNumber(value);
        else
            return std::fputs(usage, stderr), 2;
    }
    const bool isEncrypted = !encryption.certificateChain.empty();
    pino::SocketServer server(isEncrypted ? std::optional(encryption) : std::nullopt);
    const bool isEverywhere = address == "0.0.0.0" || address == "::"; // to listen at, not to connect to
    if (host.empty()) host = isEverywhere ? "127.0.0.1" : address;
    options.gameHost = host;
    options.webAddress =
        fmt::format("{}://{}:{}/", isEncrypted ? "https" : "http", options.gameHost, webPort);
    options.worksAside = true;
    options.isReachable = true;
    options.seed = std::uint64_t(std::chrono::steady_clock::now().time_since_epoch().count());

    pino::Clock clock;
    clock.SetNow(std::chrono::system_clock::now());
    pino::PracticeService service(clock, options);
    // With a delay clients reach the service by way of `network`.
    const bool isFar = delay > 0;
    const std::string place = isFar ? "127.0.0.1" : address;
    const int gamePort = server.ListenGame(place, isFar ? 0 : options.gamePort, service);
    const int httpPort = server.ListenHttp(
        place, isFar ? 0 : webPort,
        [&](const pino::HttpRequest& request) {
            const auto file = page ? page->Find(request) : std::nullopt;
            return file ? file : service.OnHttp(request);
        },
        [&](const pino::HttpRequest& request) { return service.LargestBody(request); });
    pino::SocketServer network;
    if (isFar) {
        network.HandOn(address, options.gamePort, gamePort, delay);
        network.HandOn(address, webPort, httpPort, delay);
    }
    // Never encrypted, so a server of its own.
    pino::SocketServer control;
    if (controlPort)
        control.ListenPrivately(controlPort, [&](const pino::HttpRequest& request) { return pino::practice::AnswerOperator(service, request); });
    if (!isEncrypted && !pino::IsThisMachine(address))
        pino::log::Warning("Clients on other machines log in only with encryption: give --certificate and --key");
    pino::log::Info("Practice service at {}, games at port {}", options.webAddress, options.gamePort);

    auto last = std::chrono::steady_clock::now();
    while (!isAsked) {
        server.Run(0.01);
        if (controlPort) control.Run(0);
        if (isFar) network.Run(0);
        const auto now = std::chrono::steady_clock::now();
        const double seconds = std::chrono::duration<double>(now - last).count();
        last = now;
        clock.Step(seconds, seconds, std::chrono::system_clock::now());
        service.Step();
    }
    return 0;
}

} // namespace

int main(int argc, char** argv) {
    std::signal(SIGINT, [](int) { isAsked = 1; });
    std::signal(SIGTERM, [](int) { isAsked = 1; });
    int result = 1;
    pino::Guarded("practice-server", [&] { result = Serve(argc, argv); });
    return result;
}
