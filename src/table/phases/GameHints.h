#pragma once
#include "core/scenes/RoomModel.h"
#include "events/AppEvent.h"
#include "events/ServerEvent.h"
#include "game/table/GameHintModel.h"
#include "game/table/GameModel.h"
#include "protocol/GameMessages.h"
#include "protocol/ServerCommandTypes.h"
#include "runtime/SceneObject.h"
#include "table/PauseEvents.h"
#include "wiring/BaseMediator.h"
#include "wiring/BaseView.h"

namespace pino {

class Canvas;
class PopupModel;
struct CardMove;

// A hint over the table, in the template GAME_HINT. The hint model decides which one is seen.
class GameHintView : public BaseView, public IGameHint {
public:
    int Priority() const override { return priority; }
    void Show() override;
    void Hide() override;
    void Destroy() override { Object().Destroy(); }
    const Tracked& AsTracked() const override { return *this; }

    void OnInstantiate() override;
    void UpdateListeners(bool toAdd) override;
    // A paused table waits for nobody.
    virtual void SetPaused(bool paused);

protected:
    GameHintView(int aPriority, std::string aTerm) : priority(aPriority), term(std::move(aTerm)) {}
    void Appear(bool toAppear);
    bool isVisible = false; // as far as the hint model is concerned
    bool isPaused = false;

private:
    void StayInSight();

    const int priority;
    const std::string term;
    bool isShown = false;
    Canvas* front = nullptr;
    Inject<PopupModel> popups{this};
};

// Hints end with their table, or with the connection to it.
template <class View>
class GameHintMediator : public BaseMediator<View> {
public:
    void OnRegister() override {
        OnPauseChanged();
        this->dispatcher->template Dispatch<IGameHint*>(HintEvent::SHOW, this->view);
    }
    void OnRemove() override { this->dispatcher->template Dispatch<IGameHint*>(HintEvent::DESTROY, this->view); }
    void UpdateListeners(bool toAdd) override {
        for (const EnumValue event :
             {EnumValue(GameEvent::CLOSE), EnumValue(SocketEvent::CONNECTION_LOST), EnumValue(ServerEvent::RECONNECT),
              EnumValue(AppEvent::RESTARTED_AUTO_LOGIN), EnumValue(AppEvent::ENTERED_LOBBY), EnumValue(ServerCommandTypes::GAME_RESULT)})
            this->dispatcher->UpdateListener(toAdd, event, this, &GameHintMediator::End);
        for (const EnumValue event : pauseEvents)
            this->dispatcher->UpdateListener(toAdd, event, this, &GameHintMediator::OnPauseChanged);
    }
    void End() { this->Object().Destroy(); }

protected:
    Inject<GameModel> table{this};

private:
    void OnPauseChanged() { this->view->SetPaused(table->paused); }
};

// The player has not noticed that it is his turn, or thinks for long.
class YourTurnHintView : public GameHintView {
public:
    YourTurnHintView() : GameHintView(1, "lang/game/message/your_turn") {}
    void OnInstantiate() override;
    void OnFrame() override;
    void Show() override { isVisible = true; }
    // Afterwards the player gets his time anew.
    void SetPaused(bool paused) override;

private:
    bool IsCovered();

    static constexpr double patience = 10; // seconds
    Ref<SceneObject> dialogs; // where those of the table lie
    double waitingSince = 0;
};

class YourTurnHintMediator : public GameHintMediator<YourTurnHintView> {
public:
    void OnRegister() override;
    void UpdateListeners(bool toAdd) override;

private:
    void OnCardMoved(const CardMove& move);
    void OnPhaseChanged();
    Inject<RoomModel> rooms{this};
};

// The declarer owes a card for the called one.
class CallingTradeBackHintView : public GameHintView {
public:
    CallingTradeBackHintView() : GameHintView(5, "game/popups/calling/trade_back") {}
};

class CallingTradeBackHintMediator : public GameHintMediator<CallingTradeBackHintView> {
public:
    void OnRegister() override;
    void UpdateListeners(bool toAdd) override;

private:
    void OnCardMoved();
    void OnPhaseChanged();
};

} // namespace pino
