/*
 * Shows the form for a new table and connects it with the rest of the client. Input runs through
 * Change, where the model corrects the choice, Refresh redraws the controls from it, and onChanged
 * lets the mediator keep a draft. A press on the button travels from the view to the mediator,
 * which dispatches TABLE_OPEN and closes the popup only if a table is then being opened.
 */
#include "lobby/create/CreateTablePopup.h"

#include "connection/preferences/PreferenceStore.h"
#include "connection/user/KavrinUser.h"
#include "core/assets/Library.h"
#include "core/popups/Drafts.h"
#include "core/screens/OtherPlaces.h"
#include "core/text/Numbers.h"
#include "core/views/PopupContainer.h"
#include "events/AppEvent.h"
#include "events/ClanEvent.h"
#include "events/LobbyButtonEvent.h"
#include "events/UserEvent.h"
#include "game/table/GameConfig.h"
#include "game/table/ShowRule.h"
#include "game/table/TableSurroundings.h"
#include "lobby/tables/GamelistModel.h"
#include "runtime/input/Toggle.h"
#include "runtime/layout/LayoutSystem.h"
#include "runtime/layout/ScrollArea.h"
#include "ui/Appear.h"
#include "ui/Labels.h"
#include "ui/OnClick.h"
#include "ui/inputs/KavrinDropDown.h"
#include "ui/pickers/ConfigurableValueView.h"
#include "ui/pickers/StepperView.h"
#include "ui/players/SkillSelectorView.h"

namespace pino {

namespace {

constexpr const char* draftName = "a table";
// The order must match the options in SetHasClan, because the index is translated both ways.
// CLAN_INTERNAL comes last, so leaving its option out does not shift the others.
constexpr GamePrivacy privacies[] = {GamePrivacy::PUBLIC, GamePrivacy::PRIVATE, GamePrivacy::CLAN_INTERNAL};

} // namespace

void PinoCreateTablePopupView::OnInstantiate() {
    BasePopupView::OnInstantiate();
    SetPopupParent(Object(), PopupContainer::LOBBY);
    // Finds a control by name and binds it to one setter of the model. The setter is captured by
    // value, since the listener runs long after this helper has returned.
    const auto picker = [&]<class T>(T*& found, const char* name, void (TableCreationModel::*set)(int)) {
        found = &RequireChild(Object(), name).Require<T>();
        found->onValueChanged.AddListener(this, [this, set](int value) { Change([&] { (model.*set)(value); }); });
    };
    picker(rounds, "Container_Rounds", &TableCreationModel::SetRounds);
    picker(input, "Container_Input", &TableCreationModel::SetInput);
    picker(trust, "Container_Trust", &TableCreationModel::SetTrust);
    picker(stars, "Skill_Selector", &TableCreationModel::SetStars);
    rounds->SetIcon(TextIcon::ROUNDS);
    input->SetIcon(TextIcon::CHIP);
    trust->SetTag("%");
    const auto toggle = [&](Toggle& found, auto change) {
        // Here found refers to the toggle itself, so capturing it by reference stays valid after
        // the helper returns, for as long as the toggle lives.
        found.onClick.AddListener(this, [this, &found, change] { Change([&] { change(found.IsOn()); }); });
        return &found;
    };
    // The new state is ignored, which makes the two toggles act as a pair: a tap on the lit 3 sets
    // three players again, and Refresh lights it again.
    three = toggle(RequireChild(Object(), "Toggle_3").Require<Toggle>(), [this](bool) { model.SetPlayers(3); });
    four = toggle(RequireChild(Object(), "Toggle_4").Require<Toggle>(), [this](bool) { model.SetPlayers(4); });
    SetLabelText(three->Object(), "3 " + Icon(TextIcon::PLAYERS));
    SetLabelText(four->Object(), "4 " + Icon(TextIcon::PLAYERS));
    privacy = &RequireChild(Object(), "Dropdown_Privacy").Require<KavrinDropDown>();
    privacy->onValueChanged.AddListener(this, [this](int index) { Change([&] { model.SetPrivacy(privacies[index]); }); });
    for (const PinoRule rule : GameConfig().ruleOrder) {
        auto& choice = Library::Make<Toggle>(TemplateId::GAME_RULE, RequireChild(Object(), "Create_Table_Rules"));
        ShowRule(choice.Object(), rule);
        ruleToggles.emplace_back(rule, toggle(choice, [this, rule](bool on) { SetRule(rule, on); }));
    }
    OnClick(*this, "Button_Create", &PinoCreateTablePopupView::OnCreate);
}

void PinoCreateTablePopupView::Init(const TableData& choice, bool hasClan, float newTribute) {
    // Tribute and model must be set before SetHasClan, whose Change already redraws the form and
    // calculates the jackpot from both.
    tribute = newTribute;
    model.Init(choice);
    SetHasClan(hasClan);
    // Phones fold the rules away, but not those that are chosen already.
    if (SceneObject* header = Object().FindDeepChild("Header")) header->Require<Toggle>().SetOn(!model.Data().rules.empty());
}

void PinoCreateTablePopupView::SetHasClan(bool hasClan) {
    std::vector<std::string> options{"lang/lobby/create_table/privacy/p0", "lang/lobby/create_table/privacy/p1"};
    if (hasClan) options.push_back("lang/lobby/create_table/privacy/p3");
    privacy->SetOptions(options);
    // Goes through Change even if the privacy can stay, because the new options need their
    // selection shown again. Without a clan the third option is gone, so CLAN_INTERNAL falls back
    // to PRIVATE.
    Change([&] {
        if (!hasClan && model.Data().privacy == GamePrivacy::CLAN_INTERNAL) model.SetPrivacy(GamePrivacy::PRIVATE);
    });
}

void PinoCreateTablePopupView::ShowPremium(bool hasPremium) { RequireChild(Object(), "Text_Premium").SetActive(!hasPremium); }

// Some need partners.
void PinoCreateTablePopupView::SetRule(PinoRule rule, bool isOn) {
    // A rule that cannot be chosen leaves the model as it was. The Refresh that follows in Change
    // puts the toggle back, and the warning stays visible.
    if (!isOn || model.CanHaveRule(rule)) return model.SetRule(rule, isOn);
    SceneObject& warning = RequireChild(Object(), "Text_Illegal_Rule_Warning");
    warning.SetActive(true);
    SetLabelTerm(warning, "game/rules/illegal/" + ("rule" + std::to_string(int(rule))));
    // The warning has only just become active, so it needs its place in the layout before anything
    // can scroll to it.
    GetWorld().System<LayoutSystem>().LayOutNow(Object());
    ScrollInto(warning); // phones show a part of the rules
    Appear(warning);
}

// One choice can change others: everything is shown anew. What that tells by itself is no choice.
void PinoCreateTablePopupView::Change(const std::function<void()>& change) {
    // Redrawing can make a control report a value, which would lead back here; the flag ends such
    // nested calls. It falls before onChanged is sent, so a listener may start a change of its
    // own.
    if (std::exchange(isChanging, true)) return;
    // Hidden before the change runs, because SetRule may show it again during that change.
    RequireChild(Object(), "Text_Illegal_Rule_Warning").SetActive(false);
    change();
    Refresh();
    isChanging = false;
    onChanged.Dispatch(model.Data());
}

void PinoCreateTablePopupView::Refresh() {
    const TableData& data = model.Data();
    const auto show = [](ConfigurableValueView& picker, std::vector<int> values, int value) {
        // The values go in first, since the list may have changed along with the value: with four
        // players the rounds are 1, 4, 8 and so on up to 48.
        picker.SetValues(std::move(values));
        picker.SetValue(value);
    };
    show(*rounds, model.RoundsValues(), data.rounds);
    show(*input, model.InputValues(), data.input);
    show(*trust, TableCreationModel::TrustValues(), data.requiredTrust);
    stars->SetValue(StarsOf(data.requiredExp));
    three->SetOnSilently(data.playerNum == 3);
    four->SetOnSilently(data.playerNum == 4);
    // The distance from the start of the array is the option's index, so PRIVATE gives 1.
    privacy->ShowValue(int(std::ranges::find(privacies, data.privacy) - privacies));
    SceneObject& hint = RequireChild(Object(), "Text_Privacy");
    hint.SetActive(data.privacy != GamePrivacy::PUBLIC);
    SetLabelTerm(hint, data.privacy == GamePrivacy::PRIVATE ? "lang/lobby/create_table/private_table"
                                                            : "lang/lobby/create_table/club_internal");
    for (const auto& [rule, toggle] : ruleToggles) toggle->SetOnSilently(model.HasRule(rule));
    const Culture& culture = GetWorld().System<Localisation>().GetCulture();
    SetLabelText(RequireChild(Object(), "Text_Jackpot_Calculated"), "Text_Value",
                 culture.Number(data.Jackpot(tribute)));
}

void PinoCreateTablePopupView::OnCreate() {
    if (!HasCorrectedNumber(Object())) onCreate.Dispatch(model.Data());
}

// --- The rest of the client

void PinoCreateTablePopupMediator::OnRegister() {
    const auto* draft = drafts->Find<TableData>(draftName);
    // An unfinished draft takes precedence over the choice stored on the device.
    view->Init(draft ? *draft : LoadTableChoice(*preferences, user->HasPremium()), user->MyClan() != nullptr,
               surroundings->ChipsTribute());
    // Init passes through Change and so sends onChanged. If Keep is already listening, it has made
    // a draft of an untouched form; setting isQuestion and forgetting the draft afterwards undoes
    // that, so these lines must follow Init.
    isQuestion = draft != nullptr;
    if (!isQuestion) Forget(); // he has chosen nothing yet
    OnPremium();
}

void PinoCreateTablePopupMediator::UpdateListeners(bool toAdd) {
    view->onCreate.UpdateListener(toAdd, this, &PinoCreateTablePopupMediator::OnCreate);
    view->onChanged.UpdateListener(toAdd, this, &PinoCreateTablePopupMediator::Keep);
    view->onClose.UpdateListener(toAdd, this, &PinoCreateTablePopupMediator::Forget);
    dispatcher->UpdateListener(toAdd, UserEvent::PREMIUM_CHANGED, this, &PinoCreateTablePopupMediator::OnPremium);
    dispatcher->UpdateListener(toAdd, ClanEvent::CLANS_CHANGED, this, &PinoCreateTablePopupMediator::OnClans);
    dispatcher->UpdateListener(toAdd, AppEvent::ENTERED_TUTORIAL, this, &PinoCreateTablePopupMediator::Leave);
    for (const EnumValue place : otherPlaces) dispatcher->UpdateListener(toAdd, place, this, &PinoCreateTablePopupMediator::Leave);
}

// A chance tap beside it must not cost him what he has chosen.
void PinoCreateTablePopupMediator::Keep(const TableData& choice) {
    drafts->Keep(draftName, choice);
    isQuestion = true;
}
void PinoCreateTablePopupMediator::Forget() { drafts->Forget(draftName); }
void PinoCreateTablePopupMediator::OnPremium() { view->ShowPremium(user->HasPremium()); }
void PinoCreateTablePopupMediator::OnClans() { view->SetHasClan(user->MyClan() != nullptr); }

// What stands in the way is told at once, and can be changed here.
void PinoCreateTablePopupMediator::OnCreate(const TableData& choice) {
    dispatcher->Dispatch(LobbyButtonEvent::TABLE_OPEN, choice);
    // The outcome is read from isOpening straight after the dispatch, so the command must have run
    // by then. If the choice was refused, form and draft both remain.
    if (!tables->isOpening) return;
    Forget();
    Object().Destroy();
}

} // namespace pino
