#pragma once
#include "wiring/BaseMediator.h"
#include "wiring/BaseView.h"
#include "wiring/Command.h"

namespace pino {

class AnswerProgress;
class IServer;
class KavrinUser;
class Payments;
class World;
struct ClientSetup;

// Where the player types the code of a voucher: a part of the shop.
class RedeemVoucherView : public BaseView {
public:
    void OnInstantiate() override;
    Signal<std::string> onRedeem;

private:
    void OnRedeem();
};

class RedeemVoucherMediator : public BaseMediator<RedeemVoucherView> {
public:
    void UpdateListeners(bool toAdd) override;

private:
    void OnRedeem(const std::string& code);
};

class RedeemVoucherCommand : public Command {
public:
    void Execute() override;

private:
    void OnAnswer(int error);
    void OnClickOk();

    std::shared_ptr<AnswerProgress> progress; // the answer may take its time
    Inject<ClientSetup> setup{this};
    Inject<IServer> server{this};
    Inject<KavrinUser> user{this};
    Inject<Payments> payments{this};
    Inject<World> world{this};
};

} // namespace pino
