#include "lobby/create/CreateTablePopup.h"

#include "connection/preferences/PreferenceStore.h"
#include "connection/user/KavrinUser.h"
#include "core/text/Numbers.h"
#include "core/views/PopupContainer.h"
#include "events/LobbyButtonEvent.h"
#include "game/table/GameConfig.h"
#include "game/table/TableSurroundings.h"
#include "runtime/input/Toggle.h"
#include "ui/Labels.h"
#include "ui/pickers/ConfigurableValueView.h"
#include "ui/players/SkillSelectorView.h"

namespace pino {

void PinoCreateTablePopupView::OnInstantiate() {
    BasePopupView::OnInstantiate();
    SetPopupParent(Object(), PopupContainer::LOBBY);
    const auto picker = [&]<class T>(T*& found, const char* name, void (TableCreationModel::*set)(int)) {
        found = &RequireChild(Object(), name).Require<T>();
        found->onValueChanged.AddListener(this, [this, set](int value) { Change([&] { (model.*set)(value); }); });
    };
    picker(rounds, "Container_Rounds", &TableCreationModel::SetRounds);
    picker(input, "Container_Input", &TableCreationModel::SetInput);
    picker(trust, "Container_Trust", &TableCreationModel::SetTrust);
    picker(stars, "Skill_Selector", &TableCreationModel::SetStars);
    input->SetIcon(TextIcon::CHIP);
    const auto toggle = [&](const std::string& name, auto change) {
        auto& found = RequireChild(Object(), name).Require<Toggle>();
        found.onClick.AddListener(this, [this, &found, change] { Change([&] { change(found.IsOn()); }); });
        return &found;
    };
    three = toggle("Toggle_3", [this](bool) { model.SetPlayers(3); });
    four = toggle("Toggle_4", [this](bool) { model.SetPlayers(4); });
    isPrivate = toggle("Toggle_Private", [this](bool on) {
        model.SetPrivacy(on ? GamePrivacy::PRIVATE : GamePrivacy::PUBLIC);
    });
    for (const PinoRule rule : GameConfig().ruleOrder) {
        const std::string name = "Rule_" + std::to_string(static_cast<int>(rule));
        ruleToggles.emplace_back(rule, toggle(name, [this, rule](bool on) { model.SetRule(rule, on); }));
    }
    RequireChild(Object(), "Button_Create").Require<Button>().onClick.AddListener(this, &PinoCreateTablePopupView::OnCreate);
}

void PinoCreateTablePopupView::Init(const TableData& choice, int newMostStake, bool newHasPremium, float newTribute) {
    mostStake = newMostStake, hasPremium = newHasPremium, tribute = newTribute;
    TableData allowed = choice;
    if (!hasPremium) {
        allowed.rules.clear();
        allowed.privacy = GamePrivacy::PUBLIC;
        allowed.requiredExp = allowed.requiredTrust = 0;
    }
    allowed.input = std::min(allowed.input, mostStake);
    Change([&] { model.Init(allowed); });
}

// One choice can change others: everything is shown anew. What that tells by itself is no choice.
void PinoCreateTablePopupView::Change(const std::function<void()>& change) {
    if (std::exchange(isChanging, true)) return;
    change();
    Refresh();
    isChanging = false;
}

void PinoCreateTablePopupView::Refresh() {
    const TableData& data = model.Data();
    const auto show = [](ConfigurableValueView& picker, std::vector<int> values, int value) {
        picker.SetValues(std::move(values));
        picker.SetValue(value);
    };
    std::vector<int> stakes = model.InputValues();
    std::erase_if(stakes, [&](int stake) { return stake > mostStake; });
    show(*rounds, model.RoundsValues(), data.rounds);
    show(*input, std::move(stakes), data.input);
    show(*trust, TableCreationModel::TrustValues(), data.requiredTrust);
    stars->SetValue(StarsOf(data.requiredExp));
    three->SetOnSilently(data.playerNum == 3);
    four->SetOnSilently(data.playerNum == 4);
    isPrivate->SetOnSilently(data.privacy == GamePrivacy::PRIVATE);
    isPrivate->SetInteractable(hasPremium);
    for (const auto& [rule, toggle] : ruleToggles) {
        toggle->SetOnSilently(model.HasRule(rule));
        toggle->SetInteractable(hasPremium && model.CanHaveRule(rule));
    }
    trust->SetInteractable(hasPremium);
    stars->SetInteractable(hasPremium);
    RequireChild(Object(), "Text_Premium").SetActive(!hasPremium);
    const Culture& culture = GetWorld().System<Localisation>().GetCulture();
    SetLabelText(RequireChild(Object(), "Text_Jackpot_Calculated"), "Text_Value",
                 culture.Number(data.Jackpot(tribute)));
}

void PinoCreateTablePopupView::OnCreate() {
    const TableData choice = model.Data();
    Object().Destroy();
    onCreate.Dispatch(choice);
}

// --- The rest of the client

void PinoCreateTablePopupMediator::OnRegister() {
    const int mostStake = std::min(user->MaxBet(), std::max(user->Chips(), 0));
    view->Init(LoadTableChoice(*preferences), mostStake, user->HasPremium(), surroundings->ChipsTribute());
}

void PinoCreateTablePopupMediator::UpdateListeners(bool toAdd) {
    view->onCreate.UpdateListener(toAdd, this, &PinoCreateTablePopupMediator::OnCreate);
}

void PinoCreateTablePopupMediator::OnCreate(const TableData& choice) {
    dispatcher->Dispatch(LobbyButtonEvent::TABLE_OPEN, choice);
}

} // namespace pino
