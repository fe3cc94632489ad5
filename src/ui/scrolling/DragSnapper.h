#pragma once
#include "base/Signal.h"
#include "runtime/Component.h"
#include "runtime/layout/LayoutSystem.h"
#include "runtime/motion/Tweens.h"

namespace pino {

class ScrollArea;

// Pages side by side in the ScrollArea on its object (the element `pages`): after a drag it goes to the nearest one,
// after a flick to the next. A finger can catch a page on its way.
class DragSnapper : public Component {
public:
    float speed = 0; // in whole scroll ways per second; 0: a page takes a fifth of a second
    float flickSpeed = 1; // a faster drag turns the page, in whole scroll ways per second
    Curve curve;

    Signal<int> onScreenChanged; // it goes to another page

    int CurrentScreen() const { return currentScreen; }
    int ItemCount() const;
    void SetScreen(int target, bool atOnce = false);

    void SetEase(Ease ease) { curve = ease; }
    void OnInstantiate() override;
    void OnFirstShown() override { ShowCurrent(); }
    void OnHidden() override;

private:
    float Position() const; // 0 at the first page, 1 at the last
    void MoveTo(float position);
    float Delta() const;
    void OnDragBegan();
    void OnDragEnded();
    void SnapTo(int target);
    void ShowCurrent();

    ScrollArea* area = nullptr;
    int currentScreen = 0;
    float startPosition = 0;
    Tween glide;
};

// On the content of such an area: every child is a page as large as the view.
class PageRow : public Component, public ILayoutController {
public:
    float gap = 0; // keeps the soft edges of a neighbour out of sight

    void FitSelf() override;
    void ArrangeChildren() override;
};

} // namespace pino
