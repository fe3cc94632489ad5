#include "settings/SettingsPopup.h"

#include "connection/user/LoginData.h"
#include "core/assets/Library.h"
#include "core/popups/MessagePopupView.h"
#include "core/scenes/RoomModel.h"
#include "core/views/PopupContainer.h"
#include "events/AppEvent.h"
#include "events/LobbyButtonEvent.h"
#include "events/ProfileEvent.h"
#include "events/ScreenEvent.h"
#include "events/SettingsEvent.h"
#include "events/ShopEvent.h"
#include "integrations/messaging/ICustomerMessaging.h"
#include "profile/AccountRequests.h"
#include "runtime/input/Toggle.h"
#include "runtime/layout/Screen.h"
#include "runtime/text/Localisation.h"
#include "ui/Labels.h"
#include "ui/pickers/ConfigurableValueView.h"

namespace pino {

namespace {

constexpr int anyPlayers = -1;
constexpr SoundSetting allSounds[]{SoundSetting::SOUND_ONLY, SoundSetting::VIBRATION, SoundSetting::BOTH, SoundSetting::MUTE};

// One without a name is shown by its code.
std::string LanguageTerm(const std::string& code) {
    static constexpr std::pair<std::string_view, const char*> terms[]{{"de", "lang/languages/german"},
                                                                      {"en", "lang/languages/english"},
                                                                      {"fr", "lang/languages/french"},
                                                                      {"pl", "lang/languages/polish"},
                                                                      {"ru", "lang/languages/russian"}};
    const auto found = std::ranges::find(terms, code, &std::pair<std::string_view, const char*>::first);
    return found == std::end(terms) ? code : found->second;
}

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
    for (const char* code : {"de", "en"})
        onClick(std::string("Button_Language_") + code, [this, code] { onLanguage.Dispatch(code); });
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
    ShowLanguage();

    RequireChild(Object(), "Container_Quickplay").SetActive(isInLobby);
    RequireChild(Object(), "Container_Cards").SetActive(isInLobby);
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

void SettingsPopupView::ShowLanguage() {
    Find("Button_Language_" + GetWorld().System<Localisation>().Language()).SetOnSilently(true);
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
    view->onLanguage.UpdateListener(toAdd, this, &M::Tell<AppEvent::LANGUAGE_SELECTED, std::string>);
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

// --- Language

void ChangeLanguageCommand::Execute() {
    if (Data<std::string>() != localisation->Language()) RetainFor(Change());
}

Routine ChangeLanguageCommand::Change() {
    co_await Seconds(0.2); // the button has shown that it was pressed
    localisation->SetLanguage(Data<std::string>());
    if (loginData->session.empty()) co_return; // the login tells it
    backend->Send(UpdateLanguageParameters{.lang = localisation->Language()}, Answer(), Failure());
    messaging->SetUserLanguage(localisation->Language()); // the last step: an outside service may fail
}

void ChangeLanguageCommand::OnComplete(const Json&) { dispatcher->Dispatch(AppEvent::LANGUAGE_CHANGED); }

void LanguagePopupView::OnInstantiate() {
    BasePopupView::OnInstantiate();
    SetPopupParent(Object(), PopupContainer::APP);
    SceneObject& list = RequireChild(Object(), "Container_Languages");
    const auto& localisation = GetWorld().System<Localisation>();
    for (const std::string& code : localisation.Languages()) {
        SceneObject* item = Library::Instantiate(TemplateId::LANGUAGE_SELECTION_ITEM, list);
        SetLabelTerm(*item, LanguageTerm(code));
        auto& choice = item->Require<Toggle>();
        choice.SetOnSilently(code == localisation.Language());
        choice.onClick.AddListener(this, [this, code] { onLanguage.Dispatch(code); });
    }
}

void LanguagePopupMediator::UpdateListeners(bool toAdd) {
    view->onLanguage.UpdateListener(toAdd, this, &LanguagePopupMediator::OnLanguage);
    dispatcher->UpdateListener(toAdd, AppEvent::LANGUAGE_SELECTED, this, &LanguagePopupMediator::Leave);
}

void LanguagePopupMediator::OnLanguage(const std::string& code) { dispatcher->Dispatch(AppEvent::LANGUAGE_SELECTED, code); }

} // namespace pino
