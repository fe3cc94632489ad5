/*
 * Takes accounts through the practice service's HTTP gateway, from registration to a session, and
 * then uses that session to log in to the game server. PracticeWorld answers gateway requests at
 * once through Ask, while a PracticeClient hears from the game server only when the world's clock
 * is run. One test lets passwords be hashed aside and has to repeat its requests, another fetches
 * pictures and pages by path. The tests of names and of the database file do without the service
 * and build Accounts directly on a Database, a Ledger and a Hasher.
 */
#include <gmock/gmock.h>
#include <nlohmann/json.hpp>
#include <thread>

#include "base/Crypto.h"
#include "base/Encoding.h"
#include "practice/Ledger.h"
#include "practice/Names.h"
#include "practice/PracticeClient.h"
#include "practice/login/Hasher.h"
#include "practice/pictures/Pictures.h"

namespace pino::practice {
namespace {

using nlohmann::json;
using testing::ElementsAre;

// The client refers to the world, enters itself in its list of clients and takes itself off again
// when destroyed, so the world has to be declared first and thereby outlive it.
struct LoginTest : testing::Test {
    PracticeWorld world;
    PracticeClient client{world};
};

TEST_F(LoginTest, ByMailFromRegistrationToTheLobby) {
    const std::string salt = world.Ask("standalone/get_salt", {{"mail", "jo@example.org"}})["salt"];
    // No account exists yet, still a salt comes back. It has to stay the same when asked again,
    // and upper or lower case in the address makes no difference.
    EXPECT_EQ(salt.size(), 16u);
    // Whether somebody has an account is nobody's business.
    EXPECT_EQ(world.Ask("standalone/get_salt", {{"mail", "Jo@example.org"}})["salt"], salt);

    // The password goes out as the hash of password and salt joined, here "Binokel7!" and "own
    // salt". The client chooses the salt, so the service has to hand back this very one later, or
    // the same hash could not be computed again.
    const json registration{{"mail", "jo@example.org"},
                            {"pw", Sha256("Binokel7!own salt")},
                            {"salt", "own salt"},
                            {"lang", "de"}};
    EXPECT_EQ(world.Ask("standalone/register", registration)["error"], "0");
    EXPECT_EQ(world.Ask("standalone/register", registration)["error"], "10018");
    EXPECT_EQ(world.Ask("standalone/get_salt", {{"mail", "jo@example.org"}})["salt"], "own salt");

    // Differs from the registered password in the case of its first letter, which is enough for an
    // entirely different hash.
    const json wrong{{"mail", "jo@example.org"}, {"pw", Sha256("binokel7!own salt")}};
    EXPECT_EQ(world.Ask("session/create_standalone", wrong)["error"], "10019");
    // The registration doubles as the login, since it already holds mail and pw. The second
    // session of the same account no longer counts as the first login.
    json session = world.Ask("session/create_standalone", registration);
    EXPECT_EQ(session["firstGameLogin"], 1);
    session = world.Ask("session/create_standalone", registration);
    EXPECT_EQ(session["firstGameLogin"], 0);

    const json welcome = world.Ask("welcome", {{"session", session["sessionId"]}});
    EXPECT_EQ(welcome["player"]["lang"], "de");
    // The gateway sends the name in Base64, the game server's user list holds it plain. Both have
    // to mean the same player.
    const std::string name = DecodeBase64(std::string(welcome["player"]["displayName"]));

    client.LogIn(session["sessionId"]);
    // Asserted rather than expected, because the next line dereferences it.
    ASSERT_TRUE(client.game.MySelf());
    EXPECT_EQ(client.game.MySelf()->name, name);
    EXPECT_EQ(client.login.Get<Utf>("dbid"), welcome["player"]["uid"].get<std::string>());

    // The profile is asked for by the plain name, but the answer carries it in Base64 as its first
    // argument.
    client.Send(ServerCommandTypes::GET_PLAYER_PROFILE, {name});
    EXPECT_EQ(client.Next(ServerCommandTypes::GET_PLAYER_PROFILE).Get<Utf>(0), EncodeBase64(name));
    client.Send(ServerCommandTypes::JOIN_MAIN_LOBBY);
    // Two steps of 0.05 seconds, in which the request reaches the service and the client processes
    // what comes back.
    world.Run(0.1);
    EXPECT_EQ(client.game.Room()->name, "lobby");
    client.Send(ServerCommandTypes::PING);
    client.Send(ServerCommandTypes(9999)); // which nobody offers
    // Next drops whatever was heard before the error, so other answers from the lobby do not
    // disturb this.
    EXPECT_EQ(client.Next(ServerCommandTypes::ERROR).Size(), 1u);
}

TEST_F(LoginTest, AnonymousAccountsCanBeClaimed) {
    const std::string password = SecureRandom::Letters(20);
    // The uid stays a json value, so it goes back to the service in the type in which it came.
    const json uid = world.Ask("standalone/register_anonymous", {{"pw", password}, {"lang", "en"}})["uid"];
    const json login{{"uid", uid}, {"pw", password}};
    const json session = world.Ask("session/create_anonymous", login)["sessionId"];
    // Holds the session for the claim as well as mail and pw, so that the same object serves as
    // the login by mail further down.
    const json claim{{"session", session}, {"mail", "a@b.org"}, {"pw", Sha256("x")}, {"salt", "s"}};
    EXPECT_EQ(world.Ask("account/is_verified", {{"session", session}})["verified"], 0);
    EXPECT_EQ(world.Ask("standalone/claim_anonymous", claim)["error"], "0");
    // The session was opened before the claim and has to remain valid after it.
    EXPECT_EQ(world.Ask("account/is_verified", {{"session", session}})["verified"], 1);
    // From now on only the mail address opens it.
    EXPECT_EQ(world.Ask("session/create_anonymous", login)["error"], "10019");
    EXPECT_EQ(world.Ask("session/create_standalone", claim)["error"], "0");
    EXPECT_EQ(world.Ask("standalone/claim_anonymous", claim)["error"], "10020");
}

// With worksAside the service does not wait for the hash but answers ASK_AGAIN until it is ready.
// The client's part is to repeat the same request.
TEST(PasswordTest, IsHashedWhileEverybodyPlaysOn) {
    PracticeWorld world({.worksAside = true});
    const auto ask = [&](const std::string& action, json request) {
        request["action"] = action;
        HttpResponse answer{HttpResponse::ASK_AGAIN};
        int tries = 0;
        for (; answer.status == HttpResponse::ASK_AGAIN; ++tries) {
            answer = *world.service.OnHttp({"http://practice/gateway_js.php", {{"json", request.dump()}}});
            // Real time has to pass here, as nothing in this loop moves the world's clock.
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        // An immediate answer would leave the loop with one try. Two or more prove that the
        // service put the client off at least once, which also holds for the refused login below.
        EXPECT_GT(tries, 1);
        return json::parse(answer.body)["error"];
    };
    const json registration{{"mail", "jo@example.org"}, {"pw", Sha256("x")}, {"salt", "s"}};
    EXPECT_EQ(ask("standalone/register", registration), "0");
    EXPECT_EQ(ask("session/create_standalone", registration), "0");
    EXPECT_EQ(ask("session/create_standalone", {{"mail", "jo@example.org"}, {"pw", Sha256("y")}}), "10019");
}

TEST_F(LoginTest, SettingsComeBack) {
    const std::string session = world.NewSession();
    // One value of each kind: a number, a boolean that comes back as the number 1, a null that is
    // not kept, and a key that players may not set.
    const json settings{{"card_deck", 12}, {"termsConfirmed", true}, {"suitOrder", nullptr}, {"is_admin", 1}};
    EXPECT_EQ(world.Ask("user/settings_update", {{"session", session}, {"setting_data", settings}})["error"],
              "0");
    const json kept = world.Ask("welcome", {{"session", session}})["userSettings"];
    EXPECT_EQ(kept["card_deck"], 12);
    EXPECT_EQ(kept["termsConfirmed"], 1);
    EXPECT_FALSE(kept.contains("suitOrder") || kept.contains("is_admin"));
}

TEST_F(LoginTest, BackendRefusals) {
    // Each row holds the expected error and the whole request, including its action. The sessions
    // are made while the table is built, so those rows fail for their other fields and not for
    // want of a login. Quote marks in a mail address, or numbers where text belongs, must end as
    // an ordinary failed login.
    const std::pair<const char*, json> cases[]{
        {"10010", {{"action", "welcome"}}},
        {"10010", {{"action", "user/settings_update"}, {"session", "guessed"}}},
        {"10001", {{"action", "nobody/offers_this"}, {"session", world.NewSession()}}},
        {"10017",
         {{"action", "standalone/register"}, {"mail", "nobody"}, {"pw", Sha256("x")}, {"salt", "s"}}},
        {"10001", {{"action", "standalone/register"}, {"mail", "a@b.de"}, {"pw", "plain"}, {"salt", "s"}}},
        {"10019", {{"action", "session/create_standalone"}, {"mail", "' OR 1=1 --"}, {"pw", ""}}},
        {"10019", {{"action", "session/create_anonymous"}, {"uid", 1}, {"pw", 1}}},
        {"10001", {{"action", "buddy/remove"}, {"session", world.NewSession()}, {"uid", "3"}, {"friend", "yes"}}},
        {"10001", {{"action", "account/contact_support"}, {"session", world.NewSession()}, {"message", "no Base64!"}}},
        {"10001", {{"action", "support/report"}, {"session", world.NewSession()}, {"attachments", {1, 2}}}},
    };
    for (const auto& [error, request] : cases)
        EXPECT_EQ(world.Ask(request["action"], request)["error"], error) << request;
}

// The client never clears loginError, so each attempt expects another text than the one before. A
// refusal that failed to arrive would otherwise go unnoticed.
TEST_F(LoginTest, GameServerRefusals) {
    client.LogIn("guessed");
    EXPECT_EQ(client.loginError, "2");
    client.LogIn(world.NewSession(), "skat");
    EXPECT_EQ(client.loginError, "1");
    // Prescribes the answer to the next login, although its session is valid. The text has to
    // reach the client unchanged.
    world.service.switches.nextLoginError = "0,3600,2";
    client.LogIn(world.NewSession());
    EXPECT_EQ(client.loginError, "0,3600,2");

    // Nothing without a login.
    client.Connect();
    client.Send(ServerCommandTypes::RELOAD_MY_USER);
    world.Run(0.1);
    EXPECT_FALSE(client.game.IsConnected());

    // The second login takes over.
    const std::string session = world.NewSession();
    // Shares the world, so that running it for the second login also lets the first client hear
    // that it was put out.
    PracticeClient second(world);
    client.LogIn(session);
    EXPECT_TRUE(client.game.MySelf());
    second.LogIn(session);
    EXPECT_FALSE(client.game.IsConnected());
    EXPECT_TRUE(second.game.IsConnected());
}

TEST_F(LoginTest, PicturesAndDecks) {
    const auto get = [&](const std::string& path) {
        return *world.service.OnHttp({"http://practice/" + path});
    };
    const std::string avatar = get("avatar_get.php?uid=3&gameId=8&size=128&isNpc=1&status=0").body;
    EXPECT_TRUE(avatar.starts_with("\x89PNG"));
    EXPECT_NE(avatar, get("avatar_get.php?uid=3&isNpc=0").body);
    // Size, gameId and status are left out here and the picture is still the same; what counts is
    // the uid and whether it is a computer player.
    EXPECT_EQ(avatar, get("avatar_get.php?uid=3&isNpc=1").body);
    EXPECT_EQ(avatar, get("avatar_get.php?uid=npc3&isNpc=0").body); // as clients name the computer players
    // Whoever is called after an animal looks like it.
    EXPECT_EQ(pictures::Portrait(1, "Brave Owl").data, pictures::Portrait(1, "Mutiger Uhu").data);
    EXPECT_FALSE(pictures::Portrait(1, "Brave Owl").data == pictures::Portrait(1, "Brave Fox").data);

    // The catalogue leads from a deck's name to its files, whose paths are relative to media/.
    const json catalogue =
        json::parse(get("media/StandaloneLinux64/card_decks/0.0.1/catalog_0.0.1.json").body);
    for (const char* deck : {"deck_qv_pinochle", "deck_american_poker"}) {
        const json cards = json::parse(get("media/" + catalogue[deck][0].get<std::string>()).body);
        // A card missing from the deck gives an empty string, which fails the expectation with its
        // name instead of throwing.
        for (const char* name : {"hearts_01", "small_clubs_13", "card_back", "diamonds_small"})
            EXPECT_TRUE(cards.value(name, "").starts_with("<svg")) << deck << name;
    }
    EXPECT_TRUE(get("de/legal/terms?app=8").body.starts_with("<html>"));
    const std::string back = get("asset-bundles/v4/cardBacks/254x408/cb_1.png").body;
    EXPECT_TRUE(back.starts_with("\x89PNG"));
    EXPECT_EQ(get("asset-bundles/v4/cardBacks/232x408/cb_1.png").body, back) << "no larger or smaller than the faces";
    EXPECT_TRUE(get("asset-bundles/v4/tables/tbl_2.jpg").body.starts_with("\xff\xd8"));
    // Paths that climb out of a folder, a table that does not exist and a uid that is no number
    // all have to end in a plain 404.
    for (const char* path : {"media/../theme.xml", "media/decks/german/../../theme.xml", "media/theme.xml",
                             "asset-bundles/v4/tables/tbl_99.jpg", "avatar_get.php?uid=x", "nothing"})
        EXPECT_EQ(get(path).status, 404) << path;
}

TEST(AccountsTest, NobodyLooksLikeSomebodyElse) {
    Clock clock;
    Database database;
    Ledger ledger(database, clock);
    Hasher hasher(false);
    Accounts accounts(database, ledger, hasher);
    const int first = accounts.RegisterAnonymous("en", "a"), second = accounts.RegisterAnonymous("en", "b");
    // The twins below prove nothing unless the first account really holds this name.
    ASSERT_TRUE(accounts.Rename(first, "Kluger Uhu"));
    for (const char* twin : {"Kluger Uhu", "Kluger\u00a0Uhu", "Kluger Uhu\u200b", "Klug\u0435r Uhu", "KIuger Uhu", "kluger uhu", "Kluger\u2003 Uhu"})
        EXPECT_FALSE(accounts.Rename(second, twin)) << twin;
    EXPECT_TRUE(accounts.Rename(first, "Klug\u0435r Uhu")) << "it is his own";

    // Persian spelling and joined emoji need the invisible joiners U+200C and U+200D, so these
    // cannot be forbidden outright.
    for (const char* good : {"Kluger Uhu", "Ольга", "می\u200cخواهم", "👨\u200d👩\u200d👧", "山田太郎", "Zoë"})
        EXPECT_TRUE(IsGoodName(good)) << good;
    // Blank and lone combining characters come in threes, because "Zoë" shows that three are long
    // enough. They have to be refused for what they are, not for their number.
    for (const char* bad : {"", "ab", " Anna", "An  na", "An\nna", "\u202eannA", "Anna\u200f", "\u3164\u3164\u3164", "\u2800\u2800\u2800", "\u200b\u200b\u200b", "Anna\u2028",
                            "\u0301\u0301\u0301", "\ue000\ue000\ue000", "\ufffc\ufffc\ufffc"})
        EXPECT_FALSE(IsGoodName(bad)) << bad;
}

TEST(AccountsTest, FileKeepsAccountsButNoSecrets) {
    // A random name keeps runs at the same time out of each other's files.
    const auto folder = std::filesystem::temp_directory_path() / SecureRandom::Letters(12);
    std::filesystem::create_directory(folder);
    const auto file = folder / "accounts.db";
    const std::string proof = Sha256("Binokel7!salt");
    Clock clock;
    int uid = 0;
    // The first round creates the account, the second opens the same file with new objects.
    // Whatever it finds must therefore have come from the file.
    for (const bool isNew : {true, false}) {
        Database database(file);
        Ledger ledger(database, clock);
        Hasher hasher(false);
        Accounts accounts(database, ledger, hasher);
        if (isNew) {
            uid = accounts.Register("en", "jo@example.org", proof, "salt").value();
            const auto account = accounts.Find(uid);
            account->level = 7;
            // The level was changed on the account object; saving it is what the second round
            // relies on.
            accounts.Save(account->uid);
        }
        EXPECT_EQ(accounts.LogIn("jo@example.org", proof), uid);
        EXPECT_EQ(accounts.Find(uid)->level, 7);
    }
    // Readable and writable for the owner and nobody else.
    EXPECT_EQ(std::filesystem::status(file).permissions(), std::filesystem::perms(0600));
    // Searches the raw bytes for what the client sends as its password. Both databases are closed
    // by now, so their contents have been written.
    EXPECT_EQ(ReadFile(file)->find(proof), std::string::npos);
    std::filesystem::remove_all(folder);
}

} // namespace
} // namespace pino::practice
