/*
 * Puts what a player is doing into a label, with the title of his game as the term's argument.
 */
#include "social/friends/PlayerStatusText.h"

#include "people/RequestedPlayer.h"
#include "ui/Labels.h"

namespace pino {

Term GameTitle(int gameId) {
    return {gameId == PlayerStatus::THIS_GAME ? "lang/games/pinochle/title" : "lang/social/other_game"};
}

void ShowStatus(SceneObject& label, const PlayerStatus& status) {
    if (!status.isKnown) return SetLabelText(label, "…");
    // Being offline is tested first, so isInGame matters only for somebody who is online.
    const char* term = !status.isOnline  ? "lang/lobby/friends_screen/offline"
                       : status.isInGame ? "lang/social/ingame_id"
                                         : "lang/social/available_id";
    SetLabelTerm(label, term, {GameTitle(status.gameId)});
}

} // namespace pino
