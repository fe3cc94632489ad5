#pragma once
#include "lobby/tables/GamelistModel.h"
#include "runtime/input/Button.h"
#include "runtime/layout/RecyclingList.h"
#include "wiring/BaseMediator.h"
#include "wiring/BaseView.h"

namespace pino {

class Text;

// The live list of tables. It is subscribed at the server while at least one such view exists.
class GamelistView : public BaseView, public IListSource {
public:
    ~GamelistView() override;
    void OnInstantiate() override;

    // Reads the model's own list, which changes under it.
    void Create(const std::vector<GamelistEntryPtr>& entries);
    void ReloadData();
    void ResizeData(); // one more or one less

    int CellCount() override { return entries ? static_cast<int>(entries->size()) : 0; }
    float CellSize(int) override { return 54; }
    std::string CellTemplate(int index) override;
    void FillCell(SceneObject& cell, int index) override;

    Signal<VisibleRows> onVisibilityChanged;
    static int InstanceCount() { return instanceCount; }

private:
    void OnCellShown(SceneObject& cell, int index);
    void OnCellHidden(SceneObject& cell, int index);
    void TellVisible();

    const std::vector<GamelistEntryPtr>* entries = nullptr;
    RecyclingList* list = nullptr;
    static inline int instanceCount = 0;
};

class GamelistMediator : public BaseMediator<GamelistView> {
public:
    void UpdateListeners(bool toAdd) override;
    void OnRegister() override { Subscribe(); }
    void OnRemove() override;

private:
    void Subscribe();
    void OnNewList() { view->Create(model->Entries()); }
    void OnVisibilityChanged(VisibleRows rows) { dispatcher->Dispatch(GamelistEvent::VISIBILITY_CHANGED, rows); }
    Inject<GamelistModel> model{this};
};

// One table. Whatever changes only marks the row; it is refreshed once a frame.
class GamelistEntryView : public BaseView {
public:
    void OnInstantiate() override;
    void OnFrame() override;
    void OnShown() override { isDirty = true; }

    void Bind(GamelistEntryPtr newEntry);
    const GamelistEntryPtr& Entry() const { return entry; }

    float tribute = 0; // what the house keeps of the stakes
    Signal<> onClicked;

private:
    void SetDirty() { isDirty = true; }
    void Listen(bool toAdd);
    void ShowSeats();
    void ShowValues();

    GamelistEntryPtr entry;
    std::vector<SceneObject*> seats;
    Text *first = nullptr, *second = nullptr, *fee = nullptr, *jackpot = nullptr;
    bool isDirty = true;
};

class GamelistEntryMediator : public BaseMediator<GamelistEntryView> {
public:
    void UpdateListeners(bool toAdd) override;

private:
    void OnClicked() { dispatcher->Dispatch(GamelistEntryViewEvent::JOIN_REQUEST, view->Entry()); }
    Inject<class ITableSurroundings> surroundings{this};
};

} // namespace pino
