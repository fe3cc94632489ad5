#pragma once
#include "connection/backend/BackendRequestCommand.h"
#include "core/popups/PopupMediator.h"
#include "profile/Settings.h"

namespace pino {

class Localisation;
class Toggle;

// Sound, language, and how the hand is sorted; TemplateId::POPUP_SETTINGS. Changes count at once.
class SettingsPopupView : public BasePopupView {
public:
    Signal<bool> onSound, onMixedColors;
    Signal<std::string> onLanguage; // its code

    void Init(const Settings& settings);
    void OnInstantiate() override;

private:
    Toggle& Find(std::string_view name);
};

class SettingsPopupMediator : public PopupMediator<SettingsPopupView> {
public:
    void OnRegister() override { view->Init(*settings); }
    void OnRemove() override;
    void UpdateListeners(bool toAdd) override;

private:
    void OnSound(bool isOn);
    void OnMixedColors(bool areMixed);
    void OnLanguage(const std::string& code);

    Inject<Settings> settings{this};
};

// For AppEvent::LANGUAGE_SELECTED: the account remembers it, too.
class ChangeLanguageCommand : public BackendRequestCommand {
public:
    void Execute() override;

private:
    Inject<Localisation> localisation{this};
};

// The requests of the views become settings: one setter for each.
template <class T, void (Settings::*set)(T)>
class ChangeSettingCommand : public Command {
public:
    void Execute() override { ((*settings).*set)(Data<T>()); }

private:
    Inject<Settings> settings{this};
};

class ChangeSortingCommand : public Command {
public:
    void Execute() override {
        settings->SetSortMode(Data<bool>() ? CardSortMode::ALTERNATE_COLORS : CardSortMode::NORMAL);
    }

private:
    Inject<Settings> settings{this};
};

} // namespace pino
