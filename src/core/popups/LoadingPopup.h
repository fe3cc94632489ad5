#pragma once
#include <memory>

#include "core/popups/IProgress.h"
#include "runtime/input/Keys.h"
#include "wiring/BaseView.h"
#include "wiring/Command.h"

namespace pino {

// On the way to the lobby, mostly by a login: the player sees already that something works, and may turn back.
bool IsConnecting(const class World& world);

// The player has asked for something, perhaps only just: the cover cannot be seen yet.
bool IsAwaitingAnswer(const class World& world);

// Of what others do: the page that he is waiting for opens behind it, or it would flash up unread.
int NewsPriority(const World& world);

// Covers everything while the player waits; TemplateId::POPUP_LOADING. There is one at a time, for all that he waits for: it
// shows how far the first is, and closing it gives up each.
class LoadingPopupView : public BaseView, public IKeyHandler {
public:
    void Init(std::shared_ptr<IProgress> wait);
    void Cover(std::shared_ptr<IProgress> wait);
    bool IsWaiting() const;

    void OnInstantiate() override;
    void OnDestroyed() override;
    bool OnKey(const KeyEvent& event) override;

private:
    Routine Appear();
    Routine Watch();
    void ShowPercent(float percent);
    void AllowRemoval();
    void OnClose();
    void OnCancelled();

    std::vector<std::shared_ptr<IProgress>> waits;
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
