#include "core/popups/MessagePopupView.h"

#include <stdexcept>

#include "core/popups/IconView.h"
#include "core/views/PopupContainer.h"
#include "runtime/World.h"
#include "runtime/layout/Screen.h"
#include "ui/KavrinButton.h"
#include "ui/Labels.h"

namespace pino {

void MessagePopupView::OnInstantiate() {
    BasePopupView::OnInstantiate();
    SetPopupParent(Object(), PopupContainer::APP);
    okButton = &RequireChild(Object(), "Button_OK").Require<KavrinButton>();
    noButton = &RequireChild(Object(), "Button_NO").Require<KavrinButton>();
    okButton->onClick.AddListener(this, &MessagePopupView::OnOkay);
    okButton->onLinkClick.AddListener(this, &MessagePopupView::OnLink);
    noButton->onClick.AddListener(this, &MessagePopupView::OnNo);
    noButton->Object().SetActive(false);
}

// --- Setting it up

void MessagePopupView::SetMode(MessagePopupMode popupMode) {
    switch (popupMode) {
        case MessagePopupMode::CUSTOM:
            break;
        case MessagePopupMode::YES_NO:
            SetNoButtonTerm("lang/generic/no");
            SetCloseButtonActive(false);
            SetButtonTerm("lang/generic/yes");
            break;
        case MessagePopupMode::OKAY:
            ShowCloseButton(false);
            SetButtonTerm("lang/generic/okay");
            break;
        case MessagePopupMode::OKAY_X:
            SetButtonTerm("lang/generic/okay");
            SetCloseButtonActive(true);
            break;
        default:
            throw std::out_of_range("mode");
    }
    mode = popupMode;
}

void MessagePopupView::SetIcon(IconType icon) {
    config.icon = icon;
    if (auto* view = Object().GetInChildren<IconView>()) view->SetIcon(icon);
}

void MessagePopupView::SetHeadlineTerm(const std::string& term, const TextValues& parameters) {
    config.headlineTerm = term;
    SetLabelTerm(Object(), "Text_Popup_Headline", term, parameters);
}

void MessagePopupView::SetMessageTerm(const std::string& term, const TextValues& parameters) {
    SetLabelTerm(Object(), "Text_Message", term, parameters);
}

void MessagePopupView::SetMessage(const std::string& text) { SetLabelText(Object(), "Text_Message", text); }

void MessagePopupView::SetMessage(const Markup& text) {
    SetLabelText(RequireChild(Object(), "Text_Message"), text);
}

void MessagePopupView::SetButtonTerm(const std::string& term) { okButton->SetTerm(term); }

void MessagePopupView::SetButtonText(const std::string& text) { okButton->SetText(text); }

void MessagePopupView::SetNoButtonTerm(const std::string& term) {
    noButton->Object().SetActive(true);
    noButton->SetTerm(term);
}

void MessagePopupView::SetCloseButtonActive(bool isShown) {
    ShowCloseButton(isShown);
    isClosable = isShown;
}

void MessagePopupView::ShowCloseButton(bool isShown) {
    if (closeButton) closeButton->Object().SetActive(isShown);
}

void MessagePopupView::SetAction(PopupAction action) {
    config.action = action;
    switch (action) {
        case PopupAction::INVITE:
            ShowCloseButton(true);
            SetButtonTerm("lang/lobby/invitable_friends/invite");
            break;
        case PopupAction::NONE:
        case PopupAction::RESTART_AND_RELOAD:
        case PopupAction::FORCE_EXIT:
        case PopupAction::LOGOUT:
        case PopupAction::FORCE_TRAINING:
            ShowCloseButton(false);
            break;
        default:
            break;
    }
}

void MessagePopupView::SetLink(const std::string& url) { config.link = url; }

void MessagePopupView::Init(MessagePopupConfig newConfig) {
    config = std::move(newConfig);
    SetIcon(config.icon);
    SetHeadlineTerm(config.headlineTerm);
    SetMessageTerm(config.messageTerm,
                   TextValues().SetAll({config.messageParams.begin(), config.messageParams.end()}));
    SetAction(config.action);
}

// --- Answers

// On the desktop a page opens at the press already: see KavrinButton::onLinkClick.
bool MessagePopupView::WaitsForLink() const {
    return !config.link.empty() && !GetWorld().System<Screen>().IsMobile();
}

void MessagePopupView::OnOkay() {
    if (!WaitsForLink()) Confirm();
}

void MessagePopupView::OnLink() {
    if (WaitsForLink()) Confirm();
}

void MessagePopupView::Confirm() {
    if (Object().IsDying()) return; // one answer only
    onConfirm.Dispatch();
    onConfirmParam.Dispatch(config);
    Object().Destroy();
}

void MessagePopupView::OnNo() {
    if (Object().IsDying()) return;
    onDismissParam.Dispatch(config);
    onDismiss.Dispatch();
    Object().Destroy();
}

bool MessagePopupView::OnKey(const KeyEvent& event) {
    if (!event.Pressed(Key::RETURN)) return false;
    Confirm();
    return true;
}

void MessagePopupView::OnEscapeTriggered() {
    if (closeButton && closeButton->Object().IsActive())
        OnClickClose();
    else if (noButton->Object().IsActive())
        OnNo();
    else
        OnOkay();
}

void MessagePopupView::OnGameEntered() {
    if (destroyOnGameEntered) Object().Destroy();
}

} // namespace pino
