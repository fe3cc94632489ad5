#pragma once
#include "runtime/input/PointerEvents.h"
#include "runtime/motion/Tweens.h"
#include "wiring/BaseMediator.h"
#include "wiring/BaseView.h"

namespace pino {

class PopupModel;
class Shape;
enum class Layer;

// Lies behind the popups, but before a page that a message covers, and stops the pointer: dimming the screen while a popup wants it, or invisibly while
// AppEvent::INTERACTION_BLOCKED asks for it.
class BlockerView : public BaseView, public IPointerClick {
public:
    enum class Mode { POPUP, INTERACTION };

    Signal<> onClick; // beside the popup

    static void AddTo(SceneObject& sceneRoot);
    // `shade` is how dark it makes what lies behind.
    void Enable(bool toShow, Mode newMode, float shade = 0);
    void SetLayer(Layer layer);
    // What made the screen so dark itself has gone: it brightens from there, and a popup that came meanwhile finds it so.
    static void TakeOver(const World& world, float shade);

    void OnInstantiate() override;
    void OnPointerClick(const PointerEvent& event) override;

private:
    Routine Brighten();
    void Fade(double seconds, Ease ease = Ease::LINEAR);

    Inject<PopupModel> popups{this};
    Shape* shape = nullptr;
    Mode mode = Mode::POPUP;
    float aim = 0;
};

class BlockerMediator : public BaseMediator<BlockerView> {
public:
    void UpdateListeners(bool toAdd) override;
    void OnRegister() override { OnPopupChange(); }

private:
    void OnPopupChange();
    void OnInteractionBlocked(const bool& isBlocked);
    void OnClick();
    Inject<PopupModel> popups{this};
};

} // namespace pino
