#include "table/seats/BubbleView.h"

#include "core/popups/IPopup.h"
#include "core/popups/PopupModel.h"
#include "core/views/SafeArea.h"
#include "runtime/World.h"
#include "runtime/draw/Canvas.h"
#include "runtime/draw/Shape.h"
#include "runtime/input/Button.h"
#include "runtime/layout/CanvasScaler.h"
#include "runtime/motion/Tweens.h"
#include "runtime/templates/Theme.h"
#include "table/phases/TableDialog.h"
#include "ui/Labels.h"

namespace pino {

namespace {

constexpr double lifeTime = 4, leastTime = 1.2, fadeTime = 1, quickFadeTime = 0.25; // seconds

} // namespace

void BubbleView::OnInstantiate() {
    bubble = &RequireChild(Object(), "bubble");
    bubble->Require<Button>().onClick.AddListener(this, &BubbleView::OnClicked);
    place = bubble->Rectangle().anchoredPosition;
    if (auto* plate = Object().GetInParents<NamePlate>()) plate->bubble = bubble;
    bubble->SetActive(false);
    GetWorld().System<Screen>().onResize.AddListener(this, [this] { StartRoutine(FollowSeat()); });
}

void BubbleView::OnHidden() {
    queue.clear();
    Dismiss();
}

void BubbleView::SetPlayer(const CardPlayerPtr& newPlayer) {
    player = newPlayer;
    queue.clear();
    Dismiss();
}

void BubbleView::ShowMessage(const BubbleChatData& data) {
    if (!data.sender || data.sender != player) return;
    const bool mustWait = current && current->type == BubbleType::SYSTEM && data.type == BubbleType::USER && !IsHidden();
    if (mustWait)
        queue.push_back(data);
    else
        Show(data);
}

void BubbleView::Show(const BubbleChatData& data) {
    current = data;
    isFadingOut = false;
    const char* color = data.type == BubbleType::SYSTEM ? "card" : "accent-light";
    for (const char* part : {"Body", "Tail"})
        RequireChild(*bubble, part).Require<Shape>().SetColor(GetWorld().System<Theme>().GetColor(color));
    SetLabelText(*bubble, "message", data.message);
    bubble->SetActive(true);
    Tweens(*bubble).Cancel();
    bubble->Require<Group>().SetAlpha(1);
    KeepOnScreen();
    bubble->SetScale({0.8f, 0.8f, 1});
    Tweens(*bubble).Scale(1, 0.2).With(Ease::OUT_CUBIC);
    StopRoutine(closing);
    closing = StartRoutine(Close(lifeTime, fadeTime));
}

// The chat slides in from above, and would lie over what they say there.
void BubbleView::OnFrame() {
    if (!current) return;
    if (ChatAbove() != chatAbove) KeepOnScreen();
    // What he says himself is in front of a dialog that lets him speak, such as the one with his bid.
    auto* plate = Object().GetInParents<NamePlate>();
    const bool isCovered = plate && plate->IsCovered();
    const bool isInFront = isCovered && current->type == BubbleType::USER && !popups->FindActiveBlocker() && !popups->HasActiveFullScreen();
    if (isCovered && isInFront == IsHidden()) plate->SetAlpha(isInFront ? 1 : 0);
    const Layer layer = isInFront ? Layer::POPUP : Layer::SCREEN;
    if (auto& canvas = bubble->Require<Canvas>(); canvas.GetLayer() != layer) canvas.SetLayer(layer);
}

// Behind a dialog, as the own one is on upright phones.
bool BubbleView::IsHidden() const {
    const auto* plate = Object().GetInParents<NamePlate>();
    return plate && plate->Alpha() == 0;
}

// In units of the canvas, nothing while it is away.
Rect BubbleView::ChatAbove() const {
    if (!chat || !chat->IsRunning()) return {};
    const float factor = Object().GetInParents<CanvasScaler>()->Factor();
    const Rect area = chat->LocalRect();
    const Vec2 low = chat->ToWorld().Point({area.x, area.y, 0}).XY() * (1 / factor);
    return {low.x, low.y, area.width, area.height};
}

// Seats are at the edges, and words may be long.
void BubbleView::KeepOnScreen() {
    constexpr float margin = 4, menuHeight = 42; // the buttons in the upper right corner stay free
    const auto* canvas = Object().GetInParents<CanvasScaler>();
    if (!canvas) return;
    const SceneObject* lastTrick = GetWorld().Find("Button_Last_Trick");
    const float menu = lastTrick && lastTrick->IsRunning() ? 2 * menuHeight : menuHeight;
    const auto moveTo = [&](Vec2 shift) {
        RectSettings rect = bubble->Rectangle();
        rect.anchoredPosition = place + shift;
        bubble->SetRectangle(rect);
    };
    moveTo({});
    const Vec3 scale = bubble->Scale(); // it may be growing
    bubble->SetScale({1, 1, 1});
    GetWorld().System<LayoutSystem>().LayOutNow(*bubble);
    const Rect area = bubble->LocalRect();
    const Vec2 low = bubble->ToWorld().Point({area.x, area.y, 0}).XY() * (1 / canvas->Factor());
    const Border covered = SafePadding(Object()); // by a notch
    const Vec2 room = canvas->Dimension() - Vec2(covered.right, covered.top) - area.Size();
    float left = std::max(std::min(low.x, room.x - margin), covered.left + margin), top = room.y - margin;
    if (left > room.x - menu && low.y > room.y - menuHeight) {
        // Beside it; on an upright phone, where that would hide a neighbour, below it.
        if (canvas->Dimension().x < canvas->Dimension().y) top = room.y - menuHeight;
        else left = room.x - menu;
    }
    chat = GetWorld().Find("Container_Chat");
    chatAbove = ChatAbove();
    if (left < chatAbove.Right() && left + area.width > chatAbove.x) top = std::min(top, chatAbove.y - margin - area.height);
    if (player->isMe) left = BesideNameAbove({left, low.y, area.width, area.height}, canvas->Factor());
    const Vec2 shift{left - low.x, std::min(low.y, top) - low.y};
    moveTo(shift);
    bubble->SetScale(scale);
    SceneObject& tail = RequireChild(*bubble, "Tail");
    RectSettings corner = tail.Rectangle();
    const float reach = std::max(0.0f, area.width / 2 - 12); // it stays at the bubble
    corner.anchoredPosition.x = std::clamp(-shift.x, -reach, reach);
    tail.SetRectangle(corner);
    if (const IPopup* dialog = popups->Top(); dialog && player->isMe) dialog->Go().MarkLayout(); // it may lie over some of the words
}

// On a turned phone the seats come to their places first.
Routine BubbleView::FollowSeat() {
    co_await EndOfFrame();
    if (current) KeepOnScreen();
}

// Where the screen is low the player on the left sits right above the own seat. Returns the left edge.
float BubbleView::BesideNameAbove(Rect area, float factor) const {
    constexpr float gap = 4;
    const SceneObject* neighbour = GetWorld().Find("Player_View_1");
    const NamePlate* plate = neighbour && neighbour->IsRunning() ? neighbour->GetInChildren<NamePlate>() : nullptr;
    if (!plate) return area.x;
    const Rect name = plate->Object().LocalRect();
    const Vec2 corner = plate->Object().ToWorld().Point({name.Right(), name.y, 0}).XY() * (1 / factor);
    const bool isHidden = area.Top() > corner.y + plate->rim && area.x < corner.x;
    return isHidden ? corner.x + gap : area.x;
}

Routine BubbleView::Close(double waiting, double fading) {
    if (waiting > 0) {
        co_await Seconds(0, [this] { return !popups->HasActiveFullScreen(); }); // such as the round's result
        co_await Seconds(waiting - leastTime);
        if (IsHidden()) co_return Dismiss(); // or it would only flash once the dialog is gone
        co_await Seconds(leastTime);
    }
    isFadingOut = true;
    Tweens(*bubble).Fade(0, fading);
    co_await Seconds(fading);
    Dismiss();
}

void BubbleView::OnClicked() {
    if (isFadingOut) return;
    StopRoutine(closing);
    closing = StartRoutine(Close(0, quickFadeTime));
}

void BubbleView::Dismiss() {
    if (!bubble) return;
    current.reset();
    bubble->SetActive(false);
    if (queue.empty()) return;
    const BubbleChatData next = queue.front();
    queue.pop_front();
    Show(next);
}

} // namespace pino
