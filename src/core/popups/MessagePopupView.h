#pragma once
#include "core/popups/BasePopupView.h"
#include "core/popups/IPopup.h"
#include "core/popups/MessagePopupConfig.h"
#include "runtime/draw/SpritePtr.h"
#include "runtime/text/Localisation.h"

namespace pino {

class KavrinButton;

enum class MessagePopupMode {
    CUSTOM,
    YES_NO, // not asked any more when a table begins: see destroyOnGameEntered
    OKAY,   // must be answered
    OKAY_X, // with a close button
    IMAGE   // by SetImage only
};

// The popup that tells something or asks a question; TemplateId::POPUP_MESSAGE. Set it up right after making it, and
// listen to its answers:
//
//     auto& popup = Library::Make<MessagePopupView>(TemplateId::POPUP_MESSAGE, *world);
//     popup.SetMode(MessagePopupMode::YES_NO);
//     popup.SetMessageTerm("lang/game/quit_table/quit_game");
//     popup.onConfirm.AddListener(this, &QuitCommand::Quit);
class MessagePopupView : public BasePopupView {
public:
    // OK or Yes; No, or an image was closed. The close button of a message raises onClose only. Each answer ends the popup.
    Signal<> onConfirm, onDismiss;
    Signal<const MessagePopupConfig&> onConfirmParam, onDismissParam;
    Signal<> onTold; // by Tell

    int priority = PopupPriority::NORMAL;
    bool isClosable = true; // by the back key or a tap beside it
    bool isGamePopup = false; // ends with the table it belongs to
    bool isLoginError = false; // ends when the next login begins
    std::vector<EnumValue> endsAt; // events after which it says or asks nothing any more
    bool destroyOnGameEntered = false; // also of a tournament's waiting room
    bool isUrgent = false; // stays open when a table begins, though it is closable
    bool isError = false; // seen whatever happens to the scenes: nothing fades while it is open

    void SetMode(MessagePopupMode popupMode);
    void SetIcon(IconType icon);
    void SetIcon(SpritePtr picture);
    void SetPlayer(const std::shared_ptr<PlayerInfo>& player); // instead of the icon
    // Terms that have no translation are shown as they stand.
    void SetHeadlineTerm(const std::string& term, const TextValues& parameters = {});
    void SetMessageTerm(const std::string& term, const TextValues& parameters = {});
    void SetMessage(const std::string& text);
    void SetButtonTerm(const std::string& term); // of the OK button
    void SetButtonText(const std::string& text);
    void SetNoButtonTerm(const std::string& term); // and shows that button
    void SetCloseButtonActive(bool isShown);
    // No is the inviting button, and what Return presses.
    void PreferNo();
    // The same for questions after whose Yes something is lost for good.
    void SetRisky();
    // Some actions also change the buttons: set the mode first.
    void SetAction(PopupAction action);
    void SetLink(const std::string& url); // opened at OK
    // Shows a picture from the web instead, which answers as the OK button does. When it cannot be had, the message
    // is shown after all.
    void SetImage(const std::string& url);
    // A countdown on the picture.
    void SetTimer(double seconds, const std::string& timeOverText);
    // Everything at once, except the mode.
    void Init(MessagePopupConfig newConfig);
    const MessagePopupConfig& Config() const { return config; }
    MessagePopupMode Mode() const { return mode; }
    // There is only OK, which does more than to close it.
    bool LeadsOn() const;

    // Shows what NewsService::Delay has hidden as soon as it was made.
    void Tell();
    // The back key: what closes the popup with the least consequence.
    void OnEscapeTriggered();
    void OnGameEntered();

    void OnInstantiate() override;
    void OnShown() override;

private:
    void OnOkay();
    void OnLink();
    void OnNo();
    void Confirm();
    bool WaitsForLink() const;
    void ShowCloseButton(bool isShown);
    void ShowMessage(bool toShow);
    void OnImageLoaded();
    void OnImageFailed();
    Routine WaitForImage();

    MessagePopupConfig config;
    MessagePopupMode mode = MessagePopupMode::CUSTOM;
    bool isWaitingForImage = false;
    SceneObject* image = nullptr;
    KavrinButton *okButton = nullptr, *noButton = nullptr;
};

// What most messages are made of. Whoever wants more changes the popup, or listens to it, right away.
MessagePopupView& ShowMessagePopup(World& world, MessagePopupMode mode, IconType icon, const std::string& headlineTerm,
                                   const std::string& messageTerm, const TextValues& values = {});

} // namespace pino
