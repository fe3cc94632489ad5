#pragma once
#include <string>

#include "wiring/Command.h"

namespace pino {

class KavrinUser;
class World;
enum class BackendErrorType;
struct ClientSetup;
struct LoginData;

// Shows the player what the backend refused, for all requests.
class BackendErrorPopupCommand : public Command {
public:
    void Execute() override;

private:
    int Code() const;
    bool IsUnreachable() const;
    bool IsLoggedIn() const;
    std::string Term(BackendErrorType code) const;
    void OnDismiss();

    Inject<ClientSetup> setup{this};
    Inject<LoginData> loginData{this};
    Inject<KavrinUser> user{this};
    Inject<World> world{this};
};

} // namespace pino
