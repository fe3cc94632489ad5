#pragma once
#include <string>
#include <vector>

#include "wiring/Command.h"

namespace pino {

class AppConfig;
class CookieService;
struct GameConfig;
class GameModel;
class Inventory;
class KavrinUser;
class Random;
class ScreenModel;
class Settings;
class World;
struct LoginData;
struct RoomModel;
struct WelcomeData;

enum class StartPopup { REWARD_LINK, TUTORIAL, TRAINING, EXPIRED_DECK, DECK, INVITATION, RATING, LIKE, MORE_GAMES };

// What decides which popups greet the player in the lobby.
struct StartSituation {
    int roundsPlayed = 0;
    bool isElsewhere = false; // reads another screen by now, or comes from the slot machine and may be on his way to one

    // Each time: the first of these
    bool hasRewardLink = false;
    bool asksForTutorial = true;
    bool mustTrain = false;
    bool hasDeck = true;       // the chosen one can be used
    bool mayChooseDeck = false; // nothing but the game's own was ever chosen here
    bool isNewAccount = false;

    // Back from a table: the first of these
    bool isBack = false;
    bool hasWon = false;
    bool canRate = false; // there is a store, and the service wants to know
    bool wasAsked = false; // lately, or about this version, or has said no
    bool canLike = false;
    bool canSeeGames = false; // the house's others, once
};
std::vector<StartPopup> DecideStartPopups(const StartSituation& situation);

class CreateStartPopupCommand : public Command {
public:
    void Execute() override;

protected:
    void Show(StartPopup popup);

private:
    StartSituation Look() const;

    Inject<AppConfig> config{this};
    Inject<CookieService> cookies{this};
    Inject<GameConfig> game{this};
    Inject<GameModel> table{this};
    Inject<Inventory> inventory{this};
    Inject<KavrinUser> user{this};
    Inject<LoginData> login{this};
    Inject<Random> random{this};
    Inject<RoomModel> rooms{this};
    Inject<ScreenModel> screens{this};
    Inject<Settings> settings{this};
    Inject<WelcomeData> welcome{this};
    Inject<World> world{this};
};

} // namespace pino
