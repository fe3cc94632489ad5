/*
 * Plays a client against practice services and checks what becomes of friends, ignored players,
 * recent players, searches, invitations and shared pictures. Each test builds its own driver,
 * starts something with a dispatched event, a click or a change made straight in the practice
 * house, and lets time pass with Run. Then it compares the shared models, such as KavrinUser and
 * Contacts, with what the scene shows. Faults and silences are switched on before the request they
 * are meant for, so the order of these lines is part of each case. Several checks look at one
 * moment between two events, so the lengths of the runs matter as well.
 */
#include <gmock/gmock.h>

#include "base/Crypto.h"
#include "connection/server/IServer.h"
#include "connection/user/Contacts.h"
#include "core/assets/Library.h"
#include "core/links/KavrinShare.h"
#include "core/links/WebService.h"
#include "events/AppEvent.h"
#include "events/ChatEvent.h"
#include "events/FacebookEvent.h"
#include "events/LobbyButtonEvent.h"
#include "events/PlayerEvent.h"
#include "events/ProfileEvent.h"
#include "events/ScreenEvent.h"
#include "game/table/RecentPlayersModel.h"
#include "integrations/social/IFacebookService.h"
#include "people/chat/ChatModel.h"
#include "practice/Control.h"
#include "practice/lobby/Lobby.h"
#include "runtime/input/Button.h"
#include "runtime/input/InputField.h"
#include "runtime/input/Toggle.h"
#include "runtime/layout/RecyclingList.h"
#include "runtime/layout/Screen.h"
#include "social/Talker.h"
#include "ui/Labels.h"
#include "ui/players/SkillRatingView.h"

namespace pino {
namespace {

using testing::ElementsAre;
using Kind = practice::Relations::Kind;

// No list yet and an empty list both come out as an empty vector. A check through this helper
// therefore can't tell "not known" from "nobody".
std::vector<std::string> Uids(const std::optional<std::vector<RequestedPlayer>>& players) {
    std::vector<std::string> uids;
    for (const auto& player : players.value_or(std::vector<RequestedPlayer>())) uids.push_back(player.Uid());
    return uids;
}

// The insets leave 844 - 47 - 47 = 750 by 390 - 21 = 369 for the layout. The card must fit in
// there without squeezing the name below a height of 20 or the rating below 14.
TEST(FriendsTest, APlayersCardIsReadableWhereANotchLeavesLittleHeight) {
    Talker driver;
    auto& screen = driver.client.GetWorld().System<Screen>();
    screen.SetMobile(true);
    screen.SetSize({844, 390});
    screen.SetSafeInsets({.left = 47, .bottom = 21, .right = 47});
    driver.Dispatch(PlayerEvent::PLAYER_CLICKED, driver.Info(*driver.People().Computers().front()));
    driver.Run(1);
    const SceneObject& card = driver.WaitFor("POPUP_PLAYER_INFO");
    EXPECT_GE(RequireChild(card, "Text_Name").Size().y, 20);
    EXPECT_GE(card.GetInChildren<SkillRatingView>()->Object().Size().y, 14);
}

TEST(FriendsTest, APlayerBecomesAFriendOrIsIgnored) {
    Talker driver;
    const practice::Player& anna = *driver.People().Computers().front();
    auto& user = driver.Shared<KavrinUser>();
    // Looks only below the player's card, so a button of the same name elsewhere on the screen
    // doesn't count.
    const auto isShown = [&](const char* button) { return driver.FindShown(std::string("POPUP_PLAYER_INFO/") + button) != nullptr; };
    driver.Dispatch(PlayerEvent::PLAYER_CLICKED, driver.Info(anna));
    driver.Click("POPUP_PLAYER_INFO/Button_Add_Friend");
    driver.Run(0.2);
    // The same button adds and removes a friend. This second tap comes 0.2 after the first, and
    // the expectations below hold only if it isn't taken as a removal.
    driver.ClickAt(driver.client.GetWorld().System<Input>().PlaceOnScreen(driver.WaitFor("POPUP_PLAYER_INFO/Button_Add_Friend"))); // undoes nothing
    // The event carries the kind of request but no player. Anna has to stay a friend although a
    // failed ADD_FRIEND is reported right after hers.
    driver.Dispatch(AppEvent::REQUEST_FAILED, EnumValue(PlayerEvent::ADD_FRIEND)); // somebody else, who was refused
    driver.Run(1);
    EXPECT_THAT(user.friends, ElementsAre(anna.uid));
    EXPECT_THAT(Uids(driver.Shared<Contacts>().Friends()), ElementsAre(anna.uid));
    EXPECT_TRUE(isShown("Button_Chat") && !isShown("Button_Ignore") && !isShown("Button_Report") && !isShown("Block"));

    driver.Click("POPUP_PLAYER_INFO/Button_Add_Friend"); // and no longer
    driver.Run(1);
    driver.Click("POPUP_PLAYER_INFO/Button_Ignore");
    // Again a failure without a name. It must neither make her a friend again nor take her off the
    // ignored list.
    driver.Dispatch(AppEvent::REQUEST_FAILED, EnumValue(PlayerEvent::ADD_FRIEND)); // another one, which was on its way
    driver.Run(1);
    EXPECT_TRUE(user.friends.empty() && isShown("Block") && !isShown("Button_Add_Friend"));
    EXPECT_THAT(Uids(driver.Shared<Contacts>().Ignored()), ElementsAre(anna.uid));

    // What the service refuses has not happened.
    driver.Service().switches.nextBackendError = 10001;
    driver.Dispatch(PlayerEvent::REMOVE_IGNORE, anna.uid);
    driver.Click("POPUP_MESSAGE_BACKEND_ERROR/Button_OK");
    EXPECT_THAT(user.ignored, ElementsAre(anna.uid));

    // What has worked without an answer has worked, and a card that was opened meanwhile follows.
    driver.Dispatch(PlayerEvent::PLAYER_CLICKED, driver.Info(anna));
    // She is still ignored when this starts. Adding her must also end the ignoring, and removing
    // her afterwards must not bring it back, which is why the ignored list is checked after both
    // rounds.
    for (const bool isFriend : {true, false}) {
        driver.Service().switches.nextFault = {.action = isFriend ? "buddy/add" : "buddy/remove"};
        driver.Dispatch(isFriend ? PlayerEvent::ADD_FRIEND : PlayerEvent::REMOVE_FRIEND, anna.uid);
        driver.Run(35);
        // The bool stands for the count: true expects 1 friend, false expects 0.
        EXPECT_EQ(user.friends.size(), isFriend);
        EXPECT_EQ(isShown("Button_Ignore"), !isFriend);
        EXPECT_FALSE(driver.FindShown("POPUP_MESSAGE"));
    }
    EXPECT_TRUE(user.ignored.empty()) << "nobody is a friend and ignored";

    // At a table he can be reported instead of written to; a bot is only looked at.
    const auto met = std::make_shared<PlayerInfo>(PlayerInfo{.uid = "99", .name = "Met", .isReportable = true});
    driver.Dispatch(PlayerEvent::PLAYER_CLICKED, met);
    driver.Run(0.5);
    EXPECT_TRUE(isShown("Button_Report") && !isShown("Button_Chat"));
    // The card for "Met" hasn't been closed, so the checks below also show that none of its
    // buttons is left over for the bot.
    driver.Dispatch(PlayerEvent::PLAYER_CLICKED, std::make_shared<PlayerInfo>(PlayerInfo{.uid = "bot99", .name = "Bot"}));
    driver.Run(0.5);
    EXPECT_TRUE(!isShown("Button_Report") && !isShown("Button_Chat") && !isShown("Button_Add_Friend") && !isShown("Button_Ignore"));
}

TEST(FriendsTest, BothServicesKnowThem) {
    Talker driver;
    auto& house = driver.Service().House();
    // One of the computer players is present in the practice house. The other friend, registered
    // below, is merely an account and isn't among the people there, which makes him the offline
    // one.
    const std::string me = driver.Me().uid, here = driver.People().Computers()[2]->uid;
    const std::string away = std::to_string(house.accounts.RegisterAnonymous("en", "secret"));
    // The order of adding is the order expected from Friends() below: first away, then here.
    for (const auto& uid : {away, here}) driver.Dispatch(PlayerEvent::ADD_FRIEND, uid);
    driver.Run(1);
    // Whoever is known to both is listed once, as the game server sees him.
    const auto& contacts = driver.Shared<Contacts>();
    EXPECT_THAT(Uids(contacts.Friends()), ElementsAre(away, here));
    EXPECT_THAT(Uids(contacts.OnlineFriends()), ElementsAre(here));

    // Two questions at once get their own answers; gifts are for those who count the user as their friend.
    driver.Dispatch(PlayerEvent::ADD_IGNORE, driver.People().Computers()[3]->uid);
    // The first uid owns the relation, so these two lines change how the others see the user, not
    // whom he has as friends. His own list still has both, and an answer of away alone can only
    // come from the question FOR_A_FRIEND.
    house.relations.Remove(here, me, Kind::FRIEND);
    house.relations.Set(away, me, Kind::FRIEND);
    driver.Run(1);
    // Nothing runs between the two questions, so both are open at once. If the answers were mixed
    // up, the ignored player would turn up among the friends or the other way round.
    driver.Dispatch(PlayerEvent::PLAYER_STATUS_REQUESTED, std::vector{PlayerType::FOR_A_FRIEND});
    driver.Dispatch(PlayerEvent::PLAYER_STATUS_REQUESTED, std::vector{PlayerType::IGNORE});
    driver.Run(1);
    EXPECT_THAT(Uids(contacts.Friends()), ElementsAre(away));
    EXPECT_THAT(Uids(contacts.Ignored()), ElementsAre(driver.People().Computers()[3]->uid));

    // Whoever is known is shown while the services take their time.
    driver.Service().switches.isGameSilent = true;
    driver.Dispatch(ScreenEvent::SCREEN_REQUEST, AppScreen::FRIEND);
    driver.Run(1);
    driver.Click("Button_Friend");
    // The friend who is away was learnt of before the silence. His name has to be there at once,
    // with no sign of loading in its place.
    EXPECT_TRUE(driver.FindShown("Container_Offline/Text_Name"));
    EXPECT_FALSE(driver.FindShown("Container_Offline/Container_Loading"));
}

// Two changes for the same player follow each other while the first is still unsettled. Whatever
// becomes of the earlier one, the later one has to win.
TEST(FriendsTest, WhoeverIsAFriendAgainStaysOne) {
    Talker driver;
    const std::string anna = driver.People().Computers().front()->uid;
    driver.Dispatch(PlayerEvent::ADD_FRIEND, anna);
    driver.Run(1);
    // Here the answer to the removal is lost, further down the request itself. The client hears
    // nothing in both cases and must still end up in the right state.
    practice::Operate(driver.Service(), "/set?loseAnswer=buddy/remove");
    driver.Dispatch(PlayerEvent::REMOVE_FRIEND, anna);
    driver.Dispatch(PlayerEvent::ADD_FRIEND, anna); // before he hears that no answer came
    // Long enough for the lost removal to be noticed and dealt with. Dealing with it must not
    // remove the friend who was added again in the meantime.
    driver.Run(60);
    EXPECT_THAT(driver.Shared<KavrinUser>().friends, ElementsAre(anna));
    practice::Operate(driver.Service(), "/set?loseRequest=buddy/remove");
    driver.Dispatch(PlayerEvent::REMOVE_FRIEND, anna);
    driver.Dispatch(PlayerEvent::ADD_IGNORE, anna);
    driver.Run(60);
    // Anna is a computer player who is there, so she would show up among the online friends if the
    // lost removal had left her as one.
    EXPECT_TRUE(driver.Shared<Contacts>().OnlineFriends().empty()) << "nobody is both";
}

// The silence starts before the screen is opened. The words for an empty list can therefore rest
// only on what the client knows by itself, and must not wait for the game server.
TEST(FriendsTest, ThatNobodyIsKnownTakesNoAnswer) {
    Talker driver;
    driver.Service().switches.isGameSilent = true;
    driver.Dispatch(ScreenEvent::SCREEN_REQUEST, AppScreen::FRIEND);
    driver.Click("Button_History");
    EXPECT_TRUE(driver.FindShown("Container_Recent_Players/Text_No_Data"));
    driver.Click("Button_Friend");
    EXPECT_TRUE(driver.FindShown("Container_Offline/Text_No_Data"));
}

TEST(FriendsTest, AfterALostAnswerTheNextOneIsForTheNextQuestion) {
    Talker driver;
    driver.Run(2);
    // Written straight into the shared user, so that no request to add a friend is under way when
    // the counting starts.
    driver.Shared<KavrinUser>().friends = {driver.People().Computers()[0]->uid};
    int updates = 0;
    driver.client.Context().dispatcher.AddListener(PlayerEvent::FRIEND_PLAYERS_UPDATED, &driver, [&] { ++updates; });
    // The counter runs on through both rounds: 0 after the lost answer, 1 after the next question.
    // A lost question that stayed in the queue would take the second answer for itself, and the
    // count would be wrong.
    for (const bool isLost : {true, false}) {
        driver.Service().switches.isGameSilent = isLost;
        driver.Dispatch(PlayerEvent::PLAYER_STATUS_REQUESTED, std::vector{PlayerType::FRIENDS});
        driver.Run(0.2);
        // The silence covers just the moment of asking. It is lifted before the long run, and
        // still the question asked during it must not count as answered.
        driver.Service().switches.isGameSilent = false;
        driver.Run(16);
        EXPECT_EQ(updates, isLost ? 0 : 1);
    }
}

TEST(FriendsTest, ALateAnswerTakesNobodyAwayWhoCameSince) {
    Talker driver;
    const std::string first = driver.People().Computers()[0]->uid, second = driver.People().Computers()[1]->uid;
    // The friends are added at 0 and 2, and the checks come at 4 and 9. If the list is asked for
    // with the first friend, its answer arrives at about 5, between the two checks, and may not
    // know of the second friend yet.
    driver.Service().switches.nextFault = {.action = "buddy/get", .kind = PracticeSwitches::Fault::ANSWER_LATE, .seconds = 5};
    for (const std::string& uid : {first, second}) {
        driver.Dispatch(PlayerEvent::ADD_FRIEND, uid);
        driver.Run(2);
    }
    EXPECT_THAT(Uids(driver.Shared<Contacts>().Friends()), ElementsAre(first, second));
    driver.Run(5);
    // The same expectation as before the late answer: it may confirm people, but not drop one who
    // was added after the question.
    EXPECT_THAT(Uids(driver.Shared<Contacts>().Friends()), ElementsAre(first, second));
}

// The list is filled anew when it hears who is there: the same people in the same order, or somebody else under the finger.
TEST(FriendsTest, ATapOutlastsNewsOfTheSamePeople) {
    Talker driver;
    // Two partners are needed, so that a message from the last one can change who is in the first
    // row.
    for (int i = 0; i < 2; ++i) driver.Dispatch(PlayerEvent::ADD_FRIEND, driver.People().Computers()[i]->uid);
    driver.Run(15); // they greet him
    driver.Dispatch(ChatEvent::CHAT_PARTNERS);
    driver.Run(2);
    auto& input = driver.client.GetWorld().System<Input>();
    const Vec2 first = input.PlaceOnScreen(driver.WaitFor("PLAYER_CONVERSATION/Container_Name_Status"));
    // Kept before the loop, while the order is still the one on the screen. A message from this
    // player is to bring him to the top, under the finger.
    const std::string last = driver.Shared<ChatModel>().ChatPartners().back().Id();
    for (const bool isSame : {true, false}) {
        // The finger goes down, the news arrives 0.1 later, and the release follows after another
        // 0.6 at the same place. The list is thus filled anew in the middle of the tap.
        input.PressPointer(first, PointerButton::LEFT, true);
        driver.Run(0.1);
        if (isSame) driver.Dispatch(ChatEvent::CHAT_MESSAGE_UPDATE);
        else driver.Shared<ChatModel>().ReceiveChat({.id = last, .message = "Hello", .time = driver.client.GetClock().Now()});
        driver.Run(0.6);
        input.ReleasePointer(first, PointerButton::LEFT, true);
        driver.Run(0.5);
        // With the same people the tap opens the card. With somebody else now under the finger it
        // must open nothing, since the user didn't aim at him.
        EXPECT_EQ(driver.FindShown("POPUP_PLAYER_INFO") != nullptr, isSame);
        // The second round expects no card, so the one from the first has to be gone before it
        // starts.
        if (isSame) driver.Click("POPUP_PLAYER_INFO/Button_Close");
        driver.Run(0.5);
    }
}

TEST(FriendsTest, AThousandScrollLikeTen) {
    Talker driver({.computerPlayers = 1000});
    auto& house = driver.Service().House();
    // Both sides are filled directly, the relations in the house and the user's own list, instead
    // of sending a thousand requests. They have to agree, as the answer of the service is held
    // against them.
    for (const practice::Player* player : driver.People().Computers()) {
        house.relations.Set(driver.Me().uid, player->uid, Kind::FRIEND);
        driver.Shared<KavrinUser>().friends.push_back(player->uid);
    }
    driver.Dispatch(ScreenEvent::SCREEN_REQUEST, AppScreen::FRIEND);
    driver.Run(1);
    driver.Click("Button_Friend");
    driver.Run(2);
    auto& list = *driver.WaitFor("Container_Online").GetInChildren<RecyclingList>();
    const auto& friends = driver.Shared<Contacts>().OnlineFriends();
    // Stops the test here, because the loops and checks below use row numbers as indexes into this
    // list.
    ASSERT_EQ(friends.size(), 1000u);
    const auto textIn = [&](int row, const char* name) { return list.Cell(row)->FindDeepChild(name)->Require<Text>().GetText(); };
    // The top comes last on purpose: the checks below read the cells of rows 0 to 2, which have to
    // be the ones in view.
    for (const int place : {990, 500, 0}) {
        list.JumpTo(place);
        driver.Run(0.1);
        // The difference of the two indexes is below 15, so at most 15 of the 1000 rows are in
        // view at any of the three places.
        EXPECT_LT(list.LastVisible() - list.FirstVisible(), 15);
        for (int row = list.FirstVisible(); row <= list.LastVisible(); ++row) EXPECT_THAT(textIn(row, "Text_Name"), testing::EndsWith(friends[row].playerInfo->name));
    }
    // Rows are used again, and follow only whom they show.
    friends[0].status->SetOnline(false);
    // Row 500 was in view before the jump to the top, and its cell may by now show somebody else.
    // News of him must not reach a cell that has moved on, which row 1 is checked for.
    friends[500].status->SetOnline(false);
    EXPECT_EQ(textIn(0, "Text_Status"), "Offline");
    EXPECT_NE(textIn(1, "Text_Status"), "Offline");
    driver.Hear(friends[1].Uid(), friends[1].playerInfo->name, "Hi");
    driver.Run(1);
    EXPECT_EQ(textIn(1, "Text_New_Message_Info"), "1");
    EXPECT_EQ(textIn(2, "Text_New_Message_Info"), "");
    // Who reads further down stays there when the service tells of them anew.
    list.JumpTo(500);
    driver.Dispatch(PlayerEvent::PLAYER_STATUS_REQUESTED, std::vector{PlayerType::FRIENDS});
    driver.Run(1);
    // Filling the list anew from the top would give a first row near 0. The 10 rows below 500
    // leave room for where exactly the jump ends.
    EXPECT_GE(list.FirstVisible(), 490);
}

// Ignoring the host leads to a question, not to a refusal: the client asks first and joins once
// the user agrees.
TEST(FriendsTest, WhoeverIsIgnoredCanBeJoinedAllTheSame) {
    Talker driver;
    const auto& tables = driver.Service().Lobby().Tables();
    // Takes a table that nothing else speaks against: not playing, not full, public, and with
    // terms that the lobby doesn't refuse this user. The message below can then only be about the
    // ignored host.
    const auto table = std::ranges::find_if(tables, [&](const auto& each) {
        return !each->isPlaying && !each->IsFull() && each->terms.privacy == GamePrivacy::PUBLIC && !driver.Service().Lobby().FindRefusal(driver.Me(), each->terms);
    });
    ASSERT_NE(table, tables.end());
    // The id is kept by itself, since the lobby's tables go on changing while the driver runs.
    const int id = (*table)->id;
    auto& relations = driver.Service().House().relations;
    relations.Set(driver.Me().uid, (*table)->Host().uid, Kind::IGNORED);
    const auto join = [&] { driver.Shared<IServer>().Send(ServerCommandTypes::JOIN_GAME, TypedArray{Int(id)}); };
    join();
    driver.WaitFor("POPUP_MESSAGE");
    // While the question is open he must not be sitting anywhere yet. Just the click on OK takes
    // him to the table.
    EXPECT_EQ(driver.Me().table, nullptr);
    driver.Click("POPUP_MESSAGE/Button_OK");
    EXPECT_TRUE(driver.RunUntil([&] { return driver.Me().table && driver.Me().table->id == id; }));
}

TEST(FriendsTest, SearchingTakesPremium) {
    Talker driver;
    driver.Dispatch(ScreenEvent::SCREEN_REQUEST, AppScreen::FRIEND);
    driver.Run(1);
    driver.Click("Button_Search");
    driver.Click("InputField");
    // Mixed case on purpose: the search has to find "Katharina" regardless of how the name is
    // typed.
    driver.Type("KathARINA");
    driver.Press(Key::RETURN);
    EXPECT_THAT(driver.TextOf("Container_Online/Text_Name"), testing::EndsWith("Katharina"));
    driver.Type("hannah"); // takes the place of the first one
    driver.Press(Key::RETURN);
    driver.Run(1);
    EXPECT_THAT(driver.TextOf("Container_Online/Text_Name"), testing::EndsWith("Hannah"));
    // The same event serves another list. Its answer must not replace what the search on this
    // screen has found, so Hannah is still expected afterwards.
    driver.Dispatch(PlayerEvent::FRIENDS_REQUESTED, RequestPlayerData{.searchString = "katharina", .clan = true}); // for a clan's list
    driver.Run(1);
    EXPECT_THAT(driver.TextOf("Container_Online/Text_Name"), testing::EndsWith("Hannah"));
    driver.ClickAt(*driver.FindPlace(driver.WaitFor("InputField")), PointerButton::RIGHT);
    driver.Click("Button_Copy"); // it lies over the frame
    // Takes premium away while the search is open with a name in the field. The next RETURN must
    // lead to the offer, not to a search.
    driver.Shared<KavrinUser>().SetPremium(-1);
    bool isTold = false;
    driver.client.Context().dispatcher.AddListener(AppEvent::PREMIUM_TOUR, &driver, [&] { isTold = true; });
    driver.Press(Key::RETURN);
    EXPECT_TRUE(isTold);
    driver.Run(1);
    // The key must not move the focus into the field underneath, or the user would type into
    // something the offer covers.
    driver.Press(Key::TAB); // through the offer that lies over the search
    EXPECT_FALSE(driver.WaitFor("DESKTOP_FRIENDS_SCREEN/InputField").Require<InputField>().IsSelected());
}

TEST(FriendsTest, PhonesShowWhoWasFoundUnderAHeadline) {
    // The language is fixed because the headline is compared with the English word "Online".
    ClientDriver driver(ClientSetup{.language = "en"});
    driver.client.GetWorld().System<Screen>().SetMobile(true);
    driver.client.GetWorld().System<Screen>().SetSize({390, 844});
    driver.Click("POPUP_ASK_FOR_PROFILE/Button_Cancel", 10);
    driver.WaitFor("Button_Quickjoin", 20);
    driver.Dispatch(ScreenEvent::SCREEN_REQUEST, AppScreen::FRIEND);
    driver.Run(1);
    driver.Click("Button_Search");
    const auto textOf = [&](const char* name) { return driver.WaitFor(name).Require<Text>().GetText(); };
    // Enters a name, sends it and returns the headline above the results, so that a search and the
    // check of its headline fit on one line.
    const auto search = [&](const char* name) {
        driver.Click("InputField");
        driver.Type(name);
        driver.Press(Key::RETURN);
        driver.Run(1);
        return textOf("Container_Results/Header/Text");
    };
    EXPECT_EQ(search("katharina"), "Online");
    // The longer path picks out the tab, as the name Button_Search alone would fit both buttons.
    // Pressing the tab must leave the results as they are.
    driver.Click("Social/Button_Search"); // its tab, which looks like the button beside the field
    driver.Run(0.1);
    EXPECT_THAT(textOf("Container_Results/Text_Name"), testing::EndsWith("Katharina"));
    search("hannah"); // takes the place of the first one
    EXPECT_THAT(textOf("Container_Results/Text_Name"), testing::EndsWith("Hannah"));
    EXPECT_EQ(search("zzz"), "Online");
    EXPECT_EQ(driver.FindShown("Container_Results/Text_Name"), nullptr);
    // Rows count from 0: the headline is row 0 and the words that nobody was found are row 1, so 1
    // is the last one.
    EXPECT_EQ(driver.WaitFor("Container_Results").GetInChildren<RecyclingList>()->LastVisible(), 1); // it says that there is nobody
    driver.client.Practice()->switches.isGameSilent = true;
    // Nothing is typed this time, RETURN alone asks again. As the game server is silent, the sign
    // of loading replaces the headline until the button to try again appears.
    driver.Click("InputField");
    driver.Press(Key::RETURN);
    EXPECT_TRUE(driver.FindShown("Container_Results/Container_Loading"));
    EXPECT_FALSE(driver.FindShown("Container_Results/Header"));
    driver.WaitFor("Container_Results/Button_Again", 17);
}

// A picture of the game, and words that fit it.
TEST(FriendsTest, FriendsOutsideAreInvited) {
    Talker driver;
    std::optional<KavrinShare::Shared> shared;
    auto& share = driver.client.GetWorld().System<KavrinShare>();
    // A folder with a random name starts out empty and belongs to this run alone, which the count
    // of files below depends on.
    share.folder = std::filesystem::temp_directory_path() / SecureRandom::Letters(12);
    std::filesystem::create_directory(share.folder);
    // Keeps what would be shared and returns true, so the client takes the sharing as done.
    share.onShare = [&](const auto& what) { return shared = what, true; };
    driver.client.Context().dispatcher.Dispatch(PlayerEvent::INVITE_FRIENDS);
    driver.Run(1);
    ASSERT_TRUE(shared);
    // A size above 10000 bytes tells a real picture from an empty or broken file.
    EXPECT_GT(std::filesystem::file_size(shared->image), 10000u);
    EXPECT_THAT(shared->message, testing::HasSubstr("https://"));
    EXPECT_EQ(shared->subject, "Pinochle: look at this!");

    // Elsewhere they lie among his own pictures, and none takes another's place.
    const auto sheet = std::exchange(share.onShare, nullptr);
    // Without onShare the client saves the picture and says so in a message, which has to be
    // closed before the next round.
    for (int i = 0; i < 2; ++i) {
        driver.client.Context().dispatcher.Dispatch(PlayerEvent::INVITE_FRIENDS);
        driver.Click("POPUP_MESSAGE/Button_OK", 2);
    }
    // One picture is left from the sharing above and two come from the loop, 1 + 2 = 3. If a file
    // name were used twice, there would be fewer.
    EXPECT_EQ(std::distance(std::filesystem::directory_iterator(share.folder), {}), 3);
    share.onShare = sheet;

    // Phones offer it in the profile, where two presses mean one.
    driver.client.GetWorld().System<Screen>().SetMobile(true);
    driver.Shared<LoginData>().loginType = LoginType::FACEBOOK; // by the page that embeds the client, which has no network of its own
    driver.Click("My_Picture");
    driver.WaitFor("POPUP_PROFILE/Button_Invite_Friends");
    driver.Run(0.5);
    // Each round runs another 0.5 after its press, so the presses come at 0, 0.5 + 3 = 3.5 and 3.5
    // + 0.5 + 2 = 6. The one at 3.5 must still be swallowed and the one at 6 must work, so a
    // swallowed press may not start the waiting time again.
    for (const auto& [wait, isShared] : {std::pair(0.0, true), {3.0, false}, {2.0, true}}) {
        driver.Run(wait);
        // Emptied before each press, or a round that shares nothing would still see the picture of
        // the one before.
        shared.reset();
        driver.WaitFor("POPUP_PROFILE/Button_Share").Require<Button>().onClick.Dispatch(); // far down
        driver.Run(0.5);
        EXPECT_EQ(shared.has_value(), isShared) << wait;
    }
    std::filesystem::remove_all(share.folder);
}

// The network reports whether a request was sent, cancelled or failed. The thanks may appear only
// after the first of these, for invitations as well as for gifts.
TEST(FriendsTest, OnlyWhatWasSentIsThankedFor) {
    const auto network = std::make_shared<SocialStandIn>("Ada", "secret");
    ClientDriver driver(ClientSetup{.language = "en", .socialNetwork = network}, PracticeOptions{.socialSecret = "secret"});
    driver.Click("POPUP_ASK_FOR_PROFILE/Button_Cancel", 10);
    driver.WaitFor("Button_Quickjoin", 20);
    using enum IFacebookService::RequestResult;
    // Both events go through the same kind of request and differ in its data: reward_type=0 for
    // invitations, 1 for gifts.
    for (const auto& [event, data] : {std::pair(FacebookEvent::INVITABLE_FRIENDS_REQUESTED, "reward_type=0"), std::pair(FacebookEvent::GIFTS, "reward_type=1")})
        for (const auto result : {CANCELLED, FAILED, SENT}) {
            // Has to be set before the event, which is answered with this result. SENT comes last,
            // and its message is closed below, so the next event starts with no message on the
            // screen.
            network->nextRequest = result;
            driver.Dispatch(event, std::vector<std::string>{"7", "8"});
            driver.Run(0.5);
            EXPECT_EQ(network->lastRequest.data, data);
            EXPECT_EQ(network->lastRequest.to.size(), 2);
            ASSERT_EQ(bool(driver.FindShown("POPUP_MESSAGE")), result == SENT);
            if (result == SENT) driver.Click("POPUP_MESSAGE/Button_OK");
        }
}

// Who plays next on the same device learns nothing of the last one's people.
TEST(FriendsTest, AnotherUserFindsNobody) {
    const auto network = std::make_shared<SocialStandIn>("Ada", "secret");
    ClientDriver driver(ClientSetup{.socialNetwork = network}, PracticeOptions{.socialSecret = "secret"});
    driver.Click("POPUP_ASK_FOR_PROFILE/Button_Cancel", 10);
    driver.WaitFor("Button_Quickjoin", 20);
    auto& user = driver.Shared<KavrinUser>();
    // A copy, since the shared user is the same object after the next login and then holds the new
    // uid.
    const std::string first = user.Uid();
    const auto& computers = driver.Service().House().people.Computers();
    driver.Dispatch(PlayerEvent::ADD_FRIEND, computers[0]->uid);
    driver.Dispatch(PlayerEvent::ADD_IGNORE, computers[1]->uid);
    driver.Shared<RecentPlayersModel>().AddPlayer({PlayerInfo::Read(computers[2]->Info(driver.client.GetClock())), std::make_shared<PlayerStatus>()});
    driver.Run(8); // the new friend writes
    // Makes sure that there is an unread message to forget. Without it the check for empty
    // conversations further down would prove nothing.
    ASSERT_EQ(driver.Shared<ChatModel>().GetUnreadPlayers(), 1);
    driver.Dispatch(LobbyButtonEvent::USER_REPORTING_POPUP);
    driver.WaitFor("POPUP_USER_REPORTING");
    // A setting changed right before the logout, so that it may still be waiting to be told to the
    // service when the next user comes in.
    driver.Shared<Settings>().SetQuickPlayMaxBet(7);
    // The welcome is held back for 1, which opens a gap: the new session is already there, but the
    // client hasn't yet been told whose it is.
    driver.Service().switches.nextFault = {"welcome", PracticeSwitches::Fault::ANSWER_LATE, 1};

    driver.Dispatch(ProfileEvent::LOGOUT);
    driver.Click("Button_Facebook", 10);
    EXPECT_TRUE(driver.RunUntil([&] { return !driver.Shared<LoginData>().session.empty(); }));
    // Falls into that gap. Losing the focus sends what is waiting, and the old user's bet limit
    // must not go out under the new session.
    driver.Dispatch(AppEvent::LOST_FOCUS); // what is not told yet goes out
    driver.Run(0.2);
    // Accounts are numbered one after the other, so the next player's is the first one's number
    // plus 1. Settings of "{}" mean that nothing was written there.
    EXPECT_EQ(driver.Service().House().accounts.Find(std::stoi(first) + 1)->settings, "{}") << "but not to the next player's account";
    driver.WaitFor("Button_Quickjoin", 20);
    // Stops here if the login led back to the same user, as the empty lists below would then say
    // nothing about another one.
    ASSERT_NE(user.Uid(), first);
    EXPECT_TRUE(user.friends.empty() && user.ignored.empty());
    EXPECT_TRUE(driver.Shared<ChatModel>().Conversations().empty());
    // A list that isn't known yet passes as well as an empty one. What matters is that nobody from
    // the last user's list is in it.
    EXPECT_TRUE(driver.Shared<Contacts>().Friends().value_or(Contacts::Players()).empty());
    EXPECT_TRUE(driver.Shared<Contacts>().Ignored().value_or(Contacts::Players()).empty());
    EXPECT_TRUE(driver.Shared<RecentPlayersModel>().GetPlayers().empty());
    EXPECT_FALSE(driver.client.GetWorld().Find("POPUP_USER_REPORTING")) << "with what he has written";

    // The game has a page in the network.
    std::string opened;
    // Catches the address the client wants to open, so the test can look at its end.
    driver.client.GetWorld().System<WebService>().onOpen = [&](const std::string& url) { opened = url; };
    // The row is made by itself and hung beside a button of the lobby, so its click can be tried
    // without opening the screen it belongs to.
    SceneObject& row = *Library::Instantiate(TemplateId::FRIENDS_BROWSER_FBPAGE_ITEM, *driver.WaitFor("Button_Quickjoin").Parent());
    driver.Run(0.2);
    row.FindDeepChild("Button_Facebook")->Require<Button>().onClick.Dispatch();
    EXPECT_THAT(opened, testing::EndsWith("/fans"));
}

} // namespace
} // namespace pino
