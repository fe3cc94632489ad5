// Which cards are shown after the login, and what happens when their pictures don't come.
#include <gtest/gtest.h>
#include <nlohmann/json.hpp>

#include "connection/preferences/CookieService.h"
#include "connection/server/IServer.h"
#include "connection/user/KavrinUser.h"
#include "core/assets/ImageService.h"
#include "core/config/ClientSetup.h"
#include "core/scenes/RoomModel.h"
#include "core/screens/ScreenModel.h"
#include "events/AppEvent.h"
#include "events/LevelEvent.h"
#include "events/LobbyButtonEvent.h"
#include "events/ProfileEvent.h"
#include "events/SettingsEvent.h"
#include "game/cards/CardAtlas.h"
#include "game/table/GameModel.h"
#include "profile/Settings.h"
#include "profile/decks/DeckCommands.h"
#include "profile/decks/DecksView.h"
#include "profile/items/ItemPictures.h"
#include "profile/levels/Leveling.h"
#include "protocol/GameMessages.h"
#include "runtime/input/Toggle.h"
#include "runtime/text/Localisation.h"
#include "support/ClientDriver.h"

namespace pino {
namespace {

// Each test has to call Enter first, because there is no client before it and the helpers below it
// use the driver unasked.
struct DecksTest : testing::Test {
    // Replaces the driver with a fresh client, so a test may enter several times and starts anew
    // each time. The switch for the pictures is set before the first popup is answered, so that it
    // already holds on the way to the lobby. A failing ASSERT leaves only this method, not the
    // test that called it.
    void Enter(const std::string& language, bool hasAssets = true) {
        driver = std::make_unique<ClientDriver>(ClientSetup{.language = language});
        driver->Service().switches.hasAssets = hasAssets;
        driver->Click("POPUP_ASK_FOR_PROFILE/Button_Cancel");
        const auto isInLobby = [&] { return driver->Shared<RoomModel>().currentRoom == RoomType::LOBBY; };
        ASSERT_TRUE(driver->RunUntil(isInLobby, 20));
        driver->Run(1);
    }
    // Reads what the service holds for the player and not what the client believes, so it also
    // shows whether a choice was sent. It gives -1 as long as the account has no card_deck.
    int StoredDeck() {
        const std::string name = driver->Shared<IServer>().MyName();
        return Json::parse(driver->Service().FindPlayer(name)->account->settings).value("card_deck", -1);
    }
    CardAtlas& Cards() { return driver->client.GetWorld().System<CardAtlas>(); }
    std::string Translate(const char* term) {
        return driver->client.GetWorld().System<Localisation>().Translate(term);
    }
    std::unique_ptr<ClientDriver> driver;
};

TEST_F(DecksTest, TheLanguageDecidesUntilThePlayerDoes) {
    // The name of a card follows the deck as well as the language: a German player reads "Ober"
    // with QV_PINOCHLE, but "Dame" with AMERICAN_POKER, as the next test shows.
    const std::tuple<const char*, Atlases, CardDeck, const char*> cases[] = {
        {"de", Atlases::DECK_QV_PINOCHLE, CardDeck::QV_PINOCHLE, "Ober"},
        {"en", Atlases::DECK_AMERICAN_POKER, CardDeck::AMERICAN_POKER, "Queen"}};
    for (const auto& [language, atlas, deck, queen] : cases) {
        Enter(language);
        EXPECT_EQ(driver->Shared<DeckInUse>().atlas, atlas);
        EXPECT_TRUE(Cards().IsLoaded());
        EXPECT_EQ(StoredDeck(), int(deck));
        EXPECT_EQ(Translate("lang/card/values/queen"), queen);
    }
}

TEST_F(DecksTest, TheLastChoiceCounts) {
    Enter("de");
    driver->Shared<CookieService>().SetBool(CookieType::DECK_SELECTED, true);
    // No time passes between the two choices, so the second comes while the first may still be
    // loading. Picture, account and names must all end at the second.
    driver->Dispatch(AppEvent::DECK_SELECTED, CardDeck::QV_FRENCH);
    driver->Dispatch(AppEvent::DECK_SELECTED, CardDeck::AMERICAN_POKER);
    driver->Run(1);
    EXPECT_EQ(driver->Shared<DeckInUse>().atlas, Atlases::DECK_AMERICAN_POKER);
    EXPECT_EQ(StoredDeck(), int(CardDeck::AMERICAN_POKER));
    EXPECT_EQ(Translate("lang/card/values/queen"), "Dame");
}

TEST_F(DecksTest, WhatIsPressedIsUsedOrOffered) {
    Enter("de");
    std::vector<std::pair<CardDeck, DeckButtonType>> heard;
    for (const LobbyButtonEvent event : {LobbyButtonEvent::DECK, LobbyButtonEvent::DECK_PURCHASE})
        driver->client.Context().dispatcher.AddListener(event, this, [&](const Event& told) {
            const auto& data = told.Data<DeckButtonData>();
            // Compares two truths, so it fails both when a locked deck is reported as DECK and
            // when a usable one is reported as DECK_PURCHASE.
            EXPECT_EQ(told.Key() == LobbyButtonEvent::DECK_PURCHASE, data.deckButtonType == DeckButtonType::LOCKED);
            heard.emplace_back(data.cardDeck, data.deckButtonType);
        });
    // The number is the place among the buttons in the popup, not the value of the deck: 2 is
    // QV_FRENCH, 7 ASS_TOURNAMENT and 8 ASS_GERMAN. The popup is looked up at every press, since
    // it is closed and opened again in between.
    const auto press = [&](std::size_t number) {
        auto& toggle = driver->WaitFor("POPUP_SETTINGS_DESKTOP").GetAllInChildren<DeckButtonView>()[number]->Object().Require<Toggle>();
        toggle.SetOn(true);
        EXPECT_TRUE(toggle.IsOn()) << "also a locked one";
    };
    driver->Click("Button_Settings");
    driver->Run(1);
    // Opening the settings marks the deck in use, and that must not count as a press.
    EXPECT_TRUE(heard.empty());
    press(2), press(8);
    driver->Click("POPUP_SETTINGS_DESKTOP/Button_Close");
    driver->Run(1);
    // With this many rounds the time for trying is over. The settings are opened again afterwards,
    // and a deck that isn't owned is then LOCKED instead of DEMO.
    driver->Shared<KavrinUser>().SetRoundsPlayed(Inventory::DEMO_MODE_CONDITION);
    driver->Click("Button_Settings");
    driver->Run(1);
    press(7);
    driver->Run(1);
    EXPECT_FALSE(driver->FindShown("POPUP_SETTINGS_DESKTOP")) << "the shop has opened";
    // The press on the locked deck leaves the one that was pressed before it.
    EXPECT_EQ(driver->Shared<Settings>().Deck(), CardDeck::ASS_GERMAN);
    using enum DeckButtonType;
    EXPECT_EQ(heard, (std::vector<std::pair<CardDeck, DeckButtonType>>{
                         {CardDeck::QV_FRENCH, UNLOCKED}, {CardDeck::ASS_GERMAN, DEMO}, {CardDeck::ASS_TOURNAMENT, LOCKED}}));
}

TEST_F(DecksTest, ALoginKeepsWhatWasChosenOnAnotherDevice) {
    Enter("de");
    // Some time passes before the button is awaited, or the one of the old lobby could be found
    // and the login would not have happened yet.
    const auto restart = [&] {
        driver->Dispatch(AppEvent::RESTART);
        driver->Run(3);
        driver->WaitFor("Button_Quickjoin", 20);
        driver->Run(2);
    };
    driver->Dispatch(AppEvent::LANGUAGE_SELECTED, std::string("en"));
    driver->Run(1);
    EXPECT_EQ(StoredDeck(), int(CardDeck::QV_PINOCHLE)) << "not under his eyes";
    restart();
    EXPECT_EQ(StoredDeck(), int(CardDeck::AMERICAN_POKER)) << "nobody has chosen";

    // Writes the deck straight into the account, past the client. The cookie of this device stays
    // unset, so the login can learn of the choice only from the stored value.
    const auto account = driver->Service().FindPlayer(driver->Shared<IServer>().MyName())->account;
    Json settings = Json::parse(account->settings);
    settings["card_deck"] = int(CardDeck::QV_GERMAN); // chosen elsewhere
    account->settings = settings.dump();
    ASSERT_FALSE(driver->Shared<CookieService>().GetBool(CookieType::DECK_SELECTED));
    // Has to listen before the restart. If the change of language stored its own deck here, the
    // account would hold AMERICAN_POKER and the choice would be lost before it was read.
    driver->client.Context().dispatcher.AddListener(SocketEvent::CONNECTION, this, [&] {
        driver->Dispatch(AppEvent::LANGUAGE_CHANGED); // in the form; on a slow line this comes before the login is done
    });
    restart();
    // The login notes the choice on this device too, so that the language no longer decides here.
    EXPECT_TRUE(driver->Shared<CookieService>().GetBool(CookieType::DECK_SELECTED));
    EXPECT_EQ(StoredDeck(), int(CardDeck::QV_GERMAN));
}

TEST_F(DecksTest, KeepingTheDeckOfTheLanguageIsAChoice) {
    Enter("de");
    driver->Dispatch(ProfileEvent::CUSTOMIZE, CustomizeSection::DECKS);
    // Nothing else is pressed, so the deck stays QV_PINOCHLE as before. Only the cookie can tell
    // that the player has now decided.
    driver->Click("Button_Save");
    EXPECT_TRUE(driver->Shared<CookieService>().GetBool(CookieType::DECK_SELECTED));
}

TEST_F(DecksTest, WithoutPicturesTheProgramsOwnCardsAreShown) {
    Enter("de", false);
    EXPECT_FALSE(Cards().IsLoaded());
    // A card can be had although no atlas is loaded, which is what makes playing possible without
    // pictures.
    EXPECT_TRUE(Cards().GetCard({CardSuit::HEARTS, CardValue::ACE}));
    driver->Click("POPUP_MESSAGE/Button_OK"); // tries again; in vain, but one can play
    driver->Click("POPUP_SAVE_ACCOUNT/Button_Cancel", 20); // at the second login without an account
    driver->Click("Button_Create_Table");
    // Coming back to the lobby is enough to load the missing pictures, without any message being
    // answered.
    driver->Service().switches.hasAssets = true;
    driver->Dispatch(AppEvent::ENTERED_LOBBY); // as after a table
    EXPECT_TRUE(driver->RunUntil([&] { return Cards().IsLoaded(); }, 20));

    // Now a newly chosen deck fails while the message is open. The choice itself must outlast the
    // failure, the late pictures and the login that follows the OK.
    driver->Service().switches.hasAssets = false;
    driver->Dispatch(LobbyButtonEvent::DECK, DeckButtonData{CardDeck::QV_GERMAN, DeckButtonType::UNLOCKED});
    driver->WaitFor("POPUP_MESSAGE/Button_OK");
    driver->Service().switches.hasAssets = true;
    driver->Dispatch(AppEvent::LANGUAGE_CHANGED); // a late answer: the pictures come before he has read that they didn't
    driver->Run(1);
    driver->Click("POPUP_MESSAGE/Button_OK");
    EXPECT_TRUE(driver->RunUntil([&] { return Cards().IsLoaded(); }, 20));
    EXPECT_EQ(driver->Shared<Settings>().Deck(), CardDeck::QV_GERMAN);
    driver->WaitFor("Button_Create_Table", 20); // after another login, which does not ask again whether he wants an account
    EXPECT_FALSE(driver->FindShown("POPUP_SAVE_ACCOUNT"));

    driver->Service().switches.hasAssets = false;
    auto& isInLobby = driver->Shared<ScreenModel>().isLobbyReady;
    // Set by hand to act as if he sat at a table. The message about the missing pictures has to
    // wait until the lobby is ready and entered.
    isInLobby = false;
    driver->Dispatch(AppEvent::DECK_SELECTED, CardDeck::ASS_GERMAN); // to try it
    driver->Run(2);
    EXPECT_FALSE(driver->FindShown("POPUP_MESSAGE")) << "nothing comes over his cards";
    isInLobby = true;
    driver->Dispatch(AppEvent::ENTERED_LOBBY);
    driver->WaitFor("POPUP_MESSAGE/Button_OK");
    // The message must also go when a game begins, without having been answered.
    driver->Dispatch(AppEvent::ENTERED_GAME);
    driver->WaitUntilGone("POPUP_MESSAGE");
    driver->Shared<KavrinUser>().SetRoundsPlayed(Inventory::DEMO_MODE_CONDITION);
    // Without a deck in the event nothing new is chosen, but the present one is judged again.
    // ASS_GERMAN was only on trial, so the deck of the language takes its place.
    driver->Dispatch(AppEvent::DECK_SELECTED);
    EXPECT_EQ(driver->Shared<Settings>().Deck(), CardDeck::QV_PINOCHLE) << "the time is over, though it was never seen";
}

TEST_F(DecksTest, AtATableTheHostsCardBackIsShownToWhoLikesIt) {
    Enter("en");
    auto& chosen = driver->Shared<Leveling>().selectedCardBackId;
    driver->Shared<GameModel>().hostCardBackId = "cb_3";
    // Builds the address from the id and the deck in use, and waits until there is a sprite under
    // it. Every step below takes another id, since a picture loaded earlier would let a later
    // check pass by itself.
    const auto isLoaded = [&](const char* id) {
        const std::string address = CardBackAddress(driver->Shared<ClientSetup>().AssetAddress(), id, driver->Shared<Settings>().Deck());
        return driver->RunUntil([&] { return driver->Shared<ImageService>().GetSprite(address) != nullptr; });
    };
    driver->Dispatch(LevelEvent::LOAD_CARD_BACK);
    EXPECT_TRUE(isLoaded("cb_3"));
    chosen = "cb_4";
    driver->Dispatch(LevelEvent::LOAD_CARD_BACK, AppScreen::TUTORIAL); // there he sits alone
    EXPECT_TRUE(isLoaded("cb_4"));
    chosen = "cb_5";
    // From here his own card back counts at a table too, although the host's cb_3 is still set.
    driver->Dispatch(SettingsEvent::CHANGE_USE_HOST_SKIN, false);
    driver->Dispatch(LevelEvent::LOAD_CARD_BACK);
    EXPECT_TRUE(isLoaded("cb_5"));
}

} // namespace
} // namespace pino
