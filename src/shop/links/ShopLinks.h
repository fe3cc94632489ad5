#pragma once
#include "connection/backend/BackendRequestCommand.h"
#include "connection/backend/DeeplinkCommand.h"
#include "integrations/messaging/IPriceList.h"

namespace pino {

class AppConfig;
class IDeeplinkService;
class IServer;
class Inventory;
class Localisation;
class NewsService;
class ShopConfigService;
class ShopService;
class World;

class ShopPrices : public IPriceList, public Injectable {
public:
    std::optional<std::string> PriceOf(const std::string& itemId) const override;

private:
    Inject<Localisation> texts{this};
    Inject<ShopService> shop{this};
};

// DeeplinkEvent::BUY: as if the player had pressed the offer in the shop, which asks him before anything is paid.
class PurchaseDeeplinkCommand : public DeeplinkCommand {
public:
    void Execute() override;

private:
    Routine Purchase();
    Inject<IDeeplinkService> links{this};
    Inject<ShopService> shop{this};
};

// AppEvent::DEEP_LINK: a reward that the player's page has brought along.
class DeepLinkCommand : public BackendRequestCommand {
public:
    void Execute() override;

private:
    void OnComplete(const Json& answer) override;
    void OnError(int errorCode) override;

    Inject<AppConfig> config{this};
    Inject<Inventory> inventory{this};
    Inject<Localisation> texts{this};
    Inject<IServer> server{this};
    Inject<NewsService> news{this};
    Inject<ShopConfigService> looks{this};
    Inject<World> world{this};
};

} // namespace pino
