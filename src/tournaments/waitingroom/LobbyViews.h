/*
 * Declares the waiting room's header, its list of players, the row for one player, and the
 * commands for schedule and prizes. Mediators receive events and hold the injected lobby; views
 * get it through Init, keep plain pointers to it and report clicks through signals. The room's
 * view is also the source of its own list, so the list asks it for count, size and content of the
 * cells.
 */
#pragma once
#include "connection/user/KavrinUser.h"
#include "runtime/layout/RecyclingList.h"
#include "tournaments/model/TournamentModel.h"
#include "tournaments/waitingroom/TournamentLobby.h"
#include "wiring/BaseMediator.h"
#include "wiring/BaseView.h"
#include "wiring/Command.h"

namespace pino {

class Button;
class IServer;
class NewsService;

// The name of the tournament, and the way out.
class TournamentLobbyHeaderView : public BaseView {
public:
    Signal<> onClickClose;
    void OnInstantiate() override;
    void Init(const TournamentLobby& lobby);
};

class TournamentLobbyHeaderMediator : public BaseMediator<TournamentLobbyHeaderView> {
public:
    void UpdateListeners(bool toAdd) override;

private:
    // A repeated sync simply writes the title again.
    void OnSync() { view->Init(*lobby); }
    void OnClickClose();
    Inject<TournamentLobby> lobby{this};
};

// What happens next, when, and how everybody stands.
class TournamentLobbyView : public BaseView, public IListSource {
public:
    Signal<> onSchedule, onRules, onGameRules;

    void OnInstantiate() override;
    // Starts the routine that moves the countdown and takes in marked changes; without it
    // MarkDirty would have no effect.
    void OnShown() override { StartRoutine(Tick()); }
    void Init(TournamentLobby& aLobby, const KavrinUser& aUser);
    void UpdateState();
    void MarkDirty() { dirty = true; }

    // Zero until the first sync, so the list can ask at any time and FillCell is not reached
    // without a lobby.
    int CellCount() override { return lobby ? int(lobby->Players().size()) : 0; }
    float CellSize(int) override { return 44; }
    std::string CellTemplate(int) override;
    void FillCell(SceneObject& cell, int index) override;

private:
    Routine Tick();
    void ShowTexts();
    void ShowCountDown();

    TournamentLobby* lobby = nullptr; // once it has been told
    // Set together with the lobby, so a check of the lobby covers both; neither belongs to the
    // view.
    const KavrinUser* user = nullptr;
    RecyclingList* list = nullptr;
    Button *scheduleButton = nullptr, *rulesButton = nullptr;
    // Players have changed since the list was last brought up to date.
    bool dirty = false;
};

class TournamentLobbyMediator : public BaseMediator<TournamentLobbyView> {
public:
    void OnRegister() override;
    void UpdateListeners(bool toAdd) override;

private:
    void OnSync() { view->Init(*lobby, *user); }
    void OnSchedule();
    void OnRules();
    void OnGameRules();
    Inject<TournamentLobby> lobby{this};
    Inject<KavrinUser> user{this};
};

// One of them; follows the player while it shows him.
class TournamentPlayerView : public Component {
public:
    void Init(TournamentPlayerPtr newPlayer, bool isMe, const TournamentLobby& aLobby);
    // A hidden row must not go on redrawing for a player it no longer shows; Init makes it follow
    // one again.
    void OnHidden() override { Follow(nullptr); }
    // Tells the list's resizing which player a row stands for; null while the row is hidden.
    const TournamentPlayerPtr& Player() const { return player; }

private:
    void Follow(TournamentPlayerPtr newPlayer);
    void Refresh();

    TournamentPlayerPtr player;
    // Read for its status on every refresh, since wreaths appear only when the tournament is
    // finished.
    const TournamentLobby* lobby = nullptr;
};

// When each match begins; TemplateId::POPUP_TOURNAMENT_SCHEDULE.
class TournamentSchedulePopupCommand : public Command {
    void Execute() override;
    Inject<TournamentLobby> lobby{this};
    Inject<World> world{this};
};

// The prizes: what the user has won, or that there was no match.
class TournamentChipsPayoutCommand : public Command {
    // The payouts are passed by value, because the routine goes on waiting after Execute has
    // returned, and the command must be retained for as long, since the routine uses its injected
    // members.
    void Execute() override { RetainFor(Show(Data<TypedArray>())); }
    Routine Show(TypedArray payouts);
    Inject<TournamentModel> model{this};
    Inject<NewsService> news{this};
    Inject<IServer> server{this};
    Inject<TournamentLobby> lobby{this};
    Inject<KavrinUser> user{this};
    Inject<World> world{this};
};

} // namespace pino
