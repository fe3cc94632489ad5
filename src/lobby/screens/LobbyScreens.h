#pragma once
#include "lobby/screens/LobbyPages.h"
#include "runtime/motion/Tweens.h"
#include "wiring/BaseMediator.h"
#include "wiring/BaseView.h"

namespace pino {

class ScrollArea;
struct PointerEvent;

// The screens of the lobby side by side in the element `pages`. Phones swipe between them: whoever lets go beyond the
// middle, or with a swing, goes one page on.
class LobbyScreensView : public BaseView {
public:
    static constexpr double glideSeconds = 0.5;

    void OnInstantiate() override;
    void OnShown() override { Place(); }
    // A frame for each: together they would hold up one.
    Routine MakePages();
    void Init(AppScreen first);

    // Screens that are no page do nothing.
    void SetScreen(AppScreen screen);

    bool IsComplete() const { return isComplete; } // all pages are made, shortly after the view

    Signal<> onComplete;
    Signal<AppScreen> onScreenChanged;

private:
    int IndexOf(AppScreen screen) const;
    float Step() const; // from one page to the next, where the whole way is 1
    void OnBeginDrag(const PointerEvent& event);
    void OnEndDrag(const PointerEvent& event);
    void MoveTo(float position);
    void OnResized();
    void Place();
    void ShowPagesInSight();

    struct Page {
        AppScreen screen;
        SceneObject* content;
    };
    std::vector<Page> pages;
    bool isComplete = false;
    AppScreen current = AppScreen::MENU;
    ScrollArea* area = nullptr;
    float width = 0; // of a page
    Vec2 dragStart; // in pixels
    Tween glide;
};

class LobbyScreensMediator : public BaseMediator<LobbyScreensView> {
public:
    void OnRegister() override;
    void UpdateListeners(bool toAdd) override;

private:
    void OnComplete();
    void OnScreenChanged();
    void OnPopupChanged();
    void ShowShop() { view->SetScreen(AppScreen::SHOP); }
    void ShowSlotmachine() { view->SetScreen(AppScreen::SLOTMACHINE); }
    void OnSwiped(AppScreen screen) { dispatcher->Dispatch(ScreenEvent::SCREEN_REQUEST, screen); }

    Inject<ScreenModel> screens{this};
    Inject<PopupModel> popups{this};
};

} // namespace pino
