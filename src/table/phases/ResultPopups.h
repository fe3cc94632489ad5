#pragma once
#include "game/commands/ShowEvent.h"
#include "game/table/GameModel.h"
#include "table/phases/TablePopup.h"

namespace pino {

// A table of results with one button. Each row has a name and up to four numbers, under their headlines.
class ResultPopupView : public TablePopupView {
public:
    void OnInstantiate() override;
    struct Row {
        std::string name;
        std::vector<std::string> values;
        bool isMine = false;
    };
    void Show(const std::vector<Row>& rows);
    Signal<> onOk;
};

// What the round brought each team.
class RoundEndPopupView : public ResultPopupView {};
class RoundEndPopupMediator : public TablePopupMediator<RoundEndPopupView> {
public:
    void OnInstantiate() override { isClosable = hasBlocker = false; }
    void OnRegister() override;
    void OnRemove() override;
    void UpdateListeners(bool toAdd) override;

private:
    Inject<GameModel> table{this};
};

// How the game ended, and the way back to the lobby.
class GameEndPopupView : public ResultPopupView {
public:
    GameResult result;
};
class GameEndPopupMediator : public TablePopupMediator<GameEndPopupView> {
public:
    void OnInstantiate() override { isClosable = hasBlocker = false; }
    void OnRegister() override;
    void UpdateListeners(bool toAdd) override;

private:
    void OnOk();
};

} // namespace pino
