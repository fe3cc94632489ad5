#pragma once
#include "connection/backend/DeeplinkCommand.h"

namespace pino {

class IAdService;
class ICustomerMessaging;
class IDeeplinkService;
class NewsService;
class PopupModel;
class WebService;
struct WelcomeData;
enum class ProductCategory;

// The part of the shop that a link leads to, if it does.
std::optional<ProductCategory> ReadShelf(const Deeplink& link);

class GotoSceneDeeplinkCommand : public DeeplinkCommand {
public:
    void Execute() override;
};

class OpenUrlDeeplinkCommand : public DeeplinkCommand {
public:
    void Execute() override;

private:
    Inject<WebService> web{this};
};

// Tells whoever writes to players which of his links was followed.
class TriggerEventDeeplinkCommand : public DeeplinkCommand {
public:
    void Execute() override;

private:
    Inject<ICustomerMessaging> messaging{this};
};

class ConsentDeeplinkCommand : public DeeplinkCommand {
public:
    void Execute() override;

private:
    Inject<IAdService> ads{this};
};

// Links are followed once the player has read what greets him in the lobby: it would be gone when he comes back.
class StartDeeplinkServiceCommand : public Command {
public:
    void Execute() override;

private:
    bool IsGreeted() const;
    Routine Start();
    Inject<IDeeplinkService> links{this};
    Inject<NewsService> news{this};
    Inject<PopupModel> popups{this};
    Inject<WelcomeData> welcome{this};
};

} // namespace pino
