#include "profile/levels/LevelUp.h"

#include "core/assets/Library.h"
#include "core/scenes/RoomModel.h"
#include "core/sound/SoundService.h"
#include "core/views/PopupContainer.h"
#include "events/LevelEvent.h"
#include "profile/levels/Leveling.h"
#include "runtime/motion/Tweens.h"
#include "ui/Labels.h"

namespace pino {

void LevelUpCommand::Execute() {
    if (rooms->currentRoom != RoomType::LOBBY) return;
    Retain(Until::CONNECTION);
    for (; !leveling->Progress().empty(); leveling->TakeProgress()) {
        const LevelProgress& progress = leveling->Progress().front();
        levelUps.insert(levelUps.end(), progress.levelUps.begin(), progress.levelUps.end());
        leveling->SetCurrentXp(progress.currentXp);
    }
    ShowNext();
}

void LevelUpCommand::ShowNext() {
    if (levelUps.empty()) {
        dispatcher->Dispatch(LevelEvent::XP_CHANGED);
        return Release();
    }
    const LevelUp levelUp = std::move(levelUps.front());
    levelUps.pop_front();
    leveling->SetLevel(levelUp.level, levelUp.xpNext);
    auto& popup = Library::Make<LevelupPopupView>(TemplateId::POPUP_LEVELUP, *world);
    popup.Init(levelUp);
    popup.onContinueToLobby.AddOnce(this, &LevelUpCommand::ShowNext);
}

// --- The popup

void LevelupPopupView::OnInstantiate() {
    BasePopupView::OnInstantiate();
    SetPopupParent(Object(), PopupContainer::LOBBY);
    onClose.AddListener(this, &LevelupPopupView::OnContinue);
}

void LevelupPopupView::Init(const LevelUp& levelUp) {
    SetLabelText(Object(), "Text_Level", std::to_string(levelUp.level));
    RequireChild(Object(), "Container_Chips").SetActive(levelUp.chipsReward > 0);
    SetLabelText(Object(), "Text_Chips",
                 "+" + GetWorld().System<Localisation>().GetCulture().Number(levelUp.chipsReward));
    std::string unlocked;
    const auto& texts = GetWorld().System<Localisation>();
    for (const LevelItem& item : levelUp.unlockedItems)
        if (const std::string_view term = UnlockTerm(item.type); !term.empty())
            unlocked += (unlocked.empty() ? "" : "\n") + texts.Translate(std::string(term));
    RequireChild(Object(), "Text_Info").SetActive(!unlocked.empty());
    SetLabelText(Object(), "Text_Info", unlocked);
    GetWorld().System<SoundService>().Play(Sounds::LEVEL_UP);
    SceneObject& medal = RequireChild(Object(), "Container_Levelup");
    medal.SetScale({0.3f, 0.3f, 1});
    Tweens(medal).Scale(1, 0.6).With(Ease::OUT_BACK);
}

void LevelupPopupView::OnContinue() { onContinueToLobby.Dispatch(); }

} // namespace pino
