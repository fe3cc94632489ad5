#pragma once
#include "connection/backend/BackendRequestCommand.h"
#include "core/popups/PopupMediator.h"
#include "events/AppEvent.h"
#include "runtime/text/Localisation.h"
#include "settings/Selectors.h"

namespace pino {

class ICustomerMessaging;
class Settings;

// For AppEvent::LANGUAGE_SELECTED, with the language's code: the account remembers it, too. AppEvent::LANGUAGE_CHANGED
// follows once the service has answered, or has failed to.
class ChangeLanguageCommand : public BackendRequestCommand {
public:
    void Execute() override;

private:
    Routine Change();
    void OnComplete(const Json& answer) override;
    void OnError(int errorCode) override;
    Inject<Localisation> localisation{this};
    Inject<ICustomerMessaging> messaging{this};
    Inject<Settings> settings{this};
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

class LanguageSelectorView : public SelectorView<std::string> {
    Options MakeOptions() override;
};
using LanguageSelectorMediator =
    SelectorMediator<LanguageSelectorView, Localisation, &Localisation::Language, AppEvent::LANGUAGE_SELECTED>;

// The same as a popup, which phones have a button for: AppEvent::LANGUAGE_SELECTION.
class LanguagePopupView : public BasePopupView {
public:
    Signal<std::string> onChosen; // its code
    void OnInstantiate() override;
};

class LanguagePopupMediator : public PopupMediator<LanguagePopupView> {
public:
    void OnInstantiate() override;
    void UpdateListeners(bool toAdd) override;

private:
    void Choose(const std::string& code) { dispatcher->Dispatch(AppEvent::LANGUAGE_SELECTED, code); }
};

} // namespace pino
