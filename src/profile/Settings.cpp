/*
 * Keeps the player's settings in step between memory, this device's cookies and the record of the
 * service. OnInjected starts with the values of the device; after a login, Read lays those of the
 * service over them, takes a snapshot into known and only then tells listeners. Setters change a
 * field, mark the settings as modified if the value differs, and store or dispatch where needed.
 * Record turns the current state into the JSON that Read understands.
 */
#include "profile/Settings.h"

#include <nlohmann/json.hpp>

#include "connection/preferences/CookieService.h"
#include "core/config/AppConfig.h"
#include "runtime/draw/Drawing.h"
#include "wiring/EventDispatcher.h"

namespace pino {

namespace {

// Stored numbers may be damaged, or come from a newer client.
template <class E>
E ToMember(int number, E last, E fallback = E(0)) {
    // Needs an enum numbered from 0 without gaps, with last as its highest member. For
    // QualitySetting with the fallback MEDIUM, 2 gives HIGH, while 3 and -1 give MEDIUM.
    return number >= 0 && number <= static_cast<int>(last) ? E(number) : fallback;
}

SoundSetting ToSound(int number) {
    return ToMember(number, SoundSetting::MUTE);
}
CardDeck ToDeck(int number) {
    return ToMember(number, CardDeck::QV_PINOCHLE);
}

ChatSetting ToChat(const Json& value) {
    // Searched rather than compared, so extra characters do no harm. Text with neither word, such
    // as "quickchat", gives QUICKCHAT.
    const std::string text = ToText(value);
    if (text.find("true") != text.npos) return ChatSetting::ON;
    return text.find("false") != text.npos ? ChatSetting::OFF : ChatSetting::QUICKCHAT;
}

} // namespace

// Writes the fields directly: nothing is dispatched and isModified stays as it is.
void Settings::ReadDevice() {
    sound = ToSound(cookies->GetInt(CookieType::SETTINGS_SOUND));
    deck = ToDeck(cookies->GetInt(CookieType::SETTINGS_DECK));
    sortMode =
        ToMember(cookies->GetInt(CookieType::SETTINGS_SORT_MODE), CardSortMode::RANDOM, CardSortMode::NORMAL);
    quality =
        ToMember(cookies->GetInt(CookieType::SETTINGS_QUALITY), QualitySetting::HIGH, QualitySetting::MEDIUM);
}

void Settings::OnInjected() {
    ReadDevice();
    sounds->Configure(sound);
    world->System<Drawing>().SetEffects(quality != QualitySetting::LOW);
}

void Settings::Read(const Json& all) {
    ReadDevice(); // another player may have come
    const auto isOn = [&](const char* name) { return ReadInt(all, name) == 1 || ReadText(all, name) == "true"; };
    // Tells a missing value from a stored 0: without quickPlayMaxBet the result is 10, but a
    // stored 0 stays 0.
    const auto readOr = [&](const char* name, int missing) {
        return Member(all, name).is_null() ? missing : ReadInt(all, name);
    };
    // Without an order from the service, the one of this device stays.
    if (const std::string order = ReadText(all, "suitOrder"); !order.empty()) {
        sortMode = ToCardSortMode(order);
        cookies->SetInt(CookieType::SETTINGS_SORT_MODE, static_cast<int>(sortMode));
    }
    termsConfirmed = isOn("termsConfirmed");
    // Missing counts as on, unlike the other switches.
    usesHostSkin = Member(all, "showHostSkin").is_null() || isOn("showHostSkin");
    miniSlotsBet = ReadInt(all, "minislotsBet");
    quickPlayMaxBet = readOr("quickPlayMaxBet", 10);
    quickPlayPlayers = readOr("quickPlayPlayers", -1);
    quickPlayAllowsCustomRules = isOn("quickPlayAllowCustomRules");
    chat = ToChat(Member(all, "chatStatus"));
    hidesTutorialQuestion = isOn("hideTutorialQuestion");
    sound = ToSound(ReadInt(all, config->IsMobileFlow() ? "mobileSoundSetting" : "desktopSoundSetting"));
    isDeckKnown = !Member(all, "card_deck").is_null();
    if (isDeckKnown) deck = ToDeck(ReadInt(all, "card_deck"));
    // Must come before Tell: if a listener changes a setting, that change is marked as modified,
    // and known still holds the state from before it.
    isModified = false;
    known = {Record()};
    Tell();
}

std::string Settings::Record() const {
    // Indexed by ChatSetting, so the order must follow the enum: QUICKCHAT is 2 and gives
    // "quickchat".
    constexpr const char* chats[] = {"true", "false", "quickchat"};
    return Json{{"showHostSkin", usesHostSkin},
                {"termsConfirmed", AreTermsConfirmed()},
                {"card_deck", int(deck)},
                {"chatStatus", chats[int(chat)]},
                {"minislotsBet", miniSlotsBet},
                {"hideTutorialQuestion", hidesTutorialQuestion},
                {"quickPlayMaxBet", quickPlayMaxBet},
                {"quickPlayPlayers", quickPlayPlayers},
                {"quickPlayAllowCustomRules", quickPlayAllowsCustomRules},
                {"suitOrder", ToSuitOrder(sortMode)},
                {config->IsMobileFlow() ? "mobileSoundSetting" : "desktopSoundSetting", int(sound)}}
        .dump();
}

void Settings::KeepUnsent() {
    cookies->SetString(CookieType::UNSENT_SETTINGS, Json{{"from", known}, {"to", Record()}}.dump());
}

void Settings::Tell() {
    if (isDeckKnown) onDeckReceived.Dispatch(deck);
    // The same value again leaves isModified alone, but configures the sounds, stores the number
    // and dispatches SOUND_CHANGED.
    SetSound(sound);
}

void Settings::SetSound(SoundSetting value) {
    Change(sound, value);
    sounds->Configure(value);
    cookies->SetInt(CookieType::SETTINGS_SOUND, static_cast<int>(value));
    dispatcher->Dispatch(SettingsEvent::SOUND_CHANGED);
}

void Settings::SetDeck(CardDeck value) {
    Change(deck, value);
    cookies->SetInt(CookieType::SETTINGS_DECK, static_cast<int>(value));
    dispatcher->Dispatch(SettingsEvent::DECK_CHANGED);
}

void Settings::SetSortMode(CardSortMode value) {
    Change(sortMode, value);
    cookies->SetInt(CookieType::SETTINGS_SORT_MODE, static_cast<int>(value));
}

void Settings::SetQuality(QualitySetting value) {
    // Does not use Change, because Record leaves the quality out and there is nothing to send.
    quality = value;
    world->System<Drawing>().SetEffects(quality != QualitySetting::LOW);
    cookies->SetInt(CookieType::SETTINGS_QUALITY, static_cast<int>(value));
}

bool Settings::AreTermsConfirmed() const {
    // Until a value is known, the terms count as confirmed in the mobile flow and as unconfirmed
    // elsewhere.
    return termsConfirmed.value_or(config->IsMobileFlow());
}

void Settings::SetTermsConfirmed(bool value) {
    // Compares with the effective value, before it is overwritten: in the mobile flow, a first
    // true changes nothing for the service.
    isModified |= AreTermsConfirmed() != value;
    termsConfirmed = value;
    dispatcher->Dispatch(SettingsEvent::ACCEPT_TERMS_CHANGED);
}

void Settings::SetHidesTutorialQuestion(bool value) {
    Change(hidesTutorialQuestion, value);
    dispatcher->Dispatch(SettingsEvent::TUTORIAL_SEEN_CHANGED);
}

void Settings::SetMiniSlotsBet(int value) {
    Change(miniSlotsBet, value);
    dispatcher->Dispatch(SettingsEvent::MINISLOTS_BET_CHANGED);
}

} // namespace pino
