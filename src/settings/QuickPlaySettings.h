/*
 * Declares the quick play part of the settings: a view that knows only signals, a mediator that
 * ties it to Settings and the dispatcher, and a command for its info popup. Values go in once,
 * when the mediator is registered, and come back as events.
 */
#pragma once
#include "profile/Settings.h"
#include "wiring/BaseMediator.h"
#include "wiring/BaseView.h"
#include "wiring/Command.h"

namespace pino {

class ConfigurableValueView;

// Which tables "play now" looks for: TemplateId::CONTAINER_QUICKPLAY.
class QuickPlaySettingsView : public BaseView {
public:
    Signal<int> onPlayersChanged, onMaxBetChanged;
    Signal<bool> onCustomRuleChanged;
    Signal<> onInfoClicked;

    void Init(const Settings& settings);

private:
    ConfigurableValueView& Number(std::string_view name);
};

class QuickPlaySettingsMediator : public BaseMediator<QuickPlaySettingsView> {
public:
    void OnRegister() override { view->Init(*settings); }
    void UpdateListeners(bool toAdd) override;

private:
    // The event is a template argument, so each instance takes just the value and fits a signal of
    // that type.
    template <auto request, class T>
    void Tell(T value) {
        dispatcher->Dispatch(request, value);
    }
    void OnInfo() { dispatcher->Dispatch(SettingsEvent::QUICK_PLAY_INFO); }
    Inject<Settings> settings{this};
};

// What quick play is, and the way to the help about it.
class CreateQuickPlayInfoPopupCommand : public Command {
public:
    void Execute() override;

private:
    void OpenHelp();
    Inject<World> world{this};
};

} // namespace pino
