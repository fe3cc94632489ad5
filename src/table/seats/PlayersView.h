#pragma once
#include <array>

#include "game/rules/Table.h"
#include "game/table/CardPlayer.h"
#include "wiring/BaseMediator.h"
#include "wiring/BaseView.h"

namespace pino {

class Anouncing;
class Bidding;
class GameModel;
class Localisation;

// Name and picture of who sits at a seat.
class SeatPlayerView : public Component {
public:
    void SetPlayer(const std::shared_ptr<PlayerInfo>& player);
};
// The same for a text: somebody who has left has no name any more.
std::string SeatName(const PlayerInfo& player, const Localisation& texts);

// Who sits where, and whose turn it is. Number 0 is the user's seat; three players sit at 0, 1 and 3.
//
// Each seat is an object "Player_View_0" ... with these below it, at any depth: a SeatPlayerView, a BiddingReachedView,
// "Active_Pos" for the indicator of the turn, "Game_Type_Icon" and "Game_Type_Icon_BG".
class PlayersView : public BaseView {
public:
    void Init(const CardPlayers& players);
    void SetActivePlayer(const CardPlayerPtr& player);
    void OnPlayerChanged(const CardPlayerPtr& player); // somebody else has taken over

    // The game that the declarer has announced is shown from the next phase on, until the next round.
    void SetAnounce(const CardPlayerPtr& player, PinoGameType type);
    void OnPhaseChanged();
    void ResetPlayersIcons();

    // None when he does not sit here.
    SceneObject* SeatOf(const CardPlayerPtr& player) const;

    void OnFirstShown() override;

private:
    void SetPlayer(int seat, const CardPlayerPtr& player);
    static void ShowIcon(const SceneObject& seat, bool isShown);

    struct Seat {
        Ref<SceneObject> object;
        CardPlayerPtr player;
    };
    std::array<Seat, 4> seats;
    CardPlayerPtr declarer;
    PinoGameType gameType = PinoGameType::DIAMONDS;
    bool isAnnounced = false;
};

class PlayersMediator : public BaseMediator<PlayersView> {
public:
    void OnRegister() override;
    void UpdateListeners(bool toAdd) override;

private:
    void OnSetup();
    void OnReceiveAnounce();

    Inject<GameModel> gameModel{this};
    Inject<Anouncing> anouncing{this};
    Inject<Bidding> bidding{this};
};

} // namespace pino
