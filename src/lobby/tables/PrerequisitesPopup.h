#pragma once
#include "core/popups/PopupMediator.h"
#include "lobby/tables/GamelistEntry.h"
#include "wiring/Command.h"

namespace pino {

class ITableSurroundings;

// All that a player may want to know of a table before he joins: TemplateId::POPUP_PREREQUESITES.
class PrerequisitesesPopupView : public BasePopupView {
public:
    void OnInstantiate() override;
    void Init(GamelistEntryPtr newEntry, float tribute);
    const GamelistEntryPtr& Entry() const { return entry; }
    Signal<> onJoin;

private:
    void ShowLine(const char* line, bool isShown, const std::string& value = {});
    void ShowRules();
    void OnJoin();
    GamelistEntryPtr entry;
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
    Inject<ITableSurroundings> surroundings{this};
    Inject<World> world{this};
};

} // namespace pino
