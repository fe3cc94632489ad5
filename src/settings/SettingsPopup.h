#pragma once
#include "core/popups/PopupMediator.h"
#include "profile/Settings.h"

namespace pino {

// All that the player can set; TemplateId::POPUP_SETTINGS. Each container has views of its own, whose changes count at once.
class SettingsPopupView : public BasePopupView {
public:
    void OnInstantiate() override;
};

class SettingsPopupMediator : public PopupMediator<SettingsPopupView> {
public:
    void OnInstantiate() override;
    void OnRemove() override;
    void UpdateListeners(bool toAdd) override;
};

// How the own hand is sorted: TemplateId::CONTAINER_SORT.
class SettingsContainerView : public BaseView {
public:
    Signal<bool> onSortingClicked; // red and black by turns
    void Init(bool mixed);
};

class SettingsContainerMediator : public BaseMediator<SettingsContainerView> {
public:
    void OnRegister() override { view->Init(settings->SortMode() == CardSortMode::ALTERNATE_COLORS); }
    void UpdateListeners(bool toAdd) override;

private:
    void Sort(bool mixed);
    Inject<Settings> settings{this};
};

} // namespace pino
