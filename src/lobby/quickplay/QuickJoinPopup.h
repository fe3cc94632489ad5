#pragma once
#include "core/popups/PopupMediator.h"
#include "lobby/tables/GamelistEntry.h"

namespace pino {

class KavrinUser;
class Settings;

// Stands from "Play now" until the game begins: who has come so far, and how many are missing.
class QuickJoinPopupView : public BasePopupView {
public:
    void OnInstantiate() override;
    void Init(int newMaxBet, bool newAllowsCustomRules);
    // The table at which the server has seated the player. None while it looks for one.
    void SetMyEntry(GamelistEntryPtr newEntry);
    bool HasTable() const { return entry != nullptr; }
    void Refresh();

    Signal<> onClickBack;

private:
    void Listen(bool toAdd);
    void ShowTerms();

    GamelistEntryPtr entry;
    int maxBet = 0;
    bool allowsCustomRules = false;
    std::vector<SceneObject*> seats;
};

class QuickJoinPopupMediator : public PopupMediator<QuickJoinPopupView> {
public:
    void OnInstantiate() override { isFullScreen = true, isExclusive = hasBlocker = false; }
    void OnRegister() override;
    void OnRemove() override;
    void UpdateListeners(bool toAdd) override;
    // Also by the back key: nobody shall sit at a table that he does not see.
    void Close() override;

private:
    Routine Search();
    void ShowBanner();
    void OnMyEntryChanged(const GamelistEntryPtr& entry) { view->SetMyEntry(entry); }
    void OnFailed() { Go().Destroy(); }

    Inject<class GamelistModel> tables{this};
    Inject<KavrinUser> user{this};
    Inject<Settings> settings{this};
    Inject<class IAdService> ads{this};
    Inject<class PopupModel> popups{this};
};

} // namespace pino
