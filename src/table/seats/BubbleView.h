#pragma once
#include <deque>

#include "events/ChatEvent.h"
#include "game/table/BubbleChatData.h"
#include "runtime/Geometry.h"
#include "wiring/BaseMediator.h"
#include "wiring/BaseView.h"

namespace pino {

class PopupModel;

// What a player says: a bubble at his seat, for some seconds. What the game says in his name, such as a bid, comes at
// once; what he says himself waits for that. A tap sends it away.
class BubbleView : public BaseView {
public:
    void SetPlayer(const CardPlayerPtr& newPlayer);
    void ShowMessage(const BubbleChatData& data); // of anybody

    void OnInstantiate() override;
    void OnHidden() override;
    void OnFrame() override;

private:
    void Show(const BubbleChatData& data);
    bool IsHidden() const;
    void KeepOnScreen();
    Rect ChatAbove() const;
    Routine FollowSeat();
    float BesideNameAbove(Rect area, float factor) const;
    void OnClicked();
    Routine Close(double lifeTime, double fadeTime);
    void Dismiss();

    Inject<PopupModel> popups{this};
    CardPlayerPtr player;
    SceneObject* bubble = nullptr;
    Vec2 place; // of the template
    Ref<SceneObject> chat;
    Rect chatAbove; // where it was when the bubble found its place
    std::optional<BubbleChatData> current;
    std::deque<BubbleChatData> queue;
    RoutineHandle closing;
    bool isFadingOut = false;
};

class BubbleMediator : public BaseMediator<BubbleView> {
public:
    void UpdateListeners(bool toAdd) override {
        dispatcher->UpdateListener(toAdd, ChatEvent::BUBBLE_MESSAGE, view, &BubbleView::ShowMessage);
    }
};

} // namespace pino
