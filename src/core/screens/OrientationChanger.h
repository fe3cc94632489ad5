#pragma once
#include "wiring/BaseView.h"

namespace pino {

// How a phone or tablet is held.
enum class DeviceOrientation {
    NONE,
    PORTRAIT,
    PORTRAIT_UPSIDE_DOWN,
    LANDSCAPE_LEFT,
    LANDSCAPE_RIGHT,
    FACE_UP,
    FACE_DOWN
};

// A device whose screen does not turn by itself.
class IHandheld {
public:
    virtual ~IHandheld() = default;
    virtual DeviceOrientation Held() const = 0;
    virtual bool MayTurn() const = 0; // the system's rotation lock is off
    virtual void TurnScreen(DeviceOrientation upright) = 0; // one of those that stand
};

// Turns the screen with the device, and hides behind black how everything finds its new place.
class OrientationChanger : public BaseView {
public:
    static constexpr double heldSeconds = 0.5, blackSeconds = 0.8;

    void OnFirstShown() override;
    void OnHidden() override { Uncover(); }
    void UpdateListeners(bool toAdd) override;

private:
    void Init();
    void Update(DeviceOrientation now);
    Routine Watch();
    void Uncover();

    Inject<IHandheld> device{this};
    Inject<class TransitionService> transition{this};
    DeviceOrientation last = DeviceOrientation::NONE;
    bool isBlack = false; // by this
};

} // namespace pino
