/*
 * Builds and runs the popup that shows a message with its buttons, or a web picture in its place.
 * Setters fill the labels and buttons and keep in config what the listeners get with the answer;
 * Init goes through them in one call. An answer arrives by OnOkay, OnLink or OnNo, raises its
 * signals and then destroys the popup. SetImage hides the message until the picture has loaded,
 * failed or taken ten seconds, and isWaitingForImage lets just the first of these count.
 */
#include "core/popups/MessagePopupView.h"

#include <stdexcept>

#include "core/assets/Library.h"
#include "core/links/WebService.h"
#include "core/popups/IconView.h"
#include "core/popups/TimeShown.h"
#include "core/views/PopupContainer.h"
#include "runtime/World.h"
#include "runtime/draw/Shape.h"
#include "runtime/draw/Sprite.h"
#include "runtime/layout/Fitters.h"
#include "runtime/layout/Screen.h"
#include "runtime/text/Text.h"
#include "ui/AvatarView.h"
#include "ui/DialogFitter.h"
#include "ui/ImageView.h"
#include "ui/KavrinButton.h"
#include "ui/Labels.h"
#include "ui/Timers.h"

namespace pino {

void MessagePopupView::OnInstantiate() {
    BasePopupView::OnInstantiate();
    closeButton->closesPage = false; // the next one is to be read, too
    SetPopupParent(Object(), PopupContainer::APP);
    okButton = &RequireChild(Object(), "Button_OK").Require<KavrinButton>();
    noButton = &RequireChild(Object(), "Button_NO").Require<KavrinButton>();
    // Both signals of a button are bound. WaitsForLink decides which of the two confirms, so that
    // one press gives one answer.
    okButton->onClick.AddListener(this, &MessagePopupView::OnOkay);
    okButton->onLinkClick.AddListener(this, &MessagePopupView::OnLink);
    noButton->onClick.AddListener(this, &MessagePopupView::OnNo);
    noButton->Object().SetActive(false);
    image = &RequireChild(Object(), "Image_Main");
    image->SetActive(false);
    auto& picture = RequireChild(*image, "Image_Picture").Require<KavrinButton>();
    picture.onClick.AddListener(this, &MessagePopupView::OnOkay);
    picture.onLinkClick.AddListener(this, &MessagePopupView::OnLink);
    TimeShown::GiveTimeToRead(picture.Object()); // it comes when it likes, perhaps under his finger
    RequireChild(*image, "Image_Button_Popup_Close")
        .Require<KavrinButton>()
        .onClick.AddListener(this, &MessagePopupView::OnNo);
}

// --- Setting it up

void MessagePopupView::SetMode(MessagePopupMode popupMode) {
    switch (popupMode) {
        case MessagePopupMode::CUSTOM:
            break;
        case MessagePopupMode::YES_NO:
            SetNoButtonTerm("lang/generic/no");
            // Clears isClosable as well, unlike OKAY below, which hides the button alone. There
            // the back key can still close the popup, and OnEscapeTriggered takes it for OK.
            SetCloseButtonActive(false);
            SetButtonTerm("lang/generic/yes");
            destroyOnGameEntered = true;
            break;
        case MessagePopupMode::OKAY:
            ShowCloseButton(false);
            SetButtonTerm("lang/generic/okay");
            break;
        case MessagePopupMode::OKAY_X:
            SetButtonTerm("lang/generic/okay");
            SetCloseButtonActive(true);
            break;
        // IMAGE ends here, too. The throw comes before mode is written, so the old mode stays.
        default:
            throw std::out_of_range("mode");
    }
    mode = popupMode;
}

void MessagePopupView::SetIcon(IconType icon) {
    config.icon = icon;
    Object().GetInChildren<IconView>()->SetIcon(icon);
}

void MessagePopupView::SetIcon(SpritePtr picture) { Object().GetInChildren<IconView>()->SetIcon(std::move(picture)); }

void MessagePopupView::SetHeadlineTerm(const std::string& term, const TextValues& parameters) {
    config.headlineTerm = term;
    SetLabelTerm(Object(), "Text_Popup_Headline", term, parameters);
}

void MessagePopupView::SetMessageTerm(const std::string& term, const TextValues& parameters) {
    config.messageTerm = term;
    SetLabelTerm(Object(), "Text_Message", term, parameters);
}

void MessagePopupView::SetMessage(const std::string& text) { SetLabelText(Object(), "Text_Message", text); }

void MessagePopupView::SetButtonTerm(const std::string& term) { okButton->SetTerm(term); }

void MessagePopupView::SetButtonText(const std::string& text) { okButton->SetText(text); }

void MessagePopupView::SetNoButtonTerm(const std::string& term) {
    // LeadsOn and OnEscapeTriggered ask whether this button is active to learn whether the player
    // can say No.
    noButton->Object().SetActive(true);
    noButton->SetTerm(term);
}

void MessagePopupView::SetCloseButtonActive(bool isShown) {
    ShowCloseButton(isShown);
    isClosable = isShown;
}

// Changes what is seen and leaves isClosable alone. SetCloseButtonActive is for changing both
// together.
void MessagePopupView::ShowCloseButton(bool isShown) {
    if (closeButton) closeButton->Object().SetActive(isShown);
}

void MessagePopupView::PreferNo() {
    okButton->ShowStyle("");
    noButton->ShowStyle("primary");
    okButton->isGolden = false;
    noButton->isGolden = true;
}

void MessagePopupView::SetRisky() {
    // Has to come first: PreferNo sets the style of the OK button as well, and would replace
    // "danger".
    PreferNo();
    TimeShown::GiveTimeToRead(okButton->Object());
    okButton->ShowStyle("danger");
}

// Overrides what SetMode chose for the close button and, for INVITE, the text of OK. After OKAY_X,
// for example, NONE hides the close button again, while isClosable stays true. Calling SetMode
// later would put its own text over the invitation.
void MessagePopupView::SetAction(PopupAction action) {
    config.action = action;
    switch (action) {
        case PopupAction::INVITE:
            ShowCloseButton(true);
            SetButtonTerm("lang/lobby/profile_popup/invite");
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

void MessagePopupView::SetImage(const std::string& url) {
    config.imageUrl = url;
    // Without an address the message stays as it is, so Init can pass on an empty one.
    if (url.empty()) return;
    mode = MessagePopupMode::IMAGE;
    isWaitingForImage = true;
    ShowMessage(false);
    image->SetActive(true);
    auto& picture = *image->GetInChildren<ImageView>();
    // Listens before Init, so that a result which comes during that call is not missed.
    picture.onImageLoaded.AddOnce(this, &MessagePopupView::OnImageLoaded);
    picture.onImageFailed.AddOnce(this, &MessagePopupView::OnImageFailed);
    picture.Init(url);
    // Starts the wait for a popup that is on the screen already. If Init has brought a result by
    // now, the flag is down and no wait begins.
    OnShown();
}

void MessagePopupView::ShowMessage(bool toShow) {
    for (SceneObject* child : Object().Children())
        if (child != image) child->SetActive(toShow);
    // The background belongs to the popup's own object and not to a child, so the loop above does
    // not reach it.
    Object().Require<Shape>().SetEnabled(toShow);
    Object().Require<DialogFitter>().SetFills(!toShow);
}

void MessagePopupView::OnShown() {
    if (isWaitingForImage) StartRoutine(WaitForImage());
}

// A failure does not stop this routine, and OnShown may start it more than once. The flag tested
// in OnImageFailed makes such late calls harmless.
Routine MessagePopupView::WaitForImage() {
    co_await Seconds(10);
    OnImageFailed();
}

void MessagePopupView::OnImageLoaded() {
    // Once the wait is over, the message is back or the popup is going. A picture that comes then
    // must not take its place.
    if (!std::exchange(isWaitingForImage, false)) return; // too late
    StopRoutines();
    RequireChild(*image, "Image_Spinner").SetActive(false);
    SceneObject& picture = RequireChild(*image, "Image_Picture");
    // The time to read, given in OnInstantiate, starts again now that there is something to see.
    TimeShown::Of(picture).Restart();
    // The frame takes the shape of the picture: 800 by 400 gives a ratio of 2.
    const Vec2 size = picture.Require<Image>().GetSprite()->size;
    RequireChild(*image, "Image_Frame").Require<AspectRatioFitter>().SetRatio(size.x / size.y);
    // From here on LeadsOn and ShowCloseButton deal with the button on the picture. After a
    // failure closeButton still means the one of the message.
    closeButton = &RequireChild(*image, "Image_Button_Popup_Close").Require<KavrinButton>();
}

void MessagePopupView::OnImageFailed() {
    if (!std::exchange(isWaitingForImage, false)) return;
    // Reads the label and not config, because SetMessage writes to the label alone. Ending here
    // raises neither onConfirm nor onDismiss.
    if (RequireChild(Object(), "Text_Message").Require<Text>().GetText().empty()) return Object().Destroy(); // it had nothing else to say
    image->SetActive(false);
    ShowMessage(true);
}

void MessagePopupView::SetTimer(double seconds, const std::string& timeOverText) {
    // The timer hangs below the image, so it is seen only while the picture is shown.
    SceneObject& timer = RequireChild(*image, "Image_Timer");
    timer.SetActive(true);
    timer.Require<CountDownTimerView>().StartCountDown(seconds, timeOverText);
}

// config is replaced first, because deeplink and dismissDeeplink have no setter and Values reads
// messageParams from it. SetImage comes last, since it hides what the others have set up; an
// INVITE after it would show the message's close button again.
void MessagePopupView::Init(MessagePopupConfig newConfig) {
    config = std::move(newConfig);
    SetIcon(config.icon);
    if (config.player) SetPlayer(config.player);
    SetHeadlineTerm(config.headlineTerm);
    SetMessageTerm(config.messageTerm, config.Values());
    SetAction(config.action);
    SetImage(config.imageUrl);
}

bool MessagePopupView::LeadsOn() const {
    // A picture counts as a way to decline, as its close button answers No. An OKAY popup with the
    // action CHIPS leads on; the same action in YES_NO does not. MessagePopupMediator asks once,
    // in OnInstantiate, so the popup must be set up by then.
    const bool canDecline = image->IsActive() || noButton->Object().IsActive() || (closeButton && closeButton->Object().IsActive());
    return !canDecline && (config.action != PopupAction::NONE || !config.link.empty() || !config.deeplink.empty());
}

void MessagePopupView::SetPlayer(const std::shared_ptr<PlayerInfo>& player) {
    RequireChild(Object(), "Icon").SetActive(false);
    SceneObject& picture = RequireChild(Object(), "Player");
    picture.SetActive(true);
    picture.Require<AvatarView>().Init(player);
}

// --- Answers

// On the desktop a page opens at the press already: see KavrinButton::onLinkClick.
bool MessagePopupView::WaitsForLink() const {
    return !config.link.empty() && !GetWorld().System<Screen>().IsMobile();
}

void MessagePopupView::OnOkay() {
    // OnLink tests the opposite, so of the two handlers exactly one confirms.
    if (!WaitsForLink()) Confirm();
}

void MessagePopupView::OnLink() {
    if (WaitsForLink()) Confirm();
}

void MessagePopupView::Confirm() {
    if (Object().IsDying()) return; // one answer only
    onConfirm.Dispatch();
    onConfirmParam.Dispatch(config);
    const bool isInternal = config.deeplink.find_first_not_of(" \t\r\n") != std::string::npos;
    if (!config.link.empty() && !isInternal) GetWorld().System<WebService>().OpenUrl(config.link);
    // Comes last, as the listeners are handed config by reference.
    Object().Destroy();
}

void MessagePopupView::OnNo() {
    if (Object().IsDying()) return;
    // The mediator sends dismissDeeplink on from here. The close button of the picture comes this
    // way, too.
    onDismissParam.Dispatch(config);
    onDismiss.Dispatch();
    Object().Destroy();
}

void MessagePopupView::OnEscapeTriggered() {
    // Tried from the least consequence to the greatest. YES_NO has no close button and ends at No;
    // OKAY has neither and falls through to OnOkay.
    if (image->IsActive())
        OnNo();
    else if (closeButton && closeButton->Object().IsActive())
        OnClickClose();
    else if (noButton->Object().IsActive())
        OnNo();
    else
        OnOkay();
}

void MessagePopupView::Tell() {
    // Active first, because onTold makes the mediator join this popup to the others.
    Object().SetActive(true);
    onTold.Dispatch();
}

void MessagePopupView::OnGameEntered() {
    // Nobody has answered, so no answer is raised.
    if (destroyOnGameEntered) Object().Destroy();
}

// Action and links stay empty, so OK just closes the popup until the caller adds more. The popup
// destroys itself at the answer: the reference is for setting it up, not for keeping.
MessagePopupView& ShowMessagePopup(World& world, MessagePopupMode mode, IconType icon, const std::string& headlineTerm,
                                   const std::string& messageTerm, const TextValues& values) {
    auto& popup = Library::Make<MessagePopupView>(TemplateId::POPUP_MESSAGE, world);
    popup.SetMode(mode);
    popup.SetIcon(icon);
    popup.SetHeadlineTerm(headlineTerm);
    popup.SetMessageTerm(messageTerm, values);
    return popup;
}

} // namespace pino
