#pragma once
#include "tournaments/model/TournamentModel.h"
#include "wiring/BaseMediator.h"
#include "wiring/BaseView.h"

namespace pino {

struct GameConfig;

// The user's next tournament: how long until then, what can be won, and the way in once it is open.
class CompetitionTournamentView : public BaseView {
public:
    Signal<> onTournaments;
    Signal<int> onEnterTournament; // its id

    void OnInstantiate() override;
    void OnShown() override { StartRoutine(Tick()); }
    void Init(const TournamentModel& aModel, bool isActive);
    void SetIsSeen(bool isSeenNow) { isSeen = isSeenNow; } // the screen is the current one
    void Refresh();

private:
    Routine Tick();
    void ShowStatus(const TournamentData& tournament);

    const TournamentModel* model = nullptr;
    bool isSeen = false;
};

class CompetitionTournamentMediator : public BaseMediator<CompetitionTournamentView> {
public:
    void OnRegister() override;
    void UpdateListeners(bool toAdd) override;

private:
    void CheckScreen();
    void OnTournaments();
    void OnEnter(int id);
    Inject<GameConfig> config{this};
    Inject<TournamentModel> model{this};
    Inject<ScreenModel> screens{this};
};

} // namespace pino
