/*
 * Keeps one cover over the screen while anything in waits is unfinished. LoadingPopupCommand makes
 * it, or hands a further wait to the one already open. Init starts two routines: Appear only fades
 * the cover in, and Watch follows the waits from the front and destroys the object when none is
 * left. Both read the same list across frames, so Cover may add to it while they run.
 */
#include "core/popups/LoadingPopup.h"

#include <fmt/format.h>

#include "core/assets/Library.h"
#include "core/popups/BlockerView.h"
#include "core/popups/IPopup.h"
#include "core/scenes/RoomModel.h"
#include "core/views/PopupContainer.h"
#include "runtime/draw/Canvas.h"
#include "runtime/motion/Tweens.h"
#include "ui/KavrinButton.h"
#include "ui/Labels.h"
#include "ui/WaitingButton.h"

namespace pino {

namespace {

constexpr double longestWait = 10; // then the player may leave
constexpr double unnoticed = 0.35; // what takes no longer shows nothing: a flash would only startle

} // namespace

bool IsConnecting(const World& world) { return world.Find(InfoOf(TemplateId::POPUP_CONNECTING).name); }

// A cover whose waits are all done, in its last frames, no longer counts.
bool IsAwaitingAnswer(const World& world) {
    const SceneObject* cover = world.Find(InfoOf(TemplateId::POPUP_LOADING).name);
    return cover && cover->Require<LoadingPopupView>().IsWaiting();
}

// Unlike IsAwaitingAnswer, this asks only whether the cover is there, even if its waits are done.
int NewsPriority(const World& world) {
    return world.Find(InfoOf(TemplateId::POPUP_LOADING).name) ? PopupPriority::NOTICE : PopupPriority::NORMAL;
}

void LoadingPopupView::OnInstantiate() {
    closeButton = &RequireChild(Object(), "Button_Popup_Close");
    closeButton->Require<KavrinButton>().onClick.AddListener(this, &LoadingPopupView::OnClose);
    closeButton->SetActive(false);
    SetStretchedPopupParent(Object(), PopupContainer::APP); // over each form; what comes later lies over it
}

// The blocker takes over half the alpha: 0.5 from a cover fully shown, 0 from one that never
// appeared. The group exists only after Init.
void LoadingPopupView::OnDestroyed() {
    if (const auto* group = Object().Get<Group>()) BlockerView::TakeOver(GetWorld(), group->Alpha() / 2);
}

// The same wait given twice is ignored, so OnCancelled listens to it once. The listener is added
// first, as the pointer is empty after the move.
void LoadingPopupView::Cover(std::shared_ptr<IProgress> wait) {
    if (std::ranges::count(waits, wait)) return;
    wait->onStopped.AddOnce(this, &LoadingPopupView::OnCancelled);
    waits.push_back(std::move(wait));
}

bool LoadingPopupView::IsWaiting() const {
    return std::ranges::any_of(waits, [](const auto& wait) { return wait->Progress() < 1; });
}

void LoadingPopupView::Init(std::shared_ptr<IProgress> wait) {
    Cover(std::move(wait));
    // It lies there from the first frame, though transparent: presses are kept off before anything
    // can be seen.
    Object().AddComponent<Group>().SetAlpha(0);
    StartRoutine(Appear());
    StartRoutine(Watch());
}

// Not behind a message that has come meanwhile: its background would darken for a moment while he reads.
Routine LoadingPopupView::Appear() {
    co_await Seconds(unnoticed);
    co_await Until([this] { return std::ranges::any_of(waits, [](const auto& wait) { return wait->Type() != ProgressType::UNSEEN; }); });
    co_await Until([this] {
        const auto popups = Object().Parent()->Children();
        // Later siblings lie in front. While one of them is active, the fade does not begin.
        return std::none_of(popups.begin() + Object().SiblingIndex() + 1, popups.end(), [](const SceneObject* each) { return each->IsActive(); });
    });
    Tweens(Object()).Fade(1, 0.3).With(Ease::IN_QUAD); // nor does it flash up for what is there soon after
}

Routine LoadingPopupView::Watch() {
    const Clock& clock = GetWorld().GetClock();
    // Taken once: the ten seconds count from the first wait, not from the one now in front. The
    // made-up percentage runs on from wait to wait as well, so it does not fall back.
    const double start = clock.FrameTime();
    float fakePercent = 0;
    while (!waits.empty()) {
        // A copy, since Cover may move the vector's elements while this routine is suspended.
        const std::shared_ptr<IProgress> progress = waits.front();
        RequireChild(Object(), "Container_Headline").SetActive(progress->Type() != ProgressType::INVISIBLE);
        while (progress->Progress() < 1) {
            if (clock.FrameTime() - start > longestWait) AllowRemoval();
            switch (progress->Type()) {
                case ProgressType::NORMAL: {
                    // Rounded before the test: 0.986 is shown as 99% and already brings the close
                    // button.
                    const float percent = std::nearbyint(progress->Progress() * 100);
                    ShowPercent(percent);
                    if (percent >= 99) AllowRemoval();
                    break;
                }
                case ProgressType::FAKE:
                    // One step a frame, towards 99 without passing it: 0.99, 1.97, 2.94 and so on.
                    // It passes 98 after about 458 frames, some 7.6 seconds at 60 a second.
                    fakePercent = (fakePercent + 1) * 0.99f;
                    ShowPercent(fakePercent);
                    if (fakePercent > 98) AllowRemoval();
                    break;
                case ProgressType::INVISIBLE:
                    if (clock.FrameTime() - start > unnoticed) AllowRemoval(); // a second press on what he wanted must not end it unseen
                    break;
                case ProgressType::UNSEEN: break;
            }
            co_await EndOfFrame();
        }
        // A wait that is added during this frame keeps the loop going, and the cover stays instead
        // of being made anew.
        co_await NextFrame();
        const bool isSeen = Object().Require<Group>().Alpha() == 1; // else it would only now appear, over what he waited for
        if (progress->Type() == ProgressType::FAKE && isSeen) {
            ShowPercent(99);
            co_await Seconds(0.1);
        }
        // Others may have ended behind the first: they go with it, and the rest keep their order.
        std::erase_if(waits, [](const auto& wait) { return wait->Progress() >= 1; });
    }
    Object().Destroy();
}

void LoadingPopupView::ShowPercent(float percent) {
    SetLabelText(Object(), "Text_Progress", fmt::format("{}%", int(std::nearbyint(percent))));
}

void LoadingPopupView::AllowRemoval() {
    // Watch calls this in each frame once a limit is passed; only the first call has an effect.
    // From then on Escape works, too.
    if (std::exchange(allowsRemoval, true)) return;
    closeButton->SetActive(true);
}

void LoadingPopupView::OnClose() {
    // Stop may lead to OnCancelled and to other listeners; the copy keeps the loop and the waits
    // valid whatever they do to the list.
    for (const auto& wait : std::vector(waits)) wait->Stop();
}

// One wait that is stopped takes the whole cover away, even if others still run.
void LoadingPopupView::OnCancelled() { Object().Destroy(); }

// Nothing behind it hears a key.
bool LoadingPopupView::OnKey(const KeyEvent& event) {
    if (event.Pressed(Key::ESCAPE) && allowsRemoval) Object().Destroy(); // what was waited for goes on
    return true;
}

void LoadingPopupCommand::Execute() {
    if (!HasData()) return;
    // CoverLobby uses this command and its data after Execute has returned, so the command must be
    // kept until then.
    if (IsConnecting(*world)) RetainFor(CoverLobby());
    else Cover();
}

Routine LoadingPopupCommand::CoverLobby() {
    co_await Until([this] { return !IsConnecting(*world); });
    if (rooms && rooms->currentRoom == RoomType::NONE) co_return; // he has turned back
    // It may have been answered while the connecting popup was still open.
    if (Data<std::shared_ptr<IProgress>>()->Progress() < 1) Cover();
}

void LoadingPopupCommand::Cover() {
    // Nothing covers the cards while the time runs: there only what was pressed waits.
    if (rooms && IsGameRoom(rooms->currentRoom)) return LetPressedWait(*world, Data<std::shared_ptr<IProgress>>());
    const auto& progress = Data<std::shared_ptr<IProgress>>();
    if (const SceneObject* open = world->Find(InfoOf(TemplateId::POPUP_LOADING).name)) open->Require<LoadingPopupView>().Cover(progress);
    else Library::Make<LoadingPopupView>(TemplateId::POPUP_LOADING, *world).Init(progress);
}

void UncoverCommand::Execute() {
    if (SceneObject* cover = world->Find(InfoOf(TemplateId::POPUP_LOADING).name)) cover->Destroy();
}

} // namespace pino
