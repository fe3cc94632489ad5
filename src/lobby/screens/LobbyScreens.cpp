/*
 * Lays the lobby's pages side by side in a scroll area and glides between them. The mediator
 * starts MakePages, and its onComplete leads to Init, which places the first page. From then on a
 * change of screen arrives through SetScreen, while a swipe ends in SetScreen too and is reported
 * by onScreenChanged. A page's index in pages gives its scroll position, and current survives
 * resizing, so Place can find the right spot again. The mediator also switches the whole lobby off
 * while something covers it.
 */
#include "lobby/screens/LobbyScreens.h"

#include <cmath>

#include "core/assets/Library.h"
#include "core/config/AppConfig.h"
#include "core/popups/PopupEvent.h"
#include "core/popups/PopupModel.h"
#include "core/screens/ScreenModel.h"
#include "events/AppEvent.h"
#include "events/LobbyButtonEvent.h"
#include "events/ShopEvent.h"
#include "runtime/input/Input.h"
#include "runtime/layout/ScrollArea.h"

namespace pino {

namespace {

constexpr double swing = 1000; // pixels per second

} // namespace

void LobbyScreensView::OnInstantiate() {
    area = Object().GetInChildren<ScrollArea>();
    area->SetMovement(ScrollMovement::CLAMPED);
    area->onBeginDrag.AddListener(this, &LobbyScreensView::OnBeginDrag);
    area->onEndDrag.AddListener(this, &LobbyScreensView::OnEndDrag);
    area->onResized.AddListener(this, &LobbyScreensView::OnResized);
    area->onScrolled.AddListener(this, &LobbyScreensView::ShowPagesInSight);
}

Routine LobbyScreensView::MakePages() {
    const auto& config = GetWorld().System<AppConfig>();
    for (const LobbyPage& page : OfferedPages(GetWorld())) {
        // One page per frame spreads the work, so pages is incomplete until onComplete.
        co_await NextFrame();
        SceneObject& place = area->Content()->AddChild("Page");
        if (SceneObject* made = Library::Instantiate(config.ForFlow(page.mobile, page.desktop), place)) {
            made->SetActive(false);
            pages.push_back({page.screen, made});
        } else {
            // An empty place would leave a gap and shift the later pages away from their indices.
            place.Destroy();
        }
    }
    // Set before the signal: Init ends in ShowPagesInSight, which does nothing until this is true.
    isComplete = true;
    onComplete.Dispatch();
}

void LobbyScreensView::Init(AppScreen first) {
    // A screen without a page here falls back to the menu.
    current = IndexOf(first) < 0 ? AppScreen::MENU : first;
    Place();
}

int LobbyScreensView::IndexOf(AppScreen screen) const {
    const auto found = std::ranges::find(pages, screen, &Page::screen);
    return found == pages.end() ? -1 : static_cast<int>(found - pages.begin());
}

// The distance between neighbours on a scale from 0 to 1: five pages give 0.25, so index 2 lies at
// 0.5. A single page gets 1, which avoids a division by zero.
float LobbyScreensView::Step() const { return pages.size() > 1 ? 1 / float(pages.size() - 1) : 1; }

void LobbyScreensView::MoveTo(float position) {
    area->SetNormalizedPosition({position, 1});
    ShowPagesInSight();
}

// A banner that comes or goes above them stops no glide.
void LobbyScreensView::OnResized() {
    const float before = std::exchange(width, area->ViewSize().x);
    if (width != before || !glide.IsRunning()) Place();
}

// The pages have another size, or come into view.
void LobbyScreensView::Place() {
    // A running glide would overwrite the new position with its next step.
    glide.Cancel();
    MoveTo(Step() * float(std::max(IndexOf(current), 0)));
}

// What nobody sees costs nothing.
void LobbyScreensView::ShowPagesInSight() {
    if (!isComplete) return;
    const float width = area->ViewSize().x, left = area->Scrolled().x;
    // With a width of 400 and a scroll of 100, pages 0 and 1 are 100 and 300 away and active, page
    // 2 is 700 away and not. The half pixel keeps a neighbour off when rounding leaves it barely
    // inside. The current page stays active even before the glide reaches it.
    for (int i = 0; i < static_cast<int>(pages.size()); ++i)
        pages[i].content->SetActive(std::abs(float(i) * width - left) < width - 0.5f || pages[i].screen == current);
}

void LobbyScreensView::SetScreen(AppScreen screen) {
    const int index = IndexOf(screen);
    if (index < 0) return;
    // After a swipe that was too short the screen is the same: the page glides back, but nobody is
    // told of a change.
    const bool isOther = std::exchange(current, screen) != screen;
    // While the lobby is not running the page is put in place at once, without a glide.
    if (!Object().IsRunning()) {
        Place();
    } else {
        glide.Cancel();
        area->SetVelocity({});
        // With nothing to scroll the range is 0, and the division has to be avoided.
        const float start = area->Range().x > 0 ? area->Scrolled().x / area->Range().x : 0;
        glide = Tweens(Object()).Value(start, Step() * float(index), glideSeconds, this, &LobbyScreensView::MoveTo)
                    .With(Ease::OUT_SINE);
    }
    if (isOther) onScreenChanged.Dispatch(screen);
}

// --- Swiping

void LobbyScreensView::OnBeginDrag(const PointerEvent& event) {
    glide.Cancel();
    dragStart = event.pressPosition;
}

void LobbyScreensView::OnEndDrag(const PointerEvent& event) {
    if (pages.empty()) return;
    const Vec2 way = event.position - dragStart;
    const int before = std::max(IndexOf(current), 0);
    int target = before;
    // A drag that goes more up or down than sideways returns to the page where it began.
    if (std::abs(way.y) <= std::abs(way.x)) {
        const float width = GetWorld().System<Screen>().Size().x;
        // First the nearest page: 900 / 400 = 2.25 gives index 2. A long or fast swipe to the left
        // from page 2 then raises it to at least 3, one to the right lowers it to at most 1.
        target = static_cast<int>(std::nearbyint(area->Scrolled().x / std::max(area->ViewSize().x, 1.0f)));
        // A finger that slips on a button swings nothing: what makes a drag of a press is no part of the swing.
        const float swung = std::abs(way.x) - GetWorld().System<Input>().dragThreshold;
        // After a quick row of swings the pages still glide far behind: each leads on, and none back.
        if (std::abs(way.x) > width / 2 || swung / area->DragSeconds() > swing)
            target = way.x < 0 ? std::max(target, before + 1) : std::min(target, before - 1);
    }
    // A swipe beyond either end stays on the last page there: -1 becomes 0.
    SetScreen(pages[std::clamp(target, 0, static_cast<int>(pages.size()) - 1)].screen);
}

// --- The rest of the client

void LobbyScreensMediator::OnRegister() { view->StartRoutine(view->MakePages()); }

void LobbyScreensMediator::OnComplete() {
    // Takes the screen as it is now, since it may have changed while the pages were being made.
    view->Init(screens->Screen());
    screens->isLobbyReady = true;
    OnPopupChanged();
}

void LobbyScreensMediator::UpdateListeners(bool toAdd) {
    dispatcher->UpdateListener(toAdd, ScreenEvent::SCREEN_CHANGED, this, &LobbyScreensMediator::OnScreenChanged);
    dispatcher->UpdateListener(toAdd, PopupEvent::CHANGE, this, &LobbyScreensMediator::OnPopupChanged);
    dispatcher->UpdateListener(toAdd, ShopEvent::JUMP_TO_CATEGORY, this, &LobbyScreensMediator::ShowShop);
    dispatcher->UpdateListener(toAdd, LobbyButtonEvent::SLOTMACHINE, this, &LobbyScreensMediator::ShowSlotmachine);
    dispatcher->UpdateListener(toAdd, AppEvent::UNLOAD_SCENE, this, &LobbyScreensMediator::OnPopupChanged);
    view->onComplete.UpdateListener(toAdd, this, &LobbyScreensMediator::OnComplete);
    view->onScreenChanged.UpdateListener(toAdd, this, &LobbyScreensMediator::OnSwiped);
}

void LobbyScreensMediator::OnScreenChanged() {
    // Comes first because SetScreen glides only in a running lobby: one that has just come back is
    // switched on before its page is chosen.
    OnPopupChanged();
    view->SetScreen(screens->Screen());
}

void LobbyScreensMediator::OnPopupChanged() {
    // Until the pages are complete the object stays active whatever covers it, as MakePages is
    // still at work.
    Object().SetActive(!view->IsComplete() || IsLobbyVisible(*screens, *popups));
}

} // namespace pino
