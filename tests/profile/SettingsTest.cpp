/*
 * Checks how Settings merges what the account sends, what the device remembers in cookies and what
 * the player changes. The context keeps its stores in memory and records the deck whenever a
 * change event finds the settings modified. Reading from the server must leave them unmodified,
 * while a change by the player may mark them for upload.
 */
#include <gtest/gtest.h>
#include <nlohmann/json.hpp>

#include "connection/preferences/CookieService.h"
#include "connection/preferences/ICookieBridge.h"
#include "connection/preferences/PreferenceStore.h"
#include "core/CoreServices.h"
#include "core/config/ClientSetup.h"
#include "profile/Settings.h"
#include "runtime/layout/Screen.h"
#include "wiring/BaseContext.h"

namespace pino {
namespace {

class SettingsContext : public BaseContext {
public:
    SettingsContext() : BaseContext(ContextType::APP) {}
    std::vector<int> uploads; // the deck at each event that would upload

protected:
    void mapBindings() override {
        BindCoreServices(*this);
        Bind<IPreferenceStore>().To<MemoryStore<IPreferenceStore>>().ToSingleton();
        Bind<ISecretStore>().To<MemoryStore<ISecretStore>>().ToSingleton();
        Bind<ICookieBridge>().To<NoCookieBridge>().ToSingleton();
        Bind<ClientSetup>();
        Bind<CookieService>().ToSingleton();
        Bind<Settings>().ToSingleton();
        // The check for IsModified separates changes by the player from values just read, which
        // raise no upload.
        dispatcher.AddListener(SettingsEvent::SOUND_CHANGED, this, [this] {
            if (const auto settings = GetInstance<Settings>(); settings->IsModified())
                uploads.push_back(static_cast<int>(settings->Deck()));
        });
    }
};
class SettingsRoot : public BaseRoot {};

// The order of the members matters: the world refers to the clock, and the context lives in the
// world. Settings are not fetched here but in LoadSettings, so that a test can fill the cookies
// before the singleton is created.
struct SettingsTest : testing::Test {
    Clock clock;
    World world{clock};
    SettingsContext& context =
        StartContext<SettingsContext>(world.CreateRoot("root").AddComponent<SettingsRoot>());
    std::shared_ptr<CookieService> cookies = context.GetInstance<CookieService>();
    std::shared_ptr<Settings> settings;
    void LoadSettings() { settings = context.GetInstance<Settings>(); }
};

TEST_F(SettingsTest, AnEmptyAnswerGivesDefaults) {
    LoadSettings();
    settings->SetDeck(CardDeck::AMERICAN_POKER);
    settings->Read(Json::object());
    EXPECT_EQ(settings->QuickPlayMaxBet(), 10);
    EXPECT_EQ(settings->QuickPlayPlayers(), -1);
    EXPECT_TRUE(settings->UsesHostSkin());
    EXPECT_FALSE(settings->AreTermsConfirmed());
    EXPECT_EQ(settings->Chat(), ChatSetting::QUICKCHAT);
    EXPECT_EQ(settings->Sound(), SoundSetting::SOUND_ONLY);
    // The deck is the exception: an answer without card_deck keeps the one chosen before instead
    // of a default.
    EXPECT_EQ(settings->Deck(), CardDeck::AMERICAN_POKER);
}

TEST_F(SettingsTest, ReadsNumbersTextsAndBooleans) {
    LoadSettings();
    for (const char* flow : {"desktop", "mobile"}) {
        world.System<Screen>().SetMobile(flow == std::string("mobile"));
        // Numbers and switches may come as text, so "0" is false and "7" is 7. Sound is stored
        // separately for desktop and mobile: the key of the current flow gives MUTE, and the 1
        // under the other key must be ignored.
        settings->Read(
            Json{{"chatStatus", true},
                 {"showHostSkin", "0"},
                 {"termsConfirmed", "1"},
                 {"minislotsBet", "7"},
                 {std::string(flow) + "SoundSetting", "3"},
                 {flow == std::string("mobile") ? "desktopSoundSetting" : "mobileSoundSetting", 1}});
        EXPECT_EQ(settings->Chat(), ChatSetting::ON);
        EXPECT_FALSE(settings->UsesHostSkin());
        EXPECT_TRUE(settings->AreTermsConfirmed());
        EXPECT_EQ(settings->MiniSlotsBet(), 7);
        EXPECT_EQ(settings->Sound(), SoundSetting::MUTE) << flow;
    }
    // 99 is no known deck and must not be taken over as it stands.
    settings->Read(Json{{"card_deck", 99}, {"desktopSoundSetting", -1}});
    EXPECT_EQ(settings->Deck(), CardDeck::QV_FRENCH);
}

// What another device has chosen wins, and is not sent back.
TEST_F(SettingsTest, ALoginBringsDeckAndSortingOfTheAccount) {
    // These have to be set before LoadSettings, because they are the starting values: deck 10
    // here, until the account answers with 12.
    cookies->SetInt(CookieType::SETTINGS_DECK, 10);
    cookies->SetInt(CookieType::SETTINGS_SORT_MODE, static_cast<int>(CardSortMode::NORMAL));
    LoadSettings();
    EXPECT_EQ(static_cast<int>(settings->Deck()), 10);

    settings->Read(Json{{"card_deck", "12"}, {"suitOrder", "3120"}, {"desktopSoundSetting", 2}});
    EXPECT_EQ(static_cast<int>(settings->Deck()), 12);
    // Without suitOrder the sorting from the previous answer stays; it falls back neither to a
    // default nor to the NORMAL set at the start.
    settings->Read(Json{{"card_deck", "12"}, {"desktopSoundSetting", 2}}); // never stored: the device knows
    EXPECT_EQ(settings->SortMode(), CardSortMode::ALTERNATE_COLORS);
    EXPECT_FALSE(settings->IsModified());
    EXPECT_TRUE(context.uploads.empty());

    // A change by the player raises one upload, which carries deck 12, and is written to the
    // cookie as well.
    settings->SetSound(SoundSetting::MUTE);
    EXPECT_EQ(context.uploads, std::vector{12});
    EXPECT_EQ(cookies->GetInt(CookieType::SETTINGS_SOUND), 3);
    settings->Synchronized();
    // After Synchronized nothing is left to upload, and neither of these two settings marks the
    // object as modified again.
    settings->SetQuality(QualitySetting::HIGH);
    settings->SetMiniSlotsBet(0);
    EXPECT_FALSE(settings->IsModified());
}

} // namespace
} // namespace pino
