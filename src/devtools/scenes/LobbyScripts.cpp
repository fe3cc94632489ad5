/*
 * Builds made-up lobby data and plays it into the real models and screens, one coroutine per named
 * scene, with the names mapped to coroutines in the table at the end. A scene writes to a model,
 * tells the stage an event, or registers answers for the server and backend before it opens the
 * screen that may ask for them. Others only bind buttons and finish at once, so their handlers run
 * after the coroutine is gone: they copy what they need and hold the stage by reference, which
 * therefore has to outlive them. Players come from one numbered factory, so a number means the
 * same person in each scene.
 */
#include <nlohmann/json.hpp>

#include "base/Encoding.h"
#include "clans/ClanRecords.h"
#include "connection/user/KavrinUser.h"
#include "connection/user/WelcomeData.h"
#include "core/assets/Library.h"
#include "core/config/AppConfig.h"
#include "core/popups/MessagePopupView.h"
#include "core/screens/ScreenModel.h"
#include "core/sound/SoundService.h"
#include "devtools/Seats.h"
#include "devtools/scenes/Scene.h"
#include "events/AppEvent.h"
#include "events/ClanEvent.h"
#include "events/LobbyButtonEvent.h"
#include "events/LobbyEvent.h"
#include "events/PlayerEvent.h"
#include "events/PremiumTour.h"
#include "events/SlotmachineEvent.h"
#include "events/StatisticEvent.h"
#include "lobby/champions/CyclerSlots.h"
#include "lobby/tables/GamelistModel.h"
#include "runtime/templates/Templates.h"
#include "shop/slots/SlotMachineData.h"
#include "ui/Labels.h"
#include "ui/players/ShowPlayer.h"

namespace pino::devtools {

namespace {

using enum ServerCommandTypes;

// Everything derives from the number, so two calls with the same one give equal but separate
// objects. Number 31 becomes uid bot31, premium because it is odd, with skill 1, 131 rounds and
// level 32.
std::shared_ptr<PlayerInfo> SomePlayer(int number) {
    return std::make_shared<PlayerInfo>(PlayerInfo{.uid = "bot" + std::to_string(number),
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
    // The number of players also picks the kind of table: an empty one has 10 chips and no
    // requirements, an occupied one has 1 chip and asks for experience and trust, and one with all
    // three seats taken counts as reopened.
    auto table = std::make_shared<GamelistEntry>(stage.GetWorld().GetClock(), "7");
    table->id = table->rounds = id;
    table->maxPlayers = 3;
    table->canEverJoin = true;
    table->chips = players ? 1 : 10;
    table->reopened = players == 3;
    if (players) table->requiredExperience = 2, table->requiredTrust = 1;
    // Ten numbers per table keep the names apart: table 12 seats players 120, 121 and 122. This
    // holds for up to ten players.
    for (int seat = 0; seat < players; ++seat) table->players.push_back(SomePlayer(id * 10 + seat));
    return table;
}

// Takes the tables by value because the coroutine suspends before it uses them; a reference could
// outlive the caller's vector.
Routine ShowTables(Stage& stage, std::vector<GamelistEntryPtr> tables) {
    if (stage.Get<AppConfig>().IsMobileFlow()) stage.Tell(LobbyButtonEvent::MOBILE_MENU_GAMELIST);
    // In the mobile flow the list is opened by the event above, and the entries follow only after
    // this pause.
    co_await Seconds(0.2);
    stage.Get<GamelistModel>().SetGamelist(std::move(tables));
}

// Up adds a table, down removes one after another, right lets a player leave the last one, left removes that.
Routine ListTables(Stage& stage) {
    auto& list = stage.Get<GamelistModel>();
    std::vector<GamelistEntryPtr> tables;
    // Tables 0 to 10 have one player, 11 to 19 are full.
    for (int id = 0; id < 20; ++id) tables.push_back(MakeTable(stage, id, id < 11 ? 1 : 3));
    co_await ShowTables(stage, std::move(tables));
    // Accepts null, since the search for the last open table ends in nullptr when there is none.
    const auto remove = [&list](const GamelistEntryPtr& table) {
        if (table) list.RemoveEntry(table);
    };
    // Searches from the back and skips closed tables, which can still be among the entries.
    const auto last = [&list]() -> GamelistEntryPtr {
        for (auto table = list.Entries().rbegin(); table != list.Entries().rend(); ++table)
            if (!(*table)->closed) return *table;
        return nullptr;
    };
    // New ids start above 100, clear of the 20 initial ones. Removal starts at table 4, so tables
    // 0 to 3 stay until the left key reaches them.
    int newest = 100, oldest = 4;
    for (;;) {
        co_await stage.AnyKey();
        // Counts every key, not just those that add a table, so added ids are unique but may have
        // gaps: right, then up, adds table 102.
        ++newest;
        const Key key = stage.PressedKey();
        if (key == Key::UP) list.AddEntry(MakeTable(stage, newest, 0));
        else if (key == Key::DOWN) remove(list.Find(oldest++));
        else if (key == Key::LEFT) remove(last());
        else if (const auto table = last(); key == Key::RIGHT && table && !table->players.empty())
            list.PlayerLeft(table->id, table->players[0]->name);
    }
}

// Each with other rules, which its tooltip explains.
Routine ListRules(Stage& stage) {
    // A table gets each rule with an even chance, in ascending order, so it may also end up with
    // none.
    std::vector<GamelistEntryPtr> tables;
    for (int id = 0; id < 5; ++id) {
        tables.push_back(MakeTable(stage, id, 1));
        for (int rule = 0; rule < PINO_RULE_COUNT; ++rule)
            if (stage.GetWorld().GetRandom().Below(2)) tables.back()->customRules.push_back(rule);
    }
    co_await ShowTables(stage, std::move(tables));
}

// A hundred players would like to join the user's private table.
Routine AskForSeats(Stage& stage) {
    // The id serves as both request number and player number, so request 7 comes from bot7. The
    // whole run takes about 50 seconds.
    for (int id = 0; id < 100; ++id) {
        co_await Seconds(0.5);
        stage.Tell(PRIVATE_GAME_REQUEST, TypedArray{Int(id), WritePlayer(*SomePlayer(id))});
    }
}

// Fills the slots by position: the nulls leave the first and third champion empty, a player stands
// second and a clan fourth. Player and clan entries share one shape, the description first and
// then a pair of numbers. The clan name is sent in Base64, its tag as plain text.
Routine ShowChampions(Stage& stage) {
    co_await Seconds(1);
    const auto champion = [](int number) { return TypedArray{WritePlayer(*SomePlayer(number)), TypedArray{Int(1234), Int(56)}}; };
    const TypedArray clan{Value(TypedArray{Int(1), EncodeBase64("clan name"), "CLAN", ""}), TypedArray{Int(4321), Int(65)}};
    auto& slots = stage.Get<CyclerSlots>();
    slots.CreateChampions(TypedArray{nullptr, champion(1), nullptr, clan});
    slots.CreateLiveAwards(TypedArray{Value(TypedObject{{"*", TypedArray{"BLOG", "Details", "", ""}}}), TypedArray{WritePlayer(*SomePlayer(2))}});
}

// --- People and clans

Routine ShowAvatars(Stage& stage) {
    // The scene must contain an object of this name, as it is dereferenced unchecked.
    SceneObject& place = *stage.GetWorld().Find("Avatars");
    for (int i = 0; i < 64; ++i) {
        co_await Seconds(0.005);
        // A template that yields no object just leaves out that cell. The short wait before each
        // one spreads the 64 cells over at least 0.32 seconds.
        if (SceneObject* cell = stage.GetWorld().System<Templates>().Instantiate("test/player_cell", &place)) ShowPlayer(*cell, SomePlayer(i));
    }
}

Routine ShowFriends(Stage& stage) {
    auto& user = stage.Get<KavrinUser>();
    // A flat list in which each player is followed by an array with one number: -1 for players 3
    // and 6, 8 for the others.
    TypedArray players;
    for (int i = 1; i <= 8; ++i) {
        user.friends.push_back(SomePlayer(i)->uid);
        players.Add(WritePlayer(*SomePlayer(i))).Add(TypedArray{Short(i % 3 ? 8 : -1)});
    }
    // Both requests get the same list, sent back under the type that was asked. The handlers copy
    // the type and the list, because these locals end with the coroutine, before a later request
    // arrives.
    for (const auto question : {REQUEST_USERS, REQUEST_USERS_BY_UID})
        stage.Server().answers[question] = [&stage, question, players](const TypedArray&) { stage.Tell(question, players); };
    stage.Get<ScreenModel>().SetScreen(AppScreen::FRIEND);
    co_return;
}

// Gives the user a clan with 3 member slots and 500 chips and sets the slot prices, using the same
// steps for buying and selling. The returned pointer lets a scene pass that clan on in its events.
ClanMembershipPtr JoinClan(Stage& stage) {
    const auto clan = ClanMembership::Of(std::make_shared<ClanInfo>(ClanInfo{.cid = 4, .name = "Trumpfkönige", .tag = "TKB"}));
    clan->clanData.memberSlots = 3;
    clan->clanData.chips = 500;
    stage.Get<KavrinUser>().AddClan(clan);
    auto& prices = stage.Get<WelcomeData>().clans;
    prices.memberSlotsCostBase = 10;
    prices.memberSlotsCostSteps = prices.memberSlotsReturnSteps = {{1, 2}, {3, 4}};
    return clan;
}

Routine Donate(Stage& stage) {
    const ClanMembershipPtr clan = JoinClan(stage);
    const std::pair<const char*, ClanEvent> buttons[] = {{"Button_Donation", ClanEvent::DONATION},
                                                         {"Button_Donation_Request", ClanEvent::DONATION_PLEA},
                                                         {"Button_Buy_Member_Slot", ClanEvent::MEMBER_SLOT_BUY},
                                                         {"Button_Sell_Member_Slot", ClanEvent::MEMBER_SLOT_SELL}};
    // The array dies with the coroutine, so each handler takes its own copy of the event. The
    // shared pointer keeps the clan alive for later clicks.
    for (const auto& [button, event] : buttons) stage.OnClick(button, [&stage, clan, event = event] { stage.Tell(event, clan); });
    co_return;
}

Routine ShowProfiles(Stage& stage) {
    const ClanMembershipPtr clan = JoinClan(stage);
    stage.OnClick("Button_Profile", [&stage] { stage.Tell(LobbyButtonEvent::PROFILE); });
    stage.OnClick("Button_Playerinfo", [&stage, clan] {
        // Each click makes a new player 1 and replaces the friend list with just this one, so the
        // player already is a friend and clan member when the event goes out.
        const auto player = SomePlayer(1);
        player->clan = clan->clanInfo;
        stage.Get<KavrinUser>().friends = {player->uid};
        stage.Tell(PlayerEvent::PLAYER_CLICKED, player);
    });
    co_return;
}

Routine TourPremium(Stage& stage) {
    stage.Tell(AppEvent::PREMIUM_TOUR, PremiumTourData{PremiumTriggerType::PREMIUM_BUTTON, PremiumTourType::PROFILE_ACCESS});
    co_return;
}

// --- Messages and sounds

MessagePopupView& Message(Stage& stage, IconType icon, const char* headline) {
    // Sets up what the message scenes have in common and hands back the popup, whose text the
    // caller still has to fill in.
    auto& popup = Library::Make<MessagePopupView>(TemplateId::POPUP_MESSAGE, stage.GetWorld());
    popup.SetMode(MessagePopupMode::OKAY);
    popup.SetIcon(icon);
    popup.SetHeadlineTerm(headline);
    return popup;
}

void ShowPurchase(Stage& stage) {
    // The JSON supplies the player and the parameters; code and term are set afterwards. The code
    // has to come first because the term is looked up from it.
    MessagePopupConfig config = MessagePopupConfig::FromJson(
        R"({"player": {"uid": "bot3", "displayName": "QW5uYQ==", "roundsPlayed": "110", "trust": "0.05", "clans": []}, "messageParams": ["h24"]})");
    config.messageCode = MessageCode::BUY_FROM_ANOTHER_USER;
    config.messageTerm = MessageTerm(config.messageCode);
    Message(stage, IconType::POSITIVE, "lang/generic/info").Init(std::move(config));
}

Routine ShowMessages(Stage& stage) {
    // Binds a button to a popup that is made anew on each click and then completed by fill. The
    // inner lambda copies icon, headline and fill since it runs long after this call; the headline
    // is a bare pointer, so it must be a string literal or otherwise outlive the button.
    const auto on = [&stage](const char* button, IconType icon, const char* headline, auto fill) {
        stage.OnClick(button, [&stage, icon, headline, fill] { fill(Message(stage, icon, headline)); });
    };
    using enum IconType;
    constexpr const char *info = "lang/generic/info", *attention = "lang/generic/attention";
    // A pointer, so that the lambdas capture the address; capturing a reference by value would
    // copy the whole object.
    const auto* texts = &stage.GetWorld().System<Localisation>();
    on("Button_Postbox", POSITIVE, info, [](auto& popup) { popup.SetMessageTerm(MessageTerm(MessageCode::PROMOTION_SUCCESS)); });
    on("Button_Of_The_Day", POSITIVE, info, [](auto& popup) {
        popup.SetMessage("TEST_MESSAGE");
        popup.SetLink("https://pinochle.example/");
        popup.SetButtonText("TEST_BUTTON");
    });
    on("Button_Leave_Game", NEGATIVE, attention, [](auto& popup) {
        popup.SetMessageTerm("lang/game/quit_table/quit_game");
        popup.SetCloseButtonActive(true);
    });
    on("Button_Image", POSITIVE, info, [](auto& popup) {
        popup.SetMessage("TEST_MESSAGE");
        popup.SetImage("http://stage/decks/french/clubs_01.svg");
    });
    on("Button_Forgot_Password", POSITIVE, attention, [texts](auto& popup) {
        // Translated within the handler, so the lookup happens at the click and not when the scene
        // starts.
        popup.SetMessageTerm("lang/login/forgot_password/success", {texts->Translate("game/links/email")});
    });
    on("Button_Invited", FBLIKE, "lang/lobby/invitable_friends/invite", [](auto& popup) { popup.SetMessageTerm("lang/lobby/invitable_friends/success"); });
    on("Button_Gift", FBLIKE, info, [texts](auto& popup) {
        popup.SetMessageTerm("lang/message/misc/gift_collected", {"2 " + texts->Translate("lang/generic/chips")});
    });
    stage.OnClick("Button_Purchase", [&stage] { ShowPurchase(stage); });
    co_return;
}

// One sound once, another on two sources.
Routine PlaySounds(Stage& stage) {
    auto* sounds = &stage.GetWorld().System<SoundService>();
    stage.OnClick("Button_Sound", [sounds] { sounds->Play(Sounds::WON); });
    stage.OnClick("Start_1", [sounds] { sounds->PlayLoop(Sounds::WINSOUNDMEDIUM); });
    // The extra "2" tells this loop from the one of Start_1. Stop_2 has to pass the same key,
    // while Stop_1 goes without one.
    stage.OnClick("Start_2", [sounds] { sounds->PlayLoop(Sounds::WINSOUNDMEDIUM, "2"); });
    stage.OnClick("Stop_1", [sounds] { sounds->StopLoop(Sounds::WINSOUNDMEDIUM); });
    stage.OnClick("Stop_2", [sounds] { sounds->StopLoop(Sounds::WINSOUNDMEDIUM, "2"); });
    co_return;
}

// --- The slot machine

// Strips of growing length; the picture before the last one is the one that counts.
TypedArray WriteReels(Random& random, std::string_view pictures) {
    // Needs at least three characters in pictures, one per reel. The strips have 7, 14 and 21
    // icons, so "CGF" puts C at index 5 of the first, G at 12 of the second and F at 19 of the
    // third; the rest stays random.
    TypedArray reels;
    for (int reel = 0; reel < 3; ++reel) {
        UtfArray strip;
        for (int i = 0; i < 7 * (reel + 1); ++i) strip.push_back(ToSlotMachineString(SlotMachineIcon(random.Below(8))));
        strip[strip.size() - 2] = pictures[std::size_t(reel)];
        reels.Add(TypedArray{Int(0), Int(0), Int(0), strip});
    }
    return reels;
}

// Every line of the paytable in turn.
Routine SpinSlots(Stage& stage) {
    // Static, so the play handler can read it after the coroutine has ended.
    static constexpr const char* results[] = {"CGF", "AFC", "AAF", "AAA", "IIF", "III", "GGF", "GGG", "BBF", "BBB",
                                              "XXX", "EEF", "EEE", "CCF", "CCC", "HHF", "HHH", "FFH", "FFF"};
    stage.Get<KavrinUser>().SetChips(100);
    stage.Get<WelcomeData>().dailyReward.minislots = true;
    // Shared by both handlers, which draw from the world's generator whenever a request comes in.
    auto* random = &stage.GetWorld().GetRandom();
    stage.Server().answers[MINISLOTS_INIT] = [&stage, random](const TypedArray&) {
        TypedArray lines;
        for (const auto& [count, factor, picture] : std::initializer_list<std::tuple<int, double, const char*>>{
                 {1, 1, "A"}, {2, 5, "A"}, {3, 15, "A"}, {2, 10, "B"}, {3, 20, "B"}, {2, 10, "C"}, {3, 20, "C"}, {2, 10, "E"}, {3, 20, "E"},
                 {2, 10, "F"}, {3, 20, "F"}, {2, 10, "G"}, {3, 20, "G"}, {2, 15, "H"}, {3, 30, "H"}, {2, 50, "I"}, {3, 100, "I"}, {3, 0, "X"}})
            lines.Add(TypedArray{Int(count), picture, factor});
        TypedArray machine{Value(WriteReels(*random, "FHA"))};
        while (machine.Size() < 8) machine.Add(nullptr);
        machine.Add(lines);
        stage.Tell(MINISLOTS_INIT, TypedArray{Value(machine), TypedArray{WritePlayer(*stage.Get<KavrinUser>().Info()), TypedArray{Int(0), Int(0)}},
                                              TypedArray{Int(2), Int(10)}});
    };
    // The counter lives in the handler, hence mutable, and moves on with every spin. The 19
    // results then start over, so the twentieth spin shows "CGF" again.
    stage.Server().answers[MINISLOTS_PLAY] = [&stage, random, next = std::size_t(0)](const TypedArray& stake) mutable {
        const char* pictures = results[next++ % std::size(results)];
        // The reels are written from the same pictures that are sent beside them, so the two
        // agree. The random number depends on the stake alone, not on the pictures: a stake of 2
        // gives 0 to 999.
        const TypedArray spin{WriteReels(*random, pictures), pictures, Int(0), 20.0, Int(0), Int(random->Below(stake.Get<Int>(0) * 500)), false, false};
        stage.Tell(MINISLOTS_PLAY, TypedArray{spin, Int(500), Short(5), Int(5)});
    };
    // Comes after both answers are registered, so that requests from the screen or the init event
    // find them.
    stage.Get<ScreenModel>().SetScreen(AppScreen::SLOTMACHINE);
    stage.Tell(LobbyEvent::SLOTMACHINE_INIT);
    co_return;
}

// --- Statistics

Json PlayedRounds(Random& random, int count) {
    // Round 5 belongs to bot1 at table 1201, with round id 4716 and 2065 chips: players repeat
    // every four rounds, and four rounds share a table.
    Json rounds = Json::array();
    for (int i = 0; i < count; ++i) {
        const auto player = SomePlayer(i % 4);
        std::string cards; // suit and value, three digits each
        // Twelve cards make a string of 36 digits; suit 2 with value 10 is written "210". Each
        // card is drawn independently, so one can occur more than twice.
        for (int card = 0; card < 12; ++card)
            cards += std::to_string(random.Below(4)) + std::array{"00", "09", "10", "11", "12"}[std::size_t(random.Below(5))];
        rounds.push_back({{"id", i}, {"table_id", 1200 + i / 4}, {"round_id", 4711 + i}, {"date", "2018-01-19 14:45:37"},
                          {"solotype", random.Below(6)}, {"score", random.Below(300) - 60}, {"isChips", i % 2}, {"league", 1},
                          {"cards", cards}, {"uid", player->uid}, {"displayName", player->name}, {"isSoloplayer", i % 3 == 0},
                          {"leagueScore", 300 - i}, {"chips", 2000 + 13 * i}, {"mean", 30}, {"stddev", 4}, {"numPlayers", 3 + i % 2}});
    }
    // The JSON library turns a list of pairs that start with a string into an object. The page
    // numbers are fixed, whatever page was asked for.
    return {{"content", rounds}, {"currentPage", 1}, {"totalPages", 3}};
}

Routine ShowStatistics(Stage& stage) {
    auto* random = &stage.GetWorld().GetRandom();
    // Both backend answers are in place before the event opens the statistics. They are generated
    // per request, so asking again gives other cards and scores, while ids and players stay the
    // same.
    stage.Backend()["stats/get_user_page"] = [random] { return PlayedRounds(*random, 100); };
    stage.Backend()["stats/get_table"] = [random] { return PlayedRounds(*random, 12); };
    stage.Tell(StatisticEvent::STATISTICS, SomePlayer(1));
    co_return;
}

} // namespace

const Scripts& LobbyScripts() {
    // Built on the first call and kept until the program ends, so the returned reference stays
    // valid. A scene can be found by name only if it is entered here.
    static const Scripts scripts{{"avatars", &ShowAvatars},       {"champions", &ShowChampions},  {"clan_donation", &Donate},
                                 {"clan_profile", &ShowProfiles}, {"friends", &ShowFriends},      {"messages", &ShowMessages},
                                 {"premium_tour", &TourPremium},  {"private_requests", &AskForSeats}, {"slots", &SpinSlots},
                                 {"sounds", &PlaySounds},         {"statistics", &ShowStatistics}, {"table_rules", &ListRules},
                                 {"tables", &ListTables}};
    return scripts;
}

} // namespace pino::devtools
