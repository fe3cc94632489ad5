#include "login/TipOfTheDay.h"

#include <nlohmann/json.hpp>
#include <numeric>

#include "base/Json.h"
#include "base/Random.h"
#include "core/assets/Library.h"
#include "core/config/AppConfig.h"
#include "core/popups/PopupEvent.h"
#include "events/AppEvent.h"
#include "events/LoginEvent.h"
#include "runtime/draw/Canvas.h"
#include "runtime/layout/Screen.h"
#include "runtime/motion/Tweens.h"
#include "ui/Labels.h"
#include "wiring/BaseContext.h"

namespace pino {

// --- Which one

GameTips GameTips::Read(const std::string& text) {
    GameTips read;
    const Json json = ParseJson(text);
    for (const Json& tip : Member(json, "gameTips")) {
        const std::string platform = ReadText(tip, "platform");
        read.tips.push_back({ReadText(tip, "label"), platform.empty() ? "all" : platform, ReadInt(tip, "weight")});
    }
    return read;
}

std::string GameTips::Draw(std::string_view platform, Random& random) const {
    const auto share = [&](const Tip& tip) {
        return tip.platform == "all" || tip.platform == platform ? std::max(tip.weight, 0) : 0;
    };
    const int sum = std::accumulate(tips.begin(), tips.end(), 0, [&](int s, const Tip& tip) { return s + share(tip); });
    if (sum == 0) return {};
    int left = random.Below(sum);
    for (const Tip& tip : tips)
        if ((left -= share(tip)) < 0) return tip.term;
    return {};
}

void AddTipOfTheDayCommand::Execute() {
    const std::string term = GameTips::Read(Library::ReadText(TextAssets::GAME_TIPS).value_or(""))
                                 .Draw(config->IsMobileFlow() ? "mobile" : "web", *random);
    if (!term.empty()) Library::Make<TipOfTheDayView>(TemplateId::TIP_OF_THE_DAY, *Context().Root()).Init(term);
}

// --- On the screen

void TipOfTheDayView::Init(const std::string& term) { SetLabelTerm(Object(), "Text_Message", term); }

// Listens from the beginning, also while it is hidden.
void TipOfTheDayView::OnInstantiate() {
    GetWorld().System<Screen>().onOrientationChanged.AddListener(this, &TipOfTheDayView::OnOrientationChanged);
    // Whoever is logged in by himself is on his way at once: for him it would only flash up.
    Object().AddComponent<Group>().SetAlpha(0);
    Tweens(Object()).Fade(1, 1).After(1.2);
}

void TipOfTheDayView::SetPopupMode() {
    isPopupMode = true;
    OnOrientationChanged();
}

void TipOfTheDayView::OnOrientationChanged() {
    const auto& screen = GetWorld().System<Screen>();
    Object().SetActive(!isPopupMode || !screen.IsMobile() || screen.IsPortrait());
}

void TipOfTheDayMediator::UpdateListeners(bool toAdd) {
    for (const EnumValue event : {EnumValue(LoginEvent::MAIL_LOGIN), EnumValue(LoginEvent::FACEBOOK_LOGIN),
                                  EnumValue(LoginEvent::FACEBOOK_CANVAS_LOGIN), EnumValue(LoginEvent::ANONYMOUS_LOGIN),
                                  EnumValue(AppEvent::GAME_SELECTION)})
        dispatcher->UpdateListener(toAdd, event, this, &TipOfTheDayMediator::OnLogin);
    // The login itself, or the question before it.
    for (const EnumValue event : {EnumValue(LoginEvent::LOGIN_POPUP), EnumValue(PopupEvent::CHANGE)})
        dispatcher->UpdateListener(toAdd, event, this, &TipOfTheDayMediator::OnLoginPopup);
}

void TipOfTheDayMediator::OnLogin() { Object().Destroy(); }

} // namespace pino
