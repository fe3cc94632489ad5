#pragma once
#include <memory>

#include "core/popups/IProgress.h"
#include "runtime/input/Keys.h"
#include "wiring/BaseView.h"
#include "wiring/Command.h"

namespace pino {

// Covers everything while the player waits; TemplateId::POPUP_LOADING. There is one at a time.
class LoadingPopupView : public BaseView, public IKeyHandler {
public:
    void Init(std::shared_ptr<IProgress> newProgress);
    // What he waited for is done, but leads to more: no gap to press through.
    void GoOnWith(std::shared_ptr<IProgress> next);

    void OnInstantiate() override;
    bool OnKey(const KeyEvent& event) override;

private:
    void Follow(std::shared_ptr<IProgress> newProgress);
    Routine Watch();
    void ShowPercent(float percent);
    void AllowRemoval();
    void OnClose();
    void OnCancelled();

    std::shared_ptr<IProgress> progress;
    SceneObject* closeButton = nullptr;
    bool allowsRemoval = false;
};

class LoadingPopupCommand : public Command {
public:
    void Execute() override;

private:
    void Cover();
    Routine CoverLobby();
    Inject<struct RoomModel> rooms{this};
    Inject<class World> world{this};
};

// Who is called to a table sees his cards, and who is back at the login may log in. What he waited for goes on.
class UncoverCommand : public Command {
public:
    void Execute() override;

private:
    Inject<class World> world{this};
};

} // namespace pino
