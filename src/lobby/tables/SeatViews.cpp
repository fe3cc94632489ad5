#include "lobby/tables/SeatViews.h"

#include "lobby/tables/GamelistEntry.h"
#include "ui/AvatarView.h"
#include "ui/Labels.h"

namespace pino {

void ShowSeats(const std::vector<SceneObject*>& seats, const GamelistEntry* entry) {
    const int taken = entry ? static_cast<int>(entry->players.size()) : 0, count = entry ? entry->maxPlayers : 3;
    for (int i = 0; i < static_cast<int>(seats.size()); ++i) {
        SceneObject& seat = *seats[i];
        seat.SetActive(i < count);
        seat.FindDeepChild("Taken")->SetActive(i < taken);
        if (SceneObject* invitation = seat.FindDeepChild("Invitation"))
            invitation->SetActive(entry && i == taken && entry->IsJoinable());
        if (i < taken) ShowPlayer(seat, entry->players[i]);
    }
}

void ShowPlayer(SceneObject& seat, const std::shared_ptr<PlayerInfo>& player) {
    seat.GetInChildren<AvatarView>()->Init(player);
    if (seat.FindDeepChild("Text_Name")) SetLabelText(seat, "Text_Name", player->name);
}

} // namespace pino
