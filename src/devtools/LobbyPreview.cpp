/*
 * Invents forty lobby tables and hands them, with a user and a waiting table, to the views below
 * this object. The entries are built first and kept in a member, then passed to the list.
 * Remainders of the table's number choose the properties, so the same mix appears each time.
 */
#include "devtools/LobbyPreview.h"

#include "lobby/frame/Footer.h"
#include "lobby/frame/FrameViews.h"
#include "lobby/frame/UserBar.h"
#include "lobby/screens/LobbyScreens.h"
#include "lobby/tables/GamelistView.h"
#include "runtime/World.h"

namespace pino::devtools {

void LobbyPreview::OnFirstShown() {
    static constexpr const char* names[] = {"Anna",  "Bernd", "Clara", "Jürgen", "Emma",    "Fritz",
                                            "Greta", "Hanna", "Ida",   "Jonas",  "Katharina", "Lukas"};
    for (int i = 0; i < 40; ++i) {
        auto entry = std::make_shared<GamelistEntry>(GetWorld().GetClock(), "7");
        entry->id = i;
        // From 3 to 14 rounds: table 3 gets 3 + 15 % 12 = 6.
        entry->rounds = 3 + i * 5 % 12;
        entry->maxPlayers = 3 + i % 2;
        entry->chips = i % 5 == 4 ? 0 : 5 * (1 + i % 4);
        entry->canEverJoin = i % 9 != 8;
        entry->reopened = true;
        if (i % 7 == 3) entry->customRules = {1};
        if (i % 11 == 5) entry->privacy = GamePrivacy::PRIVATE;
        // Seats taken go 0, 1, 2, 3 while the size alternates between 3 and 4, so a seat stays
        // free at every table.
        for (int seat = 0; seat < i % 4 && seat < entry->maxPlayers; ++seat) {
            auto player = std::make_shared<PlayerInfo>();
            player->name = names[(i * 3 + seat * 5) % 12];
            // One player has the user's own uid, the "7" given to the entries and the user bar.
            player->uid = i == 2 && seat == 0 ? "7" : "bot" + std::to_string(i * 3 + seat);
            if (seat == 0) player->status = PlayerStatusType::PREMIUM;
            if ((i + seat) % 3 == 0) player->clan = std::make_shared<ClanInfo>(ClanInfo{.cid = 1, .tag = "TRMPF"});
            entry->players.push_back(std::move(player));
        }
        entries.push_back(std::move(entry));
    }
    if (auto* screens = Object().GetInChildren<LobbyScreensView>()) screens->Init(AppScreen::MENU);
    if (auto* tabs = Object().GetInChildren<LobbyFooterView>()) tabs->SetScreen(AppScreen::MENU);
    if (auto* list = Object().GetInChildren<GamelistView>()) list->Create(entries);
    if (auto* user = Object().GetInChildren<UserBarView>())
        user->Show(std::make_shared<PlayerInfo>(PlayerInfo{.uid = "7", .name = "Katharina"}), 12500);
    // Unlike the views above, this one must exist below the object.
    Object().GetInChildren<WaitingTableView>()->Show(true, 2, 3);
}

} // namespace pino::devtools
