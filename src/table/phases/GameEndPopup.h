#pragma once
#include "game/commands/ShowEvent.h"
#include "table/phases/TablePopup.h"

namespace pino {

class Leveling;

// How the game ended: first the places, points and chips, then what it has brought for the user's level.
class GameEndPopupView : public TablePopupView {
public:
    Signal<> onContinue; // to the lobby
    Signal<> onShare;

    enum class WinSoundType { GOLD, SILVER, COPPER, LOSS };
    static WinSoundType WinSound(int place, int players);

    void OnInstantiate() override;
    void OnShown() override;
    void Init(const GameResult& newResult, const Leveling& aLeveling);
    void PlaySound();
    const CardPlayers& Players() const { return result.players; }

private:
    Routine ShowRows();
    Routine ShowPlace();
    Routine ShowExperience();
    void AddRow();
    void ShowMedal(int place);
    void RevealPlace();
    void Share();
    void OnSecondPage();

    Signal<> onFirstContinue;
    GameResult result;
    const Leveling* leveling = nullptr;
    bool isChipsGame = false, isPlaceShown = false;
    bool owesExperience = false; // the second page is open, but not all of it has been shown
    std::size_t rows = 0; // shown so far
    Color metal;          // of the medal and its sparks
    double sharedUntil = 0; // real time: until then a press counts as the same
};

class GameEndPopupMediator : public TablePopupMediator<GameEndPopupView> {
public:
    void OnInstantiate() override { isFullScreen = true; }
    void UpdateListeners(bool toAdd) override;

private:
    void OnClose() { dispatcher->Dispatch(GameEvent::BACK_TO_GAME); }
    void OnContinue();
    void OnShare() { dispatcher->Dispatch(GameEvent::SHARE_GAME_RESULT, view->Players()); }

    Inject<GameModel> table{this};
};

} // namespace pino
