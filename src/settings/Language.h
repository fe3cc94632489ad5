#pragma once
#include "connection/backend/BackendRequestCommand.h"
#include "core/popups/PopupMediator.h"

namespace pino {

class ICustomerMessaging;
class Localisation;

// For AppEvent::LANGUAGE_SELECTED, with the language's code: the account remembers it, too. AppEvent::LANGUAGE_CHANGED
// tells that the service knows.
class ChangeLanguageCommand : public BackendRequestCommand {
public:
    void Execute() override;

private:
    Routine Change();
    void OnComplete(const Json& answer) override;
    Inject<Localisation> localisation{this};
    Inject<ICustomerMessaging> messaging{this};
};

// The flag of a language, icons/flags/<its code>, in the Image on the same object: of the one in use, if none is named.
class FlagIconView : public Component {
public:
    void OnInstantiate() override;
    void SetLanguage(const std::string& code);

private:
    void Draw();
    std::string language;
};

// One LANGUAGE_SELECTION_ITEM for each language that there are texts for; lies on their ToggleGroup.
class LanguageSelectorView : public BaseView {
public:
    Signal<std::string> onLanguageChanged; // its code
    bool isUpperCase = false;
    void OnInstantiate() override;
};

class LanguageSelectorMediator : public BaseMediator<LanguageSelectorView> {
public:
    void UpdateListeners(bool toAdd) override;

private:
    void OnLanguage(const std::string& code);
};

// For AppEvent::LANGUAGE_SELECTION: TemplateId::POPUP_LANGUAGE_SELECTION, and another one on desktops.
class LanguagePopupView : public BasePopupView {
public:
    void OnInstantiate() override;
};

class LanguagePopupMediator : public PopupMediator<LanguagePopupView> {
public:
    void OnInstantiate() override;
    void UpdateListeners(bool toAdd) override;

private:
    void Leave() { Object().Destroy(); }
};

} // namespace pino
