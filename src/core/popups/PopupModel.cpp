#include "core/popups/PopupModel.h"

#include <tuple>

#include "core/popups/IPopup.h"
#include "core/views/PopupContainer.h"
#include "runtime/SceneObject.h"
#include "runtime/World.h"
#include "ui/Appear.h"

namespace pino {

namespace {

// What the service says is read in its order. Of others the newest comes first.
bool RanksBelow(const IPopup* a, const IPopup* b) {
    if (a->priority == PopupPriority::SERVICE && b->priority == PopupPriority::SERVICE) return a->id > b->id;
    return std::tie(a->priority, a->id) < std::tie(b->priority, b->id);
}

// Or a result of the table, which fills the screen as well.
bool IsLikePage(const IPopup& popup) { return IsPage(popup.Go()) || (popup.isFullScreen && IsAtTable(popup.Go())); }

// Until it was closed in this frame.
bool WasSeen(const SceneObject& popup) { return popup.IsActive() && (!popup.Parent() || popup.Parent()->IsRunning()); }

double Now(const IPopup& popup) { return popup.Go().GetWorld().GetClock().FrameTime(); }

// A dialog dims a page. One that doesn't hides it, as does one of the table: it asks about the cards.
bool StaysBelow(const IPopup& page, const IPopup& dialog) {
    return dialog.hasBlocker && IsLikePage(page) && !IsPage(dialog.Go()) && !IsAtTable(dialog.Go());
}

} // namespace

void PopupModel::Add(IPopup& popup) {
    std::erase(openPopups, &popup); // it may come again, to the front
    popup.id = nextId++;
    popup.hasReplaced |= lastSeen == Now(popup);
    // Hiding one runs its hooks, which may open or close others.
    for (IPopup* open : std::vector(openPopups)) {
        if (!open->isExclusive || !std::ranges::count(openPopups, open)) continue;
        if (!RanksBelow(open, &popup)) {
            if (popup.isExclusive) popup.Go().SetActive(false);
        } else if (!StaysBelow(*open, popup)) {
            popup.hasReplaced |= open->Go().IsRunning();
            open->Go().SetActive(false);
        }
    }
    openPopups.push_back(&popup);
    std::ranges::sort(openPopups, RanksBelow);
    Top()->Go().SetActive(true); // one that has given up its priority since then had hidden it
}

void PopupModel::Remove(const IPopup* popup, bool showsNext) {
    const bool wasOpen = std::erase(openPopups, popup) > 0, wasSeen = wasOpen && WasSeen(popup->Go());
    if (wasSeen) lastSeen = Now(*popup);
    std::ranges::sort(openPopups, RanksBelow); // priorities may have changed meanwhile
    const IPopup* top = Top();
    if (!top || !showsNext) return;
    const bool comesAlone = wasOpen && !wasSeen && !top->Go().IsActive(); // nothing was there that it replaces
    top->Go().SetActive(true);
    if (comesAlone && !top->isFullScreen) Appear(top->Go());
    const auto page = std::find_if(openPopups.rbegin(), openPopups.rend(), [](const IPopup* each) { return IsLikePage(*each); });
    const auto leavesIt = [&](const IPopup* above) { return StaysBelow(**page, *above); }; // one that is hidden itself may hide it
    if (page != openPopups.rend() && std::all_of(openPopups.rbegin(), page, leavesIt)) (*page)->Go().SetActive(true);
}

void PopupModel::Close(const std::function<bool(const IPopup&)>& isMeant) {
    for (IPopup* popup : std::vector(openPopups)) // closing one may end others
        if (std::ranges::count(openPopups, popup) && popup->isClosable && !popup->Go().IsDying() && isMeant(*popup)) popup->Close();
}

bool PopupModel::HasActiveFullScreen() const {
    return std::ranges::any_of(openPopups, [](const IPopup* p) { return p->isFullScreen && p->Go().IsRunning(); });
}

bool PopupModel::HasDialog() const {
    return std::ranges::any_of(openPopups, [](const IPopup* p) { return p->hasBlocker && !IsPage(p->Go()); });
}

bool PopupModel::IsFree(const World& world) const { return openPopups.empty() && !world.Find("POPUP_LOADING"); }

const IPopup* PopupModel::FindActiveBlocker() const {
    const auto found = std::find_if(openPopups.rbegin(), openPopups.rend(),
                                    [](const IPopup* p) { return p->hasBlocker && p->Go().IsRunning(); });
    return found == openPopups.rend() ? nullptr : *found;
}

} // namespace pino
