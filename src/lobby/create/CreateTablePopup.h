/*
 * Declares the form for a new table and the mediator that connects it with drafts, preferences,
 * the user and the lobby. The view works on its own model and reports through signals, so it needs
 * none of those services itself.
 */
#pragma once
#include "core/popups/PopupMediator.h"
#include "lobby/create/TableCreation.h"

namespace pino {

class ConfigurableValueView;
class Drafts;
class GamelistModel;
class IPreferenceStore;
class ITableSurroundings;
class KavrinDropDown;
class KavrinUser;
class SkillSelectorView;
class Toggle;

// Where a player opens a table of his own: TemplateId::PINO_POPUP_CREATE_TABLE.
class PinoCreateTablePopupView : public BasePopupView {
public:
    void OnInstantiate() override;
    void Init(const TableData& choice, bool hasClan, float tribute);
    void SetHasClan(bool hasClan); // he may open a table for its members
    void ShowPremium(bool hasPremium);

    // Both carry a reference to the model's data, so a listener that wants to keep the choice has
    // to copy it.
    Signal<const TableData&> onCreate, onChanged;

private:
    void Change(const std::function<void()>& change);
    void SetRule(PinoRule rule, bool isOn);
    void Refresh();
    void OnCreate();

    // Holds the choice; the controls are merely redrawn from it.
    TableCreationModel model;
    float tribute = 0;
    // True while Change runs, so that signals from redrawn controls are ignored.
    bool isChanging = false;
    ConfigurableValueView *rounds = nullptr, *input = nullptr, *trust = nullptr;
    SkillSelectorView* stars = nullptr;
    Toggle *three = nullptr, *four = nullptr;
    KavrinDropDown* privacy = nullptr;
    // Pairs each rule with its toggle, so Refresh can set them all from the model.
    std::vector<std::pair<PinoRule, Toggle*>> ruleToggles;
};

class PinoCreateTablePopupMediator : public PopupMediator<PinoCreateTablePopupView> {
public:
    void OnRegister() override;
    void UpdateListeners(bool toAdd) override;

private:
    void OnPremium();
    void OnClans();
    void OnCreate(const TableData& choice);
    void Keep(const TableData& choice);
    void Forget();

    Inject<Drafts> drafts{this};
    Inject<GamelistModel> tables{this};
    Inject<KavrinUser> user{this};
    Inject<IPreferenceStore> preferences{this};
    Inject<ITableSurroundings> surroundings{this};
};

} // namespace pino
