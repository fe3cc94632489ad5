/*
 * Answers the table's questions by passing them on to the user, the server, the configuration and
 * the cookies.
 */
#include "profile/TableSurroundings.h"

#include "connection/preferences/CookieService.h"
#include "connection/server/IServer.h"
#include "connection/user/KavrinUser.h"
#include "core/config/AppConfig.h"

namespace pino {

std::string TableSurroundings::UserId() const {
    return user->Uid();
}

void TableSurroundings::CountRound() {
    user->SetRoundsPlayed(user->RoundsPlayed() + 1);
}

void TableSurroundings::ResetMessageCounter() {
    server->ResetMessageCounter();
}

float TableSurroundings::ChipsTribute() const {
    return static_cast<float>(config->chipsTribute);
}

CardSortMode TableSurroundings::SortMode() const {
    // Read from the cookie that Settings writes, so no Settings object is needed. Numbers outside
    // 0 to 2, such as 3, give NORMAL.
    const int mode = cookies->GetInt(CookieType::SETTINGS_SORT_MODE);
    return mode >= 0 && mode <= 2 ? CardSortMode(mode) : CardSortMode::NORMAL;
}

} // namespace pino
