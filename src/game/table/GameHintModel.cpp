/*
 * Keeps the wanted hints sorted, the first being the one to show, and does not own them: a weak
 * pointer tells whether each still exists.
 */
#include "game/table/GameHintModel.h"

#include <algorithm>

namespace pino {

void GameHintModel::AddHint(IGameHint* hint) {
    DropGone();
    hints.push_back({hint, hint->AsTracked().Life()});
    // Stable, so of two hints with equal priority the one added first stays in front.
    std::stable_sort(hints.begin(), hints.end(),
                     [](const Entry& a, const Entry& b) { return a.hint->Priority() > b.hint->Priority(); });
    // Walks a copy, so that a Hide() that changes the list does not break the loop.
    for (const Entry& each : std::vector(hints))
        if (!each.life.expired()) each.hint->Hide();
    ShowNext();
}

void GameHintModel::RemoveHint(const IGameHint* hint) {
    const auto found =
        std::find_if(hints.begin(), hints.end(), [&](const Entry& entry) { return entry.hint == hint; });
    if (found == hints.end()) return;
    const bool wasShown = found == hints.begin();
    hints.erase(found);
    if (wasShown) ShowNext();
}

void GameHintModel::ShowNext() {
    DropGone();
    if (!hints.empty()) hints[0].hint->Show();
}

void GameHintModel::Clear() {
    // The list is emptied first, so a hint that calls RemoveHint() while being destroyed finds
    // nothing and shows no other.
    for (const Entry& each : std::exchange(hints, {}))
        if (!each.life.expired()) each.hint->Destroy();
}

void GameHintModel::DropGone() {
    std::erase_if(hints, [](const Entry& entry) { return entry.life.expired(); });
}

} // namespace pino
