#include "settings/Language.h"

#include "base/Log.h"
#include "connection/user/LoginData.h"
#include "core/assets/Library.h"
#include "core/views/PopupContainer.h"
#include "events/AppEvent.h"
#include "events/ScreenEvent.h"
#include "integrations/messaging/ICustomerMessaging.h"
#include "profile/AccountRequests.h"
#include "profile/Settings.h"
#include "runtime/draw/Image.h"
#include "runtime/draw/Sprites.h"
#include "runtime/input/Toggle.h"
#include "runtime/text/Localisation.h"
#include "runtime/text/LocalizedText.h"
#include "ui/Labels.h"

namespace pino {

namespace {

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

} // namespace

// --- The change

void ChangeLanguageCommand::Execute() { RetainFor(Change()); }

Routine ChangeLanguageCommand::Change() {
    co_await Seconds(0.2); // the button has shown that it was pressed
    auto& chosen = loginData->chosenLanguage;
    // Not before: who presses twice may be on his way back.
    if (Data<std::string>() == localisation->Language() && chosen.code.empty()) co_return;
    localisation->SetLanguage(Data<std::string>());
    chosen = {.code = localisation->Language()};
    if (loginData->session.empty()) co_return;
    chosen.uid = settings->owner;
    backend->Send(UpdateLanguageParameters{.lang = chosen.code}, Answer(), Failure());
    Guarded("the customer messaging", [&] { messaging->SetUserLanguage(chosen.code); }); // or the answer would find nobody
}

void ChangeLanguageCommand::OnComplete(const Json&) {
    auto& chosen = loginData->chosenLanguage;
    if (!chosen.code.empty() && chosen.uid.empty()) return; // he has chosen at the login since: this answer knows nothing of that
    const std::string& current = localisation->Language();
    // He was quick: the service may have heard this one last.
    if (Data<std::string>() != current) return void(backend->Send(UpdateLanguageParameters{.lang = current}));
    chosen = {};
    dispatcher->Dispatch(AppEvent::LANGUAGE_CHANGED);
}

// This device speaks it all the same: prices and cards follow.
void ChangeLanguageCommand::OnError(int errorCode) {
    dispatcher->Dispatch(AppEvent::LANGUAGE_CHANGED);
    BackendRequestCommand::OnError(errorCode);
}

// --- What shows it

void FlagIconView::OnInstantiate() {
    GetWorld().System<Localisation>().onLanguageChanged.AddListener(this, &FlagIconView::Draw);
    Draw();
}

void FlagIconView::SetLanguage(const std::string& code) {
    language = code;
    Draw();
}

void FlagIconView::Draw() {
    const std::string& code = language.empty() ? GetWorld().System<Localisation>().Language() : language;
    Object().Require<Image>().SetSprite(GetWorld().System<Sprites>().Get("icons/flags/" + code));
}

LanguageSelectorView::Options LanguageSelectorView::MakeOptions() {
    Options languages;
    for (const std::string& code : GetWorld().System<Localisation>().Languages()) languages.emplace_back(code, LanguageTerm(code));
    return languages;
}

void LanguagePopupView::OnInstantiate() {
    BasePopupView::OnInstantiate();
    SetPagePopupParent(Object(), PopupContainer::APP);
    SceneObject& list = Object().GetInChildren<ToggleGroup>()->Object();
    const auto& localisation = GetWorld().System<Localisation>();
    for (const std::string& code : localisation.Languages()) {
        SceneObject& item = *Library::Instantiate(TemplateId::LANGUAGE_SELECTION_ITEM, list);
        SetLabelTerm(item, LanguageTerm(code));
        item.GetInChildren<FlagIconView>()->SetLanguage(code);
        auto& choice = item.Require<Toggle>();
        choice.SetOnSilently(code == localisation.Language());
        choice.onClick.AddListener(this, [this, code] { onChosen.Dispatch(code); });
    }
}

void LanguagePopupMediator::OnInstantiate() {
    BecomePage();
}

void LanguagePopupMediator::UpdateListeners(bool toAdd) {
    view->onChosen.UpdateListener(toAdd, this, &LanguagePopupMediator::Choose);
    // A link may lead to another screen, which takes the settings underneath away.
    for (const EnumValue end : {EnumValue(AppEvent::LANGUAGE_SELECTED), EnumValue(ScreenEvent::SCREEN_CHANGED)})
        dispatcher->UpdateListener(toAdd, end, this, &LanguagePopupMediator::Leave);
}

} // namespace pino
