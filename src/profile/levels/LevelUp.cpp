/*
 * Celebrates the levels that tables have brought, once the user is in the lobby. The command looks
 * at the next level-up in Leveling, shows a popup for it, and takes it off the queue when that
 * popup closes; then it looks again until none is left. Each popup leads through medal, chips and
 * rewards, driven by its phase and one routine per page. Because a level-up leaves the queue only
 * after it was seen, an interrupted celebration can resume with it.
 */
#include "profile/levels/LevelUp.h"

#include "core/assets/Library.h"
#include "core/scenes/RoomModel.h"
#include "core/sound/SoundService.h"
#include "core/views/PopupContainer.h"
#include "events/LevelEvent.h"
#include "profile/levels/Leveling.h"
#include "runtime/draw/Image.h"
#include "runtime/draw/Sprites.h"
#include "runtime/motion/Tweens.h"
#include "ui/ChipsCounterView.h"
#include "ui/Labels.h"
#include "ui/OnClick.h"
#include "wiring/BaseContext.h"

namespace pino {

void LevelUpCommand::Execute() {
    if (rooms->currentRoom != RoomType::LOBBY) return;
    Retain(Until::CONNECTION);
    // The atlas is loaded once for the whole queue, and not at all if no level-up unlocks
    // anything.
    const bool hasRewards = std::ranges::any_of(leveling->Progress(), [](const LevelProgress& progress) {
        return std::ranges::any_of(progress.levelUps, [](const LevelUp& levelUp) { return !levelUp.unlockedItems.empty(); });
    });
    if (hasRewards) content->LoadAtlas(Atlases::LEVEL_ITEMS, {this, &LevelUpCommand::OnPictures});
    else ShowNext();
}

void LevelUpCommand::OnPictures(const ContentService::Pictures& itemPictures) {
    pictures = itemPictures;
    ShowNext();
}

void LevelUpCommand::ShowNext() {
    if (Context().IsDestroyed()) return Fail(); // at a table, what is left waits for the next visit
    const LevelUp* levelUp = leveling->NextLevelUp();
    if (!levelUp) {
        // No level-up is left, but tables without one may be. This call empties the queue and
        // takes over their experience, before the event tells others to read it.
        leveling->TakeLevelUp();
        dispatcher->Dispatch(LevelEvent::XP_CHANGED);
        return Release();
    }
    std::vector<LevelupPopupView::Reward> rewards;
    for (const LevelItem& item : levelUp->unlockedItems) {
        const auto picture = pictures.find(item.id);
        // Items without an unlock text are left out, so the rewards may be empty although
        // something was unlocked. Continue then closes after the chips.
        if (!UnlockTerm(item.type).empty()) rewards.push_back({item, picture == pictures.end() ? nullptr : world->System<Sprites>().Find(picture->second)});
    }
    auto& popup = Library::Make<LevelupPopupView>(TemplateId::POPUP_LEVELUP, *world);
    // The popup gets its own copy: levelUp points into the queue, from which OnSeen removes it.
    popup.Init(*levelUp, std::move(rewards));
    popup.onContinueToLobby.AddOnce(this, &LevelUpCommand::OnSeen);
}

void LevelUpCommand::OnSeen() {
    // Takes the same level-up that NextLevelUp has shown: both pass over tables without one and
    // stop at the first that has any.
    leveling->TakeLevelUp();
    ShowNext();
}

// --- The popup

namespace {

// Comes with a swing.
void Pop(SceneObject& object, double after = 0) {
    object.SetActive(true);
    object.SetScale({0.001f, 0.001f, 1}); // smaller than a pixel
    // A swing still running from an earlier call would pull at the same scale.
    Tweens(object).Cancel();
    Tweens(object).Scale(1, 0.45).After(after).With(Ease::OUT_BACK);
}

} // namespace

void LevelupPopupView::OnInstantiate() {
    SetStretchedPopupParent(Object(), PopupContainer::LOBBY_STRETCH);
    for (const char* button : {"Button_Continue_Level", "Button_Continue_Chips", "Button_Continue_Rewards"})
        OnClick(*this, button, &LevelupPopupView::Continue);
}

void LevelupPopupView::Init(LevelUp newLevelUp, std::vector<Reward> newRewards) {
    levelUp = std::move(newLevelUp);
    rewards = std::move(newRewards);
    SetLabelText(Object(), "Text_Level", std::to_string(levelUp.level));
    SetPhase(Phase::INIT);
}

// Another popup has covered it, which ends what was going on: the player goes on where he was.
void LevelupPopupView::OnShown() {
    // Shown before Init there is no level yet; Init itself starts the first page.
    if (levelUp.level == 0) return;
    if (phase == Phase::INIT) StartRoutine(ShowMedal());
    if (phase == Phase::CHIPS) StartRoutine(ShowChips()); // they fall anew: hidden ones are gone
    if (phase == Phase::REWARDS) StartRoutine(ShowRewards());
}

void LevelupPopupView::SetPhase(Phase newPhase) {
    phase = newPhase;
    // Ends the former page's routine, so that its remaining sounds and steps do not run into the
    // new page.
    StopRoutines();
    RequireChild(Object(), "Container_A").SetActive(phase <= Phase::MEDAL);
    RequireChild(Object(), "Container_B").SetActive(phase == Phase::CHIPS);
    RequireChild(Object(), "Container_Unlock").SetActive(phase == Phase::REWARDS);
    RequireChild(Object(), "Big_Glow").SetActive(phase != Phase::INIT);
    if (phase == Phase::INIT) StartRoutine(ShowMedal());
    if (phase == Phase::CHIPS) StartRoutine(ShowChips());
    if (phase == Phase::REWARDS) StartRoutine(ShowRewards());
}

void LevelupPopupView::Continue() {
    // The mediator's Close lands here too, so closing also goes page by page. During INIT a press
    // just sets next, which ShowRewards clears before each reward.
    if (phase == Phase::MEDAL) SetPhase(Phase::CHIPS);
    else if (phase == Phase::CHIPS && !rewards.empty()) SetPhase(Phase::REWARDS);
    else if (phase == Phase::CHIPS) Close();
    else next = true;
}

void LevelupPopupView::Close() {
    // Listeners run first: the command opens the next popup or finishes while this one still
    // exists.
    onContinueToLobby.Dispatch();
    Object().Destroy();
}

Routine LevelupPopupView::ShowMedal() {
    constexpr const char* parts[] = {"Big_Glow", "Effects_Levelup", "Container_Levelup", "Container_Buttons"};
    for (const char* part : parts) RequireChild(Object(), part).SetActive(false);
    co_await Seconds(1); // for the headline
    // Set directly, because SetPhase would stop this very routine. Container_A is visible in both
    // phases, and the glow is switched on with the other parts below.
    phase = Phase::MEDAL;
    GetWorld().System<SoundService>().Play(Sounds::LEVEL_UP);
    for (const char* part : parts) RequireChild(Object(), part).SetActive(true);
    Pop(RequireChild(Object(), "Container_Levelup"));
    Pop(RequireChild(Object(), "Container_Buttons"), 0.4);
}

Routine LevelupPopupView::ShowChips() {
    constexpr int mostSounds = 30; // more than one hears apart
    constexpr double landing = 1.5; // of the first chips: until then the number would be a zero
    auto& counter = RequireChild(Object(), "Text_Chips").Require<ChipsCounterView>();
    counter.SetChips(0);
    Pop(RequireChild(Object(), "Container_Chips_Animator"));
    Pop(RequireChild(Object(), "Container_Amount"), landing);
    Pop(RequireChild(Object(), "Container_Buttons_2"), 0.4);
    onChipsReward.Dispatch(levelUp.chipsReward);
    co_await Seconds(landing);
    counter.SetChips(levelUp.chipsReward);
    // One sound per chip up to the limit, 0.04 seconds apart: 12 chips give 12 sounds, 5000 give
    // 30 within about 1.2 seconds. Without chips there is none.
    for (int i = 0; i < std::min(levelUp.chipsReward, mostSounds); ++i, co_await Seconds(0.04))
        GetWorld().System<SoundService>().Play(Sounds::COIN_COUNT);
}

Routine LevelupPopupView::ShowRewards() {
    SceneObject& button = RequireChild(Object(), "Container_Buttons_3");
    // The index is a member and moves on only after the player's press, so a popup that was
    // covered meanwhile repeats the reward he was looking at.
    for (; seenRewards < rewards.size(); ++seenRewards) {
        const auto& [item, picture] = rewards[seenRewards];
        button.SetActive(false);
        // Cleared for each reward, or the press for the last one would skip this one.
        next = false;
        SceneObject& holder = RequireChild(Object(), "Item_Holder");
        auto& image = RequireChild(holder, "Image_Item").Require<Image>();
        image.SetSprite(picture);
        holder.SetActive(picture != nullptr);
        // Tables are shown as a cut-out, all others as they are.
        const bool isTable = item.type == LevelItemType::TABLE;
        image.SetMask(isTable ? GetWorld().System<Sprites>().Get("icons/shop/table_cut") : nullptr);
        SetLabelTerm(Object(), "Text_Info", std::string(UnlockTerm(item.type)));
        GetWorld().System<SoundService>().Play(Sounds::UNLOCK_ITEM);
        Pop(RequireChild(Object(), "Container_Rewards_Animator"));
        co_await Seconds(0.5);
        Pop(button);
        // Holds the page until Continue sets next.
        co_await Seconds(0, [this] { return next; });
    }
    Close();
}

void LevelupPopupMediator::OnInstantiate() {
    isFullScreen = true;
    priority = PopupPriority::NOTICE;
}

void LevelupPopupMediator::UpdateListeners(bool toAdd) {
    view->onChipsReward.UpdateListener(toAdd, this, &LevelupPopupMediator::OnChips);
}

// The view has no dispatcher; the mediator passes its signal on to the rest of the lobby.
void LevelupPopupMediator::OnChips(int chips) { dispatcher->Dispatch(LevelEvent::CHIPS_REWARD, chips); }

} // namespace pino
