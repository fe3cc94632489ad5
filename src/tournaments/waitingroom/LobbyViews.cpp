/*
 * Shows a tournament's waiting room, its schedule and the prizes at its end. The mediators ask for
 * the lobby and pass it to the views once it has been received; until then the room has no lobby
 * pointer and shows no rows. After that, changes of state are drawn at once, while changes among
 * the players only set a flag that a routine looks at each second. Rows listen to their own player
 * and redraw themselves. The payout command waits for up-to-date standings before it distributes
 * the prizes and shows the user's place.
 */
#include "tournaments/waitingroom/LobbyViews.h"

#include "connection/server/IServer.h"
#include "core/assets/Library.h"
#include "core/popups/MessagePopupView.h"
#include "core/popups/NewsService.h"
#include "core/text/Icons.h"
#include "core/text/Times.h"
#include "events/TournamentEvent.h"
#include "runtime/draw/Image.h"
#include "runtime/input/Input.h"
#include "runtime/templates/Theme.h"
#include "runtime/text/Text.h"
#include "tournaments/lists/TournamentPages.h"
#include "ui/Labels.h"
#include "ui/OnClick.h"
#include "ui/lists/Waiting.h"
#include "ui/players/ShowPlayer.h"
#include "ui/players/SkillRatingView.h"
#include "wiring/BaseContext.h"

namespace pino {

using enum TournamentStatus;

namespace {

Markup Chips(World& world, int count) {
    return Markup(world.System<Localisation>().GetCulture().Number(count) + " ") + Icon(TextIcon::CHIP);
}

// Builds the translation key for the present state. STARTING has two texts: with matchesStarted at
// 0 it gives "lang/tournaments/state/STARTING_FIRST", from 1 on "STARTING_OTHER".
std::string StateTerm(const TournamentLobby& lobby) {
    const std::string begin = "lang/tournaments/state/";
    switch (lobby.status) {
        case STARTING:
            return begin + (lobby.matchesStarted == 0 ? "STARTING_FIRST" : "STARTING_OTHER");
        case PLAYING:
            return begin + "PLAYING";
        case STOPPING:
            return begin + "STOPPING";
        case FINISHED:
            return begin + "FINISHED";
        case AWARD_CEREMONY:
            return begin + "AWARD_CEREMONY";
        case INITIALIZED:
            break;
    }
    return begin + "INITIALIZED";
}

} // namespace

// --- The header

void TournamentLobbyHeaderView::OnInstantiate() {
    OnClick(*this, "Button_Close", onClickClose);
}

void TournamentLobbyHeaderView::Init(const TournamentLobby& lobby) {
    SetLabelText(Object(), "Text_Title", lobby.title.Write(GetWorld().System<Localisation>()));
}

void TournamentLobbyHeaderMediator::UpdateListeners(bool toAdd) {
    dispatcher->UpdateListener(toAdd, TournamentEvent::RECEIVE_LOBBY_SYNC, this, &TournamentLobbyHeaderMediator::OnSync);
    view->onClickClose.UpdateListener(toAdd, this, &TournamentLobbyHeaderMediator::OnClickClose);
}

void TournamentLobbyHeaderMediator::OnClickClose() { dispatcher->Dispatch(TournamentEvent::LEAVE_LOBBY); }

// --- The room

void TournamentLobbyView::OnInstantiate() {
    list = Object().GetInChildren<RecyclingList>();
    // Hands the clicks on a named button on to one of the view's signals. The listener holds a
    // reference to that signal, so it must be a member that lives as long as the view, not a local
    // one.
    const auto connect = [this](const char* name, Signal<>& signal) {
        auto& button = RequireChild(Object(), name).Require<Button>();
        button.onClick.AddListener(this, [&signal] { signal.Dispatch(); });
        return &button;
    };
    scheduleButton = connect("Button_Schedule", onSchedule);
    connect("Button_Info", onRules);
    rulesButton = connect("Container_Rules", onGameRules);
    for (Button* button : {scheduleButton, rulesButton}) button->SetInteractable(false); // they would tell of the last tournament
}

// Runs with every sync, so it must bear being repeated. The pointers are set first, because the
// texts, the cell count and the cells all read them.
void TournamentLobbyView::Init(TournamentLobby& aLobby, const KavrinUser& aUser) {
    lobby = &aLobby, user = &aUser;
    HideLoading(Object());
    RequireChild(Object(), "Text_Up_To").SetActive(true);
    scheduleButton->SetInteractable(true);
    // Without special rules there is nothing to open, and the label for standard rules is shown
    // instead.
    rulesButton->SetInteractable(!lobby->rules.empty());
    ShowTexts();
    ShowTrophy(RequireChild(Object(), "Image_Tournament"), lobby->imageId);
    RequireChild(Object(), "Text_Standard_Rules").SetActive(lobby->rules.empty());
    ShowRuleIcons(RequireChild(Object(), "Rule_Icons"), lobby->rules);
    list->SetSource(*this);
    list->ReloadInPlace(); // nobody waits for the next second in an empty room
    // The list has just been filled from the current players, so a change marked earlier needs no
    // second pass.
    dirty = false;
    UpdateState();
}

void TournamentLobbyView::ShowTexts() {
    SetLabelText(Object(), "Text_Duration",
                 WriteTournamentSize(lobby->matchesTotal, lobby->roundsPerMatch, lobby->playersPerTable));
    SetLabelText(RequireChild(Object(), "Text_Up_To_Value"), Chips(GetWorld(), lobby->jackpot));
    SetLabelTerm(Object(), "Text_Player_Num", "lang/tournaments/lobby/players", {lobby->Players().size()});
}

// Also called by the state event, which may come before the first sync; then there is nothing to
// draw yet.
void TournamentLobbyView::UpdateState() {
    if (!lobby) return;
    const bool isPlaying = lobby->status == PLAYING || lobby->status == STOPPING;
    // Once the last match has started, no other follows, and what comes next is the ceremony: with
    // 3 of 3 started, PLAYING becomes AWARD_CEREMONY, with 2 of 3 it stays. This is written into
    // the shared lobby, and has to happen before the colour, the text and the rows read the
    // status.
    if (isPlaying && lobby->matchesStarted == lobby->matchesTotal) lobby->status = AWARD_CEREMONY;
    const Color color = GetWorld().System<Theme>().GetColor(lobby->status == STARTING ? "accent" : "text");
    for (const char* name : {"Text_Begins", "Text_Begins_Value"}) RequireChild(Object(), name).Require<Text>().SetTint(color);
    SetLabelTerm(Object(), "Text_Begins", StateTerm(*lobby), {lobby->CurrentMatch()});
    // The wreaths in the rows depend on the lobby's status, so a new status has to reach the cells
    // too.
    list->RefreshCells();
    ShowCountDown();
}

// Keeps the countdown moving and gathers changes among the players: however many arrive within a
// second, the list is resized once.
Routine TournamentLobbyView::Tick() {
    while (true) {
        if (lobby) ShowCountDown();
        co_await Seconds(1);
        // The flag is read and cleared in one step, and only when there is a lobby, so a mark set
        // before the first sync is not lost here.
        if (!lobby || !std::exchange(dirty, false)) continue;
        // Somebody may look for himself, or press on others.
        list->Resize(lobby->Players(), [](const SceneObject& row) { return row.Require<TournamentPlayerView>().Player(); });
        ShowTexts();
    }
}

// Needs a lobby; both callers check for one first.
void TournamentLobbyView::ShowCountDown() {
    SceneObject& value = RequireChild(Object(), "Text_Begins_Value");
    value.SetActive(lobby->status != FINISHED); // the players have that room
    SetLabelText(value, WriteSpan(lobby->GetCountDown(), SpanFormat::TOTAL_MINUTES));
}

std::string TournamentLobbyView::CellTemplate(int) { return PathOf(TemplateId::TOURNAMENT_PLAYER_ITEM); }

// The index counts from 0 and must lie below CellCount, as the players are read without a check.
void TournamentLobbyView::FillCell(SceneObject& cell, int index) {
    const TournamentPlayerPtr& player = lobby->Players()[std::size_t(index)];
    cell.Require<TournamentPlayerView>().Init(player, user->IsMe(*player->playerInfo), *lobby);
}

// The view stays without a lobby until the answer comes back as RECEIVE_LOBBY_SYNC and OnSync
// calls Init.
void TournamentLobbyMediator::OnRegister() { AskForList(Object(), *dispatcher, Event(TournamentEvent::REQUEST_LOBBY_SYNC)); }

void TournamentLobbyMediator::UpdateListeners(bool toAdd) {
    dispatcher->UpdateListener(toAdd, TournamentEvent::RECEIVE_LOBBY_SYNC, this, &TournamentLobbyMediator::OnSync);
    dispatcher->UpdateListener(toAdd, TournamentEvent::UPDATE_LOBBY_STATE, view, &TournamentLobbyView::UpdateState);
    // Only marks the list; the redraw waits for the next turn of Tick, unlike the state above,
    // which is drawn immediately.
    dispatcher->UpdateListener(toAdd, TournamentEvent::PLAYERS_CHANGED, view, &TournamentLobbyView::MarkDirty);
    view->onSchedule.UpdateListener(toAdd, this, &TournamentLobbyMediator::OnSchedule);
    view->onRules.UpdateListener(toAdd, this, &TournamentLobbyMediator::OnRules);
    view->onGameRules.UpdateListener(toAdd, this, &TournamentLobbyMediator::OnGameRules);
}

void TournamentLobbyMediator::OnSchedule() { dispatcher->Dispatch(TournamentEvent::SCHEDULE); }
void TournamentLobbyMediator::OnRules() { dispatcher->Dispatch(TournamentEvent::RULES); }
void TournamentLobbyMediator::OnGameRules() { dispatcher->Dispatch(TournamentEvent::GAME_RULES, lobby->rules); }

// --- A player

void TournamentPlayerView::Follow(TournamentPlayerPtr newPlayer) {
    // The old player has to be let go before the pointer changes, or his updates would go on
    // refreshing a row that shows somebody else. The same player may be given again: he is removed
    // and added, and is still heard once. Null just ends the listening.
    if (player) player->onUpdate.RemoveListener(this, &TournamentPlayerView::Refresh);
    player = std::move(newPlayer);
    if (player) player->onUpdate.AddListener(this, &TournamentPlayerView::Refresh);
}

void TournamentPlayerView::Init(TournamentPlayerPtr newPlayer, bool isMe, const TournamentLobby& aLobby) {
    lobby = &aLobby;
    if (newPlayer != player) GetWorld().System<Input>().DropClick(Object()); // he meant the one before
    Follow(std::move(newPlayer));
    RequireChild(Object(), "Image_Highlight").SetActive(isMe);
    // Needs the player and the lobby, both set above; later calls come from the player's own
    // signal.
    Refresh();
}

void TournamentPlayerView::Refresh() {
    const Culture& culture = GetWorld().System<Localisation>().GetCulture();
    const bool isOut = player->IsDisqualified();
    ShowPlayer(Object(), player->playerInfo);
    Object().GetInChildren<SkillRatingView>()->SetStars(player->playerInfo->Stars());
    // Whoever is not in the waiting room at the moment is faded, but keeps his row.
    Object().Require<Group>().SetAlpha(player->status == TournamentPlayerStatus::IN_LOBBY ? 1 : 0.42f);
    // Disqualification goes before rank: "-" for whoever is out, "#" for a player without a rank
    // yet, otherwise the number.
    SetLabelText(Object(), "Text_Count", isOut ? "-" : player->rank == 0 ? "#" : culture.Number(player->rank));
    SetLabelText(Object(), "Text_Points", culture.Number(player->score));
    RequireChild(Object(), "Text_Points").SetActive(!isOut);
    RequireChild(Object(), "Image_Disqualified").SetActive(isOut);
    SceneObject& won = RequireChild(Object(), "Text_Chips_Won");
    won.SetActive(player->payout > 0);
    SetLabelText(won, Chips(GetWorld(), player->payout));
    const char* const wreaths[]{"Wreath_Gold", "Wreath_Silver", "Wreath_Bronce"};
    // All three are set each time, since the row may have shown another player before. In a
    // finished tournament rank 2 shows index 1, the silver one, and hides the others; rank 4 shows
    // none.
    for (int place = 1; place <= 3; ++place)
        RequireChild(Object(), wreaths[place - 1]).SetActive(lobby->status == FINISHED && !isOut && player->rank == place);
}

// --- Popups

void TournamentSchedulePopupCommand::Execute() {
    SceneObject* popup = Library::Instantiate(TemplateId::POPUP_TOURNAMENT_SCHEDULE, *world);
    if (!popup) return;
    const Culture& culture = world->System<Localisation>().GetCulture();
    SetLabelTerm(*popup, "Text_Modus", lobby->title.term, lobby->title.Values());
    SceneObject& rows = RequireChild(*popup, "Container_Content");
    // One row more than there are matches: the last is the awarding, at the time when another
    // match would have begun. With 3 matches of 600 seconds the rows stand at 0, 600, 1200 and
    // 1800 seconds after the start.
    for (int i = 0; i <= lobby->matchesTotal; ++i) {
        SceneObject* row = Library::Instantiate(TemplateId::TOURNAMENT_SCHEDULE_ITEM, rows);
        if (!row) return;
        const bool isMatch = i < lobby->matchesTotal;
        SetLabelTerm(*row, "Text_Name",
                     isMatch ? "lang/tournaments/tournament_schedule/round" : "lang/tournaments/tournament_schedule/awarding", {i + 1});
        // Multiplied first and cut to whole seconds afterwards, so a lost fraction does not add up
        // from row to row.
        const auto time = lobby->startsAt + std::chrono::seconds(int(i * lobby->timePerMatch));
        SetLabelText(*row, "Text_Time", culture.Date(time, DateFormat::TIME));
    }
}

// Rank 0: disqualified, without a place.
static SceneObject* ShowPlace(World& world, const TournamentTitle& title, int rank, int payout, int score) {
    SceneObject* popup = Library::Instantiate(TemplateId::POPUP_TOURNAMENT_WON, world);
    if (!popup) return nullptr;
    constexpr int consolation = 4;
    // The index of the sprite: ranks 1 to 3 give 0 to 2, any other place with a prize gives 3, and
    // one without gives 4. Rank 5 with 200 chips is 3, rank 5 with nothing is 4.
    const int trophy = rank > 0 && rank <= 3 ? rank - 1 : payout > 0 ? 3 : consolation;
    RequireChild(*popup, "Image_Trophy").Require<Image>().SetSprite(Library::GetSprite(DataAssetId::TOURNAMENT_TROPHY_ICONS, trophy, world));
    // Only the consolation picture goes without congratulations; it gets the plain text for a
    // finished tournament.
    SetLabelTerm(*popup, "Text_Popup_Headline", trophy == consolation ? "lang/tournaments/state/FINISHED" : "lang/tournaments/congrats");
    SetLabelText(*popup, "Text_Tournament", title.Write(world.System<Localisation>()));
    SetLabelTerm(*popup, "Text_Place", "lang/tournaments/place", {rank});
    RequireChild(*popup, "Text_Place").SetActive(rank > 0);
    RequireChild(*popup, "Image_Shine").SetActive(payout > 0);
    SetLabelText(RequireChild(*popup, "Value_Chips"), Chips(world, payout));
    SetLabelNumber(*popup, "Value_Score", score);
    return popup;
}

// Whoever plays until the time is over comes back with the prizes, and before the standings that they belong to. If he leaves
// before they come, these prizes must not be taken for those of the next tournament.
Routine TournamentChipsPayoutCommand::Show(TypedArray payouts) {
    server->Send(ServerCommandTypes::RELOAD_MY_USER);
    // Waits for either of two things, so the next line has to find out which it was.
    co_await Seconds(0, [this] { return Context().IsDestroyed() || lobby->isUpToDate; });
    if (Context().IsDestroyed()) co_return;
    // Has to come before the player is read below, whose payout goes into the popup.
    lobby->DistributePayouts(payouts);
    // Done before the user is looked for, so the tournament is over in the model even if he is not
    // among the players.
    model->SetOver(lobby->id);
    const auto& players = lobby->Players();
    const auto me = std::ranges::find_if(players, [&](const auto& player) { return user->IsMe(*player->playerInfo); });
    if (me == players.end()) co_return;
    const TournamentPlayer& player = **me;
    // No rank even in the final standings means that there was no match, and so there is no place
    // to show.
    if (player.rank == 0) {
        ShowMessagePopup(*world, MessagePopupMode::OKAY, IconType::NEGATIVE, "lang/generic/info", "lang/errors/server/TOURNAMENT_TOO_SMALL");
        co_return;
    }
    // Someone disqualified may still carry a rank: with rank 7 he is passed on as 0, which hides
    // the line with the place.
    const int place = player.IsDisqualified() ? 0 : player.rank;
    // Title, place, payout and score are copied, because the popup may be built a second time when
    // this lobby is already gone.
    const auto show = [world = &*world, title = lobby->title, place, payout = player.payout, score = player.score] {
        return ShowPlace(*world, title, place, payout, score);
    };
    const Ref<SceneObject> popup = show();
    co_await Seconds(0, [&] { return !popup || Context().IsDestroyed(); });
    // Either he has closed it himself and knows the result, or it could not be made; it is not
    // told again.
    if (!popup) co_return;
    popup->Destroy(); // his next tournament calls him away
    // Hands over the means to build the popup anew, as the one on the screen has just been
    // destroyed with its room.
    news->Tell(show);
}

} // namespace pino
