#pragma once
#include "core/popups/PopupMediator.h"
#include "profile/Settings.h"
#include "wiring/Command.h"

namespace pino {

class ConfigurableValueView;
class Toggle;
struct RoomModel;

// All that the player can set; TemplateId::POPUP_SETTINGS. Changes count at once.
class SettingsPopupView : public BasePopupView {
public:
    Signal<bool> onMixedColors, onCustomRules;
    Signal<SoundSetting> onSound;
    Signal<ChatSetting> onChat;
    Signal<QualitySetting> onQuality;
    Signal<int> onPlayers, onMaxBet;
    Signal<> onInfo;

    void OnInstantiate() override;
    // Cards and tables are chosen in the lobby.
    void Init(const Settings& settings, bool isInLobby);

private:
    void ShowSound(SoundSetting sound);
    Toggle& Find(std::string_view name);
    ConfigurableValueView& Number(std::string_view name);
};

class SettingsPopupMediator : public PopupMediator<SettingsPopupView> {
public:
    void OnInstantiate() override;
    void OnRegister() override;
    void OnRemove() override;
    void UpdateListeners(bool toAdd) override;

private:
    template <auto event, class T>
    void Tell(T value) {
        dispatcher->Dispatch(event, value);
    }
    void OnSort(bool mixed);
    void OnInfo();
    void Leave() { Object().Destroy(); }
    void OnLogout() { skipSettingsUpdate = true; }

    Inject<RoomModel> rooms{this};
    Inject<Settings> settings{this};
    bool skipSettingsUpdate = false;
};

// What quick play is, and the way to the help about it.
class CreateQuickPlayInfoPopupCommand : public Command {
public:
    void Execute() override;

private:
    void OpenHelp();
    Inject<World> world{this};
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
