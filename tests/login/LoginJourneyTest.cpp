// What players go through until they are in the lobby, with the whole client and a practice service.
#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>
#include <nlohmann/json.hpp>

#include "base/AssetFiles.h"
#include "base/Crypto.h"
#include "base/Log.h"
#include "connection/backend/BackendResponseEvent.h"
#include "connection/preferences/CookieService.h"
#include "connection/server/IServer.h"
#include "connection/user/KavrinUser.h"
#include "connection/user/LoginData.h"
#include "connection/user/WelcomeData.h"
#include "core/assets/Library.h"
#include "core/popups/ErrorPopup.h"
#include "core/popups/IProgress.h"
#include "core/scenes/RoomModel.h"
#include "events/AppEvent.h"
#include "events/ClanEvent.h"
#include "events/InventoryEvent.h"
#include "events/LevelEvent.h"
#include "events/LoginEvent.h"
#include "events/ProfileEvent.h"
#include "events/ServerEvent.h"
#include "events/ShopEvent.h"
#include "events/TableEvents.h"
#include "game/table/FeatureFlags.h"
#include "integrations/social/IFacebookService.h"
#include "login/ServerLogin.h"
#include "net/Http.h"
#include "practice/Control.h"
#include "practice/Features.h"
#include "practice/Player.h"
#include "profile/Settings.h"
#include "profile/account/EditPopups.h"
#include "profile/levels/Leveling.h"
#include "runtime/input/InputField.h"
#include "runtime/input/Toggle.h"
#include "runtime/layout/Screen.h"
#include "runtime/text/Text.h"
#include "support/ClientDriver.h"
#include "support/FarServers.h"

namespace pino {
namespace {

// The hash that MailAccount expects belongs to this password and this salt, so none of the two can
// be changed without the other value there.
const std::string mail = "ada@example.org", password = "Binokel7!", salt = "AbCdEfGhIjKlMnOp";

// The folder is the device: it stays while Start replaces the driver, so a new client finds the
// cookies, secrets and practice accounts of the one before. The log is gathered across those
// starts, which lets ExpectSecret look back over the whole test.
struct LoginJourney : testing::Test {
    LoginJourney() {
        unsetenv("DBUS_SESSION_BUS_ADDRESS"); // not into the keyring of whoever runs the tests
        std::filesystem::remove_all(folder);
        std::filesystem::create_directories(folder);
        log::SetListener([this](LogLevel, std::string_view line) { logged.append(line).push_back('\n'); });
    }
    ~LoginJourney() override {
        // The listener holds a pointer to this fixture and must not outlive it. The folder may go
        // only after the client, which still writes into it while it closes.
        log::SetListener(nullptr);
        driver.reset(); // it writes once more
        std::filesystem::remove_all(folder);
    }

    // A start of the program on the same device. The practice accounts last, too.
    void Start(bool isMobile = true, const std::string& service = "") {
        // The old client has to be closed before the new one opens the same folder and the same
        // database.
        driver.reset();
        ClientSetup setup;
        setup.userFolder = folder;
        setup.service = service;
        // Each service gets its own database, "practice.db" for the unnamed one and
        // "practiceother.db" for "other". An account made at one is thus unknown to the other,
        // although both share the device's folder.
        driver = std::make_unique<ClientDriver>(setup, PracticeOptions{.accounts = folder / ("practice" + service + ".db")});
        driver->client.GetWorld().System<Screen>().SetMobile(isMobile);
    }
    // Creates the account at the service without the client, so the client has never seen it. The
    // request carries the hash of password and salt, as a client would send it. The answer gives
    // its error as text, and "0" means success.
    void MakeMailAccount() {
        const nlohmann::json request{{"action", "standalone/register"},
                                     {"mail", mail},
                                     {"salt", salt},
                                     {"pw", Sha256(password + salt)}};
        const auto answer =
            driver->Service().OnHttp({"http://practice/gateway_js.php", {{"json", request.dump()}}});
        ASSERT_EQ(nlohmann::json::parse(answer->body)["error"], "0");
    }
    void Fill(const std::string& field, const std::string& text) {
        driver->Click(field);
        // Selects what is there, so that the typed text replaces an address which the form has
        // filled in by itself.
        driver->Press(Key::A, {.command = true});
        driver->Type(text);
    }
    void LogIn(const std::string& typedPassword) {
        // The blank after the address is on purpose: whoever logs in through this helper also
        // checks that it does no harm.
        Fill("InputField_Mail", mail + " ");
        Fill("InputField_Password", typedPassword);
        driver->Click("Button_Login");
    }
    // The password is always the right one, so a test makes a mistake through the address or the
    // repetition.
    void Register(const std::string& address, const std::string& repetition) {
        Fill("POPUP_REGISTER/InputField_Email", address);
        Fill("POPUP_REGISTER/InputField_Password", password);
        Fill("POPUP_REGISTER/InputField_Repeat_Password", repetition);
        driver->Click("POPUP_REGISTER/Button_OK");
    }
    bool IsInLobby() { return driver->Shared<RoomModel>().currentRoom == RoomType::LOBBY; }
    void ExpectLobby() {
        // The room alone is not enough, since it may still read LOBBY after the line has broken.
        // If the old lobby still stands, this can be met at once; a test that wants a new login
        // therefore first waits until the player has left.
        EXPECT_TRUE(driver->RunUntil([&] { return IsInLobby() && driver->Shared<IServer>().IsConnected(); }, 20));
        EXPECT_FALSE(driver->Shared<KavrinUser>().Name().empty());
        EXPECT_GT(driver->Shared<KavrinUser>().Chips(), 0);
    }
    void StartWithMailAccount() {
        Start(false);
        MakeMailAccount();
        driver->Click("POPUP_ASK_FOR_PROFILE/Button_OK");
        LogIn(password);
        ExpectLobby();
    }
    // Answers whatever is asked.
    bool IsAtLogin() {
        // This is a condition with side effects: RunUntil asks it again and again, and each time
        // it clicks away the notices that are in the way. It must therefore not be used where a
        // notice is itself what the test looks for.
        for (const char* answer : {"Button_OK", "Button_Reconnect", "Button_Return"})
            if (driver->FindShown(answer)) driver->Click(answer);
        // The form may already lie below the sign of a login under way, which does not count as
        // being back.
        return driver->FindShown("POPUP_LOGIN") && !driver->FindShown("POPUP_CONNECTING");
    }
    void GoBackToLogin() {
        ASSERT_TRUE(driver->RunUntil([&] { return IsAtLogin(); }, 90));
        // The form may have appeared just now. The extra second lets it settle before somebody
        // types into it.
        driver->Run(1);
    }
    // Something happens at a step of it.
    void LogInAgain(EnumValue step, const std::function<void()>& happen) {
        driver->Dispatch(ProfileEvent::LOGOUT);
        bool hasHappened = false;
        // A step may be announced more than once in a login, or again by what happens here. The
        // flag is set before the call, so the trouble strikes a single time even then.
        const auto once = [&] {
            if (!std::exchange(hasHappened, true)) happen();
        };
        auto& dispatcher = driver->client.Context().dispatcher;
        // The listener comes after the logout, so nothing of the old session can set it off, and
        // before the click, so that even the first step is caught. Removing it takes the same
        // event, owner and function.
        dispatcher.AddListener(step, this, once);
        driver->Click("POPUP_LOGIN/Button_Login");
        ASSERT_TRUE(driver->RunUntil([&] { return hasHappened; }));
        dispatcher.RemoveListener(step, this, once);
    }
    // To the login, or to a lobby that works.
    void GoOn() {
        const auto& switches = driver->Service().switches;
        const auto hasArrived = [&] {
            // With a silent game server the old connection still looks alive in the lobby until
            // the pings fail. Such a lobby does not count, so the waiting goes on until the client
            // has noticed and shows the login.
            return IsAtLogin() || (IsInLobby() && driver->Shared<IServer>().IsConnected() && !switches.isGameSilent);
        };
        driver->Run(1); // until what broke is noticed
        ASSERT_TRUE(driver->RunUntil(hasArrived, 150));
        driver->Run(1);
    }
    // Nothing that opens the account may be readable: not in the log, nor in what the client reports, nor in the process
    // list, nor in any file but the one that stands in for the keyring.
    void ExpectSecret(const std::string& text) {
        // An empty text is found at the start of each string, so the checks below would fail
        // without saying anything about a secret.
        ASSERT_FALSE(text.empty());
        const auto expectAbsent = [&](const std::string& place, const std::string& content) {
            EXPECT_EQ(content.find(text), std::string::npos) << place;
        };
        expectAbsent("log", logged);
        for (const auto& [category, trace] : driver->Service().Features().reports.Log()) expectAbsent("report", trace);
        // On Linux these two files hold the arguments and the environment of this very process,
        // which other programs of the same user can read.
        for (const char* list : {"cmdline", "environ"}) {
            std::ifstream file(std::string("/proc/self/") + list);
            expectAbsent(list, std::string(std::istreambuf_iterator<char>(file), {}));
        }
        // The practice database lies in this folder as well and is searched along with the
        // client's files. A file that cannot be read counts as empty.
        for (const auto& entry : std::filesystem::recursive_directory_iterator(folder))
            if (entry.is_regular_file() && entry.path().filename() != "secrets.json")
                expectAbsent(entry.path(), ReadFile(entry.path()).value_or(""));
    }

    // The process number keeps test programs that run side by side out of each other's folders.
    // The constructor clears the folder, in case an earlier process with the same number left one
    // behind.
    const std::filesystem::path folder =
        std::filesystem::temp_directory_path() / ("pino-login-" + std::to_string(getpid()));
    std::string logged;
    std::unique_ptr<ClientDriver> driver;
};

// The key of an anonymous player is all that leads back to his game. So it has to last over a
// restart, be readable by its owner alone, and not be replaced lightly when it cannot be read for
// once.
TEST_F(LoginJourney, NewPlayerWithoutAccount) {
    Start();
    driver->Click("POPUP_ASK_FOR_PROFILE/Button_Cancel");
    ExpectLobby();
    const std::string name = driver->Shared<KavrinUser>().Name();

    Start(); // logs in by itself
    ExpectLobby();
    EXPECT_EQ(driver->Shared<KavrinUser>().Name(), name);
    ExpectSecret(driver->Shared<LoginData>().password);
    ExpectSecret(driver->Shared<LoginData>().session);
    using std::filesystem::perms;
    EXPECT_EQ(std::filesystem::status(folder / "secrets.json").permissions(),
              perms::owner_read | perms::owner_write);

    const std::string key = driver->Shared<LoginData>().password;
    // The user name stays, and just the password is missing. That differs from a new device: the
    // client knows that there was an account, so it has to ask before it makes another one.
    driver->Shared<CookieService>().SetString(CookieType::ANONYMOUS_PASSWORD, ""); // a locked keyring
    Start();
    driver->Click("Button_Anonymous_Login");
    driver->Click("POPUP_MESSAGE/Button_NO"); // to start over would cost him his game
    driver->Shared<CookieService>().SetString(CookieType::ANONYMOUS_PASSWORD, key);
    driver->Click("Button_Anonymous_Login");
    ExpectLobby();
    EXPECT_EQ(driver->Shared<KavrinUser>().Name(), name);
}

// An account is known to one service only. Where it is not known the player gets another one, but keeps the key to the old.
TEST_F(LoginJourney, EachServiceHasItsOwnAccounts) {
    // Works only where the service has no stored account for this device yet, because it expects
    // the question about the profile.
    const auto play = [&] {
        driver->Click("POPUP_ASK_FOR_PROFILE/Button_Cancel");
        ExpectLobby();
        return driver->Shared<KavrinUser>().Name();
    };
    Start();
    const std::string first = play();
    const std::string key = driver->Shared<LoginData>().password;
    Start(true, "other");
    const std::string second = play();
    EXPECT_NE(driver->Shared<LoginData>().password, key);
    // Goes back to each service in turn. Both must find their own player again, so the second key
    // has not overwritten the first.
    for (const auto& [service, name] : {std::pair("", first), std::pair("other", second)}) {
        Start(true, service);
        ExpectLobby();
        EXPECT_EQ(driver->Shared<KavrinUser>().Name(), name);
    }

    driver.reset();
    // SQLite keeps recent changes in the two files beside the database. If they stayed, the old
    // account could come back with them.
    for (const char* ending : {"", "-wal", "-shm"}) std::filesystem::remove((folder / "practice.db").string() + ending);
    Start();
    driver->WaitFor("POPUP_MESSAGE"); // about his game, not about an address that he never gave
    GoBackToLogin();                  // it was not the player who asked for another account
    EXPECT_TRUE(driver->WaitFor("Button_Checkbox_Autologin").Require<Toggle>().IsOn());
    EXPECT_EQ(driver->WaitFor("Button_Anonymous_Login").GetInChildren<Text>()->GetText(), "Ohne Konto spielen") << "there is nothing to go on with";
    // A refused attempt must leave the old key where it is: FORMER_ANONYMOUS is still empty after
    // it. Once another account has really been made, the old key is found there, which the check
    // with ends_with shows further down.
    driver->Service().switches.nextBackendError = 10002;
    driver->Click("Button_Anonymous_Login");
    GoBackToLogin();
    EXPECT_TRUE(driver->Shared<CookieService>().GetString(CookieType::FORMER_ANONYMOUS).empty());
    driver->Service().switches.nextFault = {"standalone/register_anonymous", PracticeSwitches::Fault::ANSWER_EMPTY};
    driver->Click("Button_Anonymous_Login");
    driver->WaitFor("POPUP_MESSAGE_BACKEND_ERROR");
    driver->Run(2);
    EXPECT_FALSE(driver->client.GetWorld().Find("POPUP_MESSAGE")) << "nobody has asked for the old one again";
    GoBackToLogin();
    driver->Click("Button_Anonymous_Login");
    ExpectLobby();
    EXPECT_TRUE(driver->Shared<CookieService>().GetString(CookieType::FORMER_ANONYMOUS).ends_with(key));

    Start(true, "other");
    ExpectLobby();
    // With the local data gone there is no old account to ask about, so the player starts like a
    // new one. The start after that must remember the new account and not return to the second
    // one.
    driver->Shared<CookieService>().ClearLocal(); // he has deleted his account
    driver->Dispatch(ProfileEvent::LOGOUT);
    const std::string next = play();
    Start(true, "other");
    ExpectLobby();
    EXPECT_EQ(driver->Shared<KavrinUser>().Name(), next);
}

TEST_F(LoginJourney, MailAccount) {
    Start(false);
    MakeMailAccount();
    driver->Click("POPUP_ASK_FOR_PROFILE/Button_OK");
    EXPECT_TRUE(driver->WaitFor("Button_Checkbox_Autologin").Require<Toggle>().IsOn()) << "he has not chosen to log in each time";
    auto& accounts = driver->Service().House().database;
    accounts.Run("UPDATE accounts SET salt = ''"); // as other services answer about an address that they don't know
    LogIn("wrong");
    EXPECT_EQ(driver->WaitFor("POPUP_MESSAGE_BACKEND_ERROR/Text_Message").GetInChildren<Text>()->GetText(),
              "E-Mail-Adresse und Passwort passen nicht zusammen.");
    driver->Click("POPUP_MESSAGE_BACKEND_ERROR/Button_OK");
    accounts.Run("UPDATE accounts SET salt = ?", salt);
    driver->Service().switches.nextFault = {"session/create_standalone", PracticeSwitches::Fault::ANSWER_EMPTY};
    LogIn(password);
    driver->Click("POPUP_MESSAGE_BACKEND_ERROR/Button_OK");
    // The service opens the session but the client never hears of it, so it keeps waiting until
    // the player gives up. The kept login type must then be MANUAL, and a second click has to work
    // with the fields as they are.
    driver->Service().switches.nextFault = {"session/create_standalone", PracticeSwitches::Fault::ANSWER_LOST};
    driver->Click("Button_Login"); // with what he has typed
    driver->Click("POPUP_CONNECTING/Button_Cancel", 10);
    EXPECT_EQ(driver->Shared<CookieService>().GetInt(CookieType::LOGIN_TYPE), int(AutoLoginType::MANUAL)) << "the next start would open whatever is stored";
    driver->Click("Button_Login");
    ExpectLobby();
    // Long enough for the abandoned request to run into its time limit while the player is already
    // in the lobby. Its failure belongs to a login that no longer matters and must not be
    // reported.
    driver->Run(30);
    EXPECT_FALSE(driver->FindShown("POPUP_MESSAGE_BACKEND_ERROR")) << "of the login that he has given up";
    const std::string hash = driver->Shared<LoginData>().password;
    // Written out instead of computed, so that a change in the way the hash is made is noticed:
    // accounts that exist already could not be opened with another one.
    EXPECT_EQ(hash, "3a2c3dc348cfba80087fcea9dd919cfb2ebcebf6519cff083f694ec50097513c");

    Start(false); // logs in by itself, with the very same hash
    ExpectLobby();
    EXPECT_EQ(driver->Shared<LoginData>().password, hash);
    ExpectSecret(hash);
    ExpectSecret(password);
    // ExpectSecret leaves this file out because the hash may be in it. The password itself must
    // not be there either.
    EXPECT_EQ(ReadFile(folder / "secrets.json")->find(password), std::string::npos);

    driver->Dispatch(ProfileEvent::LOGOUT);
    GoBackToLogin();
    // Touching the field without typing must not throw away the kept hash, with which this login
    // has to succeed.
    driver->Click("InputField_Password"); // and types nothing
    driver->Click("Button_Login");
    ExpectLobby();

    driver->Service().House().database.Run("UPDATE accounts SET proof_hash = ''"); // he has another password since
    driver->Dispatch(ProfileEvent::LOGOUT);
    GoBackToLogin();
    driver->Click("Button_Login");
    // Each round closes the refusal of the attempt before it. The first is about the kept hash,
    // the second about "Binokel8", and the one about "Binokel9" is closed after the loop.
    for (const char* mistyped : {"Binokel8", "Binokel9"}) {
        driver->Click("POPUP_MESSAGE_BACKEND_ERROR/Button_OK");
        EXPECT_EQ(driver->WaitFor("InputField_Mail").Require<InputField>().GetText(), mail);
        EXPECT_EQ(driver->WaitFor("InputField_Password").Require<InputField>().GetText(), "") << "the kept one would be refused again";
        LogIn(mistyped);
    }
    driver->Click("POPUP_MESSAGE_BACKEND_ERROR/Button_OK");
    // The address has been typed but not used for a login. It must survive the visit to the other
    // popup and not fall back to the last one that was sent.
    Fill("InputField_Mail", "bob@example.org");
    driver->Click("Button_Lost_Password");
    driver->Click("Button_Cancel");
    EXPECT_EQ(driver->WaitFor("InputField_Mail").Require<InputField>().GetText(), "bob@example.org") << "begun anew";

    Start(false);
    EXPECT_TRUE(driver->WaitFor("Button_Checkbox_Autologin").Require<Toggle>().IsOn()) << "an error does not take back what he chose";
}

TEST_F(LoginJourney, RegistrationAndForgottenPassword) {
    Start(false);
    driver->Click("POPUP_ASK_FOR_PROFILE/Button_OK");
    LogIn(password); // nobody knows him yet
    driver->Click("POPUP_MESSAGE_BACKEND_ERROR/Button_OK");
    // The address goes along to either popup and back, so nobody has to type it twice.
    for (const char* button : {"Button_Lost_Password", "Button_Register"}) {
        driver->Click(button);
        driver->Click("Button_Cancel");
        EXPECT_EQ(driver->WaitFor("InputField_Mail").Require<InputField>().GetText(), mail);
    }
    driver->Click("Button_Register");
    // One entry without a valid address, and one whose repetition differs from the password. The
    // form has to stay open after both, because the next attempt fills in the same fields again.
    const std::pair<const char*, std::string> mistakes[] = {{"ada", password}, {mail.c_str(), "other"}};
    for (const auto& [address, repetition] : mistakes) {
        Register(address, repetition);
        driver->Click("POPUP_MESSAGE/Button_OK");
    }
    EXPECT_TRUE(driver->WaitFor("POPUP_REGISTER/InputField_Password").Require<InputField>().IsEmpty()) << "the slip may be there";
    // With this switch the service makes the account but lets nobody in before it is confirmed.
    // The client must therefore close the form and wait at the login, with the address filled in,
    // instead of trying to log in by itself.
    driver->Service().switches.confirmsFirst = true;
    Register("bob@example.org", password);
    driver->WaitFor("POPUP_MESSAGE/Button_OK");
    EXPECT_FALSE(driver->FindShown("POPUP_REGISTER"));
    driver->Click("POPUP_MESSAGE/Button_OK");
    driver->Run(5);
    EXPECT_EQ(driver->WaitFor("POPUP_LOGIN/InputField_Mail").Require<InputField>().GetText(), "bob@example.org") << "he has to confirm it first";
    driver->Service().switches.confirmsFirst = false;
    driver->Click("Button_Register");
    Register("bob@example.org", password);
    driver->Click("POPUP_MESSAGE_BACKEND_ERROR/Button_OK"); // the form stays for another one
    // The request never arrives, and the player learns that after the time limit. His next attempt
    // finds the address taken by the account from before, so the message has to allow for both, an
    // account of his own and somebody else's.
    driver->Service().switches.nextFault = {"standalone/register", PracticeSwitches::Fault::REQUEST_LOST};
    driver->Click("POPUP_REGISTER/Button_OK");
    driver->Click("POPUP_MESSAGE/Button_OK", 60); // no answer came
    driver->Click("POPUP_REGISTER/Button_OK");
    EXPECT_EQ(driver->WaitFor("POPUP_MESSAGE/Text_Message").GetInChildren<Text>()->GetText(),
              "Zu dieser E-Mail-Adresse gibt es schon ein Konto. Gehört es dir, melde dich damit an."); // somebody else's
    driver->Click("POPUP_MESSAGE/Button_OK");
    driver->Service().switches.nextFault = {"standalone/register"};
    // The blank inside the address is dropped. That can be seen below, where the letter with a new
    // password is ordered for the plain address and opens this same player's account.
    Register("ada @example.org", password);
    driver->Click("POPUP_MESSAGE/Button_OK", 60); // the account is there
    ExpectLobby();
    const std::string name = driver->Shared<KavrinUser>().Name();

    Start(false); // logs in by itself
    ExpectLobby();
    EXPECT_EQ(driver->Shared<KavrinUser>().Name(), name);
    // With the automatic login the next start would pass by the form, where the way to a forgotten
    // password begins.
    driver->Shared<CookieService>().SetInt(CookieType::LOGIN_TYPE, int(AutoLoginType::MANUAL));

    Start(false);
    Fill("InputField_Mail", "");
    driver->Click("Button_Lost_Password");
    Fill("POPUP_FORGOT_PASSWORD/InputField_Password", mail);
    // One error from the service must leave the popup open and filled in, so that a second click
    // is enough.
    driver->Service().switches.nextBackendError = 10019;
    driver->Click("POPUP_FORGOT_PASSWORD/Button_OK");
    driver->Click("POPUP_MESSAGE_BACKEND_ERROR/Button_OK");
    driver->Click("POPUP_FORGOT_PASSWORD/Button_OK"); // with the same address
    driver->Click("POPUP_MESSAGE/Button_OK");
    EXPECT_EQ(driver->WaitFor("POPUP_LOGIN/InputField_Mail").Require<InputField>().GetText(), mail) << "only the password is missing";
    const std::string letter = driver->Service().House().outbox.Mails().begin()->second;
    const std::string words = "Dein neues Passwort: ";
    // Moves past the introducing words and takes the rest of that line. If "abc" stood there,
    // start would point to the "a" and the difference to the line break would be 3.
    const std::size_t start = letter.find(words) + words.size();
    const std::string newPassword = letter.substr(start, letter.find('\n', start) - start);
    LogIn(newPassword);
    ExpectLobby();
    EXPECT_EQ(driver->Shared<KavrinUser>().Name(), name);
    // The first login with the new password also takes the letter out of the outbox, so the
    // password does not lie there any longer than needed.
    EXPECT_TRUE(driver->Service().House().outbox.Mails().empty());
    ExpectSecret(newPassword);
}

TEST_F(LoginJourney, WithASocialNetwork) {
    using Result = IFacebookService::LoginResult;
    // The network signs its tokens with this secret, and the practice service checks them with the
    // one in its options. Both have to be the same, as the refused token at the end of the test
    // shows.
    const auto network = std::make_shared<SocialStandIn>("Ada", "secret");
    driver = std::make_unique<ClientDriver>(ClientSetup{.socialNetwork = network}, PracticeOptions{.socialSecret = "secret"});
    driver->Click("POPUP_ASK_FOR_PROFILE/Button_OK");
    // Whatever goes wrong, the login is there again. Once started, the network stays so.
    for (const auto& [canStart, result] : {std::pair(false, Result::LOGGED_IN), {true, Result::CANCELLED}, {true, Result::FAILED}}) {
        // In the first case the network cannot even start, so the successful result set beside it
        // must not be reached. The other two start, and then the player turns back or the network
        // fails.
        network->next = result, network->canStart = canStart;
        driver->Click("Button_Facebook");
        GoBackToLogin();
    }
    network->canStart = true, network->next = Result::LOGGED_IN;
    driver->Service().switches.nextBackendError = 10019;
    driver->Click("Button_Facebook");
    driver->Click("POPUP_MESSAGE_BACKEND_ERROR/Button_OK"); // why
    driver->Click("POPUP_MESSAGE/Button_OK");
    // The network would hand out the same token again, and the service would refuse it again.
    // Logging out there is what makes the next click a new attempt.
    EXPECT_FALSE(network->IsLoggedIn()) << "the refused token would be sent for ever";
    driver->Click("Button_Facebook");
    ExpectLobby();
    const std::string name = driver->Shared<KavrinUser>().Name();
    EXPECT_TRUE(driver->Shared<LoginData>().verified);

    driver->Dispatch(ProfileEvent::LOGOUT);
    GoBackToLogin();
    // Leaving the game also leaves the network, so the next player at this device is not let in as
    // this one. The account itself stays tied to the network, and the next login finds the same
    // name.
    EXPECT_FALSE(network->IsLoggedIn());
    driver->Click("Button_Facebook");
    ExpectLobby();
    EXPECT_EQ(driver->Shared<KavrinUser>().Name(), name);

    // A guest can't have it as well: he is asked at once whether he would rather play with it.
    driver->Dispatch(ProfileEvent::LOGOUT);
    // Set by hand, since the checks below expect ANONYMOUS as the kept login type, and a choice
    // made for the other login must not decide that.
    driver->WaitFor("Button_Checkbox_Autologin", 10).Require<Toggle>().SetOn(true);
    driver->Click("Button_Anonymous_Login");
    ExpectLobby();
    driver->Dispatch(ProfileEvent::CLAIM_FB_SELECTED);
    // The network account already belongs to another player. "No" must leave the guest as he is,
    // including his automatic login, while "OK" gives up his place and opens the login with the
    // network's button.
    driver->Click("POPUP_MESSAGE_BACKEND_ERROR/Button_NO");
    driver->Run(3);
    ExpectLobby();
    EXPECT_EQ(driver->Shared<CookieService>().GetInt(CookieType::LOGIN_TYPE), int(AutoLoginType::ANONYMOUS)) << "he stays logged in";
    driver->Dispatch(ProfileEvent::CLAIM_FB_SELECTED);
    driver->Click("POPUP_MESSAGE_BACKEND_ERROR/Button_OK");
    driver->WaitFor("Button_Facebook", 10);

    // Nobody else can say that he is Ada.
    const nlohmann::json request{{"action", "session/create_fb"}, {"access_token", SocialStandIn::Token("Ada", "guessed")}};
    const auto answer = driver->Service().OnHttp({"http://practice/gateway_js.php", {{"json", request.dump()}}});
    EXPECT_EQ(nlohmann::json::parse(answer->body)["error"], "10019");
}

// A page around the client may pass on a session that it has opened. The test takes the session of
// an ordinary login and hands it over as the page's, so the name must stay the same throughout.
TEST_F(LoginJourney, WithTheSessionOfThePageAround) {
    Start(false);
    driver->Click("POPUP_ASK_FOR_PROFILE/Button_Cancel");
    ExpectLobby();
    const std::string name = driver->Shared<KavrinUser>().Name();
    // A reference into the setup that the client shares. Later logins read it again, so what is
    // changed here takes effect at the next one, also when the session is replaced below.
    auto& launch = driver->Shared<ClientSetup>().launch;
    launch.sessionId = driver->Shared<LoginData>().session;
    launch.emailStatus = 2;
    driver->Dispatch(ProfileEvent::LOGOUT);
    GoBackToLogin();
    driver->Dispatch(ServerEvent::VERSION_CHECKED); // as at the start
    ExpectLobby();
    EXPECT_EQ(driver->Shared<LoginData>().mailStatus, 2);
    // A session from the page counts as this type even though the account was made without one.
    // That is why the button of the network leads back into it after a lost connection.
    EXPECT_EQ(driver->Shared<LoginData>().loginType, LoginType::FACEBOOK);
    EXPECT_EQ(driver->Shared<KavrinUser>().Name(), name);
    EXPECT_FALSE(driver->FindShown("Button_Logout")); // the page has its own
    // Both events end the running session on the client's side. The page's session has to be used
    // again each time, without the login form.
    for (const AppEvent again : {AppEvent::RESTART, AppEvent::SWITCH_GAME}) {
        driver->Dispatch(again);
        driver->Run(3);
        ExpectLobby();
        EXPECT_EQ(driver->Shared<KavrinUser>().Name(), name);
    }
    driver->Shared<IServer>().KillConnection();
    driver->Click("POPUP_RECONNECT/Button_OK");
    GoBackToLogin();
    driver->Click("Button_Facebook"); // he knows no password for this account
    ExpectLobby();
    EXPECT_EQ(driver->Shared<KavrinUser>().Name(), name);

    // With a session that the service does not know, no button in the client can help. The message
    // therefore sends the player to the page.
    launch.sessionId = "unknown";
    driver->Dispatch(ProfileEvent::LOGOUT);
    GoBackToLogin();
    driver->Dispatch(ServerEvent::VERSION_CHECKED);
    const SceneObject& reason = driver->WaitFor("POPUP_MESSAGE_BACKEND_ERROR/Text_Message", 10);
    EXPECT_EQ(reason.GetInChildren<Text>()->GetText(), "Deine Anmeldung gilt nicht mehr. Bitte lade die Seite neu.");
    GoBackToLogin();
}

TEST_F(LoginJourney, FromTheLobbyIntoTheSocialNetwork) {
    const auto network = std::make_shared<SocialStandIn>("Ada", "secret");
    driver = std::make_unique<ClientDriver>(ClientSetup{.socialNetwork = network}, PracticeOptions{.socialSecret = "secret"});
    driver->Click("POPUP_ASK_FOR_PROFILE/Button_Cancel");
    ExpectLobby();
    const std::string anonymous = driver->Shared<KavrinUser>().Uid();
    for (const char* answer : {"Cancel", "OK"}) {
        driver->Dispatch(LoginEvent::ASK_FOR_FB_LOGIN_CALLED);
        driver->Click(std::string("POPUP_ASK_FOR_FACEBOOK_LOGIN/Button_") + answer);
        driver->Run(3);
        ExpectLobby();
        // The two answers need opposite results in a single check: after "Cancel" the id must be
        // the old one, after "OK" another. The text is compared as a string, since comparing the
        // pointers would say nothing about the words.
        EXPECT_EQ(driver->Shared<KavrinUser>().Uid() == anonymous, answer == std::string("Cancel"));
    }
    // What he had without an account is still there.
    driver->Dispatch(ProfileEvent::LOGOUT);
    GoBackToLogin();
    // Logging in with the network has not overwritten the anonymous key, so the guest's account
    // can still be opened.
    driver->Click("Button_Anonymous_Login");
    driver->Run(3);
    ExpectLobby();
    EXPECT_EQ(driver->Shared<KavrinUser>().Uid(), anonymous);
}

// The player may look at its page for as long as he likes.
struct SlowNetwork : SocialStandIn {
    using SocialStandIn::SocialStandIn;
    // LogIn just keeps the callback, so the player seems to be on the network's page until a test
    // calls GoOn. Calling GoOn before any LogIn would use an empty optional.
    std::optional<Callback<LoginResult>> onResult;
    void LogIn(Callback<LoginResult> callback) override { onResult = std::move(callback); }
    // Names the base class to get past the override, which would merely store the callback again.
    void GoOn() { SocialStandIn::LogIn(*onResult); }
};

TEST_F(LoginJourney, AGuestStaysOneWhenHisRegistrationIsAnsweredTooLate) {
    Start();
    driver->Click("POPUP_ASK_FOR_PROFILE/Button_OK");
    auto& fault = driver->Service().switches.nextFault;
    // It is answered after the login, or in the middle of it.
    for (const auto& [address, secondsOfLogin] : {std::pair(mail, 0.0), {"bob@example.org", 20.0}}) {
        // The answer to the registration comes after 22 seconds. The login that follows is
        // answered at once in the first round, so the registration falls into the lobby; in the
        // second it takes 20 seconds, so the two overlap. Each round needs its own address,
        // because the first is registered by then.
        fault = {"standalone/register", PracticeSwitches::Fault::ANSWER_LATE, 22};
        driver->Click("Button_Register");
        Register(address, password);
        // The player need not wait for the answer: the loading popup has to offer a way out long
        // before the 22 seconds are over.
        driver->Click("POPUP_LOADING/Button_Popup_Close", 15);
        driver->Click("POPUP_REGISTER/Button_Cancel");
        fault = {"session/create_anonymous", PracticeSwitches::Fault::ANSWER_LATE, secondsOfLogin};
        driver->Click("Button_Anonymous_Login");
        EXPECT_FALSE(driver->RunUntil([&] { return driver->FindShown("POPUP_MESSAGE") != nullptr; }, 30));
        ExpectLobby();
        // A guest has his user id in the place of the address. If the late registration had been
        // taken over, the address would be here, and the next start would no longer open the
        // guest's account.
        EXPECT_EQ(driver->Shared<LoginData>().mail, driver->Shared<KavrinUser>().Uid());
        EXPECT_EQ(driver->Shared<CookieService>().GetInt(CookieType::LOGIN_TYPE), int(AutoLoginType::ANONYMOUS));
        driver->Dispatch(ProfileEvent::LOGOUT);
        GoBackToLogin();
    }
}

TEST_F(LoginJourney, AnonymousAccountGetsASocialLogin) {
    for (const bool isAnswerLost : {false, true}) {
        const auto network = std::make_shared<SlowNetwork>("Ada", "secret");
        driver = std::make_unique<ClientDriver>(ClientSetup{.socialNetwork = network}, PracticeOptions{.socialSecret = "secret"});
        driver->Click("POPUP_ASK_FOR_PROFILE/Button_Cancel");
        ExpectLobby();
        const std::string uid = driver->Shared<KavrinUser>().Uid();
        const auto claim = [&] {
            driver->Dispatch(ProfileEvent::CLAIM_REQUESTED);
            driver->Click("POPUP_CLAIM_SELECTION/Button_Facebook");
        };
        driver->Run(2); // a new lobby would end the sign that something is under way
        // The service ties the account to the network, but the client does not learn of it. This
        // is the harder case, since a second attempt meets an account that is already tied.
        if (isAnswerLost) driver->Service().switches.nextFault = {"session/create_fb", PracticeSwitches::Fault::ANSWER_LOST};
        claim();
        // More than a minute passes on the network's page without an answer. That is the player's
        // time and not a failed request, so no notice about the connection may appear.
        driver->Run(65);
        EXPECT_FALSE(driver->FindShown("POPUP_NO_CONNECTION"));
        network->GoOn();
        if (isAnswerLost) {
            driver->Click("POPUP_MESSAGE_BACKEND_ERROR/Button_OK", 40);
            driver->Click("POPUP_MESSAGE/Button_OK");
            ExpectLobby(); // as he was
            // The repeated claim has to succeed like a first one and keep the same user id,
            // although the service has done the work already.
            claim();
        }
        driver->Click("POPUP_MESSAGE/Button_OK", 40);
        driver->Run(3);
        ExpectLobby();
        EXPECT_EQ(driver->Shared<KavrinUser>().Uid(), uid);
        EXPECT_EQ(driver->Shared<LoginData>().loginType, LoginType::FACEBOOK);
        // After a clean claim the anonymous name is removed, as the account now has another way
        // in. In the round with the lost answer it is kept. The comparison therefore expects it to
        // be empty just when no answer was lost.
        EXPECT_EQ(driver->Shared<CookieService>().GetString(CookieType::ANONYMOUS_USERNAME).empty(), !isAnswerLost);
    }
}

TEST_F(LoginJourney, ALoginThatOvertakesAClaimCanBeGivenUp) {
    // The result of this network is never delivered, so the claim stays open for the whole test.
    driver = std::make_unique<ClientDriver>(ClientSetup{.socialNetwork = std::make_shared<SlowNetwork>("Ada", "secret")},
                                            PracticeOptions{.socialSecret = "secret"});
    driver->Click("POPUP_ASK_FOR_PROFILE/Button_Cancel");
    ExpectLobby();
    driver->Run(2); // a new lobby would end the sign that something is under way
    driver->Dispatch(ProfileEvent::CLAIM_FB_SELECTED);
    // The restart logs in while the claim is still open, and its request gets lost. The sign on
    // the screen then belongs to the login, so it must offer to cancel, which a claim under way
    // must not prevent.
    driver->Service().switches.nextFault = {"welcome", PracticeSwitches::Fault::REQUEST_LOST};
    driver->Dispatch(AppEvent::RESTART); // another day has begun
    driver->RunUntil([&] { return !IsInLobby(); });
    driver->Click("POPUP_CONNECTING/Button_Cancel", 10);
    driver->Click("POPUP_LOGIN/Button_Anonymous_Login");
    ExpectLobby();
}

TEST_F(LoginJourney, WhoTakesHisTimeInTheSocialNetworkHasAConnection) {
    const auto network = std::make_shared<SlowNetwork>("Ada", "secret");
    driver = std::make_unique<ClientDriver>(ClientSetup{.socialNetwork = network}, PracticeOptions{.socialSecret = "secret"});
    driver->Click("POPUP_ASK_FOR_PROFILE/Button_OK");
    driver->Click("Button_Facebook");
    // The wait exceeds a minute, but the network is slow and not the line. The sign must still be
    // there with its button, and the login must go on when the result comes at last.
    driver->Run(65);
    EXPECT_TRUE(driver->FindShown("POPUP_CONNECTING/Button_Cancel"));
    network->GoOn();
    ExpectLobby();
}

// Each answer takes its time, but none too long.
TEST_F(LoginJourney, ASlowLineEndsNoLogin) {
    Start();
    // A loading process that is under way before the login starts, and finishes after it has
    // begun. The sign of the login must not vanish together with it.
    const auto version = std::make_shared<AnswerProgress>();
    // The type is spelled out because listeners are registered for a pointer to IProgress. A
    // pointer to the derived class would be another type of event data.
    driver->Dispatch<std::shared_ptr<IProgress>>(AppEvent::LOAD_GENERIC, version);
    driver->Run(6);
    driver->Service().switches.isBackendSilent = true;
    driver->Dispatch(LoginEvent::ANONYMOUS_LOGIN, LoginEventData{.username = "1", .password = password});
    version->isDone = true;
    driver->Run(7.5);
    EXPECT_TRUE(driver->FindShown("POPUP_CONNECTING"));
    // A second loading process that never finishes. Cancelling the login has to take its popup
    // away too, or the player would look at a loading screen in front of the form.
    driver->Dispatch<std::shared_ptr<IProgress>>(AppEvent::LOAD_GENERIC, std::make_shared<AnswerProgress>()); // for the lobby
    driver->Click("POPUP_CONNECTING/Button_Cancel");
    driver->Run(0.1);
    EXPECT_FALSE(driver->FindShown("POPUP_LOADING")) << "he has turned back";
}

// On the way from a table to the lobby its next dialog comes and goes.
TEST_F(LoginJourney, WhoeverWaitsCanTurnBackInTimeWhateverHasCoveredTheSign) {
    Start();
    SceneObject& sign = *Library::Instantiate(TemplateId::POPUP_CONNECTING, driver->client.GetWorld());
    driver->Run(5);
    // Hiding and showing the sign must not start its waiting time anew. Five seconds have passed
    // already, so the button has to come within four more.
    sign.SetActive(false);
    sign.SetActive(true);
    driver->WaitFor("POPUP_CONNECTING/Button_Cancel", 4);
}

TEST_F(LoginJourney, DamagedPreferencesLockNobodyOut) {
    Start();
    const auto damage = [&] {
        // The device token, name and password are overwritten with text that no service knows, and
        // far longer than usual.
        for (const CookieType type : {CookieType::WEBGL_DEVICE_TOKEN, CookieType::ANONYMOUS_USERNAME, CookieType::ANONYMOUS_PASSWORD})
            driver->Shared<CookieService>().SetString(type, std::string(20'000, 'x'));
    };
    damage();
    driver->Click("POPUP_ASK_FOR_PROFILE/Button_Cancel");
    ExpectLobby();
    // Damaged before the first login, the values are simply in the way; damaged after it, they
    // stand for an account that can no longer be opened. In both cases the player must get into a
    // lobby.
    damage();
    Start();
    driver->Click("POPUP_LOGIN/Button_Anonymous_Login", 10);
    ExpectLobby();
}

TEST_F(LoginJourney, AnonymousAccountGetsAnAddress) {
    Start();
    driver->Click("POPUP_ASK_FOR_PROFILE/Button_Cancel");
    ExpectLobby();
    Start();
    driver->WaitFor("POPUP_SAVE_ACCOUNT", 20);
    driver->Dispatch(AppEvent::RESTART); // the next login asks, too
    driver->Run(8);
    driver->Click("POPUP_SAVE_ACCOUNT/Button_OK", 20);
    driver->Click("POPUP_CLAIM_SELECTION/Button_Close");
    driver->Run(1);
    EXPECT_FALSE(driver->FindShown("POPUP_SAVE_ACCOUNT")) << "but only once";
    // Later he would like to have a frame, which needs an account.
    driver->Dispatch(ProfileEvent::CUSTOMIZE, CustomizeSection::AVATAR);
    driver->Run(1);
    // The list is kept in a variable because the iterator found below points into it, and its id
    // is read again at the end of the test.
    const auto frames = driver->Shared<Leveling>().Items(LevelItemType::AVATAR_FRAME);
    // The frame must be one he may have but does not wear yet, or its selection at the end would
    // prove nothing.
    const auto frame = std::ranges::find_if(frames, [](const LevelItem& item) { return item.isUnlocked && !item.isSelected; });
    ASSERT_NE(frame, frames.end());
    driver->Dispatch(LevelEvent::SELECT_ITEM, LevelItem(*frame));
    driver->Dispatch(ProfileEvent::CLAIM_REQUESTED);
    driver->Click("POPUP_CLAIM_SELECTION/Button_Mail");
    const std::string name = driver->Shared<KavrinUser>().Name();
    const int chips = driver->Shared<KavrinUser>().Chips();
    // The service has turned the guest into a mail account, but the client does not hear it. It
    // must find that out and still end up with the new login.
    driver->Service().switches.nextFault = {"standalone/claim_anonymous", PracticeSwitches::Fault::ANSWER_LOST};
    Register(mail, password);
    driver->Click("POPUP_MESSAGE/Button_OK", 60);
    // The player still stands in the old lobby here. Without this wait ExpectLobby would be
    // content with it, and the checks would read the state from before the new login.
    driver->RunUntil([&] { return !IsInLobby(); });
    ExpectLobby();
    EXPECT_EQ(driver->Shared<KavrinUser>().Name(), name);
    EXPECT_EQ(driver->Shared<KavrinUser>().Chips(), chips + PracticeOptions().claimReward);
    EXPECT_EQ(driver->Shared<LoginData>().loginType, LoginType::MAIL);
    driver->Run(3);
    // The frame was chosen while he was a guest and could not have it. The choice has been kept
    // and is carried out with the new account.
    EXPECT_EQ(driver->Shared<Leveling>().selectedFrame, frame->id);
    EXPECT_FALSE(driver->FindShown("POPUP_SAVE_ACCOUNT"));
    EXPECT_FALSE(driver->FindShown("POPUP_CONNECTING"));
}

TEST_F(LoginJourney, TheNewAccountIsUsedAfterTheTableThatHasBegun) {
    Start();
    driver->Click("POPUP_ASK_FOR_PROFILE/Button_Cancel");
    ExpectLobby();
    driver->Dispatch(ProfileEvent::CLAIM_MAIL_SELECTED);
    Register(mail, password);
    driver->WaitFor("POPUP_MESSAGE/Button_OK", 10);
    // The table begins while the notice of the new account is still open. Its button normally
    // leads to a new login, which would tear the player out of his game.
    practice::Operate(driver->Service(), "/table?seats=3&user=" + driver->Shared<KavrinUser>().Name());
    EXPECT_TRUE(driver->RunUntil([&] { return driver->Shared<RoomModel>().currentRoom == RoomType::GAME; }));
    // The session tells the two logins apart: it has to stay the same while he plays, and to
    // change once he has left the table.
    const std::string session = driver->Shared<LoginData>().session;
    driver->Click("POPUP_MESSAGE/Button_OK");
    driver->Run(5);
    EXPECT_EQ(driver->Shared<LoginData>().session, session);
    driver->Dispatch(GameEvent::LEAVE);
    driver->Click("POPUP_MESSAGE_LEAVE_GAME/Button_OK");
    EXPECT_TRUE(driver->RunUntil([&] { return driver->Shared<LoginData>().session != session; }, 20));
    ExpectLobby();
    EXPECT_EQ(driver->Shared<LoginData>().loginType, LoginType::MAIL);
}

TEST_F(LoginJourney, AFailedLoginAfterTheClaimLeavesThePlayerInTheLobby) {
    Start();
    driver->Click("POPUP_ASK_FOR_PROFILE/Button_Cancel");
    ExpectLobby();
    const std::string uid = driver->Shared<KavrinUser>().Uid();
    driver->Dispatch(ProfileEvent::CLAIM_REQUESTED);
    driver->Click("POPUP_CLAIM_SELECTION/Button_Mail");
    Register(mail, password);
    driver->RunUntil([&] { return driver->FindShown("POPUP_MESSAGE/Button_OK") != nullptr; });
    // Set after the claim has succeeded and before the click that starts the new login. So the
    // account has been changed already, and it is just the login that fails.
    driver->Service().switches.nextFault = {"session/create_standalone", PracticeSwitches::Fault::REQUEST_LOST};
    driver->Click("POPUP_MESSAGE/Button_OK");
    driver->Click("POPUP_MESSAGE_BACKEND_ERROR/Button_OK", 60);
    ExpectLobby();
    EXPECT_FALSE(driver->FindShown("POPUP_LOGIN"));
    // The old connection still carries the lobby after the failure. The restart shows that the
    // client has also kept what it needs to log in, and that it leads to the same player.
    driver->Dispatch(AppEvent::RESTART);
    driver->RunUntil([&] { return !IsInLobby(); });
    ExpectLobby();
    EXPECT_EQ(driver->Shared<KavrinUser>().Uid(), uid);
}

TEST_F(LoginJourney, FeaturesReadTheirShareOfTheWelcome) {
    Start();
    driver->Run(1);
    // The same invitation is put into the answer twice below, and the user must hold it once. The
    // name comes in Base64.
    const Json clan{{"cid", 7}, {"display_name", "Rm94ZXM="}, {"tag", "FOX"}, {"role", 1}};
    driver->Dispatch(LoginEvent::WELCOME_DATA_RECEIVED,
                     WelcomeAnswer({{"skip_trading_phase", 0}, {"clan_invitations", {clan, clan}}}));
    EXPECT_FALSE(driver->Shared<PinoFeatureFlags>().skipTrading);
    KavrinUser& user = driver->Shared<KavrinUser>();
    EXPECT_EQ(user.ClanInvitations().size(), 1u);
    // As a float, 0.7 is about 0.69999999. Cutting off the decimals of 69.999999 would give 69, so
    // the percentage has to be rounded.
    user.SetNewData(0, 0.7f, 0); // in binary a little less
    EXPECT_EQ(user.TrustInPercent(), 70);
}

// One way in which a login can fail. Without a popup the test does not wait for a certain notice
// and just demands that the login comes back.
struct Trouble {
    const char* name;
    void (*begin)(PracticeSwitches& switches);
    const char* popup; // or none
};
const Trouble troubles[] = {
    {"silent backend", [](PracticeSwitches& s) { s.isBackendSilent = true; }, "POPUP_MESSAGE_BACKEND_ERROR"},
    {"web page instead of an answer", [](PracticeSwitches& s) { s.hasHtmlAnswer = true; },
     "POPUP_MESSAGE_BACKEND_ERROR"},
    {"banned", [](PracticeSwitches& s) { s.nextLoginError = "0,3600,2"; }, "POPUP_BANNED"},
    {"wrong zone", [](PracticeSwitches& s) { s.nextLoginError = "1"; }, "POPUP_LOGIN_ERROR"},
    {"refused without a reason", [](PracticeSwitches& s) { s.nextLoginError = "4"; }, nullptr},
    {"silent game server", [](PracticeSwitches& s) { s.answersLogins = false; }, "POPUP_NO_CONNECTION"},
};

TEST_F(LoginJourney, EveryTroubleLeadsBackToTheLogin) {
    // All cases share one device. The question about the profile comes at its first start alone,
    // so it is answered if it shows up within a second. Later starts open the form, because the
    // login type is set to MANUAL at the end of each round.
    for (const Trouble& trouble : troubles) {
        SCOPED_TRACE(trouble.name);
        Start();
        if (driver->RunUntil([&] { return driver->FindShown("POPUP_ASK_FOR_PROFILE") != nullptr; }, 1))
            driver->Click("Button_OK");
        driver->WaitFor("Button_Anonymous_Login");
        trouble.begin(driver->Service().switches);
        driver->Click("Button_Anonymous_Login");
        if (trouble.popup) driver->WaitFor(trouble.popup, 60);
        GoBackToLogin();
        EXPECT_FALSE(driver->Shared<IServer>().IsConnected()) << "its end would be told over the form";
        EXPECT_TRUE(driver->Shared<LoginData>().session.empty()) << "a new account would wait for the old one's lobby";
        // Some of these switches stay on until they are taken back. The same form must then work
        // without a restart.
        driver->Service().switches = {};
        driver->Click("Button_Anonymous_Login");
        ExpectLobby();
        driver->Shared<CookieService>().SetInt(CookieType::LOGIN_TYPE, int(AutoLoginType::MANUAL));
    }
}

// Whatever breaks at whichever step: the player gets to the lobby, or to a login that works.
struct Break {
    const char* name;
    // Gets the whole driver, since cutting the line takes the client and silence takes the
    // service.
    void (*begin)(ClientDriver& driver);
};
const Break breaks[] = {
    {"silent backend", [](ClientDriver& d) { d.Service().switches.isBackendSilent = true; }},
    {"silent game server", [](ClientDriver& d) { d.Service().switches.isGameSilent = true; }},
    {"cut connection", [](ClientDriver& d) { d.Shared<IServer>().KillConnection(); }},
    {"no network",
     [](ClientDriver& d) {
         // Both sides fall silent before the line is cut, so the attempts to connect again fail as
         // well.
         auto& switches = d.Service().switches;
         switches.isBackendSilent = switches.isGameSilent = true;
         switches.hasAssets = false;
         d.Shared<IServer>().KillConnection();
     }},
};
// In the order in which a login passes them. The events come from different enumerations, which
// EnumValue can hold alike.
const std::pair<const char*, EnumValue> steps[] = {
    {"login begins", LoginEvent::MAIL_LOGIN},
    {"salt", LoginEvent::SALT_REQUEST_COMPLETE},
    {"session", LoginEvent::STANDALONE_REQUEST_COMPLETE},
    {"welcome data", LoginEvent::IP_REQUEST_COMPLETE},
    {"connected", LoginEvent::CONNECT_TO_SERVER_COMPLETE},
    {"logged in", LoginEvent::LOGIN_SUCCESS},
    {"room", SocketEvent::ROOM_JOIN},
    {"lobby", AppEvent::ENTERED_LOBBY},
};

TEST_F(LoginJourney, GoesOnWhateverBreaksAtEveryStep) {
    StartWithMailAccount();
    // Eight steps with four kinds of trouble make 32 logins in one client. Nothing is restarted in
    // between, so whatever a failed login leaves behind would disturb the next.
    for (const auto& [step, event] : steps) {
        for (const Break& one : breaks) {
            SCOPED_TRACE(std::string(one.name) + " at: " + step);
            LogInAgain(event, [&] { one.begin(*driver); });
            GoOn();
            // Put right after the client has reacted and before the second attempt. A trouble that
            // lasted would make the following check fail for no new reason.
            driver->Service().switches = {};
            // Notices may still come, and lead to the login.
            const auto isBack = [&] {
                // Notices of the broken login may still push the player back to the form, even
                // from a lobby. The condition then logs in again instead of giving up.
                if (IsAtLogin()) driver->Click("POPUP_LOGIN/Button_Login");
                return IsInLobby() && driver->Shared<IServer>().IsConnected();
            };
            EXPECT_TRUE(driver->RunUntil(isBack, 60));
            ExpectLobby();
        }
    }
}

TEST_F(LoginJourney, WhatTheGameServerSaysTooLateMisleadsNobody) {
    StartWithMailAccount();
    auto& switches = driver->Service().switches;
    // First the login itself stays unanswered. Below, the login succeeds and the room does not
    // come, which the client has to notice by another wait.
    LogInAgain(LoginEvent::CONNECT_TO_SERVER_COMPLETE, [&] { switches.isGameSilent = true; });
    driver->WaitFor("POPUP_NO_CONNECTION", 30);
    EXPECT_FALSE(driver->Shared<IServer>().IsConnected()) << "it would only take the notice away";
    GoBackToLogin();
    switches = {};
    LogInAgain(LoginEvent::LOGIN_SUCCESS, [&] { switches.isGameSilent = true; });
    driver->WaitFor("POPUP_NO_CONNECTION", 18);
    driver->Run(10); // pings stay without an answer, too
    // Other requests fail at the same time and report it. Their error must not take the place of
    // the notice about the connection, since that one offers the way out.
    ShowError(driver->client.GetWorld(), "lang/errors/no_answer"); // as does all that he has asked for
    driver->Run(1);
    EXPECT_TRUE(driver->FindShown("POPUP_NO_CONNECTION"));
    switches = {};
    const auto putInto = [&](const char* room) {
        driver->Service().PutIntoRoom(*driver->Service().FindPlayer(driver->Shared<IServer>().MyName()), room);
    };
    // The server speaks again, though late. The room it names is taken as an answer: the notice
    // goes and the lobby opens without another login.
    putInto("lobby");
    driver->WaitFor("Button_Quickjoin", 10);
    EXPECT_FALSE(driver->FindShown("POPUP_NO_CONNECTION"));
    putInto("pino_1");
    driver->Run(2);
    // Now both fall silent while the player is on his way from a table to the lobby. The client
    // has to give up the line by itself, so that a late room cannot open a lobby which the new
    // login would close again.
    switches.isGameSilent = switches.isBackendSilent = true;
    driver->Dispatch(ServerEvent::ENTER_LOBBY, EnterLobbyEventData{});
    driver->Run(9);
    EXPECT_FALSE(driver->Shared<IServer>().IsConnected()) << "the lobby would open, and close again for the new login";
    switches = {};
    ExpectLobby();
}

TEST_F(LoginJourney, ALineThatFallsSilentAtATableIsReplacedWithoutTheLogin) {
    StartWithMailAccount();
    practice::Operate(driver->Service(), "/table?seats=3&user=" + driver->Shared<KavrinUser>().Name());
    // The room changes before the table is built up, so the view of the first player is required
    // as well.
    const auto isAtTable = [&] { return driver->Shared<RoomModel>().currentRoom == RoomType::GAME && driver->FindShown("Player_View_0"); };
    ASSERT_TRUE(driver->RunUntil(isAtTable, 20));
    driver->Run(5);
    auto& server = driver->Shared<IServer>();
    const auto isCut = [&] { return !server.IsConnected(); };
    const auto expectCut = [&] {
        // Writes the counters of the connection by hand instead of playing through several losses.
        // The client must then still notice that the line is dead and cut it within 30 seconds.
        server.reconnects = 3; // as after as many tunnels
        server.lostAt = driver->client.GetClock().RealTime() + 60;
        ASSERT_TRUE(driver->RunUntil(isCut, 30));
    };
    driver->Service().switches.answersPings = false;
    expectCut();
    driver->Service().switches.isBackendSilent = true;
    driver->Run(100); // until the next station
    // The next tunnels come too soon: before the login's answer, and after it.
    const auto isLoggedIn = [&] { return server.IsConnected() && !server.MyName().empty(); };
    // Assigning a new set of switches also takes back the older ones: pings and the backend are
    // answered again, and just the login to the game server is not.
    driver->Service().switches = {.answersLogins = false};
    // At this point the line is open but nobody is logged in, which is the moment at which the
    // next cut is to strike. The one after it waits for isLoggedIn and strikes behind the login.
    ASSERT_TRUE(driver->RunUntil([&] { return server.IsConnected(); }, 20));
    expectCut();
    driver->Service().switches = {};
    ASSERT_TRUE(driver->RunUntil(isLoggedIn, 20));
    driver->Service().switches.isGameSilent = true;
    expectCut();
    driver->Service().switches = {};
    EXPECT_TRUE(driver->RunUntil([&] { return server.IsConnected() && isAtTable(); }, 20));
    EXPECT_FALSE(driver->FindShown("POPUP_NO_CONNECTION"));
}

TEST_F(LoginJourney, AConnectionThatOpensLateLeadsBackToTheTable) {
    FarServers* far = nullptr;
    ClientDriver player({}, OtherServers([&](World& world) {
        auto made = std::make_unique<FarServers>(world.GetClock());
        // The client owns the servers, and the test keeps a plain pointer to change them later. It
        // is set while the player is being built and is valid as long as that client lives.
        far = made.get();
        return made;
    }));
    player.Click("POPUP_ASK_FOR_PROFILE/Button_Cancel", 20);
    player.WaitFor("Button_Quickjoin", 20);
    auto& server = player.Shared<IServer>();
    practice::Operate(player.Service(), "/table?seats=3&user=" + server.MyName());
    const auto isAtTable = [&] { return server.IsConnected() && player.FindShown("Player_View_0"); };
    ASSERT_TRUE(player.RunUntil(isAtTable, 20));
    // The connection opens one second after the client has stopped waiting for it. This late
    // success must neither be lost nor get in the way of the next attempt.
    far->opensAfter = ConnectToServerCommand::timeout + 1; // just before the next one is tried
    server.KillConnection();
    ASSERT_TRUE(player.RunUntil([&] { return !server.IsConnected(); }));
    EXPECT_TRUE(player.RunUntil(isAtTable, 25));
}

TEST_F(LoginJourney, ALineThatDiesBeforeTheTableComesIsReplacedWithoutTheLogin) {
    StartWithMailAccount();
    // The service names the room but holds no table for it, so the client waits for a game that
    // never comes.
    const auto open = [&, &service = driver->Service()] {
        service.PutIntoRoom(*service.FindPlayer(driver->Shared<KavrinUser>().Name()), "pino_1"); // and nothing more is heard
        driver->Run(1);
        ASSERT_EQ(driver->Shared<RoomModel>().currentRoom, RoomType::GAME);
    };
    open();
    // The client cuts this line itself, as nobody kills it here. The first time that is mended
    // silently, and he ends up in the lobby.
    EXPECT_TRUE(driver->RunUntil([&] { return !driver->Shared<IServer>().IsConnected(); }, 20));
    ExpectLobby(); // the game server knows of no table any more
    open();
    driver->Click("POPUP_MESSAGE_CONNECTION_ERROR/Button_OK", 20); // the second time in a row he reads why
    EXPECT_TRUE(driver->RunUntil([&] { return IsAtLogin(); }, 5));
}

TEST_F(LoginJourney, NoLostConnectionBringsBackWhoHasLeftHisTable) {
    StartWithMailAccount();
    practice::Operate(driver->Service(), "/table?seats=3&user=" + driver->Shared<KavrinUser>().Name());
    ASSERT_TRUE(driver->RunUntil([&] { return driver->Shared<RoomModel>().currentRoom == RoomType::GAME; }, 20));
    driver->Run(5);
    // Silent before he leaves, so the service never hears of it and still has him at the table.
    // The new login would lead back there, but the client must remember that he wanted to go.
    driver->Service().switches.isGameSilent = true;
    driver->Dispatch(GameEvent::LEAVE);
    driver->Click("POPUP_MESSAGE_LEAVE_GAME/Button_OK");
    driver->Shared<IServer>().KillConnection();
    driver->Service().switches = {};
    ExpectLobby();
}

TEST_F(LoginJourney, WhoeverFindsHisGameOverAfterACutIsTold) {
    StartWithMailAccount();
    // He is put into a room without a game. After the cut there is no table to come back to, and a
    // message has to explain why he finds himself in the lobby.
    driver->Service().PutIntoRoom(*driver->Service().FindPlayer(driver->Shared<IServer>().MyName()), "pino_1");
    driver->Run(2);
    driver->Shared<IServer>().KillConnection();
    driver->Click("POPUP_MESSAGE/Button_OK", 10);
    ExpectLobby();
}

TEST_F(LoginJourney, WhoeverIsCutOffOnHisWayToTheLobbyReadsOfNoEnd) {
    StartWithMailAccount();
    const std::string name = driver->Shared<IServer>().MyName();
    const std::pair<const char*, std::function<void()>> ways[] = {
        {"his turn ran out", [&] { driver->Dispatch(ServerCommandTypes::PLAYER_TIME_EXPIRED, TypedArray{name}); }},
        {"he has left", [&] {
             driver->Dispatch(GameEvent::LEAVE);
             driver->Click("POPUP_MESSAGE_LEAVE_GAME/Button_OK");
         }}};
    for (const auto& [why, leave] : ways) {
        SCOPED_TRACE(why);
        driver->Service().PutIntoRoom(*driver->Service().FindPlayer(name), "pino_1");
        driver->Run(2);
        // As the service does not hear that he goes, his way to the lobby is still open when the
        // line breaks. He has finished with this table himself, so a message about its end would
        // only confuse him.
        driver->Service().switches.isGameSilent = true;
        leave();
        driver->Shared<IServer>().KillConnection();
        driver->Service().switches = {};
        driver->Run(8);
        EXPECT_TRUE(IsInLobby());
        EXPECT_FALSE(driver->FindShown("POPUP_MESSAGE"));
        // The question may be left over from the first way. It is removed so that it does not
        // cover the buttons of the second.
        if (SceneObject* question = driver->FindShown("POPUP_MESSAGE_TIME_EXPIRED")) question->Destroy();
    }
}

TEST_F(LoginJourney, WhoeverIsCutOffAgainOnHisWayBackFindsHisTable) {
    StartWithMailAccount();
    practice::Operate(driver->Service(), "/table?seats=3&user=" + driver->Shared<KavrinUser>().Name());
    const auto isAtTable = [&] { return driver->Shared<RoomModel>().currentRoom == RoomType::GAME && driver->Shared<IServer>().IsConnected(); };
    // The second cut strikes at three points of the way back: after the welcome data, after
    // connecting and after the login.
    for (const LoginEvent step : {LoginEvent::IP_REQUEST_COMPLETE, LoginEvent::CONNECT_TO_SERVER_COMPLETE, LoginEvent::LOGIN_SUCCESS}) {
        ASSERT_TRUE(driver->RunUntil(isAtTable, 20)) << int(step);
        driver->Run(1);
        auto& server = driver->Shared<IServer>();
        // The client gives up after too many losses in a row. Starting from zero keeps that limit
        // out of this test, which cuts the line six times.
        server.reconnects = 0;
        bool isReached = false;
        const auto note = [&] { isReached = true; };
        driver->client.Context().dispatcher.AddListener(step, this, note);
        server.KillConnection();
        ASSERT_TRUE(driver->RunUntil([&] { return isReached; }));
        // A minute goes by between the step and the second cut. The way back must not be judged by
        // the time that passed, or he would be sent to the login instead of his table.
        driver->Sleep(std::chrono::minutes(1));
        server.KillConnection();
        driver->client.Context().dispatcher.RemoveListener(step, this, note);
    }
    EXPECT_TRUE(driver->RunUntil(isAtTable, 20));
}

TEST_F(LoginJourney, WhomTheGameServerStillTakesForConnectedFindsHisTable) {
    StartWithMailAccount();
    practice::Operate(driver->Service(), "/table?seats=3&user=" + driver->Shared<KavrinUser>().Name());
    const auto isAtTable = [&] { return driver->Shared<RoomModel>().currentRoom == RoomType::GAME && driver->Shared<IServer>().IsConnected(); };
    ASSERT_TRUE(driver->RunUntil(isAtTable, 20));
    driver->Run(1);
    // The practice server keeps quiet about logins, so the refusals dispatched below are the sole
    // answers the client gets.
    driver->Service().switches.answersLogins = false;
    driver->Shared<IServer>().KillConnection();
    for (int refusal = 0; refusal < 3; ++refusal) {
        driver->Run(3);
        driver->Sleep(std::chrono::minutes(1));
        // Code 6 comes when the server has not yet noticed the loss of the old line. It has to be
        // treated as a matter of waiting: the sign stays, the client tries again, and no login
        // error is shown.
        driver->Dispatch(SocketEvent::LOGIN_ERROR, SocketEventData{.errorMessage = "logged in already", .errorCode = 6});
        driver->WaitFor("POPUP_CONNECTING");
    }
    driver->Service().switches.answersLogins = true;
    EXPECT_TRUE(driver->RunUntil(isAtTable, 20));
    EXPECT_FALSE(driver->FindShown("POPUP_LOGIN_ERROR"));
}

TEST_F(LoginJourney, WhatElseFailsLeavesTheSignOfTheWayBack) {
    StartWithMailAccount();
    driver->Service().PutIntoRoom(*driver->Service().FindPlayer(driver->Shared<IServer>().MyName()), "pino_1");
    driver->Run(2);
    driver->Service().switches.isBackendSilent = true;
    driver->Shared<IServer>().KillConnection();
    driver->WaitFor("POPUP_CONNECTING");
    // The error belongs to something he had asked for at the table, not to the way back. Closing
    // its notice must bring the sign out again, or he would look at a dead table without knowing
    // that the client is still trying.
    driver->Dispatch(BackendResponseEvent::ERROR, 10001); // asked for at the table
    driver->Click("POPUP_MESSAGE_BACKEND_ERROR/Button_OK");
    driver->WaitFor("POPUP_CONNECTING");
}

// A phone in the pocket, or a page that the browser has put to sleep.
TEST_F(LoginJourney, OutlastsASleepAtEveryStep) {
    StartWithMailAccount();
    for (const auto& [step, event] : steps) {
        SCOPED_TRACE(step);
        // The sleep begins inside the announcement of the step, so time limits that started before
        // it have long run out when the client wakes. They must not be taken for failures.
        LogInAgain(event, [&] { driver->Sleep(std::chrono::minutes(10)); });
        ExpectLobby();
        driver->Run(1);
        for (const char* trouble : {"POPUP_NO_CONNECTION", "POPUP_MESSAGE_CONNECTION_ERROR", "POPUP_MESSAGE_BACKEND_ERROR"})
            EXPECT_FALSE(driver->FindShown(trouble)) << trouble;
    }
}

// The table is gone, and nothing of the login is behind the notice.
TEST_F(LoginJourney, RefusedAfterACutAtTheTable) {
    Start();
    driver->Click("POPUP_ASK_FOR_PROFILE/Button_Cancel");
    // The ban comes twice because its popup has two ways out, and "nonsense" shows that an
    // unreadable refusal is treated like a known one.
    for (const auto& [refusal, answer] :
         {std::pair("1", "POPUP_LOGIN_ERROR/Button_OK"), {"nonsense", "POPUP_LOGIN_ERROR/Button_OK"},
          {"0,3600,2", "POPUP_BANNED/Button_Return"}, {"0,3600,2", "POPUP_BANNED/Button_Contact_Support"},
          {"4", "POPUP_LOGIN_ERROR/Button_OK"}}) {
        SCOPED_TRACE(refusal);
        ExpectLobby();
        driver->Run(1);
        driver->Service().PutIntoRoom(*driver->Service().FindPlayer(driver->Shared<IServer>().MyName()), "pino_1");
        driver->Run(1);
        // Has to be set before the cut, since the client connects again by itself and that login
        // is the one to be refused.
        driver->Service().switches.nextLoginError = refusal;
        driver->Shared<IServer>().reconnects = 0; // the client gives up when it happens too often
        driver->Shared<IServer>().KillConnection();
        driver->Click(answer, 10);
        // The way to the support leads through a second popup. When that is closed the notice of
        // the ban must be back, and the Escape key must be enough to leave it.
        if (answer == std::string("POPUP_BANNED/Button_Contact_Support")) {
            driver->Click("POPUP_USER_REPORTING/Button_Close");
            driver->WaitFor("POPUP_BANNED");
            driver->Run(0.5);
            driver->Press(Key::ESCAPE);
        }
        driver->Click("POPUP_LOGIN/Button_Anonymous_Login", 0.9); // before the guide would lead him there
        driver->RunUntil([&] { return !IsInLobby(); });
    }
}

// His session has ended while he read the notice and wrote to the support.
TEST_F(LoginJourney, ABanIsOverWithTheNextLogin) {
    Start();
    driver->Click("POPUP_ASK_FOR_PROFILE/Button_Cancel");
    ExpectLobby();
    driver->Service().switches.nextLoginError = "0,3600,2";
    driver->Dispatch(AppEvent::RESTART);
    driver->WaitFor("POPUP_BANNED");
    // The refusal was meant for a single login, so this one succeeds. The old notice must then be
    // gone altogether; Find would also see it below something else.
    driver->Dispatch(AppEvent::RESTART);
    ExpectLobby();
    EXPECT_FALSE(driver->client.GetWorld().Find("POPUP_BANNED"));
}

// He was cut off on his way from one table: a tournament may have its next match for him by now.
TEST_F(LoginJourney, OnlyTheTableThatHeHasLeftSendsHimToTheLobby) {
    Start();
    driver->Click("POPUP_ASK_FOR_PROFILE/Button_Cancel");
    for (const auto& [table, room] : {std::pair("pino_1", RoomType::LOBBY), {"pino_2", RoomType::GAME}}) {
        ExpectLobby();
        driver->Run(1);
        // Replaces the whole model with the memory of a table that he has left. When the service
        // puts him back to "pino_1", he is sent on to the lobby; "pino_2" is a different table, so
        // he stays there.
        driver->Shared<RoomModel>() = {.table = "pino_1", .hasLeftTable = true}; // as after the new login
        driver->Service().PutIntoRoom(*driver->Service().FindPlayer(driver->Shared<IServer>().MyName()), table);
        driver->Run(3);
        EXPECT_EQ(driver->Shared<RoomModel>().currentRoom, room) << table;
    }
}

TEST_F(LoginJourney, WhoPlaysWithoutAnAccountFindsNoMistypedAddress) {
    Start(false);
    driver->Click("POPUP_ASK_FOR_PROFILE/Button_OK");
    LogIn("wrong");
    driver->Click("POPUP_MESSAGE_BACKEND_ERROR/Button_OK", 10);
    EXPECT_EQ(driver->WaitFor("InputField_Mail").Require<InputField>().GetText(), mail);
    driver->Run(1);
    EXPECT_TRUE(driver->WaitFor("InputField_Password").Require<InputField>().IsSelected()) << "it is all that is missing";
    driver->Click("POPUP_LOGIN/Button_Anonymous_Login");
    ExpectLobby();
    // While the address was wrong it was kept for correction. Playing as a guest ends that
    // attempt, so the form has to be empty the next time.
    driver->Dispatch(ProfileEvent::LOGOUT);
    driver->Run(2);
    EXPECT_EQ(driver->WaitFor("InputField_Mail").Require<InputField>().GetText(), "");
}

TEST_F(LoginJourney, ASecondPlayerFindsNothingOfTheFirst) {
    Start();
    driver->Click("POPUP_ASK_FOR_PROFILE/Button_Cancel");
    ExpectLobby();
    const auto text = [&] { return driver->Shared<CookieService>().GetString(CookieType::DONATION_MESSAGE); };
    driver->Dispatch(InventoryEvent::SELECT_DECK, std::string("deck10"));
    driver->Shared<CookieService>().SetString(CookieType::DONATION_MESSAGE, "for our feast");
    // The deck that belongs to the first player. It is compared twice: the second player must not
    // get it, and the first must find it again.
    const CardDeck chosen = driver->Shared<Settings>().Deck();
    const auto logOut = [&] {
        driver->Dispatch(ProfileEvent::LOGOUT);
        // A notice that arrives together with the logout must not keep the client from clearing
        // away what belongs to the player who goes.
        ShowNotice(driver->client.GetWorld(), "lang/generic/info"); // that comes in the same moment
        driver->Run(2);
    };
    // Opens the form for a new clan and returns what it already contains, which shows whether a
    // draft has been kept.
    const auto clanName = [&] {
        driver->WaitFor("Button_Quickjoin", 20);
        driver->Dispatch(ClanEvent::CREATE);
        driver->Run(0.5);
        return driver->WaitFor("InputField_Clan_Name").Require<InputField>().GetText();
    };
    clanName();
    Fill("InputField_Clan_Name", "Aces");
    // The same player logs in again, so his draft has to be kept. The change of player further
    // down must clear it.
    driver->Dispatch(AppEvent::RESTART);
    driver->Run(3);
    ExpectLobby();
    EXPECT_EQ(clanName(), "Aces") << "he had to log in anew while he wrote";
    driver->Dispatch(ProfileEvent::CLAIM_MAIL_SELECTED);
    Fill("POPUP_REGISTER/InputField_Email", mail);
    Fill("POPUP_REGISTER/InputField_Password", password);
    practice::Operate(driver->Service(), "/table?seats=3&user=" + driver->Shared<KavrinUser>().Name());
    // The beginning table closes the form over which he was sitting. Afterwards the address is
    // filled in again, but the password has to be typed anew, since it is not kept in a draft.
    driver->WaitUntilGone("POPUP_REGISTER", 10);
    driver->Run(3);
    driver->Dispatch(GameEvent::LEAVE);
    driver->Click("POPUP_MESSAGE_LEAVE_GAME/Button_OK");
    ExpectLobby();
    driver->Dispatch(ProfileEvent::CLAIM_MAIL_SELECTED);
    driver->Run(0.5);
    EXPECT_EQ(driver->WaitFor("POPUP_REGISTER/InputField_Email").Require<InputField>().GetText(), mail) << "his table began while he wrote";
    EXPECT_EQ(driver->WaitFor("POPUP_REGISTER/InputField_Password").Require<InputField>().GetText(), "") << "a secret";
    logOut();
    // Only now is the account made, so the second player comes to this device with nothing stored
    // on it.
    MakeMailAccount();
    LogIn(password);
    ExpectLobby();
    EXPECT_EQ(clanName(), "");
    EXPECT_NE(driver->Shared<Settings>().Deck(), chosen);
    EXPECT_EQ(text(), "");
    logOut();
    // Back as the guest, he gets his deck and his message again. They were put aside for him and
    // not deleted when somebody else logged in.
    driver->Click("POPUP_LOGIN/Button_Anonymous_Login");
    ExpectLobby();
    EXPECT_EQ(driver->Shared<Settings>().Deck(), chosen);
    EXPECT_EQ(text(), "for our feast");
}

TEST_F(LoginJourney, TheLoginHearsNothingOfChangesUnderWay) {
    using enum PracticeSwitches::Fault::Kind;
    StartWithMailAccount();
    for (const char* action : {"user/redeem_voucher", "standalone/change_password"}) {
        driver->Run(2);
        driver->Service().switches.nextFault = {action, REQUEST_LOST};
        // The first letter is enough to tell the two actions apart: "user/redeem_voucher" starts
        // with "u". The other one needs the old and the new password.
        if (action[0] == 'u') driver->Dispatch(ShopEvent::VOUCHER_REDEEM, std::string("ROYAL"));
        else driver->Dispatch(ProfileEvent::PASSWORD_CHANGED, PasswordChange{password, password + "!"});
        driver->Run(1);
        driver->Dispatch(ProfileEvent::LOGOUT);
        // Long enough for the lost request to run out while the login is open. Whoever sits there
        // now has not asked for it, so no message may appear.
        driver->Run(40);
        EXPECT_FALSE(driver->FindShown("Text_Message")) << action;
        LogIn(password);
        ExpectLobby();
    }
}

// An address that is refused because it has an account is most likely the one he wants to log in
// with. Going back from the registration must therefore bring it along.
TEST_F(LoginJourney, WhoeverHasAnAccountAlreadyFindsItsAddressAtTheLogin) {
    Start(false);
    MakeMailAccount();
    driver->Click("POPUP_ASK_FOR_PROFILE/Button_OK");
    driver->Click("Button_Register");
    Register(mail, password);
    driver->Click("POPUP_MESSAGE_BACKEND_ERROR/Button_OK");
    driver->Click("POPUP_REGISTER/Button_Cancel");
    EXPECT_EQ(driver->WaitFor("POPUP_LOGIN/InputField_Mail").Require<InputField>().GetText(), mail);
}

// As often as he is told so, the form is there again; and when the service is back, nobody is logged in whom he did not name.
TEST_F(LoginJourney, AnUnreachableServiceLeavesTheForm) {
    Start(false);
    // The cast to a reference throws if the client uses another kind of web access, so the test
    // would stop here instead of running against a switch without effect.
    auto& web = dynamic_cast<InProcessHttpClient&>(driver->client.Web());
    const auto typedMail = [&] { return driver->WaitFor("InputField_Mail").Require<InputField>().GetText(); };
    const auto expectForm = [&](const std::string& address) {
        driver->WaitFor("POPUP_MESSAGE_BACKEND_ERROR");
        // The service is back before the notice is closed. For five seconds nobody may be logged
        // in by himself, and the form must keep the address. The helper leaves the service
        // unreachable again, so a caller that needs it has to switch it on.
        web.isReachable = true;
        GoBackToLogin();
        driver->Run(5);
        EXPECT_EQ(typedMail(), address);
        EXPECT_FALSE(driver->Shared<IServer>().IsConnected());
        web.isReachable = false;
    };
    MakeMailAccount();
    driver->Click("POPUP_ASK_FOR_PROFILE/Button_OK");
    web.isReachable = false;
    LogIn(password);
    expectForm(mail); // nobody has ever logged in here

    web.isReachable = true;
    driver->Click("Button_Login");
    ExpectLobby();
    web.isReachable = false;
    driver->Dispatch(AppEvent::RESTART);
    driver->RunUntil([&] { return driver->client.GetWorld().Find("POPUP_LOGIN") != nullptr; }); // behind the error
    expectForm(mail);

    web.isReachable = true;
    LogIn(password);
    ExpectLobby();
    driver->Dispatch(ProfileEvent::LOGOUT);
    GoBackToLogin();
    // Other than before, an account is stored here while a different address is typed. Neither the
    // kept password nor the stored login may be used for that address, even when the service is
    // back.
    web.isReachable = false;
    Fill("InputField_Mail", "bob@example.org");
    EXPECT_EQ(driver->WaitFor("InputField_Password").Require<InputField>().GetText(), "") << "the kept one is another's";
    Fill("InputField_Password", "wrong");
    driver->Click("Button_Login");
    expectForm("bob@example.org");
}

TEST_F(LoginJourney, AnErrorWhileTheLobbyOpensIsAnswered) {
    Start();
    driver->Click("POPUP_ASK_FOR_PROFILE/Button_Cancel");
    // Stops at the first moment in which the room is the lobby, while it is still opening. An
    // error in that gap must get its popup, and after the click the lobby button has to be free.
    ASSERT_TRUE(driver->RunUntil([&] { return IsInLobby(); }, 20));
    driver->Service().FindPlayer(driver->Shared<IServer>().MyName())->SendError(ServerErrorType::GAME_ENDED);
    driver->Click("POPUP_MESSAGE/Button_OK");
    driver->Click("Button_Quickjoin");
}

TEST_F(LoginJourney, LostConnection) {
    Start();
    driver->Click("POPUP_ASK_FOR_PROFILE/Button_Cancel");
    ExpectLobby();
    driver->Run(1);
    driver->Shared<IServer>().KillConnection();
    driver->Click("POPUP_RECONNECT/Button_OK");
    GoBackToLogin();
    driver->Click("Button_Anonymous_Login");
    // The old lobby is still there right after the click, and ExpectLobby could take it for the
    // new one.
    driver->RunUntil([&] { return !IsInLobby(); });
    ExpectLobby();

    // A server that falls silent, before the connection is lost.
    driver->Run(10);
    driver->Service().switches.answersPings = false;
    driver->WaitFor("POPUP_NO_CONNECTION", 30);
    // The silent line now breaks for good while its notice is open. No second notice may cover the
    // first, whose button still has to lead to a login that can be used.
    driver->Shared<IServer>().KillConnection();
    driver->Run(1);
    driver->Click("POPUP_NO_CONNECTION/Button_Reconnect"); // one notice is enough
    driver->Click("POPUP_LOGIN/Button_Anonymous_Login");
}

} // namespace
} // namespace pino
