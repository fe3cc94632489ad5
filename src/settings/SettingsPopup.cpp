#include "settings/SettingsPopup.h"

#include "core/views/PopupContainer.h"
#include "events/AppEvent.h"
#include "events/SettingsEvent.h"
#include "profile/AccountRequests.h"
#include "runtime/input/Toggle.h"
#include "runtime/text/Localisation.h"
#include "ui/Labels.h"

namespace pino {

Toggle& SettingsPopupView::Find(std::string_view name) { return RequireChild(Object(), name).Require<Toggle>(); }

void SettingsPopupView::OnInstantiate() {
    BasePopupView::OnInstantiate();
    SetPopupParent(Object(), PopupContainer::APP);
    Find("Toggle_Sound").onClick.AddListener(this, [this] { onSound.Dispatch(Find("Toggle_Sound").IsOn()); });
    for (const char* code : {"de", "en"})
        Find(std::string("Button_Language_") + code).onClick.AddListener(this, [this, code] { onLanguage.Dispatch(code); });
    Find("Button_Sort_1").onClick.AddListener(this, [this] { onMixedColors.Dispatch(false); });
    Find("Button_Sort_2").onClick.AddListener(this, [this] { onMixedColors.Dispatch(true); });
}

void SettingsPopupView::Init(const Settings& settings) {
    Find("Toggle_Sound").SetOn(IsSoundActive(settings.Sound()));
    Find("Button_Language_" + GetWorld().System<Localisation>().Language()).SetOn(true);
    Find(settings.SortMode() == CardSortMode::ALTERNATE_COLORS ? "Button_Sort_2" : "Button_Sort_1").SetOn(true);
}

void SettingsPopupMediator::UpdateListeners(bool toAdd) {
    view->onSound.UpdateListener(toAdd, this, &SettingsPopupMediator::OnSound);
    view->onMixedColors.UpdateListener(toAdd, this, &SettingsPopupMediator::OnMixedColors);
    view->onLanguage.UpdateListener(toAdd, this, &SettingsPopupMediator::OnLanguage);
}

void SettingsPopupMediator::OnSound(bool isOn) {
    dispatcher->Dispatch(SettingsEvent::CHANGE_SOUND, isOn ? SoundSetting::SOUND_ONLY : SoundSetting::MUTE);
}

void SettingsPopupMediator::OnMixedColors(bool areMixed) { dispatcher->Dispatch(SettingsEvent::CHANGE_SORT, areMixed); }

void SettingsPopupMediator::OnLanguage(const std::string& code) {
    dispatcher->Dispatch(AppEvent::LANGUAGE_SELECTED, code);
}

// Settings without an event of their own are kept now.
void SettingsPopupMediator::OnRemove() { dispatcher->Dispatch(SettingsEvent::UPDATE); }

void ChangeLanguageCommand::Execute() {
    localisation->SetLanguage(Data<std::string>());
    dispatcher->Dispatch(AppEvent::LANGUAGE_CHANGED);
    Send(UpdateLanguageParameters{.lang = localisation->Language()});
}

} // namespace pino
