#pragma once
#include "core/popups/PopupMediator.h"
#include "lobby/tables/GamelistEntry.h"
#include "ui/tooltips/Tooltips.h"
#include "wiring/Command.h"

namespace pino {

class AppConfig;
class KavrinUser;

// Fills the template Table_Facts.
void ShowTableFacts(SceneObject& place, const GamelistEntry& entry, const AppConfig& config);

// The same beside the mouse, for the row below which it hangs: TemplateId::TOOLTIP_GAMELIST_ENTRY_STATS.
class GamelistTooltipCreatorView : public TooltipCreatorView {
public:
    void OnInstantiate() override;

protected:
    void Fill(SceneObject& made) override;
};

// All that a player may want to know of a table before he joins: TemplateId::POPUP_PREREQUESITES.
class PrerequisitesesPopupView : public BasePopupView {
public:
    void OnInstantiate() override;
    void Init(GamelistEntryPtr newEntry, const KavrinUser& player);
    const GamelistEntryPtr& Entry() const { return entry; }
    Signal<> onJoin;

private:
    void Refresh();
    void OnJoin();
    GamelistEntryPtr entry;
    Ref<const KavrinUser> user;
};

class PrerequisitesPopupMediator : public PopupMediator<PrerequisitesesPopupView> {
public:
    void UpdateListeners(bool toAdd) override;

private:
    void OnJoin();
};

// A tap on what a table asks for.
class PrerequesitesPopupCommand : public Command {
public:
    void Execute() override;

private:
    Inject<KavrinUser> user{this};
    Inject<World> world{this};
};

} // namespace pino
