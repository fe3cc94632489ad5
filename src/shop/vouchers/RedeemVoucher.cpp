#include "shop/vouchers/RedeemVoucher.h"

#include "base/Crypto.h"
#include "connection/server/IServer.h"
#include "connection/user/KavrinUser.h"
#include "core/assets/Library.h"
#include "core/config/AppConfig.h"
#include "core/config/ClientSetup.h"
#include "core/popups/IProgress.h"
#include "core/popups/MessagePopupView.h"
#include "events/AppEvent.h"
#include "events/ShopEvent.h"
#include "shop/ShopRequests.h"
#include "shop/purchase/Payments.h"
#include "ui/Labels.h"
#include "ui/inputs/KavrinInputField.h"

namespace pino {

void RedeemVoucherView::OnInstantiate() {
    RequireChild(Object(), "Button_Redeem").Require<Button>().onClick.AddListener(this, &RedeemVoucherView::OnRedeem);
    // That platform's rules forbid codes.
    if (GetWorld().System<AppConfig>().client == ClientPlatform::IOS) Object().SetActive(false);
}

void RedeemVoucherView::OnRedeem() {
    onRedeem.Dispatch(RequireChild(Object(), "InputField_Code").Require<KavrinInputField>().GetText());
}

void RedeemVoucherMediator::UpdateListeners(bool toAdd) {
    view->onRedeem.UpdateListener(toAdd, this, &RedeemVoucherMediator::OnRedeem);
}

void RedeemVoucherMediator::OnRedeem(const std::string& code) { dispatcher->Dispatch(ShopEvent::VOUCHER_REDEEM, code); }

void RedeemVoucherCommand::Execute() {
    const auto& code = Data<std::string>();
    const std::string thing = "voucher " + code, proof = Md5(user->Uid() + setup->voucherKey + code);
    payments->Send(thing, RedeemVoucherParameters{code, proof, payments->KeyOf(thing)}, {this, &RedeemVoucherCommand::OnAnswer});
    progress = std::make_shared<AnswerProgress>();
    dispatcher->Dispatch<std::shared_ptr<IProgress>>(AppEvent::LOAD_GENERIC, progress);
}

void RedeemVoucherCommand::OnAnswer(int error) {
    progress->isDone = true;
    if (error) return OnClickOk(); // only the answer may have been lost
    auto& popup = Library::Make<MessagePopupView>(TemplateId::POPUP_MESSAGE, *world);
    popup.Object().SetName("POPUP_REDEEM_VOUCHER_SUCCESS");
    popup.SetMode(MessagePopupMode::OKAY);
    popup.SetIcon(IconType::GIFT);
    popup.SetHeadlineTerm("lang/generic/info");
    popup.SetMessageTerm("lang/lobby/shop/redeem_success");
    popup.onConfirm.AddOnce(this, &RedeemVoucherCommand::OnClickOk);
}

void RedeemVoucherCommand::OnClickOk() { server->Send(ServerCommandTypes::RELOAD_MY_USER); }

} // namespace pino
