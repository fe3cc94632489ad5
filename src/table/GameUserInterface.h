#pragma once
#include "base/Clock.h"
#include "events/TableEvents.h"
#include "game/table/GameModel.h"
#include "runtime/SceneObject.h"
#include "wiring/BaseMediator.h"
#include "wiring/BaseView.h"

namespace pino {

class Button;

// The interface around the cards, in the template GAME_UI: the header with its buttons, the seats, and a countdown while
// a player is missing or a match runs out. It lives as long as the table.
class GameUserInterfaceView : public BaseView {
public:
    Signal<> onOptions, onClose;

    // While the game runs there are options; afterwards the table can be left.
    void SetButtons(bool isGameEnd);
    // Then the options show the way on.
    void SetPaused(bool isPaused);
    void SetCountDown(const TableCountdown& newCountdown);

    void OnInstantiate() override;
    void OnShown() override;
    void OnHidden() override;

private:
    void OnPaddingsChanged();
    double Remaining() const;
    Routine CountDown();

    Button *options = nullptr, *close = nullptr;
    SceneObject *header = nullptr, *countdown = nullptr;
    RectSettings baseHeader;
    TableCountdown awaited;
    std::optional<Stopwatch> stopwatch;
};

class GameUserInterfaceMediator : public BaseMediator<GameUserInterfaceView> {
public:
    void OnRegister() override { OnPauseChanged(); }
    void UpdateListeners(bool toAdd) override;

private:
    void OnPauseChanged();
    void OnGameEnd();
    void OnResultClosed();
    void OnGameStart() { view->SetButtons(false); }
    void OnInterface(bool isShown) { Object().SetActive(isShown); }
    void OnClosed() { Object().Destroy(); }
    void OnOptions();
    void OnLeave();
    Inject<GameModel> table{this};
};

} // namespace pino
