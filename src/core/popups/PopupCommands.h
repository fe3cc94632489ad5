#pragma once
#include "core/popups/IPopup.h"
#include "wiring/Command.h"

namespace pino {

class PopupModel;
enum class PopupAction;

// Keep the popup model as the events tell.
class ShowPopupCommand : public Command {
    Inject<PopupModel> model{this};

public:
    void Execute() override;

private:
    void LeaveWhatWasRead(IPopup& news, bool isAsked);
};

class ClosedPopupCommand : public Command {
    Inject<PopupModel> model{this};
    Inject<World> world{this};
    Routine ShowNextLater(std::function<bool()> isAwaited, Ref<SceneObject> interrupted);

public:
    void Execute() override;
};

// A tap beside the popups.
class ClosePopupCommand : public Command {
    Inject<PopupModel> model{this};

public:
    void Execute() override;
};

// A message popup was answered. Follows its link where links can be followed, else tells its PopupAction as an event:
// each feature binds its own.
class PopupActionCommand : public Command {
    Inject<class IDeeplinkService> deeplinks{this};
    Inject<class NewsService> news{this};
    Inject<class ScreenModel> screens{this};
    bool CanWait(PopupAction action) const;

public:
    void Execute() override;
};

} // namespace pino
