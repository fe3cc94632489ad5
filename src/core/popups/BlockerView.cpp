#include "core/popups/BlockerView.h"

#include "core/assets/Library.h"
#include "core/popups/IPopup.h"
#include "core/popups/PopupEvent.h"
#include "core/popups/PopupModel.h"
#include "core/popups/TimeShown.h"
#include "core/views/PopupContainer.h"
#include "events/AppEvent.h"
#include "runtime/World.h"
#include "runtime/draw/Canvas.h"
#include "runtime/draw/Shape.h"
#include "runtime/input/InputField.h"
#include "runtime/layout/CanvasScaler.h"
#include "runtime/layout/Screen.h"
#include "runtime/motion/Tweens.h"
#include "runtime/templates/Theme.h"

namespace pino {

void BlockerView::AddTo(SceneObject& sceneRoot) {
    SceneObject& canvas = sceneRoot.AddChild("Canvas_Blocker");
    auto& order = canvas.AddComponent<Canvas>();
    order.SetLayer(Layer::POPUP);
    order.SetOrder(-2);
    canvas.AddComponent<CanvasScaler>();
    SceneObject& blocker = canvas.AddChild("Blocker");
    blocker.SetRectangle(RectSettings::Stretched());
    blocker.AddComponent<BlockerView>();
}

void BlockerView::OnInstantiate() {
    shape = &Object().AddComponent<Shape>();
    shape->SetColor(GetWorld().System<Theme>().GetColor("shade"));
    shape->SetAlpha(0);
}

void BlockerView::Enable(bool toShow, Mode newMode, float shade) {
    mode = newMode;
    aim = toShow && newMode == Mode::POPUP ? shade : 0;
    shape->SetTakesPointer(toShow);
    StopRoutines();
    if (aim > 0) Fade(0.15);
    else StartRoutine(Brighten());
}

// What follows a popup mostly comes with the service's answer, and the screen would flash in between: it stays dark until the
// answer is there, or the cover of those who wait for long takes its place.
Routine BlockerView::Brighten() {
    co_await NextFrame();
    const Ref<SceneObject> wait = GetWorld().Find(InfoOf(TemplateId::POPUP_LOADING).name);
    const IPopup* next = popups->Top();
    if (!wait && next && !next->Go().IsActive()) co_await Seconds(0.4); // at a table nothing covers
    co_await Until([&] { return !wait || wait->Require<Group>().Alpha() > 0; });
    Fade(0.3, Ease::IN_QUAD); // as the cover comes; and the next popup takes the shade over as dark as it still is
}

void BlockerView::Fade(double seconds, Ease ease) {
    Tweens(Object()).Cancel();
    Tweens(Object()).Tint({1, 1, 1, aim}, seconds).With(ease);
}

void BlockerView::TakeOver(const World& world, float shade) {
    const SceneObject* object = shade > 0 ? world.Find("Blocker") : nullptr;
    if (!object) return;
    auto& blocker = object->Require<BlockerView>();
    blocker.shape->SetAlpha(1 - (1 - blocker.shape->Tint().a) * (1 - shade));
    blocker.Fade(0.3, Ease::IN_QUAD);
}

void BlockerView::SetLayer(Layer layer) { Object().GetInParents<Canvas>()->SetLayer(layer); }

void BlockerView::OnPointerClick(const PointerEvent&) {
    if (mode == Mode::POPUP) onClick.Dispatch();
}

void BlockerMediator::UpdateListeners(bool toAdd) {
    dispatcher->UpdateListener(toAdd, PopupEvent::CHANGE, this, &BlockerMediator::OnPopupChange);
    dispatcher->UpdateListener(toAdd, AppEvent::INTERACTION_BLOCKED, this, &BlockerMediator::OnInteractionBlocked);
    view->onClick.UpdateListener(toAdd, this, &BlockerMediator::OnClick);
}

void BlockerMediator::OnPopupChange() {
    const IPopup* popup = popups->FindActiveBlocker();
    const Canvas* canvas = popup && !popup->isFullScreen && popups->HasActiveFullScreen() ? popup->Go().GetInParents<Canvas>() : nullptr;
    view->SetLayer(canvas ? canvas->GetLayer() : Layer::POPUP);
    // The own cards are studied while a dialog of the table asks about them.
    view->Enable(popup != nullptr, BlockerView::Mode::POPUP, popup && IsAtTable(popup->Go()) ? 0.1f : 0.5f);
}

// Afterwards it is there for a popup that has come meanwhile.
void BlockerMediator::OnInteractionBlocked(const bool& isBlocked) {
    isBlocked ? view->Enable(true, BlockerView::Mode::INTERACTION) : OnPopupChange();
}

void BlockerMediator::OnClick() {
    const IPopup* popup = popups->FindActiveBlocker();
    if (!popup || TimeShown::IsNew(popup->Go())) return;
    // What stays moves: it is why nothing else answers.
    if (!Tweens(popup->Go()).AreRunning()) Tweens(popup->Go()).Scale(1.03f, 0.07).PingPong(1);
    // On phones that is how one puts the keyboard away: what was written stays.
    const bool isWritten = std::ranges::any_of(popup->Go().GetAllInChildren<InputField>(),
                                               [](const InputField* field) { return field->TakesLetters() && !field->IsEmpty(); });
    // Nor does a slow second tap on what has opened it take it away unread.
    const bool isMeant = !isWritten && !popup->isQuestion && TimeShown::CanBeRead(popup->Go());
    if (Object().GetWorld().System<Screen>().IsMobile() && isMeant) dispatcher->Dispatch(PopupEvent::CLICKED_BLOCKER);
}

} // namespace pino
