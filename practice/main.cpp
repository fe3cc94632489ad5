/*
 * Runs the practice service as one process until it is asked to end. The command line becomes a
 * Settings value, Serve builds the clock, the service and its socket servers from it, and a single
 * loop then drives them all in turn. With a delay, a second server stands between clients and
 * service and hands their traffic on late. The signal handlers share nothing with the loop but one
 * flag, which the loop looks at once per round.
 */
#include <chrono>
#include <csignal>
#include <cstdio>
#include <functional>
#include <map>
#include <string_view>

#include "base/Encoding.h"
#include "base/Log.h"
#include "net/SocketServer.h"
#include "practice/Control.h"
#include "practice/WebFolder.h"

namespace {

// The handlers write this and the loop reads it; volatile sig_atomic_t is a type that the language
// lets a signal handler assign.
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
  --computers COUNT    computer players, 60 unless given
)";

// What no option sets keeps the values given here, so an empty command line is valid. A control
// port of 0 means that there is none.
struct Settings {
    pino::PracticeOptions options{.worksAside = true, .offersTutorial = true, .isReachable = true};
    std::string address = "127.0.0.1", host, page;
    pino::SocketServer::Encryption encryption;
    int webPort = 8080, controlPort = 0;
    double delay = 0;

    // The chain alone decides; the key is not looked at.
    bool IsEncrypted() const { return !encryption.certificateChain.empty(); }
};

// None: there is no such option, or it has no value.
std::optional<Settings> ReadSettings(int argc, char** argv) {
    Settings settings;
    pino::PracticeOptions& options = settings.options;
    using Reader = std::function<void(const char*)>;
    // Readers keep references into `settings`, so they may only be called while it lives; the map
    // of them ends with this function.
    const auto text = [](auto& place) -> Reader { return [&place](const char* value) { place = value; }; };
    // What ToWhole turns down becomes 0 rather than an error: "--control-port abc" leaves the
    // control port off.
    const auto number = [](int& place) -> Reader { return [&place](const char* value) { place = pino::ToWhole(value).value_or(0); }; };
    const std::map<std::string_view, Reader> readers{
        {"--accounts", text(options.accounts)},
        {"--address", text(settings.address)},
        {"--host", text(settings.host)},
        {"--game-port", number(options.gamePort)},
        {"--web-port", number(settings.webPort)},
        {"--control-port", number(settings.controlPort)},
        {"--certificate", text(settings.encryption.certificateChain)},
        {"--key", text(settings.encryption.privateKey)},
        {"--page", text(settings.page)},
        {"--replay-salt", text(options.replaySalt)},
        {"--voucher-key", text(options.voucherKey)},
        {"--delay", [&](const char* value) { settings.delay = std::atof(value); }},
        {"--computers", number(options.computerPlayers)}};
    // Options come in pairs after the program's name. A lone "--page" gives argc 2, so at i = 1
    // there is no value and nothing is returned. If an option is given twice, the later value
    // stays.
    for (int i = 1; i < argc; i += 2) {
        const auto reader = readers.find(argv[i]);
        if (reader == readers.end() || i + 1 == argc) return {};
        reader->second(argv[i + 1]);
    }
    const bool isEverywhere = settings.address == "0.0.0.0" || settings.address == "::"; // to listen at, not to connect to
    if (settings.host.empty()) settings.host = isEverywhere ? "127.0.0.1" : settings.address;
    // Ticks of the steady clock, so that one run differs from the next.
    options.seed = std::uint64_t(std::chrono::steady_clock::now().time_since_epoch().count());
    options.gameHost = settings.host;
    options.webAddress = fmt::format("{}://{}:{}/", settings.IsEncrypted() ? "https" : "http", settings.host, settings.webPort);
    return settings;
}

// With a delay clients reach the service by way of `network`.
void Listen(const Settings& settings, pino::PracticeService& service, pino::SocketServer& server, pino::SocketServer& network) {
    // When far, the service listens on this machine at port 0, which lets the system pick free
    // ports, and `network` takes the public ones. With --delay 0.2 clients still connect to 9933,
    // and HandOn gets the port that ListenGame returned.
    const bool isFar = settings.delay > 0;
    const std::string place = isFar ? "127.0.0.1" : settings.address;
    std::optional<pino::practice::WebFolder> page;
    if (!settings.page.empty()) page.emplace(settings.page);
    const int gamePort = server.ListenGame(place, isFar ? 0 : settings.options.gamePort, service);
    // The page moves into the handler, as the local one ends with this function. Its files come
    // first, and what it doesn't find goes to the service. The service is held by reference and
    // has to outlive the server.
    const int webPort = server.ListenHttp(
        place, isFar ? 0 : settings.webPort,
        [&service, page = std::move(page)](const pino::HttpRequest& request) {
            const auto file = page ? page->Find(request) : std::nullopt;
            return file ? file : service.OnHttp(request);
        },
        [&service](const pino::HttpRequest& request) { return service.LargestBody(request); });
    if (!isFar) return;
    network.HandOn(settings.address, settings.options.gamePort, gamePort, settings.delay);
    network.HandOn(settings.address, settings.webPort, webPort, settings.delay);
}

// The order of the variables matters: they are destroyed in reverse, so the servers go before the
// service that their handlers refer to, and the service goes before its clock.
void Serve(const Settings& settings) {
    pino::Clock clock;
    // Set before the service is made, so that it starts out with the real time.
    clock.SetNow(std::chrono::system_clock::now());
    pino::PracticeService service(clock, settings.options);
    // Only `server` gets the certificate; `network` and `control` are made without one.
    pino::SocketServer server(settings.IsEncrypted() ? std::optional(settings.encryption) : std::nullopt), network, control;
    Listen(settings, service, server, network);
    if (settings.controlPort)
        control.ListenPrivately(settings.controlPort, [&](const pino::HttpRequest& request) { return pino::practice::AnswerOperator(service, request); });
    if (!settings.IsEncrypted() && !pino::IsThisMachine(settings.address))
        pino::log::Warning("Clients on other machines log in only with encryption: give --certificate and --key");
    pino::log::Info("Practice service at {}, games at port {}", settings.options.webAddress, settings.options.gamePort);

    for (auto last = std::chrono::steady_clock::now(); !isAsked;) {
        server.Run(0.01);
        network.Run(0);
        control.Run(0);
        const auto now = std::chrono::steady_clock::now();
        // exchange yields the end of the previous round and stores this one, so no time is lost
        // between rounds: 10.00 followed by 10.02 gives 0.02 seconds.
        const double seconds = std::chrono::duration<double>(now - std::exchange(last, now)).count();
        // The length of a step comes from the steady clock, so setting the machine's time doesn't
        // stretch or shrink it. The clock moves before the service steps, which therefore sees the
        // time of this round.
        clock.Step(seconds, seconds, std::chrono::system_clock::now());
        service.Step();
    }
}

} // namespace

int main(int argc, char** argv) {
    std::signal(SIGINT, [](int) { isAsked = 1; });
    std::signal(SIGTERM, [](int) { isAsked = 1; });
    const auto settings = ReadSettings(argc, argv);
    // Exit code 2 stands for a wrong command line; 1, below, for a Serve that Guarded reports as
    // failed; 0 for an end that was asked for.
    if (!settings) return std::fputs(usage, stderr), 2;
    return pino::Guarded("practice-server", [&] { Serve(*settings); }) ? 0 : 1;
}
