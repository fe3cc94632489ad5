#pragma once
#include "core/popups/PopupMediator.h"
#include "core/popups/TabPopupView.h"
#include "tournaments/model/TournamentModel.h"
#include "ui/lists/FoldOutPage.h"
#include "wiring/BaseMediator.h"

namespace pino {

class KavrinButton;

// A tournament in a list, with the one thing that the user can do about it now.
class TournamentItemView : public BaseView, public IDataItemView {
public:
    enum class ButtonState { ENROLL, ENTER, CANCEL, RESULTS, RUNNING };

    Signal<TournamentDetailPtr> onRules, onEnroll, onEnter, onCancel, onResults;

    void OnInstantiate() override;
    void OnShown() override { StartRoutine(WatchTime()); }
    void OnDestroyed() override { Follow(nullptr); }
    void SetData(DataItemPtr item) override;
    DataItemPtr GetData() const override { return tournament; }
    static ButtonState StateOf(const TournamentDetailData& tournament, Clock::WallTime now);

private:
    void Follow(TournamentDetailPtr newTournament);
    void UpdateValues();
    void ShowButton();
    void UseButton();
    Routine WatchTime();

    TournamentDetailPtr tournament;
    ButtonState state = ButtonState::RUNNING;
    KavrinButton* button = nullptr;
};

class TournamentItemMediator : public BaseMediator<TournamentItemView> {
public:
    void UpdateListeners(bool toAdd) override;

private:
    void OnRules(const TournamentDetailPtr& tournament);
    void OnEnroll(const TournamentDetailPtr& tournament);
    void OnEnter(const TournamentDetailPtr& tournament);
    void OnCancel(const TournamentDetailPtr& tournament);
    void OnResults(const TournamentDetailPtr& tournament);
};

// The lists ask for their tournaments whenever they come into view.
class TournamentListView : public FoldOutPage {
public:
    Signal<> onShown;
    void OnInstantiate() override;
    void OnShown() override { onShown.Dispatch(); }
    void Show(const std::vector<std::shared_ptr<TournamentDetailData>>& tournaments);
};
// Asks again from time to time: it may stay open while tournaments begin and end.
class TournamentUpcomingView : public TournamentListView {
public:
    void OnShown() override { StartRoutine(KeepAsking()); }

private:
    Routine KeepAsking();
};
class TournamentFinishedView : public TournamentListView {};

class TournamentUpcomingMediator : public BaseMediator<TournamentUpcomingView> {
public:
    void OnRegister() override;
    void UpdateListeners(bool toAdd) override;

private:
    void Request();
    void OnReceived() { view->Show(model->upcoming); }
    Inject<TournamentModel> model{this};
};

class TournamentFinishedMediator : public BaseMediator<TournamentFinishedView> {
public:
    void OnRegister() override;
    void UpdateListeners(bool toAdd) override;

private:
    void Request();
    void OnReceived() { view->Show(model->finished); }
    Inject<TournamentModel> model{this};
};

// Both lists: on phones a popup with tabs, else a page of the competition screen, whose tabs are in the lobby's header.
class TournamentMainPopupView : public TabPopupView {
public:
    void OnInstantiate() override;
};

class TournamentMainPopupMediator : public PopupMediator<TournamentMainPopupView> {
public:
    void OnInstantiate() override;
    void UpdateListeners(bool toAdd) override;

private:
    void OnClose();
    void OnSetPage(TabPageData page);
};

class TournamentMainView : public BaseView {};

class TournamentMainMediator : public BaseMediator<TournamentMainView> {
public:
    void UpdateListeners(bool toAdd) override;

private:
    void ShowUpcoming();
    void ShowFinished();
};

// A small picture for each special rule, which explains itself.
void ShowRuleIcons(SceneObject& container, const std::vector<int>& rules);
// The trophy of a tournament; nothing for a number that has none.
void ShowTrophy(SceneObject& image, int imageId);

} // namespace pino
