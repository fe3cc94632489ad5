#pragma once
#include <string>
#include <vector>

#include "wiring/BaseMediator.h"
#include "wiring/BaseView.h"
#include "wiring/Command.h"

namespace pino {

class Random;

// The tips that ship with the client: assets/data/Application_Configs/game_tips.json.
struct GameTips {
    struct Tip {
        std::string term, platform; // "all", "mobile" or "web"
        int weight = 0;             // how often it comes; 0: never
    };
    std::vector<Tip> tips;

    static GameTips Read(const std::string& json);
    // The term of one that is for this platform; empty when there is none.
    std::string Draw(std::string_view platform, Random& random) const;
};

// Gives whoever waits for the login something to think about.
class TipOfTheDayView : public BaseView {
public:
    void Init(const std::string& term);
    // The login is open now: on phones held sideways there is no room left.
    void SetPopupMode();

    void OnInstantiate() override;

private:
    void OnOrientationChanged();
    bool isPopupMode = false;
};

class TipOfTheDayMediator : public BaseMediator<TipOfTheDayView> {
public:
    void UpdateListeners(bool toAdd) override;

private:
    void OnLogin();
    void OnLoginPopup() { view->SetPopupMode(); }
};

class AddTipOfTheDayCommand : public Command {
public:
    void Execute() override;

private:
    Inject<class AppConfig> config{this};
    Inject<Random> random{this};
};

} // namespace pino
