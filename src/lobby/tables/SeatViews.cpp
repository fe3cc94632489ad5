/*
 * Spreads a table's players over a given row of seat objects in their order, setting each flag
 * anew so that it can be called at every change.
 */
#include "lobby/tables/SeatViews.h"

#include "lobby/tables/GamelistEntry.h"
#include "runtime/SceneObject.h"
#include "ui/players/ShowPlayer.h"

namespace pino {

void ShowSeats(const std::vector<SceneObject*>& seats, const GamelistEntry* entry) {
    const bool isOpen = entry && entry->IsJoinable() && !entry->closed && !entry->IsPlayersGame();
    const int taken = entry ? static_cast<int>(entry->players.size()) : 0, count = entry ? entry->maxPlayers : 0;
    for (int i = 0; i < static_cast<int>(seats.size()); ++i) {
        SceneObject& seat = *seats[i];
        seat.SetActive(i < count);
        seat.FindDeepChild("Taken")->SetActive(i < taken);
        // With four places and two players only seat 2 invites; at a full table that index lies
        // beyond the last place.
        if (SceneObject* invitation = seat.FindDeepChild("Invitation"))
            invitation->SetActive(isOpen && i == taken);
        if (i < taken) ShowPlayer(seat, entry->players[i]);
    }
}

} // namespace pino
