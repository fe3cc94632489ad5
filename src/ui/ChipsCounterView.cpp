/*
 * Counts a number up in steps while its size pulses, driven by one tween from 0 to 1. SetChips
 * fixes both ends of the count and Show draws a part of it. Minus one in visibleChips or
 * targetChips means that no number has been given yet.
 */
#include "ui/ChipsCounterView.h"

#include "runtime/World.h"
#include "runtime/motion/Tweens.h"
#include "runtime/text/Localisation.h"
#include "ui/Labels.h"

namespace pino {

namespace {

constexpr double countingTime = 1.2;

} // namespace

int ChipsCounterView::ValueAt(int from, int to, float part) {
    // From 100 to 200 at part 0.34: 3 tenths, so 130. The wider type below keeps large differences
    // from overflowing.
    const auto tenths = std::clamp(std::lround(part * 10), 0l, 10l);
    return to <= from ? to : static_cast<int>(from + (std::int64_t(to) - from) * tenths / 10);
}

float ChipsCounterView::SizeAt(int from, int to, float part, float largest) {
    const float steps = to <= from ? 0 : static_cast<float>(std::min<std::int64_t>(std::int64_t(to) - from, 10));
    // With a gain of 3 and part 0.5, 1.5 pulses are over: phase 0.5, the largest size. At parts 0
    // and 1 the size is 1.
    const float phase = part * steps - std::floor(part * steps); // within a pulse
    return 1 + (largest - 1) * (1 - std::abs(2 * phase - 1));
}

void ChipsCounterView::OnInstantiate() {
    GetWorld().System<Localisation>().onLanguageChanged.AddListener(this, &ChipsCounterView::Settle);
}

void ChipsCounterView::SetChips(int chips) {
    targetChips = chips;
    if (chips == visibleChips || animationMode) return;
    const bool isFirst = visibleChips < 0;
    // A smaller number makes start equal to chips, so nothing is counted. A new gain during a
    // count starts from the former target.
    start = isFirst ? chips : std::min(visibleChips, chips);
    visibleChips = chips;
    Tweens(Object()).Cancel();
    Show(start == chips || !IsRunning() ? 1 : 0);
    if (start != chips && IsRunning()) Tweens(Object()).Value(0, 1, countingTime, this, &ChipsCounterView::Show);
}

void ChipsCounterView::AnimateToTarget() {
    animationMode = false;
    if (targetChips >= 0) SetChips(targetChips);
}

void ChipsCounterView::Show(float part) {
    const Culture& culture = GetWorld().System<Localisation>().GetCulture();
    SetLabelText(Object(), culture.Number(ValueAt(start, visibleChips, part)));
    const float size = SizeAt(start, visibleChips, part, endScale);
    Object().SetScale({size, size, 1});
}

void ChipsCounterView::Settle() {
    Tweens(Object()).Cancel();
    if (visibleChips >= 0) Show(1);
}

} // namespace pino
