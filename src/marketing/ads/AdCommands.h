#pragma once
#include "connection/backend/BackendRequestCommand.h"
#include "connection/backend/TrackingRequests.h"
#include "connection/user/WelcomeData.h"
#include "core/screens/ScreenModel.h"
#include "game/table/GameModel.h"
#include "integrations/ads/IAdService.h"
#include "marketing/ads/AdService.h"
#include "marketing/measuring/TrackingService.h"

namespace pino {

class KavrinUser;

class InitAdsCommand : public Command {
    void Execute() override { ads->Init(Data<WelcomeAnswer>().At("ads")); }
    Inject<IAdService> ads{this};
};

// A video could not be shown. Where the player may have refused too much, he can look at his answers again.
class AdErrorCommand : public Command {
public:
    void Execute() override;

private:
    void OnOkay();
    Inject<IAdService> ads{this};
    Inject<World> world{this};
};

// Tells what an advertisement has earned; the answer says when the next one may come.
class SendAdImpressionCommand : public BackendRequestCommand {
public:
    void Execute() override;

private:
    void OnComplete(const Json& answer) override;
    void OnError(int) override { Release(); }
    Inject<IAdService> ads{this};
    Inject<TrackingService> tracking{this};
};

// Who has bought something, or got it from a friend, may see other advertisements from now on, or none.
class RequestAdProviderDataCommand : public BackendRequestCommand {
public:
    void Execute() override;

protected:
    Inject<IAdService> ads{this};

private:
    void OnComplete(const Json& answer) override;
    void OnError(int errorCode) override;
    Routine AskAgain();
};

// Premium time may also come by a voucher.
class PremiumEndsAdsCommand : public RequestAdProviderDataCommand {
    void Execute() override;
    Inject<KavrinUser> user{this};
};

// Back from a game that was played to its end.
class ShowAdAfterGameCommand : public Command {
    void Execute() override {
        if (screens->PreviousScreen() == AppScreen::GAME && game->gameEnd) ads->ShowInterstitial();
    }
    Inject<IAdService> ads{this};
    Inject<GameModel> game{this};
    Inject<ScreenModel> screens{this};
};

class LoadInterstitialCommand : public Command {
    void Execute() override { ads->LoadInterstitial(); }
    Inject<IAdService> ads{this};
};

} // namespace pino
