/*
 * Provides the Servers that work over HTTP and a web socket, both tied to the world's queue.
 */
#include "app/Servers.h"
#include "net/HttpClient.h"
#include "net/WebSocketTransport.h"
#include "runtime/World.h"

namespace pino {

namespace {

class NetworkServers : public Servers {
public:
    // News posts an empty task, only to stir the queue and with it a resting loop; the world must
    // outlive this object.
    explicit NetworkServers(World& world) : web(world.Queue()), game({.onNews = [&world] { world.Queue().Post([] {}); }}) {}
    IHttpClient& Web() override { return web; }
    IGameTransport& Game() override { return game; }

private:
    HttpClient web;
    WebSocketTransport game;
};

} // namespace

std::unique_ptr<Servers> ConnectToNetwork(World& world) {
    return std::make_unique<NetworkServers>(world);
}

} // namespace pino
