#pragma once
#include "core/popups/DecisionPopup.h"

namespace pino {

class CookieService;
class IAdService;
class InputField;
class WebService;
struct LoginData;

// What the player can decide about his data: TemplateId::POPUP_PRIVACY_SETTINGS.
class PrivacySettingsPopupView : public BasePopupView {
public:
    Signal<> onPolicy;
    void OnInstantiate() override;
    void Init(bool isTracked, bool hasAdsConsent);
};

class PrivacySettingsPopupMediator : public PopupMediator<PrivacySettingsPopupView> {
public:
    void OnRegister() override;
    void UpdateListeners(bool toAdd) override;

private:
    void OnPolicy();
    void OnChosen() { Object().Destroy(); }
    Inject<IAdService> ads{this};
    Inject<CookieService> cookies{this};
    Inject<WebService> pages{this};
};

// Where the copy of his data goes: TemplateId::POPUP_LOAD_DATA.
class DataSendMailPopupView : public BasePopupView {
public:
    Signal<> onSend;
    void OnInstantiate() override;
    void Init(const std::string& mail);
    std::string ReadMail();

private:
    InputField* mail = nullptr;
};

class DataSendMailPopupMediator : public PopupMediator<DataSendMailPopupView> {
public:
    void OnRegister() override;
    void UpdateListeners(bool toAdd) override;

private:
    void OnSend();
    Inject<LoginData> loginData{this};
};

} // namespace pino
