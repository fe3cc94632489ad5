#pragma once
#include <memory>

#include "net/Http.h"

namespace pino {

class MainQueue;

// Requests over the network, all by one thread. Answers come when the main queue runs; those still missing
// when the client is destroyed never come.
class HttpClient : public IHttpClient {
public:
    explicit HttpClient(MainQueue& aQueue);
    ~HttpClient() override;
    std::shared_ptr<HttpTransfer> Send(HttpRequest request, HttpTransfer::Callback onDone = {}) override;

private:
    class Worker;
    std::shared_ptr<Worker> worker;
};

} // namespace pino
