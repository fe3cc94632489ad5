#pragma once
#include "integrations/store/IStore.h"
#include "wiring/Inject.h"

namespace pino {

class IServer;
class KavrinUser;
class Payments;
class World;

// Sells for practice money: the practice service has as much of it as the player wants.
class PracticeStore : public IStore, public Injectable, public Tracked {
public:
    void Prepare(std::vector<Offer> offers, Callback<const Prices&> onReady) override;
    void Purchase(const Order& order, Callback<Result> onDone) override;

private:
    void Pay(const Order& order, const Callback<Result>& onDone);
    void EndSubscription(const Callback<Result>& onDone);

    Inject<IServer> server{this};
    Inject<Payments> payments{this};
    Inject<KavrinUser> user{this};
    Inject<World> world{this};
};

} // namespace pino
