#pragma once
#include "core/popups/PopupMediator.h"
#include "game/table/RestartTableModel.h"
#include "table/phases/TablePopup.h"

namespace pino {

// The seconds until the server takes the user back to the table that he lost.
class ReconnectingPopupView : public BasePopupView {
public:
    Signal<> onTimeOver;

    void OnInstantiate() override;
    void Init(int seconds);
    void OnShown() override;

private:
    Routine CountDown();
    int remainingSeconds = 0;
};

class ReconnectingPopupMediator : public PopupMediator<ReconnectingPopupView> {
public:
    void OnInstantiate() override {
        isClosable = false;
        priority = PopupPriority::SEAT; // it counts only while it is seen, and help may be open
    }
    void UpdateListeners(bool toAdd) override;

private:
    void OnTimeOver();
    void Remove() { Object().Destroy(); }
};

// After a game: does everybody want another one?
class RestartTablePopupView : public TablePopupView {
public:
    Signal<bool> onVoted;
    Signal<> onContinue; // to the lobby

    void OnInstantiate() override;
    void Init(const RestartTableModel& theVotes);
    void UpdateVotes();
    // Who closes it without a vote says no.
    void OnClickClose() override;

private:
    enum class VotingState { START, WAITING, COMPLETE_FAILED, COMPLETE_PASSED };
    void Show(VotingState state);
    void Vote(bool isYes);
    void OnYes() { Vote(true); }
    void OnNo() { Vote(false); }
    Routine End();

    const RestartTableModel* votes = nullptr;
    bool isOver = false;
};

class RestartTablePopupMediator : public TablePopupMediator<RestartTablePopupView> {
public:
    void OnInstantiate() override {
        priority = PopupPriority::GREETING; // whatever else is open was wanted, or tells more
        hasBlocker = false;                 // the others may take long: he talks to them meanwhile, or goes
    }
    void OnRegister() override { view->Init(*votes); }
    void UpdateListeners(bool toAdd) override;

private:
    void OnVoted(bool isYes) { dispatcher->Dispatch(GameEvent::RESTART_VOTED, isYes); }
    void OnContinue();

    Inject<RestartTableModel> votes{this};
};

} // namespace pino
