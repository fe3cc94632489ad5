/*
 * Captures its canvas as pixels, destroys its object and tells the listeners. Both entry points
 * start the same routine, with no delay or with two seconds, so listeners have to be added before
 * the picture is told.
 */
#include "ui/CanvasToPngView.h"

#include "core/links/Links.h"
#include "core/popups/IProgress.h"
#include "runtime/World.h"
#include "runtime/draw/Drawing.h"
#include "runtime/draw/Sprite.h"
#include "runtime/text/Localisation.h"
#include "ui/Labels.h"
#include "ui/WaitingButton.h"

namespace pino {

void CanvasToPngView::InitCanvasToPNG() { StartRoutine(Capture(0)); }

void CanvasToPngView::DrawWithAvatars() {
    progress = std::make_shared<AnswerProgress>();
    LetPressedWait(GetWorld(), progress);
    StartRoutine(Capture(2));
}

void CanvasToPngView::OnDestroyed() {
    // Whatever ends the object, even before the capture, also ends the waiting of what was
    // pressed.
    if (progress) progress->isDone = true;
}

Routine CanvasToPngView::Capture(double delay) {
    const auto& texts = GetWorld().System<Localisation>();
    for (const auto& [name, page] : {std::pair("Web", gameWebsite), {"Text_Link", "game/links/homepage"}})
        if (Object().FindDeepChild(name)) SetLabelText(Object(), name, CleanUrl(texts.Translate(page)));
    if (delay > 0) co_await Seconds(delay);
    co_await EndOfFrame(); // everything has its place by then
    // Taken before Destroy, as it needs the canvas; the listeners hear after that.
    const Pixels picture = GetWorld().System<Drawing>().Capture(Object().Require<Canvas>());
    Object().Destroy();
    onTextureCreated.Dispatch(picture);
}

} // namespace pino
