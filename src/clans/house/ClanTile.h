#pragma once
#include "wiring/BaseView.h"

namespace pino {

class AppConfig;
class KavrinUser;

// On the competition screen: the user's clan, or that he has none, and the way there.
class CompetitionClansView : public BaseView {
public:
    void OnInstantiate() override;
    void UpdateListeners(bool toAdd) override;

private:
    void Init();
    Inject<AppConfig> config{this};
    Inject<KavrinUser> user{this};
};

} // namespace pino
