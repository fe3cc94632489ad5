#pragma once
#include "connection/backend/BackendRequestCommand.h"

namespace pino {

class AppConfig;
class ScreenModel;
class ShopService;
class World;
struct PlayerInfo;

// From now on a friend gets what is bought: the shop shows what can be given to him.
class SelectForAFriendCommand : public BackendRequestCommand {
public:
    void Execute() override;

private:
    void OnComplete(const Json& answer) override;
    void OnError(int errorCode) override;

    Inject<AppConfig> config{this};
    Inject<ShopService> shop{this};
    std::shared_ptr<PlayerInfo> receiver, before; // the same: only the offers are read again, as after each purchase
};

// The player buys for himself again.
class UnselectForAFriendCommand : public Command {
public:
    void Execute() override;

private:
    Inject<ScreenModel> screens{this};
    Inject<ShopService> shop{this};
    Inject<World> world{this};
};

// Presents are bought in the shop only: whoever leaves it begins anew, and whoever is led to something there buys for himself.
class EndGiftModeCommand : public Command {
public:
    void Execute() override;

private:
    Inject<ScreenModel> screens{this};
    Inject<ShopService> shop{this};
};

class NoFriendsCommand : public Command {
public:
    void Execute() override;

private:
    Inject<World> world{this};
};

} // namespace pino
