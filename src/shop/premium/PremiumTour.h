#pragma once
#include "core/popups/PopupMediator.h"
#include "events/PremiumTour.h"
#include "game/rules/Table.h"
#include "runtime/input/PointerEvents.h"
#include "wiring/Command.h"

namespace pino {

class AppConfig;
class IAnalyticsService;
class KavrinUser;
class Pager;
struct GameConfig;
struct RoomModel;

// What premium players have: a page for each advantage, and the way to the prices.
class PremiumTourPopupView : public BasePopupView, public IDragHandler {
public:
    void OnInstantiate() override;
    // Each swipe turns one page.
    bool OnBeginDrag(const PointerEvent& event) override;
    void OnDrag(const PointerEvent&) override {}
    void OnEndDrag(const PointerEvent& event) override;
    // Where the shop cannot be reached, only a text speaks of prices; nor does the button help whoever pays already.
    void Init(PremiumTourType tourPage, bool noStoreLink, bool googleSubscriptionActive);
    void OnClickClose() override;

    Signal<> onToShopButtonClicked;
    Signal<const PremiumTourData&> onPremiumToShop; // where the tour ended, and whether in the shop

private:
    void OnPageChanged(int index) { page = PremiumTourType(index); }
    void OnClickToShop();
    PremiumTourType page{};
    Pager* pager = nullptr;
};

class PremiumTourPopupMediator : public PopupMediator<PremiumTourPopupView> {
public:
    void UpdateListeners(bool toAdd) override;

private:
    void OnToShop();
    void OnLobby();
    void OnEnd(const PremiumTourData& data);
    Inject<IAnalyticsService> analytics{this};
};

class PremiumTourPopupCommand : public Command {
public:
    void Execute() override;

private:
    Inject<AppConfig> config{this};
    Inject<IAnalyticsService> analytics{this};
    Inject<KavrinUser> user{this};
    Inject<RoomModel> rooms{this};
    Inject<World> world{this};
};

// The page of the special rules: its places show them in turn.
class PremiumTourRulesView : public BaseView {
public:
    void Init(std::vector<PinoRule> newOrder);
    void OnShown() override;

private:
    Routine ShowInTurn();
    PinoRule GetNextRule();
    std::vector<PinoRule> order;
    std::size_t next = 0;
};

class PremiumTourRulesMediator : public BaseMediator<PremiumTourRulesView> {
public:
    void OnRegister() override;

private:
    Inject<GameConfig> config{this};
};

} // namespace pino
