#pragma once
#include "profile/levels/LevelItem.h"
#include "wiring/BaseMediator.h"
#include "wiring/BaseView.h"

namespace pino {

class Leveling;

// The level in a star, and the experience within it as a bar: CONTAINER_LEVELBAR. A tap opens the progress.
class LevelBarView : public BaseView {
public:
    Signal<> onLevelClicked;

    void Init(const Leveling& aLeveling); // its mediator does; whoever is earlier, too
    void SetLevelBar(int level, int currentXp, int endXp);
    // Shows the user's level, or what the animation has ended with.
    void SyncLevelBar();
    // Counts up what the last table has brought, one level after the other. The level itself changes later.
    Routine AnimateProgress();

    void OnShown() override { SyncLevelBar(); }

private:
    // From one amount to another within a level.
    struct Step {
        int level, current, target, end;
    };
    static std::vector<Step> StepsOf(const LevelProgress& progress);
    Routine Count(Step step);
    Routine CelebrateLevel(Step step);
    void ShowHighestLevel();

    const Leveling* leveling = nullptr;
    std::optional<Step> last;
    SceneObject *bar = nullptr, *star = nullptr;
};

class LevelBarMediator : public BaseMediator<LevelBarView> {
public:
    void OnRegister() override { view->Init(*leveling); }
    void UpdateListeners(bool toAdd) override;

private:
    void OnLevelClicked();
    Inject<Leveling> leveling{this};
};

} // namespace pino
