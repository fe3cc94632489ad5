#pragma once
#include "core/popups/PopupMediator.h"
#include "events/ProfileEvent.h"
#include "events/ServerEvent.h"

namespace pino {

// Covers the login while it is under way, and shows how far it is.
class ConnectingPopupView : public BasePopupView {
public:
    // Without a step for so long the login is stuck, whatever the reason.
    static constexpr double longestStep = 60;
    // ... and long before that the player may turn back.
    static constexpr double patience = 8;
    Signal<> onStuck, onCancel;
    bool isClaim = false; // the player is in the lobby already, and his account gets another login
    bool isPlayerAsked = false; // by somebody else, such as a social network: until the next step he takes his time

    void OnInstantiate() override;
    void OnShown() override;
    void OnHidden() override;
    void OnFrame() override;
    void OnStep();

private:
    float Limit() const;
    SceneObject *bar = nullptr, *spinner = nullptr, *cancel = nullptr;
    int steps = 0;
    float fill = 0;
    double start = 0, lastStep = 0, hidden = 0;
};

class ConnectingPopupMediator : public PopupMediator<ConnectingPopupView> {
public:
    void OnInstantiate() override;
    void UpdateListeners(bool toAdd) override;

private:
    void OnStuck();
    void OnCancel() { GiveUp(ProfileEvent::LOGOUT); }
    void GiveUp(EnumValue consequence);
    void Remove() { Object().Destroy(); }
    void OnBackendError();
    Inject<struct RoomModel> rooms{this};
};

void CloseConnecting(World& world);

} // namespace pino
