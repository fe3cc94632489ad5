#pragma once
#include <memory>
#include <string>

namespace pino {

class IGameTransport;
class IHttpClient;
class PracticeService;
class World;

// What a client talks to: servers on the network, or a practice service in the same process.
class Servers {
public:
    virtual ~Servers() = default;
    virtual IHttpClient& Web() = 0;
    virtual IGameTransport& Game() = 0;
    virtual void Step() {}
    virtual PracticeService* Practice() { return nullptr; }
    // For a browser: a page that only a service in this process has becomes a file.
    virtual std::string AddressOutside(const std::string& url) { return url; }
    // The accounts end with the program, since they cannot be opened or written.
    virtual bool IsTemporary() const { return false; }
    // The accounts of before were damaged and lie aside.
    virtual bool HasLostAccounts() const { return false; }
    // Where a service lays its mails that sends none.
    virtual std::string MailFolder() { return {}; }
};

std::unique_ptr<Servers> ConnectToNetwork(World& world);

} // namespace pino
