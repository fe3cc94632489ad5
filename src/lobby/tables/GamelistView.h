#pragma once
#include "lobby/tables/GamelistModel.h"
#include "runtime/input/Button.h"
#include "runtime/layout/RecyclingList.h"
#include "wiring/BaseMediator.h"
#include "wiring/BaseView.h"

namespace pino {

class IPopup;
class TimeShown;

// The live list of tables.
class GamelistView : public BaseView, public IListSource {
public:
    void OnInstantiate() override;
    void OnShown() override;
    void OnHidden() override { ForgetVisible(); }
    void OnRectChanged() override { isOutdated = true; }
    void OnFrame() override;

    // Reads the model's own list, which changes under it.
    void Create(const std::vector<GamelistEntryPtr>& entries);
    void ReloadData(); // from the top
    // One more or one less. However many come at once, the rows in sight are bound anew once a frame; until then nobody knows
    // which they are.
    void ResizeData();
    // Brings the table at which the player has sat down into sight.
    void Seek(const GamelistEntryPtr& entry);

    int CellCount() override { return entries ? static_cast<int>(entries->size()) : 0; }
    float CellSize(int) override;
    std::string CellTemplate(int index) override;
    void FillCell(SceneObject& cell, int index) override;

    Signal<VisibleRows> onVisibilityChanged;

private:
    bool FitWidth();
    void TellVisible();
    void ForgetVisible();
    void GoTo(const GamelistEntryPtr& entry);

    const std::vector<GamelistEntryPtr>* entries = nullptr;
    RecyclingList* list = nullptr;
    SceneObject *columns = nullptr, *hint = nullptr; // the titles of a wide list; what stands in an empty one
    std::vector<GamelistEntryPtr> inSight;
    GamelistEntryPtr mine; // where the player waits
    VisibleRows told;
    TemplateId row = TemplateId::GAMELIST_ENTRY_MOBILE; // as many lines and names as there is room for
    bool isOutdated = false, isSought = false;
};

// Beside its list: the wheel goes from table to table, and leaves none half in sight at the top.
class GamelistScrollView : public Component, public IPointerWheel {
public:
    void OnPointerWheel(const PointerEvent& event) override;

private:
    void Step(int rows);
    float turned = 0; // of the next step: fine wheels and touchpads tell parts of it
};

class GamelistMediator : public BaseMediator<GamelistView> {
public:
    void UpdateListeners(bool toAdd) override;
    void OnRegister() override;
    void OnRemove() override;

private:
    void Subscribe();
    void Unsubscribe();
    void OnNewList() { view->Create(model->Entries()); }
    void OnScreenChanged();
    void OnPopupClosed(IPopup* popup);
    void OnVisibilityChanged(VisibleRows rows) { dispatcher->Dispatch(GamelistEvent::VISIBILITY_CHANGED, rows); }
    Inject<GamelistModel> model{this};
    Inject<class ScreenModel> screens{this};
};

// One table. Whatever changes only marks the row; it is refreshed once a frame.
class GamelistEntryView : public BaseView {
public:
    void OnInstantiate() override;
    void OnFrame() override;
    void OnShown() override { isDirty = true; }

    void Bind(GamelistEntryPtr newEntry);
    const GamelistEntryPtr& Entry() const { return entry; }

    // What the house keeps of the stakes; tables with a higher stake are not for this player yet.
    void SetTerms(float newTribute, int newMaxBet);

    bool explainsItself = false; // no titles stand above its numbers
    Signal<> onClicked, onPrerequisites;

private:
    float tribute = 0;
    int maxBet = 1 << 30;
    void SetDirty() { isDirty = true; }
    void OnPlayerJoined() { isDirty = hasNewcomer = true; }
    void Listen(bool toAdd);
    void ShowValues();
    void ShowState();

    GamelistEntryPtr entry;
    std::vector<SceneObject*> seats;
    std::vector<class TooltipCreatorView*> tooltips;
    TimeShown* time = nullptr;
    bool isDirty = true, hasNewcomer = false;
};

class GamelistEntryMediator : public BaseMediator<GamelistEntryView> {
public:
    void UpdateListeners(bool toAdd) override;

private:
    void ShowTerms();
    void OnPrerequisites() {
        dispatcher->Dispatch(GamelistEntryViewEvent::ON_PREREQUESITES_CLICKED, view->Entry());
    }
    void OnClicked() { dispatcher->Dispatch(GamelistEntryViewEvent::JOIN_REQUEST, view->Entry()); }
    Inject<class ITableSurroundings> surroundings{this};
    Inject<class KavrinUser> user{this};
};

} // namespace pino
