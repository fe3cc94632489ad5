#pragma once
#include "core/popups/PopupMediator.h"
#include "lobby/create/TableCreation.h"

namespace pino {

class ConfigurableValueView;
class IPreferenceStore;
class ITableSurroundings;
class KavrinUser;
class SkillSelectorView;
class Toggle;

// Where a player opens a table of his own: TemplateId::PINO_POPUP_CREATE_TABLE.
class PinoCreateTablePopupView : public BasePopupView {
public:
    void OnInstantiate() override;
    // Newcomers play for little. Special rules and conditions are for premium players.
    void Init(const TableData& choice, int mostStake, bool hasPremium, float tribute);

    Signal<const TableData&> onCreate;

private:
    void Change(const std::function<void()>& change);
    void Refresh();
    void OnCreate();

    TableCreationModel model;
    float tribute = 0;
    int mostStake = 0;
    bool hasPremium = false, isChanging = false;
    ConfigurableValueView *rounds = nullptr, *input = nullptr, *trust = nullptr;
    SkillSelectorView* stars = nullptr;
    Toggle *three = nullptr, *four = nullptr, *isPrivate = nullptr;
    std::vector<std::pair<PinoRule, Toggle*>> ruleToggles;
};

class PinoCreateTablePopupMediator : public PopupMediator<PinoCreateTablePopupView> {
public:
    void OnRegister() override;
    void UpdateListeners(bool toAdd) override;

private:
    void OnCreate(const TableData& choice);

    Inject<KavrinUser> user{this};
    Inject<IPreferenceStore> preferences{this};
    Inject<ITableSurroundings> surroundings{this};
};

} // namespace pino
