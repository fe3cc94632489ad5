/*
 * Shows the stored quick play settings in their controls and turns what the player changes into
 * signals, which the mediator passes on as settings events. The view only reads Settings, once in
 * Init, and nothing here writes a setting. The command at the end is a path of its own: it answers
 * the info event with a popup whose confirm button dispatches the help event.
 */
#include "settings/QuickPlaySettings.h"

#include "core/popups/MessagePopupView.h"
#include "runtime/input/Toggle.h"
#include "ui/Labels.h"
#include "ui/OnClick.h"
#include "ui/pickers/ConfigurableValueView.h"

namespace pino {

ConfigurableValueView& QuickPlaySettingsView::Number(std::string_view name) {
    return RequireChild(Object(), name).Require<ConfigurableValueView>();
}

void QuickPlaySettingsView::Init(const Settings& settings) {
    constexpr int anyPlayers = -1;
    auto& players = Number("Container_Players");
    players.valueToString = [](int count) { return count == anyPlayers ? "-" : std::to_string(count); };
    players.SetIcon(TextIcon::PLAYERS);
    // -1 is an entry of the list like 3 and 4, so the player can pick it, and it is dispatched as
    // the plain number -1. Only valueToString treats it differently and shows "-".
    players.SetValues({anyPlayers, 3, 4});
    players.SetValue(settings.QuickPlayPlayers());
    // Added after SetValue, so that showing the stored count is not taken for a choice of the
    // player and sent back as a change.
    players.onValueChanged.AddListener(this, [this](int count) { onPlayersChanged.Dispatch(count); });

    auto& stake = Number("Container_Input");
    stake.SetIcon(TextIcon::CHIP);
    stake.SetValues({1, 3, 5, 10, 25, 50, 100, 250, 500, 1000, 2500, 5000, 10000});
    stake.SetValue(settings.QuickPlayMaxBet());
    stake.onValueChanged.AddListener(this, [this](int chips) { onMaxBetChanged.Dispatch(chips); });

    auto& customRules = RequireChild(Object(), "Button_Checkbox").Require<Toggle>();
    customRules.SetOnSilently(settings.QuickPlayAllowsCustomRules());
    customRules.onValueChanged.AddListener(this, [this](bool isOn) { onCustomRuleChanged.Dispatch(isOn); });
    OnClick(*this, "Button_Info", onInfoClicked);
}

void QuickPlaySettingsMediator::UpdateListeners(bool toAdd) {
    using M = QuickPlaySettingsMediator;
    view->onPlayersChanged.UpdateListener(toAdd, this, &M::Tell<SettingsEvent::CHANGE_QUICK_PLAY_PLAYERS, int>);
    view->onMaxBetChanged.UpdateListener(toAdd, this, &M::Tell<SettingsEvent::CHANGE_QUICK_PLAY_MAX_BET, int>);
    view->onCustomRuleChanged.UpdateListener(toAdd, this, &M::Tell<SettingsEvent::CHANGE_QUICK_PLAY_CUSTOM_RULES, bool>);
    view->onInfoClicked.UpdateListener(toAdd, this, &M::OnInfo);
}

void CreateQuickPlayInfoPopupCommand::Execute() {
    auto& popup = ShowMessagePopup(*world, MessagePopupMode::OKAY_X, IconType::POSITIVE,
                                   "lang/generic/info", "lang/help/popup/quickplay_info/message");
    popup.SetButtonTerm("lang/help/popup/quickplay_info/about_button");
    // AddOnce drops the listener after the first confirm, so one popup asks for the help once at
    // most.
    popup.onConfirm.AddOnce(this, &CreateQuickPlayInfoPopupCommand::OpenHelp);
}

void CreateQuickPlayInfoPopupCommand::OpenHelp() { dispatcher->Dispatch(SettingsEvent::QUICK_PLAY_HELP); }

} // namespace pino
