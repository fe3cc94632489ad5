/*
 * Fills the lobby, its popups and a few services with made-up data. A scene is a routine that
 * prepares models and the answers of the fake server and backend, and then opens the screen or
 * tells the event that needs them. The answers come first, because the fakes reply at once and a
 * server command without an answer is dropped. Answers and button listeners remain after a short
 * routine has ended, so they hold copies, or refer to the stage and what belongs to it. Static
 * counters let some scenes go on where the last visit stopped.
 */
#include <fmt/format.h>
#include <nlohmann/json.hpp>

#include "base/Crypto.h"
#include "base/Encoding.h"
#include "clans/ClanRecords.h"
#include "clans/bank/ClanDonations.h"
#include "clans/inbox/ClanInbox.h"
#include "connection/user/KavrinUser.h"
#include "connection/user/LoginData.h"
#include "connection/user/WelcomeData.h"
#include "core/assets/ContentService.h"
#include "core/assets/Library.h"
#include "core/config/AppConfig.h"
#include "core/popups/MessagePopupView.h"
#include "core/screens/ScreenModel.h"
#include "core/sound/SoundService.h"
#include "devtools/console/ConsoleViews.h"
#include "devtools/scenes/Scene.h"
#include "devtools/scenes/Seats.h"
#include "events/AppEvent.h"
#include "events/ClanEvent.h"
#include "events/LobbyButtonEvent.h"
#include "events/LobbyEvent.h"
#include "events/PlayerEvent.h"
#include "events/PremiumTour.h"
#include "events/StatisticEvent.h"
#include "game/table/GameConfig.h"
#include "integrations/social/IFacebookService.h"
#include "lobby/champions/CyclerSlots.h"
#include "lobby/tables/GamelistModel.h"
#include "lobby/tables/GamelistView.h"
#include "profile/inventory/InventoryPopup.h"
#include "profile/levels/LevelUp.h"
#include "profile/levels/Leveling.h"
#include "runtime/draw/Image.h"
#include "runtime/draw/Sprites.h"
#include "runtime/input/Button.h"
#include "runtime/layout/LayoutElement.h"
#include "runtime/templates/Templates.h"
#include "shop/slots/SlotMachineModel.h"
#include "ui/ButtonViews.h"
#include "ui/Labels.h"
#include "ui/players/ShowPlayer.h"
#include "wiring/Command.h"

namespace pino::devtools {

namespace {

using enum ServerCommandTypes;

// Everything follows from the number, so two calls with the same one give equal but separate
// objects. Number 7 is musterman7 with uid 1007, premium because it is odd, with skill 7, 107
// rounds and level 8. The skill starts again after 30 numbers, the level after 100.
std::shared_ptr<PlayerInfo> SomePlayer(int number) {
    return std::make_shared<PlayerInfo>(PlayerInfo{.uid = std::to_string(1000 + number), // the user's is lower
                                                   .name = "musterman" + std::to_string(number),
                                                   .client = "sa",
                                                   .status = number % 2 ? PlayerStatusType::PREMIUM : PlayerStatusType::NONE,
                                                   .skill = float(number % 30),
                                                   .roundsPlayed = 100 + number,
                                                   .trust = 1,
                                                   .level = 1 + number % 100});
}

// --- The list of tables

GamelistEntryPtr MakeTable(Stage& stage, int id, int players) {
    auto table = std::make_shared<GamelistEntry>(stage.GetWorld().GetClock(), "7");
    // The id serves as the number of rounds too, which makes the rows easy to tell apart.
    table->id = table->rounds = id;
    table->maxPlayers = 3;
    table->canEverJoin = true;
    // The number of players also decides the rest: an empty table costs 10 chips and asks for
    // nothing, one with players costs 1 and has requirements, and one with three is full and
    // marked as reopened.
    table->chips = players ? 1 : 10;
    table->reopened = players == 3;
    if (players) table->requiredExperience = 2, table->requiredTrust = 1;
    for (int seat = 0; seat < players; ++seat) {
        const auto player = SomePlayer(id * 10 + seat);
        // Replaces the uid of SomePlayer by table and seat: seat 2 of table 4 is "42", and the
        // name, made from it afterwards, musterman42. ListTables lets players leave by name, so
        // the names within a table must differ.
        player->uid = fmt::format("{}{}", id, seat);
        player->name = "musterman" + player->uid;
        table->players.push_back(player);
    }
    return table;
}

// The tables are taken by value, because the routine waits several times before it uses them and
// keeps its own copy meanwhile. The list is set only when its view exists; in the mobile flow the
// menu has to open that first.
Routine ShowTables(Stage& stage, std::vector<GamelistEntryPtr> tables) {
    if (stage.Get<AppConfig>().IsMobileFlow()) stage.Tell(LobbyButtonEvent::MOBILE_MENU_GAMELIST);
    const auto hasList = [](const auto& scene) { return scene->template GetInChildren<GamelistView>() != nullptr; };
    co_await Until([&] { return std::ranges::any_of(stage.GetWorld().Roots(), hasList); });
    co_await NextFrame(); // then it listens
    stage.Get<GamelistModel>().SetGamelist(std::move(tables));
}

// Up adds a table, down removes one after another, right lets a player leave the last one, left removes that. A table where
// the user takes a seat loses its players, if it is one of the first four, or is gone.
Routine ListTables(Stage& stage) {
    auto& list = stage.Get<GamelistModel>();
    std::vector<GamelistEntryPtr> tables;
    // Tables 0 to 10 have one player and can be joined, 11 to 19 have three and are full.
    for (int id = 0; id < 20; ++id) tables.push_back(MakeTable(stage, id, id < 11 ? 1 : 3));
    co_await ShowTables(stage, std::move(tables));
    // Plays the server's part when the user takes a seat. The update gives the table's id with 3,
    // which empties one of the first four, or with -1, which removes any other.
    stage.Server().answers[JOIN_GAME] = [&stage, &list](const TypedArray& table) {
        const int id = table.Get<Int>(0);
        list.EndJoining(); // he may take the next one at once
        stage.Tell(GAME_LIST_UPDATE, TypedArray{Int(id), Short(id < 4 ? 3 : -1)});
    };
    // Takes null as well, since Find may not know the id and last finds nothing in a list without
    // open tables.
    const auto remove = [&list](const GamelistEntryPtr& table) {
        if (table) list.RemoveEntry(table);
    };
    const auto last = [&list]() -> GamelistEntryPtr {
        // Searches from the end and passes over closed tables, which may still be among the
        // entries.
        for (auto table = list.Entries().rbegin(); table != list.Entries().rend(); ++table)
            if (!(*table)->closed) return *table;
        return nullptr;
    };
    // New ids start above 100, clear of the 20 tables made here. Down starts with 4, so the first
    // four stay for trying out seats.
    static int newest = 100, oldest = 4; // the next visit goes on with them
    for (;;) {
        co_await stage.AnyKey();
        // Counts on with any key, not just Up. The ids of added tables may therefore have gaps,
        // but none is used twice.
        ++newest;
        const Key key = stage.PressedKey();
        // A table added here has no players, so as long as it is the last one, Right does nothing.
        if (key == Key::UP) list.AddEntry(MakeTable(stage, newest, 0));
        else if (key == Key::DOWN) remove(list.Find(oldest++));
        else if (key == Key::LEFT) remove(last());
        else if (const auto table = last(); key == Key::RIGHT && table && !table->players.empty())
            list.PlayerLeft(table->id, table->players[0]->name);
    }
}

// Each with other rules, which its tooltip explains.
Routine ListRules(Stage& stage) {
    std::vector<GamelistEntryPtr> tables;
    for (int id = 0; id < 5; ++id) {
        tables.push_back(MakeTable(stage, id, 1));
        // Below(2) gives 0 or 1, so each rule is in force at about half of the tables, and a table
        // may also end up with none.
        for (int rule = 0; rule < PINO_RULE_COUNT; ++rule)
            if (stage.GetWorld().GetRandom().Below(2)) tables.back()->customRules.push_back(rule);
    }
    co_await ShowTables(stage, std::move(tables));
}

// One row each: room for more, full, empty, and a private one.
Routine ShowRows(Stage& stage) {
    SceneObject& place = RequireChild(stage.Show("rows"), "Rows");
    // The rows are made straight from the template, without the list and its model, so this scene
    // needs no GamelistView.
    const TemplateId row = stage.Get<AppConfig>().ForFlow(TemplateId::GAMELIST_ENTRY_MOBILE, TemplateId::GAMELIST_ENTRY_DESKTOP);
    for (const int players : {1, 3, 0, 2}) {
        // The ids become 5, 7, 4 and 6, one for each row.
        const auto table = MakeTable(stage, 4 + players, players);
        if (players == 2) { // as much as a row may have to tell
            table->privacy = GamePrivacy::PRIVATE;
            table->countryRules = CountryRules::AMERICAN;
            table->requiredTrust = 100;
            table->requiredExperience = 40;
            table->rounds = 36;
            table->chips = 10000;
        }
        SceneObject& entry = *Library::Instantiate(row, place);
        entry.AddComponent<LayoutElement>().SetMinHeight(row == TemplateId::GAMELIST_ENTRY_MOBILE ? 64 : 52);
        // Bound last, when the table has all its values and the row its height.
        entry.Require<GamelistEntryView>().Bind(table);
    }
    // Nothing here waits. The co_return is what makes the function a coroutine, and without one it
    // would have to return a Routine itself.
    co_return;
}

// A hundred players would like to join the user's private table.
Routine AskForSeats(Stage& stage) {
    static int next = 0; // the next visit goes on with others
    // One request every half second, so the hundred take 50 seconds. Each has an id of its own,
    // also across visits, and a random name of eight letters.
    for (int i = 0; i < 100; ++i) {
        co_await Seconds(0.5);
        const int id = next++;
        const auto player = SomePlayer(id);
        player->name = SecureRandom::Letters(8);
        stage.Tell(PRIVATE_GAME_REQUEST, TypedArray{Int(id), WritePlayer(*player)});
    }
}

// They stand in the order in which they come.
Routine ShowChampions(Stage& stage) {
    co_await Seconds(1);
    const PlayerInfo player{.uid = "uid", .name = "player name", .client = "sa", .status = PlayerStatusType::PREMIUM,
                            .skill = 100, .roundsPlayed = 1, .trust = 1, .level = 1};
    const TypedArray champion{WritePlayer(player), TypedArray{Int(0), Int(0)}};
    // The clan's name is sent in Base64, its tag as plain text.
    const TypedArray clan{Value(TypedArray{Int(1), EncodeBase64("clan name"), "clan tag", ""}), TypedArray{Int(0), Int(0)}};
    auto& slots = stage.Get<CyclerSlots>();
    // Value wraps the object so that it stays a single element of the array. The slots read the
    // arrays by position, and nullptr keeps a place empty: the clan stands at index 3, a champion
    // at index 1.
    slots.CreateLiveAwards(TypedArray{Value(TypedObject{{"*", TypedArray{"BLOG", "Details", "", "blog url"}}})});
    slots.CreateChampions(TypedArray{nullptr, nullptr, nullptr, clan});
    slots.CreateLiveAwards(TypedArray{nullptr, champion});
    slots.CreateChampions(TypedArray{nullptr, champion});
}

// --- People and clans

Routine ShowAvatars(Stage& stage) {
    SceneObject& place = RequireChild(stage.Show("people"), "People");
    // The short wait before each cell spreads the 64 players over time, so they don't all start to
    // load in one step.
    for (int i = 0; i < 64; ++i) {
        co_await Seconds(0.005);
        ShowPlayer(*stage.GetWorld().System<Templates>().Instantiate("test/player_cell", &place), SomePlayer(i));
    }
}

Routine ShowFriends(Stage& stage) {
    // Static, because the context goes on using the service after this routine has ended.
    static SocialStandIn network("Ada", ""); // whose friends he can invite
    stage.Context()->Bind<IFacebookService>().ToValue<IFacebookService>(network);
    stage.Get<LoginData>().loginType = LoginType::FACEBOOK;
    auto& user = stage.Get<KavrinUser>();
    TypedArray players;
    // The user's friends and the server's list must name the same uids, here 1001 to 1008. In the
    // list each player is followed by an array of his own: the third and sixth get -1, the others
    // 8.
    for (int i = 1; i <= 8; ++i) {
        user.friends.push_back(SomePlayer(i)->uid);
        players.Add(WritePlayer(*SomePlayer(i))).Add(TypedArray{Short(i % 3 ? 8 : -1)});
    }
    // Both questions get the same list, whoever was asked for, and each is answered under its own
    // command. The list is copied into the answers, as it ends with the routine.
    for (const auto question : {REQUEST_USERS, REQUEST_USERS_BY_UID})
        stage.Server().answers[question] = [&stage, question, players](const TypedArray&) { stage.Tell(question, players); };
    stage.Get<ScreenModel>().SetScreen(AppScreen::FRIEND);
    // The screen needs time to be built, for the tab is looked up next and has to be there.
    co_await Seconds(0.5);
    auto& tab = stage.GetWorld().Find("Button_Friend")->Require<ToggleButtonView>();
    // The tab is switched on first and its click dispatched by hand afterwards, so that the
    // listeners find it in its new state.
    tab.SetOn(true);
    tab.onClick.Dispatch(*tab.toggle);
}

// Makes the user a member of a small clan with three places and 500 chips, and sets the prices for
// further places. The callers get the pointer that the user was given too, so they can still
// change the membership, as ShowApplications does with the role.
ClanMembershipPtr JoinClan(Stage& stage) {
    stage.Get<KavrinUser>().Rename("Testname");
    const auto clan = ClanMembership::Of(std::make_shared<ClanInfo>(ClanInfo{.cid = 4, .name = "Basterds", .tag = "BST"}));
    clan->clanData.memberSlots = 3;
    clan->clanData.chips = 500;
    stage.Get<KavrinUser>().AddClan(clan);
    auto& prices = stage.Get<WelcomeData>().clans;
    prices.memberSlotsCostBase = 10;
    prices.memberSlotsCostSteps = prices.memberSlotsReturnSteps = {{1, 2}};
    return clan;
}

Routine Donate(Stage& stage) {
    const ClanMembershipPtr clan = JoinClan(stage);
    stage.Context()->commandBinder.Unbind(CLAN_DATA_CHANGED); // there is no more to know of the clan than that it has paid
    // The fake server sends the command back without arguments. The command bound to it had to be
    // unbound first, as it would look for data in there.
    stage.Server().answers[CLAN_DATA_CHANGED] = [&stage](const TypedArray&) { stage.Tell(CLAN_DATA_CHANGED); };
    const auto add = [&](const char* name, const char* text, ClanEvent event) {
        // The listener holds its own copies of the clan and the event, because add and its
        // parameters are gone when the button is clicked.
        stage.AddButton(text, [&stage, clan, event] { stage.Tell(event, clan); }).SetName(name);
    };
    add("Button_Donation", "Give", ClanEvent::DONATION);
    stage.AddButton("Ask for chips", [&stage] {
        Library::Make<ClanDonationPleaPopupView>(TemplateId::POPUP_CLAN_DONATION_PLEA, stage.GetWorld()).Init("");
    }).SetName("Button_Donation_Request");
    add("Button_Donation_Requested", "Ask once more", ClanEvent::DONATION_PLEA);
    add("Button_Buy_Member_Slot", "Buy a place", ClanEvent::MEMBER_SLOT_BUY);
    add("Button_Sell_Member_Slot", "Sell a place", ClanEvent::MEMBER_SLOT_SELL);
    co_return;
}

// An event of this scene alone, so that binding a command to it leaves the bindings of the game as
// they are.
enum class SceneEvent { OPEN };

// The game itself shows them in the clan's inbox.
Routine ShowApplications(Stage& stage) {
    JoinClan(stage)->clanRole = ClanRole::LEADER;
    // Has to be in place before the event is told. Without it the fake backend would answer with a
    // plain string, in which there are no applicants.
    stage.Backend().answers["clan/clan_player_application_list"] = [] {
        Json applicants = Json::array();
        // Nine applicants, whose mean grows from 3 to 27 and whose level from 1 to 9. The names go
        // out in Base64, as the backend writes them.
        for (int i = 1; i <= 9; ++i)
            applicants.push_back({{"uid", std::to_string(i)}, {"displayName", EncodeBase64(SomePlayer(i)->name)},
                                  {"mean", 3 * i}, {"level", i}});
        return Json{{"applicants", applicants}};
    };
    stage.Context()->commandBinder.Bind(SceneEvent::OPEN).To<ClanApplicationsPopupCommand>();
    stage.Tell(SceneEvent::OPEN);
    co_return;
}

// Nothing brings such items yet.
Routine ShowInventory(Stage& stage) {
    std::vector<InventoryItem> items;
    // One item for each of the last five decks on offer, with id and type derived from the deck.
    for (const CardDeck deck : OfferedDecks().last(5))
        items.push_back({.id = DeckItemId(deck), .amount = 1, .type = InventoryItemType(DeckItemType(deck)),
                         .category = InventoryItemCategory::CONSUMABLE});
    stage.Tell(LobbyButtonEvent::PROFILE);
    co_await Seconds(1);
    const bool isMobile = stage.GetWorld().System<Screen>().IsMobile();
    // The profile has another name on the desktop. It must have opened within the second before,
    // as it is used directly.
    SceneObject& profile = *stage.GetWorld().Find(isMobile ? "POPUP_PROFILE" : "POPUP_PROFILE_DESKTOP");
    SceneObject& line = *Library::Instantiate(TemplateId::CONTAINER_INVENTORY, *profile.FindDeepChild("Content"));
    // Puts the new line above everything else in the profile.
    line.SetSiblingIndex(0);
    co_await Seconds(0.1);
    line.Require<ProfileContainerInventoryView>().Show(items);
    // Waits frame by frame for the user to open the inventory, then fills it with the same items.
    // The inner wait lasts until the popup is closed, so it is filled once for each time it opens,
    // and the loop is ready for the next.
    for (;; co_await NextFrame())
        if (auto* popup = stage.GetWorld().Find("POPUP_INVENTORY")) {
            co_await Seconds(0.1);
            popup->GetInChildren<InventoryView>()->Show(items);
            co_await Until([&] { return !stage.GetWorld().Find("POPUP_INVENTORY"); });
        }
}

Routine ShowProfiles(Stage& stage) {
    const ClanMembershipPtr clan = JoinClan(stage);
    stage.AddButton("Own profile", [&stage] {
        stage.Get<KavrinUser>().Rename("Testname"); // whatever it was changed to
        stage.Tell(LobbyButtonEvent::PROFILE);
    }).SetName("Button_Profile");
    stage.AddButton("A friend", [&stage, clan] {
        const auto player = SomePlayer(1);
        player->name = "Testname";
        player->clan = clan->clanInfo;
        // Replaces the list instead of adding to it, so a second click doesn't enter the same
        // friend twice.
        stage.Get<KavrinUser>().friends = {player->uid};
        stage.Tell(PlayerEvent::PLAYER_CLICKED, player);
    }).SetName("Button_Playerinfo");
    co_return;
}

Routine TourPremium(Stage& stage) {
    stage.Tell(AppEvent::PREMIUM_TOUR, PremiumTourData{PremiumTriggerType::PREMIUM_BUTTON, PremiumTourType::PROFILE_ACCESS});
    co_return;
}

Routine LevelUp(Stage& stage) {
    const auto& leveling = stage.Get<Leveling>();
    // Each thing that is unlocked comes with a thumbnail, which is looked up under the same id.
    Library::Make<LevelupPopupView>(TemplateId::POPUP_LEVELUP, stage.GetWorld())
        .Init({13, 200, 130, {}}, {{{"tbl_3", LevelItemType::TABLE}, leveling.GetThumbNail("tbl_3")},
                                   {{"cb_4", LevelItemType::CARD_BACK}, leveling.GetThumbNail("cb_4")}});
    co_return;
}

// --- What the program is made of

Routine ShowWidgets(Stage& stage) {
    stage.Show("gallery");
    co_return;
}

enum class PoolEvent { RUN };

// Counts its living objects in the constructor and destructor, and its runs in Execute. The
// counters are static, so they belong to all objects together and go on at the next visit. With
// pooling the number of runs grows while the number of objects stays.
class TestPoolItem : public Command {
public:
    TestPoolItem() { ++held; }
    ~TestPoolItem() override { --held; }
    void Execute() override { ++runs; }
    static inline int held = 0, runs = 0;
};

// A pooled command is one object, however often it runs.
Routine ReuseCommands(Stage& stage) {
    stage.Context()->commandBinder.Bind(PoolEvent::RUN).To<TestPoolItem>().Pooled();
    // Made without an action at first, because run needs the button to write its label. The
    // listener is added once both exist.
    auto* counter = &stage.AddButton("Run", {});
    const auto run = [&stage, counter] {
        stage.Tell(PoolEvent::RUN);
        SetLabelText(*counter, "Text", fmt::format("Runs: {}, in the pool: {}", TestPoolItem::runs, TestPoolItem::held));
    };
    counter->Require<Button>().onClick.AddListener(&stage, run);
    // Runs once at the start, so the label shows numbers before the first click.
    run();
    co_return;
}

// One card of the program, and one of a deck that is downloaded.
Routine LoadCards(Stage& stage) {
    auto* card = &RequireChild(stage.Show("two_cards"), "From_Web").Require<Image>();
    // The routine ends before the deck has arrived, so the callback keeps the pointer to the image
    // itself, and the image is also handed over along with it.
    stage.Get<ContentService>().LoadAtlas(Atlases::DECK_ASS_FRENCH_DE, {card, [card](const ContentService::Pictures& deck) {
        const auto picture = deck.find("clubs_11");
        // A deck without this card leaves the image as it is.
        if (picture == deck.end()) return;
        card->SetSprite(card->GetWorld().System<Sprites>().Get(picture->second));
        // Activated after the sprite is set, so that it never appears here without its picture.
        card->Object().SetActive(true);
    }});
    co_return;
}

Routine OpenConsole(Stage& stage) {
    auto& console = Library::Make<AdminConsolePopupContainerView>(TemplateId::POPUP_ADMIN_CONSOLE_CONTAINER, stage.GetWorld());
    co_await NextFrame();
    console.AddDividingLine(); // cells that it has, but doesn't need yet
    // Turns the chosen entry into the command to run: "1" gives QUALITY with the argument "1".
    const auto quality = [](const std::string& text) { return ConsoleCommand{ConsoleCommandType::QUALITY, {text}}; };
    console.AddRadioGropup("Graphics", quality, "2", {"0", "1", "2"});
}

// --- Messages and sounds

enum class TestMessagePopupType {
    // ShowMessage has a branch for each of these but the last, which its final else takes. A new
    // value without a branch of its own would therefore show the message of a purchase.
    POSTBOX,
    MESSAGE_OF_THE_DAY,
    LEAVE_GAME,
    ALREADY_BOUGHT, // nothing is to be told
    IMAGE,
    FORGET_PASSWORD_SUCESS,
    FB_LIKE,
    GIFT,
    BUY_FROM_ANOTHER_USER
};

// As the service writes it, and whom it comes from.
MessagePopupConfig MessageOfPurchase() {
    MessagePopupConfig config = MessagePopupConfig::FromJson(R"({"player": {
        "uid": "849116", "experience": "-0.2999999999999", "mean": "25", "stddev": "8.4333333333333", "trueskill": "-0.2999999999999",
        "elo": "1200", "trust": "0.048656566182556", "roundsPlayed": "110", "roundsPlayedDaily": "0", "roundsPlayedIsko": "0",
        "roundsPlayedLeague": "0", "roundsPlayedChips": "0", "averageScore": "-100", "dailyScore": "-100", "iskoScore": "0",
        "leagueScore": "-100", "alltimeScore": "-100", "displayName": "QW5uYQ==", "premium": "2018-10-29 14:26:42", "chips": "1337",
        "chipsWon": "0", "lastLogin": "2018-01-19 14:45:37", "loginRewardLevel": "5", "registered": "2017-09-07 16:12:53",
        "origin": "sa", "banned": "2018-01-15 18:26:14", "clans": []
    }, "messageParams": ["h24"]})");
    config.messageCode = MessageCode::BUY_FROM_ANOTHER_USER;
    // Made from the code, so the code has to be set first.
    config.messageTerm = MessageTerm(config.messageCode, true);
    // Goes behind the parameter from the JSON, so the text gets "h24" first and the name second.
    config.messageParams.push_back("Anna");
    return config;
}

void ShowMessage(Stage& stage, TestMessagePopupType type) {
    using enum TestMessagePopupType;
    // Returns before the popup is made, as an empty one would open otherwise.
    if (type == ALREADY_BOUGHT) return;
    const auto& texts = stage.GetWorld().System<Localisation>();
    auto& popup = Library::Make<MessagePopupView>(TemplateId::POPUP_MESSAGE, stage.GetWorld());
    // These are the defaults; the branches below replace the headline or the icon where the
    // message needs another.
    popup.SetMode(MessagePopupMode::OKAY);
    popup.SetHeadlineTerm("lang/generic/info");
    popup.SetIcon(type == FB_LIKE || type == GIFT ? IconType::FBLIKE : IconType::POSITIVE);
    if (type == POSTBOX) {
        popup.SetMessageTerm(MessageTerm(MessageCode::PROMOTION_SUCCESS));
    } else if (type == MESSAGE_OF_THE_DAY) {
        popup.SetMessage("TEST_MESSAGE");
        popup.SetLink("https://pinochle.example/");
        popup.SetButtonText("TEST_BUTTON");
    } else if (type == LEAVE_GAME) {
        popup.SetHeadlineTerm("lang/generic/attention");
        popup.SetIcon(IconType::NEGATIVE);
        popup.SetMessageTerm("lang/game/quit_table/quit_game");
        popup.SetCloseButtonActive(true);
    } else if (type == IMAGE) {
        popup.SetMessage("TEST_MESSAGE");
        popup.SetImage("http://stage/decks/french/clubs_01.svg");
        popup.SetButtonText("TEST_BUTTON");
    } else if (type == FORGET_PASSWORD_SUCESS) {
        popup.SetHeadlineTerm("lang/generic/attention");
        // The address is a term as well, so it is translated first and then put into the message.
        popup.SetMessageTerm("lang/login/forgot_password/success", {texts.Translate("game/links/email")});
    } else if (type == FB_LIKE) {
        popup.SetHeadlineTerm("lang/lobby/invitable_friends/invite");
        popup.SetMessageTerm("lang/lobby/invitable_friends/success");
    } else if (type == GIFT) {
        popup.SetMessageTerm("lang/message/misc/gift_collected", {2});
    } else {
        popup.Init(MessageOfPurchase());
    }
}

Routine ShowMessages(Stage& stage) {
    using enum TestMessagePopupType;
    constexpr std::pair<const char*, TestMessagePopupType> messages[] = {
        {"Postbox", POSTBOX}, {"Of the day", MESSAGE_OF_THE_DAY},   {"Leave", LEAVE_GAME}, {"Bought", ALREADY_BOUGHT},
        {"Picture", IMAGE},   {"Password", FORGET_PASSWORD_SUCESS}, {"Like", FB_LIKE},     {"Gift", GIFT},
        {"Somebody's gift", BUY_FROM_ANOTHER_USER}};
    // Copies the type into the listener, which is called long after this loop and its array are
    // gone.
    for (const auto& [button, type] : messages) stage.AddButton(button, [&stage, type = type] { ShowMessage(stage, type); });
    co_return;
}

// One sound once, another on two sources.
Routine PlaySounds(Stage& stage) {
    auto* sounds = &stage.GetWorld().System<SoundService>();
    stage.AddButton("Once", [sounds] { sounds->Play(Sounds::WON); });
    stage.AddButton("Start_1", [sounds] { sounds->PlayLoop(Sounds::WINSOUNDMEDIUM); });
    // The second argument tells the two loops of one sound apart. Stopping needs the same one, so
    // Stop_1 leaves the second loop playing.
    stage.AddButton("Start_2", [sounds] { sounds->PlayLoop(Sounds::WINSOUNDMEDIUM, "2"); });
    stage.AddButton("Stop_1", [sounds] { sounds->StopLoop(Sounds::WINSOUNDMEDIUM); });
    stage.AddButton("Stop_2", [sounds] { sounds->StopLoop(Sounds::WINSOUNDMEDIUM, "2"); });
    co_return;
}

// --- The slot machine

// Strips of growing length; the picture before the last one is the one that counts.
TypedArray WriteReels(Random& random, std::string_view pictures) {
    // The strips have 7, 14 and 21 pictures, drawn from eight kinds. The one before the last is
    // then replaced, at index 5, 12 and 19: for "CGF" by C, G and F. So pictures needs at least
    // three letters.
    TypedArray reels;
    for (int reel = 0; reel < 3; ++reel) {
        UtfArray strip;
        for (int i = 0; i < 7 * (reel + 1); ++i) strip.push_back(ToSlotMachineString(SlotMachineIcon(random.Below(8))));
        strip[strip.size() - 2] = pictures[std::size_t(reel)];
        // The three zeros in front put the strip at index 3 of its reel.
        reels.Add(TypedArray{Int(0), Int(0), Int(0), strip});
    }
    return reels;
}

// Every line of the paytable in turn.
Routine SpinSlots(Stage& stage) {
    // The first result matches no line of the paytable. The other 18 stand for one line each of
    // those sent with MINISLOTS_INIT, so a new line there needs a result here.
    static constexpr const char* results[] = {"CGF", "AFC", "AAF", "AAA", "IIF", "III", "GGF", "GGG", "BBF", "BBB",
                                              "XXX", "EEF", "EEE", "CCF", "CCC", "HHF", "HHH", "FFH", "FFF"};
    stage.Get<KavrinUser>().SetChips(100);
    stage.Get<WelcomeData>().dailyReward.minislots = true;
    auto* random = &stage.GetWorld().GetRandom();
    stage.Server().answers[MINISLOTS_INIT] = [&stage](const TypedArray&) {
        TypedArray lines;
        // Written as count, factor and picture, but sent as count, picture and factor.
        for (const auto& [count, factor, picture] : std::initializer_list<std::tuple<int, double, const char*>>{
                 {1, 1, "A"}, {2, 5, "A"}, {3, 15, "A"}, {2, 10, "B"}, {3, 20, "B"}, {2, 10, "C"}, {3, 20, "C"}, {2, 10, "E"}, {3, 20, "E"},
                 {2, 10, "F"}, {3, 20, "F"}, {2, 10, "G"}, {3, 20, "G"}, {2, 15, "H"}, {3, 30, "H"}, {2, 50, "I"}, {3, 100, "I"}, {3, 0, "X"}})
            lines.Add(TypedArray{Int(count), picture, factor});
        TypedArray reels;
        for (const UtfArray& strip : {UtfArray{"F", "A", "F"}, UtfArray{"H", "E", "I"}, UtfArray{"A", "E", "G"}})
            reels.Add(TypedArray{Int(0), Int(0), Int(0), strip});
        // Value keeps the reels together as one element, at index 0. Nulls fill the array up to
        // eight elements, so that the lines come to stand at index 8.
        TypedArray machine{Value(reels)};
        while (machine.Size() < 8) machine.Add(nullptr);
        machine.Add(lines);
        stage.Get<SlotMachineModel>().resultData.totalPayout = 1;
        stage.Tell(MINISLOTS_INIT, TypedArray{Value(machine), TypedArray{WritePlayer(*stage.Get<KavrinUser>().Info()), TypedArray{Int(0), Int(0)}},
                                              TypedArray{Int(2), Int(10)}});
    };
    stage.Server().answers[MINISLOTS_PLAY] = [&stage, random](const TypedArray& stake) {
        // After the nineteenth result the first one comes again.
        static std::size_t next = 0; // the next visit goes on
        const char* pictures = results[next++ % std::size(results)];
        // Drawn at random and not derived from the pictures: a stake of 2 gives anything from 0 to
        // 999.
        const Int payout = random->Below(stake.Get<Int>(0) * 500);
        const TypedArray spin{WriteReels(*random, pictures), pictures, Int(0), 20.0, Int(0), payout, false, false};
        stage.Tell(MINISLOTS_PLAY, TypedArray{spin, Int(500), Short(5), Int(5)});
    };
    // Both answers are registered by now, so whatever the screen or the event asks of the server
    // gets its reply.
    stage.Get<ScreenModel>().SetScreen(AppScreen::SLOTMACHINE);
    stage.Tell(LobbyEvent::SLOTMACHINE_INIT);
    co_return;
}

// --- Statistics

Json PlayedRounds(Random& random, int count) {
    Json rounds = Json::array();
    for (int i = 0; i < count; ++i) {
        const auto player = SomePlayer(i % 4);
        std::string cards; // suit and value, three digits each
        // Twelve cards make 36 digits. Suit 2 with value "09" is written as "209".
        for (int card = 0; card < 12; ++card)
            cards += std::to_string(random.Below(4)) + std::array{"00", "09", "10", "11", "12"}[std::size_t(random.Below(5))];
        // Every third round is a solo, whose score lies between -120 and 179; the others get 0 to
        // 299.
        const bool isSolo = i % 3 == 0;
        // Four rounds in a row share a table, and each goes to the next of four players. The dates
        // run backwards, eight rounds a day: round 0 is on the 24th at 20:45, round 7 at 13:45 and
        // round 8 on the 23rd at 20:45. Only round 4 is canceled, and every fifth has no replay.
        rounds.push_back({{"id", i}, {"table_id", 1200 + i / 4}, {"round_id", 4711 + i},
                          {"date", fmt::format("2026-12-{:02} {:02}:45:37", 24 - i / 8 % 24, 20 - i % 8)},
                          {"solotype", random.Below(9)}, {"score", random.Below(300) - (isSolo ? 120 : 0)}, {"canceled", int(i == 4)},
                          {"isChips", i % 2}, {"league", 1}, {"cards", cards}, {"uid", player->uid}, {"displayName", player->name},
                          {"isSoloplayer", isSolo}, {"leagueScore", 300 - 3 * i + random.Below(60)}, {"chips", 2000 + 13 * i + random.Below(200)},
                          {"mean", 30 + (random.Below(100) - i) / 20.0}, {"stddev", 4}, {"numPlayers", 3 + i % 2},
                          {"replayAvailable", i % 5 != 0}});
    }
    return {{"content", rounds}, {"currentPage", 1}, {"totalPages", 3}};
}

Routine ShowStatistics(Stage& stage) {
    stage.Get<GameConfig>() = GameConfig(); // of this game, whose cards are counted
    auto& random = stage.GetWorld().GetRandom();
    // The rounds are drawn once, when the scene opens, and kept in the answer, so asking again
    // brings the same ones. An answer isn't told what was asked, so each request gets this page,
    // marked as the first of three.
    stage.Backend().answers["stats/get_user_page"] = [page = PlayedRounds(random, 100)] { return page; };
    stage.Backend().answers["stats/get_table"] = [page = PlayedRounds(random, 12)] { return page; };
    stage.Tell(StatisticEvent::STATISTICS, std::make_shared<PlayerInfo>(PlayerInfo{.uid = "123", .name = "testman"}));
    co_return;
}

} // namespace

std::span<const Scene> LobbyScenes() {
    // Static, so that the span still points to living scenes after the return.
    static constexpr Scene scenes[] = {
        {"tables", "the list of tables: up adds one, down and left remove one, right lets a player leave; a seat taken empties or removes it",
         &ListTables},
        {"table_rules", "tables with special rules, which their tooltips explain", &ListRules},
        {"table_rows", "single rows of the list", &ShowRows},
        {"private_requests", "a hundred players ask for a seat at the private table", &AskForSeats},
        {"champions", "what the lobby tells of the best", &ShowChampions},
        {"avatars", "pictures of players while they load", &ShowAvatars},
        {"friends", "the friends of the user", &ShowFriends},
        {"clan_donation", "chips and places of a clan", &Donate},
        {"clan_applications", "players who want to join", &ShowApplications},
        {"clan_profile", "the own profile and that of a friend", &ShowProfiles},
        {"inventory", "things to use up", &ShowInventory},
        {"premium_tour", "what premium offers", &TourPremium},
        {"level_up", "a new level, and what it unlocks", &LevelUp},
        {"messages", "the message popup in all its forms", &ShowMessages},
        {"sounds", "one sound once, another on two sources", &PlaySounds},
        {"slots", "the slot machine; each spin shows another line of the paytable", &SpinSlots},
        {"statistics", "somebody's rounds and what they add up to", &ShowStatistics},
        {"console", "what F12 opens in every scene with --developer, which it needs", &OpenConsole},
        {"widgets", "every widget, a page for each kind", &ShowWidgets},
        {"atlas", "a card of the program and one of a deck from the web", &LoadCards},
        {"pooling", "a command whose object is used again", &ReuseCommands},
    };
    return scenes;
}

} // namespace pino::devtools
