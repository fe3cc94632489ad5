/*
 * Declares the view, mediator and command that pass a voucher code on by signal and event, from
 * the input field to the payment service and back.
 */
#pragma once
#include "base/Json.h"
#include "wiring/BaseMediator.h"
#include "wiring/BaseView.h"
#include "wiring/Command.h"

namespace pino {

class IServer;
class Inventory;
class KavrinInputField;
class KavrinUser;
class Payments;
class World;
struct ClientSetup;

// Where the player types the code of a voucher: a part of the shop.
class RedeemVoucherView : public BaseView {
public:
    void OnInstantiate() override;
    // The mediator ties this to VOUCHER_REDEEMED, which the command dispatches only in OnRedeemed,
    // so the code stays in the field until then.
    void Clear();
    Signal<std::string> onRedeem;

private:
    void Redeem();
    // Set by OnInstantiate and used without a check by Redeem and Clear, so neither may run
    // earlier.
    KavrinInputField* field = nullptr;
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
    void OnRedeemed(const Json& answer);
    void OnClickOk();

    Inject<ClientSetup> setup{this};
    Inject<Inventory> inventory{this};
    Inject<IServer> server{this};
    Inject<KavrinUser> user{this};
    Inject<Payments> payments{this};
    Inject<World> world{this};
};

} // namespace pino
