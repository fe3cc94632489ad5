#pragma once
#include "core/popups/DecisionPopup.h"

namespace pino {

class CookieService;
class IAdService;
class IAnalyticsService;
class InputField;
class WebService;
struct LoginData;

// What the player can decide about his data: TemplateId::POPUP_PRIVACY_SETTINGS.
class PrivacySettingsPopupView : public BasePopupView {
public:
    Signal<> onPolicy, onAnalytics;
    void OnInstantiate() override;
    void Init(bool isTracked, bool hasAdsConsent, bool hasAnalyticsPage);
    void OfferAnalytics(); // once it is known where
};

class PrivacySettingsPopupMediator : public PopupMediator<PrivacySettingsPopupView> {
public:
    void OnRegister() override;
    void UpdateListeners(bool toAdd) override;

private:
    void OnPolicy();
    void OnAnalyticsPage(const std::string& address);
    void OnAnalytics();
    void OnChosen() { Object().Destroy(); }
    Inject<IAdService> ads{this};
    Inject<IAnalyticsService> analytics{this};
    Inject<CookieService> cookies{this};
    Inject<WebService> pages{this};
    std::string analyticsPage;
};

// Where the copy of his data goes: TemplateId::POPUP_LOAD_DATA. The form stays, to be mended, until the service has accepted it.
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
