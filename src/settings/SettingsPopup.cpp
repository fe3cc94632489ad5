#include "settings/SettingsPopup.h"

#include "core/popups/MessagePopupView.h"
#include "core/scenes/RoomModel.h"
#include "core/views/PopupContainer.h"
#include "events/LobbyButtonEvent.h"
#include "events/ProfileEvent.h"
#include "events/ScreenEvent.h"
#include "events/SettingsEvent.h"
#include "events/ShopEvent.h"
#include "runtime/input/Toggle.h"
#include "runtime/layout/Screen.h"
#include "ui/Labels.h"
#include "ui/pickers/ConfigurableValueView.h"

namespace pino {

namespace {

constexpr int anyPlayers = -1;
constexpr SoundSetting allSounds[]{SoundSetting::SOUND_ONLY, SoundSetting::VIBRATION, SoundSetting::BOTH, SoundSetting::MUTE};

std::string SoundButton(SoundSetting setting) { return "Button_Sound_" + std::to_string(int(setting)); }

} // namespace

// --- The popup

Toggle& SettingsPopupView::Find(std::string_view name) { return RequireChild(Object(), name).Require<Toggle>(); }

ConfigurableValueView& SettingsPopupView::Number(std::string_view name) {
    return RequireChild(Object(), name).Require<ConfigurableValueView>();
}

void SettingsPopupView::OnInstantiate() {
    BasePopupView::OnInstantiate();
    const bool isMobile = GetWorld().System<Screen>().IsMobile();
    (isMobile ? SetStretchedPopupParent : SetPopupParent)(Object(), PopupContainer::APP);
    const auto onClick = [this](const std::string& name, std::function<void()> tell) {
        Find(name).onClick.AddListener(this, std::move(tell));
    };
    for (const SoundSetting sound : allSounds) onClick(SoundButton(sound), [this, sound] { onSound.Dispatch(sound); });
    onClick("Button_Checkbox", [this] { onCustomRules.Dispatch(Find("Button_Checkbox").IsOn()); });
    for (int i = 0; i < 2; ++i) {
        onClick("Button_Sort_" + std::to_string(i + 1), [this, i] { onMixedColors.Dispatch(i == 1); });
        onClick("Button_Quality_" + std::to_string(i), [this, i] { onQuality.Dispatch(QualitySetting(i)); });
    }
    for (int i = 0; i < 3; ++i) onClick("Button_Chat_" + std::to_string(i), [this, i] { onChat.Dispatch(ChatSetting(i)); });
    RequireChild(Object(), "Button_Info").Require<Button>().onClick.AddListener(this, [this] { onInfo.Dispatch(); });
}

void SettingsPopupView::Init(const Settings& settings, bool isInLobby) {
    ShowSound(settings.Sound());
    Find(settings.Quality() == QualitySetting::LOW ? "Button_Quality_0" : "Button_Quality_1").SetOnSilently(true);
    Find("Button_Chat_" + std::to_string(int(settings.Chat()))).SetOnSilently(true);
    Find(settings.SortMode() == CardSortMode::ALTERNATE_COLORS ? "Button_Sort_2" : "Button_Sort_1").SetOnSilently(true);

    RequireChild(Object(), "Container_Lobby").SetActive(isInLobby);
    Find("Button_Checkbox").SetOnSilently(settings.QuickPlayAllowsCustomRules());
    auto& players = Number("Container_Players");
    players.valueToString = [](int count) { return count == anyPlayers ? "-" : std::to_string(count); };
    players.SetIcon(TextIcon::PLAYERS);
    players.SetValues({anyPlayers, 3, 4});
    players.SetValue(settings.QuickPlayPlayers());
    players.onValueChanged.AddListener(this, [this](int count) { onPlayers.Dispatch(count); });
    auto& stake = Number("Container_Input");
    stake.SetIcon(TextIcon::CHIP);
    stake.SetValues({1, 3, 5, 10, 25, 50, 100, 250, 500, 1000, 2500, 5000, 10000});
    stake.SetValue(settings.QuickPlayMaxBet());
    stake.onValueChanged.AddListener(this, [this](int chips) { onMaxBet.Dispatch(chips); });
}

// Without vibration there is only sound or none.
void SettingsPopupView::ShowSound(SoundSetting sound) {
    using enum SoundSetting;
    const bool canVibrate = GetWorld().System<SoundPlayer>().CanVibrate();
    SetLabelTerm(Object(), "Text_Sound", canVibrate ? "lang/lobby/settings/sound/label_mobile" : "lang/lobby/settings/sound/label");
    for (const SoundSetting button : {VIBRATION, BOTH}) Find(SoundButton(button)).Object().SetActive(canVibrate);
    if (!canVibrate) {
        SetLabelTerm(Find(SoundButton(SOUND_ONLY)).Object(), "lang/lobby/settings/on");
        SetLabelTerm(Find(SoundButton(MUTE)).Object(), "lang/lobby/settings/off");
    }
    Find(SoundButton(canVibrate || sound == SOUND_ONLY ? sound : MUTE)).SetOnSilently(true);
}

void SettingsPopupMediator::OnInstantiate() {
    isFullScreen = true;
    hasBlocker = !Object().GetWorld().System<Screen>().IsMobile();
}

void SettingsPopupMediator::OnRegister() { view->Init(*settings, rooms->currentRoom == RoomType::LOBBY); }

void SettingsPopupMediator::UpdateListeners(bool toAdd) {
    using M = SettingsPopupMediator;
    view->onSound.UpdateListener(toAdd, this, &M::Tell<SettingsEvent::CHANGE_SOUND, SoundSetting>);
    view->onMixedColors.UpdateListener(toAdd, this, &M::OnSort);
    view->onCustomRules.UpdateListener(toAdd, this, &M::Tell<SettingsEvent::CHANGE_QUICK_PLAY_CUSTOM_RULES, bool>);
    view->onChat.UpdateListener(toAdd, this, &M::Tell<SettingsEvent::CHANGE_CHAT, ChatSetting>);
    view->onQuality.UpdateListener(toAdd, this, &M::Tell<SettingsEvent::CHANGE_QUALITY, QualitySetting>);
    view->onPlayers.UpdateListener(toAdd, this, &M::Tell<SettingsEvent::CHANGE_QUICK_PLAY_PLAYERS, int>);
    view->onMaxBet.UpdateListener(toAdd, this, &M::Tell<SettingsEvent::CHANGE_QUICK_PLAY_MAX_BET, int>);
    view->onInfo.UpdateListener(toAdd, this, &M::OnInfo);
    for (const EnumValue end : {EnumValue(ScreenEvent::SCREEN_CHANGED), EnumValue(ShopEvent::JUMP_TO_CATEGORY),
                                EnumValue(LobbyButtonEvent::SETTINGS)})
        dispatcher->UpdateListener(toAdd, end, this, &M::Leave);
    dispatcher->UpdateListener(toAdd, ProfileEvent::LOGOUT, this, &M::OnLogout);
}

void SettingsPopupMediator::OnSort(bool mixed) {
    dispatcher->Dispatch(LobbyButtonEvent::SORT, mixed);
    dispatcher->Dispatch(SettingsEvent::CHANGE_SORT, mixed);
}

void SettingsPopupMediator::OnInfo() { dispatcher->Dispatch(SettingsEvent::QUICK_PLAY_INFO); }

// Settings without an event of their own are kept now.
void SettingsPopupMediator::OnRemove() {
    if (!skipSettingsUpdate) dispatcher->Dispatch(SettingsEvent::UPDATE);
}

void CreateQuickPlayInfoPopupCommand::Execute() {
    auto& popup = ShowMessagePopup(*world, MessagePopupMode::OKAY_X, IconType::POSITIVE,
                                   "lang/generic/info", "lang/help/popup/quickplay_info/message");
    popup.SetButtonTerm("lang/help/popup/quickplay_info/about_button");
    popup.onConfirm.AddOnce(this, &CreateQuickPlayInfoPopupCommand::OpenHelp);
}

void CreateQuickPlayInfoPopupCommand::OpenHelp() { dispatcher->Dispatch(SettingsEvent::QUICK_PLAY_HELP); }

} // namespace pino
