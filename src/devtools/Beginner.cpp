/*
 * Picks the next press from what is on the screen at the moment. Next tries a fixed list of popup
 * buttons first, then a card if a hand is shown, and otherwise a table in the lobby. Each
 * candidate goes through Press, which drops what the pointer cannot reach, so the search moves on
 * to the next one. The only memory between calls is hasDeclared: PlayCard sets it, and WantsToBid
 * reads it.
 */
#include "devtools/Beginner.h"

#include "game/round/Bidding.h"
#include "game/round/CardSelection.h"
#include "game/round/Playing.h"
#include "game/table/GameModel.h"
#include "lobby/tables/GamelistView.h"
#include "table/cards/CardViews.h"
#include "wiring/BaseContext.h"
#include "wiring/BaseRoot.h"

namespace pino {

// Accepts null, so that the result of FindShown can be handed over unchecked.
std::optional<Beginner::Wish> Beginner::Press(const std::string& what, const SceneObject* object) const {
    if (!object) return {};
    const auto place = driver.FindPlace(*object);
    return place ? std::optional(Wish{what, *place}) : std::nullopt;
}

// Two of his kind would outbid each other for ever.
bool Beginner::WantsToBid() const {
    constexpr int boldest = 600;
    const SceneObject* popup = driver.FindShown("POPUP_BID");
    const auto* root = popup ? popup->GetInParents<BaseRoot>() : nullptr;
    // Bids while the value is below 600 and passes from 600 on. Since hasDeclared is not set back,
    // he passes in later rounds too once he has had the dabb.
    return root && !hasDeclared && root->Context()->GetInstance<Bidding>()->Value() < boldest;
}

std::optional<Beginner::Wish> Beginner::Next() {
    // The order decides when several popups are open: the first button within reach wins. The kind
    // of press is the popup's name without its prefix, so "POPUP_BID/Button_OK" gives "BID", and
    // the three buttons of POPUP_LEVELUP share "LEVELUP".
    for (const std::string button :
         {"POPUP_ASK_FOR_PROFILE/Button_Cancel", "POPUP_LOGIN/Button_Anonymous_Login", "POPUP_WELCOME/Button_Close",
          "POPUP_SAVE_ACCOUNT/Button_Cancel", "POPUP_DECKS/DECK_GENERIC",
          "POPUP_LEVELUP/Button_Continue_Level", "POPUP_LEVELUP/Button_Continue_Chips", "POPUP_LEVELUP/Button_Continue_Rewards",
          WantsToBid() ? "POPUP_BID/Button_OK" : "POPUP_BID/Button_Pass",
          "POPUP_CALLING/Button_No_Call", "POPUP_SELECT_MELDING/Button_Ok", "POPUP_SHOW_MELDS/Button_Ok", "POPUP_ANOUNCE/Button_Anounce", "POPUP_GIVE_UP/Button_Play",
          "POPUP_ROUND_END/Button_Continue", "POPUP_INTERMEDIATE_SCORE/Button_Ok", "POPUP_GAME_END/Button_Continue",
          "POPUP_RESTART_TABLE/Button_No", "POPUP_RESTART_TABLE/Button_Continue"})
        if (const auto wish = Press(button.substr(6, button.find('/') - 6), driver.FindShown(button))) return wish;
    return driver.FindShown("Hand_0") ? PlayCard() : JoinTable();
}

// The shortest of the games that a newcomer may join.
std::optional<Beginner::Wish> Beginner::JoinTable() const {
    if (driver.FindShown("Waiting")) return {};
    const SceneObject* list = driver.FindShown("List");
    if (!list) return Press("TABLES", driver.FindShown("Button_Gamelist")); // phones have a popup for it
    std::optional<Wish> best;
    int fewestRounds = 0;
    for (const GamelistEntryView* view : list->GetAllInChildren<GamelistEntryView>(false)) {
        const auto& entry = view->Entry();
        // Equal rounds do not replace the best one: after a table with 3 rounds another with 3 is
        // skipped, while one with 1 is taken.
        if (!entry || !entry->IsJoinable() || entry->closed || entry->chips > 5 || entry->requiredExperience ||
            entry->privacy != GamePrivacy::PUBLIC || (best && entry->rounds >= fewestRounds))
            continue;
        if (const auto wish = Press("JOIN", &view->Object())) {
            // Set only for an entry within reach, so a short game that cannot be pressed does not
            // shut out a longer one.
            best = wish;
            fewestRounds = entry->rounds;
        }
    }
    return best;
}

// Takes what is suggested, and the first legal card.
std::optional<Beginner::Wish> Beginner::PlayCard() {
    // Next calls this only while Hand_0 is shown, which is why the result is used without a check.
    const SceneObject& hand = *driver.FindShown("Hand_0");
    const auto* root = hand.GetInParents<BaseRoot>();
    if (!root) return {};
    const auto& game = *root->Context()->GetInstance<GameModel>();
    std::function<bool(const CardPtr&)> isWanted;
    if (game.Phase() == GamePhase::PLAYING && game.activePlayer->isMe) {
        isWanted = [&](const CardPtr& card) { return root->Context()->GetInstance<Playing>()->IsLegalCard(card); };
    } else if (driver.FindShown("POPUP_DABB")) {
        hasDeclared = true;
        // Cards other than aces are pressed until game.invisible holds dabbSize of them, then the
        // button.
        if (static_cast<int>(game.invisible.Size()) >= game.dabbSize)
            return Press("DABB", driver.FindShown("POPUP_DABB/Button_Ok"));
        isWanted = [](const CardPtr& card) { return card->Value() != CardValue::ACE; };
    } else if (driver.FindShown("POPUP_TRADING")) {
        if (game.invisible.Size() >= Trading::cardCount) return Press("TRADE", driver.FindShown("POPUP_TRADING/Button_Ok"));
        isWanted = [](const CardPtr&) { return true; };
    } else if (game.Phase() == GamePhase::CALLING && game.activePlayer->isMe) {
        isWanted = [](const CardPtr&) { return true; }; // for whoever gave the called one
    } else {
        // Somebody else's turn, or a phase in which no card is asked for.
        return {};
    }
    // Cards in flight cannot be reached.
    for (const ICardView* card : hand.GetAllInChildren<ICardView>(false))
        if (isWanted(card->GetCard()))
            if (const auto wish = Press("CARD", &card->Object())) return wish;
    return {};
}

} // namespace pino
