#pragma once
#include <algorithm>
#include <vector>

#include "profile/Settings.h"
#include "ui/inputs/KavrinDropDown.h"
#include "wiring/BaseMediator.h"
#include "wiring/BaseView.h"

namespace pino {

// Lets the player choose one of several values in the drop-down on the same object, or inside. Each view names the
// values that it offers and their terms, which follow the language by themselves.
template <class T>
class SelectorView : public BaseView {
public:
    using Value = T;
    using Options = std::vector<std::pair<T, std::string>>;
    Signal<T> onChosen; // by the player

    void OnInstantiate() override {
        BaseView::OnInstantiate();
        list = Object().template GetInChildren<KavrinDropDown>();
        list->onValueChanged.AddListener(this, [this](int index) { onChosen.Dispatch(options[std::size_t(index)].first); });
    }

    // The last option stands for values that are not offered.
    void Init(const T& value) {
        options = MakeOptions();
        std::vector<std::string> terms;
        for (const auto& [each, term] : options) terms.push_back(term);
        const auto chosen = std::ranges::find(options, value, &Options::value_type::first);
        list->SetOptions(std::move(terms));
        list->ShowValue(std::min(int(chosen - options.begin()), int(options.size()) - 1));
    }

private:
    virtual Options MakeOptions() = 0;
    Options options;
    KavrinDropDown* list = nullptr;
};

// Shows what `model` holds, and asks for what the player chooses.
template <class View, class Model, auto current, auto request>
class SelectorMediator : public BaseMediator<View> {
public:
    void OnRegister() override { this->view->Init(((*model).*current)()); }
    void UpdateListeners(bool toAdd) override { this->view->onChosen.UpdateListener(toAdd, this, &SelectorMediator::Tell); }

private:
    void Tell(typename View::Value value) { this->dispatcher->Dispatch(request, value); }
    Inject<Model> model{this};
};

// Without vibration there is only sound or none.
class SoundSelectorView : public SelectorView<SoundSetting> {
public:
    void Init(SoundSetting value);

private:
    void OnInstantiate() override;
    Options MakeOptions() override;
    bool canVibrate = false;
};
using SoundSelectorMediator = SelectorMediator<SoundSelectorView, Settings, &Settings::Sound, SettingsEvent::CHANGE_SOUND>;

class QualitySelectorView : public SelectorView<QualitySetting> {
    Options MakeOptions() override;
};
using QualitySelectorMediator = SelectorMediator<QualitySelectorView, Settings, &Settings::Quality, SettingsEvent::CHANGE_QUALITY>;

// Whose messages are shown at the table.
class ChatSettingView : public SelectorView<ChatSetting> {
    Options MakeOptions() override;
};
using ChatSettingMediator = SelectorMediator<ChatSettingView, Settings, &Settings::Chat, SettingsEvent::CHANGE_CHAT>;

} // namespace pino
