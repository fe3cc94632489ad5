#pragma once
#include "connection/backend/BackendRequestCommand.h"
#include "events/ProductCategory.h"

namespace pino {

class AppConfig;
class NewsService;
class ShopService;
class World;

class InitShopCommand : public Command {
public:
    void Execute() override;

private:
    Inject<ShopService> shop{this};
};

// The next user gets his own catalogue.
class ForgetShopCommand : public Command {
public:
    void Execute() override;

private:
    Inject<ShopService> shop{this};
};

// Asks the service what it sells. While the catalogue is the one that is here already, nothing changes.
class RequestProductsCommand : public BackendRequestCommand {
public:
    void Execute() override;

private:
    void OnComplete(const Json& answer) override;
    void OnError(int errorCode) override;
    void ApplySale(const Json& answer);
    Routine WaitForShop();

    Inject<AppConfig> config{this};
    Inject<ShopService> shop{this};
    Inject<World> world{this};
};

// For ShopEvent::JUMP_TO_CATEGORY: a sale that the player is led to may have begun since his login.
class LookForSaleCommand : public RequestProductsCommand {
    void Execute() override {
        if (Data<ProductCategory>() == ProductCategory::SPECIAL) RequestProductsCommand::Execute();
    }
};

// Tells a player that he can pay with chips only; not while he plays.
class CheckShopRestrictedCommand : public Command {
public:
    void Execute() override;

private:
    Inject<NewsService> news{this};
    Inject<ShopService> shop{this};
    Inject<World> world{this};
};

// What the service offers, in its order. Offers that nobody could pay, or of nothing, are left out.
std::vector<struct KavrinProduct> ReadProducts(const Json& list);

} // namespace pino
