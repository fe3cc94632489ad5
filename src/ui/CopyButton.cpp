/*
 * Puts a neighbour's text on the clipboard and shows a tick for two seconds, a time that starts
 * again with another press.
 */
#include "ui/CopyButton.h"

#include "runtime/World.h"
#include "runtime/input/Input.h"
#include "runtime/motion/Tweens.h"
#include "runtime/text/Icon.h"
#include "runtime/text/Text.h"
#include "ui/KavrinButton.h"
#include "ui/Labels.h"

namespace pino {

void CopyButton::OnInstantiate() { Object().Require<KavrinButton>().onLinkClick.AddListener(this, &CopyButton::Copy); }

void CopyButton::Copy() {
    GetWorld().System<Input>().Device().SetClipboard(RequireChild(*Object().Parent(), from).Require<Text>().GetText());
    StopRoutines();
    StartRoutine(Confirm());
}

Routine CopyButton::Confirm() {
    auto& icon = RequireChild(Object(), "Icon").Require<Icon>();
    // Saved once: a press during the two seconds would find the tick here and keep it for good.
    if (sign.empty()) sign = icon.GetIcon();
    icon.SetIcon("check");
    if (!Tweens(icon.Object()).AreRunning()) Tweens(icon.Object()).Scale(1.4f, 0.1).PingPong(1); // back to its own size
    co_await Seconds(2);
    icon.SetIcon(sign);
}

void CopyButton::OnHidden() {
    // Empty until the first press: then there is nothing to put back.
    if (!sign.empty()) RequireChild(Object(), "Icon").Require<Icon>().SetIcon(sign);
}

} // namespace pino
