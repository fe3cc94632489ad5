// What players do with their account: with the whole client and a practice service that writes letters.
#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>
#include <nlohmann/json.hpp>

#include "base/Encoding.h"
#include "connection/preferences/CookieService.h"
#include "connection/server/IServer.h"
#include "connection/user/KavrinUser.h"
#include "connection/user/LoginData.h"
#include "core/links/IDeeplinkService.h"
#include "core/scenes/RoomModel.h"
#include "core/screens/ScreenModel.h"
#include "events/CompetitionEvent.h"
#include "events/InventoryEvent.h"
#include "events/LegalEvent.h"
#include "events/LevelEvent.h"
#include "events/LobbyButtonEvent.h"
#include "events/LobbyEvent.h"
#include "events/ProfileEvent.h"
#include "events/TableEvents.h"
#include "practice/Features.h"
#include "practice/PersonalData.h"
#include "profile/Settings.h"
#include "profile/account/EditPopups.h"
#include "profile/levels/Leveling.h"
#include "profile/popup/ProfilePopup.h"
#include "runtime/draw/Picture.h"
#include "runtime/input/InputField.h"
#include "runtime/text/Text.h"
#include "support/GuestClient.h"
#include "ui/AvatarView.h"
#include "ui/inputs/MailField.h"

namespace pino {
namespace {

// Each test gets a client and a practice service made anew. The constructor registers a player
// through the same popups that he would see, with the password "first", and stops in the lobby.
// His address is not yet confirmed; tests that need it open the link in the letter or set
// LoginData themselves.
struct AccountJourney : testing::Test, ClientDriver {
    AccountJourney() : ClientDriver(ClientSetup{.language = "en"}, PracticeOptions{.isReachable = true}) {
        Click("POPUP_ASK_FOR_PROFILE/Button_OK");
        Click("Button_Register");
        Fill({{"POPUP_REGISTER/InputField_Email", "ada@example.org"},
              {"POPUP_REGISTER/InputField_Password", "first"},
              {"POPUP_REGISTER/InputField_Repeat_Password", "first"}});
        Click("POPUP_REGISTER/Button_OK");
        Click("POPUP_MESSAGE/Button_OK", 10);
        EnterLobby();
    }
    using Driver::Run;
    // Also for the new login that follows some changes. The room alone is not enough: the picture
    // must be shown before anything can be clicked, and one more second lets the lobby settle.
    void EnterLobby() {
        EXPECT_TRUE(RunUntil([&] { return Shared<RoomModel>().currentRoom == RoomType::LOBBY && FindShown("My_Picture"); }, 20));
        Run(1);
    }
    // What is typed goes to the field clicked last, so each field is clicked right before its
    // text.
    void Fill(const std::vector<std::pair<std::string, std::string>>& fields) {
        for (const auto& [field, text] : fields) {
            Click(field);
            Type(text);
        }
    }
    std::string TextOf(const std::string& name) { return WaitFor(name).Require<Text>().GetText(); }
    // Letters are kept by player and subject. at() throws if there is none, which fails the test
    // at this place.
    std::string LetterAbout(const std::string& subject) {
        return Service().House().outbox.Mails().at({std::stoi(Shared<KavrinUser>().Uid()), subject});
    }
    // Does what a browser would do: takes the address from "http" to the end of its line and asks
    // the service for it. Without a line break the rest of the letter is taken; without an address
    // substr throws.
    void OpenLinkIn(const std::string& letter) {
        const std::string address = letter.substr(letter.find("http"));
        EXPECT_EQ(Service().OnHttp({address.substr(0, address.find('\n'))})->status, 200);
    }
};

TEST_F(AccountJourney, NameAddressAndPasswordChange) {
    // The address is confirmed by the link in the letter.
    Click("My_Picture");
    Click("Button_Verify");
    EXPECT_EQ(TextOf("POPUP_VERIFY/Text_Entered_Mail"), ShownAddress("ada@example.org"));
    Click("POPUP_VERIFY/Button_Verify");
    Click("POPUP_MESSAGE/Button_OK");
    const int chips = Shared<KavrinUser>().Chips();
    Click("My_Picture");
    // The profile has to show its button before the link is opened. Only so does the client offer
    // something that the service has already settled.
    WaitFor("Button_Verify");
    OpenLinkIn(LetterAbout("address"));
    Click("Button_Verify"); // once too often: he hears that it is done, and is not asked again
    Click("POPUP_VERIFY/Button_Verify");
    Click("POPUP_MESSAGE_BACKEND_ERROR/Button_OK");
    // Confirmed by the link and asked for once more, but rewarded once.
    EXPECT_EQ(Shared<KavrinUser>().Chips(), chips + PracticeOptions().verificationReward);
    Click("My_Picture");
    WaitFor("Button_Edit_Name");
    EXPECT_FALSE(FindShown("Button_Verify"));

    // Two passwords after another: each proves the next. After a wrong one only that is typed again.
    for (const auto& [from, to] : {std::pair("first", "second"), {"wrong", "third"}}) {
        // First from "first" to "second". The next pass begins with a wrong password, is refused,
        // and then gives "second". The new password is not typed again, so the form must have kept
        // "third", which the change of address below needs.
        Click("Button_Edit_Password");
        Fill({{"Container_Old_Password", from}, {"Container_New_Password", to}, {"Container_Repeat_Password", to}});
        Click("POPUP_CHANGE_PASSWORD/Button_OK");
        if (std::string(from) == "wrong") {
            Click("POPUP_MESSAGE_BACKEND_ERROR/Button_OK");
            Click("Container_Old_Password");
            Type("second");
            Click("POPUP_CHANGE_PASSWORD/Button_OK");
        }
        Click("POPUP_MESSAGE/Button_OK");
    }
    Click("Button_Edit_Mail");
    // The blank in the first address must not count, or the two fields would differ and the form
    // would be refused.
    Fill({{"Container_New_Mail", "ada@new .org"}, {"Container_Repeat_Mail", "ada@new.org"}, {"POPUP_CHANGE_EMAIL/Container_Password", "third"}});
    Click("POPUP_CHANGE_EMAIL/Button_OK");
    Click("POPUP_MESSAGE/Button_OK");
    EXPECT_EQ(TextOf("Text_Entered_Mail"), ShownAddress("ada@new.org"));
    EXPECT_NE(LetterAbout("address").find("To: ada@new.org"), std::string::npos);
    Click("POPUP_PROFILE_DESKTOP/Button_Close");
    Click("My_Picture");
    WaitFor("Button_Verify"); // the new one, too

    // A refused name is taken back, and the clan stays beside the old one.
    Shared<KavrinUser>().Info()->clan = std::make_shared<ClanInfo>(ClanInfo{.tag = "TEE"});
    Click("Button_Edit_Name");
    // The policy is confirmed only this once; the second change of name below goes straight to the
    // form.
    Click("POPUP_GOOGLE_PLAY_POLICY/Button_Confirm");
    Fill({{"Container_Change_Name", "Lotte"}});
    // Set right before the click, because it strikes the next request to the backend, whichever
    // that is.
    Service().switches.nextBackendError = 10002;
    Click("POPUP_CHANGE_NAME/Button_OK");
    Click("POPUP_MESSAGE_BACKEND_ERROR/Button_OK");
    Click("POPUP_CHANGE_NAME/Button_Cancel");
    EXPECT_EQ(TextOf("Text_Profil_Name"), "[TEE] " + Shared<KavrinUser>().Name());

    // A name is seen at once, letter by letter, and stays after the new login that follows.
    Click("Button_Edit_Name");
    // Blanks at the ends go and those inside shrink to one. The tag must stay plain text: it is
    // shown as typed and makes nothing bold.
    Fill({{"Container_Change_Name", "  <b>Ada   L "}});
    Click("POPUP_CHANGE_NAME/Button_OK");
    Run(0.5);
    EXPECT_EQ(TextOf("Text_Entered_Name"), "<b>Ada L");
    EXPECT_EQ(Shared<KavrinUser>().Info()->name, "<b>Ada L");
    // He goes to the league while the new login is still to come. That login leads through the
    // lobby, and the league has to be open again afterwards.
    Click("POPUP_PROFILE_DESKTOP/Button_League");
    Run(2);
    EnterLobby();
    EXPECT_EQ(Shared<KavrinUser>().Name(), "<b>Ada L");
    Run(1);
    EXPECT_EQ(Shared<ScreenModel>().CompetitionScreen(), CompetitionSubScreen::LEAGUE) << "where he wanted to go";
}

TEST_F(AccountJourney, OneProfileOpensHoweverOftenItIsAskedFor) {
    Dispatch(LobbyButtonEvent::PROFILE);
    // Kept as a reference: the comparison below is by address, so a popup closed and opened anew
    // would be noticed.
    const SceneObject& first = WaitFor("POPUP_PROFILE_DESKTOP");
    Dispatch(LobbyButtonEvent::PROFILE); // he had pressed twice, and this answer is slower
    Run(1);
    EXPECT_EQ(FindShown("POPUP_PROFILE_DESKTOP"), &first) << "the second answer leaves him what he does there";
    Click("POPUP_PROFILE_DESKTOP/Button_Close");
    WaitUntilGone("POPUP_PROFILE_DESKTOP");
    Shared<LoginData>().verified = true; // so it opens at once
    // The second link arrives while the profile from the first is open, and must not leave him
    // without one.
    for (int i = 0; i < 2; ++i) {
        Shared<IDeeplinkService>().DispatchDeeplink("x:?action=goto&scene=profile"); // leaves what was being read
        Run(1.5);
    }
    EXPECT_TRUE(FindShown("POPUP_PROFILE_DESKTOP"));
}

// The new login that follows a new name waits until he has played.
TEST_F(AccountJourney, ANewNameIsKnownAtTheTable) {
    Click("Button_Quickjoin");
    // Sent while he is on his way to a table, so the login for the new name has to wait although
    // the name itself is already known.
    Dispatch(ProfileEvent::NAME_CHANGED, std::string("Ada L"));
    ASSERT_TRUE(RunUntil([&] { return Shared<RoomModel>().currentRoom == RoomType::GAME; }, 60));
    EXPECT_EQ(Shared<KavrinUser>().Name(), "Ada L");
    WaitFor("POPUP_MESSAGE_TIME_EXPIRED", 300); // he only looks on
    // Taken away by hand, so that the last WaitFor can only find a new one.
    FindShown("POPUP_MESSAGE_TIME_EXPIRED")->Destroy();
    // The server may go on using the former name for him. The client has to know itself by MyName
    // and not by the name that it shows.
    Dispatch(ServerCommandTypes::PLAYER_TIME_EXPIRED, TypedArray{Shared<IServer>().MyName()}); // which may still be the old one
    WaitFor("POPUP_MESSAGE_TIME_EXPIRED");
}

TEST_F(AccountJourney, WhoIsCalledToATableFindsWhatHeHasTyped) {
    // Otherwise the policy would be asked for before the form for the name.
    Shared<Settings>().SetTermsConfirmed(true);
    for (const auto& [event, form, place] : {std::tuple(ProfileEvent::NAME_CHANGE_REQUEST, "POPUP_CHANGE_NAME", "Container_Change_Name"),
                                             {ProfileEvent::EMAIL_BUTTON_CLICKED, "POPUP_CHANGE_EMAIL", "Container_Repeat_Mail"}}) {
        // Asks for the form as its button does, gives it half a second and reads the field. It
        // serves for the first opening and for each later one.
        const auto typed = [&] { return Dispatch(event), Run(0.5), WaitFor(place).GetInChildren<InputField>()->GetText(); };
        EXPECT_EQ(typed(), "");
        Fill({{place, "ada@n"}});
        // To a table and back. The form is then asked for again and must bring back what was
        // typed.
        for (const char* room : {"pino_1", "lobby"}) {
            Service().PutIntoRoom(*Service().FindPlayer(Shared<KavrinUser>().Name()), room);
            Run(3);
        }
        EXPECT_EQ(typed(), "ada@n");
        Click(std::string(form) + "/Button_Cancel");
        WaitUntilGone(form);
        EXPECT_EQ(typed(), "") << "he has given it up";
        Click(std::string(form) + "/Button_Cancel");
    }
}

TEST_F(AccountJourney, WhoIsCalledToATableHearsLaterThatHisPasswordHasChanged) {
    // The answer takes three seconds, and by then he has been put into a room with a table.
    Service().switches.nextFault = {.action = "standalone/change_password", .kind = PracticeSwitches::Fault::ANSWER_LATE, .seconds = 3};
    Dispatch(ProfileEvent::PASSWORD_CHANGED, PasswordChange{"first", "second"});
    Service().PutIntoRoom(*Service().FindPlayer(Shared<KavrinUser>().Name()), "pino_1");
    // Longer than the answer takes, so it has arrived. He is not disturbed at the table and hears
    // of it only in the lobby.
    Run(5);
    EXPECT_FALSE(FindShown("POPUP_MESSAGE"));
    Dispatch(GameEvent::BACK_TO_LOBBY);
    Click("POPUP_MESSAGE/Button_OK", 10);
}

TEST_F(AccountJourney, WhatWasChosenOnADeadLineStaysChosen) {
    // The items have to be there first, since FindItem is used below without a check.
    Dispatch(LevelEvent::REQUEST_ALL);
    Run(1);
    Service().switches.isGameSilent = true;
    // Chosen while the game server says nothing, so neither choice is answered before the
    // connection is given up.
    for (const char* id : {"cb_2", "tbl_1"}) Dispatch(LevelEvent::SELECT_ITEM, LevelItem(*Shared<Leveling>().FindItem(id)));
    Click("POPUP_NO_CONNECTION/Button_Reconnect", 30);
    // Before the login, which needs the server's answers.
    Service().switches.isGameSilent = false;
    Click("POPUP_LOGIN/Button_Login", 10);
    EnterLobby();
    // First what the client shows, then what the account holds. Joined into one text, card back
    // and table are compared at once.
    EXPECT_EQ(Shared<Leveling>().selectedCardBackId + Shared<Leveling>().selectedTableId, "cb_2tbl_1");
    const auto& look = Service().FindPlayer(Shared<KavrinUser>().Name())->account->look;
    EXPECT_EQ(look.cardBack + look.table, "cb_2tbl_1");
}

// He leaves before anybody knows whether his new address counts.
TEST_F(AccountJourney, ANewAddressWhoseAnswerIsLostOpensTheAccount) {
    Click("My_Picture");
    Click("Button_Edit_Mail");
    Fill({{"Container_New_Mail", "ada@new.org"}, {"Container_Repeat_Mail", "ada@new.org"}, {"POPUP_CHANGE_EMAIL/Container_Password", "wrong"}});
    Click("POPUP_CHANGE_EMAIL/Button_OK");
    Click("POPUP_MESSAGE_BACKEND_ERROR/Button_OK");
    EXPECT_TRUE(Shared<CookieService>().GetString(CookieType::NEW_USERNAME).empty()) << "refused: nobody tries to log in with it";
    Fill({{"POPUP_CHANGE_EMAIL/Container_Password", "first"}});
    // This time the request is not refused but its answer is lost, so the client can't tell which
    // address counts.
    Service().switches.nextFault = {"account/change_email"};
    Click("POPUP_CHANGE_EMAIL/Button_OK");
    Run(1);
    Dispatch(ProfileEvent::LOGOUT);
    // He types nothing here. The login must find out by itself that the new address opens the
    // account.
    Click("POPUP_LOGIN/Button_Login", 10);
    EnterLobby();
    EXPECT_EQ(Shared<LoginData>().mail, "ada@new.org");
}

// Asked in every room and by every feature, so the service must know by itself.
TEST_F(AccountJourney, ADeletedAccountLeavesNothing) {
    // Kept from the start, as the client no longer knows it once the account is gone.
    const int uid = std::stoi(Shared<KavrinUser>().Uid());
    Dispatch(LegalEvent::PRIVACY_SETTINGS);
    Click("Button_Load_Data");
    Click("POPUP_LOAD_DATA/Button_Send");
    Click("POPUP_MESSAGE/Button_OK");
    const std::string copy = LetterAbout("data");
    EXPECT_NE(copy.find("ada@example.org"), std::string::npos);
    EXPECT_NE(copy.find("balances"), std::string::npos);
    // The copy holds what is his, but nothing of how his password is kept.
    EXPECT_EQ(copy.find(Shared<LoginData>().salt), std::string::npos);

    // Goes through to the last confirmation. What follows depends on the service, which is told
    // beforehand to refuse the first time.
    const auto askToDelete = [&] {
        Dispatch(LegalEvent::PRIVACY_SETTINGS);
        Click("Button_Clear_Data");
        Click("POPUP_MESSAGE/Button_OK");
    };
    // The inviting button keeps the account, and so does Return.
    Dispatch(LegalEvent::PRIVACY_SETTINGS);
    Click("Button_Clear_Data");
    WaitFor("POPUP_MESSAGE/Button_NO");
    Run(0.4);
    Press(Key::RETURN);
    Run(0.5);
    EXPECT_FALSE(FindShown("POPUP_MESSAGE"));
    // Refused: this device still knows the way in.
    Service().switches.nextBackendError = 10002;
    askToDelete();
    Click("POPUP_MESSAGE_BACKEND_ERROR/Button_OK");
    EXPECT_EQ(Shared<CookieService>().GetString(CookieType::USERNAME), "ada@example.org");
    Run(1);
    askToDelete();
    Run(0.5);
    EXPECT_NE(TextOf("POPUP_MESSAGE/Text_Message").find("30 days"), std::string::npos);
    // Forgotten as soon as the service has agreed, before he closes the message.
    EXPECT_EQ(Shared<CookieService>().GetString(CookieType::USERNAME), "");
    Click("POPUP_MESSAGE/Button_OK");
    ASSERT_TRUE(RunUntil([&] { return Shared<LoginData>().session.empty(); }));

    auto& house = Service().House();
    // He is logged out, but the account stays until its time has come.
    EXPECT_TRUE(house.accounts.Find(uid));
    // He has neither written nor played in this test, so a letter from him and a seat in a round
    // are put in by hand. The letter must go, the round must stay.
    house.database.Run("INSERT INTO letters (uid, sender, name, text) VALUES ('99', ?, 'Ada', 'Hello')", uid);
    house.database.Run("INSERT INTO statistics_players (round_id, uid, name, game_type, is_declarer, score, cards, league_score,"
                       " rounds_played, chips, mean, deviation) VALUES (1, ?, 'Ada', 0, 0, 0, '', 0, 1, 0, 0, 0)", uid);
    // Moves the request far into the past, so that it is due without waiting for days.
    house.database.Run("UPDATE deletions SET time = 0");
    // Nobody calls the deletion here. The service has to come round to it by itself within these
    // seconds.
    Run(70);
    EXPECT_FALSE(house.accounts.Find(uid));
    EXPECT_TRUE(practice::ExportData(house.database, std::to_string(uid)).empty());
    // The letter with the copy of his data has to go as well.
    EXPECT_TRUE(house.outbox.Mails().empty());
    EXPECT_FALSE(house.database.Query("SELECT 1 FROM letters").Next());
    // Whoever played with him can still look at the round.
    auto seat = house.database.Query("SELECT uid, name FROM statistics_players WHERE round_id = 1");
    ASSERT_TRUE(seat.Next());
    // The row is still there, but uid and name together leave only a dash.
    EXPECT_EQ(seat.Text(0) + seat.Text(1), "–");
}

TEST_F(AccountJourney, AnOwnPictureIsSeenByOthers) {
    // The process id keeps tests that run side by side from writing the same file.
    const auto file = std::filesystem::temp_directory_path() / ("pino-picture-" + std::to_string(getpid()) + ".png");
    // Wider than high, so that the square picture checked below shows that it was cut or scaled.
    Pixels red(400, 300);
    for (std::size_t i = 0; i < red.data.size(); i += 4) red.data[i] = red.data[i + 3] = 255;
    ASSERT_TRUE(WritePng(red, file));
    const std::string uid = Shared<KavrinUser>().Uid();
    // What anybody gets who asks the service for his picture, whatever his own client shows.
    const auto seen = [&] { return Service().OnHttp({"http://practice/avatar_get.php?uid=" + uid})->body; };
    const std::string before = seen();
    Vec2 sent;
    client.Context().dispatcher.AddListener(LevelEvent::SAVED_AVATAR_SETTINGS, this, [&](const Event& event) {
        const Pixels& picture = *event.Data<std::shared_ptr<const Pixels>>();
        sent = {float(picture.width), float(picture.height)};
    });
    Click("My_Picture");
    WaitFor("Button_Edit_Name");
    Dispatch(ProfileEvent::NAME_CHANGED, std::string("Ada L")); // the new login that follows waits for the photo
    Run(1);
    Click("POPUP_PROFILE_DESKTOP/Avatar");
    Click("Button_Select_Image");
    Click("InputField_Place");
    // Selects what stands in the field, so that the path replaces it and is not added to it.
    Press(Key::A, {.command = true});
    Type(file.string());
    Press(Key::RETURN);
    Run(0.5);
    Click("POPUP_CUSTOMIZE_DESKTOP/Button_Save");
    Click("POPUP_GOOGLE_PLAY_POLICY/Button_Confirm");
    EXPECT_EQ(sent, Vec2(256, 256));
    WaitFor("POPUP_VERIFY_FEATURE"); // first the address
    EXPECT_EQ(seen(), before);
    Click("POPUP_VERIFY_FEATURE/Button_Verify");
    Run(2);
    Click("POPUP_MESSAGE/Button_OK");
    OpenLinkIn(LetterAbout("address"));
    Click("POPUP_CUSTOMIZE_DESKTOP/Button_Save"); // the photo is still there
    Run(2);
    EnterLobby();
    EXPECT_FALSE(Shared<Leveling>().RawAvatar()) << "the former photo would be offered until the new one is there";
    const auto picture = DecodePicture(seen());
    ASSERT_TRUE(picture);
    const std::uint8_t* middle = picture->At(64, 64);
    // Not compared exactly, since scaling and packing may shift the colours a little.
    EXPECT_TRUE(middle[0] > 200 && middle[1] < 50) << int(middle[0]);
    EXPECT_EQ(picture->At(0, 0)[3], 0); // in its shape
    EXPECT_NE(Shared<KavrinUser>().Info()->avatarUrl, "");

    // The short way: a photo, and nothing else.
    Pixels blue(100, 200);
    for (std::size_t i = 0; i < blue.data.size(); i += 4) blue.data[i + 2] = blue.data[i + 3] = 255;
    ASSERT_TRUE(WritePng(blue, file));
    // Without the profile and without a button to save: once the file is chosen, the photo is
    // sent.
    Dispatch(ProfileEvent::AVATAR_CHANGE_REQUEST, Shared<KavrinUser>().Name());
    Click("InputField_Place");
    Press(Key::A, {.command = true});
    Type(file.string());
    Press(Key::RETURN);
    Run(1);
    EXPECT_GT(DecodePicture(seen())->At(64, 64)[2], 200);
    std::filesystem::remove(file);
}

// Works without the fixture, because that would register him first. He chooses a frame as a guest,
// saves, and is led through the registration. The picture's address at the end shows that the
// choice was sent without saving again.
TEST(GuestTest, WhatHeSavesIsSavedOnceHeHasTheAccountForIt) {
    ClientDriver driver(ClientSetup{.language = "en"});
    driver.Click("POPUP_ASK_FOR_PROFILE/Button_Cancel", 10);
    driver.Click("My_Picture", 20);
    driver.Click("POPUP_PROFILE_DESKTOP/Avatar");
    driver.Run(1);
    driver.Dispatch(LevelEvent::SELECT_ITEM, LevelItem(*driver.Shared<Leveling>().FindItem("avtf_0_1")));
    driver.Click("POPUP_CUSTOMIZE_DESKTOP/Button_Save");
    driver.Click("POPUP_CLAIM_SELECTION/Button_Mail");
    for (const auto& [field, text] : {std::pair("Email", "ada@example.org"), {"Password", "first"}, {"Repeat_Password", "first"}}) {
        driver.Click(std::string("POPUP_REGISTER/InputField_") + field);
        driver.Type(text);
    }
    driver.Click("POPUP_REGISTER/Button_OK");
    driver.Click("POPUP_MESSAGE/Button_OK", 10);
    driver.Click("POPUP_GOOGLE_PLAY_POLICY/Button_Confirm", 10);
    EXPECT_TRUE(driver.RunUntil([&] { return !driver.Shared<KavrinUser>().Info()->avatarUrl.empty(); }, 10));
}

TEST_F(AccountJourney, OthersSeeHimAndAnotherDeviceKnowsHim) {
    OpenLinkIn(LetterAbout("address"));
    const std::string uid = Shared<KavrinUser>().Uid();
    // A second client at the same service, with its own login and settings. Only what goes through
    // the service can reach it.
    GuestClient friendly(*this, ClientSetup{.language = "en"});
    Driver& other = friendly.driver;
    other.Click("POPUP_ASK_FOR_PROFILE/Button_Cancel", 15);
    other.WaitFor("My_Picture", 30);
    other.Run(1);
    friendly.Shared<KavrinUser>().friends = {uid};
    other.Click("Button_Friends");
    other.Run(2);
    // Looks for him among all the pictures that the other client holds, and returns the player
    // behind one, or null. Asked again each time, it shows what that client knows at the moment.
    const auto seen = [&]() -> std::shared_ptr<PlayerInfo> {
        for (const auto& root : friendly.client.GetWorld().Roots())
            for (const AvatarView* avatar : root->GetAllInChildren<AvatarView>(false))
                if (const auto player = avatar->Player(); player && player->uid == uid) return player;
        return nullptr;
    };
    // Must stop here if he is missing, as the later calls use the result without a check.
    ASSERT_TRUE(seen());
    std::vector<std::string> profiles;
    friendly.client.Context().dispatcher.AddListener(LobbyEvent::BUDDIES_RECEIVED, this, [&](const Event& event) {
        for (const auto& player : event.Data<std::vector<std::shared_ptr<PlayerInfo>>>()) profiles.push_back(player->name);
    });
    friendly.client.Context().dispatcher.Dispatch(LobbyEvent::BUDDIES_REQUESTED);
    other.Run(1);
    // Exactly one entry: he is named once, and nobody else is.
    EXPECT_EQ(profiles, std::vector{Shared<KavrinUser>().Name()});

    // Nobody asks again: he hears of it. The face stays.
    const auto picture = [&] { return Service().OnHttp({"http://practice/pictures/" + uid + ".png"})->body; };
    const std::string before = picture();
    Click("My_Picture");
    Click("Button_Edit_Name");
    Click("POPUP_GOOGLE_PLAY_POLICY/Button_Confirm");
    Fill({{"Container_Change_Name", "Countess"}});
    Click("POPUP_CHANGE_NAME/Button_OK");
    // The other client sends no request in this second, so the new name has to be told to it.
    other.Run(1);
    EXPECT_EQ(picture(), before);
    EXPECT_EQ(seen()->name, "Countess");
    Click("POPUP_PROFILE_DESKTOP/Button_Close");
    Run(2);
    EnterLobby();

    // What he likes, and a frame, which counts once it is saved.
    const auto choose = [&](const char* id) {
        const LevelItem* item = Shared<Leveling>().FindItem(id);
        ASSERT_TRUE(item) << id;
        Dispatch(LevelEvent::SELECT_ITEM, LevelItem(*item));
    };
    Dispatch(LevelEvent::REQUEST_ALL);
    Run(1);
    choose("cb_2"), choose("tbl_1");
    Dispatch(InventoryEvent::SELECT_DECK, std::string("deck2"));
    Dispatch(SettingsEvent::CHANGE_CHAT, ChatSetting::QUICKCHAT);
    Dispatch(SettingsEvent::CHANGE_SORT, true);
    Dispatch(SettingsEvent::CHANGE_QUICK_PLAY_MAX_BET, 500);
    Dispatch(SettingsEvent::UPDATE);
    Run(1);
    Click("My_Picture");
    Click("POPUP_PROFILE_DESKTOP/Avatar");
    Run(1);
    choose("avtf_0_1");
    // Changing to the cards drops the frame that was only tried on, so it is chosen again below.
    Click("POPUP_CUSTOMIZE_DESKTOP/Button_Cards");
    Run(0.5);
    EXPECT_EQ(Shared<Leveling>().selectedFrame, "avtf_0_0"); // it was not saved
    Click("POPUP_CUSTOMIZE_DESKTOP/Button_Avatar");
    choose("avtf_0_1");
    Shared<LoginData>().verified = false; // as after each start; the question about it fails
    Service().switches.nextBackendError = 10023;
    Click("POPUP_CUSTOMIZE_DESKTOP/Button_Save");
    Click("POPUP_MESSAGE_BACKEND_ERROR/Button_OK");
    Run(1);
    EXPECT_FALSE(FindShown("POPUP_VERIFY_FEATURE")) << "nobody knows whether he must";
    Click("POPUP_CUSTOMIZE_DESKTOP/Button_Close");
    Run(1);
    // Refused and closed without saving, so the former frame still counts.
    EXPECT_EQ(Shared<Leveling>().selectedFrame, "avtf_0_0");
    Click("POPUP_PROFILE_DESKTOP/Avatar");
    Run(1);
    choose("avtf_0_1");
    Click("POPUP_CUSTOMIZE_DESKTOP/Button_Save");
    Run(3);
    EnterLobby();
    EXPECT_TRUE(other.RunUntil([&] { return !seen()->avatarUrl.empty(); }, 10)); // it has slept meanwhile

    friendly.client.Context().dispatcher.Dispatch(ProfileEvent::LOGOUT);
    for (const auto& [field, text] : {std::pair("InputField_Mail", "ada@example.org"), {"InputField_Password", "first"}}) {
        other.Click(field, 10);
        // Whatever the login form still holds from earlier is replaced.
        other.Press(Key::A, {.command = true});
        other.Type(text);
    }
    other.Click("Button_Login");
    EXPECT_TRUE(other.RunUntil([&] { return friendly.Shared<KavrinUser>().Uid() == uid && other.FindShown("My_Picture"); }, 20));
    other.Run(2);
    // None of this was set on the second client, so it must have come with the account.
    const auto& look = friendly.Shared<Leveling>();
    EXPECT_EQ(friendly.Shared<KavrinUser>().Name(), "Countess");
    EXPECT_EQ(look.selectedCardBackId + look.selectedTableId + look.selectedFrame, "cb_2tbl_1avtf_0_1");
    const auto& settings = friendly.Shared<Settings>();
    EXPECT_EQ(int(settings.Deck()), 2);
    EXPECT_EQ(settings.Chat(), ChatSetting::QUICKCHAT);
    EXPECT_EQ(settings.SortMode(), CardSortMode::ALTERNATE_COLORS);
    EXPECT_EQ(settings.QuickPlayMaxBet(), 500);
}

// What the game server tells of somebody's play, as far as it can be read.
TEST_F(AccountJourney, ADamagedProfileIsReported) {
    // A reference, so the loop sees each change to the user. The cases build on one another and
    // can't change places.
    const auto& user = Shared<KavrinUser>();
    const std::string name = EncodeBase64(user.Name());
    LeagueEloScoreData change;
    client.Context().dispatcher.AddListener(CompetitionEvent::ELO_SCORE_UPDATED, &change,
                                            [&](const Event& event) { change = event.Data<LeagueEloScoreData>(); });
    // A complete answer counts. One with another name changes nothing and is not reported, so 12.5
    // stays. Without a readable skill, or with a field too few, the skill becomes 0 and a report
    // names what was wrong.
    const struct {
        TypedArray answer;
        double skill;
        std::string complaint;
    } cases[]{{TypedArray{name, 0, 12.5f, 0.5f, 7, 1200}, 12.5, ""},
              {TypedArray{EncodeBase64("Somebody else"), 0, 30.f, 0.5f, 7, 1200}, 12.5, ""},
              {TypedArray{name, 0, nullptr, 0.5f, 7, 1300}, 0, "SCORE"},
              {TypedArray{name, 0, 30.f, 0.5f, 7}, 0, "ELO/NAME"}};
    for (const auto& [answer, skill, complaint] : cases) {
        // Reports add up over the cases, so each is judged by what came after this.
        const auto known = Service().Features().reports.Log().size();
        Dispatch(ProfileEvent::UPDATE_REQUEST);
        Service().FindPlayer(user.Name())->Send(ServerCommandTypes::GET_PLAYER_PROFILE, answer);
        Run(1); // the service answers, too
        EXPECT_EQ(user.skill, skill) << complaint;
        EXPECT_EQ(user.Info()->skill, skill) << "as his own card shows it";
        const auto& log = Service().Features().reports.Log();
        ASSERT_EQ(log.size() - known, complaint.empty() ? 0 : 1);
        if (!complaint.empty()) EXPECT_NE(log.back().trace.find(complaint), std::string::npos) << log.back().trace;
    }
    // From the third answer: its rating counts although its skill could not be read, and the
    // fourth brought none.
    EXPECT_EQ(user.elo, 1300);
    // Compared with the beginning of the evening, but for the rating.
    EXPECT_EQ(std::tuple(change.oldElo, change.newElo, change.oldScore, change.newScore), std::tuple(1200, 1300, 0, 7));
}

TEST(ProfileContainers, DependOnTheAccount) {
    using enum TemplateId;
    // The list for a confirmed account without a clan. The others are built from it, so each
    // expectation shows only its difference.
    const std::vector<TemplateId> claimed{CONTAINER_BASIC_DETAILS, DIVIDING_LINE, CONTAINER_CUSTOMIZE, DIVIDING_LINE,
                                          CONTAINER_PERSONAL_DATA, DIVIDING_LINE, CONTAINER_SOCIAL};
    const auto with = [&](std::size_t at, TemplateId id) {
        auto list = claimed;
        list.insert(list.begin() + long(at), id);
        return list;
    };
    EXPECT_EQ(ProfileContainers({.verified = true}), claimed);
    // Position 3 lies between the customizing and the second line, so the request to confirm needs
    // no line of its own.
    EXPECT_EQ(ProfileContainers({}), with(3, CONTAINER_VERIFY));
    auto anonymous = claimed;
    // Position 4 held the personal data, which a guest does not have. He is not asked to confirm
    // an address either.
    anonymous[4] = CONTAINER_CLAIM_ANONYMOUS;
    EXPECT_EQ(ProfileContainers({.isAnonymous = true}), anonymous);
    auto inClan = with(0, CONTAINER_BASIC_CLANS);
    // The clan at the front has moved everything on by one, so position 1 is the former first
    // container.
    inClan[1] = CONTAINER_DETAILS;
    EXPECT_EQ(ProfileContainers({.verified = true, .hasClan = true}), inClan);
}

TEST(AccountEdits, NamesAreCleaned) {
    // Tabs and Unicode spaces count like blanks: at the ends they vanish, and a run inside becomes
    // one blank. Letters beyond ASCII stay whole, and an empty name stays empty.
    for (const auto& [typed, cleaned] : {std::pair("  a \t b ", "a b"), {" ab ", "ab"}, {"\xc2\xa0Zoë\xe2\x80\x83K", "Zoë K"}, {"", ""}})
        EXPECT_EQ(CleanName(typed), cleaned);
}

} // namespace
} // namespace pino
