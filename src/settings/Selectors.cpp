/*
 * Supplies the options for sound, quality and chat, in the order in which the drop-down gets them.
 * Only sound depends on the device: canVibrate is read when the view is instantiated and has to be
 * known before Init, which uses it for the value and for the list.
 */
#include "settings/Selectors.h"

#include "runtime/sound/SoundPlayer.h"
#include "ui/Labels.h"

namespace pino {

void SoundSelectorView::OnInstantiate() {
    SelectorView::OnInstantiate();
    canVibrate = GetWorld().System<SoundPlayer>().CanVibrate();
    if (canVibrate) SetLabelTerm(Object(), "Text_Sound", "lang/lobby/settings/sound/label_mobile");
}

// Another device of the same player may have asked for both.
void SoundSelectorView::Init(SoundSetting value) {
    // BOTH, for example, is not offered without vibration, and the base class would show the last
    // option for it, which is off. Only the shown value changes here, not the setting.
    SelectorView::Init(!canVibrate && IsSoundActive(value) ? SoundSetting::SOUND_ONLY : value);
}

SoundSelectorView::Options SoundSelectorView::MakeOptions() {
    using enum SoundSetting;
    if (!canVibrate) return {{SOUND_ONLY, "lang/lobby/settings/on"}, {MUTE, "lang/lobby/settings/off"}};
    return {{SOUND_ONLY, "lang/lobby/settings/sound/sound_only"},
            {VIBRATION, "lang/lobby/settings/sound/vibration"},
            {BOTH, "lang/lobby/settings/sound/both"},
            {MUTE, "lang/lobby/settings/sound/mute"}};
}

// New devices begin with the medium one, which shows all there is.
QualitySelectorView::Options QualitySelectorView::MakeOptions() {
    // The last place matters: a quality that is neither of the two is shown as MEDIUM, under the
    // term for high.
    return {{QualitySetting::LOW, "lang/lobby/settings_popup/low"}, {QualitySetting::MEDIUM, "lang/lobby/settings_popup/high"}};
}

ChatSettingView::Options ChatSettingView::MakeOptions() {
    return {{ChatSetting::ON, "lang/lobby/settings/chat/on"},
            {ChatSetting::OFF, "lang/lobby/settings/chat/off"},
            {ChatSetting::QUICKCHAT, "lang/lobby/settings/chat/quick_chat"}};
}

} // namespace pino
