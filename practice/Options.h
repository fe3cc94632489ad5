#pragma once
#include <cstdint>
#include <filesystem>
#include <string>

namespace pino {

struct PracticeOptions {
    // The accounts' file; without one they last as long as the service.
    std::filesystem::path accounts = {};
    // Shuffles cards and moves the computer players.
    std::uint64_t seed = 1;
    int computerPlayers = 60;
    // Where clients reach the service: the game server's host and port, and the web server's address.
    std::string gameHost = "127.0.0.1";
    int gamePort = 9933;
    std::string webAddress = "http://127.0.0.1:8080/";
    // What clients sign links to replays with.
    std::string replaySalt = {};
    // The oldest client that may log in.
    std::string requiredVersion = "1.0.0";
    // Hashes passwords, draws pictures and plays the games that nobody sees on threads of their own, where they hold up
    // neither other clients nor frames.
    bool worksAside = false;
    // New accounts start with these.
    int chips = 2000;
    int premiumDays = 7;
    // Whether newcomers are asked if they would like to learn the game.
    bool offersTutorial = false;
    // Everybody is an administrator, who may change his own chips, for example: for developers.
    bool hasAdmins = false;
    int rounds = 0; // played already
    // For an anonymous account that gets a mail address.
    int claimReward = 1000;
    // For a confirmed mail address.
    int verificationReward = 500;
    // Browsers find `webAddress`, so letters have links to confirm an address. Else nobody could open them, and every
    // address counts. People at a new table wait for each other before computer players come.
    bool isReachable = false;
    // How long somebody who has his account deleted can regret it.
    int daysUntilDeletion = 30;
    // Proves that a login of the social network's stand-in is real. Without it nobody logs in that way.
    std::string socialSecret = {};
    // What vouchers are proved with: see ClientSetup.
    std::string voucherKey = {};
};

// Lets an operator, or a test, see how a client takes it when something goes wrong. PracticeControl sets them from outside.
struct PracticeSwitches {
    enum Version { CURRENT, MAINTENANCE, OUTDATED, BROKEN, FAILING, SILENT };
    Version version = CURRENT;
    int nextBackendError = 0;     // answers the next backend request
    bool hasHtmlAnswer = false;   // the next backend answer is a web page, as from a broken server
    bool isBackendSilent = false; // requests get no answer
    // What happens to the next backend request for this action.
    struct Fault {
        std::string action;
        enum Kind { REQUEST_LOST, ANSWER_LOST, ANSWER_LATE, ANSWER_EMPTY } kind = ANSWER_LOST;
        double seconds = 10; // how late
    } nextFault = {};
    bool hasAds = true;           // from the next login on
    int videoPause = 30 * 60;     // seconds between two videos that are paid
    bool hasAssets = true;        // decks and pictures can be loaded
    bool confirmsFirst = false;   // who registers must follow the letter before he may play
    bool isGameSilent = false; // the game server: connections stay, nothing is answered
    bool answersPings = true;
    bool answersLogins = true;       // of the game server
    std::string nextLoginError = {}; // refuses the next login to the game server, as "0,3600,2"
};

} // namespace pino
