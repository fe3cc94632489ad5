/*
 * Carries a voucher code from the shop's input field to the payment service and shows a success.
 * The view trims the text and hands it to its mediator by a signal; the mediator dispatches
 * VOUCHER_REDEEM, and the command sends the code together with a digest. A successful answer
 * dispatches VOUCHER_REDEEMED, which empties the field through the mediator, then fills the
 * inventory and opens a popup. Confirming that popup asks the server to reload the user.
 */
#include "shop/vouchers/RedeemVoucher.h"

#include "base/Crypto.h"
#include "base/Encoding.h"
#include "connection/backend/Payments.h"
#include "connection/server/IServer.h"
#include "connection/user/KavrinUser.h"
#include "core/assets/Library.h"
#include "core/config/AppConfig.h"
#include "core/config/ClientSetup.h"
#include "core/popups/Drafts.h"
#include "core/popups/MessagePopupView.h"
#include "events/ShopEvent.h"
#include "profile/inventory/Inventory.h"
#include "shop/ShopRequests.h"
#include "ui/Labels.h"
#include "ui/OnClick.h"
#include "ui/inputs/KavrinInputField.h"

namespace pino {

void RedeemVoucherView::OnInstantiate() {
    OnClick(*this, "Button_Redeem", &RedeemVoucherView::Redeem);
    field = &RequireChild(Object(), "InputField_Code").Require<KavrinInputField>();
    StayAfterReturn(*field);
    // Submitting in the field takes the same path as the button, so both get the trimming and the
    // check for an empty code.
    field->onSubmit.AddListener(this, &RedeemVoucherView::Redeem);
    // That platform's rules forbid codes.
    if (GetWorld().System<AppConfig>().client == ClientPlatform::IOS) Object().SetActive(false);
}

void RedeemVoucherView::Redeem() {
    const std::string code(Trimmed(field->GetText()));
    // A text of nothing but blanks is trimmed to an empty one: the field is selected again and no
    // request goes out.
    if (code.empty()) field->Select();
    else onRedeem.Dispatch(code);
}

void RedeemVoucherView::Clear() { field->SetText(""); }

void RedeemVoucherMediator::UpdateListeners(bool toAdd) {
    dispatcher->UpdateListener(toAdd, ShopEvent::VOUCHER_REDEEMED, view, &RedeemVoucherView::Clear);
    view->onRedeem.UpdateListener(toAdd, this, &RedeemVoucherMediator::OnRedeem);
}

void RedeemVoucherMediator::OnRedeem(const std::string& code) {
    // This comes before the dispatch, so that the draft view has been told of the event before the
    // command can lead to it.
    Object().Require<DraftView>().ForgetAt(ShopEvent::VOUCHER_REDEEMED);
    dispatcher->Dispatch(ShopEvent::VOUCHER_REDEEM, code);
}

void RedeemVoucherCommand::Execute() {
    const auto& code = Data<std::string>();
    // Uid, key and code are joined in this order with nothing between them; another order gives
    // another digest.
    payments->Send(RedeemVoucherParameters{code, Md5(user->Uid() + setup->voucherKey + code)}, {this, &RedeemVoucherCommand::OnRedeemed},
                   {this, [] {}});
}

void RedeemVoucherCommand::OnRedeemed(const Json& answer) {
    constexpr const char* success = "POPUP_REDEEM_VOUCHER_SUCCESS";
    dispatcher->Dispatch(ShopEvent::VOUCHER_REDEEMED);
    // When no item is read from the answer, the inventory is left alone, but the popup still
    // appears.
    if (const std::string item = ReadText(answer, "item"); !item.empty()) inventory->Receive(item);
    if (world->Find(success)) return; // he has pressed again while it took its time
    auto& popup = Library::Make<MessagePopupView>(TemplateId::POPUP_MESSAGE, *world);
    // Find above looks for this very name, so a second answer opens no second popup while this one
    // exists.
    popup.Object().SetName(success);
    popup.SetMode(MessagePopupMode::OKAY);
    popup.SetIcon(IconType::GIFT);
    popup.SetHeadlineTerm("lang/generic/info");
    popup.SetMessageTerm("lang/lobby/shop/redeem_success");
    popup.onConfirm.AddOnce(this, &RedeemVoucherCommand::OnClickOk);
}

void RedeemVoucherCommand::OnClickOk() { server->Send(ServerCommandTypes::RELOAD_MY_USER); }

} // namespace pino
