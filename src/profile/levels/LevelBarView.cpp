/*
 * Draws the level, the experience and the filled part of the level bar, and can count up the
 * latest progress. Init has to come first; until then drawing and counting do nothing.
 * AnimateProgress cuts the progress into one step per level, counts each through SetLevelBar and
 * celebrates the level-ups between them. The final step is kept in `last`, which SyncLevelBar
 * draws from then on instead of Leveling's numbers.
 */
#include "profile/levels/LevelBarView.h"

#include <cmath>

#include "base/Log.h"
#include "core/sound/SoundService.h"
#include "events/LevelEvent.h"
#include "events/ProfileEvent.h"
#include "profile/levels/Leveling.h"
#include "runtime/input/Button.h"
#include "runtime/motion/Tweens.h"
#include "runtime/text/Text.h"
#include "ui/Labels.h"

namespace pino {

void LevelBarView::Init(const Leveling& aLeveling) {
    // A second call would add the listeners twice. Only the address is kept, so the Leveling must
    // outlive its use here.
    if (leveling) return;
    leveling = &aLeveling;
    bar = &RequireChild(Object(), "Image_Filled");
    star = &RequireChild(Object(), "Container_Level");
    // Where nothing is to be opened, the bar is no button.
    if (SceneObject* tapped = Object().FindDeepChild("Container_Progress"))
        if (auto* button = tapped->Get<Button>()) button->onClick.AddListener(this, [this] { onLevelClicked.Dispatch(); });
    GetWorld().System<Localisation>().onLanguageChanged.AddListener(this, &LevelBarView::SyncLevelBar);
    SyncLevelBar();
}

void LevelBarView::SetLevelBar(int level, int currentXp, int endXp) {
    if (!leveling) return;
    const bool isEmpty = currentXp == 0 && endXp == 0;
    // An end of 0 must not divide: the bar counts as full. Otherwise 50 of 200 gives 0.25, a
    // quarter of the bar and 25%.
    const float filled = isEmpty || endXp <= 0 ? 1 : static_cast<float>(currentXp) / static_cast<float>(endXp);
    RectSettings place = bar->Rectangle();
    place.anchorMax.x = std::clamp(filled, 0.0f, 1.0f);
    bar->SetRectangle(place);
    SetLabelText(*star, std::to_string(level));
    // Phones have no room for five digits beside many chips. It is 100% only at the next level.
    const Markup experience = isEmpty ? Markup() : GetWorld().System<Localisation>().TranslateMarkup("lang/lobby/level/experience", {currentXp, endXp});
    RequireChild(Object(), "Text_Exp").Require<Text>().SetText(experience, fmt::format("{}%", int(100 * filled)));
    // Comes last, because it overwrites the experience text set just above. A maximum of 0 counts
    // as none.
    if (leveling->MaxLevel() > 0 && level >= leveling->MaxLevel()) ShowHighestLevel();
}

void LevelBarView::ShowHighestLevel() {
    SetLabelTerm(Object(), "Text_Exp", "lang/lobby/level/max");
    if (SceneObject* shine = Object().FindDeepChild("FX_Shine")) shine->SetActive(true);
}

void LevelBarView::SyncLevelBar() {
    if (!leveling) return;
    star->SetScale({1, 1, 1}); // a message may have covered it while it grew
    if (last) SetLevelBar(last->level, last->target, last->end);
    else SetLevelBar(leveling->Level(), leveling->CurrentXp(), leveling->EndXp());
}

// --- Counting up

std::vector<LevelBarView::Step> LevelBarView::StepsOf(const LevelProgress& progress) {
    std::vector<Step> steps;
    // The target is filled in later. From 80 of 100 at level 3, one level-up with 150 to the next
    // and 20 now give two steps: level 3 from 80 to 100, then level 4 from 0 to 20 of 150.
    Step step{progress.previousLevel, progress.previousXp, 0, progress.previousEndXp};
    for (const LevelUp& up : progress.levelUps) {
        step.target = step.end;
        steps.push_back(step);
        step = {up.level, 0, 0, up.xpNext};
    }
    step.target = progress.currentXp;
    steps.push_back(step);
    return steps;
}

Routine LevelBarView::AnimateProgress() {
    if (!leveling || leveling->Progress().empty()) co_return;
    // There is at least one step, even without a level-up, so back() below has something to
    // return.
    const std::vector<Step> steps = StepsOf(leveling->Progress().back());
    for (const Step& step : steps) {
        co_await Count(step);
        if (&step != &steps.back()) co_await CelebrateLevel(step); // the last one has no end to reach at the highest level
    }
    last = steps.back();
}

Routine LevelBarView::Count(Step step) {
    if (step.target < step.current)
        log::Error("experience falls from {} to {} of {} at level {}", step.current, step.target, step.end, step.level);
    const Clock& clock = GetWorld().GetClock();
    const double start = clock.FrameTime();
    for (double share = 0; share < 1; share = clock.FrameTime() - start) { // one second
        // It takes a second however large the gain: from 80 to 100 the bar shows 90 after half of
        // it.
        const double value = step.current + (step.target - step.current) * share;
        SetLevelBar(step.level, static_cast<int>(std::lround(value)), step.end);
        co_await NextFrame();
    }
    // The loop ends without drawing a share of 1, so the exact target is set here.
    SetLevelBar(step.level, step.target, step.end);
}

Routine LevelBarView::CelebrateLevel(Step step) {
    co_await Seconds(0.85);
    GetWorld().System<SoundService>().Play(Sounds::LEVEL_UP);
    co_await Tweens(*star).Scale(2, 0.3).With(Ease::IN_CUBIC).End();
    // The number changes while the star is largest. Target and end stay, so the bar remains full
    // until the next step starts from 0.
    SetLevelBar(step.level + 1, step.target, step.end);
    co_await Tweens(*star).Scale(1, 0.3).With(Ease::OUT_CUBIC).End();
    co_await Seconds(1);
}

// --- The rest of the client

void LevelBarMediator::UpdateListeners(bool toAdd) {
    view->onLevelClicked.UpdateListener(toAdd, this, &LevelBarMediator::OnLevelClicked);
    dispatcher->UpdateListener(toAdd, LevelEvent::XP_CHANGED, view, &LevelBarView::SyncLevelBar);
}

void LevelBarMediator::OnLevelClicked() {
    dispatcher->Dispatch(ProfileEvent::LEVEL_PROGRESS);
}

} // namespace pino
