#include "core/popups/PopupModel.h"

#include <tuple>

#include "core/popups/IPopup.h"
#include "runtime/SceneObject.h"

namespace pino {

namespace {

bool RanksBelow(const IPopup* a, const IPopup* b) {
    return std::tie(a->priority, a->id) < std::tie(b->priority, b->id);
}

} // namespace

void PopupModel::Add(IPopup& popup) {
    popup.id = nextId++;
    // Hiding one runs its hooks, which may open or close others.
    for (IPopup* open : std::vector(openPopups)) {
        if (!open->isExclusive || !std::ranges::count(openPopups, open)) continue;
        if (RanksBelow(open, &popup))
            open->Go().SetActive(false);
        else if (popup.isExclusive)
            popup.Go().SetActive(false);
    }
    openPopups.push_back(&popup);
    std::ranges::sort(openPopups, RanksBelow);
}

void PopupModel::Remove(const IPopup* popup) {
    std::erase(openPopups, popup);
    std::ranges::sort(openPopups, RanksBelow); // priorities may have changed meanwhile
    if (IPopup* top = Top()) top->Go().SetActive(true);
}

bool PopupModel::HasActiveFullScreen() const {
    return std::ranges::any_of(openPopups, [](const IPopup* p) { return p->isFullScreen && p->Go().IsRunning(); });
}

const IPopup* PopupModel::FindActiveBlocker() const {
    const auto found = std::find_if(openPopups.rbegin(), openPopups.rend(),
                                    [](const IPopup* p) { return p->hasBlocker && p->Go().IsRunning(); });
    return found == openPopups.rend() ? nullptr : *found;
}

} // namespace pino
