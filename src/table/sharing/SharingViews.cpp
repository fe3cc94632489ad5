/*
 * Fills the screens that become shared pictures. Both Init methods walk the children of
 * "Centerimage" in order, give each slot one player or team and switch off the slots left over.
 * Entries beyond the last slot are not shown. The drawing is requested at the end, when all slots
 * are set.
 */
#include "table/sharing/SharingViews.h"

#include "game/rules/Scores.h"
#include "table/seats/PlayersView.h"
#include "ui/CanvasToPngView.h"
#include "ui/Labels.h"

namespace pino {

namespace {

// What a team has not leaves its place free: the same stands in one line for all.
void ShowIfAny(SceneObject& slot, const std::string& name, const char* term, int points) {
    SetLabelTerm(slot, "Text_" + name, term, {points});
    RequireChild(slot, "Text_" + name).SetActive(points != 0);
    // Text and spacer are never on together: 0 points show the spacer, 10 points the text.
    RequireChild(slot, "Spacer_" + name).SetActive(points == 0);
}

void ShowTeam(SceneObject& slot, const RoundEndPlayerData& team) {
    for (std::size_t i = 0; i < 2; ++i) {
        SceneObject& place = RequireChild(slot, "Player_" + std::to_string(i + 1));
        // A team of one player leaves the second place switched off.
        place.SetActive(i < team.players.size());
        if (i < team.players.size()) place.Require<SeatPlayerView>().SetPlayer(team.players[i]->info);
    }
    SetLabelTerm(slot, "Text_Tricks", "lang/share/tricks", {team.GetTrickCount()});
    // Special games are not about points. Their trick points and melds are hidden, and the dabb
    // and the last trick are passed as 0, which brings their spacers. The number of tricks and the
    // total remain.
    const bool hasPoints = !rules::IsSpecialGame(team.gameType);
    SetLabelTerm(slot, "Text_Trick_Points", "lang/share/trick_points", {team.GetTrickScore()});
    ShowIfAny(slot, "Dabb", "lang/share/dabb", hasPoints ? team.GetDabbScore() : 0);
    ShowIfAny(slot, "Last_Trick", "lang/share/last_trick", hasPoints && team.lastTrickWinner ? rules::LAST_TRICK_POINTS : 0);
    SetLabelTerm(slot, "Text_Melds", "lang/share/melds", {team.GetMeldsScore()});
    SetLabelTerm(slot, "Text_Bonus", "lang/share/bonus", {team.bonus});
    RequireChild(slot, "Text_Bonus").SetActive(team.bonus != 0); // for whom the others have given up
    // Decided by the kind of game, not by the value, so an ordinary game shows melds of 0 as well.
    for (const char* name : {"Text_Trick_Points", "Text_Melds"}) RequireChild(slot, name).SetActive(hasPoints);
    SetLabelNumber(slot, "Text_Total", team.score);
}

} // namespace

void SharingGameResultView::Init(const CardPlayers& players, int ownRank) {
    int index = 0;
    for (SceneObject* slot : RequireChild(Object(), "Centerimage").Children()) {
        const bool isTaken = index < int(players.size());
        slot->SetActive(isTaken);
        // The index stands still from here on, so all further slots are switched off, too.
        if (!isTaken) continue;
        const CardPlayer& player = *players[std::size_t(index)];
        SetLabelNumber(*slot, "Text_Rank", player.rank);
        SetLabelTerm(*slot, "Text_Score", "lang/share/points", {player.points});
        // Compared with the position in the list from 0, while the label above shows the player's
        // own rank.
        RequireChild(*slot, "Image_Frame").SetActive(index == ownRank);
        slot->Require<SeatPlayerView>().SetPlayer(player.info);
        ++index;
    }
    Object().Require<CanvasToPngView>().DrawWithAvatars();
}

void SharingRoundResultView::Init(const std::vector<RoundEndPlayerData>& teams) {
    auto team = teams.begin();
    for (SceneObject* slot : RequireChild(Object(), "Centerimage").Children()) {
        slot->SetActive(team != teams.end());
        // Passes the current team on and moves to the next, one for each slot.
        if (team != teams.end()) ShowTeam(*slot, *team++);
    }
    Object().Require<CanvasToPngView>().DrawWithAvatars();
}

} // namespace pino
